#include "ui/spaltenverwaltung.h"

wLBSpaltenverwaltung::wLBSpaltenverwaltung(bListBrowser &list)
    : cWindowModal(u"Spaltendarstellung anpassen"_s)
{
    const ColumnSet &columns = list.columnSet();
    ChoiceLists::Choices available, active;
    const auto add = [&](ChoiceLists::Choices &choices, int column) {
        if (!columns[column].positionFixed())
            choices.push_back({columns[column].name, column, columns[column].defaultColumn});
    };
    for (const int column : columns.GetInaktivSpalten())
        add(available, column);
    for (const int column : columns.shown())
        add(active, column);
    Spalten.least = 1;
    Spalten.assign(std::move(available), std::move(active));

    LInfo.setText(
        u"Sie können die gewünschte Spaltendarstellung und die Reihenfolge der Anzeige durch Verschieben "
        "der Elemente mit der Maus anpassen.  Mindestens eine Spalte muss aktiv sein."_s);
    LInfo.setWrapping(true);
    PBOK.setDefault(true);
    PBCancel.setCancel(true);
    setLayout(column({fill(Spalten), LInfo, row({stretch(), PBCancel, PBOK})}));
    setFixedWidth(562);
    setMinimumHeight(360);
    resize(562, 395);

    PBCancel.NewAction = [this] { close(); };
    PBOK.NewAction = [this, &list] {
        list.SetColumnsShowSet(Spalten.chosen());
        close();
    };
}
