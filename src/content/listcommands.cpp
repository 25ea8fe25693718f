#include "content/listcommands.h"

ListCommands::ListCommands(bListbox &list, Access area, RowId firma)
    : m_list(list),
      m_area(area),
      m_firma(firma)
{
    list.NewChange = [this] { sync(); };
    list.NewDoubleClick = [this](const Mouse &) { run(cmd_edit); };
    list.NewConstructContextualMenu = [this](QMenu &menu) { fill(menu); };
    list.NewCommand = [this](RowCommand key) {
        switch (key) {
        case RowCommand::New:
            return run(cmd_add);
        case RowCommand::Edit:
            return run(cmd_edit);
        case RowCommand::EditSeveral:
            return run(cmd_editSeveral);
        case RowCommand::Delete:
            return run(cmd_delete);
        case RowCommand::Duplicate:
            return run(cmd_duplicate);
        }
        return false;
    };
}

void ListCommands::add(ListCommand command)
{
    ListCommand &added = m_commands.emplace_back(std::move(command));
    if (added.button)
        added.button->NewAction = [this, &added] { run(added); };
}

ListCommand &ListCommands::operator[](ControlEigenschaft command)
{
    return *std::find_if(m_commands.begin(), m_commands.end(),
                         [command](const ListCommand &known) { return known.command == command; });
}

bool ListCommands::isOffered(const ListCommand &command, ListCommand::Rows rows) const
{
    const int selected = m_list.SelCount();
    const bool fits =
        rows == ListCommand::Always || (rows == ListCommand::Listed && m_list.ListCount() > 0) ||
        (rows == ListCommand::One && selected == 1) || (rows == ListCommand::Some && selected > 0) ||
        (rows == ListCommand::Several && selected > 1);
    return fits && (!command.offered || command.offered());
}

bool ListCommands::offers(ControlEigenschaft wanted) const
{
    return std::any_of(m_commands.begin(), m_commands.end(), [&](const ListCommand &command) {
        return command.command == wanted && isOffered(command);
    });
}

bool ListCommands::run(ControlEigenschaft wanted)
{
    const bool offered = offers(wanted);
    if (offered)
        run((*this)[wanted]);
    return offered;
}

void ListCommands::run(const ListCommand &command) const
{
    if (!command.right || grantAccess(command.area.value_or(m_area), m_firma, *command.right, true))
        command.action();
}

void ListCommands::fill(QMenu &menu)
{
    std::vector<const ListCommand *> offered;
    for (const ListCommand &command : m_commands)
        if (!command.caption.isEmpty() && isOffered(command, command.rowsInMenu.value_or(command.rows)))
            offered.push_back(&command);
    std::stable_sort(offered.begin(), offered.end(),
                     [](const auto *left, const auto *right) { return left->group < right->group; });
    int group = 0;
    for (const ListCommand *command : offered) {
        if (std::exchange(group, command->group) != command->group)
            menu.addSeparator();
        menu.addAction(command->caption, &m_list, [this, command] { run(*command); });
    }
}

// Who has pushed a button that is then no longer offered goes on in the list.
void ListCommands::sync()
{
    for (const ListCommand &command : m_commands) {
        if (!command.button)
            continue;
        const bool offered = isOffered(command);
        if (!offered && command.button->QWidget::hasFocus())
            m_list.setFocus();
        command.button->setEnabled(offered);
    }
}
