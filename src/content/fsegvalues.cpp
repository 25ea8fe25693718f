#include "content/fsegvalues.h"

#include "core/numbers.h"

#include <QVBoxLayout>

cFSegString::cFSegString(const QString &value) : m_value(value)
{
    BTTextEdit.EnableDirectSearch = false; // the page waits for a pause before it loads its list
    BTTextEdit.NewTextChange = [this] { write(m_value, BTTextEdit.text()); };
    setLayout(row({fill(BTTextEdit)}));
}

void cFSegString::DoLoadEditor(cFilterBase &filter)
{
    BTTextEdit.SetSearchTextWithoutSearch(filter.text(m_value));
}

cFSegAuswahl_Popup::cFSegAuswahl_Popup(const QString &value, const FilterChoices &choices)
    : m_value(value),
      m_choices(choices)
{
    bPAuswahl.SetList(choices());
    bPAuswahl.NewChangeReal = [this] { write(m_value, bPAuswahl.RowTagAsString()); };
    setLayout(row({fill(bPAuswahl)}));
}

void cFSegAuswahl_Popup::DoLoadEditor(cFilterBase &filter)
{
    const QString wanted = valueText(filter.GetValue4Tag(m_value));
    bPAuswahl.SelectItemViaRowTag(wanted);
    const bool isOffered = bPAuswahl.ListIndex() >= 0 && sameText(bPAuswahl.RowTagAsString(), wanted);
    if (isOffered || !bPAuswahl.count())
        return;
    // A stored value that is no longer offered, by which the list may be filtered, or the row without a tag.
    bPAuswahl.SelectItem(0);
    if (iFilterHost *host = GetFilterHost(); filter.SetValue4Tag(m_value, bPAuswahl.RowTagAsString()) && host)
        host->FireFilter();
}

cFSegAuswahl_Combo::cFSegAuswahl_Combo(const QString &value, const FilterChoices &suggestions)
    : m_value(value),
      m_suggestions(suggestions)
{
    BCAuswahl.SetList(suggestions());
    BCAuswahl.NewTextChanged = [this] { write(m_value, BCAuswahl.text()); };
    setLayout(row({fill(BCAuswahl)}));
}

void cFSegAuswahl_Combo::DoLoadEditor(cFilterBase &filter)
{
    const QString text = filter.text(m_value);
    if (!sameText(text, BCAuswahl.text()))
        BCAuswahl.setText(text);
}

cFSegAuswahl_BoolOR::cFSegAuswahl_BoolOR(const QList<FilterSwitch> &switches, bool onlyOne)
    : m_onlyOne(onlyOne)
{
    auto *boxes = new QVBoxLayout;
    boxes->setContentsMargins(0, 0, 0, 0);
    for (const FilterSwitch &one : switches) {
        bCheckBox &box = BCAuswahl.emplace_back(one.caption);
        box.tag = one.value;
        box.NewAction = [this, &box] { changed(box); };
        placeMember(box);
        boxes->addWidget(&box);
    }
    setLayout(boxes);
}

void cFSegAuswahl_BoolOR::changed(bCheckBox &box)
{
    if (!canFire())
        return;
    write(box.tag, box.isChecked());
    if (!m_onlyOne || !box.isChecked())
        return;
    for (bCheckBox &other : BCAuswahl) {
        if (&other != &box)
            other.setChecked(false);
    }
}

void cFSegAuswahl_BoolOR::DoLoadEditor(cFilterBase &filter)
{
    for (bCheckBox &box : BCAuswahl)
        box.setChecked(filter.flag(box.tag));
}

cFSegBetragBereich::cFSegBetragBereich(const QString &von, const QString &bis) : m_von(von), m_bis(bis)
{
    EFBetragVon.NewValueChange = [this] { write(m_von, roundHalfUp(EFBetragVon.Value(), 2)); };
    EFBetragBis.NewValueChange = [this] { write(m_bis, roundHalfUp(EFBetragBis.Value(), 2)); };
    setLayout(row({fill(EFBetragVon), LTrenner, fill(EFBetragBis)}));
}

void cFSegBetragBereich::DoLoadEditor(cFilterBase &filter)
{
    if (!EFBetragVon.isModified())
        EFBetragVon.SetValue(filter.amount(m_von));
    if (!EFBetragBis.isModified())
        EFBetragBis.SetValue(filter.amount(m_bis));
}

Criterion::Editor editText(const QString &value)
{
    return {{{value, QString()}}, [=](auto) { return std::make_unique<cFSegString>(value); }};
}

Criterion::Editor editChoice(const QString &value, const QVariant &initially, const FilterChoices &choices)
{
    return {{{value, initially}}, [=](auto) { return std::make_unique<cFSegAuswahl_Popup>(value, choices); }};
}

Criterion::Editor editSuggested(const QString &value, const FilterChoices &suggestions)
{
    return {{{value, QString()}},
            [=](auto) { return std::make_unique<cFSegAuswahl_Combo>(value, suggestions); }};
}

Criterion::Editor editSwitches(const QList<FilterSwitch> &switches, bool onlyOne)
{
    Dictionary values;
    for (const FilterSwitch &one : switches)
        values.set(one.value, one.initially);
    return {values, [=](auto) { return std::make_unique<cFSegAuswahl_BoolOR>(switches, onlyOne); }};
}

Criterion::Editor editAmounts(const QString &von, const QString &bis)
{
    return {{{von, 0.0}, {bis, 0.0}}, [=](auto) { return std::make_unique<cFSegBetragBereich>(von, bis); }};
}

Criterion::Editor editLimit()
{
    return editChoice(u"limit"_s, 0, [] {
        cMenuList limits{{u"Alle"_s, u"0"_s}};
        for (const int limit : {10, 20, 50, 100, 200, 500, 1000, 2000, 5000, 10000, 20000, 50000})
            limits.AddRow(QString::number(limit), limit);
        return limits;
    });
}
