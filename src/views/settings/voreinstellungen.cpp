#include "views/settings/voreinstellungen.h"

#include "core/appdefines.h"
#include "persistence/preferences.h"

static QString nextFieldBy(const QString &key)
{
    return u"Nach dem Aktivieren dieser Option kann in Eingabedialogen per %1 zum nächsten Feld gewechselt werden."_s
        .arg(key);
}

wVoreinstellungen::wVoreinstellungen()
    : cWindowModal(u"Einstellungen"_s),
      m_settings{
          {u"ReturnIsTab"_s, CBReturnIsTab, true, nextFieldBy(u"RETURN-Taste"_s)},
          {u"EnterIsTab"_s, CBEnterIsTab, false, nextFieldBy(u"ENTER-Taste"_s)},
          {u"NumPlusIsTab"_s, CBNumPlusIsTab, false, nextFieldBy(u"Plus-Taste (auf dem Ziffernblock)"_s)},
          {u"KfmBetragserfassung"_s, CBKfmBetragserfassung, false,
           u"Die Eingabe von Beträgen erfolgt ohne Dezimaltrennzeichen wie Komma oder Punkt, damit ist eine "
           "schnellere Eingabe möglich."_s},
          {u"TastaturBedienung"_s, CBTastaturBedienung, false,
           mAppDefinesGlobal::GetVersionString(AppText::Product) +
               u" kann vollständig, mit allen Funktionen über die Tastatur bedient werden."_s},
          {u"AutoAssistentFahrtvorlagen"_s, CBAssistentFahrtVorlagen, false, {}},
          {u"AutoAssistentReisevorlagen"_s, CBAssistentReisevorlagen, false, {}},
          {u"AutoAssistentBlz"_s, CBAssistentBlz, false, {}},
          {u"AutoTab"_s, CBAutoTab, true,
           u"Bei der Übernahme eines Wertes aus dem Assistenten (per RETURN, ENTER oder Doppelklick) wird "
           u"der "
           "Cursor automatisch in das nachfolgende Eingabefeld gesetzt"_s}}
{
    for (const Setting &setting : m_settings) {
        setting.box.setChecked(pListUser()->GetBoolean(setting.key, setting.usual));
        setting.box.setToolTip(setting.help);
    }
    PBStandard.setToolTip(u"Die Standardwerte aller Einstellungen werden wiederhergestellt"_s);
    PBStandard.NewAction = [this] {
        for (const Setting &setting : m_settings)
            setting.box.setChecked(setting.usual);
    };
    PBOK.setDefault(true);
    PBCancel.setCancel(true);
    PBCancel.NewAction = [this] { close(); };
    PBOK.NewAction = [this] { save(); };
    setLayout(column({group(u"Tastatursteuerung"_s, {CBReturnIsTab, CBEnterIsTab, CBNumPlusIsTab,
                                                     CBKfmBetragserfassung, CBTastaturBedienung}),
                      group(u"Assistenten"_s,
                            {CBAssistentFahrtVorlagen, CBAssistentReisevorlagen, CBAssistentBlz, CBAutoTab}),
                      space(), row({PBStandard, stretch(), PBCancel, PBOK})}));
    SetPropertys(u"wVoreinstellungen"_s, false);
}

void wVoreinstellungen::save()
{
    for (const Setting &setting : m_settings)
        pListUser()->SetBoolean(setting.key, setting.box.isChecked());
    SaveUserPreferences();
    close();
}
