#include "mainwindow/favoritenverwaltung.h"

#include "mainwindow/contentwindow.h"

#include <QPainter>
#include <QPointer>

namespace {

constexpr int mostFavorites = 20;

QKeySequence favoriteShortcut(int place)
{
    return place < 10 ? QKeySequence(u"Ctrl+%1"_s.arg((place + 1) % 10)) : QKeySequence();
}

// Each main window has one, and with it the shortcuts.
QList<QPointer<QMenu>> &filledMenus()
{
    static QList<QPointer<QMenu>> menus;
    return menus;
}

void manageFavorites()
{
    wFavoritenVerwaltung().runModal();
    for (const auto &menu : QList(filledMenus()))
        if (menu)
            EnableFavoritenMenu(*menu);
}

} // namespace

std::vector<Content> CreateFavoriten()
{
    using enum Content;
    // clang-format off
    return {HeuteZuErledigen, Mailversand, Fahrer, Fahrzeuge, Pauschalen, Laender, Konten,
            Fahrten, KfzKosten, FahrtKostenstellen, Reisen, ReiseKostenstellen,
            Belege, BelegKostenstellen, BelegZahlungsarten,
            Vorgaben, Fahrtvorlagen, Reisevorlagen, Textbausteine, Kostenstellen, Steuersaetze, Waehrungen,
            Formulare, Bilder, Anhaenge, MailAccounts,
            ImportText, ImportVorlagen, ExportText, ExportBuchhaltung};
    // clang-format on
}

std::vector<Content> LoadFavoriten()
{
    std::vector<Content> pages;
    for (const QString &number : pListUser()->GetString(u"FavoritenMenu"_s).split(u',', Qt::SkipEmptyParts))
        if (pages.size() < mostFavorites)
            pages.push_back(Content(number.toInt()));
    return pages;
}

void SaveFavoriten(const std::vector<Content> &pages)
{
    QStringList numbers;
    for (const Content page : pages)
        numbers += QString::number(int(page));
    pListUser()->SetString(u"FavoritenMenu"_s, numbers.join(u','));
}

void EnableFavoritenMenu(QMenu &menu)
{
    filledMenus().removeIf([&menu](const auto &filled) { return !filled || filled == &menu; });
    filledMenus().append(&menu);
    menu.clear();
    int place = 0;
    for (const Content page : LoadFavoriten()) {
        QAction *item = menu.addAction(NameKlasse(page), &menu, [page] {
            if (wContentWindow *window = wContentWindow::GetTop())
                window->AddContent(page);
        });
        item->setShortcut(favoriteShortcut(place++));
    }
    if (place > 0)
        menu.addSeparator();
    // The menu that is filled anew would take away the item that is just being chosen.
    menu.addAction(u"Favoriten verwalten"_s, &menu, manageFavorites, Qt::QueuedConnection);
}

wFavoritenVerwaltung::wFavoritenVerwaltung() : cWindowModal(u"Favoritenmenü verwalten"_s)
{
    const std::vector<Content> chosen = LoadFavoriten();
    ChoiceLists::Choices available, active;
    for (const Content page : CreateFavoriten()) {
        if (findPage(page) && std::ranges::find(chosen, page) == chosen.end())
            available.push_back({NameKlasse(page), int(page)});
    }
    for (const Content page : chosen)
        active.push_back({NameKlasse(page), int(page)});
    Favoriten.most = mostFavorites;
    Favoriten.assign(std::move(available), std::move(active));
    Favoriten.LBAktiv.NewCellTextPaint = [](QPainter &painter, QRect place, int row, int) {
        const QString shortcut = favoriteShortcut(row).toString(QKeySequence::NativeText);
        painter.drawText(place.adjusted(0, 0, -8, 0), Qt::AlignRight | Qt::AlignVCenter, shortcut);
        return false;
    };

    LInfo.setText(
        u"Sie können die gewünschten Favoriten und die Reihenfolge durch Verschieben der Elemente mit "
        "der Maus anpassen. Es sind maximal %1 Favoriten möglich."_s.arg(mostFavorites));
    LInfo.setWrapping(true);
    PBOK.setDefault(true);
    PBCancel.setCancel(true);
    setLayout(column({fill(Favoriten), LInfo, row({stretch(), PBCancel, PBOK})}));
    resize(620, 385);
    returnIsTab = false;

    PBCancel.NewAction = [this] { close(); };
    PBOK.NewAction = [this] {
        std::vector<Content> pages;
        for (const int page : Favoriten.chosen())
            pages.push_back(Content(page));
        SaveFavoriten(pages);
        close();
    };
}
