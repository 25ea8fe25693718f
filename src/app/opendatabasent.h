// The first window: which database to work with. It only asks; what is chosen is opened afterwards.
#pragma once

#include "database/opening.h"
#include "ui/buttons.h"
#include "ui/listbox.h"
#include "ui/segments.h"
#include "ui/window.h"

// Icons and texts of several such buttons, one above the other, stand in line.
class StartButton : public bBevelButton {
public:
    using bBevelButton::bBevelButton;

protected:
    void paintEvent(QPaintEvent *event) override;
};

class wOpenDatabaseNT : public cWindowModal {
public:
    explicit wOpenDatabaseNT(bool autoReopen);

    mOpenDatabase::StartChoice choose();

    bLabel CVSIcon1, STAppName, STVersion;
    StartButton BBOpenLocal{u"Datenbank öffnen ..."_s};
    StartButton BBCreateNew{u"Neue Datenbank anlegen ..."_s};
    StartButton BBOpenRemote{u"Mit cubeSQL-Server verbinden ..."_s};
    StartButton BBOpenDoc{u"Hilfe und Informationen"_s};
    cSegmentButtonContainer SBCTop; // local files, or databases of servers
    RecordRows<mOpenDatabase::cRecentItem> items;
    bListbox LBRecentItems{items};
    bCheckBox CBAutoReopen{u"Ausgewählte Datenbank beim nächsten Start automatisch öffnen"_s};
    bPushButton PBQuit{u"Beenden"_s}, PBOpen{u"Öffnen"_s};

private:
    void prepareChoices();
    void prepareList();
    void LoadList(int selected = 0);
    void OpenDB();
    void DeleteItem(int row);
    bool keyPressed(const Key &key);
    void finish(mOpenDatabase::StartChoice::Action action);
    QList<mOpenDatabase::cRecentItem> &group() const;

    mOpenDatabase::StartChoice m_choice;
};
