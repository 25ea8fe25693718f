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

#include "forms/formjob.h"
#include "ui/buttons.h"
#include "ui/listbox.h"
#include "ui/window.h"

#include <deque>

namespace mPrint {

// A document for each record of data. True when they were printed, saved or mailed. The job title names what
// is printed, where that says more than the title of the dialog.
//
// A travel report and a logbook for the tax office have parts, which the user chooses among those that some
// document has: its data say "Mit_Fahrzeug" is true. Afterwards they say what he chose.
bool ShowPrintDialog_ArrayData(const iQueryContext &context, const QString &title,
                               std::vector<cFormData> &data, cFormularNT::Gruppe gruppe,
                               const QString &jobTitle = {});
bool ShowPrintDialog_SingleData(const iQueryContext &context, const QString &title, const cFormData &data,
                                cFormularNT::Gruppe gruppe, const QString &jobTitle = {});

} // namespace mPrint

struct PrintKind;

class wFormularDrucken : public cWindowModal {
public:
    wFormularDrucken(const iQueryContext &context, const QString &title, std::span<cFormData> formData,
                     cFormularNT::Gruppe gruppe, const QString &jobTitle = {});

    const std::span<cFormData> formData;
    bool status = false; // printed, saved or mailed

    RecordRows<cFormularNT> formulare;
    bListbox LBFormulare{formulare};
    bBevelButton BBPapierformat{u"Papierformat"_s};
    bLabel STInfo;
    std::deque<bCheckBox> CBBericht; // the parts; the tags are their names in the data
    bPushButton PBCancel{u"Abbrechen"_s}, PBPDF{u"Als PDF..."_s}, PBPrint{u"Drucken..."_s};

private:
    using Output = std::function<bool(std::span<const cQJPrintDokument> documents)>;

    Item offeredParts();
    void partChanged(const bCheckBox &changed);
    QString GetPlistFormTagName() const; // of the form that was chosen last for this kind
    void LoadFormList();
    void formChosen();
    void EnableToolButtons();
    void choosePaper();
    void output(const Output &output);
    void PrePrint();

    const iQueryContext m_context;
    const PrintKind &m_kind;
    const cFormularNT::Gruppe m_gruppe;
    const QString m_jobTitle;
};
