// The dialog in which one record is created, edited or copied. An editor places its controls and binds them:
//
//     wKostenstelleBearbeiten::wKostenstelleBearbeiten(const EditorCall &call)
//         : RecordEditor(call, u"wKostenstelleBearbeiten"_s, {Noun::Die, u"Kostenstelle"_s})
//     {
//         bind(EFGruppe, &cKostenstelle::name);
//         bind(EFBeschreibung, &cKostenstelle::beschreibung);
//         setFields(form({{u"Name:"_s, EFGruppe}, {u"Beschreibung:"_s, EFBeschreibung}}));
//     }
//
// The program registers it for a kind of content: addRecordEditor<wKostenstelleBearbeiten>(…).
#pragma once

#include "content/editors.h"
#include "content/noun.h"
#include "content/recordfields.h"
#include "core/errors.h"
#include "ui/window.h"

struct EditorCall {
    Content kind;
    iQueryContext context;
    std::shared_ptr<cDialogParams> params; // rowID: 0 is a new record, a negative identifier a copy
};

class RecordEditorBase : public cWindowModal {
public:
    // Shows the record until it is saved or the user doesn't want it any more; false when it can't be loaded.
    bool run();

    bPushButton PBCancel{u"Abbrechen"_s}, PBOK{u"OK"_s};

protected:
    RecordEditorBase(const EditorCall &call, const QString &settingsName, const Noun &noun);

    void setFields(const Item &fields); // above the buttons
    const iQueryContext &context() const { return m_call.context; }
    const Dictionary &params() const { return m_call.params->params; }
    bool isNew() const { return m_call.params->editMode != cDialogParams::Edit; } // or a copy

    virtual bool loadRecord(RowId id, ErrorList &errors) = 0;
    virtual void showRecord() = 0;
    virtual void takeRecord() = 0;
    virtual RowId saveRecord(ErrorList &errors) = 0; // 0: it failed

private:
    void accept();
    bool save();

    const EditorCall m_call;
    const QString m_settingsName;
    const Noun m_noun;
};

template <class T>
class RecordEditor : public RecordEditorBase {
protected:
    RecordEditor(const EditorCall &call, const QString &settingsName, const Noun &noun)
        : RecordEditorBase(call, settingsName, noun)
    {
    }

    T record{context()};

    template <class Control, class Member>
    void bind(Control &control, Member member, int factor = 1)
    {
        m_fields.bind(control, member, factor);
    }

    virtual void loaded() {} // before the record is shown for the first time
    void showRecord() override { m_fields.show(record); }
    void takeRecord() override { m_fields.take(record); }

private:
    bool loadRecord(RowId id, ErrorList &errors) override
    {
        if (id == 0)
            record.firma_id = context().GetFirmaID();
        else if (!(id > 0 ? record.Load(id, errors) : record.Duplicate(-id, errors)))
            return false;
        loaded();
        return true;
    }
    RowId saveRecord(ErrorList &errors) override { return record.Save(errors) ? record.GetRowID() : 0; }

    RecordFields<T> m_fields;
};

template <class Window>
void addRecordEditor(Content kind)
{
    addEditor(kind, [kind](const iQueryContext &context, const std::shared_ptr<cDialogParams> &params) {
        Window({kind, context, params}).run();
    });
}
