#include "content/pickerwindow.h"

#include "core/session.h"

PickerWindowBase::PickerWindowBase(const PickerCall &call, const QString &settings, const QString &title,
                                   std::unique_ptr<ListRows> rows)
    : call(call),
      m_settings(settings),
      m_rows(std::move(rows))
{
    setWindowTitle(call.title.isEmpty() ? title : call.title);
    parentControl = call.field;
    LBBrowser.setMultiple(false);
    PBCancel.setCancel(true);
    PBOK.setDefault(true);
    setMinimumSize(300, 350);

    SFSuche.NewSearchAction = [this] { load(); };
    SFSuche.NewKeyDown = [this](const Key &key) {
        if (!choosesRow && (key == Qt::Key_Down || key == Qt::Key_Up))
            LBBrowser.setFocus(); // where Space ticks
        if (key == Qt::Key_Down)
            LBBrowser.SelectNext();
        else if (key == Qt::Key_Up)
            LBBrowser.SelectPrevious();
        else if (SFSuche.isTyping() && (key.isReturn() || key.isEnter()))
            acceptTyped();
        else
            return false;
        return true;
    };
    LBBrowser.NewChange = [this] { PBOK.setEnabled(LBBrowser.SelCount() == 1); };
    LBBrowser.NewDoubleClick = [this](const Mouse &) { PBOK.click(); };
    PBCancel.NewAction = [this] { close(); };
    PBOK.NewAction = [this] { accept(); };
}

void PickerWindowBase::placeControls(const Item &beforeSearch)
{
    setLayout(
        column({row({beforeSearch, fill(SFSuche)}), fill(LBBrowser), row({stretch(), PBCancel, PBOK})}));
}

RowId PickerWindowBase::choose()
{
    if (!layout())
        placeControls();
    opensAtField ? SetPropertys(m_settings, SFSuche) : SetPropertys(m_settings);
    returnIsTab = enterIsTab = false;
    LBBrowser.keepWidths(pList, u"LBBrowser_ColumnWidths"_s);
    LBBrowser.sortBy(sortedColumn);
    SFSuche.SetSearchTextWithoutSearch(call.text);
    load();
    SFSuche.SetCursorToEnd();
    runModal();
    if (call.searched)
        *call.searched = SFSuche.text();
    return m_chosen;
}

void PickerWindowBase::load()
{
    ErrorList errors;
    if (!keepsSorting)
        LBBrowser.sortBy(-1);
    const RowId named = readRows(SFSuche.text().trimmed(), errors);
    LBBrowser.reload();
    const int found = LBBrowser.ListCount() == 1 ? 0 : named ? rows().rowOf(named) : -1;
    m_isFound = found >= 0;
    LBBrowser.setListIndex(m_isFound || !proposesFirst ? found : 0);
    Session::current().showErrors(errors);
}

// Return chooses what was typed, when that names one.
void PickerWindowBase::acceptTyped()
{
    SFSuche.search();
    if (m_isFound && choosesRow)
        PBOK.click();
}

void PickerWindowBase::accept()
{
    accepted = true;
    m_chosen = LBBrowser.GetRowID();
    close();
}
