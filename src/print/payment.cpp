#include "print/payment.h"

#include "core/numbers.h"
#include "core/text.h"

#include <QRegularExpression>

// Each line of the code is a field, so a line end within one would shift those that follow.
static QString inOneLine(QString text)
{
    static const QRegularExpression lineEnd(u"\r\n?|\n"_s);
    return text.replace(lineEnd, u" "_s);
}

static QString withoutBlanks(QString text)
{
    return text.removeIf([](QChar c) { return c.isSpace(); });
}

QString cQJBezahlCode::CreateGiroCode(const QString &empfaenger, const QString &iban, const QString &bic,
                                      double betrag, const QString &referenz, QString verwendungszweck,
                                      QString hinweis, const QString &zweckcode, QString *reason)
{
    verwendungszweck = inOneLine(verwendungszweck);
    hinweis = inOneLine(hinweis).trimmed();
    const double amount = roundHalfUp(betrag, 2);
    QString fault;
    if (!(amount >= 0.01 && amount <= 999999999.99))
        fault = u"Der Betrag ist nicht zwischen 0,01 und 999.999.999,99."_s;
    else if (referenz.isEmpty() && verwendungszweck.isEmpty())
        fault = u"Referenz und Verwendungszweck fehlen."_s;

    const struct {
        QString name, text;
        int maximum;
        bool isNeeded = false;
    } fields[] = {
        {u"BIC"_s, withoutBlanks(bic), 11, true},
        {u"Empfänger"_s, empfaenger, 70, true},
        {u"IBAN"_s, withoutBlanks(iban), 34, true},
        {u"Betrag"_s, u"EUR"_s + QString::number(amount, 'f', 2), 15},
        {u"Zweckcode"_s, zweckcode, 4},
        {u"Referenz"_s, referenz, 35},
        {u"Verwendungszweck"_s, verwendungszweck, 140},
        {u"Hinweis"_s, hinweis, 70},
    };
    QStringList lines{u"BCD"_s, u"001"_s, u"1"_s, u"SCT"_s};
    for (const auto &[name, text, maximum, isNeeded] : fields) {
        if (!fault.isEmpty())
            break;
        if (isNeeded && text.isEmpty())
            fault = u"%1 fehlt."_s.arg(name);
        else if (characterCount(text) > maximum)
            fault = u"%1 hat mehr als %2 Zeichen."_s.arg(name).arg(maximum);
        else if (std::ranges::any_of(text, [](QChar c) { return c.category() == QChar::Other_Control; }))
            fault = u"%1 enthält ein Steuerzeichen."_s.arg(name);
        lines << text;
    }
    if (reason)
        *reason = fault;
    return fault.isEmpty() ? lines.join(u'\n') : QString();
}
