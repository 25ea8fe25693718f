// The main window of a firm with the pages and editors of its master data.
#pragma once

#include "business/firm/firma.h"
#include "content/listpage.h"
#include "mainwindow/contentwindow.h"
#include "support/answers.h"
#include "support/drive.h"
#include "support/users.h"
#include "testdatabase.h"
#include "ui/style.h"
#include "views/masterdata/firmabearbeiten.h"
#include "views/masterdata/kostenstellebearbeiten.h"
#include "views/masterdata/kostenstellenverwaltung.h"
#include "views/masterdata/steuersatzbearbeiten.h"
#include "views/masterdata/steuersatzverwaltung.h"
#include "views/masterdata/waehrungbearbeiten.h"
#include "views/masterdata/waehrungenverwaltung.h"

struct Masterdata : BusinessDatabase, Answers {
    LoggedIn admin{storedUser(u"admin"_s)};
    std::unique_ptr<wContentWindow> window;

    Masterdata()
    {
        static const bool styled = (useStyle(dynamic_cast<QApplication &>(*qApp), false), true);
        EXPECT_TRUE(styled);
        userPref().clear();
        const QString group = u"Vorgaben"_s, icon = u"tag"_s;
        constexpr ContentArt art = ContentArt::Vorgabe;
        // clang-format off
        setKinds({
            {Content::Kostenstellen, u"Kostenstellen"_s, {Noun::Die, u"Kostenstelle"_s, u"Kostenstellen"_s}, {}, art, Access::Kostenstellen, group, icon, createPage<wKostenstellenVerwaltung>, runEditor<wKostenstelleBearbeiten>},
            {Content::Steuersaetze, u"Steuersätze"_s, {Noun::Der, u"Steuersatz"_s, u"Steuersätze"_s}, {}, art, Access::Steuersaetze, group, icon, createPage<wSteuersatzVerwaltung>, runEditor<wSteuersatzBearbeiten>},
            {Content::Waehrungen, u"Währungen"_s, {Noun::Die, u"Währung"_s, u"Währungen"_s}, {}, art, Access::Waehrungen, group, icon, createPage<wWaehrungenVerwaltung>, runEditor<wWaehrungBearbeiten>},
            {.content = Content::Firmen, .noun = {Noun::Die, u"Firma"_s}, .editor = editFirma},
        });
        // clang-format on
        cFirma firma(context);
        firma.name = u"Muster Treuhand AG"_s;
        firma.faLand = u"Schweiz"_s;
        firma.waehrung = u"CHF"_s;
        EXPECT_TRUE(firma.Save(errors)) << said();
        iCurrentFirm::ClearCache();
    }
    ~Masterdata() override
    {
        window.reset();
        userPref().clear();
    }

    ListPageBase &open(Content content)
    {
        window = std::make_unique<wContentWindow>(context);
        window->show();
        activate(*window);
        EXPECT_TRUE(window->AddContent(content));
        return dynamic_cast<ListPageBase &>(*window->contentAktuell());
    }
    void command(const QString &name) { window->command(name)->trigger(); }
};
