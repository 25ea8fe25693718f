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

QString cQJBezahlCode::CreateGiroCode(const QString &empfaenger, const QString &iban, const QString &bic,
                                      double betrag, const QString &referenz, QString verwendungszweck,
                                      QString hinweis, const QString &zweckcode)
{
    verwendungszweck = inOneLine(verwendungszweck);
    hinweis = inOneLine(hinweis).trimmed();
    const double amount = roundHalfUp(betrag, 2);
    if (!(amount >= 0.01 && amount <= 999999999.99) || (referenz.isEmpty() && verwendungszweck.isEmpty()))
        return {};

    const struct {
        QString text;
        int maximum;
        bool isNeeded = false;
    } fields[] = {
        {bic, 11, true},         {empfaenger, 70, true},
        {iban, 34, true},        {u"EUR"_s + QString::number(amount, 'f', 2), 15},
        {zweckcode, 4},          {referenz, 35},
        {verwendungszweck, 140}, {hinweis, 70},
    };
    QStringList lines{u"BCD"_s, u"001"_s, u"1"_s, u"SCT"_s};
    for (const auto &[text, maximum, isNeeded] : fields) {
        if ((isNeeded && text.isEmpty()) || characterCount(text) > maximum ||
            std::ranges::any_of(text, [](QChar c) { return c.category() == QChar::Other_Control; }))
            return {};
        lines << text;
    }
    return lines.join(u'\n');
}
