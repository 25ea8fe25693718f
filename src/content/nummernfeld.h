// The number of a record: the program draws the next free one of a group, or the user types it. The label
// says which, its menu changes that for good, and Escape in the field for the moment. While the user is in
// the field, a number that is drawn shows its group alone.
//
//     bLabel FLReiseNr{u"ReiseNr (Manuell):"_s};
//     cNummernFeld CBXReiseNr{felder, FLReiseNr, u"CBXReiseNr"_s}; // in the keys
//     CBXReiseNr.next = [this](const QString &number) { … the next free one of its group … };
//
// The label also offers to switch the field on and off, or instead to keep the number.
#pragma once

#include "content/fieldmenus.h"
#include "ui/choice.h"

class cNummernFeld : public bComboBox {
public:
    enum Offer { ToEdit, ToKeep };
    cNummernFeld(FieldMenus &fields, bLabel &label, const QString &name, Offer offer = ToEdit);

    std::function<QString(const QString &number)> next;
    bool isNew = false; // the record: when the field is left, another number is drawn

    bool automatic() const { return m_automatic; }
    void restoreMode();      // as the label's menu has it
    void draw();             // in the group that the field names
    bool isEditable() const; // as the label's menu has it

protected:
    bool keyDown(const Key &key) override;
    void gotFocus() override;
    void lostFocus() override;

private:
    void setAutomatic(bool automatic);
    void showGroup();

    FieldMenus &m_fields;
    bLabel &m_label;
    const QString m_autoKey, m_enabledKey;
    bool m_automatic = false;
    QString m_number; // while only its group is shown
};
