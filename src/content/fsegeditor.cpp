#include "content/fsegeditor.h"

#include "ui/window.h"

#include <QTimer>

cFSegEditor::cFSegEditor()
{
    // Later: the filter may show other criteria then, and Qt is still telling them of the other window.
    NewDeactivate = [this] { QTimer::singleShot(0, this, [this] { endEntry(); }); };
}

// Who goes over to the list in another window expects it to be filtered by what he has typed. Who looks
// something up in another program goes on typing.
void cFSegEditor::endEntry()
{
    auto *holder = dynamic_cast<cWindow *>(window());
    if (holder && isAncestorOf(holder->focusWidget()) && QApplication::activeWindow())
        holder->takeEntry();
}

iFilterHost *cFSegEditor::GetFilterHost() const
{
    for (QWidget *holder = parentWidget(); holder; holder = holder->parentWidget()) {
        if (auto *host = dynamic_cast<iFilterHost *>(holder))
            return host;
    }
    return nullptr;
}

cFilterBase *cFSegEditor::Filter() const
{
    iFilterHost *host = GetFilterHost();
    return host ? host->GetFilter() : nullptr;
}

void cFSegEditor::LoadEditor()
{
    cFilterBase *filter = Filter();
    setEnabled(filter && filter->isEditable(editTag));
    m_canFire = false;
    if (filter)
        DoLoadEditor(*filter);
    m_canFire = filter;
}

void cFSegEditor::FireFilter()
{
    if (iFilterHost *host = GetFilterHost(); host && m_canFire)
        host->FireFilter();
}

void cFSegEditor::write(const QString &value, const QVariant &entered)
{
    cFilterBase *filter = Filter();
    if (m_canFire && filter && filter->SetValue4Tag(value, entered))
        FireFilter();
}

void cFSegEditor::FiltersegmentClose()
{
    cFilterBase *filter = Filter();
    if (filter && filter->ResetCriterion(editTag))
        FireFilter();
}

std::unique_ptr<cFSegEditor> CreateSegEditor(const Criterion &criterion, Criterion::Place place)
{
    if (place == Criterion::InHead && !criterion.editor.fitsHead)
        return {};
    auto editor = criterion.editor.make(place);
    editor->editTag = criterion.tag;
    editor->setAccessibleName(criterion.caption);
    return editor;
}
