// An editor whose record needs several panes: a list at the left names them, and one of them is shown.
//
//     wFirmabearbeiten::wFirmabearbeiten(const EditorCall &call)
//         : PaneEditor(call, u"wFirmaBearbeiten"_s)
//     {
//         setPanes({{u"Firma"_s, Firma}, {u"Buchhaltung"_s, Buchhaltung}}); // its members
//     }
//
//     cFirmPaneFirma::cFirmPaneFirma(const RecordEditor<cFirma> &editor) : EditorPane(editor)
//     {
//         bind(EFName, &cFirma::name);
//         setLayout(form({{u"Name:"_s, EFName}}));
//     }
#pragma once

#include "content/recordeditor.h"
#include "core/session.h"
#include "ui/container.h"
#include "ui/listbox.h"

class EditorPaneBase : public cContainerControl {
protected:
    friend class PaneChooser;
    void showRecord();
    virtual void turnToRecord() {} // of the editor; other windows with panes have none

    // Between record and controls. While GetFields runs, `initialized` is false: the user has changed
    // nothing.
    virtual void GetFields() {}
    virtual bool SetFields() { return true; } // false: it failed, as the user has been told

private:
    void lock();
    bool m_locked = false; // it only shows the record
};

void showAsWarning(bLabel &label); // in red

struct NamedPane {
    NamedPane(const QString &name, EditorPaneBase &pane) : name(name), pane(&pane) {}
    NamedPane(const QString &heading) : name(heading) {}

    QString name;
    EditorPaneBase *pane = nullptr; // none: it heads those that follow
};

// The pane that is left writes to its record before the next one reads it. Ctrl and Page Down lead to the
// next one from any field.
class PaneChooser : public cContainerControl {
public:
    PaneChooser();
    void add(const NamedPane &pane);

    void showRecord(); // in the pane that is shown; at first in the first one
    bool SetFields();
    void warn(const QString &text);                                           // below the list
    void lock(const QString &reason, const EditorPaneBase *except = nullptr); // panes only show the record
    // Takes it out of the list, or brings it back. A heading goes with the last of its panes.
    void offer(const EditorPaneBase &pane, bool offered);
    void showFirst();
    void goTo(QWidget &field); // in whichever pane it stands
    QString shownName() const { return m_rows[LBBereich.ListIndex()].name; }

    void addBelowList(QWidget &control);
    bListbox &list() { return LBBereich; }
    bPushButton PBPrevious{u"<< Zurück"_s}, PBNext{u"Weiter >>"_s};

private:
    void choose(int row);
    void turn(int step);
    int next(int row, int step) const; // that has a pane; -1: there is none
    int rowOf(const EditorPaneBase *pane) const;
    void updateButtons();

    std::vector<NamedPane> m_all; // in their order
    RecordRows<NamedPane> m_rows; // those that are offered
    bListbox LBBereich{m_rows};
    bLabel TAInfo;
    cContainerControl m_left;
    bPagePanel m_panes;
    EditorPaneBase *m_shown = nullptr;
};

template <class T>
class EditorPane : public EditorPaneBase {
public:
    explicit EditorPane(const RecordOwner<T> &owner) : m_owner(owner) {}

    // What the fields show, into the record or into a copy, which says what it would be. After a failure
    // the next attempt enters all of it.
    virtual void enter(T &record, ErrorList & /*errors*/) const { fields.take(record); }

protected:
    T &record() const { return *m_record; } // the one that the pane was filled from
    const iQueryContext &context() const { return m_owner.context(); }
    int editMode() const { return m_owner.editMode(); }

    template <class Control, class Member>
    void bind(Control &control, Member member, int factor = 1)
    {
        fields.bind(control, member, factor);
    }
    void GetFields() override { fields.show(m_record); }
    bool SetFields() override
    {
        ErrorList errors;
        enter(*m_record, errors);
        Session::current().showErrors(errors);
        return errors.isEmpty();
    }

    RecordFields<T> fields;

private:
    void turnToRecord() override { m_record = m_owner.sharedRecord(); }

    const RecordOwner<T> &m_owner;
    std::shared_ptr<T> m_record;
};

template <class T>
class PaneEditor : public RecordEditor<T> {
protected:
    using RecordEditor<T>::RecordEditor;

    void setPanes(std::initializer_list<NamedPane> named)
    {
        setPanes(named, row({this->CBOKundWeiter, stretch(), this->PBCancel, this->PBOK}));
    }
    void setPanes(std::initializer_list<NamedPane> named, const Item &buttons)
    {
        for (const NamedPane &pane : named)
            panes.add(pane);
        this->setFields(panes, buttons);
    }
    // The record can no longer be changed: u"Die Fahrt wurde bereits gedruckt und …"_s
    void lock(const QString &reason, const EditorPaneBase *except = nullptr)
    {
        panes.lock(reason, except);
        this->PBOK.hide();
        this->PBCancel.setCaption(u"Schließen"_s);
        this->PBCancel.setCancel(true); // also where Escape enters something
        this->PBCancel.setDefault(true);
    }
    void GetFields() override
    {
        RecordEditor<T>::GetFields();
        panes.showRecord();
    }
    bool takeFields() override { return panes.SetFields() && RecordEditor<T>::takeFields(); }
    void opened() override
    {
        RecordEditor<T>::opened();
        if (this->PBOK.isHidden()) // there is nothing to enter
            panes.list().setFocus();
    }
    void goTo(QWidget &field) override { panes.goTo(field); }
    bool leadsOn(const QAbstractButton &button) const override
    {
        return &button == &panes.PBPrevious || &button == &panes.PBNext || RecordEditor<T>::leadsOn(button);
    }

    PaneChooser panes;
};
