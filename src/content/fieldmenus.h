// The menus on the labels of an editor, by which each user decides for all records that he enters afterwards
// whether a field keeps its content for the next new one, and whether it can be edited at all.
//
//     FieldMenus felder{*this};                     // a member of the pane
//     …
//     felder.use(pList);                            // after SetPropertys()
//     felder.add({FLNotiz, u"EFNotiz"_s, Caption::Keeps | Caption::Switches}, EFNotiz);
//     felder.add(FLUELand, {night});                // whose state the pane decides itself
//     felder.addGroup(FLStart, u"CBXStartAll_Keep"_s,
//                     {{u"Start-Plz"_s, u"CBXStartPlz_Keep"_s, FLStartPlz}, …});
//     felder.NewChange = [this] { updateState(); }; // which calls restore()
//
// The label of a field that is kept is underlined. A click into a field that is switched off switches it on,
// unless that protects what is in it.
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
    QWidget *instead = nullptr; // a field that is off while it is set
    bool byClick = true;        // into the field that is off
};

inline FieldOption keeps(const QString &key)
{
    return {.key = key};
}
inline FieldOption enables(const QString &key, QWidget &field, bool missing = false)
{
    return {.key = key, .field = &field, .missing = missing};
}
inline FieldOption protects(const QString &key, QWidget &field)
{
    return {.key = key, .field = &field, .byClick = false};
}

// The caption of one field, whose menu offers no more than this.
struct Caption {
    enum Offers { Keeps = 1, Switches = 2, SwitchedOn = 6 }; // on until the user decides otherwise

    bLabel &label;
    QString name; // of the field, in the keys
    int offers;
    std::function<bool()> offered = {}; // to switch it, at present; else the field is off

    QString keepKey() const { return name + u"_Keep"_s; }
    QString enabledKey() const { return name + u"_Enabled"_s; }
};

class FieldMenus : QObject {
public:
    explicit FieldMenus(cContainerControl &pane) : m_pane(pane) {}
    void use(const std::shared_ptr<cPropertyList> &settings) { m_settings = settings; }

    struct Part {
        QString name, key;
        bLabel &label; // its own, without a menu
    };
    void add(bLabel &label, const QList<FieldOption> &options);
    void add(const Caption &caption, QWidget &field);
    // Several fields that can be kept one by one or all at once.
    void addGroup(bLabel &label, const QString &allKey, const std::vector<Part> &parts);

    bool isSet(const QString &key) const; // also one that no label offers
    void set(const QString &key, bool value);

    // Underlines the labels and switches the fields, as the user wants them and as they are offered now.
    void restore();
    Event<void()> NewChange; // by one of the menus

private:
    struct Entry {
        bLabel *label;
        QList<FieldOption> options;
        QString allKey = {};
        QList<bLabel *> partLabels = {}; // of the first options
        QWidget *switched = nullptr;     // by the menu alone; the last option
    };
    bool eventFilter(QObject *field, QEvent *event) override;
    bool isWokenBy(const QWidget &field, const Entry &entry, const FieldOption &option) const;
    void fill(QMenu &menu, const Entry &entry);
    void choose(const Entry &entry, const FieldOption &option);
    void enterOrLeave(QWidget &field, bool enter);
    void addEntry(const Entry &entry);

    cContainerControl &m_pane;
    std::shared_ptr<cPropertyList> m_settings;
    std::deque<Entry> m_entries;
};
