#include "views/trips/fahrtspalten.h"

#include "content/listcells.h"

std::vector<ListColumn<cFahrt>> fahrtspalten()
{
    using F = cFahrt;
    constexpr Align right = Align::Right;
    const auto number = [](auto value) {
        return [=](const F &f) {
            const int shown = std::invoke(value, f);
            return Cell(QString::number(shown), shown);
        };
    };
    const auto moment = [](QDateTime F::*member) {
        return [=](const F &f) { return zeitpunktCell(f.*member, f.HasUhrzeiten()); };
    };
    const auto address = [](cAdresse Strecke::*end, QString cAdresse::*part) {
        return [=](const F &f) { return Cell(f.strecke.*end.*part); };
    };
    constexpr auto start = &Strecke::start, ziel = &Strecke::ziel;
    return {
        {u"Art"_s, 32,
         [](const F &f) { return Cell(F::GetIconFahrtArt(f.art), F::FahrtArtGetString(f.art)); }},
        {u"FahrtID"_s, 60, number(&F::fahrt_id), {}, right},
        {u"Fahrer/-in (Name)"_s, 140, &F::fahrerName},
        {u"Fahrtbeginn"_s, 120, moment(&F::datumvon)},
        {u"Fahrtende"_s, 120, moment(&F::datumbis)},
        {u"Km Stand Abfahrt"_s, 120, number(&F::kmstandabfahrt), {}, right, true},
        {u"Km Stand Ankunft"_s, 120, number(&F::kmstandankunft), {}, right, true},
        {u"Kilometer"_s, 80, number(&F::GetKmGefahren), {}, right},
        {u"Abfahrt PLZ"_s, 80, address(start, &cAdresse::plz), {}, {}, true},
        {u"Abfahrt Ort"_s, 100, address(start, &cAdresse::ort)},
        {u"Abfahrt Strasse"_s, 100, address(start, &cAdresse::strasse), {}, {}, true},
        {u"Ziel Plz"_s, 80, address(ziel, &cAdresse::plz), {}, {}, true},
        {u"Ziel Ort"_s, 100, address(ziel, &cAdresse::ort)},
        {u"Ziel Strasse"_s, 100, address(ziel, &cAdresse::strasse), {}, {}, true},
        {u"Grund der Fahrt"_s, 200, &F::grundderfahrt},
        {u"Kostenstelle"_s, 100, &F::kostenstelle, {}, {}, true},
        {u"Notizen"_s, u"1*"_s, [](const F &f) { return Cell(inEinerZeile(f.notizen)); }},
    };
}
