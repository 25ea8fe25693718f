// The fields for the bank of a firm or driver, which their owner places and binds. Choosing a bank fills in
// its code, name and BIC; the button completes what follows from the rest.
#pragma once

#include "content/pickerfield.h"
#include "ui/buttons.h"

class BankFields {
    // Also for codes that the directory of banks doesn't have.
    class CodeField : public PickerFieldBase {
    public:
        explicit CodeField(BankFields &fields) : m_fields(fields)
        {
            openSetting = &Settings::AutoAssistentBlz;
        }

    private:
        bool choose() override { return m_fields.SelectBlz(searched); }
        void forget() override {}
        QString written() const override { return text(); }

        BankFields &m_fields;
    };

public:
    explicit BankFields(std::function<QString()> land); // the firm's country, which decides about the banks

    bTextField EFBankKonto;
    CodeField EFBankBlz{*this};
    bTextField EFBankIBAN, EFBankBIC, EFBankName;
    bBevelButton BBIBANBIC{u"Bankdaten aktualisieren"_s};

private:
    bool SelectBlz(QString &searched);
    void update();

    const std::function<QString()> m_land;
};
