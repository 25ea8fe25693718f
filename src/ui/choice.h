// Choices from a list of rows: a menu, and a field in which one may also type. Each row has a tag by which
// the code knows it.
//
// Filling a choice selects nothing and raises no event. Choosing a row by code does, as by the user.
#pragma once

#include "core/menulist.h"
#include "ui/textfield.h"

#include <QComboBox>
#include <QElapsedTimer>
#include <QVariant>

extern template class Controlled<QComboBox>; // compiled once, in choice.cpp

class TextsBelow;

class RowChoice : public InputControl<QComboBox> {
public:
    ~RowChoice() override;
    Event<void()> NewChange;     // another row is chosen, or none any more
    Event<void()> NewChangeReal; // a row was chosen

    void SetList(const cMenuList &rows); // keeps the choice when the names are the same
    void AddRow(const QString &name, const QVariant &tag = {});
    void InsertRow(int row, const QString &name, const QVariant &tag = {});

    int ListIndex() const; // the chosen row; -1: none
    int FindItem(const QString &name) const;
    QString RowTagAsString(int row = -1) const; // -1: of the chosen one

    // The fallback counts when there is no such row. Without one the choice stays as it is.
    void SelectItem(int row, int fallback = -1);
    void SelectItem(const QString &name, const QString &fallback = {});
    void SelectItemViaRowTag(const QVariant &tag, const QVariant &fallback = {});

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;
    void showPopup() override;

protected:
    RowChoice();
    void initStyleOption(QStyleOptionComboBox *option) const override;
    void tellChange(); // when another row is chosen than last told
    int m_told = -1;

    int rowOfTag(const QVariant &tag) const;

private:
    class Filling;
    int rowOfName(const QString &name) const; // none for the empty name
};

class bPopupMenu : public RowChoice {
protected:
    bool keyDown(const Key &key) override;

private:
    QElapsedTimer m_typed; // since the last character of a name
};

// What is typed is completed from the rows and gets their letter case, as ui/knownwords.h says; Delete takes
// the rest away again, as any text may stand in the box. The row of that name counts as chosen, which is told
// when the field is left.
class bComboBox : public RowChoice {
public:
    bComboBox();
    ~bComboBox() override;

    Event<void()> NewTextChanged;
    bool keyPressed() const { return m_field->keyPressed(); } // in NewTextChanged: the user typed it
    int lastChr() const { return m_field->lastChr(); }
    QString oldText;  // when the field got the focus
    QString lastText; // in NewTextChanged: the text before the change

    QString text() const { return currentText(); }
    void setText(const QString &text) { setEditText(text); }
    void SelectAll() { m_field->SelectAll(); } // with the focus
    void SelectRowTag(const QVariant &tag, const QString &fallbackName = {});
    // Why the user can't leave what he has typed; nothing: he can.
    std::function<QString(const QString &typed)> refusal;
    bool onlyRows = false; // no other text is valid, so that "Hotel" goes on to "Hotel Übernachtung"
    void proposeBelow();   // in place of completing: a list of the rows that contain what is typed

    bool canEdit(EditCommand command) const override { return m_field->canEdit(command); }
    void edit(EditCommand command) override { m_field->edit(command); }

    void showPopup() override;

protected:
    bool keyDown(const Key &key) override;
    void gotFocus() override;
    void lostFocus() override;

private:
    void textChange();
    QStringList names() const;
    void goToTypedRow();

    bTextField *m_field;
    std::unique_ptr<TextsBelow> m_below;
};
