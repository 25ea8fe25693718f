#include "core/transferrecords.h"

#include <QUuid>

QString newTransferId()
{
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

cFirmenListe cFirmenListe::Clone() const
{
    cFirmenListe copy;
    copy.rowid = rowid;
    copy.name = name;
    copy.kontenplanID = kontenplanID;
    return copy;
}

const Properties &cFirmenListe::properties() const
{
    using F = cFirmenListe;
    static const Properties all{property<&F::rowid>("rowid"), property<&F::name>("name"),
                                property<&F::kontenplanID>("kontenplanID"), property<&F::geArt>("geArt"),
                                property<&F::glaeubigerID>("glaeubigerID")};
    return all;
}

cTransferBuchung cTransferBuchung::Clone() const
{
    cTransferBuchung copy = *this;
    copy.status.clear();
    return copy;
}

const Properties &cTransferBuchung::properties() const
{
    using B = cTransferBuchung;
    static const Properties all{
        property<&B::belegNr>("belegNr"),
        property<&B::bemerkung>("bemerkung"),
        property<&B::benutzer>("benutzer"),
        property<&B::betragFW>("betragFW"),
        property<&B::buchungstext>("buchungstext"),
        property<&B::datum>("datum"),
        property<&B::firmaName>("firmaName"),
        property<&B::gruppe>("gruppe"),
        property<&B::gruppeNr>("gruppeNr"),
        property<&B::kennwort>("kennwort"),
        property<&B::kontoHaben>("kontoHaben"),
        property<&B::kontoSoll>("kontoSoll"),
        property<&B::kostenstelle1>("kostenstelle1"),
        property<&B::kostenstelle2>("kostenstelle2"),
        property<&B::kurs>("kurs"),
        property<&B::referenz>("referenz"),
        property<&B::reiseNr>("reiseNr"),
        property<&B::rowid>("rowid"),
        property<&B::status>("status"),
        property<&B::steuersatz>("steuersatz"),
        property<&B::uuid>("uuid"),
        property<&B::version>("version"),
        property<&B::waehrungFW>("waehrungFW"),
        property<&B::year>("year"),
    };
    return all;
}

const Properties &cTransferLog::properties() const
{
    using L = cTransferLog;
    static const Properties all{property<&L::msgText>("msgText"), property<&L::status>("status"),
                                property<&L::uuid>("uuid"), property<&L::version>("version")};
    return all;
}

static QVariant firmsOf(const iQJTransferJSON &answer)
{
    TransferObjects firms;
    for (const cFirmenListe &firm : static_cast<const cTransferFirma &>(answer).firma)
        firms << std::make_shared<cFirmenListe>(firm);
    return QVariant::fromValue(firms);
}

static void setFirms(iQJTransferJSON &answer, const QVariant &firms)
{
    QList<cFirmenListe> &list = static_cast<cTransferFirma &>(answer).firma;
    list.clear();
    for (const TransferObject &firm : firms.value<TransferObjects>())
        list << static_cast<const cFirmenListe &>(*firm);
}

const Properties &cTransferFirma::properties() const
{
    using F = cTransferFirma;
    static const Properties all{
        {"firma", firmsOf, setFirms}, property<&F::uuid>("uuid"), property<&F::version>("version")};
    return all;
}

QList<cFirmenListe> cTransferFirma::CreateJSONArray(const QVariantList &json)
{
    QList<cFirmenListe> firms;
    for (const QVariant &item : json) {
        if (cFirmenListe firm; firm.LoadFromJSON(item.value<Dictionary>()))
            firms << firm;
    }
    return firms;
}
