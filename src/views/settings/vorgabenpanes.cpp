#include "views/settings/vorgabenpanes.h"

#include "business/firm/currentfirm.h"
#include "core/edition.h"
#include "forms/printdialog.h"

using A = cVorgabenAllgemein;

static void enlarge(bLabel &title)
{
    QFont large = title.font();
    large.setPointSizeF(large.pointSizeF() * 1.2);
    title.setFont(large);
}

// At most one of them.
static void excludeEachOther(bCheckBox &one, bCheckBox &other)
{
    const auto connect = [](bCheckBox &box, bCheckBox &excluded) {
        box.NewAction = [&] {
            if (box.isChecked())
                excluded.setChecked(false);
        };
    };
    connect(one, other);
    connect(other, one);
}

template <class Vorlage>
EditAllgemein<Vorlage>::EditAllgemein(const VorgabenOwner &owner, A cVorgaben::*part)
    : EditorPane(owner),
      m_part(part)
{
    enlarge(EditPaneName);
    EFFahrer.context = EFVorlage.context = context();
    EFFahrer.NewPicked = [this] {
        (record().*m_part).fahrerPersNr = EFFahrer.record() ? EFFahrer.record()->key() : QString();
    };
    EFVorlage.NewPicked = [this] {
        (record().*m_part).vorlageText = EFVorlage.record() ? EFVorlage.record()->vorlagetext : QString();
    };
    bind(m_startDatum, member(&A::startDatum));
    bind(CBStartAdresse, member(&A::startAdresse));
}

template <class Vorlage>
void EditAllgemein<Vorlage>::GetFields()
{
    EditorPane::GetFields();
    const A &defaults = record().*m_part;
    ErrorList errors;
    EFFahrer.setRecord(Reference<cFahrer, QString>(defaults.fahrerPersNr).find(context()));
    EFVorlage.setRecord(
        defaults.vorlageText.isEmpty() ? nullptr : byKey<Vorlage>(context(), errors, defaults.vorlageText));
    Session::current().showErrors(errors);
}

cEditAllgemeinRK::cEditAllgemeinRK(const VorgabenOwner &owner)
    : EditAllgemein(owner, &cVorgaben::reisekostenAllg)
{
    EditPaneName.setText(u"Allgemein Reisekosten"_s);
    EFFahrer.setHelp(u"Reisende(n) suchen und auswählen..."_s);
    EFVorlage.setHelp(u"Reisevorlage suchen und auswählen..."_s);
    EFVorlage.openSetting = &Settings::AutoAssistentReisevorlagen;
    PMUebernachtung.SetList({{u"Pauschal"_s, u"0"_s}, {u"Einzelbeleg"_s, u"1"_s}, {u"Kombiniert"_s, u"2"_s}});
    RBAnkunftLetzte.setCaption(u"Ankunft letzte Reise"_s);
    CBStartAdresse.setCaption(u"Anschrift des Reisenden als Startadresse übernehmen"_s);
    CBFrageBrummiRegel.setToolTip(
        u"Wird eine Reise an einem Tag begonnen und am folgenden Tage ohne Übernachtung beendet, werden die "
        "Zeiten zusammengerechnet. Beträgt die Abwesenheit mehr als acht Stunden, erhält der Reisende eine "
        "Verpflegungspauschale für den Tag, an dem er überwiegend abwesend war."_s);
    excludeEachOther(CBExportMark, CBFrageExportMark);
    bind(PMUebernachtung, member(&A::standardBerechnung));
    bind(CBExportMark, member(&A::exportMark));
    bind(CBFrageExportMark, member(&A::frageExportMark));
    bind(CBFrageBrummiRegel, member(&A::brummiRegel));
    setLayout(
        column({EditPaneName, form({{u"Standardreisende/-r:"_s, atLeast(EFFahrer, 40), stretch()},
                                    {u"Standardreise:"_s, atLeast(EFVorlage, 40), stretch()},
                                    {u"Berechnung der Übernachtungskosten:"_s, PMUebernachtung, stretch()},
                                    {u"Startdatum"_s, RBAktuellerTag},
                                    {{}, RBNaechsterTag},
                                    {{}, RBAnkunftLetzte},
                                    {u"Bei einer neuen Reise:"_s, CBStartAdresse},
                                    {u"Nach dem Buchungsexport:"_s, CBExportMark},
                                    {{}, CBFrageExportMark},
                                    {u"Bei Reisen über zwei Tagen:"_s, CBFrageBrummiRegel}})}));
}

// The rule is a German one.
void cEditAllgemeinRK::GetFields()
{
    EditAllgemein::GetFields();
    CBFrageBrummiRegel.setVisible(rules(context()).land == Country::Germany);
}

cEditAllgemeinFB::cEditAllgemeinFB(const VorgabenOwner &owner)
    : EditAllgemein(owner, &cVorgaben::fahrtenbuchAllg)
{
    EditPaneName.setText(u"Allgemein Fahrtenbuch"_s);
    EFFahrer.setHelp(u"Fahrer(in) suchen und auswählen..."_s);
    EFVorlage.setHelp(u"Fahrtvorlage suchen und auswählen..."_s);
    EFVorlage.openSetting = &Settings::AutoAssistentFahrtvorlagen;
    RBAnkunftLetzte.setCaption(u"Ankunft letzte Fahrt"_s);
    CBStartAdresse.setCaption(u"Anschrift des Fahrers als Startadresse übernehmen"_s);
    excludeEachOther(CBReiseBearbeiten, CBFrageReiseBearbeiten);
    bind(CBStartSetzen, member(&A::startpunktSetzen));
    bind(CBReiseBearbeiten, member(&A::reiseBearbeiten));
    bind(CBFrageReiseBearbeiten, member(&A::frageReiseBearbeiten));
    setLayout(column({EditPaneName, form({{u"Standardfahrer/-in:"_s, atLeast(EFFahrer, 40), stretch()},
                                          {u"Standardfahrt:"_s, atLeast(EFVorlage, 40), stretch()},
                                          {u"Startdatum"_s, RBAktuellerTag},
                                          {{}, RBNaechsterTag},
                                          {{}, RBAnkunftLetzte},
                                          {u"Bei einer neuen Fahrt:"_s, CBStartSetzen},
                                          {{}, CBStartAdresse},
                                          {u"Nach der Fahrterfassung:"_s, CBReiseBearbeiten},
                                          {{}, CBFrageReiseBearbeiten}})}));
}

EditBericht::EditBericht(const VorgabenOwner &owner, const QString &title, cFormularNT::Gruppe forms,
                         cVorgabenBericht cVorgaben::*part)
    : EditorPane(owner),
      EditPaneName(title),
      m_part(part)
{
    enlarge(EditPaneName);
    for (const QString &caption : mPrint::reportParts(forms))
        CBBericht.emplace_back(caption);
}

void EditBericht::GetFields()
{
    EditorPane::GetFields();
    const QList<bool> chosen = (record().*m_part).GetBerichtAuswahl();
    for (size_t part = 0; part < CBBericht.size(); ++part)
        CBBericht[part].setChecked(chosen.value(qsizetype(part)));
}

bool EditBericht::SetFields()
{
    const bool isTaken = EditorPane::SetFields();
    QList<bool> chosen;
    for (const bCheckBox &part : CBBericht)
        chosen << part.isChecked();
    (record().*m_part).SetBerichtAuswahl(chosen);
    return isTaken;
}

cEditBerichtRK::cEditBerichtRK(const VorgabenOwner &owner)
    : EditBericht(owner, u"Auswahl für Reisekostenbericht"_s, cFormularNT::Reisebericht,
                  &cVorgaben::reisekostenBericht)
{
    setLayout(column({EditPaneName, form({{u"Berichtauswahl:"_s, CBBericht[0]},
                                          {{}, CBBericht[1]},
                                          {{}, CBBericht[2]},
                                          {{}, CBBericht[3]},
                                          {{}, CBBericht[4]},
                                          {{}, CBBericht[5]},
                                          {{}, CBBericht[6]}})}));
}

cEditBerichtFB::cEditBerichtFB(const VorgabenOwner &owner)
    : EditBericht(owner, u"Auswahl Fahrtenbuchbericht für Finanzamt"_s, cFormularNT::FahrtFinanzamt,
                  &cVorgaben::fahrtenbuchBericht)
{
    excludeEachOther(CBDruckMark, CBFrageDruckMark);
    bind(CBDruckMark, [](cVorgaben &defaults) -> bool & { return defaults.fahrtenbuchBericht.druckMark; });
    bind(CBFrageDruckMark,
         [](cVorgaben &defaults) -> bool & { return defaults.fahrtenbuchBericht.frageDruckMark; });
    setLayout(column({EditPaneName, form({{u"Berichtauswahl:"_s, CBBericht[0]},
                                          {{}, CBBericht[1]},
                                          {{}, CBBericht[2]},
                                          {u"Nach dem Fahrtenbuchdruck:"_s, CBDruckMark},
                                          {{}, CBFrageDruckMark}})}));
}

void completeReports(cVorgaben &defaults)
{
    const auto complete = [](cVorgabenBericht &report, cFormularNT::Gruppe forms) {
        const qsizetype parts = mPrint::reportParts(forms).size();
        const QList<bool> chosen = report.GetBerichtAuswahl();
        report.SetBerichtAuswahl(chosen.size() == parts ? chosen : QList<bool>(parts, true));
    };
    complete(defaults.reisekostenBericht, cFormularNT::Reisebericht);
    complete(defaults.fahrtenbuchBericht, cFormularNT::FahrtFinanzamt);
}
