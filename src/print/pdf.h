// Documents become a PDF file, whose text can be selected and searched:
//
//     const Job job{.title = u"Reisen sichern..."_s, .maximum = cQJPrintDokument::pageCount(documents)};
//     runWithProgress(job, [&](Progress &progress) {
//         return writePdf(documents, u"/home/ada/Reisen.pdf"_s, metaData, progress, errors);
//     });
#pragma once

#include "core/progress.h"
#include "print/document.h"

// All of them in one file, with a step for each page. The file takes the place of an older one only when
// everything was written.
bool writePdf(std::span<const cQJPrintDokument> documents, const QString &path, const cQJMetaData &metaData,
              Progress &progress, ErrorList &errors);

// For files that the toolkit writes by itself: on a full disk it doesn't notice that the end is missing.
bool isWholePdf(const QString &path);
bool failToWritePdf(const QString &path, ErrorList &errors);
