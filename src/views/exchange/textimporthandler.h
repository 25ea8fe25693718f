// What a text import has read, row by row. The user looks through it, marks what he wants and corrects cells;
// what was refused stays here with its reason.
//
//     if (Handler.LoadText(context, definition)) // asks for the file and tells what is wrong with it
//         const ImportResult result = Handler.ImportData(progress);
#pragma once

#include "business/exchange/textimport.h"
#include "content/knowntexts.h"
#include "ui/container.h"
#include "ui/textarea.h"

class ImportRows : public ListRows {
public:
    std::unique_ptr<TextImport> import;
    QString bereich;

    // The texts stand behind the mark.
    QString fieldOf(int column) const { return column > 0 ? import->fields[column - 1].name : QString(); }
    cImportRow &at(int row) const { return import->rows[row]; }
    bool isOffered(int column) const; // what may stand there is known

    std::vector<cListboxColumn> columns() const override;
    int size() const override { return import ? int(import->rows.size()) : 0; }
    Cell cell(int row, int column) const override;
    bool isEditable(int, int column) const override { return fieldOf(column) != u"LetzteAenderung"; }
    void edit(int row, int column, const QVariant &value) override;
};

class cTextImportHandler : public cContainerControl {
public:
    cTextImportHandler();

    bool LoadText(const iQueryContext &context, RowId definition);
    ImportResult ImportData(Progress &progress);
    void clear();

    int SelectImportCount() const; // how many rows are marked
    bool isMarked(int row) const { return m_rows.at(row).checked; }
    QString GetStatusText() const;
    void fillMenu(QMenu &menu);
    bool hasEntries() const { return m_hasEntries; } // corrections that aren't imported

    Event<void()> ImportAuswahlChange; // another row is selected, or others are marked

private:
    enum class Mark { Set, Clear, Invert };

    void SetMark(const std::vector<int> &rows, Mark mark);
    void SetMarkAll(Mark mark);
    void rowsChanged(const std::vector<int> &rows);
    bool keyDownInList(const Key &key);
    void paintFrame(QPainter &painter, QRect place, int row, int column);
    QStringList known(int column) const;
    void selectAgain(int row);
    void fillSelected(int column, const QString &text);
    void showMessage();

    ImportRows m_rows;
    iQueryContext m_context;
    std::vector<int> m_selected; // before the mouse was pressed
    size_t m_loaded = 0;
    bool m_hasEntries = false;
    QMap<QString, QStringList> m_entered; // by the field

public:
    bListbox LBBrowser{m_rows};
    bTextArea EFMessage;

private:
    const KnownTexts m_known;
};
