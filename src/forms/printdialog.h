// Prints: the user chooses a form, and sees its pages, prints them or saves them as PDF.
//
//     cFormData data(context, cQJMetaData(u"Fahrzeugliste"_s, u"Fahrzeugliste drucken"_s));
//     data.SetTableData(u"Fahrzeugliste"_s, fields, vehicles); // see forms/formdata.h
//     mPrint::ShowPrintDialog_SingleData(context, u"Fahrzeugliste drucken"_s, data, cFormularNT::Fahrzeuge);
//
// It offers the forms of that kind; one of them comes with the program, in resources/forms/. A test acts in
// the dialog, where it also finds the data:
//
//     const InModal<wFormularDrucken> dialog([](wFormularDrucken &window) {
//         EXPECT_TRUE(window.formData[0].Table(u"Fahrzeugliste"_s));
//         window.close();
//     });
#pragma once

#include "forms/formoutput.h"
#include "ui/buttons.h"
#include "ui/listbox.h"
#include "ui/window.h"

#include <deque>

namespace mPrint {

// A document for each record of data. The job title names what is printed, where that says more than the
// title of the dialog.
//
// A travel report and a logbook for the tax office have parts, which the user chooses among those that some
// document has: its data say "Mit_Fahrzeug" is true. Afterwards they say which of theirs he chose.
Done ShowPrintDialog_ArrayData(const iQueryContext &context, const QString &title,
                               std::vector<cFormData> &data, cFormularNT::Gruppe gruppe,
                               const QString &jobTitle = {});
Done ShowPrintDialog_SingleData(const iQueryContext &context, const QString &title, const cFormData &data,
                                cFormularNT::Gruppe gruppe, const QString &jobTitle = {});

QStringList reportParts(cFormularNT::Gruppe gruppe); // what they are called; none for other kinds

} // namespace mPrint

// The designer of forms: for a new form (0), one that exists, or a copy of it (the negative identifier). It
// answers the saved one, or 0. Without it the dialog only offers forms as they are.
extern std::function<RowId(const iQueryContext &context, RowId form, cFormularNT::Gruppe gruppe,
                           const cFormData &sample)>
    editForm;

struct PrintKind;

class wFormularDrucken : public cWindowModal {
public:
    wFormularDrucken(const iQueryContext &context, const QString &title, std::span<cFormData> formData,
                     cFormularNT::Gruppe gruppe, const QString &jobTitle = {});

    const std::span<cFormData> formData;
    Done status = Done::Nothing;

    RecordRows<cFormularNT> formulare;
    bListbox LBFormulare{formulare};
    bBevelButton BBNeu{u"Neu"_s}, BBBearbeiten{u"Bearbeiten"_s}, BBDuplizieren{u"Duplizieren"_s};
    bBevelButton BBPapierformat{u"Papierformat"_s};
    bLabel STInfo;
    std::deque<bCheckBox> CBBericht;       // the parts; the tags are their names in the data
    bPushButton PBTest{u"Testseite..."_s}; // for who opens the dialog with Alt
    bPushButton PBCancel{u"Abbrechen"_s}, PBVorschau{u"Vorschau..."_s}, PBPDF{u"Als PDF..."_s},
        PBEMAIL{u"E-Mail..."_s}, PBPrint{u"Drucken..."_s};

private:
    void bindOutputs();
    void bindDesigner();
    Item offeredParts();
    void partChanged(const bCheckBox &changed);
    QString GetPlistFormTagName() const; // of the form that was chosen last for this kind
    void LoadFormList(RowId selected = 0);
    void formChosen();
    void EnableToolButtons();
    bool edit(RowCommand command);
    void choosePaper();
    std::shared_ptr<const cFormularNT> LoadFormular();
    void PrePrint(); // what the user chose becomes part of the data
    void Vorschau();
    void output(const FormOutput &output, FormJob::Medium medium = FormJob::Standard);

    const iQueryContext m_context;
    const PrintKind &m_kind;
    const cFormularNT::Gruppe m_gruppe;
    const QString m_jobTitle;
    std::vector<QStringList> m_parts; // that each document has, whatever was chosen for the last output
};
