// Looks for a newer version of the program and tells the user of it. He loads and installs it himself.
#pragma once

#include "core/dictionary.h"
#include "ui/controls.h"
#include "ui/textarea.h"
#include "ui/window.h"

// What the XML document of the maker says of the newest version.
class UpdateInformation : public Dictionary {
public:
    bool ReadXML(const QByteArray &document); // false unless it is one
    QString version() const;                  // "17.1.2"
    bool isNewer() const;                     // than this program, and no less finished
};

class wCheckVersion : public cWindow {
public:
    explicit wCheckVersion(const UpdateInformation &update);

    bLabel CVSLogo, STInfo;
    bTextArea EFNeu;
    bCheckBox CBIgnoreVersion; // in searches without being asked
    bPushButton PBCancel{u"Abbrechen"_s}, PBOpenURL{u"Webseite öffnen"_s},
        PBLoadUpdate{u"Aktualisierung laden"_s};

protected:
    void closed() override;

private:
    const QString m_version;
};

void DoCheckVersion(bool hidden); // hidden: without a sign of the search, and not of a version to be ignored
void CheckNewVersion();           // hidden, when it is due: once a day for each user of this computer
