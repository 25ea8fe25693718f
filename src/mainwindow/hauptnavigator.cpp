/*
 * Builds a tree of two levels, groups and their pages, and turns presses and keys on it into
 * requests to the page container. CreateMenuBaum has to come first, since it fills the tree and
 * brings the property list in which setOpen stores the state of a group. The mark may wander with
 * the arrows, but markPage brings it back to the page that the container names; lost focus, a
 * timer and SyncPane all lead there. Counts are put on the existing rows by SyncNavibaumBadge and
 * need only a redraw.
 */
#include "mainwindow/hauptnavigator.h"

#include "core/session.h"
#include "core/settings.h"
#include "mainwindow/contentwindow.h"

namespace {

// A group without an entry gets an invalid colour, the same as with the setting off, and the list
// then paints no strip.
QColor groupColour(const QString &group)
{
    static const QHash<QString, QColor> colours{{u"Office"_s, {68, 173, 248}},
                                                {u"Stammdaten"_s, {123, 123, 126}},
                                                {u"Fahrtenbuch"_s, {255, 255, 102}},
                                                {u"Reisekosten"_s, {255, 102, 255}},
                                                {u"Kosten"_s, {102, 255, 102}}};
    return Settings::ViewNavigatorColor() ? colours.value(group) : QColor();
}

// The key comes from the visible text: "A & B" is stored as "Navi_Expand_A_B". A group with a
// changed text therefore starts without its stored state.
QString expandKey(const cTreeList &group)
{
    return u"Navi_Expand_"_s + QString(group.itemText).replace(u" & "_s, u"_"_s);
}

cTreeList &addRow(cTreeList &parent, const QString &text, RowId id, const QColor &strip)
{
    const auto row = std::make_shared<SourceRow>(text, id);
    row->strip = strip;
    return parent.AppendChild(row);
}

// Holds for page rows only, whose ID is the content number. The ID of a group is negative and
// stands for no page.
Content contentOf(const cTreeList &row)
{
    return Content(int(row.itemID));
}

} // namespace

cHauptNavigator::cHauptNavigator()
{
    rows.setRoot(&m_root);
    lbNavigator.setFocusPolicy(Qt::TabFocus);
    lbNavigator.setAccessibleName(u"Navigator"_s);
    lbNavigator.NewMouseDown = [this](const Mouse &mouse) { return rowPressed(mouse); };
    lbNavigator.NewKeyDown = [this](const Key &key) { return keyPressed(key); };
    lbNavigator.NewLostFocus = [this] { markPage(); };
    lbNavigator.NewActivate = [this] { useSidebarColours(); };
    lbNavigator.NewDeactivate = [this] { useSidebarColours(); };
    m_release.setSingleShot(true);
    // Counted from the last arrow key, as keyPressed stops and starts the timer again for each
    // one.
    m_release.setInterval(3000);
    connect(&m_release, &QTimer::timeout, this, [this] { markPage(); });
    setLayout(column({fill(InfoArea)}));
}

// The tree

void cHauptNavigator::CreateMenuBaum(std::shared_ptr<cPropertyList> settings)
{
    setAutoFillBackground(true);
    useSidebarColours();
    pList = std::move(settings);
    // The old rows are about to go. A new row could get the address of the old one, and markPage
    // would then take the page for unchanged.
    m_marked = nullptr;
    m_root.DeleteAll();
    for (const Kind *page : pagesFor(dokumentContainer()->CreateQueryContext())) {
        const QColor strip = groupColour(page->group);
        cTreeList *group = m_root.SearchItemViaText(page->group);
        if (!group) {
            // Groups count down from -1, which keeps their IDs apart from those of the pages, as
            // select looks rows up by ID.
            group = &addRow(m_root, page->group, -1 - m_root.count(), strip);
            group->isFolder = true;
            // Only Stammdaten starts open when nothing is stored for a group.
            group->isExpanded = pList->GetBoolean(expandKey(*group), page->group == u"Stammdaten");
        }
        cTreeList &row = addRow(*group, page->name, int(page->content), strip);
        const bool reports = page->art == ContentArt::Auswertung;
        row.itemPicture = barIcon(page->icon, reports ? BarColour::blue : BarColour::orange);
    }
    // The list must know the new rows before counts are drawn and a row is selected in it.
    lbNavigator.reload();
    SyncNavibaumBadge();
    markPage();
    InfoArea.useSettings(pList);
}

// Searches the second level only, so a group is never returned. The cast holds because addRow
// makes each row a SourceRow.
SourceRow *cHauptNavigator::rowOf(Content content) const
{
    for (const auto &group : m_root.children())
        for (const auto &row : group->children())
            if (contentOf(*row) == content)
                return static_cast<SourceRow *>(row.get());
    return nullptr;
}

// If the row can't be selected, the selection is emptied, so that it doesn't stay on another page.
void cHauptNavigator::select(const cTreeList *row)
{
    if (!row || !lbNavigator.SelectViaRowID(row->itemID))
        lbNavigator.SelectNone();
}

void cHauptNavigator::setOpen(cTreeList &group, bool open)
{
    // Without a change there is nothing to store, and the list is spared a reload.
    if (group.isExpanded == open)
        return;
    group.isExpanded = open;
    pList->SetBoolean(expandKey(group), open);
    lbNavigator.reload();
}

void cHauptNavigator::closeOtherGroups(const cTreeList *page)
{
    // A null page leaves the groups as they are, so an empty window doesn't fold the whole tree.
    if (!page || !Settings::SingleExpandNode())
        return;
    for (const auto &group : m_root.children())
        if (group.get() != page->GetParent())
            setOpen(*group, false);
}

// The mark belongs to the page that the window shows.
void cHauptNavigator::markPage()
{
    m_release.stop();
    const cContentViewContainer *page = dokumentContainer()->contentAktuell();
    cTreeList *row = page ? rowOf(page->bereichIdent()) : nullptr;
    // Comes before select, because the row has to be in the list to be selected there.
    if (row)
        setOpen(*row->GetParent(), true);
    // Other groups close only when the page has changed. A second group that the user opened by
    // hand thus survives later calls for the same page, such as the one on lost focus.
    if (std::exchange(m_marked, row) != row)
        closeOtherGroups(row);
    select(row);
}

void cHauptNavigator::SyncPane()
{
    markPage();
    InfoArea.SyncPane();
}

void cHauptNavigator::FireInfo(InfoTyp typ, const Dictionary &values)
{
    InfoArea.FireInfo(typ, values);
    if (typ == InfoTyp::Geladen)
        SyncNavibaumBadge();
}

void cHauptNavigator::SyncNavibaumBadge()
{
    if (Session::current().emergencyExit)
        return;
    const iQueryContext &context = dokumentContainer()->CreateQueryContext();
    for (const Kind &kind : kinds()) {
        SourceRow *row = kind.badge ? rowOf(kind.content) : nullptr;
        // Without access to the kind in this firm the count isn't even asked for, and 0 shows no
        // badge.
        if (row)
            row->badge = grantAccess(kind.access, context.GetFirmaID()) ? kind.badge(context) : 0;
    }
    lbNavigator.redraw();
}

// Mouse and keys

bool cHauptNavigator::rowPressed(const Mouse &mouse)
{
    const int number = lbNavigator.rowAt(mouse.y());
    if (number < 0 || mouse.button != Qt::LeftButton)
        return true;
    cTreeList &row = rows.at(number);
    // A heading only opens or closes. On a page, Control asks for a window of its own through
    // CloneFenster instead of AddContent.
    if (row.isFolder)
        groupClicked(row);
    else if (mouse.modifiers & Qt::ControlModifier)
        dokumentContainer()->CloneFenster(contentOf(row));
    else
        dokumentContainer()->AddContent(contentOf(row));
    return true;
}

// Who closes the group of the page that is shown goes back to the last page of another open group.
void cHauptNavigator::groupClicked(cTreeList &group)
{
    // A closed group, or one without the marked page, is simply toggled.
    if (!group.isExpanded || !m_marked || m_marked->GetParent() != &group)
        return setOpen(group, !group.isExpanded);
    // Stays the empty page if no earlier page lies in another open group.
    Content next = Content::KeineAuswahl;
    for (const Content earlier : dokumentContainer()->GetHistorieList(false)) {
        const cTreeList *row = rowOf(earlier);
        if (!row || row->GetParent() == &group || !row->GetParent()->isExpanded)
            continue;
        next = earlier;
        break;
    }
    // The page changes before the group closes, since markPage would open the group again as long
    // as its page is shown.
    dokumentContainer()->AddContent(next);
    setOpen(group, false);
}

bool cHauptNavigator::keyPressed(const Key &key)
{
    m_release.stop();
    const int number = lbNavigator.ListIndex();
    cTreeList *row = number < 0 ? nullptr : &rows.at(number);
    if (key == Qt::Key_Up || key == Qt::Key_Down) {
        // The list moves the mark itself, as false leaves the key to it; the timer takes the mark
        // back if no Return follows.
        m_release.start();
        return false;
    }
    if (row && row->isFolder && (key == Qt::Key_Left || key == Qt::Key_Right)) {
        setOpen(*row, key == Qt::Key_Right);
        return true;
    }
    if (row && !row->isFolder && (key.isReturn() || key.isEnter())) {
        dokumentContainer()->AddContent(contentOf(*row));
        // Showing a page can take the focus away, and the next arrow key should still arrive here.
        lbNavigator.setFocus();
        return true;
    }
    return false;
}

void cHauptNavigator::useSidebarColours()
{
    QPalette colours = QGuiApplication::palette();
    for (const auto role : {QPalette::Base, QPalette::AlternateBase, QPalette::Window})
        colours.setColor(role, sidebarColour(*this));
    setPalette(colours);
}
