// What a user may do in each firm, and in all of them.
#pragma once

#include "business/users/benutzer.h"
#include "ui/choice.h"
#include "ui/container.h"
#include "ui/listbox.h"

// The areas with their rights as check boxes, under the headings of their groups.
class RightsRows : public ListRows {
public:
    std::vector<cBenutzerZugriff *> entries; // whose rights are edited; the first one's are shown
    bool editable = true;

    void assign(std::vector<cBenutzerZugriff *> chosen);

    std::vector<cListboxColumn> columns() const override;
    int size() const override { return int(m_rows.size()); }
    Cell cell(int row, int column) const override;
    bool isEditable(int row, int column) const override;
    void edit(int row, int column, const QVariant &value) override;

private:
    struct Row {
        const char16_t *text;
        const AccessArea *area; // none: the heading of a group
    };
    std::vector<Row> m_rows;
};

class cZugriffsrechte : public cContainerControl {
public:
    cZugriffsrechte();

    void show(const std::vector<cBenutzerZugriff> &zugriff, bool editable);
    std::vector<cBenutzerZugriff> zugriff() const;

    RecordRows<cBenutzerZugriff> firmen;
    bListbox LBFirmen{firmen};
    bPopupMenu PMStatus;
    RightsRows rechte;
    bListbox LBRechte{rechte};

private:
    void showChosen();
    void setStatus();
};
