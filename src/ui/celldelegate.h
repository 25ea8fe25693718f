// The field in which a cell of a list is edited, and the keys that lead from cell to cell.
#pragma once

#include "ui/listbox.h"

#include <QStyledItemDelegate>

class CellDelegate : public QStyledItemDelegate {
public:
    explicit CellDelegate(bListbox &list) : m_list(list) {}

    QWidget *createEditor(QWidget *parent, const QStyleOptionViewItem &option,
                          const QModelIndex &index) const override;
    void updateEditorGeometry(QWidget *editor, const QStyleOptionViewItem &option,
                              const QModelIndex &index) const override;
    void setEditorData(QWidget *editor, const QModelIndex &index) const override;
    void setModelData(QWidget *editor, QAbstractItemModel *model, const QModelIndex &index) const override;

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    struct Field;

    bListbox &m_list;
};
