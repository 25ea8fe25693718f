// A print form: what the form engine runs to lay out a document. Rows of the firm 0 are for all firms. What
// came with the system is changed by its own user only; the others can switch such a form on and off.
#pragma once

#include "persistence/lookup.h"

// What is empty lets everything through.
struct Formularsuche {
    bool landDerFirma = false; // only forms for the firm's country
    std::optional<int> gruppe = {};
    QString text = {}; // the name or the description contains it
};

class cFormularNT : public cDatabaseTable {
public:
    // Which printout a form is for. The numbers are stored.
    enum Gruppe {
        OhneGruppe = -1,
        FahrtFinanzamt = 1010,
        Fahrt = 1011,
        FahrtProtokoll = 1012,
        Reiseliste = 1013,
        Reisebericht = 1014,
        Reiseabrechnung = 1015,
        FahrtBelegliste = 1016,
        Reisebelege = 1017,
        Reisebuchungen = 1018,
        Kostenbelege = 1019,
        ReiseKostenstellenAuswertung = 2010,
        KfzKostenAuswertung = 2011,
        BelegKostenstellenAuswertung = 2012,
        ZahlungsartAuswertung = 2013,
        FahrtKostenstellenAuswertung = 2014,
        Konten = 3007,
        Fahrzeuge = 3008,
        Fahrer = 3009,
    };
    enum Ausrichtung { Hoch = 1, Quer = 2 };

    using cDatabaseTable::cDatabaseTable;
    QString name;
    int gruppe = OhneGruppe;
    int land = 0; // as mLookupAndFormat::LookupLandKZ; 0 is for all
    QString beschreibung;
    bool aktiviert = false;
    bool onlySystem = false;
    int ausrichtung = Hoch;
    QString source; // the script, its lines between carriage returns; lists come without it

    bool asSystem = false; // for a transfer of what comes with the system

    const FieldTable &fields() const override;

    bool mayChange() const;                // else only whether it is switched on
    bool SaveAktiviert(ErrorList &errors); // nothing else
    bool SaveSource(ErrorList &errors);    // nothing else, whoever may change the form

    static std::vector<cFormularNT> GetList(const iQueryContext &context, ErrorList &errors,
                                            const Formularsuche &search = {});
    // Those that came with the system, whole: their scripts are asked for once.
    static std::vector<cFormularNT> GetSystemForms(const iQueryContext &context, ErrorList &errors);

protected:
    void setStoredSource(const QByteArray &stored);
    void NewSetBlank() override { source.clear(); }
    bool NewLoadCascade(ErrorList &errors) override;
    bool NewBeforeCheckSave(ErrorList &errors, bool withChecks) override;
    bool NewSaveCascade(ErrorList &errors) override;
    void checkDelete(Check &c) override;
    bool NewDeleteCascade(ErrorList &errors) override;
};

namespace mLookupAndFormat {

const cMenuList &Formulargruppen();            // the numbers are the tags
int LookupFormulargruppenID(QStringView name); // -1 for none
QString LookupFormulargruppenName(int number);
bool LookupFormulargruppeValid(int number);

// Without white space around its lines, and with blanks for tabs. Only a carriage return ends a line.
QString TrimWhiteSpace(const QString &text);

} // namespace mLookupAndFormat
