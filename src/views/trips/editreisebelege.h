// The receipts of a trip. Its dates, its kind and its traveller decide what is proposed for them.
#pragma once

#include "business/trips/reise.h"
#include "views/receipts/belegpanel.h"

class wKuerzungMahlzeit;

class cEditReiseBelege : public BelegPane<cReise> {
public:
    explicit cEditReiseBelege(const RecordEditor<cReise> &editor);
    void enter(cReise &trip, ErrorList &errors) const override;

protected:
    void GetFields() override;
    bool SetFields() override;

private:
    Belegartwahl GetBelegarten() const override;
    int GetHotelTage(QDate ankunft) const override;
    QString GetSteuersatz(const QString &ofType) const override;
    void PreCheckBeleg(cBeleg &beleg) const override;
    Erstattung GetErstattung() const override;
    void enterMahlzeiten();
    void offerMahlzeiten(wKuerzungMahlzeit &dialog, ErrorList &errors) const;

    Abwesenheiten m_abwesenheiten; // before the receipts are changed
};
