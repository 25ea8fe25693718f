#include "content/zwischenziele.h"

#include "ui/textfield.h"

#include <QCompleter>
#include <QStyleOption>

static constexpr int arrowWidth = 16;
enum StopColumn { Plz, Ort, Strasse, Notiz };

// "\" parts the texts where they are stored.
template <auto Member>
static void enter(cZwischenziel &stop, const QVariant &text)
{
    stop.*Member = text.toString().replace(u'\\', u'/');
}

cZwischenzielListe::cZwischenzielListe()
    : rows{
          {{{.name = u"Plz"_s, .width = u"15%"_s}, &cZwischenziel::plz, enter<&cZwischenziel::plz>},
           {{.name = u"Ort"_s, .width = u"2*"_s}, &cZwischenziel::ort, enter<&cZwischenziel::ort>},
           {{.name = u"Straße"_s, .width = u"2*"_s}, &cZwischenziel::strasse, enter<&cZwischenziel::strasse>},
           {{.name = u"Notiz"_s, .width = u"2*"_s}, &cZwischenziel::notiz, enter<&cZwischenziel::notiz>}}}
{
    LBZwischenziel.setMultiple(false);
    LBZwischenziel.sortable = false;
    LBZwischenziel.NewKeyDown = [this](const Key &key) { return keyDownInList(key); };
    LBZwischenziel.NewCellKeyDown = [this](int row, int column, const Key &key) {
        return keyDownInCell(row, column, key);
    };
    LBZwischenziel.NewCellGotFocus = [this](int, int column) {
        auto *field = LBZwischenziel.findChild<QLineEdit *>();
        if (!field || !known || column > Strasse)
            return;
        auto *completer = new QCompleter(known(column), field);
        completer->setCaseSensitivity(Qt::CaseInsensitive);
        completer->setCompletionMode(QCompleter::InlineCompletion);
        field->setCompleter(completer);
    };
    LBZwischenziel.NewCellAction = [this](int row, int column) {
        if (column == Plz)
            fillPlace(row);
        NewChange();
    };
    LBZwischenziel.NewCellTextPaint = [this](QPainter &painter, QRect place, int, int column) {
        if (column <= Strasse && known && LBZwischenziel.isEnabled()) {
            QStyleOption arrow;
            arrow.rect = QRect(place.right() - 11, place.center().y() - 3, 8, 8);
            arrow.palette = LBZwischenziel.palette();
            arrow.state = QStyle::State_Enabled;
            style()->drawPrimitive(QStyle::PE_IndicatorArrowDown, &arrow, &painter);
        }
        return false;
    };
    LBZwischenziel.NewCellClick = [this](int row, int column, QPoint place) {
        const int shown = LBZwischenziel.columnSet().width(column);
        if (column <= Strasse && place.x() > shown - arrowWidth)
            offer(row, column);
    };
    LBZwischenziel.NewChange = [this] { CVBDelZwZiel.setEnabled(LBZwischenziel.ListIndex() >= 0); };
    CVBAddZwZiel.setToolTip(u"Neues Zwischenziel"_s);
    CVBAddZwZiel.NewAction = [this] { addRow(); };
    CVBDelZwZiel.setToolTip(u"Zwischenziel löschen"_s);
    CVBDelZwZiel.setEnabled(false);
    CVBDelZwZiel.NewAction = [this] { removeRow(); };
    setLayout(row({fill(LBZwischenziel), column({CVBAddZwZiel, CVBDelZwZiel, stretch()})}));
    layout()->setContentsMargins({});
}

void cZwischenzielListe::setStops(const QList<cZwischenziel> &stops)
{
    rows.assign({stops.begin(), stops.end()});
    LBZwischenziel.reload();
    LBZwischenziel.SelectNone();
}

QList<cZwischenziel> cZwischenzielListe::stops() const
{
    QList<cZwischenziel> stops;
    for (int row = 0; row < rows.size(); ++row) {
        if (rows[row] != cZwischenziel())
            stops << rows[row];
    }
    return stops;
}

void cZwischenzielListe::setEditable(bool editable)
{
    LBZwischenziel.setEnabled(editable);
    CVBAddZwZiel.setEnabled(editable);
    CVBDelZwZiel.setEnabled(editable && LBZwischenziel.ListIndex() >= 0);
}

void cZwischenzielListe::addRow()
{
    rows.append({});
    LBZwischenziel.reload();
    LBZwischenziel.setFocus();
    LBZwischenziel.EditCell(rows.size() - 1, Plz);
}

void cZwischenzielListe::removeRow()
{
    const int row = LBZwischenziel.ListIndex();
    if (row < 0)
        return;
    rows.take(row);
    LBZwischenziel.SelectNone();
    LBZwischenziel.reload();
    if (rows.size() > 0)
        LBZwischenziel.setListIndex(std::max(0, row - 1));
    NewChange();
}

bool cZwischenzielListe::keyDownInList(const Key &key)
{
    if (key.text == u"+") {
        addRow();
        return true;
    }
    const bool removes = key == Qt::Key_Backspace || key == Qt::Key_Delete || key.text == u"-";
    if (LBZwischenziel.ListIndex() < 0 || (!removes && key != Qt::Key_Space))
        return false;
    removes ? removeRow() : LBZwischenziel.EditCell(LBZwischenziel.ListIndex(), Plz);
    return true;
}

bool cZwischenzielListe::keyDownInCell(int row, int column, const Key &key)
{
    if (key == Qt::Key_Down && !key.modifiers && row == rows.size() - 1) {
        LBZwischenziel.setFocus(); // ends the entry
        rows.append({});
        LBZwischenziel.reload();
        LBZwischenziel.EditCell(rows.size() - 1, column);
        return true;
    }
    return key.text == u"\\";
}

void cZwischenzielListe::offer(int row, int column)
{
    if (!known)
        return;
    QMenu menu;
    for (const QString &text : known(column))
        menu.addAction(plainCaption(text))->setData(text);
    if (menu.isEmpty())
        return;
    if (const QAction *chosen = menu.exec(QCursor::pos())) {
        rows.edit(row, column, chosen->data());
        LBZwischenziel.redraw();
        LBZwischenziel.NewCellAction(row, column);
    }
}

void cZwischenzielListe::fillPlace(int row)
{
    cZwischenziel &stop = rows[row];
    if (!placeOf || stop.plz.isEmpty() || !stop.ort.isEmpty())
        return;
    stop.ort = placeOf(stop.plz);
    LBZwischenziel.redraw();
}
