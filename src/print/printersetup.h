// The paper for which a form is laid out and on which it is printed. The user chooses it for a form, or once
// for all of them; it is kept in two files of the support folder.
#pragma once

#include "print/pagesetup.h"

#include <memory>
#include <optional>

class cPrinterSetup {
public:
    enum Ausrichtung { KeineAngabe, Hochformat, Querformat }; // as forms store it

    explicit cPrinterSetup(std::optional<PrinterSetup> setup = {}, int ausrichtung = KeineAngabe);

    // That of the form, else the one for all, turned as the form wants it; nothing when there is none, or the
    // user cancelled. What he confirms is stored.
    static std::shared_ptr<cPrinterSetup> GetPrinterSetup(const QString &formName, bool showDialog,
                                                          int ausrichtung);

    bool Init(int targetResolution = -1); // computes the places in dots; false when there is no paper
    void SetPrinterSetupToA4(int resolution, int leftMargin, int topMargin);

    void SetDocumentSize(int width, int height);
    bool IstSizeOk() const; // the document fits the paper

    std::optional<PrinterSetup> setup;
    bool landscape = false; // the form wants it

    // In dots. The page's corner is seen from that of the printable area.
    int horizontalRes = 0, verticalRes = 0;
    int width = 0, height = 0; // of the printable area
    int pageLeft = 0, pageTop = 0, pageWidth = 0, pageHeight = 0;

    // In tenths of a millimetre.
    int breite_cmm = 0, hoehe_cmm = 0; // of the paper
    int links_cmm = 0, oben_cmm = 0, rechts_cmm = 0, unten_cmm = 0;
    int dokbreite_cmm = 2099, dokhoehe_cmm = 2970;
};

namespace mPrint {
int DeletePrinterSetups(); // those of all forms; how many files there were
}
