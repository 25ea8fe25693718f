// Runs a form: a document for each record of data, to be shown, printed, saved or mailed.
//
//     const FormResult result = run({.form = form, .data = data});
//     Session::current().showErrors(result.errors);
//     if (result.isComplete)
//         cQJPDFCreator::CreateSave(result.documents);
#pragma once

#include "business/masterdata/formularnt.h"
#include "forms/formdata.h"
#include "print/document.h"

struct FormJob {
    enum Medium { Standard, Mail }; // a form can make them differ

    const cFormularNT &form; // with its script; it need not be stored
    std::span<const cFormData> data;
    Medium medium = Standard;
    std::shared_ptr<const cPrinterSetup> paper = {}; // else what paperOf() answers

    // Asked after every page, and often in between; false ends the run.
    std::function<bool(int document, int page)> goOn = {};
};

struct FormResult {
    std::vector<cQJPrintDokument> documents; // also what was made before an error
    ErrorList errors;        // none when the user ended the run; a barcode that can't be made does not end it
    bool isComplete = false; // else only a preview shows the documents
};

FormResult run(const FormJob &job);

// The errors of a script, found on a single sheet of its paper: each of its areas runs, tables with their
// first row. Where the data are of the firm only, it may name any field and any table; what depends on them
// is tried both ways.
ErrorList check(const cFormularNT &form, const cFormData &data);

// What the user chose for this form, or once for all; he is asked when there is nothing yet. None: he doesn't
// want to print.
std::shared_ptr<cPrinterSetup> paperOf(const cFormularNT &form);
