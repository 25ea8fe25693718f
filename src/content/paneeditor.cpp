#include "content/paneeditor.h"

#include "ui/style.h"

void EditorPaneBase::showRecord()
{
    turnToRecord();
    initialized = false;
    GetFields();
    initialized = true;
}

PaneChooser::PaneChooser()
{
    m_rows.setColumns({{{.name = u"Bereich"_s, .width = u"1*"_s}, [](const NamedPane &row) {
                            Cell cell(row.name);
                            cell.icon = icon(u"arrow-right"_s);
                            return cell;
                        }}});
    LBBereich.reloadColumns();
    LBBereich.setMultiple(false);
    LBBereich.requiresSelection = true;
    LBBereich.sortable = false;
    LBBereich.gridLines = false;
    LBBereich.setRowHeight(23);
    LBBereich.setFixedWidth(160);
    LBBereich.NewChange = [this] { choose(LBBereich.ListIndex()); };
    PBPrevious.NewAction = [this] { LBBereich.setListIndex(LBBereich.ListIndex() - 1); };
    PBNext.NewAction = [this] { LBBereich.setListIndex(LBBereich.ListIndex() + 1); };
    setLayout(row({LBBereich, fill(m_panes)}));
    layout()->setContentsMargins({});
}

void PaneChooser::add(const NamedPane &named)
{
    if (QLayout *controls = named.pane.layout())
        controls->setContentsMargins({}); // in line with the list
    m_panes.addPage(column({fill(named.pane)}));
    m_rows.append(named);
}

void PaneChooser::showRecord()
{
    if (m_shown)
        return m_shown->showRecord();
    LBBereich.reload(); // which selects the first row
}

void PaneChooser::SetFields()
{
    if (m_shown)
        m_shown->SetFields();
}

void PaneChooser::choose(int row)
{
    EditorPaneBase *pane = row < 0 ? m_shown : &m_rows[row].pane;
    if (pane == m_shown)
        return;
    SetFields();
    m_shown = pane;
    m_panes.setCurrentIndex(row);
    pane->showRecord();
    PBPrevious.setEnabled(row > 0);
    PBNext.setEnabled(row + 1 < m_rows.size());
    LBBereich.setFocus();
}
