#include "views/journeys/fahrtenhistorie.h"

#include "business/vehicles/fahrer.h"
#include "core/joinparts.h"

cFahrtenHistorie::cFahrtenHistorie(const iQueryContext &context)
    : DetailViews(u"cFahrtenHistorie"_s),
      Belegliste(context)
{
    add({u"0"_s, u"Details"_s, Info, [this] { Info.show(m_fahrt ? m_fahrt->GetDetailInfo() : Details()); }});
    add({u"1"_s, u"Belege"_s, Belegliste, [this] {
             const bool hasReceipts = m_fahrt && m_fahrt->status != cFahrt::Protokoll;
             Belegliste.show(cBeleg::FAHRT, hasReceipts ? m_fahrt->GetRowID() : 0);
         }});
    Belegliste.LBBelege.PrefLoad(settings(), u"_Beleg"_s);
    addButton(PBNeueReise);
    restore();
}

void cFahrtenHistorie::UpdateView(std::shared_ptr<const cFahrt> journey)
{
    m_fahrt = std::move(journey);
    show(title(), m_fahrt ? m_fahrt->GetRowID() : 0);
}

// "Eva Rot, Messe nach Bern"
QString cFahrtenHistorie::title() const
{
    if (!m_fahrt)
        return {};
    const auto driver = m_fahrt->fahrer.find(m_fahrt->CreateQuery());
    const QString ort = m_fahrt->strecke.ziel.ort;
    const QString way =
        joinParts({m_fahrt->grundderfahrt, ort.isEmpty() ? QString() : u"nach "_s + ort}, u" "_s);
    return joinParts({driver ? driver->GetFahrerName(cFahrer::VornameName) : QString(), way});
}
