// A Swiss firm that receipts can be entered for.
#pragma once

#include "business/firm/currentfirm.h"
#include "business/receipts/beleg.h"
#include "core/datetime.h"
#include "testdatabase.h"

struct ReceiptFirm : BusinessDatabase {
    ReceiptFirm()
    {
        execute(u"INSERT INTO FIRMA (_rowid, FALand, Waehrung) VALUES (1, 'Schweiz', 'CHF')"_s);
        execute(u"INSERT INTO BENUTZER (_rowid) VALUES (1)"_s);
        execute(u"INSERT INTO WAEHRUNG (Firma_id, ISOCode, Kurs, Faktor) VALUES (1, 'CHF', 1, 1), "
                "(1, 'EUR', 0.95, 1), (1, 'JPY', 160, 100)"_s);
        execute(u"INSERT INTO STEUERSATZ (Firma_id, Name, Prozent) VALUES (1, 'N77', 770)"_s);
        execute(
            u"INSERT INTO KONTO (Firma_id, Typ, Gruppe, Bezeichnung, Nummer) VALUES (1, 0, 6, 'Taxi', 620), "
            "(1, 0, 1, 'ÖV-Verkehr Arbeitnehmer/in', 621), (1, 1, 4, 'Firmenkarte', 100), (1, 1, 5, 'Bar', 101)"_s);
        // The rows above were written past the classes, so whatever iCurrentFirm still holds from
        // before has to go.
        iCurrentFirm::ClearCache();
    }
    // Without this, a later test could still meet this firm.
    ~ReceiptFirm() override { iCurrentFirm::ClearCache(); }

    // Gives an unsaved receipt that passes the checks: its text and payment are accounts of the
    // firm, and the three equal sums mean no deduction and no conversion. The rate is left alone,
    // so a test that takes a foreign currency has to set it before saving.
    std::shared_ptr<cBeleg> receipt(const QString &number = {}, double amount = 1000)
    {
        const auto result = std::make_shared<cBeleg>(context);
        result->firma_id = 1;
        result->datum = QDate(2024, 5, 6);
        result->belegNr = number;
        result->belegtext = u"Taxi"_s;
        result->zahlungsart = u"Bar"_s;
        result->waehrung = u"CHF"_s;
        result->betrag = result->summeFW = result->summeSW = amount;
        return result;
    }
    // A failed save is reported, but the receipt is returned all the same.
    std::shared_ptr<cBeleg> saved(const QString &number = {}, double amount = 1000)
    {
        const auto result = receipt(number, amount);
        EXPECT_TRUE(result->Save(errors)) << said();
        return result;
    }
};
