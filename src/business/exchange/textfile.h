// A text file that is written as a definition says: one line for each record. A record stays on its line and
// each of its texts in its column, whatever the user has entered. Only in quotes may a text have several
// lines, and never that of a booking: accounting reads one from each line.
#pragma once

#include "business/exchange/textdefinition.h"

class QIODevice;

class TextFile {
public:
    TextFile(const cTextDefinition &definition, QIODevice &target);

    void add(const QStringList &texts);
    bool isComplete() const { return m_complete; }    // nothing was lost on a full disk
    QStringList missing() const { return m_missing; } // letters for which the file has a "?"

private:
    void addColumn(const QString &text);
    void findMissing(const QString &line);

    QIODevice &m_target;
    const QString m_separator, m_end, m_quote;
    const int m_encoding;
    const bool m_keepsLines;
    QString m_line;
    bool m_complete = true;
    QStringList m_missing;
};
