// The menus on the labels of an editor, by which each user decides for all records that he enters afterwards
// whether a field keeps its content for the next new one, and whether it can be edited at all.
//
//     FieldMenus felder{*this};                     // a member of the pane
//     …
//     felder.use(pList);                            // after SetPropertys()
//     felder.add(FLNotiz, {keeps(u"EFNotiz_Keep"_s), enables(u"EFNotiz_Enabled"_s, EFNotiz)});
//     felder.addGroup(FLStart, u"CBXStartAll_Keep"_s, {{u"Start-Plz"_s, u"CBXStartPlz_Keep"_s, FLStartPlz}, …});
//     felder.NewChange = [this] { updateState(); }; // which asks isSet()
//
// The label of a field that is kept is underlined.
#pragma once

#include "ui/container.h"
#include "ui/controls.h"

#include <deque>

struct FieldOption {
    QString key;
    QWidget *field = nullptr;           // with one, the option says whether it can be edited
    bool missing = false;               // what counts until the user decides
    std::function<bool()> offered = {}; // at present
    QString name = u"Feld"_s;           // in the menu
    QStringList items = {};             // instead: while it is set, and while it isn't
    std::function<void(bool set)> chosen = {};
};

inline FieldOption keeps(const QString &key)
{
    return {.key = key};
}
inline FieldOption enables(const QString &key, QWidget &field, bool missing = false)
{
    return {.key = key, .field = &field, .missing = missing};
}

class FieldMenus {
public:
    explicit FieldMenus(cContainerControl &pane) : m_pane(pane) {}
    void use(const std::shared_ptr<cPropertyList> &settings) { m_settings = settings; }

    struct Part {
        QString name, key;
        bLabel &label; // its own, without a menu
    };
    void add(bLabel &label, const QList<FieldOption> &options);
    // Several fields that can be kept one by one or all at once.
    void addGroup(bLabel &label, const QString &allKey, const QList<Part> &parts);

    bool isSet(const QString &key) const; // also one that no label offers
    void set(const QString &key, bool value);

    void showKept();         // underlines the labels; call it when the settings may have changed elsewhere
    Event<void()> NewChange; // by one of the menus

private:
    struct Entry {
        bLabel *label;
        QList<FieldOption> options;
        QString allKey;
        QList<bLabel *> partLabels; // of the first options
    };
    void fill(QMenu &menu, const Entry &entry);
    void choose(const Entry &entry, const FieldOption &option);
    void enterOrLeave(QWidget &field, bool enter);
    void addEntry(Entry entry);

    cContainerControl &m_pane;
    std::shared_ptr<cPropertyList> m_settings;
    std::deque<Entry> m_entries;
};
