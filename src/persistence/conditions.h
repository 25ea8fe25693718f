// How the values of a filter narrow a list. A kind of record has one table of it, for its page, its pickers
// and whoever else looks for such records:
//
//     const Conditions &cReise::conditions()
//     {
//         static const Conditions table{withinPeriod(u"DatumVon"_s),
//                                       oneOf(u"statusExport"_s, {u"Status = 0"_s, u"Status = 1"_s}),
//                                       contains(u"grund"_s, {u"GrundDerReise"_s})};
//         return table;
//     }
//     list<cReise>(context, errors, matching(cReise::conditions(), {{u"grund"_s, u"Messe"_s}}))
//
// What is empty or missing lets everything through.
#pragma once

#include "core/dictionary.h"
#include "persistence/lookup.h"

using Condition = std::function<void(Selection &selection, const Dictionary &values)>;
using Conditions = std::vector<Condition>;

Selection matching(const Conditions &conditions, const Dictionary &values, const QString &order = {});

Condition equals(const QString &value, const QString &column);
Condition oneOf(const QString &value, const QStringList &conditions); // by its number, from 1; a switch is 1
// A text, anywhere in one of the columns. Other columns can be those in which a number is looked for.
Condition contains(const QString &value, const QStringList &columns, const QStringList &ofNumbers = {});
Condition withinPeriod(const QString &column); // the first one of the filter
