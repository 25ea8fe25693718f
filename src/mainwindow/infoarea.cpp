/*
 * Holds at most one info pane under the list that it shares a splitter with. InfoEinAus replaces
 * the pane by one that the table in infoPanes() creates and stores the choice; showPane then
 * slides the area to wantedHeight. A height set by dragging is stored too and wins over what the
 * pane asks for. useSettings has to run before a button, a grip or InfoEinAus is used, because
 * these paths need the property list.
 */
#include "mainwindow/infoarea.h"

#include <QBoxLayout>

static const QString openPaneKey = u"Navi_InfoPanel_EIN"_s, heightKey = u"Navi_InfoSplitter_Position"_s;
static constexpr int leastHeight = 48;

cInfoArea::cInfoArea(QWidget &above)
{
    createButtons();
    InfoSplitter.setAreas(above, m_area, true);
    InfoSplitter.setMinimumAreas(250, leastHeight);
    connect(&InfoSplitter, &QSplitter::splitterMoved, this, [this] { keepHeight(); }); // by the user
    m_area.setLayout(column({}));
    m_area.layout()->setSpacing(0);
    m_area.layout()->setContentsMargins({});
    m_grip.NewMouseDragDelta = [this](QPoint moved) {
        InfoSplitter.LivePosition(moved);
        keepHeight();
    };
    m_area.hide();
    m_opening.setDuration(150);
    m_opening.setEasingCurve(QEasingCurve::OutCubic);
    connect(&m_opening, &QVariantAnimation::valueChanged, this, [this](const QVariant &height) {
        // The splitter counts from the top, the animation from the bottom: in a height of 600 with
        // a handle of 5, a pane of 150 gives position 445.
        InfoSplitter.setPosition(InfoSplitter.height() - InfoSplitter.handleWidth() - height.toInt());
    });
    setLayout(column({fill(InfoSplitter), m_bar}));
    layout()->setSpacing(0);
    layout()->setContentsMargins({});
}

void cInfoArea::createButtons()
{
    auto *buttons = new QHBoxLayout(&m_bar);
    buttons->setContentsMargins(6, 1, 4, 0);
    buttons->setSpacing(2);
    // Buttons keep the order of infoPanes(), as InfoEinAus pairs the two by index.
    for (const InfoPane &pane : infoPanes()) {
        auto &button = *m_buttons.emplace_back(std::make_unique<cPSCanvasButton>(pane.icon, pane.caption));
        button.setToggle();
        button.setFlat(true);
        button.setFocusPolicy(Qt::NoFocus);
        button.NewAction = [this, &button, typ = pane.typ] {
            // A button that is no longer down closes its pane, which is the same as opening Keine.
            InfoEinAus(button.value() ? typ : DetailTyp::Keine);
        };
        placeMember(button);
        buttons->addWidget(&button);
    }
    buttons->addStretch();
    SplitterMover.NewMouseDragDelta = [this](QPoint moved) { NewSplitterPositionLive(moved.x()); };
    placeMember(SplitterMover);
    buttons->addWidget(&SplitterMover);
    m_bar.setFixedHeight(26);
}

void cInfoArea::useSettings(std::shared_ptr<cPropertyList> settings)
{
    pList = std::move(settings);
    // An open pane is only refreshed. Otherwise the stored number decides, and one without a pane,
    // such as 0 for Keine, leaves the area closed.
    m_pane ? m_pane->SyncPane() : InfoEinAus(DetailTyp(pList->GetInteger(openPaneKey)));
}

void cInfoArea::SyncPane()
{
    if (m_pane)
        m_pane->SyncPane();
}

void cInfoArea::FireInfo(InfoTyp typ, const Dictionary &values)
{
    if (!m_pane)
        return;
    m_pane->FireInfo(typ, values);
    // The area grows when new values need more room, but it doesn't shrink here, so it stays still
    // while the selection changes.
    if (m_area.isVisible() && m_area.height() < wantedHeight())
        showPane();
}

void cInfoArea::InfoEinAus(DetailTyp typ)
{
    for (size_t i = 0; i < m_buttons.size(); ++i)
        m_buttons[i]->setChecked(infoPanes()[i].typ == typ);
    // A running slide still aims at the height of the old pane and has to end before that pane
    // goes.
    m_opening.stop();
    m_pane.reset();
    m_title.reset();
    // Keine is stored as well, so a closed area is closed the next time too.
    pList->SetInteger(openPaneKey, int(typ));
    for (const InfoPane &pane : infoPanes()) {
        if (pane.typ != typ)
            continue;
        m_title = std::make_unique<cPanelSeparator>(pane.title);
        m_pane = pane.create();
    }
    if (!m_pane)
        return m_area.hide();
    m_title->setContentsMargins({});
    m_title->setLayout(row({stretch(), m_grip}));
    for (QWidget *part : {static_cast<QWidget *>(m_title.get()), static_cast<QWidget *>(m_pane.get())}) {
        placeMember(*part);
        m_area.layout()->addWidget(part);
    }
    // Filled before it is shown, since wantedHeight measures the contents.
    m_pane->SyncPane();
    showPane();
}

void cInfoArea::keepHeight()
{
    pList->SetInteger(heightKey, m_area.height());
}

// What the user gave it last, else what it needs.
int cInfoArea::wantedHeight() const
{
    // Wrapped text can need more height at this width than the size hint tells, so the larger of
    // both counts. Needs an open pane and its title.
    const int needed = std::max(m_pane->sizeHint().height(), m_pane->layout()->totalHeightForWidth(width()));
    return pList->GetInteger(heightKey, m_title->sizeHint().height() + needed);
}

// Slides there from where it is.
void cInfoArea::showPane()
{
    // A hidden area starts from its least height, a visible one from its present height, even in
    // the middle of a slide.
    const int height = m_area.isVisible() ? m_area.height() : leastHeight;
    m_area.show();
    // Nobody would see a slide yet, so the sizes are set at once.
    if (!isVisible())
        return InfoSplitter.setSizes({600, wantedHeight()});
    m_opening.setStartValue(height);
    m_opening.setEndValue(wantedHeight());
    m_opening.start();
}
