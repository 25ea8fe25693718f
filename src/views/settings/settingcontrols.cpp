#include "views/settings/settingcontrols.h"

#include "core/programfolders.h"
#include "ui/filechoice.h"

#include <QDir>

SettingBox::SettingBox(const QString &caption, const Setting<bool> &setting, const QString &help)
    : bCheckBox(caption),
      m_setting(setting)
{
    setToolTip(help);
}

void SettingChoice::load()
{
    const auto list = m_list();
    SelectItemViaRowTag(list->HasKey(m_key) ? list->Value(m_key) : m_usual, recommended);
}

void SettingChoice::save()
{
    QVariant chosen = RowTagAsString();
    chosen.convert(m_usual.metaType());
    m_list()->SetVariant(m_key, chosen);
}

SettingFolder::SettingFolder(Place place) : m_place(std::move(place))
{
    Disable();
    BBWaehlen.setFocusPolicy(Qt::StrongFocus); // no field leads there
    BBWaehlen.NewAction = [this] {
        const QString folder =
            chooseFile({.kind = FileQuestion::Folder, .title = m_place.question, .start = documentsFolder()});
        if (!folder.isEmpty())
            choose(folder);
    };
}

void SettingFolder::load()
{
    m_chosen = {};
    setText(QDir::toNativeSeparators(m_place.stored()));
}

void SettingFolder::save()
{
    if (m_chosen)
        m_place.store(*m_chosen);
}

void SettingFolder::choose(const QString &folder)
{
    m_chosen = folder;
    setText(QDir::toNativeSeparators(folder));
}
