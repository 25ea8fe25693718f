// Edits how a text export writes its file: of which records, with which fields, into which file.
#pragma once

#include "business/exchange/export.h"
#include "ui/choicelists.h"
#include "views/exchange/definitioneditor.h"

class wExportDefinition : public DefinitionEditor<cExport> {
public:
    explicit wExportDefinition(const EditorCall &call);

    bCheckBox CBFeldnamen{u"Feldnamen im ersten Datensatz"_s};
    ChoiceLists Felder{u"Kein Export"_s, u"Export"_s};

    bPagePanel PPSelect; // what only some kinds of records have
    bCheckBox CBFormatDatum{u"Export Datum mit Uhrzeit"_s};
    bRadioButton RBDatumReise{u"Reiseende"_s, true}, RBDatumExport{u"Exportdatum"_s}, RBDatumEingabe;
    cTextFieldDate EFDatum;
    bCheckBox CBBelegdatum{u"Belegdatum bei Belegen"_s}, CBBelegnummer{u"Belegnummer bei Belegen"_s};
    bCheckBox CBTextReisetitel{u"Reisetitel"_s}, CBTextReisenummer{u"Reisenummer"_s},
        CBTextReisender{u"Name des Reisenden"_s}, CBTextReiseNotiz{u"Notiz"_s};

protected:
    void GetFields() override;
    void SetFields() override;

private:
    void bindFields();
    void placeFields();
    void explainFields();
    void showArea();
    void showFields();
    void takeOrder();
    void dateFollows();

    QHash<QString, QStringList> m_exported; // the fields of each area: who comes back to one finds them again
    RadioGroup m_buDatum{{RBDatumExport, cExport::Exporttag},
                         {RBDatumEingabe, cExport::Eingabe},
                         {RBDatumReise, cExport::Reiseende}};
    const std::vector<std::pair<bCheckBox *, QString>> m_buText{{&CBTextReisetitel, u"Reisetitel"_s},
                                                                {&CBTextReisenummer, u"Reisenummer"_s},
                                                                {&CBTextReisender, u"Reisender"_s},
                                                                {&CBTextReiseNotiz, u"Notiz"_s}};
};
