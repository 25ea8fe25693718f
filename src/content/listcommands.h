// What the user can do with the records of a list: by keys, by a double click, by menus, by the buttons of
// its window or by those of the main window. A command is offered when the selection fits it, and asks for
// the right when it is given.
#pragma once

#include "content/contentview.h"
#include "ui/controls.h"
#include "ui/listbox.h"

#include <deque>

struct ListCommand {
    enum Rows { Always, Listed, One, Some, Several }; // how many are selected; Listed: there are any

    ControlEigenschaft command = cmd_none;
    QString caption; // in the menu; empty: it isn't there
    Rows rows = Always;
    std::function<void()> action;
    std::optional<Right> right = {};
    std::optional<Rows> rowsInMenu = {};
    int group = 0;                      // the groups of the menu follow one another, with lines between
    std::function<bool()> offered = {}; // a further condition
    std::optional<Access> area = {};    // of the right, else that of the list
    bPushButton *button = nullptr;
};

// "Drucken...", of all that the list shows.
inline ListCommand printCommand(const std::function<void()> &print, int group)
{
    return {.command = cmd_print,
            .caption = u"Drucken..."_s,
            .rows = ListCommand::Listed,
            .action = print,
            .right = Right::Drucken,
            .group = group};
}
inline ListCommand batchCommand(const std::function<void()> &change, int group)
{
    return {.command = cmd_editSeveral,
            .caption = u"Mehrere Ändern..."_s,
            .rows = ListCommand::Some,
            .action = change,
            .right = Right::Aendern,
            .group = group};
}

class ListCommands {
public:
    // Takes over the events of the list for its keys, clicks and selection; others learn of them with also().
    ListCommands(bListbox &list, Access area, RowId firma);

    void add(ListCommand command);
    ListCommand &operator[](ControlEigenschaft command); // one that is there

    bool offers(ControlEigenschaft command) const;
    bool run(ControlEigenschaft command); // false: it isn't offered now
    void fill(QMenu &menu);

    void sync(); // enables the buttons

private:
    bool isOffered(const ListCommand &command, ListCommand::Rows rows) const;
    bool isOffered(const ListCommand &command) const { return isOffered(command, command.rows); }
    void run(const ListCommand &command) const;

    bListbox &m_list;
    const Access m_area;
    const RowId m_firma;
    std::deque<ListCommand> m_commands; // in the order of the menu, within each group
};
