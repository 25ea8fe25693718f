// Controls that show a setting and store it. As members of a pane they are the table of its settings:
//     SettingBox CBBeep{u"Meldungen mit akustischem Signal"_s, u"MsgBeep"_s, true};
// The window around the panes loads, saves and resets whatever stands in it.
#pragma once

#include "core/userpreferences.h"
#include "ui/buttons.h"
#include "ui/choice.h"
#include "ui/textarea.h"

#include <optional>

class Setting {
public:
    virtual void load() = 0; // as it is stored, or what counts without
    virtual void save() = 0;
    virtual void setToDefault() = 0; // stores nothing

protected:
    ~Setting() = default;
};

using SettingsList = std::shared_ptr<cPropertyList> (*)(); // pListUser or pListGlobal

class SettingBox : public bCheckBox, public Setting {
public:
    SettingBox(const QString &caption, const QString &key, bool usual, const QString &help = {},
               SettingsList list = pListUser);

    void load() override { setChecked(m_list()->GetBoolean(m_key, m_usual)); }
    void save() override { m_list()->SetBoolean(m_key, isChecked()); }
    void setToDefault() override { setChecked(m_usual); }

private:
    const QString m_key;
    const bool m_usual;
    const SettingsList m_list;
};

// Stores the tag of the chosen row, as a number or a text like its usual value.
class SettingChoice : public bPopupMenu, public Setting {
public:
    SettingChoice(const cMenuList &rows, const QString &key, const QVariant &usual,
                  SettingsList list = pListUser);
    QVariant recommended; // the default, where it is another value than what counts without a stored one

    void load() override;
    void save() override;
    void setToDefault() override { SelectItemViaRowTag(recommended); }

private:
    const QString m_key;
    const QVariant m_usual;
    const SettingsList m_list;
};

// Shows the path; the button stands where the pane places it. A folder that can't be reached now, as on a
// drive that isn't connected, is kept until the user chooses another one.
class SettingFolder : public bTextArea, public Setting {
public:
    struct Place {
        QString question; // the title of the dialog
        std::function<QString()> stored;
        std::function<void(const QString &)> store;
        QString usual;
    };
    explicit SettingFolder(Place place);

    bBevelButton BBWaehlen{u"Ordner wählen..."_s};

    void load() override;
    void save() override;
    void setToDefault() override { choose(m_place.usual); }

private:
    void choose(const QString &folder);

    const Place m_place;
    std::optional<QString> m_chosen;
};
