#include "views/trips/editreisetagesangaben.h"

#include "business/firm/currentfirm.h"
#include "business/masterdata/land.h"
#include "business/trips/reisetexte.h"
#include "business/trips/tagesregeln.h"
#include "core/session.h"
#include "ui/onescape.h"

#include <QScopedValueRollback>

cEditReiseTagesangaben::cEditReiseTagesangaben(const RecordEditor<cReise> &editor)
    : EditorPane(editor),
      m_country(rules(context()).land)
{
    SetPropertys(u"cEditReiseTagesanagaben"_s); // as it is stored
    felder.use(pList);
    PMVLand.context = PMUELand.context = context();
    CBVPGewaehren.setCaption(QString::fromUtf16(m_land.dayAllowance) + u" nicht gewähren"_s);
    CBUEPGewaehren.setCaption(QString::fromUtf16(m_land.nightAllowance) + u" nicht gewähren"_s);
    FieldOption night = enables(u"PMUELand_Enabled"_s, PMUELand);
    night.offered = [this] { return record().art == cReise::Ausland; };
    felder.add(FLUELand, {night});
    felder.NewChange = [this] { updateState(); };
    setColumns();
    connectFields();
    place();
}

void cEditReiseTagesangaben::setColumns()
{
    using Day = cTagespauschale;
    using Column = RecordColumn<Day>;
    const auto granted = [](bool Day::*withheld) {
        return [=](const Day &day) { return Cell::tick(!(day.*withheld)); };
    };
    const auto time = [](QDateTime Day::*border) {
        return [=](const Day &day) { return Cell(mDateTime::TimeText((day.*border).time())); };
    };
    const auto meals = [this](const Day &day) {
        if (day.verpflegung.isEmpty() || !m_land.benefitsInKind)
            return Cell(day.verpflegung);
        return Cell(day.verpflegung + (day.kuerzungPauschal ? u" (KVP)"_s : u" (SBW)"_s));
    };
    std::vector<Column> columns{{{.name = u"Datum"_s, .width = 82}, &Day::datum},
                                {{.name = u"Beköstigung"_s, .width = 88}, meals}};
    const auto add = [&](const QString &name, ColumnWidth width, Align alignment, auto cell) {
        columns.push_back({{.name = name, .width = width, .alignment = alignment}, cell});
    };
    if (m_land.mealsByAbsence)
        add(u"Abwesenheit"_s, 90, Align::Right, [this](const Day &day) {
            return Cell(mLookupAndFormat::LookupAbwesenheitName(day.abwesenheit, day.datum, m_country));
        });
    add(u"VP"_s, 34, Align::Center, granted(&Day::vPauschale));
    add(u"ÜP"_s, 34, Align::Center, granted(&Day::uePauschale));
    if (m_land.privateNights)
        add(u"ÜP Privat"_s, 70, Align::Center, [](const Day &day) { return Cell::tick(day.uePrivat); });
    add(u"Verpflegungsland"_s, u"1*"_s, Align::Left, &Day::vLand);
    add(u"Übernachtungsland"_s, u"1*"_s, Align::Left, &Day::ueLand);
    if (m_land.hoursFromBorder) {
        add(u"Grenzübertritt Hin"_s, 120, Align::Left, time(&Day::grenzeHin));
        add(u"Grenzübertritt Zurück"_s, 140, Align::Left, time(&Day::grenzeZurueck));
    }
    rows.setColumns(columns);
    LBBrowser.keepWidths(pList, u"LBBrowser_ColumnWidths"_s);
    LBBrowser.sortable = false;
    LBBrowser.requiresSelection = true;
    LBBrowser.NewChange = [this] { showDay(); };
}

void cEditReiseTagesangaben::place()
{
    RBKuerzungPauschal.setToolTip(
        u"Die Kürzung erfolgt prozentual von der vollen Verpflegungspauschale (20 % für ein Frühstück und "
        "40 % jeweils für ein Mittag- bzw. Abendessen)"_s);
    PMVLand.setToolTip(u"Auswahl des Verpflegungslandes"_s);
    PMUELand.setToolTip(u"Auswahl des Übernachtungslandes"_s);
    PMVPAbwesenheit.setToolTip(u"Auswahl der Abwesenheitsdauer"_s);

    const auto onlyIf = [](bool offered, std::initializer_list<QWidget *> controls) {
        for (QWidget *control : controls)
            if (!offered)
                control->hide();
    };
    onlyIf(m_land.mealsByAbsence, {&PMVPAbwesenheit, &CVBUpdateAbwesenheit});
    onlyIf(m_land.hoursFromBorder, {&EFUhrzeitGUHin, &EFUhrzeitGUZurueck});
    onlyIf(m_land.privateNights, {&CBUEPPrivat});
    // The days below stay where they are when there is a meal to ask for.
    QSizePolicy policy = RBKuerzungPauschal.sizePolicy();
    policy.setRetainSizeWhenHidden(m_land.benefitsInKind);
    RBKuerzungPauschal.setSizePolicy(policy);

    setLayout(
        column({form({{QString::fromUtf16(m_land.meals), CBFrueh, CBMittag, CBAbend},
                      {u"Art der Abrechnung:"_s, RBSachbezug, RBKuerzungPauschal},
                      {u"Verpflegungsland:"_s, atLeast(PMVLand, 22), CBVPGewaehren, stretch()},
                      {FLUELand, atLeast(PMUELand, 22), CBUEPGewaehren, CBUEPPrivat, stretch()},
                      {u"Abwesenheit:"_s, atLeast(PMVPAbwesenheit, 22), CVBUpdateAbwesenheit, stretch()},
                      {u"Grenzübertritt Hinfahrt:"_s, chars(EFUhrzeitGUHin, 6), u"Rückfahrt:"_s,
                       chars(EFUhrzeitGUZurueck, 6), stretch()}}),
                separator(), u"Übersicht"_s, fill(LBBrowser)}));
}

void cEditReiseTagesangaben::connectFields()
{
    for (bCheckBox *box : {&CBFrueh, &CBMittag, &CBAbend})
        box->NewAction = [this] { mealsChosen(); };
    for (bRadioButton *button : {&RBSachbezug, &RBKuerzungPauschal}) {
        button->NewAction = [this, reduces = button == &RBKuerzungPauschal] {
            change([=](cTagespauschale &day) { day.kuerzungPauschal = reduces; });
        };
    }
    const auto connectBox = [this](bCheckBox &box, bool cTagespauschale::*flag, Days days = All) {
        box.NewAction = [=, this, &box] {
            change([=, on = box.isChecked()](cTagespauschale &day) { day.*flag = on; }, days);
        };
    };
    connectBox(CBVPGewaehren, &cTagespauschale::vPauschale);
    connectBox(CBUEPGewaehren, &cTagespauschale::uePauschale, ExceptLast);
    connectBox(CBUEPPrivat, &cTagespauschale::uePrivat);
    PMVLand.NewLand = [this] {
        change([this, land = PMVLand.currentText()](cTagespauschale &day) {
            setVerpflegungsland(m_country, day, land);
        });
    };
    PMUELand.NewLand = [this] {
        change([land = PMUELand.currentText()](cTagespauschale &day) { day.ueLand = land; });
    };
    PMVPAbwesenheit.NewChangeReal = [this] {
        change([kind = PMVPAbwesenheit.RowTagAsString().toInt()](cTagespauschale &day) {
            day.abwesenheit = kind;
        });
    };
    CVBUpdateAbwesenheit.NewAction = [this] { countAbsence(); };
    EFUhrzeitGUHin.setToolTip(u"Grenzübertritt bei der Hinfahrt"_s);
    EFUhrzeitGUZurueck.setToolTip(u"Grenzübertritt bei der Rückfahrt"_s);
    connectBorder(EFUhrzeitGUHin, &cTagespauschale::grenzeHin);
    connectBorder(EFUhrzeitGUZurueck, &cTagespauschale::grenzeZurueck);
    connectSecondChoice();
}

// Who chooses again what the first selected day has already means the others.
void cEditReiseTagesangaben::connectSecondChoice()
{
    for (cLaenderMenu *menu : {&PMVLand, &PMUELand}) {
        connect(menu, &QComboBox::activated, this, [menu](int row) {
            if (row == menu->currentIndex())
                menu->NewLand();
        });
    }
    connect(&PMVPAbwesenheit, &QComboBox::activated, this, [this] { PMVPAbwesenheit.NewChangeReal(); });
    for (bRadioButton *button : {&RBSachbezug, &RBKuerzungPauschal})
        connect(button, &QRadioButton::clicked, this, [button] { button->NewAction(); });
}

// One value: the meals of the day that is shown go into all of them.
void cEditReiseTagesangaben::mealsChosen()
{
    QString meals;
    for (const auto &[meal, letter] : {std::pair(&CBFrueh, u'F'), {&CBMittag, u'M'}, {&CBAbend, u'A'}})
        meals += meal->isChecked() ? QString(letter) : QString();
    change([=](cTagespauschale &day) { day.verpflegung = meals; });
}

void cEditReiseTagesangaben::connectBorder(cTextFieldTime &field, QDateTime cTagespauschale::*border)
{
    nowOnEscape(field);
    field.endsDay = true;
    field.NewLostFocus = [this, &field, border] {
        const int shown = LBBrowser.ListIndex();
        const QTime time = field.GetTime();
        if (shown < 0 || (rows[shown].*border).time() == time)
            return;
        change([=](cTagespauschale &day) {
            day.*border = time.isValid() ? mDateTime::moment(day.datum, time) : QDateTime();
        });
    };
}

void cEditReiseTagesangaben::change(const std::function<void(cTagespauschale &)> &enter, Days days)
{
    if (!initialized)
        return;
    ErrorList errors;
    std::vector<int> selected = LBBrowser.selectedRows();
    if (days == ExceptLast && selected.size() > 1 && selected.back() + 1 == rows.size())
        selected.pop_back();
    changeDays(m_country, record(), selected, enter, errors);
    Session::current().showErrors(errors);
    showDays();
}

void cEditReiseTagesangaben::countAbsence()
{
    ErrorList errors;
    record().SetAbwesenheit(errors);
    Session::current().showErrors(errors);
    showDays();
}

void cEditReiseTagesangaben::GetFields()
{
    rows.clear();
    LBBrowser.reload();
    showDays();
}

void cEditReiseTagesangaben::showDays()
{
    rows.assign(record().tagespauschalen);
    LBBrowser.reload(); // shows the selected day
}

// Of several days the first one.
void cEditReiseTagesangaben::showDay()
{
    const QScopedValueRollback filling(initialized, false);
    if (const int row = LBBrowser.ListIndex(); row >= 0) {
        const cTagespauschale &day = rows[row];
        CBFrueh.setChecked(day.verpflegung.contains(u'F'));
        CBMittag.setChecked(day.verpflegung.contains(u'M'));
        CBAbend.setChecked(day.verpflegung.contains(u'A'));
        (day.kuerzungPauschal ? RBKuerzungPauschal : RBSachbezug).setChecked(true);
        CBVPGewaehren.setChecked(day.vPauschale);
        CBUEPGewaehren.setChecked(day.uePauschale);
        CBUEPPrivat.setChecked(day.uePrivat);
        EFUhrzeitGUHin.SetTime(day.grenzeHin.time());
        EFUhrzeitGUZurueck.SetTime(day.grenzeZurueck.time());
        offerCountries(day);
        offerAbsences(day);
    }
    updateState();
}

void cEditReiseTagesangaben::offerCountries(const cTagespauschale &day)
{
    ErrorList errors;
    const std::vector<int> selected = LBBrowser.selectedRows();
    const cLaenderMenu::Angebot offer{rows[selected.front()].datum, rows[selected.back()].datum,
                                      record().art == cReise::Ausland};
    for (const auto &[menu, land] : {std::pair(&PMVLand, &day.vLand), {&PMUELand, &day.ueLand}}) {
        menu->offer(offer, cLand::GetLandID(context(), errors, *land));
        menu->selectName(*land);
    }
    Session::current().showErrors(errors);
}

// Also what the day has already, and can't be chosen.
void cEditReiseTagesangaben::offerAbsences(const cTagespauschale &day)
{
    const cReise &trip = record();
    cMenuList menu =
        mLookupAndFormat::AbwesenheitGetMenulist(trip.datumvon.date(), trip.datumbis.date(), m_country);
    const QString kind = QString::number(day.abwesenheit);
    if (day.abwesenheit > 1 && menu.Name4Tag(kind).isEmpty())
        menu.AddRow(mLookupAndFormat::LookupAbwesenheitName(day.abwesenheit, day.datum, m_country), kind);
    PMVPAbwesenheit.SetList(menu);
    PMVPAbwesenheit.SelectItemViaRowTag(kind, 0);
}

void cEditReiseTagesangaben::updateState()
{
    const int row = LBBrowser.ListIndex();
    Tagesregeln rules{.fruehstueck = false, .mahlzeiten = false};
    if (row >= 0)
        rules = dayRules(m_country, record(), row);
    const bool several = LBBrowser.SelCount() > 1;
    CBFrueh.setEnabled(rules.fruehstueck);
    CBMittag.setEnabled(rules.mahlzeiten);
    CBAbend.setEnabled(rules.mahlzeiten);
    RBSachbezug.setVisible(rules.kuerzungsart);
    RBSachbezug.setEnabled(rules.sachbezug);
    RBKuerzungPauschal.setVisible(rules.kuerzungsart);
    RBKuerzungPauschal.setEnabled(rules.kuerzung);
    PMVLand.setEnabled(rules.laender);
    PMUELand.setEnabled(rules.laender && felder.isSet(u"PMUELand_Enabled"_s));
    CBVPGewaehren.setEnabled(row >= 0);
    CBUEPGewaehren.setEnabled(rules.uePauschale);
    CBUEPPrivat.setEnabled(row >= 0);
    PMVPAbwesenheit.setEnabled(rules.abwesenheit);
    EFUhrzeitGUHin.setEnabled(rules.grenzeHin && !several);
    EFUhrzeitGUZurueck.setEnabled(rules.grenzeZurueck && !several);
}
