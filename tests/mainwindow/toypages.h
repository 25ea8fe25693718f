// Two pages of a firm, for the tests of the frame around them.
#pragma once

#include "business/firm/firma.h"
#include "content/editors.h"
#include "content/filter.h"
#include "content/fsegzeitraum.h"
#include "mainwindow/contentwindow.h"
#include "support/answers.h"
#include "support/drive.h"
#include "support/users.h"
#include "testdatabase.h"
#include "ui/listbox.h"
#include "ui/style.h"

class ToyFilter : public cFilter {
public:
    explicit ToyFilter(const iQueryContext &context)
        : cFilter(context,
                  {{u"FILTER_ZEITRAUM_1"_s, u"Zeitraum"_s, Always, editPeriod()},
                   {u"NAME"_s, u"Name"_s, OnRequest, editText(u"name"_s)},
                   {u"KOSTENSTELLE"_s, u"Auswahl"_s, OnRequest, editKostenstellen(u"auswahl"_s, context)},
                   {u"EXPORT"_s, u"Exportstatus"_s, Always,
                    editChoice(u"status"_s, 0, cFilterUtils::GetExportstatusAuswahl)}})
    {
    }
    QString GetFilterText() const override { return cFilter::GetFilterText() + u", alle Abteilungen"_s; }
};

struct Person {
    QString name, ort, abteilung;
    int kilometer;
};

class ToyList : public cContentViewContainer {
public:
    explicit ToyList(const PageCall &call) : cContentViewContainer(call), filter(call.context)
    {
        LBBrowser.setFrameShape(QFrame::NoFrame);
        LBBrowser.NewChange = [this] { FireInfo(); };
        setLayout(column({fill(LBBrowser)}));
    }

    cFilterBase *GetFilter() override { return &filter; }
    QString GetStatusText() const override { return LBBrowser.GetStatusText(); }
    void actionMenu(QMenu &menu) override { menu.addAction(u"Kilometer nachtragen..."_s); }

    ToyFilter filter;
    RecordRows<Person> rows{{
        {{u"Name"_s, u"2*"_s}, [](const Person &p) { return Cell(p.name); }},
        {{u"Ort"_s, u"1*"_s}, [](const Person &p) { return Cell(p.ort); }},
        {{u"Abteilung"_s, u"1*"_s}, [](const Person &p) { return Cell(p.abteilung); }},
        {{.name = u"Kilometer"_s, .width = 90, .alignment = Align::Right},
         [](const Person &p) { return Cell(QString::number(p.kilometer), p.kilometer); }},
    }};
    bListbox LBBrowser{rows};
    QStringList done; // what was asked of the page

protected:
    bool offers(ControlEigenschaft command) const override
    {
        switch (command) {
        case cmd_add:
        case cmd_update:
        case cmd_searchText:
        case cmd_actionMenu:
            return true;
        case cmd_edit:
        case cmd_duplicate:
            return LBBrowser.SelCount() == 1;
        case cmd_delete:
        case cmd_print:
            return LBBrowser.SelCount() > 0;
        default:
            return false;
        }
    }
    bool SelectCommand(ControlEigenschaft command, const QVariant &) override
    {
        done += u"command %1"_s.arg(command);
        if (command == cmd_update)
            load();
        return true;
    }
    void updateContent() override
    {
        done += u"all"_s;
        load();
    }
    void updateList(const std::vector<SavedRecord> &saved) override
    {
        for (const SavedRecord &record : saved)
            done += u"row %1"_s.arg(record.id);
    }
    void ShowEditView() override { done += u"edit view"_s; }

private:
    void load()
    {
        const QStringList names{u"Albrecht, Petra"_s, u"Baumann, Stefan"_s, u"Caduff, Reto"_s,
                                u"Dörig, Anna"_s,     u"Eberle, Martin"_s,  u"Frei, Susanne"_s,
                                u"Gruber, Karl"_s,    u"Huber, Nina"_s};
        const QStringList towns{u"Zürich"_s, u"Bern"_s, u"St. Gallen"_s, u"Chur"_s, u"Basel"_s};
        const QStringList departments{u"Verkauf"_s, u"Montage"_s, u"Leitung"_s};
        std::vector<Person> found;
        for (int i = 0; i < 40; ++i) {
            const QString name = names[i % names.size()];
            if (name.contains(allgSuchText, Qt::CaseInsensitive))
                found.push_back({name, towns[i % 5], departments[i % 3], 1250 + i * 317 % 4000});
        }
        rows.assign(std::move(found));
        LBBrowser.reload();
        FireInfo(InfoTyp::Geladen);
    }
};

class OtherToyList : public ToyList {
public:
    using ToyList::ToyList;
};

inline void useStyleOfTests()
{
    static const bool styled = (useStyle(dynamic_cast<QApplication &>(*qApp), false), true);
    EXPECT_TRUE(styled);
}

struct MainWindow : BusinessDatabase, Answers {
    LoggedIn admin{storedUser(u"admin"_s)};

    MainWindow()
    {
        useStyleOfTests();
        userPref().clear();
        cFirma firma(context);
        firma.name = u"Muster Treuhand AG"_s;
        firma.faLand = u"Schweiz"_s;
        firma.Save(errors);
        iCurrentFirm::ClearCache();
        using enum ContentArt;
        const QString stamm = u"Stammdaten"_s, buch = u"Fahrtenbuch"_s;
        // clang-format off
        setKinds({
            {Content::Mailversand, u"E-Mail-Versand"_s, {}, u"wMail"_s, Eingabe, Access::Mailversand, u"Office"_s, u"mail-queue"_s, createPage<ToyList>, {}, {}, false, [](const iQueryContext &) { return 3; }},
            {Content::Fahrer, u"Fahrer(in) / Reisende(r)"_s, {}, u"wFahrer"_s, Stammdaten, Access::Fahrer, stamm, u"user"_s, createPage<ToyList>},
            {Content::Fahrzeuge, u"Fahrzeuge"_s, {}, u"wFahrzeuge"_s, Stammdaten, Access::Fahrzeuge, stamm, u"car"_s, createPage<OtherToyList>},
            {Content::Fahrten, u"Fahrten"_s, {}, u"wFahrten"_s, Eingabe, Access::Fahrten, buch, u"compass"_s, createPage<ToyList>},
            {Content::KfzKosten, u"Wagen Kosten"_s, {}, u"wKfz"_s, Auswertung, Access::KfzKosten, buch, u"office-chart-bar"_s, createPage<ToyList>, {}, {}, true},
            {Content::Firmen, u"Firmen"_s},
        });
        // clang-format on
    }
    ~MainWindow() override { userPref().clear(); }
};
