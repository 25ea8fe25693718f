// The editors for single values of a filter: a text, a choice, a text with suggestions, switches, and a range
// of amounts.
#pragma once

#include "content/fsegeditor.h"
#include "ui/choice.h"
#include "ui/controls.h"
#include "ui/numberfield.h"
#include "ui/searchfield.h"

#include <deque>

class cFSegString : public cFSegEditor {
public:
    explicit cFSegString(const QString &value);
    cRoundedSearchField BTTextEdit;

protected:
    void DoLoadEditor(cFilterBase &filter) override;

private:
    const QString m_value;
};

using FilterChoices = std::function<cMenuList()>; // asked again by loadChoices()

// The tags of the rows are the values.
class cFSegAuswahl_Popup : public cFSegEditor {
public:
    cFSegAuswahl_Popup(const QString &value, const FilterChoices &choices);
    void loadChoices() override { bPAuswahl.SetList(m_choices()); }
    bPopupMenu bPAuswahl;

protected:
    void DoLoadEditor(cFilterBase &filter) override;

private:
    const QString m_value;
    const FilterChoices m_choices;
};

// Any text; the names of the rows are suggestions.
class cFSegAuswahl_Combo : public cFSegEditor {
public:
    cFSegAuswahl_Combo(const QString &value, const FilterChoices &suggestions);
    void loadChoices() override { BCAuswahl.SetList(m_suggestions()); }
    bComboBox BCAuswahl;

protected:
    void DoLoadEditor(cFilterBase &filter) override;

private:
    const QString m_value;
    const FilterChoices m_suggestions;
};

struct FilterSwitch {
    QString value;
    QString caption;
    bool initially = false;
};

class cFSegAuswahl_BoolOR : public cFSegEditor {
public:
    cFSegAuswahl_BoolOR(const QList<FilterSwitch> &switches, bool onlyOne);
    std::deque<bCheckBox> BCAuswahl;

protected:
    void DoLoadEditor(cFilterBase &filter) override;

private:
    void changed(bCheckBox &box);

    const bool m_onlyOne;
};

// Amounts in units of the currency, not in hundredths.
class cFSegBetragBereich : public cFSegEditor {
public:
    cFSegBetragBereich(const QString &von, const QString &bis);
    cTextFieldCurrency EFBetragVon, EFBetragBis;

protected:
    void DoLoadEditor(cFilterBase &filter) override;

private:
    const QString m_von, m_bis;
    bLabel LTrenner{u"-"_s};
};

// For the tables of criteria.
Criterion::Editor editText(const QString &value);
Criterion::Editor editChoice(const QString &value, const QVariant &initially, const FilterChoices &choices);
Criterion::Editor editSuggested(const QString &value, const FilterChoices &suggestions);
Criterion::Editor editSwitches(const QList<FilterSwitch> &switches, bool onlyOne = false);
Criterion::Editor editAmounts(const QString &von, const QString &bis);
Criterion::Editor editLimit(); // how many rows the list has at most
