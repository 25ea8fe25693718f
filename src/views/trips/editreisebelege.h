// The receipts of a trip. Its dates, its kind and its traveller decide what is proposed for them.
#pragma once

#include "business/trips/reise.h"
#include "views/receipts/belegpanel.h"

class cEditReiseBelege : public BelegPane<cReise> {
public:
    explicit cEditReiseBelege(const RecordEditor<cReise> &editor);
    void enter(cReise &trip, ErrorList &errors) const override;

protected:
    void GetFields() override;
    void SetFields() override;

private:
    Belegartwahl GetBelegarten() const override;
    int GetHotelTage(QDate ankunft) const override;
    QString GetSteuersatz(const QString &ofType) const override;
    void PreCheckBeleg(cBeleg &beleg) const override;
    Erstattung GetErstattung() const override;
    void enterMahlzeiten();

    QList<int> m_abwesenheiten; // before the receipts are changed
};
