// The rows of a list as the toolkit wants them: for its selection, editors, keyboard search and screen
// readers.
#pragma once

#include "ui/listbox.h"

#include <QAbstractTableModel>

class RowModel : public QAbstractTableModel {
public:
    explicit RowModel(bListbox &list) : m_list(list) {}

    int rowCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : m_rows; }
    int columnCount(const QModelIndex &parent = {}) const override
    {
        return parent.isValid() ? 0 : m_columns;
    }

    int column(int shown) const { return m_list.m_columns.shown()[shown]; }
    QModelIndex at(int row, int column) const
    {
        return index(row, m_list.m_columns.GetShowColumnIdx(column));
    }

    QVariant data(const QModelIndex &index, int role) const override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;
    Qt::ItemFlags flags(const QModelIndex &index) const override;
    QModelIndexList match(const QModelIndex &start, int role, const QVariant &value, int hits,
                          Qt::MatchFlags flags) const override; // the letters that the user types

    void reset();
    void resize(int after); // rows came or went behind this one

private:
    bListbox &m_list;
    int m_rows = 0;
    int m_columns = 0;
};
