// How a text file is read or written. The stored definitions belong to all firms; those that came with the
// system are changed by its own user only.
#pragma once

#include "business/exchange/textfields.h"
#include "persistence/lookup.h"

class cTextDefinition : public cDatabaseTable {
public:
    enum SepFeld { Tabulator, Komma, Semikolon };
    enum SepSatz { CR, LF, CRLF };
    enum QuoteText { Ohne, Einfach, Doppelt };

    using cDatabaseTable::cDatabaseTable;
    int app_id = 0;
    QString name;
    QString bereich; // which records, as "Fahrten"
    bool onlySystem = false;
    QString datei;  // in the folder; without both of them the user chooses at each run
    QString ordner; // its path
    int sepFeld = Tabulator;
    int sepSatz = CR;
    int quoteText = Ohne;
    int plattform = 0; // mString::Encoding
    QString zuordnung; // name and column of every field, "\" between them

    virtual TextDirection direction() const = 0;

    // What the codes stand for; empty for others.
    static QString SeparatorFeldGetValue(int code);
    static QString SeparatorSatzGetValue(int code);
    static QString TextQuoteGetValue(int code);

protected:
    void NewDuplicated(ErrorList &) override { onlySystem = false; }
    void check(Check &c) override;
    void checkDelete(Check &c) override;
};
