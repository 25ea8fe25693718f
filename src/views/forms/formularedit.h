// The designer of forms: what a form is for, its script, and its pages. The dialogs in which something is
// printed open it with the data of their first document; only with them there are pages to be seen.
#pragma once

#include "content/recordeditor.h"
#include "forms/pageview.h"
#include "ui/segments.h"
#include "views/forms/scripttools.h"

class wFormularEdit : public RecordEditor<cFormularNT> {
public:
    explicit wFormularEdit(const EditorCall &call, cFormularNT::Gruppe gruppe = cFormularNT::OhneGruppe,
                           const cFormData *sample = nullptr);

    // For editForm; see forms/printdialog.h.
    static RowId edit(const iQueryContext &context, RowId form, cFormularNT::Gruppe gruppe,
                      const cFormData &sample);

    bSegmentedControl SBCAnsicht;
    bPagePanel PPAnsicht;

    bTextField EFName;
    bTextArea EFBeschreibung;
    bPopupMenu PMGruppe, PMLand, PMAusrichtung;
    bLabel CVSLand, CVSAusrichtung; // pictures of what is chosen
    bCheckBox CBAlleMandanten{u"Alle Firmen"_s}, CBAktiviert{u"Aktiviert"_s}, CBSystem{u"System"_s};

    FTVXScriptField ftc1;
    bLabel STStatusBar;
    bCheckBox chkSoftwrap{u"Zeilenumbruch"_s};

    cQJSeitenAnsicht SAPreview;

    bPushButton PBPageSetup{u"Papierformat"_s}, PBSyntaxTesten{u"Syntax testen"_s},
        PBAusgeben{u"Formular ausgeben"_s};

protected:
    void opened() override;
    bool loadRecord(RowId id, ErrorList &errors) override;
    void GetFields() override;
    void SetFields() override;
    RowId saveRecord(ErrorList &errors) override;
    RowId concernedFirma() const override { return 0; } // pages of other firms may list it too
    bool leadsOn(const QAbstractButton &button) const override;
    bool hasEntries() const override;

private:
    enum Page { Kennzeichen, Quelltext, Vorschau };

    void fillChoices();
    Item fieldsPage();
    Item scriptPage();
    void show(Page page);
    void onlySwitchOnAndOff();

    void SetPapierFormat();
    const cFormularNT &shownForm(); // as it is on the screen now
    void checkSyntax();
    void FormularTesten();
    void VorschauAktualisieren();
    void report(const ErrorList &errors, const QString &success);
    void showResult(const cQJSeitenAnsicht &pages);
    void showStatus(const QString &text, bool isFault = false);

    const cFormularNT::Gruppe m_gruppe;
    const bool m_hasSample;
    const cFormData m_data;
    cFormularNT m_shown;

public:
    ScriptTools PPButtons1{ftc1, context(), m_data};
};
