// Controls that show a setting and store it. As members of a pane they are the table of its settings:
//     SettingBox CBBeep{u"Meldungen mit akustischem Signal"_s, Settings::MsgBeep};
// The window around the panes loads, saves and resets whatever stands in it.
#pragma once

#include "core/settings.h"
#include "ui/buttons.h"
#include "ui/choice.h"
#include "ui/textarea.h"

#include <optional>

class SettingControl {
public:
    virtual void load() = 0; // as it is stored, or what counts without
    virtual void save() = 0;
    virtual void setToDefault() = 0; // stores nothing

protected:
    ~SettingControl() = default;
};

class SettingBox : public bCheckBox, public SettingControl {
public:
    SettingBox(const QString &caption, const Setting<bool> &setting, const QString &help = {});

    void load() override { setChecked(m_setting()); }
    void save() override { m_setting.list()->SetBoolean(m_setting.key, isChecked()); }
    void setToDefault() override { setChecked(m_setting.usual); }

private:
    const Setting<bool> &m_setting;
};

// Stores the tag of the chosen row, as a number or a text like its usual value.
class SettingChoice : public bPopupMenu, public SettingControl {
public:
    template <class T>
    SettingChoice(const cMenuList &rows, const Setting<T> &setting)
        : recommended(setting.usual),
          m_key(setting.key),
          m_usual(setting.usual),
          m_list(setting.list)
    {
        SetList(rows);
    }
    QVariant recommended; // the default, where it is another value than what counts without a stored one

    void load() override;
    void save() override;
    void setToDefault() override { SelectItemViaRowTag(recommended); }

private:
    const QString m_key;
    const QVariant m_usual;
    std::shared_ptr<cPropertyList> (*const m_list)();
};

// Shows the path; the button stands where the pane places it. A folder that can't be reached now, as on a
// drive that isn't connected, is kept until the user chooses another one.
class SettingFolder : public bTextArea, public SettingControl {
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
