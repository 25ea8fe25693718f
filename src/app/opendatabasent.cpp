#include "app/opendatabasent.h"

#include "app/about.h"
#include "app/desktop.h"
#include "core/appdefines.h"
#include "core/datetime.h"
#include "ui/style.h"

#include <QHeaderView>
#include <QPainter>
#include <QStyleOptionButton>
#include <QStylePainter>

using mOpenDatabase::cRecentItem;
using mOpenDatabase::RecentItemType;
using mOpenDatabase::StartChoice;

namespace {

constexpr int recentRowHeight = 58;
constexpr QMargins textMargins(42, 4, 8, 4);

QString placeOf(const cRecentItem &item)
{
    if (item.type == RecentItemType::Local)
        return item.absPath;
    QStringList parts = item.connectionInfo.split(u':');
    if (parts.size() > 3)
        parts.removeAt(3); // the password's place
    return parts.join(u':');
}

void paintRecentItem(QPainter &painter, QRect place, const cRecentItem &item, bool selected)
{
    const QPalette colours = QGuiApplication::palette();
    const QRect picture(place.left() + 8, place.center().y() - 12, 24, 24);
    icon(item.type == RecentItemType::Local ? u"database"_s : u"database-server"_s)
        .paint(&painter, picture, Qt::AlignCenter, selected ? QIcon::Selected : QIcon::Normal);

    const QString lines[] = {item.name, placeOf(item),
                             mDateTime::HumanReadableDate(item.lastOpened.date()) + u" - "_s +
                                 mDateTime::TimeText(item.lastOpened.time())};
    const QRect text = place.marginsRemoved(textMargins);
    for (int i = 0; i < 3; ++i) {
        if (i == 1 && !selected)
            painter.setPen(colours.color(QPalette::PlaceholderText));
        const QRect line(text.left(), text.top() + i * text.height() / 3, text.width(), text.height() / 3);
        painter.drawText(line, Qt::AlignVCenter, lines[i]);
    }
}

Cell cellOf(const cRecentItem &item)
{
    Cell cell(item.name);
    cell.toolTip = placeOf(item);
    return cell;
}

void prepareButton(bBevelButton &button, const QString &iconName, const QString &help)
{
    button.setIcon(icon(iconName));
    button.setIconSize({24, 24});
    button.setToolTip(help);
    button.setFixedSize(290, 36);
    button.setFocusPolicy(Qt::StrongFocus);
}

void fillHelpMenu(QMenu &menu)
{
    menu.addAction(u"Online-Dokumentation"_s, [] { openAddress(AppText::OnlineManual); });
    menu.addSeparator();
    addManuals(menu);
}

} // namespace

void StartButton::paintEvent(QPaintEvent *)
{
    QStylePainter painter(this);
    QStyleOptionButton option;
    initStyleOption(&option);
    painter.drawControl(QStyle::CE_PushButtonBevel, option);
    const QRect picture(16, 0, iconSize().width(), height());
    icon().paint(&painter, picture, Qt::AlignCenter, isEnabled() ? QIcon::Normal : QIcon::Disabled);
    painter.drawItemText(rect().adjusted(picture.right() + 10, 0, 0, 0), Qt::AlignVCenter, palette(),
                         isEnabled(), caption(), QPalette::ButtonText);
}

wOpenDatabaseNT::wOpenDatabaseNT(bool autoReopen)
    : cWindowModal(u"Willkommen"_s),
      STVersion(GetAppVersionString())
{
    CVSIcon1.setPixmap(QApplication::windowIcon().pixmap(96));
    showProductName(STAppName);
    STVersion.setForegroundRole(QPalette::PlaceholderText);

    prepareChoices();
    prepareList();
    SBCTop.SetSegments({u"Lokal"_s, u"Server"_s});
    SBCTop.NewAction = [this](int) { LoadList(); };
    CBAutoReopen.setChecked(autoReopen);
    CBAutoReopen.setToolTip(
        u"Um dann eine andere Datenbank zu wählen, halten Sie beim Start die Umschalt- oder die Alt-Taste gedrückt."_s);
    PBQuit.setCancel(true);
    PBQuit.NewAction = [this] { close(); };
    PBOpen.setDefault(true);
    PBOpen.NewAction = [this] { OpenDB(); };

    const Item choices = column({
        CVSIcon1,
        space(),
        STAppName,
        STVersion,
        space(24),
        BBOpenLocal,
        BBCreateNew,
        BBOpenRemote,
        stretch(),
        BBOpenDoc,
    });
    const Item recent = column({row({stretch(), SBCTop, stretch()}), fill(LBRecentItems)});
    setLayout(column({
        fill(row({choices, space(), fill(recent)})),
        space(),
        row({CBAutoReopen, stretch(), PBQuit, PBOpen}),
    }));
    resize(760, 500);

    const auto newest = mOpenDatabase::GetNewestRecentItem();
    SBCTop.SelectButton(newest && newest->type == RecentItemType::Remote ? 1 : 0);
    if (!newest)
        BBCreateNew.setFocus();
    returnIsTab = false; // it pushes the button that has the focus
}

void wOpenDatabaseNT::prepareChoices()
{
    prepareButton(BBOpenLocal, u"database"_s,
                  u"Hiermit öffnen Sie eine Datenbank auf einer lokalen Festplatte"_s);
    prepareButton(BBCreateNew, u"database-new"_s, u"Hiermit legen Sie eine neue Datenbank an"_s);
    prepareButton(BBOpenRemote, u"database-server"_s,
                  u"Hiermit stellen Sie die Verbindung zu einem cubeSQL-Server her und verwenden eine von "
                  u"diesem bereitgestellte Datenbank"_s);
    prepareButton(BBOpenDoc, u"help-contents"_s, {});
    BBOpenLocal.NewAction = [this] { finish(StartChoice::OpenLocal); };
    BBCreateNew.NewAction = [this] { finish(StartChoice::CreateNew); };
    BBOpenRemote.NewAction = [this] { finish(StartChoice::OpenRemote); };
    BBOpenDoc.NewMenu = fillHelpMenu;
    QMenu manuals;
    addManuals(manuals);
    BBOpenDoc.setEnabled(!manuals.isEmpty());
}

void wOpenDatabaseNT::prepareList()
{
    LBRecentItems.horizontalHeader()->hide();
    LBRecentItems.setMultiple(false);
    LBRecentItems.setRowHeight(recentRowHeight);
    LBRecentItems.gridLines = false;
    LBRecentItems.missing = u"Noch keine Datenbank geöffnet"_s;
    LBRecentItems.setToolTip(u"Liste der zuletzt verwendeten Datenbanken"_s);
    LBRecentItems.NewCellTextPaint = [this](QPainter &painter, QRect place, int row, int) {
        paintRecentItem(painter, place, items[row], LBRecentItems.isMarked(row));
        return true;
    };
    LBRecentItems.NewChange = [this] { PBOpen.setEnabled(LBRecentItems.SelCount() > 0); };
    LBRecentItems.NewDoubleClick = [this](const Mouse &) { OpenDB(); };
    LBRecentItems.NewKeyDown = [this](const Key &key) { return keyPressed(key); };
}

StartChoice wOpenDatabaseNT::choose()
{
    runModal();
    m_choice.autoReopen = CBAutoReopen.isChecked();
    return m_choice;
}

void wOpenDatabaseNT::finish(StartChoice::Action action)
{
    m_choice.action = action;
    close();
}

QList<cRecentItem> &wOpenDatabaseNT::group() const
{
    return SBCTop.SegmentIndex() == 1 ? mOpenDatabase::recentItemRemote : mOpenDatabase::recentItemLocal;
}

void wOpenDatabaseNT::LoadList(int selected)
{
    int widest = 0;
    for (const cRecentItem &item : group()) {
        for (const QString &line : {item.name, placeOf(item)})
            widest = std::max(widest, LBRecentItems.fontMetrics().horizontalAdvance(line));
    }
    items.setColumns({{{.name = u"Name"_s,
                        .width = u"1*"_s,
                        .minWidth = textMargins.left() + widest + textMargins.right(),
                        .sortDirection = 0},
                       cellOf}});
    items.assign({group().begin(), group().end()});
    LBRecentItems.reloadColumns();
    LBRecentItems.setListIndex(std::min(selected, items.size() - 1));
    LBRecentItems.setFocus();
}

void wOpenDatabaseNT::OpenDB()
{
    const int row = LBRecentItems.ListIndex();
    if (row < 0)
        return;
    m_choice.recentItem = items[row];
    finish(StartChoice::OpenRecent);
}

// The stored list follows with the next database that is opened.
void wOpenDatabaseNT::DeleteItem(int row)
{
    if (row < 0)
        return;
    group().removeAt(row);
    LoadList(row);
}

bool wOpenDatabaseNT::keyPressed(const Key &key)
{
    if (key.isReturn())
        OpenDB();
    else if (key == Qt::Key_Backspace || key == Qt::Key_Delete)
        DeleteItem(LBRecentItems.ListIndex());
    else
        return false;
    return true;
}
