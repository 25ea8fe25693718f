// What the user can tell a main window: one table for its tool bar and for the menus.
#include "content/editors.h"
#include "core/session.h"
#include "mainwindow/contentobserver.h"
#include "mainwindow/contentwindow.h"

#include <QToolButton>

namespace {

struct WindowCommand {
    enum Place { Menus, Bar, NewGroup, AtRight }; // NewGroup: in the bar, behind a line

    const char *name;
    ControlEigenschaft command; // cmd_none: the window itself does it
    Place place;
    QString caption;
    QString icon;
    QList<QKeySequence> shortcuts;
    QString shortCaption, help; // in the bar; without them it shows the icon alone
};

const std::vector<WindowCommand> &windowCommands()
{
    using enum WindowCommand::Place;
    // clang-format off
    static const std::vector<WindowCommand> commands{
        {"ViewBack", cmd_none, Bar, u"Zurück"_s, u"go-previous"_s, {u"Ctrl+Ö"_s, u"Alt+Left"_s}},
        {"ViewNext", cmd_none, Bar, u"Vorwärts"_s, u"go-next"_s, {u"Ctrl+Ä"_s, u"Alt+Right"_s}},
        {"RecordNew", cmd_add, NewGroup, u"Neu..."_s, u"list-add"_s, {u"Ctrl+N"_s}, u"Neu"_s, u"Neu erzeugen"_s},
        {"RecordEdit", cmd_edit, Bar, u"Bearbeiten..."_s, u"document-edit"_s, {u"Ctrl+E"_s}, u"Bearbeiten"_s, u"Daten bearbeiten"_s},
        {"RecordEditSeveral", cmd_editSeveral, Menus, u"Mehrere ändern..."_s, {}, {u"Ctrl+B"_s}},
        {"RecordDuplicate", cmd_duplicate, Bar, u"Duplizieren..."_s, u"edit-copy"_s, {u"Ctrl+D"_s}, u"Duplizieren"_s, u"Daten duplizieren"_s},
        {"RecordDelete", cmd_delete, Bar, u"Löschen..."_s, u"edit-delete"_s, {}, u"Löschen"_s, u"Daten löschen"_s},
        {"FilePrint", cmd_print, NewGroup, u"Drucken..."_s, u"document-print"_s, {u"Ctrl+P"_s}, u"Drucken"_s, u"Daten drucken"_s},
        {"RecordAction", cmd_actionMenu, Bar, u"Weitere Funktionen"_s, u"overflow-menu"_s, {}, u"Weitere"_s, u"Weitere Funktionen aufrufen"_s},
        {"ViewUpdate", cmd_update, AtRight, u"Aktualisieren"_s, u"view-refresh"_s, {u"Ctrl+R"_s, u"F5"_s}},
        {"ViewFilterSets", cmd_filterSetMenu, Bar, u"Gespeicherte Filter"_s, u"bookmarks"_s, {}},
        {"ViewFilter", cmd_filterMenu, Bar, u"Filter"_s, u"view-filter"_s, {u"Ctrl+F"_s}, u"Filter"_s, u"Filter aufrufen"_s},
        {"ViewShowAll", cmd_showAll, Menus, u"Filter zurücksetzen"_s, {}, {u"Ctrl+Shift+F"_s}},
        {"ViewShowDetails", cmd_details, Menus, u"Detailansicht"_s, {}, {u"Ctrl+Shift+D"_s}},
        {"ViewFilterinfo", cmd_none, Menus, u"Infoleiste"_s, {}, {u"Ctrl+Shift+I"_s}},
        {"ViewStatusBar", cmd_none, Menus, u"Statusbar"_s, {}, {u"Ctrl+#"_s}},
    };
    // clang-format on
    return commands;
}

QColor colourOf(ControlEigenschaft command)
{
    switch (command) {
    case cmd_add:
        return BarColour::green;
    case cmd_edit:
    case cmd_duplicate:
        return BarColour::orange;
    default:
        return BarColour::blue;
    }
}

void showToggle(QAction &action, const QString &caption, bool visible)
{
    action.setText(caption + (visible ? u" ausblenden"_s : u" einblenden"_s));
}

} // namespace

void wContentWindow::createCommands()
{
    Toolbar.setIconSize({16, 16});
    Toolbar.setToolButtonStyle(Qt::ToolButtonTextBesideIcon);
    for (const WindowCommand &row : windowCommands()) {
        auto *action = new QAction(barIcon(row.icon, colourOf(row.command)), row.caption, this);
        action->setObjectName(row.name);
        action->setShortcuts(row.shortcuts);
        action->setIconText(row.shortCaption);
        action->setToolTip(row.help.isEmpty() ? row.caption : row.help);
        connect(action, &QAction::triggered, this, [this, command = row.command] { run(command); });
        addAction(action);
        if (row.place == WindowCommand::NewGroup)
            Toolbar.addSeparator();
        if (row.place == WindowCommand::AtRight)
            Toolbar.addGap();
        if (row.place == WindowCommand::Menus)
            continue;
        Toolbar.addAction(action);
        if (row.shortCaption.isEmpty())
            dynamic_cast<QToolButton &>(*Toolbar.widgetForAction(action))
                .setToolButtonStyle(Qt::ToolButtonIconOnly);
    }
    ContentCompanyPane.NewAction = [this] {
        openEditor(Content::Firmen, toEdit(Access::Firmen, GetFirmaID()), m_context, GetFirmaID(), this);
    };
    connect(command(u"ViewBack"_s), &QAction::triggered, this, [this] { HistorieGo(-1); });
    connect(command(u"ViewNext"_s), &QAction::triggered, this, [this] { HistorieGo(1); });
    const auto toggle = [this](const QString &name, const QString &setting) {
        connect(command(name), &QAction::triggered, this, [this, setting] {
            pList->SetBoolean(setting, !pList->GetBoolean(setting, true));
            showStatusPane();
        });
    };
    toggle(u"ViewFilterinfo"_s, u"FilterInfoShow"_s);
    toggle(u"ViewStatusBar"_s, u"StatusBarShow"_s);

    fillWhenOpened(u"RecordAction"_s, m_actions, &cContentViewContainer::actionMenu);
    fillWhenOpened(u"ViewFilterSets"_s, m_filterSets, &cContentViewContainer::filterSetMenu);
}

void wContentWindow::fillWhenOpened(const QString &name, QMenu &menu,
                                    void (cContentViewContainer::*fill)(QMenu &))
{
    QAction *action = command(name);
    action->setMenu(&menu);
    auto &button = dynamic_cast<QToolButton &>(*Toolbar.widgetForAction(action));
    button.setPopupMode(QToolButton::InstantPopup);
    connect(&menu, &QMenu::aboutToHide, &button, [&button] { // the toolkit tells only an open window
        QEvent left(QEvent::Leave);
        QApplication::sendEvent(&button, &left);
    });
    connect(&menu, &QMenu::aboutToShow, this, [this, &menu, fill] {
        menu.clear();
        if (front())
            (front()->*fill)(menu);
    });
}

void wContentWindow::showStatusPane()
{
    const bool info = pList->GetBoolean(u"FilterInfoShow"_s, true);
    const bool status = pList->GetBoolean(u"StatusBarShow"_s, true);
    ContentStatusPane.show(info, status);
    showToggle(*command(u"ViewFilterinfo"_s), u"Infoleiste"_s, info);
    showToggle(*command(u"ViewStatusBar"_s), u"Statusbar"_s, status);
}

void wContentWindow::syncCommands()
{
    const cContentViewContainer *page = front();
    // The filter palette can also be hidden where there is nothing to filter.
    for (const WindowCommand &row : windowCommands())
        if (row.command != cmd_none && row.command != cmd_filterMenu)
            command(row.name)->setEnabled(page && page->IsEigenschaft(row.command));
    showToggle(*command(u"ViewShowDetails"_s), u"Detailansicht"_s,
               page && page->IsEigenschaft(details_visible));

    command(u"ViewFilterinfo"_s)->setEnabled(page && !page->GetInfoText().isEmpty());
    command(u"ViewStatusBar"_s)->setEnabled(page && !page->GetStatusText().isEmpty());

    const auto leadTo = [this](const QString &name, int steps) {
        QAction *action = command(name);
        const Content content = m_history.at(steps);
        action->setEnabled(content != Content::None);
        action->setToolTip(action->isEnabled() ? NameKlasse(content) : action->text());
    };
    leadTo(u"ViewBack"_s, -1);
    leadTo(u"ViewNext"_s, 1);
}

void wContentWindow::run(ControlEigenschaft command)
{
    cContentViewContainer *page = front();
    if (!page || command == cmd_none)
        return;
    takeEntry();
    auto *const palette = dynamic_cast<cWindowPalette *>(QApplication::activeWindow());
    if (palette)
        palette->takeEntry();
    if (command == cmd_filterMenu) {
        for (ContentObserver *observer : ContentObserver::all())
            observer->filterWanted(*this);
        return;
    }
    if (command == cmd_update && (QGuiApplication::keyboardModifiers() & Qt::AltModifier))
        return changedEverything(GetFirmaID());
    if (command == cmd_update)
        iCurrentFirm::ClearCache();
    const QVariant parameter = command == cmd_details ? !page->IsEigenschaft(details_visible) : QVariant();
    if (!page->CmdAction(command, parameter))
        Session::current().showError(u"Funktion derzeit nicht erlaubt"_s);
    syncCommands();
    const bool isOfView = command == cmd_update || command == cmd_showAll || command == cmd_details;
    if (palette && !isOfView)
        activateWindow(); // what is entered now is for the page
}
