#include "business/conversion/migrations.h"
#include "business/conversion/olddatabase.h"
#include "business/masterdata/pauschalsatz.h"
#include "core/edition.h"
#include "core/numbers.h"

#include <algorithm>

void mConvertDatabase::SetPauschalen(OldDatabase &database)
{
    database.rewrite(u"PAUSCHALE"_s, u"Satz"_s, [](const QString &text) {
        cPauschalSaetze hundredths;
        for (const cPauschalSatz &rate : cPauschalSaetze::SetPSatz(text))
            hundredths.add(rate.abDatum, roundHalfUp(rate.satz * 100));
        return hundredths.GetPSatz();
    });
}

// Delivered rates for these countries have had the names since then, and the older ones make room.
void mConvertDatabase::UpdatePauschalNamen(OldDatabase &database)
{
    const QString countries =
        u"AUS BR VRC DK F GR GB IND IL I J CAM CDN MW AT PAK PL P RO R SA CH E RSA TR USA"_s;
    QStringList names;
    for (const QString &country : countries.split(u' ')) {
        for (const QString &kind : {u"ÜPA_"_s, u"VPA_ZG8_"_s, u"VPA_ZG14_"_s, u"VPA_ZG24_"_s})
            names << quotedText(kind + country);
    }
    database.run(u"UPDATE PAUSCHALE SET Name = Name || '_UEB' WHERE Name IN (%1)"_s.arg(names.join(u", "_s)));
}

// Not "Mali" in "Somalia". A name may end in a bracket.
static bool containsWords(const QString &text, const QString &words)
{
    const auto isFree = [&](qsizetype place) {
        return place < 0 || place >= text.size() || !text[place].isLetterOrNumber();
    };
    for (qsizetype at = 0; (at = text.indexOf(words, at, Qt::CaseInsensitive)) >= 0; ++at) {
        if (isFree(at - 1) && isFree(at + words.size()))
            return true;
    }
    return false;
}

// Their descriptions say for which countries they are. Of "USA" and "USA (Boston)" it is the longer one.
static void findCountries(OldDatabase &database)
{
    const Rows rates = database.read(
        u"SELECT _rowid, Firma_id, Beschreibung FROM PAUSCHALE WHERE Art = 4 ORDER BY Firma_id"_s);
    std::optional<qint64> firm;
    Rows countries;
    for (const Rows::Row rate : rates) {
        if (rate.integer(u"Firma_id"_s) != firm) {
            firm = rate.integer(u"Firma_id"_s);
            countries = database.read(
                u"SELECT Land_id, Name FROM LAND WHERE Firma_id = ? ORDER BY length(Name) DESC, _rowid DESC"_s,
                {*firm});
        }
        const QString description = rate.text(u"Beschreibung"_s);
        for (const Rows::Row country : countries) {
            if (!containsWords(description, country.text(u"Name"_s)))
                continue;
            database.run(u"UPDATE PAUSCHALE SET ALand_id = ?, ALandName = ? WHERE _rowid = ?"_s,
                         {country.value(u"Land_id"_s), country.value(u"Name"_s), rate.value(u"_rowid"_s)});
            break;
        }
    }
}

// Rates abroad name their countries since then. One for no country at all would never be found; only in
// Switzerland private nights have such a rate.
void mConvertDatabase::UpdatePauschaleAusland_12to13(OldDatabase &database)
{
    for (const auto &[text, newText] : {std::pair{u"São Tomé u. Príncipe"_s, u"Sao Tome u. Principe"_s},
                                        {u"A\u0308"_s, u"Ä"_s},
                                        {u"Ä\u0308"_s, u"Ä"_s}})
        database.run(u"UPDATE PAUSCHALE SET Beschreibung = REPLACE(Beschreibung, ?, ?)"_s, {text, newText});
    database.run(u"UPDATE PAUSCHALE SET ALandName = IFNULL((SELECT Name FROM LAND WHERE Firma_id = "
                 "PAUSCHALE.Firma_id AND Land_id = ALand_id ORDER BY _rowid DESC LIMIT 1), '')"_s);
    const bool isZephon = edition() == Edition::Zephon;
    if (isZephon)
        findCountries(database);
    database.run(u"DELETE FROM PAUSCHALE WHERE Art = 4 AND ALandName = ''"_s +
                 (isZephon ? QString() : u" AND Typ <> 3"_s));
}

void mConvertDatabase::UpdatePauschaleAusland_13to14(OldDatabase &database)
{
    for (const auto &[text, newText] :
         {std::pair{u"Verpflegungspauschale  ab 8 Std."_s, u"Verpflegungspauschale ab 8 Std."_s},
          {u"Polen (Warschau, Krakau)"_s, u"Polen (Warschau, Krakau) bis 2014"_s},
          {u"Türkei (Izmir, Istanbul)"_s, u"Türkei (Izmir, Istanbul) bis 2014"_s},
          {u"Spanien (Barcelona, Madrid)"_s, u"Spanien (Barcelona, Madrid) bis 2014"_s},
          {u"USA (Boston) ab 2012"_s, u"USA (Boston)"_s},
          {u"USA (Boston)  ab 2012"_s, u"USA (Boston)"_s},
          {u"USA (Washington) ab 2012"_s, u"USA (Washington)"_s},
          {u"USA (Houston) ab 2012"_s, u"USA (Houston)"_s},
          {u"USA (Miami) ab 2012"_s, u"USA (Miami)"_s},
          {u"USA (Los Angeles) ab 2012"_s, u"USA (Los Angeles)"_s}})
        database.run(u"UPDATE PAUSCHALE SET Beschreibung = REPLACE(Beschreibung, ?, ?)"_s, {text, newText});
    database.run(u"UPDATE PAUSCHALE SET ALandName = REPLACE(ALandName, 'USA (New York Staat,  Los Angeles)', "
                 "'USA (New York Staat, Los Angeles)')"_s);
}
