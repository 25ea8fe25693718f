#include "business/journeys/fahrtprotokoll.h"

#include "core/datetime.h"
#include "core/numbers.h"

const FieldTable &cFahrtProtokoll::fields() const
{
    static const FieldTable table("FAHRTPROTOKOLL", "", [] {
        std::vector<Field> fields = commonFields();
        fields.push_back(field<&cFahrtProtokoll::zaehler>("Zaehler"));
        return fields;
    }());
    return table;
}

bool cFahrtProtokoll::refuse(ErrorList &errors)
{
    return fail(errors, u"Das Fahrtprotokoll kann nicht geändert werden!"_s);
}

bool cFahrtProtokoll::SaveProtokoll(const cFahrt &journey, ErrorList &errors)
{
    static const QString sql = [] {
        QStringList columns{u"Firma_id"_s};
        for (const Field &field : commonFields()) {
            if (field.column != "Status"_L1)
                columns << QString::fromLatin1(field.column);
        }
        // The number alone finds the earlier versions fastest.
        return u"INSERT INTO FAHRTPROTOKOLL (_timestamp, _version, Status, Zaehler, %1) SELECT ?, 1, ?, "
               "(SELECT IFNULL(MAX(Zaehler), 0) + 1 FROM FAHRTPROTOKOLL p WHERE p.Fahrt_id = f.Fahrt_id AND "
               "+p.Fahrzeug_id = f.Fahrzeug_id AND +p.Firma_id = f.Firma_id), %1 FROM FAHRT f WHERE _rowid = ?"_s
                   .arg(columns.join(u", "_s));
    }();
    Database &database = journey.GetDB();
    if (!database.execute(sql, {mDateTime::GetCurrentDateTime(), Protokoll, journey.GetRowID()}))
        database.addError(errors);
    else if (database.changedRows() == 1)
        return true;
    return fail(errors, u"Das Fahrt-Protokoll konnte nicht angelegt werden!"_s);
}

static void searchVersions(Selection &selection, const QString &text)
{
    if (mString::IsStringNumeric(text))
        selection.search({u"KmStandAbfahrt"_s, u"KmStandAnkunft"_s}, formatNumber(mString::Val(text), u"#"));
    else
        selection.search({u"PersName"_s, u"DatumVon"_s, u"DatumBis"_s, u"GrundDerFahrt"_s,
                          u"FahrstrStartOrt"_s, u"FahrstrZielOrt"_s},
                         text);
}

std::vector<std::shared_ptr<cFahrt>> cFahrtProtokoll::GetListFahrtProtokoll(const iQueryContext &context,
                                                                            ErrorList &errors,
                                                                            const Fahrtensuche &search)
{
    Selection selection = search.selection();
    selection.search(
        {u"PersName"_s, u"GrundDerFahrt"_s, u"FahrstrStartOrt"_s, u"FahrstrZielOrt"_s, u"Notizen"_s},
        search.text);
    selection.among(u"Status"_s, QList<int>{Erfasst, Entfernt, Geaendert});
    const auto journeys = list<cFahrt>(context, errors, selection);

    Selection ofVersions = search.selection();
    if (journeys.empty())
        searchVersions(ofVersions, search.text);
    else
        ofVersions = {.where =
                          u"(Fahrzeug_id, Fahrt_id) IN (SELECT Fahrzeug_id, Fahrt_id FROM FAHRT WHERE %1 AND "
                          "Firma_id = ?)"_s.arg(selection.where),
                      .values = selection.values + QVariantList{context.GetFirmaID()}};
    ofVersions.order = u"Fahrzeug_id Fahrt_id Zaehler"_s;
    const auto versions = list<cFahrtProtokoll>(context, errors, ofVersions);

    const auto place = [](const cFahrt &entry) { return std::pair(entry.fahrzeug.key(), entry.fahrt_id); };
    std::vector<std::shared_ptr<cFahrt>> result;
    auto version = versions.begin();
    for (const cFahrt &journey : journeys) {
        for (; version != versions.end() && place(*version) <= place(journey); ++version)
            result.push_back(std::make_shared<cFahrtProtokoll>(*version));
        result.push_back(std::make_shared<cFahrt>(journey));
    }
    for (; version != versions.end(); ++version)
        result.push_back(std::make_shared<cFahrtProtokoll>(*version));
    return result;
}
