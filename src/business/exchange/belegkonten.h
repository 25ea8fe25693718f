// The accounts of the receipt and payment types that imported receipts name. What the firm lacks is created
// with the receipts; a wrong column would make hundreds of them.
//
//     const Belegkonto parking{u"Parkhaus"_s, cKonto::Belegart};
//     if (mayCreate({parking, …}, context, errors)) // before the transaction
//         require(parking, cKonto::Allgemein, u"Das Konto '%1' …"_s, context, created, errors);
#pragma once

#include "business/masterdata/konto.h"

struct Belegkonto {
    QString name;
    cKonto::Typ typ;
};

// Asks the user when the firm lacks more than ten.
bool mayCreate(const std::vector<Belegkonto> &named, const iQueryContext &context, ErrorList &errors);

// The note tells of an account that was created.
bool require(const Belegkonto &konto, int gruppe, const QString &note, const iQueryContext &context,
             QStringList &created, ErrorList &errors);
