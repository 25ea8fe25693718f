// Forms of users include delivered ones by name, as "Zeile". They stay as they are when an update brings
// others or drops them: of what becomes different a copy is kept under a new name, which they include from
// then on.
#pragma once

#include "business/masterdata/formularnt.h"

#include <QRegularExpression>
#include <map>

const QRegularExpression &includedPart(); // finds each "#include" of a script, and captures the name

class KeptParts {
public:
    // The delivered forms as they are, whole, by name, and which of them will change or go.
    KeptParts(const std::map<QString, cFormularNT> &delivered, const QStringList &changed)
        : m_delivered(delivered),
          m_changed(changed)
    {
    }

    bool keepForUsers(ErrorList &errors); // within the transaction of the update

private:
    QString withKeptParts(const QString &script, ErrorList &errors);
    QString keptName(const QString &part, ErrorList &errors);

    const std::map<QString, cFormularNT> &m_delivered;
    const QStringList m_changed;
    QHash<QString, QString> m_names; // of the copies; a part that stays has its own
};
