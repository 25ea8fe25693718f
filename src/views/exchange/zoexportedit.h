// Hands the bookings of trips over to the accounting suite on this computer, in steps: log-in, what the
// bookings say, which ones, and what the suite answers. That may take a while: the user can go on elsewhere.
#pragma once

#include "business/exchange/zephonofficeexport.h"
#include "content/contentview.h"
#include "content/popupreisestatus.h"
#include "content/zeitraum.h"
#include "ui/radiogroup.h"
#include "views/exchange/exchangesteps.h"

#include <QTimer>

class cZOExportEdit : public cContentViewContainer, public ExchangeSteps {
public:
    explicit cZOExportEdit(const PageCall &call);
    void ContentInit() override;
    bool mayClose() override;

    bLabel FLVerbindungStatusText;
    bTextField EFBenutzer, EFKennwort;
    bPopupMenu PMFirma;
    bProgressWheel PWTransferFirma, PWTransferBuchung;
    bRadioButton RBDatumReise{u"Reiseende"_s, true}, RBDatumExport{u"Exportdatum"_s}, RBDatumEingabe;
    cTextFieldDate EFDatum;
    bCheckBox CBBelegdatum{u"Belegdatum bei Belegen"_s}, CBBelegnummer{u"Belegnummer bei Belegen"_s};
    bCheckBox CBTextReisetitel{u"Reisetitel"_s}, CBTextReisenummer{u"Reisenummer"_s},
        CBTextReisender{u"Name des Reisenden"_s}, CBTextReiseNotiz{u"Notiz"_s};
    cZeitraum CCZeitraum;
    cPopupReiseStatus PMStatus;

    cZephonOfficeExport zoExport;

protected:
    void ChangeViewStatus() override;
    void showEvent(QShowEvent *event) override;
    void hideEvent(QHideEvent *event) override;

private:
    enum Step { Anmeldung, Einstellungen, Auswahl };

    void placeSteps();
    void keepChoices(); // those of one control each, as soon as the user makes them
    void GetFields();
    void SetFields();
    QString key(const QString &choice) const; // of this firm, among the settings of the database
    QString account() const { return u"IPCTransfer_"_s + EFBenutzer.text(); } // of the kept password

    void EnableToolButtons();
    void Forward();
    void Backward();

    void showConnection();
    void askForFirms();
    void GetListFirma(const QList<cFirmenListe> &firms, const ErrorList &errors);

    void Export();
    Uebergabe choices() const;
    void showAnswers();
    void SetExportStatus();

    RadioGroup RGDatum{{RBDatumReise, RBDatumReise.caption()},
                       {RBDatumExport, RBDatumExport.caption()},
                       {RBDatumEingabe, QString()}};
    const std::vector<std::pair<QString, bCheckBox *>> m_boxes; // by the names of their settings
    QString m_lastUser;
    QTimer m_connecting, m_showing, m_marking;
};
