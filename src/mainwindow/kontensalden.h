// The balances of the accounts that a page names, below its totals. They are read a second after the last
// ones were named, and without any the section is hidden.
//
//     FireInfo(InfoTyp::Konten, {{u"Konten"_s, QVariant::fromValue(QList<RowId>{7, 12})}});
//
// With "Leeren" the ones before go.
#pragma once

#include "mainwindow/contentcontrol.h"
#include "ui/listbox.h"
#include "ui/panels.h"

#include <QTimer>

class cKontensalden : public cContentControl {
public:
    cKontensalden();
    void FireInfo(InfoTyp typ, const Dictionary &values) override;

private:
    struct Saldo {
        RowId konto;
        int nummer;
        QString bezeichnung;
        double betrag; // in hundredths
    };
    void RefreshInfoAnzeige();
    void AddSaldo(RowId konto, ErrorList &errors);

    RecordRows<Saldo> m_salden;
    QList<RowId> m_kontoStack; // the one named last at the end
    QTimer m_refresh;

public:
    cPanelSeparator PSSaldenInfo{u"Kontensalden"_s, Qt::TopEdge | Qt::BottomEdge};
    bListbox LBSalden{m_salden};
};
