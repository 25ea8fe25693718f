// The countries that a trip, one of its days or a template may lead to: the firm's own, those that are in use in its
// period, the one that is stored, and "Weitere Länder...", by which the user takes another one into use.
//
//     PMLand.context = context();
//     PMLand.offer({from, to, true}); // whenever they change; the choice stays
//     PMLand.NewLand = [this] { … };  // chosen by the user
#pragma once

#include "database/context.h"
#include "ui/choice.h"

#include <QDate>

class cLaenderMenu : public bPopupMenu {
public:
    cLaenderMenu();
    Event<void()> NewLand;

    iQueryContext context;

    struct Angebot {
        QDate von, bis;
        bool ausland = true; // else only the firm's own, and the stored one
        bool operator==(const Angebot &) const = default;
    };
    void offer(const Angebot &angebot, RowId stored = 0);

    RowId land() const { return m_land; } // the number; 0: the firm's own
    void select(RowId land);
    void selectName(const QString &name);

private:
    void chosen();
    void takeIntoUse();

    Angebot m_angebot;
    QStringList m_offered;
    RowId m_stored = 0, m_land = 0;
    bool m_filling = false;
};

inline void showIn(cLaenderMenu &menu, const QVariant &land)
{
    menu.select(land.toLongLong());
}
