#include "mainwindow/infoarea.h"

#include <QBoxLayout>

static const QString openPaneKey = u"Navi_InfoPanel_EIN"_s, heightKey = u"Navi_InfoSplitter_Position"_s;
static constexpr int leastHeight = 48;

cInfoArea::cInfoArea(QWidget &above)
{
    createButtons();
    InfoSplitter.setAreas(above, m_area, true);
    InfoSplitter.setMinimumAreas(250, leastHeight);
    connect(&InfoSplitter, &QSplitter::splitterMoved, this, [this] { // by the user
        pList->SetInteger(heightKey, m_area.height());
    });
    m_area.setLayout(column({}));
    m_area.hide();
    m_opening.setDuration(150);
    m_opening.setEasingCurve(QEasingCurve::OutCubic);
    connect(&m_opening, &QVariantAnimation::valueChanged, this, [this](const QVariant &height) {
        InfoSplitter.setPosition(InfoSplitter.height() - height.toInt());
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
    for (const InfoPane &pane : infoPanes()) {
        auto &button = *m_buttons.emplace_back(std::make_unique<cPSCanvasButton>(pane.icon, pane.caption));
        button.setToggle();
        button.setFlat(true);
        button.setFocusPolicy(Qt::NoFocus);
        button.NewAction = [this, &button, typ = pane.typ] {
            InfoEinAus(button.value() ? typ : DetailTyp::Keine);
        };
        placeMember(button);
        buttons->addWidget(&button);
    }
    buttons->addStretch();
    SplitterMover.NewMouseDragDelta = [this](QPoint moved) { NewSplitterPositionLive(moved.x()); };
    placeMember(SplitterMover);
    buttons->addWidget(&SplitterMover);
    m_bar.setFixedHeight(24);
}

void cInfoArea::useSettings(std::shared_ptr<cPropertyList> settings)
{
    pList = std::move(settings);
    m_pane ? m_pane->SyncPane() : InfoEinAus(DetailTyp(pList->GetInteger(openPaneKey)));
}

void cInfoArea::SyncPane()
{
    if (m_pane)
        m_pane->SyncPane();
}

void cInfoArea::FireInfo(InfoTyp typ, const Dictionary &values)
{
    if (m_pane)
        m_pane->FireInfo(typ, values);
}

void cInfoArea::InfoEinAus(DetailTyp typ)
{
    for (size_t i = 0; i < m_buttons.size(); ++i)
        m_buttons[i]->setChecked(infoPanes()[i].typ == typ);
    m_opening.stop();
    m_pane.reset();
    pList->SetInteger(openPaneKey, int(typ));
    for (const InfoPane &pane : infoPanes())
        if (pane.typ == typ)
            m_pane = pane.create();
    if (!m_pane)
        return m_area.hide();
    placeMember(*m_pane);
    m_area.layout()->addWidget(m_pane.get());
    m_pane->SyncPane();
    if (!m_area.isVisible())
        showPane();
}

// Slides up to the height that the user gave it last, else to what it needs.
void cInfoArea::showPane()
{
    m_area.show();
    const int needed = std::max(m_pane->sizeHint().height(), m_pane->layout()->totalHeightForWidth(width()));
    const int wanted = pList->GetInteger(heightKey, needed);
    if (!isVisible())
        return InfoSplitter.setSizes({600, wanted});
    m_opening.setStartValue(leastHeight);
    m_opening.setEndValue(wanted);
    m_opening.start();
}
