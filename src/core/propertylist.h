// A named list of settings: texts, Booleans, numbers, days, colours and lists of texts by key.
#pragma once

#include "core/dictionary.h"
#include "core/value.h"

#include <QColor>

// A value as the table of settings holds it. Without a type it can't be stored there.
struct TypedText {
    QString type;
    QString text;
};
TypedText toTypedText(const QVariant &value);
QVariant fromTypedText(const TypedText &typed);

class cPropertyList {
public:
    explicit cPropertyList(const QString &name = {}, bool globalScope = false)
        : name(name),
          globalScope(globalScope)
    {
    }

    QString name;
    bool globalScope; // of the whole database, else of one user
    Dictionary propertys;

    bool GetBoolean(const QString &key, bool missing = false) const;
    int GetInteger(const QString &key, int missing = 0) const;
    double GetDouble(const QString &key, double missing = 0) const;
    QString GetString(const QString &key, const QString &missing = {}) const;
    QDate GetDate(const QString &key, QDate missing = {}) const;
    QColor GetColor(const QString &key, const QColor &missing = Qt::black) const;
    QVariant Value(const QString &key) const { return propertys.value(key); }

    void SetBoolean(const QString &key, bool value) { propertys.set(key, value); }
    void SetInteger(const QString &key, int value) { propertys.set(key, value); }
    void SetDouble(const QString &key, double value) { propertys.set(key, value); }
    void SetString(const QString &key, const QString &value) { propertys.set(key, value); }
    void SetDate(const QString &key, QDate value) { propertys.set(key, value); }
    void SetColor(const QString &key, const QColor &value) { propertys.set(key, value); }
    void SetVariant(const QString &key, const QVariant &value) { propertys.set(key, value); }

    bool HasKey(const QString &key) const { return propertys.has(key); }
    void Clear(const QString &key) { propertys.remove(key); }
    void ClearAll() { propertys.clear(); }

    cPropertyList Clone() const; // under the name with "_" before it, for one user
    QString toString() const;
    QString CreateDataHash() const; // equal for equal contents

    // Every value is a text after LoadXML, which the typed reading understands.
    QString SaveXML() const;
    bool LoadXML(QStringView xml); // false, and unchanged, unless it is an XML document

    Dictionary CreateJSONItem(); // with the list's name, which becomes an entry of it
    void LoadJSONItem(const Dictionary &item);
};
