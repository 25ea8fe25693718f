#include "ui/editcommands.h"

#include "ui/control.h"

#include <QMenu>

const QList<EditItem> &editItems()
{
    static const QList<EditItem> items{
        {EditCommand::Undo, u"Rückgängig"_s, QKeySequence::Undo},
        {EditCommand::Redo, u"Wiederholen"_s, QKeySequence::Redo},
        {EditCommand::Cut, u"Ausschneiden"_s, QKeySequence::Cut, true},
        {EditCommand::Copy, u"Kopieren"_s, QKeySequence::Copy},
        {EditCommand::Paste, u"Einfügen"_s, QKeySequence::Paste},
        {EditCommand::Clear, u"Löschen"_s, {}},
        {EditCommand::SelectAll, u"Alles auswählen"_s, QKeySequence::SelectAll, true},
        {EditCommand::SelectNone, u"Auswahl aufheben"_s, QKeySequence(Qt::CTRL | Qt::ALT | Qt::Key_A)},
    };
    return items;
}

void addEditItems(QMenu &menu, Control &control)
{
    for (const EditItem &item : editItems()) {
        if (item.startsGroup)
            menu.addSeparator();
        QAction *action = menu.addAction(item.caption);
        action->setShortcut(item.key);
        action->setEnabled(control.canEdit(item.command));
        QObject::connect(action, &QAction::triggered, &menu,
                         [&control, command = item.command] { control.edit(command); });
    }
}
