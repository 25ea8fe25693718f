#include "business/trips/mitfahrer.h"

// The three texts of each passenger stand one behind the other with "\" between them; "-" is an empty one.

QString Column<QList<cMitfahrer>>::toText(const QList<cMitfahrer> &passengers)
{
    QStringList parts;
    for (const cMitfahrer &passenger : passengers) {
        for (const QString &part : {passenger.name, passenger.km, passenger.inland})
            parts << (part.isEmpty() ? u"-"_s : QString(part).replace(u'\\', u'/'));
    }
    return parts.join(u'\\');
}

QList<cMitfahrer> Column<QList<cMitfahrer>>::fromText(const QString &text)
{
    QList<cMitfahrer> passengers;
    const QStringList parts = text.split(u'\\');
    for (qsizetype i = 0; i + 2 < parts.size(); i += 3) {
        if (!parts[i].isEmpty() && !parts[i + 1].isEmpty() && !parts[i + 2].isEmpty())
            passengers << cMitfahrer{parts[i], parts[i + 1], parts[i + 2]};
    }
    return passengers;
}
