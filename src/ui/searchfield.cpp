#include "ui/searchfield.h"

#include "core/text.h"
#include "ui/controls.h"
#include "ui/style.h"

#include <QAbstractButton>

cRoundedSearchField::cRoundedSearchField()
{
    setPlaceholderText(u"Suchen"_s);
    setAccessibleName(placeholderText());
    setClearButtonEnabled(true);
    findChild<QAbstractButton *>()->setAccessibleName(u"Leeren"_s);
    QAction *const magnifier = addAction(icon(u"search"_s), LeadingPosition);
    magnifier->setText(placeholderText());
    connect(magnifier, &QAction::triggered, this, [this] { openMenu(*this, NewMenu); });
    m_pause.setSingleShot(true);
    connect(&m_pause, &QTimer::timeout, this, [this] { search(); });
}

void cRoundedSearchField::search()
{
    m_pause.stop();
    if (isVisible()) // the window may be closed meanwhile
        NewSearchAction();
}

void cRoundedSearchField::SetSearchTextWithoutSearch(const QString &search)
{
    if (sameText(search, text()))
        return;
    setText(search);
    m_pause.stop();
}

// Longer than between two keys, so that a list is searched once for a word.
void cRoundedSearchField::textChange()
{
    if (EnableDirectSearch)
        m_pause.start(250);
}

bool cRoundedSearchField::keyDown(const Key &key)
{
    if (!isTyping() || !(key.isReturn() || key.isEnter()))
        return bTextField::keyDown(key);
    search();
    return true;
}

void cRoundedSearchField::lostFocus()
{
    bTextField::lostFocus();
    if (isTyping())
        search();
}
