// The receipts of a journey or trip: one of them is edited above the list of all. Their owner keeps and saves
// them; until then all of this is in memory.
//
//     BelegPane<cFahrt> Belege{*this, u"cEditFahrtenBelege"_s}; // in the editor; the name of its settings
#pragma once

#include "content/paneeditor.h"
#include "views/receipts/belegform.h"

class cBelegPanel : public cContainerControl {
public:
    cBelegPanel(const iQueryContext &context, const BelegHost &host, const QString &settings);

    // Where there are none yet, a first one may wait for what the user enters.
    void GetFields(const Belege &belege, bool startsNew);
    Belege SetFields(QList<RowId> &removed); // adds the stored ones that the user has deleted
    Belege entered() const;                  // all but empty ones

    cBelegForm Form;
    RecordRows<std::shared_ptr<cBeleg>> rows;
    bListbox LBBrowser{rows};
    cPSCanvasButton CVBAdd{cPSCanvasButton::Add}, CVBDuplicate{cPSCanvasButton::Duplicate},
        CVBDelete{cPSCanvasButton::Delete};
    bLabel STInfoGesamt;

    void AddBeleg();
    void DuplicateBeleg();
    void DeleteBelege();

protected:
    bool keyDown(const Key &key) override;

private:
    void setColumns();
    void place();
    void insert(int row, const std::shared_ptr<cBeleg> &beleg);
    void appendBlank();
    void select(const std::shared_ptr<cBeleg> &beleg);
    void showRow();
    void fieldLeft();
    void offerGroups();
    void setNextNumber(cBeleg &receipt) const;
    void updateState();
    void CalcSum();

    const iQueryContext m_context;
    const QString m_standard;
    std::shared_ptr<cBeleg> m_blank; // a new one in which nothing was entered yet
    QList<RowId> m_removed;
};

// The pane that holds them. What they go by is that of a journey; a trip has its own.
template <class Owner>
class BelegPane : public EditorPane<Owner>, protected BelegHost {
public:
    BelegPane(const RecordEditor<Owner> &editor, const QString &settings)
        : EditorPane<Owner>(editor),
          CCBeleg(editor.context(), *this, settings)
    {
        this->setLayout(column({fill(CCBeleg)}));
    }

    cBelegPanel CCBeleg;

protected:
    using EditorPane<Owner>::record;

    void GetFields() override
    {
        CCBeleg.Form.startAt(GetDatumVon());
        CCBeleg.GetFields(record().belege, this->editMode() != cDialogParams::Edit);
    }
    bool SetFields() override
    {
        if (!CCBeleg.Form.take())
            return false;
        record().belege = CCBeleg.SetFields(record().deleteBeleg);
        return true;
    }

    Belegartwahl GetBelegarten() const override { return {.gruppen = cKonto::GetKontoArt(-1)}; }
    QDate GetDatumVon() const override
    {
        const QDate start = record().datumvon.date();
        return start.isValid() ? start : BelegHost::GetDatumVon();
    }
};
