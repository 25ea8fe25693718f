#include "print/payment.h"

#include <gtest/gtest.h>

namespace {

struct Transfer {
    QString empfaenger = u"Muster & Söhne"_s, iban = u"DE75512108001245126199"_s, bic = u"SOGEDEFFXXX"_s;
    double betrag = 12.5;
    QString referenz = {}, verwendungszweck = u"Reise 17"_s, hinweis = {}, zweckcode = {};

    QString code() const
    {
        QString reason;
        const QString text = cQJBezahlCode::CreateGiroCode(empfaenger, iban, bic, betrag, referenz,
                                                           verwendungszweck, hinweis, zweckcode, &reason);
        EXPECT_NE(text.isEmpty(), reason.isEmpty());
        return text;
    }
};

} // namespace

TEST(Payment, HasOneLineForEachField)
{
    EXPECT_EQ(Transfer{}.code(), u"BCD\n001\n1\nSCT\nSOGEDEFFXXX\nMuster & Söhne\nDE75512108001245126199\n"
                                 u"EUR12.50\n\n\nReise 17\n"_s);
    const Transfer grouped{.iban = u"DE75 5121 0800 1245 1261 99"_s, .bic = u"SOGE DE FF XXX"_s};
    EXPECT_EQ(grouped.code(), Transfer{}.code());
    const Transfer full{.referenz = u"RF18539007547034"_s,
                        .verwendungszweck = u"Reise 17\r\nHotel\rZug\n"_s,
                        .hinweis = u" Danke\n"_s,
                        .zweckcode = u"TRAD"_s};
    EXPECT_EQ(full.code().section(u'\n', 7),
              u"EUR12.50\nTRAD\nRF18539007547034\nReise 17 Hotel Zug \nDanke"_s);
}

TEST(Payment, RefusesWhatNoBankTakes)
{
    const Transfer accepted[] = {
        {.betrag = 0.01},
        {.betrag = 999999999.99},
        {.empfaenger = QString(70, u'a')},
        {.iban = QString(34, u'1')},
        {.referenz = u"RF18"_s, .verwendungszweck = {}},
        {.hinweis = u' ' + QString(70, u'a') + u' '},
    };
    for (const Transfer &transfer : accepted)
        EXPECT_EQ(transfer.code().count(u'\n'), 11);

    const Transfer refused[] = {
        {.betrag = 0.004},
        {.betrag = 1e9},
        {.betrag = qQNaN()},
        {.empfaenger = {}},
        {.empfaenger = QString(71, u'a')},
        {.empfaenger = u"Muster\nDE00"_s}, // would take the place of the IBAN
        {.iban = {}},
        {.iban = QString(35, u'1')},
        {.bic = {}},
        {.bic = QString(12, u'A')},
        {.verwendungszweck = {}},
        {.verwendungszweck = QString(141, u'a')},
        {.verwendungszweck = u"a\tb"_s},
        {.referenz = QString(36, u'1')},
        {.hinweis = QString(71, u'a')},
        {.zweckcode = u"TRADE"_s},
    };
    for (const Transfer &transfer : refused)
        EXPECT_EQ(transfer.code(), QString());
}
