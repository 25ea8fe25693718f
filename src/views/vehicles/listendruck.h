// Prints the records that a page lists, in their order.
#pragma once

#include "forms/printdialog.h"
#include "ui/listrows.h"

template <class T, class Row>
void printList(const iQueryContext &context, const QString &name, const FormFields<T> &fields,
               const TableRows<Row> &rows, cFormularNT::Gruppe forms)
{
    const QString title = name + u" drucken"_s;
    cFormData data(context, cQJMetaData(name, title, name));
    const auto record = [&](int row) -> const T & { return rows.at(row); };
    data.SetTableData(name, fields, std::views::iota(0, rows.size()) | std::views::transform(record));
    mPrint::ShowPrintDialog_SingleData(context, title, data, forms);
}
