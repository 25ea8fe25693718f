#include "business/masterdata/formularnt.h"

#include "business/firm/currentfirm.h"
#include "core/datetime.h"
#include "core/session.h"

const cMenuList &mLookupAndFormat::Formulargruppen()
{
    using F = cFormularNT;
    static const cMenuList groups = [] {
        cMenuList rows;
        for (const auto &[name, number] : {
                 std::pair{u"FahrtFinanzamt", F::FahrtFinanzamt},
                 {u"Fahrt", F::Fahrt},
                 {u"FahrtProtokoll", F::FahrtProtokoll},
                 {u"FahrtBelegliste", F::FahrtBelegliste},
                 {u"Reiseliste", F::Reiseliste},
                 {u"Reisebericht", F::Reisebericht},
                 {u"Reiseabrechnung", F::Reiseabrechnung},
                 {u"Reisebelege", F::Reisebelege},
                 {u"Reisebuchungen", F::Reisebuchungen},
                 {u"Kostenbelege", F::Kostenbelege},
                 {u"ReiseKostenstellen-Auswertung", F::ReiseKostenstellenAuswertung},
                 {u"KfzKosten-Auswertung", F::KfzKostenAuswertung},
                 {u"FahrtKostenstellen-Auswertung", F::FahrtKostenstellenAuswertung},
                 {u"BelegKostenstellen-Auswertung", F::BelegKostenstellenAuswertung},
                 {u"Zahlungsart-Auswertung", F::ZahlungsartAuswertung},
                 {u"Konten", F::Konten},
                 {u"Fahrzeuge", F::Fahrzeuge},
                 {u"Fahrer", F::Fahrer},
             })
            rows.AddRow(QString::fromUtf16(name), number);
        return rows;
    }();
    return groups;
}

int mLookupAndFormat::LookupFormulargruppenID(QStringView name)
{
    for (const MenuRow &group : Formulargruppen()) {
        if (sameText(group.name, name))
            return group.tag.toInt();
    }
    return cFormularNT::OhneGruppe;
}

QString mLookupAndFormat::LookupFormulargruppenName(int number)
{
    return number == cFormularNT::OhneGruppe ? u"<keine>"_s
                                             : Formulargruppen().Name4Tag(QString::number(number));
}

bool mLookupAndFormat::LookupFormulargruppeValid(int number)
{
    return number != cFormularNT::OhneGruppe && !LookupFormulargruppenName(number).isEmpty();
}

QString mLookupAndFormat::TrimWhiteSpace(const QString &text)
{
    QStringList lines = text.split(u'\r');
    for (QString &line : lines)
        line = line.trimmed().replace(u'\t', u' ');
    return lines.join(u'\r');
}

const FieldTable &cFormularNT::fields() const
{
    static const FieldTable table(
        "FORMULAR_NT", "Name",
        {field<&cFormularNT::name>("Name"), field<&cFormularNT::gruppe>("Gruppe"),
         field<&cFormularNT::land>("Land"), field<&cFormularNT::beschreibung>("Beschreibung"),
         field<&cFormularNT::aktiviert>("Aktiviert"), field<&cFormularNT::onlySystem>("System"),
         field<&cFormularNT::ausrichtung>("Ausrichtung")},
        OfFirmOrAll);
    return table;
}

void cFormularNT::setStoredSource(const QByteArray &stored)
{
    source = mLookupAndFormat::TrimWhiteSpace(QString::fromUtf8(stored)).replace(u'\n', u'\r');
}

bool cFormularNT::NewLoadCascade(ErrorList &errors)
{
    const Rows rows =
        GetDB().select(u"SELECT Source FROM FORMULARSOURCE_NT WHERE Formular_id = ?"_s, {GetRowID()});
    if (!rows.ok())
        return GetDB().addError(errors);
    if (!rows.isEmpty())
        setStoredSource(rows.first().value(0).toByteArray());
    return true;
}

bool cFormularNT::mayChange() const
{
    return !onlySystem || asSystem || Session::current().isSystemUser;
}

bool cFormularNT::NewBeforeCheckSave(ErrorList &errors, bool withChecks)
{
    Check c(*this, errors);
    c.firm();
    c.require(!name.isEmpty(), u"Der Formularname ist nicht vorhanden!"_s);
    c.unique("Name", name,
             u"Der Formularname '%1' ist nicht eindeutig (wird bereits verwendet)!"_s.arg(name));
    c.require(isNew() || mayChange(),
              u"Ein Systemformular kann mit den aktuellen Benutzerrechten nicht geändert werden!"_s);
    c.require(land >= 0 && land <= 3, u"Die Länderkennung ist nicht gültig"_s);
    if (withChecks) {
        c.require(ausrichtung == Hoch || ausrichtung == Quer,
                  u"Die Ausrichtung (Hoch/Quer) ist nicht gültig"_s);
        c.require(gruppe == OhneGruppe || mLookupAndFormat::LookupFormulargruppeValid(gruppe),
                  u"Die Gruppe ist nicht gültig!"_s);
    }
    return c.passed();
}

bool cFormularNT::NewSaveCascade(ErrorList &errors)
{
    if (!isWhole())
        return true;
    return NewDeleteCascade(errors) &&
           (GetDB().execute(
                u"INSERT INTO FORMULARSOURCE_NT (_timestamp, _version, Firma_id, Formular_id, Source) "
                "VALUES (?, 1, ?, ?, ?)"_s,
                {mDateTime::GetCurrentDateTime(), firma_id, GetRowID(), source.toUtf8()}) ||
            GetDB().addError(errors));
}

void cFormularNT::checkDelete(Check &c)
{
    c.require(mayChange(),
              u"Ein Systemformular kann mit den aktuellen Benutzerrechten nicht gelöscht werden!"_s);
}

bool cFormularNT::NewDeleteCascade(ErrorList &errors)
{
    return GetDB().execute(u"DELETE FROM FORMULARSOURCE_NT WHERE Formular_id = ?"_s, {GetRowID()}) ||
           GetDB().addError(errors);
}

bool cFormularNT::SaveSource(ErrorList &errors)
{
    return NewSaveCascade(errors) &&
           (GetDB().execute(
                u"UPDATE FORMULAR_NT SET _timestamp = ?, _version = _version + 1 WHERE _rowid = ?"_s,
                {mDateTime::GetCurrentDateTime(), GetRowID()}) ||
            GetDB().addError(errors));
}

bool cFormularNT::SaveAktiviert(ErrorList &errors)
{
    const bool written = GetDB().execute(
        u"UPDATE FORMULAR_NT SET Aktiviert = ?, _timestamp = ?, _version = _version + 1 WHERE _rowid = ?"_s,
        {aktiviert, mDateTime::GetCurrentDateTime(), GetRowID()});
    return written ? Load(GetRowID(), errors) : GetDB().addError(errors);
}

std::vector<cFormularNT> cFormularNT::GetList(const iQueryContext &context, ErrorList &errors,
                                              const Formularsuche &search)
{
    Selection selection{.order = u"Gruppe Name"_s};
    if (search.landDerFirma)
        selection.narrow(u"Land IN (0, ?)"_s, {iCurrentFirm(context).GetLandID()});
    if (search.gruppe)
        selection.narrow(u"Gruppe = ?"_s, {*search.gruppe});
    selection.search({u"Name"_s, u"Beschreibung"_s}, search.text);
    return list<cFormularNT>(context, errors, selection);
}

std::vector<cFormularNT> cFormularNT::GetSystemForms(const iQueryContext &context, ErrorList &errors)
{
    const QString isOfSystem = u"Firma_id = 0 AND System"_s;
    std::vector<cFormularNT> forms =
        list<cFormularNT>(context, errors, {.where = isOfSystem, .ofAllFirms = true});
    const Rows scripts = context.GetDB().select(u"SELECT Formular_id, Source FROM FORMULARSOURCE_NT WHERE "
                                                u"Formular_id IN (SELECT _rowid FROM FORMULAR_NT "
                                                "WHERE %1)"_s.arg(isOfSystem));
    if (!scripts.ok())
        context.GetDB().addError(errors);
    std::map<RowId, QByteArray> stored;
    for (const Rows::Row script : scripts)
        stored.emplace(script.value(0).toLongLong(), script.value(1).toByteArray());
    for (cFormularNT &form : forms) {
        form.setStoredSource(stored[form.GetRowID()]);
        form.setWhole();
    }
    return forms;
}
