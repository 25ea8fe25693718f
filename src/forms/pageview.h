// Shows what a form makes of its data: a page, beside small pictures of all of them.
//
//     cQJSeitenAnsicht view;
//     view.StartVorschau({.form = form, .data = data}); // both stay as long as the view
//
// Page up and down scroll and then turn the page. The arrows turn pages (up, down) and documents (left,
// right), "+" and "-" change the size.
#pragma once

#include "forms/formjob.h"
#include "forms/pagecanvas.h"
#include "forms/pagestrip.h"
#include "ui/container.h"

class cQJSeitenAnsicht : public cContainerControl {
public:
    explicit cQJSeitenAnsicht(const Item &atEnd = {}); // of the row below the page

    // Also when the user chooses another paper. What was made before an error can be seen.
    void StartVorschau(const FormJob &job);
    Event<void(const ErrorList &)> NewErrors; // of a run

    Event<void()> SyncAll; // another page is shown, or none
    std::vector<cQJPrintDokument> documents;
    bool isComplete = false; // else they are only to be seen
    void ShowProtokoll();    // what was drawn into their PDFs, if who writes the form asked for it
    int aktDokumentIdx = 0, aktSeitenIdx = 0;
    int seitenZahl() const; // of the document
    QString title() const;  // "Vorschau: Reisebericht (Dokument 2 von 3, Seite 1 von 4)"

    bool hasDokument(int index) const { return index >= 0 && index < int(documents.size()); }
    bool hasSeite(int index) const { return index >= 0 && index < seitenZahl(); }
    void ZeigeDokument(int index); // if there is one
    void ZeigeSeite(int index);

    PageCanvas CVSGrafik;
    cQJSeitenVorschau SeitenVorschau;
    bBevelButton BBPapierformat{u"Papierformat"_s};
    bCheckBox CBRasterEin{u"Raster"_s}, CBLayoutEin{u"Layout"_s}, CBEmailAusgabe{u"E-Mail-Ausgabe"_s};
    bLabel STInfo; // where the mouse is, with a grid

protected:
    bool keyDown(const Key &key) override;

private:
    void bindSwitch(bCheckBox &box, const QString &setting, const QString &help,
                    void (cQJSeitenAnsicht::*changed)());
    void CreateVorschau();
    void setMarks();
    void choosePaper();
    void showPlace(QPoint mouse);

    std::optional<FormJob> m_job;
    std::optional<DrawingLog> m_protokoll; // when it is asked for
};
