/*
 * Describes the filter of the outbox and keeps its period up to date. reset() sets a free period
 * up to today, and followToday() moves its end along with the date; both use notAfterWaiting() to
 * push the begin back to the oldest waiting mail.
 */
#include "views/mail/filtermail.h"

#include "business/mail/mail.h"

cFilterMail::cFilterMail(const iQueryContext &context)
    : cFilter(
          context,
          {{u"FILTER_ZEITRAUM_1"_s, u"Zeitraum"_s, Always, editPeriod()},
           {u"MAIL_CREATOR"_s, u"Anzeige"_s, Always,
            editSwitches({{u"creator"_s, u"Nur meine E-Mails"_s, true}})}},
          {{u"MAIL_BODY"_s, u"E-Mail Text"_s, u"body"_s, OnRequest, u"E-Mail Text"_s},
           {u"MAIL_RECIPIENT"_s, u"Empfänger"_s, u"recipient"_s, OnRequest, u"Empfänger"_s},
           {u"MAIL_CC_RECIPIENT"_s, u"CC Empfänger"_s, u"ccRecipient"_s, OnRequest, u"CC Empfänger"_s},
           {u"MAIL_BCC_RECIPIENT"_s, u"BCC Empfänger"_s, u"bccRecipient"_s, OnRequest, u"BCC Empfänger"_s},
           {u"MAIL_SUBJECT"_s, u"Betreff"_s, u"subject"_s, OnRequest, u"Betreff"_s},
           {u"MAIL_FROM_ADDRESS"_s, u"Absender"_s, u"fromAddress"_s, OnRequest, u"Absender"_s},
           {u"MAIL_ERRORCODE"_s, u"Fehlercode"_s, u"errorCode"_s, OnRequest, u"Fehlercode"_s},
           {u"MAIL_SIGNATUR"_s, u"Signatur"_s, u"signature"_s, OnRequest, u"Signatur"_s}})
{
    ResetFilter();
}

// What still waits is seen however old it is.
QDate cFilterMail::notAfterWaiting(QDate begin) const
{
    const QDate waiting = cMail::waitingSince(CreateQueryContext());
    // With a begin of 1 January and a mail waiting since 12 November before, the result is 12
    // November. An invalid date sorts before every valid one, so std::min alone would choose it.
    return waiting.isValid() ? std::min(begin, waiting) : begin;
}

void cFilterMail::reset()
{
    const QDate today = mDateTime::GetCurrentDate();
    SetPeriod(Period::of({notAfterWaiting({today.year(), 1, 1}), today}));
}

void cFilterMail::followToday()
{
    const QDate before = std::exchange(m_today, mDateTime::GetCurrentDate());
    Period period = GetPeriod();
    // On the first call any free period passes. Later only one that still ends on the day of the
    // last call does: an end of 3 May moves to 4 May overnight, but an entered 30 April stays.
    if (period.art != Period::FREIE_EINGABE || (before.isValid() && period.frei.bis != before))
        return;
    period.frei.bis = m_today;
    // Only the first call moves the begin, so one that the user enters afterwards is kept.
    if (!before.isValid())
        period.frei.von = notAfterWaiting(period.frei.von);
    SetPeriod(period);
}

Dictionary cFilterMail::current() const
{
    Dictionary values = cFilter::current();
    // The switch itself says only yes or no; the query needs to know which user is meant.
    if (flag(u"creator"_s))
        values.set(u"benutzer"_s, CreateQueryContext().GetUserID());
    return values;
}

QString cFilterMail::GetFilterText() const
{
    const QStringList parts{cFilter::GetFilterText(), flag(u"creator"_s) ? u"Nur meine E-Mails anzeigen"_s
                                                                         : u"Alle E-Mails anzeigen"_s};
    return (parts + enteredTexts()).join(u" / "_s);
}
