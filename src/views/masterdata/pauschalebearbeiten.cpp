#include "views/masterdata/pauschalebearbeiten.h"

#include "business/firm/currentfirm.h"
#include "business/masterdata/land.h"
#include "business/trips/neubuchung.h"
#include "core/joinparts.h"
#include "core/session.h"

static const QString keinLand = u"Keine Angabe"_s;

wPauschaleBearbeiten::wPauschaleBearbeiten(const EditorCall &call)
    : RecordEditor(call, u"wPauschaleBearbeiten"_s),
      m_land(rules(call.context).land),
      m_stored(call.context)
{
    changedWith = {Content::Reisen}; // they may be worth another amount
    bind(EFName, &cPauschale::name);
    bind(EFBeschreibung, &cPauschale::beschreibung);
    bind(PMPauschaleTyp, &cPauschale::pauschaleTyp);
    bind(LBPauschalsatz, &cPauschale::pauschaleSatz);
    bind(CBSystem, &cPauschale::onlySystem);
    placeFields();

    PMPauschaleTyp.NewChangeReal = [this] {
        if (initialized && isForAllCountries())
            PMAusland.SelectItem(keinLand);
        EnableEditFields();
    };
    PMAusland.NewChangeReal = [this] { EnableEditFields(); };
    CVBLandNeu.NewAction = [this] { EditLand(0); };
    CVBLandBearbeiten.NewAction = [this] {
        ErrorList errors;
        const auto country = byKey<cLand>(context(), errors, PMAusland.currentText());
        Session::current().showErrors(errors);
        EditLand(country ? country->GetRowID() : 0);
    };
}

void wPauschaleBearbeiten::placeFields()
{
    EFBeschreibung.setFixedHeight(60);
    LBPauschalsatz.setMinimumHeight(160);
    LBPauschalsatz.setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    CVBLandNeu.setToolTip(u"Neues Land hinzufügen"_s);
    CVBLandBearbeiten.setToolTip(u"Ausgewähltes Land bearbeiten"_s);
    setFields(form({{u"Name:"_s, atLeast(EFName, 40)},
                    {u"Beschreibung:"_s, EFBeschreibung},
                    {u"Typ:"_s, fill(PMPauschaleTyp)},
                    {u"Ausland:"_s, fill(PMAusland)},
                    {u""_s, CVBLandNeu, CVBLandBearbeiten, stretch()},
                    {u"Berechnung:"_s, LBPauschalsatz},
                    {u""_s, CBSystem}}));
}

bool wPauschaleBearbeiten::loadRecord(RowId id, ErrorList &errors)
{
    if (!RecordEditor::loadRecord(id, errors))
        return false;
    if (id < 0)
        record().onlySystem = false;
    if (id != 0)
        return true;
    const int art = params().value(u"Art"_s).toInt();
    const auto rates = ofFirm<Pauschalen>(context(), errors);
    const cMenuList missing = rates && art != cPauschale::Ausland ? rates->GetFehlende(art) : cMenuList();
    record().pauschaleArt = art;
    record().pauschaleTyp = missing.isEmpty() ? 1 : missing.first().tag.toInt();
    record().inland_id = m_land;
    record().einheit = cPauschale::GetEinheit(art, iCurrentFirm(context()).GetWaehrung());
    return true;
}

void wPauschaleBearbeiten::GetFields()
{
    m_stored = record().isNew() ? cPauschale(context()) : record();
    LBPauschalsatz.einheit = record().einheit;
    PMPauschaleTyp.SetList(cPauschale::GetMenuList(record().pauschaleArt, m_land));
    loadCountries(record().auslandName);
    RecordEditor::GetFields();
    EnableEditFields();
}

void wPauschaleBearbeiten::SetFields()
{
    RecordEditor::SetFields();
    record().auslandName = PMAusland.currentText() == keinLand ? QString() : PMAusland.currentText();
}

void wPauschaleBearbeiten::loadCountries(const QString &chosen)
{
    ErrorList errors;
    PMAusland.SetList(cPauschale::AuslandGetMenuList(context(), errors));
    PMAusland.SelectItem(chosen, keinLand);
    Session::current().showErrors(errors);
}

// Nights with friends abroad are worth the same everywhere.
bool wPauschaleBearbeiten::isForAllCountries() const
{
    return rulesOf(m_land).privateNights && PMPauschaleTyp.RowTagAsString() == u"3";
}

void wPauschaleBearbeiten::EnableEditFields()
{
    const bool isSystem = Session::current().isSystemUser, isOpen = isSystem || !record().onlySystem;
    const bool isAbroad = isOpen && record().pauschaleArt == cPauschale::Ausland && !isForAllCountries();
    EFName.setEnabled(isOpen);
    PMPauschaleTyp.setEnabled(isOpen);
    PMAusland.setEnabled(isAbroad);
    CVBLandNeu.setEnabled(isAbroad);
    CVBLandBearbeiten.setEnabled(isAbroad);
    CBSystem.setEnabled(isSystem);
}

// The flat rate follows its country to a new name, and is stored anew with it.
void wPauschaleBearbeiten::EditLand(RowId id)
{
    const auto closed = openEditor(Content::Laender, toEdit(Access::Laender, id), context(), id, this);
    if (closed->resultButton != cDialogParams::Ok)
        return;
    ErrorList errors;
    if (!record().isNew() && record().Load(record().GetRowID(), errors))
        m_stored = record();
    const auto country = byId<cLand>(context(), errors, closed->rowID);
    loadCountries(country ? country->name : PMAusland.currentText());
    Session::current().showErrors(errors);
}

bool wPauschaleBearbeiten::confirmSave()
{
    if (const int row = LBPauschalsatz.unvollstaendig(); row >= 0) {
        LBPauschalsatz.LBRows.setListIndex(row);
        Session::current().showAlert(u"Ein Pauschalsatz hat keinen gültigen Tag oder Betrag."_s,
                                     u"Geben Sie '-' ein, wenn es ab diesem Tag keinen mehr gibt."_s);
        return false;
    }
    const QDate since = firstChangedDay();
    if (!since.isValid())
        return true;
    const Question question{
        .message =
            u"Seit dem %1 gibt es bereits Reisen. Möchten Sie deren Pauschalsatz trotzdem ändern?"_s.arg(
                mDateTime::MidDate(since)),
        .explanation = u"Diese Reisen werden dann anders abgerechnet und gleich neu gebucht; exportierte "
                       "behalten ihre Buchungen. Ein Satz, der erst später gilt, braucht eine eigene Zeile "
                       "mit seinem ersten Tag."_s,
        .ok = u"Ändern"_s,
        .icon = Question::Caution};
    return Session::current().ask(question) == Answer::Ok;
}

// On which its rates begin, before and now, each with the next one.
std::map<QDate, QDate> wPauschaleBearbeiten::zeiten() const
{
    const cPauschalSaetze &before = m_stored.pauschaleSatz, &after = record().pauschaleSatz;
    std::map<QDate, QDate> days;
    for (const cPauschalSaetze *rates : {&before, &after}) {
        for (const cPauschalSatz &rate : *rates)
            days[rate.abDatum] = {9999, 12, 31};
    }
    for (auto day = days.begin(); day != days.end() && std::next(day) != days.end(); ++day)
        day->second = std::next(day)->first;
    return days;
}

// Who enters the rates of a new year over the last ones, or with a wrong year, changes the trips that were
// paid by the former ones.
QDate wPauschaleBearbeiten::firstChangedDay() const
{
    const cPauschalSaetze &before = m_stored.pauschaleSatz, &after = record().pauschaleSatz;
    for (const auto &[day, end] : zeiten()) {
        const auto paid = before.GetPSatzFromDate(day);
        const bool isChanged = paid && (isMoved() || paid != after.GetPSatzFromDate(day));
        if (isChanged && cPauschale::IsPauschaleInUse(context(), {m_stored}, day, end))
            return day;
    }
    return {};
}

bool wPauschaleBearbeiten::isMoved() const
{
    return m_stored.pauschaleTyp != record().pauschaleTyp || m_stored.auslandName != record().auslandName;
}

RowId wPauschaleBearbeiten::saveRecord(ErrorList &errors)
{
    const auto before = ofFirm<Reisesaetze>(context(), errors);
    if (!changeFlatRates(context(), errors, [&] { return record().Save(errors); }))
        return 0;
    tellExported(before);
    return record().GetRowID();
}

// Accounting has them without the rate that was missing, and nobody would look there again.
void wPauschaleBearbeiten::tellExported(const std::shared_ptr<const Reisesaetze> &before) const
{
    const auto times = zeiten();
    const auto missing = std::ranges::find_if(times, [this](const auto &time) {
        return (isMoved() || !m_stored.pauschaleSatz.GetPSatzFromDate(time.first)) &&
               record().pauschaleSatz.GetPSatzFromDate(time.first);
    });
    if (missing == times.end())
        return;
    ErrorList errors; // the rate is saved
    const QStringList trips = exportedWithout(record(), missing->first, before, errors);
    if (!trips.isEmpty())
        Session::current().showAlert(
            u"Exportierte Reisen bleiben ohne diesen Satz gebucht: %1."_s.arg(joinSome(trips)),
            u"'Als nicht exportiert markieren...' in der Liste der Reisen bucht sie neu und zeigt vorher, "
            "was sich an der Auszahlung ändert."_s);
}

void wPauschaleBearbeiten::opened()
{
    RecordEditor::opened();
    if (!EFName.isEnabled()) // there is a new rate to enter
        LBPauschalsatz.setFocus();
}
