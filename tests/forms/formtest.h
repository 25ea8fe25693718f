// Runs forms on A4 paper where a dot is a tenth of a millimetre, as in their scripts.
#pragma once

#include "forms/formjob.h"
#include "support/pagetexts.h"

#include <gmock/gmock.h>

struct FormTest : testing::Test {
    cFormularNT form{iQueryContext()};
    std::vector<cFormData> data{cFormData(iQueryContext())};
    std::function<bool(int document, int page)> goOn;
    FormResult result;

    FormTest() { form.ausrichtung = cFormularNT::Hoch; }

    static std::shared_ptr<cPrinterSetup> paper(int ausrichtung)
    {
        return std::make_shared<cPrinterSetup>(PrinterSetup{.resolution = 254}, ausrichtung);
    }

    // The texts of each page, from the first document on.
    QStringList pages(const QString &script)
    {
        form.source = script;
        result = run({.form = form, .data = data, .paper = paper(form.ausrichtung), .goOn = goOn});
        QStringList texts;
        for (const cQJPrintDokument &document : result.documents)
            for (const cQJPrintSeite &page : document.seiten)
                texts << textOf(page);
        return texts;
    }

    static QString textOf(const cQJPrintSeite &page) { return textsOf(page).join(u' '); }

    // "line: message" of what went wrong
    QStringList errors() const { return said(result.errors); }
    static QStringList said(const ErrorList &errors)
    {
        QStringList messages;
        for (const cErrorLog &error : errors)
            messages << u"%1: %2"_s.arg(error.line).arg(error.msg);
        return messages;
    }

    // A table "Zahlen" with the fields "Zahl" and "Gruppe_".
    void setNumbers(int count, int groupSize = 1000)
    {
        const FormFields<int> fields = {{u"Zahl"_s, [](int number) { return number; }},
                                        {u"Gruppe_"_s, [=](int number) { return (number - 1) / groupSize; }}};
        std::vector<int> numbers(count);
        std::iota(numbers.begin(), numbers.end(), 1);
        data[0].SetTableData(u"Zahlen"_s, fields, numbers);
    }
};
