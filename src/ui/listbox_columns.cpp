#include "ui/controls.h"
#include "ui/listbox.h"
#include "ui/rowmodel.h"
#include "ui/spaltenverwaltung.h"

#include <QHeaderView>
#include <QTimer>
#include <algorithm>
#include <cmath>

// Their pixels are those of the usual type; in a larger one, dates and amounts would be cut off.
static std::vector<cListboxColumn> forType(std::vector<cListboxColumn> columns, const QFontMetricsF &type)
{
    constexpr double usual = 7.7; // a digit
    const double factor = std::max(1.0, type.horizontalAdvance(u'0') / usual);
    for (cListboxColumn &column : columns) {
        for (ColumnWidth *width : {&column.width, &column.minWidth, &column.maxWidth}) {
            if (width->unit == ColumnWidth::Pixels)
                width->value = std::round(width->value * factor);
        }
    }
    return columns;
}

void bListbox::reloadColumns()
{
    m_columns.setColumns(forType(m_rows.columns(), QFontMetricsF(font())));
    m_sortedColumn = -1;
    if (m_prefs && m_widthsKey.isEmpty())
        m_columns.load(*m_prefs, m_postfix);
    else if (m_prefs)
        m_columns.setWidths(m_prefs->GetString(m_widthsKey));
    reload();
}

void bListbox::connectHeadings()
{
    QHeaderView &head = *horizontalHeader();
    head.setSectionsClickable(true);
    head.setHighlightSections(false);
    head.setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    head.setMinimumSectionSize(16);
    head.setContextMenuPolicy(Qt::CustomContextMenu);
    head.viewport()->installEventFilter(this);
    connect(&head, &QWidget::customContextMenuRequested, this, &bListbox::CreateSpaltenMenu);
    connect(&head, &QHeaderView::sectionClicked, this, &bListbox::headingClicked);
    connect(&head, &QHeaderView::sectionMoved, this, [this] {
        if (!m_busy)
            QTimer::singleShot(0, this, [this] { headingMoved(); });
    });
    connect(&head, &QHeaderView::sectionResized, this, [this](int shown, int, int width) {
        if (m_busy)
            return;
        if (m_beforeDrag)
            m_columns = *m_beforeDrag; // whoever dragged too far goes back
        m_columns.drag(m_model->column(shown), width, viewport()->width());
        layoutColumns();
        savePrefs();
    });
}

bool bListbox::eventFilter(QObject *object, QEvent *event)
{
    if (object == horizontalHeader()->viewport()) {
        if (event->type() == QEvent::MouseButtonPress)
            m_beforeDrag = m_columns;
        else if (event->type() == QEvent::MouseButtonRelease)
            m_beforeDrag.reset();
    }
    return ControlledView::eventFilter(object, event);
}

void bListbox::prepareHeadings()
{
    for (int i = 0; i < m_model->columnCount(); ++i)
        horizontalHeader()->setSectionResizeMode(
            i, m_columns[m_model->column(i)].userResizable ? QHeaderView::Interactive : QHeaderView::Fixed);
    horizontalHeader()->setSectionsMovable(m_prefs && m_widthsKey.isEmpty());
    layoutColumns();
    showSorting();
    if (currentIndex().isValid())
        selectionModel()->setCurrentIndex(cursorAt(currentRow()), QItemSelectionModel::NoUpdate);
}

void bListbox::layoutColumns()
{
    m_columns.fitInto(viewport()->width());
    const bool wasBusy = std::exchange(m_busy, true);
    for (int i = 0; i < m_model->columnCount(); ++i) {
        const int width = m_columns.width(m_model->column(i));
        horizontalHeader()->setSectionHidden(i, width == 0);
        if (width > 0)
            horizontalHeader()->resizeSection(i, width);
    }
    m_busy = wasBusy;
}

void bListbox::resizeEvent(QResizeEvent *event)
{
    ControlledView::resizeEvent(event);
    layoutColumns();
}

// As far as a double click on the border of a heading opens a column.
int bListbox::sizeHintForColumn(int shown) const
{
    int width = 0;
    for (int row = 0; row < std::min(ListCount(), 1000); ++row)
        width = std::max(width, widthOf(m_rows.cell(row, m_model->column(shown)), {row, shown}));
    return width;
}

void bListbox::SetAutoColumnWidth()
{
    for (int i = 0; i < m_model->columnCount(); ++i) {
        const int width = std::max(sizeHintForColumn(i), horizontalHeader()->sectionSizeHint(i));
        if (!m_columns[m_model->column(i)].versteckt())
            m_columns.setWidth(m_model->column(i), std::clamp(width, 50, 270));
    }
    layoutColumns();
}

// The user's choice

void bListbox::PrefLoad(std::shared_ptr<cPropertyList> list, const QString &postfix)
{
    m_prefs = std::move(list);
    m_postfix = postfix;
    reloadColumns();
}

void bListbox::keepWidths(std::shared_ptr<cPropertyList> list, const QString &key)
{
    m_prefs = std::move(list);
    m_widthsKey = key;
    reloadColumns();
}

bool bListbox::SetColumnWidths(const QString &widths)
{
    const bool fits = m_columns.setWidths(widths);
    layoutColumns();
    return fits;
}

void bListbox::savePrefs()
{
    if (!m_prefs)
        return;
    if (m_widthsKey.isEmpty())
        m_columns.save(*m_prefs, m_postfix);
    else
        m_prefs->SetString(m_widthsKey, m_columns.widths());
}

void bListbox::columnsChanged()
{
    reload();
    savePrefs();
    ColumnStrukturChange();
}

void bListbox::SetColumnsShowAll()
{
    m_columns.showAll(m_prefs && m_widthsKey.isEmpty()); // where the user chooses columns, as at first
    columnsChanged();
}

void bListbox::SetColumnsShowStandard()
{
    m_columns.showStandard();
    columnsChanged();
}

void bListbox::SetColumnsShowSet(const std::vector<int> &columns)
{
    m_columns.show(columns);
    columnsChanged();
}

void bListbox::AddShowColumn(int column, int position)
{
    m_columns.showAt(column, position);
    columnsChanged();
}

void bListbox::SetRealHeading(int column, const QString &text)
{
    m_columns.setName(column, text);
    horizontalHeader()->viewport()->update();
}

bool bListbox::RemoveShowColumn(int column)
{
    const bool hidden = m_columns.hide(column);
    if (hidden)
        columnsChanged();
    return hidden;
}

// Headings

void bListbox::headingClicked(int shown)
{
    const int column = m_model->column(shown);
    const int direction = m_columns[column].sortDirection;
    if (NewHeaderPressed(column) || !sortable || direction == 0)
        return showSorting();
    sortBy(column, column == m_sortedColumn ? -m_sortedDirection : direction);
}

void bListbox::showSorting()
{
    const int shown = m_columns.GetShowColumnIdx(m_sortedColumn);
    horizontalHeader()->setSortIndicatorShown(shown >= 0);
    horizontalHeader()->setSortIndicator(shown,
                                         m_sortedDirection < 0 ? Qt::DescendingOrder : Qt::AscendingOrder);
}

// By the mouse. The toolkit only moves what is seen, which is taken back.
void bListbox::headingMoved()
{
    QHeaderView &head = *horizontalHeader();
    std::vector<int> order;
    for (int i = 0; i < head.count(); ++i)
        order.push_back(m_model->column(head.logicalIndex(i)));
    m_busy = true;
    for (int i = 0; i < head.count(); ++i)
        head.moveSection(head.visualIndex(i), i);
    m_busy = false;
    SetColumnsShowSet(order);
}

void bListbox::CreateSpaltenMenu(QPoint place)
{
    const bool isChoice = m_widthsKey.isEmpty();
    if (!m_prefs || (!isChoice && !m_columns.hasClosed()))
        return;
    QMenu menu;
    const int shown = horizontalHeader()->logicalIndexAt(place);
    const int column = shown < 0 ? -1 : m_model->column(shown);
    if (isChoice && column >= 0 && !m_columns[column].positionFixed() &&
        m_columns.CountVisibleShowColumn() > 1) {
        menu.addAction(plainCaption(u"Spalte '%1' ausblenden"_s.arg(m_columns[column].name)), this,
                       [this, column] { RemoveShowColumn(column); });
        menu.addSeparator();
    }
    menu.addAction(u"Standard-Spalten einblenden"_s, this, &bListbox::SetColumnsShowStandard);
    menu.addAction(u"Alle Spalten einblenden"_s, this, &bListbox::SetColumnsShowAll);
    if (isChoice) {
        menu.addSeparator();
        menu.addAction(u"Spaltendarstellung anpassen ..."_s, this,
                       [this] { wLBSpaltenverwaltung(*this).runModal(); });
    }
    menu.exec(horizontalHeader()->mapToGlobal(place));
}
