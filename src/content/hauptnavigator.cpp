#include "content/hauptnavigator.h"

#include "content/contentwindow.h"
#include "core/session.h"

#include <QBoxLayout>

namespace {

QColor groupColour(const QString &group)
{
    static const QHash<QString, QColor> colours{{u"Office"_s, {68, 173, 248}},
                                                {u"Stammdaten"_s, {123, 123, 126}},
                                                {u"Fahrtenbuch"_s, {255, 255, 102}},
                                                {u"Reisekosten"_s, {255, 102, 255}},
                                                {u"Kosten"_s, {102, 255, 102}}};
    return pListUser()->GetBoolean(u"ViewNavigatorColor"_s) ? colours.value(group) : QColor();
}

QString expandKey(const cTreeList &group)
{
    return u"Navi_Expand_"_s + QString(group.itemText).replace(u" & "_s, u"_"_s);
}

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
    m_release.setInterval(3000);
    connect(&m_release, &QTimer::timeout, this, [this] { markPage(); });
    createInfoArea();
    setLayout(column({fill(InfoSplitter), m_bar}));
    layout()->setSpacing(0);
}

// The tree

void cHauptNavigator::CreateMenuBaum(std::shared_ptr<cPropertyList> settings)
{
    setAutoFillBackground(true);
    useSidebarColours();
    pList = std::move(settings);
    m_marked = nullptr;
    m_root.DeleteAll();
    for (const Page *page : pagesFor(dokumentContainer()->CreateQueryContext())) {
        cTreeList *group = m_root.SearchItemViaText(page->group);
        if (!group) {
            group = &m_root.AppendChild(page->group, -1 - m_root.count());
            group->isFolder = true;
            SourceList::setStrip(*group, groupColour(page->group));
            group->isExpanded = pList->GetBoolean(expandKey(*group), page->group == u"Stammdaten");
        }
        cTreeList &row = group->AppendChild(page->name, int(page->content));
        const bool reports = page->art == ContentArt::Auswertung;
        row.itemPicture = barIcon(page->icon, reports ? BarColour::blue : BarColour::orange);
        SourceList::setStrip(row, groupColour(page->group));
    }
    lbNavigator.reload();
    SyncNavibaumBadge();
    markPage();
    m_infoPane ? m_infoPane->SyncPane() : InfoEinAus(DetailTyp(pList->GetInteger(u"Navi_InfoPanel_EIN"_s)));
}

cTreeList *cHauptNavigator::rowOf(Content content) const
{
    for (const auto &group : m_root.children())
        for (const auto &row : group->children())
            if (contentOf(*row) == content)
                return row.get();
    return nullptr;
}

void cHauptNavigator::select(const cTreeList *row)
{
    if (!row || !lbNavigator.SelectViaRowID(row->itemID))
        lbNavigator.SelectNone();
}

void cHauptNavigator::setOpen(cTreeList &group, bool open)
{
    if (group.isExpanded == open)
        return;
    group.isExpanded = open;
    pList->SetBoolean(expandKey(group), open);
    lbNavigator.reload();
}

void cHauptNavigator::closeOtherGroups(const cTreeList *page)
{
    if (!page || !pListUser()->GetBoolean(u"PLIST_SingleExpandNode"_s, true))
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
    if (row)
        setOpen(*row->GetParent(), true);
    if (std::exchange(m_marked, row) != row)
        closeOtherGroups(row);
    select(row);
}

void cHauptNavigator::SyncPane()
{
    markPage();
    if (m_infoPane)
        m_infoPane->SyncPane();
}

void cHauptNavigator::FireInfo(InfoTyp typ, const Dictionary &values)
{
    if (m_infoPane)
        m_infoPane->FireInfo(typ, values);
    if (typ == InfoTyp::Geladen)
        SyncNavibaumBadge();
}

void cHauptNavigator::SyncNavibaumBadge()
{
    if (Session::current().emergencyExit)
        return;
    const iQueryContext &context = dokumentContainer()->CreateQueryContext();
    for (const Page &page : pages()) {
        cTreeList *row = page.badge ? rowOf(page.content) : nullptr;
        if (row)
            SourceList::setBadge(*row, page.badge(context));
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
    if (!group.isExpanded || !m_marked || m_marked->GetParent() != &group)
        return setOpen(group, !group.isExpanded);
    Content next = Content::KeineAuswahl;
    for (const Content earlier : dokumentContainer()->GetHistorieList(false)) {
        const cTreeList *row = rowOf(earlier);
        if (!row || row->GetParent() == &group || !row->GetParent()->isExpanded)
            continue;
        next = earlier;
        break;
    }
    dokumentContainer()->AddContent(next);
    setOpen(group, false);
}

bool cHauptNavigator::keyPressed(const Key &key)
{
    m_release.stop();
    const int number = lbNavigator.ListIndex();
    cTreeList *row = number < 0 ? nullptr : &rows.at(number);
    if (key == Qt::Key_Up || key == Qt::Key_Down) {
        m_release.start();
        return false;
    }
    if (row && row->isFolder && (key == Qt::Key_Left || key == Qt::Key_Right)) {
        setOpen(*row, key == Qt::Key_Right);
        return true;
    }
    if (row && !row->isFolder && (key.isReturn() || key.isEnter())) {
        dokumentContainer()->AddContent(contentOf(*row));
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

// The panel below the tree

void cHauptNavigator::createInfoArea()
{
    for (const InfoPane &pane : infoPanes()) {
        auto &button =
            *m_infoButtons.emplace_back(std::make_unique<cPSCanvasButton>(pane.icon, pane.caption));
        button.setToggle();
        button.setFlat(true);
        button.setFocusPolicy(Qt::NoFocus);
        button.NewAction = [this, &button, typ = pane.typ] {
            InfoEinAus(button.value() ? typ : DetailTyp::Keine);
        };
    }
    SplitterMover.NewMouseDragDelta = [this](QPoint moved) { NewSplitterPositionLive(moved.x()); };
    InfoSplitter.setAreas(lbNavigator, m_infoArea, true);
    InfoSplitter.setMinimumAreas(250, 48);
    connect(&InfoSplitter, &QSplitter::splitterMoved, this, [this] { // by the user
        pList->SetInteger(u"Navi_InfoSplitter_Position"_s, m_infoArea.height());
    });
    m_infoArea.setLayout(column({}));
    m_infoArea.hide();
    m_opening.setDuration(150);
    m_opening.setEasingCurve(QEasingCurve::OutCubic);
    connect(&m_opening, &QVariantAnimation::valueChanged, this, [this](const QVariant &height) {
        InfoSplitter.setPosition(InfoSplitter.height() - height.toInt());
    });

    auto *buttons = new QHBoxLayout(&m_bar);
    buttons->setContentsMargins(6, 1, 4, 0);
    buttons->setSpacing(2);
    for (const auto &button : m_infoButtons) {
        placeMember(*button);
        buttons->addWidget(button.get());
    }
    buttons->addStretch();
    placeMember(SplitterMover);
    buttons->addWidget(&SplitterMover);
    m_bar.setFixedHeight(24);
}

void cHauptNavigator::InfoEinAus(DetailTyp typ)
{
    for (size_t i = 0; i < m_infoButtons.size(); ++i)
        m_infoButtons[i]->setChecked(infoPanes()[i].typ == typ);
    m_opening.stop();
    m_infoPane.reset();
    pList->SetInteger(u"Navi_InfoPanel_EIN"_s, int(typ));
    for (const InfoPane &pane : infoPanes())
        if (pane.typ == typ)
            m_infoPane = pane.create();
    if (!m_infoPane)
        return m_infoArea.hide();
    placeMember(*m_infoPane);
    m_infoArea.layout()->addWidget(m_infoPane.get());
    m_infoPane->SyncPane();
    if (!m_infoArea.isVisible())
        openInfoArea();
}

void cHauptNavigator::openInfoArea()
{
    m_infoArea.show();
    const int needed =
        std::max(m_infoPane->sizeHint().height(), m_infoPane->layout()->totalHeightForWidth(width()));
    const int wanted = pList->GetInteger(u"Navi_InfoSplitter_Position"_s, needed);
    if (!isVisible())
        return InfoSplitter.setSizes({600, wanted});
    m_opening.setStartValue(48);
    m_opening.setEndValue(wanted);
    m_opening.start();
}
