// Documents become a PDF file, whose text can be selected and searched:
//
//     writePdf(documents, u"/home/ada/Reisen.pdf"_s, metaData, errors);
#pragma once

#include "print/document.h"

// All of them in one file. It takes the place of an older one only when everything was written.
bool writePdf(std::span<const cQJPrintDokument> documents, const QString &file, const cQJMetaData &metaData,
              ErrorList &errors);
