// Two lists beside each other: what can be chosen, and what is chosen, in the user's order. Rows go from one
// to the other by the mouse, a double click, Space or Return, and back by Space or Delete.
#pragma once

#include "ui/container.h"
#include "ui/listbox.h"

class ChoiceLists : public cContainerControl {
public:
    struct Choice {
        QString name;
        int tag = 0;
        bool bold = false;
    };
    using Choices = std::vector<Choice>;

    ChoiceLists(const QString &available, const QString &active); // the headings
    Event<void()> NewChange;

    int least = 0, most = 10000; // that may be active

    void assign(Choices available, Choices active);
    std::vector<int> chosen() const; // their tags

    RecordRows<Choice> verfuegbar, aktiv;
    bListbox LBVerfuegbar{verfuegbar}, LBAktiv{aktiv};

private:
    void move(bListbox &from);
};
