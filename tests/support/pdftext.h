// What the forms of the program make of their data, as it can be read in the PDF.
#pragma once

#include "core/programfolders.h"
#include "database/database.h"
#include "forms/formjob.h"
#include "print/pdf.h"
#include "support/run.h"

#include <QDir>

// How it looks is to be seen in the folder "Formulare".
inline QString pdfText(const QString &name, const std::vector<cFormData> &documents)
{
    ErrorList errors;
    const iQueryContext delivered(
        1, 1, Database::open(templateFolder() + u"/Template.sdb"_s, {}, Database::ReadOnly, errors));
    const auto form = byKey<cFormularNT>(delivered, errors, name);
    if (!form)
        return cErrorLog::LogToString(errors);
    const auto paper = std::make_shared<cPrinterSetup>(PrinterSetup(), form->ausrichtung);
    const FormResult result = run({.form = *form, .data = documents, .paper = paper});
    EXPECT_TRUE(result.isComplete) << cErrorLog::LogToString(result.errors).toStdString();
    const QString file = QCoreApplication::applicationDirPath() + u"/Formulare/Probe-%1.pdf"_s.arg(name);
    QDir().mkpath(QFileInfo(file).path());
    Progress progress;
    EXPECT_TRUE(writePdf(result.documents, file, {}, progress, errors))
        << cErrorLog::LogToString(errors).toStdString();
    return outputOf(u"pdftotext"_s, {u"-layout"_s, file, u"-"_s});
}
