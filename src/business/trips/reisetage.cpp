#include "business/firm/currentfirm.h"
#include "business/masterdata/land.h"
#include "business/trips/reisesaetze.h"
#include "business/trips/tagesregeln.h"
#include "business/trips/triprules.h"

QStringList cTagespauschale::GetListLand(const iQueryContext &context, ErrorList &errors, const QString &ohne)
{
    const QString names = u"SELECT %1 FROM TAGESPAUSCHALE WHERE Firma_id = ?1 AND %1 NOT IN ('', ?2)"_s;
    const Rows rows = context.GetDB().select(
        names.arg(u"VLand"_s) + u" UNION "_s + names.arg(u"UELand"_s),
        {context.GetFirmaID(), ohne.isEmpty() ? iCurrentFirm(context).GetLand() : ohne});
    if (!rows.ok())
        context.GetDB().addError(errors);
    return rows.texts();
}

QString cTagespauschale::GetUELand(const iQueryContext &context, ErrorList &errors, RowId reise_id)
{
    std::vector<cTagespauschale> days;
    table().load(context.GetDB(), {context.GetFirmaID(), reise_id}, days, errors);
    const auto first = std::ranges::min_element(days, {}, &cTagespauschale::datum);
    return first == days.end() ? QString() : first->ueLand;
}

int cReise::GetAnzahlReiseNaechte() const
{
    return int(datumvon.date().daysTo(datumbis.date()));
}

QList<QDate> cReise::GetReiseTage() const
{
    QList<QDate> days;
    if (datumvon.isValid() && datumbis.isValid()) {
        for (QDate day = datumvon.date(); day <= datumbis.date(); day = day.addDays(1))
            days << day;
    }
    return days;
}

bool cReise::HasTagesangaben() const
{
    if (art == NurBelege)
        return true;
    const QList<QDate> days = GetReiseTage();
    return days.isEmpty() || std::ranges::is_permutation(tagespauschalen, days, {}, &cTagespauschale::datum);
}

QString cReise::TagespauschaleGetUELand(QDate day) const
{
    const auto found = std::ranges::find(tagespauschalen, day, &cTagespauschale::datum);
    return found == tagespauschalen.end() ? QString() : found->ueLand;
}

bool cReise::SachbezugExist() const
{
    return std::ranges::any_of(tagespauschalen, [](const cTagespauschale &day) {
        return !day.kuerzungPauschal && !day.verpflegung.isEmpty();
    });
}

// Whether they are benefits in kind may go by the traveller and by whether the day is long enough for an
// allowance.
static void countMeals(cReise &trip, const TripRules &rules, qsizetype index)
{
    cTagespauschale &day = trip.tagespauschalen[index];
    if (!day.verpflegung.isEmpty())
        day.kuerzungPauschal = dayRules(rules.land, trip, index).immerKuerzung.value_or(day.kuerzungPauschal);
}

static void countAbsence(cReise &trip, const Reisesaetze &rates, qsizetype index)
{
    if (!rates.regeln)
        return;
    trip.tagespauschalen[index].abwesenheit = rates.regeln->abwesenheit(trip, index, rates);
    countMeals(trip, *rates.regeln, index);
}

qint64 GetVerschiebung(const VonBis<QDate> &before, const VonBis<QDate> &now)
{
    const qint64 days = before.von.daysTo(now.von);
    const bool isAsLong = before.bis.daysTo(now.bis) == days;
    const bool isElsewhere = now.bis < before.von || before.bis < now.von;
    return isAsLong || isElsewhere ? days : 0;
}

// A day that the trip didn't have is like the one in its place. After the last day there is no night to pay
// for.
bool cReise::SetTagesangaben(bool ziellandChanged, ErrorList &errors)
{
    constexpr int tenYears = 3652;
    if (art != NurBelege && GetAnzahlReiseNaechte() > tenYears)
        return fail(errors,
                    u"Die Reise vom %1 bis %2 dauert länger als 10 Jahre: Bitte prüfen Sie Beginn und "
                    "Ende."_s.arg(mDateTime::MidDate(datumvon.date()), mDateTime::MidDate(datumbis.date())));
    const qsizetype before = errors.size();
    const auto rates = ofFirm<Reisesaetze>(CreateQuery(), errors);
    const QString destination =
        ziellandID == 0 ? QString() : cLand::GetNameViaLandID(CreateQuery(), errors, ziellandID);
    if (!rates || errors.size() > before)
        return false;
    const QString land = ziellandID == 0 ? rates->land : destination;

    std::vector<cTagespauschale> old = std::exchange(tagespauschalen, {});
    if (!old.empty())
        old.back().uePauschale = false; // that wasn't the user's choice, and now a night may follow
    QHash<QDate, size_t> places;
    for (size_t place = 0; place < old.size(); ++place)
        places.insert(old[place].datum, place);
    const QList<QDate> dates = art == NurBelege ? QList<QDate>() : GetReiseTage();
    QDate start; // before
    qint64 moved = 0;
    if (!old.empty() && !dates.empty()) {
        const auto [first, last] = std::ranges::minmax_element(old, {}, &cTagespauschale::datum);
        start = first->datum;
        moved = GetVerschiebung({start, last->datum}, {dates.front(), dates.back()});
    }
    QList<qsizetype> added;
    for (const QDate date : dates) {
        const size_t place = tagespauschalen.size();
        const auto same = places.constFind(date.addDays(-moved));
        const bool isNew = same == places.cend();
        cTagespauschale &day = tagespauschalen.emplace_back(isNew ? cTagespauschale() : old[*same]);
        if (place == 0 && day.datum > start)
            day.verpflegung.remove(u'F'); // the night before is gone
        day.datum = date;
        for (QDateTime *border : {&day.grenzeHin, &day.grenzeZurueck})
            *border = border->addDays(moved);
        if (isNew && place < old.size()) {
            day.vLand = old[place].vLand;
            day.ueLand = old[place].ueLand;
            day.kuerzungPauschal = old[place].kuerzungPauschal;
        }
        if (ziellandChanged || (isNew && place >= old.size()))
            day.vLand = day.ueLand = land;
        if (art == Inland) // it may have been abroad before
            day.vLand = day.ueLand = rates->land;
        if (isNew)
            added << qsizetype(place);
    }
    if (!tagespauschalen.empty())
        tagespauschalen.back().uePauschale = true;
    for (const qsizetype day : added)
        countAbsence(*this, *rates, day);
    return true;
}

Abwesenheiten cReise::GetAbwesenheiten(ErrorList &errors) const
{
    const auto rates = ofFirm<Reisesaetze>(CreateQuery(), errors);
    Abwesenheiten counted{.dauer = datumvon.secsTo(datumbis)};
    for (size_t day = 0; rates && rates->regeln && day < tagespauschalen.size(); ++day)
        counted.tage << rates->regeln->abwesenheit(*this, day, *rates);
    return counted;
}

bool cReise::SetAbwesenheit(ErrorList &errors, const Abwesenheiten &before)
{
    const auto rates = ofFirm<Reisesaetze>(CreateQuery(), errors);
    const Abwesenheiten now = GetAbwesenheiten(errors);
    const bool isAsLong = before.dauer == now.dauer && before.tage.size() == now.tage.size();
    for (qsizetype day = 0; day < now.tage.size(); ++day) {
        if (!isAsLong || before.tage[day] != now.tage[day])
            countAbsence(*this, *rates, day);
    }
    return rates != nullptr;
}

bool cReise::countAfter(ErrorList &errors, const std::function<void()> &change)
{
    const qsizetype known = errors.size();
    const Abwesenheiten before = GetAbwesenheiten(errors);
    if (errors.size() > known)
        return false;
    change();
    SetAbwesenheit(errors, before);
    return errors.size() == known;
}

bool cReise::UpdateBelegArt(ErrorList &errors)
{
    const auto rates = ofFirm<Reisesaetze>(CreateQuery(), errors);
    if (!rates)
        return false;
    const bool isEmployee = fahrerStatus == 0;
    const int wrong = isEmployee ? cKonto::Unternehmer : cKonto::Arbeitnehmer;
    const int right = isEmployee ? cKonto::Arbeitnehmer : cKonto::Unternehmer;
    for (const auto &receipt : belege) {
        if (rates->konten->GetGruppeViaName(receipt->belegtext) == wrong)
            receipt->belegtext.replace(cKonto::GruppeGetString(wrong, rates->belegarten),
                                       cKonto::GruppeGetString(right, rates->belegarten),
                                       Qt::CaseInsensitive);
    }
    for (size_t day = 0; rates->regeln && day < tagespauschalen.size(); ++day)
        countMeals(*this, *rates->regeln, day);
    return true;
}
