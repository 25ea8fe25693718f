#include "business/journeys/fahrt.h"

#include "business/journeys/fahrtprotokoll.h"
#include "persistence/cascades.h"

#include <algorithm>

Selection Fahrtensuche::selection() const
{
    Selection selection{.order = u"Fahrzeug_id Fahrt_id"_s};
    selection.among(u"Fahrzeug_id"_s, fahrzeuge);
    if (von.isValid() && bis.isValid())
        selection.narrow(u"DatumVon >= ? AND DatumVon < ?"_s, {von, bis.addDays(1)});
    if (art)
        selection.narrow(u"Art = ?"_s, {*art});
    if (gedruckt)
        selection.narrow(u"Gedruckt = ?"_s, {*gedruckt});
    selection.search({u"PersName"_s}, fahrer);
    selection.search({u"FahrstrStartOrt"_s}, startort);
    selection.search({u"FahrstrZielOrt"_s}, zielort);
    selection.search({u"GrundDerFahrt"_s}, grund);
    selection.search({u"Kostenstelle"_s}, kostenstelle);
    selection.search({u"Notizen"_s}, notizen);
    return selection;
}

std::vector<Field> cFahrt::commonFields()
{
    using F = cFahrt;
    using S = Strecke;
    using A = cAdresse;
    constexpr auto way = &F::strecke;
    return {field<&F::fahrt_id>("Fahrt_id"),
            field<&F::status>("Status"),
            field<&F::gedruckt>("Gedruckt"),
            field<&F::fahrzeug>("Fahrzeug_id"),
            field<&F::kennzeichen>("Kennzeichen"),
            field<&F::vorlagetext>("Vorlagetext"),
            field<&F::fahrer>("PersNr_id"),
            field<&F::fahrerName>("PersName"),
            field<&F::art>("Art"),
            field<&F::kostenstelle>("Kostenstelle"),
            field<&F::datumvon>("DatumVon"),
            field<&F::datumbis>("DatumBis"),
            field<&F::kmstandabfahrt>("KmStandAbfahrt"),
            field<&F::kmstandankunft>("KmStandAnkunft"),
            field<way, &S::start, &A::plz>("FahrstrStartPlz"),
            field<way, &S::start, &A::ort>("FahrstrStartOrt"),
            field<way, &S::start, &A::strasse>("FahrstrStartStrasse"),
            field<way, &S::ziel, &A::plz>("FahrstrZielPlz"),
            field<way, &S::ziel, &A::ort>("FahrstrZielOrt"),
            field<way, &S::ziel, &A::strasse>("FahrstrZielStrasse"),
            field<way, &S::zwischenziel>("Zwischenziel"),
            field<&F::grundderfahrt>("GrundDerFahrt"),
            field<&F::notizen>("Notizen")};
}

const FieldTable &cFahrt::fields() const
{
    static const FieldTable table("FAHRT", "", commonFields());
    return table;
}

// The first name of a kind is its own; the others are those of imported journeys.
static constexpr std::pair<const char16_t *, cFahrt::Art> journeyKinds[] = {
    {u"Privat", cFahrt::Privat},           {u"Privatfahrt", cFahrt::Privat},
    {u"Privatreise", cFahrt::Privat},      {u"Dienstlich", cFahrt::Dienstlich},
    {u"Geschäftlich", cFahrt::Dienstlich}, {u"Dienstfahrt", cFahrt::Dienstlich},
    {u"Dienstreise", cFahrt::Dienstlich},  {u"Von/Zur Arbeit", cFahrt::Arbeit},
    {u"Arbeit", cFahrt::Arbeit},           {u"Fahrt zur Arbeit", cFahrt::Arbeit},
    {u"Wohnung<->Arbeit", cFahrt::Arbeit},
};

int cFahrt::FahrtArtGetInteger(QStringView text)
{
    for (const auto &[name, kind] : journeyKinds) {
        if (sameText(text, name))
            return kind;
    }
    return Dienstlich;
}

QString cFahrt::FahrtArtGetString(int art)
{
    for (const auto &[name, kind] : journeyKinds) {
        if (kind == art)
            return QString::fromUtf16(name);
    }
    return {};
}

// What the tax office wants to know of. A change of the rest leaves no trace.
static bool isCorrection(const cFahrt &journey, const cFahrt &stored)
{
    static const QStringList free{u"Fahrt_id"_s,    u"Status"_s,       u"Gedruckt"_s,
                                  u"Vorlagetext"_s, u"Kostenstelle"_s, u"Notizen"_s};
    return std::ranges::any_of(journey.fields().fields, [&](const Field &field) {
        return !free.contains(QLatin1StringView(field.column)) && field.get(journey) != field.get(stored);
    });
}

// Earlier versions keep their number when the journey is deleted, and must not become those of the next one.
std::optional<int> cFahrt::GetNewFahrtID(const iQueryContext &context, RowId fahrzeug)
{
    const Selection ofVehicle{.where = u"Fahrzeug_id = ?"_s, .values = {fahrzeug}};
    const auto next = nextNumber(context, tableOf<cFahrt>(context), u"Fahrt_id"_s, ofVehicle);
    const auto logged = nextNumber(context, tableOf<cFahrtProtokoll>(context), u"Fahrt_id"_s, ofVehicle);
    return next && logged ? std::max(next, logged) : std::nullopt;
}

bool cFahrt::NewBeforeCheckSave(ErrorList &errors, bool)
{
    if (isNew()) {
        const auto next = GetNewFahrtID(CreateQuery(), fahrzeug.key());
        fahrt_id = next.value_or(0);
        return next || GetDB().addError(errors);
    }
    const auto stored = list<cFahrt>(context(), errors,
                                     {.where = u"_rowid = ?"_s, .values = {GetRowID()}, .ofAllFirms = true});
    if (stored.empty())
        return fail(errors, u"Die Fahrt konnte nicht geladen werden!"_s);
    fahrt_id = stored.front().fahrt_id;
    if (!isCorrection(*this, stored.front())) {
        if (status == Geaendert) // by a correction that could not be saved and was undone
            status = stored.front().status;
        return true;
    }
    if (status != Entfernt)
        status = Geaendert;
    return cFahrtProtokoll::SaveProtokoll(*this, errors);
}

bool cFahrt::NewDeleteCascade(ErrorList &errors)
{
    return deleteFahrten(GetDB(), errors, u"_rowid = ?1"_s, {GetRowID()});
}

bool cFahrt::SetGedruckt(const iQueryContext &context, const std::vector<std::shared_ptr<cFahrt>> &journeys,
                         bool gedruckt, ErrorList &errors)
{
    Database &database = context.GetDB();
    Transaction transaction(database, errors);
    if (!transaction.isOpen())
        return false;
    for (const auto &journey : journeys) {
        const QString sql = u"UPDATE %1 SET Gedruckt = ?, _version = _version + 1 WHERE _rowid = ?"_s;
        if (!database.execute(sql.arg(journey->GetTableName()), {gedruckt, journey->GetRowID()}))
            return database.addError(errors);
    }
    return transaction.commit();
}
