// Makes records of the rows of a text file, as a definition says. A page shows the rows and lets the user
// correct them in between.
//
//     TextImport import(context, definition);
//     if (import.load(path, errors)) {
//         import.rows[3].checked = false;
//         const ImportResult result = import.run(progress);
//     }
#pragma once

#include "business/exchange/import.h"
#include "business/exchange/textareas.h"
#include "business/receipts/beleg.h"

class Progress;

struct cImportRow {
    QStringList field;          // one text for each of TextImport::fields
    bool checked = true;        // the others stay where they are
    QString message;            // why it wasn't saved
    std::vector<cBeleg> belege; // of a journey from an XML file
    QSet<int> wrong = {};       // fields whose odometer reading doesn't follow from the row before
};

struct ImportResult {
    int imported = 0;
    bool stopped = false;  // by the user
    ErrorList notes;       // what was created beside, and what the user should know
    QSet<QString> changed; // the areas whose pages show something new
};

class TextImport {
public:
    TextImport(const iQueryContext &context, const cImport &definition);

    // All rows of a delimited file, or of an XML file with journeys.
    bool load(const QString &path, ErrorList &errors);

    std::vector<TextFieldName> fields; // those that the definition takes from the file, in the area's order
    std::vector<cImportRow> rows;      // in the order of the file

    // Journeys: computes the readings that others give, and marks what doesn't fit. After a change of one row
    // only its vehicle is looked at again.
    void checkKmStand(int changedRow = -1);

    // Saves what is checked, and takes it from the rows. What was refused stays, with its reason.
    ImportResult run(Progress &progress);

private:
    const iQueryContext m_context;
    const cImport m_definition;
    Decimals m_decimals = Decimals::AsTheUser;
};
