// A firm's pages of drivers, vehicles and inspections that are due.
#pragma once

#include "content/listpage.h"
#include "mainwindow/contentwindow.h"
#include "support/answers.h"
#include "support/drive.h"
#include "support/users.h"
#include "testdatabase.h"
#include "ui/style.h"
#include "views/vehicles/fahrerbearbeiten.h"
#include "views/vehicles/fahrerverwaltung.h"
#include "views/vehicles/fahrzeugbearbeiten.h"
#include "views/vehicles/fahrzeugverwaltung.h"
#include "views/vehicles/tuevdurchfuehren.h"

struct VehiclePages : BusinessDatabase, Answers {
    LoggedIn admin{storedUser(u"admin"_s)};
    std::unique_ptr<wContentWindow> window;

    VehiclePages()
    {
        static const bool styled = (useStyle(dynamic_cast<QApplication &>(*qApp), false), true);
        EXPECT_TRUE(styled);
        userPref().clear();
        const QString group = u"Stammdaten"_s, icon = u"user"_s;
        constexpr ContentArt art = ContentArt::Stammdaten;
        // clang-format off
        setKinds({
            {Content::HeuteZuErledigen, u"Heute zu erledigen"_s, {}, {}, art, Access::Fahrzeuge, group, icon, createPage<wTuevDurchfuehren>},
            {Content::Fahrer, u"Fahrer(in) / Reisende(r)"_s, {Noun::Der, u"Fahrer"_s, u"Fahrer"_s, Noun::Numerous}, {}, art, Access::Fahrer, group, icon, createPage<wFahrerVerwaltung>, runEditor<wFahrerBearbeiten>},
            {Content::Fahrzeuge, u"Fahrzeuge"_s, {Noun::Das, u"Fahrzeug"_s, u"Fahrzeuge"_s, Noun::Numerous}, {}, art, Access::Fahrzeuge, group, icon, createPage<wFahrzeugVerwaltung>, runEditor<wFahrzeugBearbeiten>},
        });
        // clang-format on
    }
    ~VehiclePages() override
    {
        window.reset();
        userPref().clear();
    }

    template <class Page>
    Page &open(Content content)
    {
        window = std::make_unique<wContentWindow>(context);
        window->show();
        activate(*window);
        EXPECT_TRUE(window->AddContent(content));
        return dynamic_cast<Page &>(*window->contentAktuell());
    }
    void command(const QString &name) { window->command(name)->trigger(); }
};
