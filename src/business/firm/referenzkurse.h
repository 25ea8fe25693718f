// The euro reference rates that the European Central Bank publishes for every working day.
#pragma once

#include "core/errors.h"

#include <QDate>
#include <QHash>
#include <QUrl>
#include <optional>

struct Referenzkurse {
    QDate datum;
    QHash<QString, double> kurse; // units for one euro

    // Units of the currency for one unit of the standard currency.
    std::optional<double> between(const QString &standardCode, const QString &isoCode) const;
};

namespace mReferenzkurse {

// Of the document with the rates of all days, or with the latest ones.
QUrl Address(bool allDays);
std::optional<QByteArray> Load(bool allDays, ErrorList &errors);

std::optional<Referenzkurse> Latest(ErrorList &errors);

// The rates of the day or the last ones before it; the latest without a day. None are not a failure.
std::optional<Referenzkurse> Read(const QByteArray &document, QDate day, ErrorList &errors);

} // namespace mReferenzkurse
