#include "content/vonbisfelder.h"

#include "core/datetime.h"
#include "ui/dialogparams.h"
#include "ui/typedday.h"

#include <QScopedValueRollback>

cVonBisFelder::cVonBisFelder(cDatumKalender &vonTag, cTextFieldTime &vonZeit, cDatumKalender &bisTag,
                             cTextFieldTime &bisZeit, Entbehrlich entbehrlich)
    : m_vonTag(vonTag),
      m_bisTag(bisTag),
      m_vonZeit(vonZeit),
      m_bisZeit(bisZeit),
      m_entbehrlich(entbehrlich)
{
    // Only the second event tells of an emptied field.
    const auto connectDay = [this](cDatumKalender &field, Feld entered) {
        field.NewDateChange = field.EFDatum.NewLostFocus = [=, this] { dayEntered(entered); };
    };
    connectDay(vonTag, Von);
    connectDay(bisTag, Bis);
    const auto connectTime = [this](cTextFieldTime &field, Feld entered) {
        field.NewDateChange = field.NewLostFocus = [=, this] { timeEntered(entered); };
    };
    connectTime(vonZeit, Von);
    connectTime(bisZeit, Bis);
    // Who types the end that is there already has entered it, too.
    QObject::connect(&bisTag.EFDatum, &QLineEdit::textEdited, &bisTag,
                     [this] { m_eingegebeneTage.bis = m_tage.bis; });
}

void cVonBisFelder::show(const VonBis<QDateTime> &record, int editMode)
{
    m_isStored = editMode == cDialogParams::Edit;
    m_tage = m_eingegebeneTage = {record.von.date(), record.bis.date()};
    m_naechte = std::max<qint64>(0, m_tage.von.daysTo(m_tage.bis));
    if (editMode == cDialogParams::Duplicate || (!m_isStored && m_tage.von == m_tage.bis))
        m_eingegebeneTage.bis = {};
    m_vonTag.EFDatum.first = m_isStored ? nullptr : nearToday; // a proposed one says nothing about the year
    setZeiten({record.von.time(), record.bis.time()});
}

// An end at the start, as a new record has it, is none that could come back.
void cVonBisFelder::setZeiten(const VonBis<QTime> &zeiten)
{
    m_zeiten = m_eingegebeneZeiten = zeiten;
    if (zeiten.von == zeiten.bis)
        m_eingegebeneZeiten.bis = {};
    showFields();
}

void cVonBisFelder::showFields()
{
    const QScopedValueRollback showing(m_isShowing, true);
    m_vonTag.EFDatum.SetDate(m_tage.von);
    m_bisTag.EFDatum.SetDate(m_tage.bis);
    m_vonZeit.SetTime(m_zeiten.von);
    m_bisZeit.SetTime(m_zeiten.bis);
}

QDateTime cVonBisFelder::momentOf(const cDatumKalender &day, const cTextFieldTime &time)
{
    const QDate date = day.EFDatum.GetDate();
    const QTime at = time.GetTime();
    return date.isValid() ? mDateTime::moment(date, at.isValid() ? at : QTime(0, 0)) : QDateTime();
}

void cVonBisFelder::dayEntered(Feld entered)
{
    const VonBis<QDate> days{m_vonTag.EFDatum.GetDate(), m_bisTag.EFDatum.GetDate()};
    if (m_isShowing || days == m_tage)
        return;
    m_tage = days;
    const bool isStart = entered == Von;
    QDate &here = isStart ? m_tage.von : m_tage.bis, &there = isStart ? m_tage.bis : m_tage.von;
    if (!here.isValid() && m_entbehrlich != Tage)
        here = there;
    (isStart ? m_eingegebeneTage.von : m_eingegebeneTage.bis) = here;

    const auto &[von, bis] = m_eingegebeneTage;
    if (von.isValid() && von <= bis)
        m_tage = m_eingegebeneTage;
    else if (isStart && here.isValid() && (m_isStored || !bis.isValid()))
        there = here.addDays(m_naechte);
    else if (here.isValid() && (!there.isValid() || m_tage.bis < m_tage.von))
        there = here;
    if (!isStart)
        m_naechte = m_tage.von.daysTo(m_tage.bis);
    if (fitZeiten())
        m_zeiten = m_eingegebeneZeiten;
    showFields();
    NewTage();
}

bool cVonBisFelder::fitZeiten() const
{
    const auto &[von, bis] = m_eingegebeneZeiten;
    return von.isValid() && bis.isValid() && (von < bis || m_tage.von != m_tage.bis);
}

void cVonBisFelder::timeEntered(Feld entered)
{
    const VonBis<QTime> times{m_vonZeit.GetTime(), m_bisZeit.GetTime()};
    if (m_isShowing || times == m_zeiten)
        return;
    m_zeiten = times;
    const bool isStart = entered == Von;
    QTime &here = isStart ? m_zeiten.von : m_zeiten.bis, &there = isStart ? m_zeiten.bis : m_zeiten.von;
    if (!here.isValid()) {
        if (m_entbehrlich == Uhrzeiten)
            there = {};
        else
            here = QTime(0, 0);
        return setZeiten(m_zeiten);
    }
    (isStart ? m_eingegebeneZeiten.von : m_eingegebeneZeiten.bis) = here;
    if (fitZeiten())
        m_zeiten = m_eingegebeneZeiten;
    else if (!there.isValid())
        there = QTime(0, 0);
    else if (m_tage.von == m_tage.bis && m_zeiten.bis < m_zeiten.von)
        there = here;
    showFields();
    NewZeiten();
}

QString cVonBisFelder::hinweis() const
{
    QStringList remarks;
    const auto add = [&](const QString &what, const auto &entered, const auto &shown, auto text) {
        if (entered.isValid() && entered != shown)
            remarks << u"%1 wurde mitgeändert: %2 statt %3."_s.arg(what, text(shown), text(entered));
    };
    const QString start = u"Der Beginn"_s, end = u"Das Ende"_s;
    add(start, m_eingegebeneTage.von, m_tage.von, mDateTime::MidDate);
    if (!m_isStored) // else all of it has moved
        add(end, m_eingegebeneTage.bis, m_tage.bis, mDateTime::MidDate);
    add(start, m_eingegebeneZeiten.von, m_zeiten.von, mDateTime::TimeText);
    add(end, m_eingegebeneZeiten.bis, m_zeiten.bis, mDateTime::TimeText);
    return remarks.join(u'\n');
}
