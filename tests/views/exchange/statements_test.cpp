// Files as banks, cards, portals and spreadsheets write them, through the page with a usual definition.
#include "business/exchange/travellingfirm.h"
#include "business/exchange/zuordnung.h"
#include "core/files.h"
#include "support/page.h"
#include "views/exchange/textimportedit.h"

#include <QStringEncoder>
#include <QTemporaryDir>

namespace {

enum class Letters { Utf8, Windows, Utf16 };

struct ForeignFile {
    QString name, currency;
    int separator, firstLine;
    QString columns; // "Datum 0, Betrag 3"
    const char *text;
    QString stored;                    // how many receipts, with their sums by currency
    int left = 0;                      // rows that are no receipts
    std::optional<Answer> answer = {}; // to the question that is asked
    Letters letters = Letters::Utf8;
};

const int tab = cTextDefinition::Tabulator, comma = cTextDefinition::Komma,
          semicolon = cTextDefinition::Semikolon;

const ForeignFile statements[] = {
    {u"Bank CH, Minus und Saldo"_s, u"CHF"_s, semicolon, 2, u"Datum 1,Notiz 2,Betrag 3"_s,
     "IBAN;Booked At;Text;Credit/Debit Amount;Balance;Valuta Date\r\n"
     "CH12;2026-03-02 00:00:00.0;\"Einkauf Papeterie, Bern\";-45.8;1234.5;2026-03-02 00:00:00.0\r\n"
     "CH12;2026-03-03 00:00:00.0;Gutschrift Retoure;12;1246.5;2026-03-03 00:00:00.0\r\n"
     "CH12;2026-03-04 00:00:00.0;Bahn;-1200;46.5;2026-03-04 00:00:00.0\r\n",
     u"3 CHF 1233.8"_s, 0, Answer::Ok},
    {u"Sparkasse DE"_s, u"EUR"_s, semicolon, 2, u"Datum 1,Notiz 4,Betrag 6,Währung 7"_s,
     "\"Auftragskonto\";\"Buchungstag\";\"Valutadatum\";\"Buchungstext\";\"Verwendungszweck\";"
     "\"Begünstigter\";"
     "\"Betrag\";\"Waehrung\";\"Info\"\r\n"
     "\"DE12\";\"02.03.26\";\"02.03.26\";\"KARTENZAHLUNG\";\"Hotel am Markt; "
     "Köln\";\"Hotel\";\"-1.089,00\";\"EUR\";"
     "\"Umsatz gebucht\"\r\n"
     "\"DE12\";\"03.03.26\";\"03.03.26\";\"KARTENZAHLUNG\";\"Tankstelle\";\"Tank\";\"-61,37\";\"EUR\";"
     "\"Umsatz "
     "gebucht\"\r\n",
     u"2 EUR 1150.37"_s, 0, Answer::Ok, Letters::Windows},
    {u"Post CH, zwei Spalten, Kopf und Fuß"_s, u"CHF"_s, semicolon, 7, u"Datum 0,Notiz 2,Betrag 4"_s,
     "Datum von:;=\"01.03.2026\"\nDatum bis:;=\"31.03.2026\"\nKonto:;=\"CH34\"\nWährung:;=\"CHF\"\n\n"
     "Datum;Bewegungstyp;Avisierungstext;Gutschrift in CHF;Lastschrift in CHF;Label;Kategorie\n"
     "31.03.2026;Buchung;Kauf Bahnhof;;-18.40;;\n"
     "30.03.2026;Buchung;Löhne;5000.00;;;\n"
     "29.03.2026;Buchung;Kauf Hotel;;-210.00;;\n\n"
     "Disclaimer:\nDer Dokumentinhalt wurde erzeugt.\n",
     u"2 CHF 228.4"_s, 3, Answer::Ok},
    {u"Grossbank CH, Anfangs- und Schlusssaldo"_s, u"CHF"_s, semicolon, 1, u"Datum 0,Notiz 7,Betrag 3"_s,
     "Kontonummer:;0235 123;\nIBAN:;CH56;\nVon:;2026-03-01;\nBis:;2026-03-31;\nAnfangssaldo:;1000.00;\n"
     "Schlusssaldo:;789.10;\nBewertet in:;CHF;\nAnzahl Transaktionen in diesem Zeitraum:;2;\n\n"
     "Abschlussdatum;Abschlusszeit;Währung;Belastung;Gutschrift;Einzelbetrag;Saldo;Beschreibung1\n"
     "2026-03-05;10:11:12;CHF;-200.45;;;789.10;\"Bürobedarf\"\n"
     "2026-03-04;09:11:12;CHF;-10.45;;;989.55;\"Parkhaus\"\n",
     u"2 CHF 210.9"_s, 9, Answer::Ok},
    {u"Kantonalbank CH, ohne Vorzeichen"_s, u"CHF"_s, semicolon, 2, u"Datum 0,Notiz 1,Betrag 4"_s,
     "\xEF\xBB\xBF\"Datum\";\"Buchungstext\";\"Whg\";\"Betrag Detail\";\"Belastung CHF\";\"Gutschrift "
     "CHF\";\"Valuta\";"
     "\"Saldo CHF\"\r\n"
     "\"27.02.2026\";\"Zahlung Messe\";\"\";\"\";\"1'234.50\";\"\";\"27.02.2026\";\"8'765.50\"\r\n"
     "\"26.02.2026\";\"Vergütung\";\"\";\"\";\"\";\"300.00\";\"26.02.2026\";\"10'000.00\"\r\n"
     "\"25.02.2026\";\"Taxi\";\"\";\"\";\"1'035.00\";\"\";\"25.02.2026\";\"9'700.00\"\r\n",
     u"2 CHF 2269.5"_s, 1},
    {u"Direktbank DE"_s, u"EUR"_s, semicolon, 6, u"Datum 0,Notiz 5,Betrag 8"_s,
     "\"Girokonto\";\"DE12\"\n\"Zeitraum:\";\"01.03.2026 - 31.03.2026\"\n\"Kontostand vom "
     "31.03.2026:\";\"2.345,67 €\"\n"
     "\"\"\n\"Buchungsdatum\";\"Wertstellung\";\"Status\";\"Zahlungspflichtige*r\";\"Zahlungsempfänger*in\";"
     "\"Verwendungszweck\";\"Umsatztyp\";\"IBAN\";\"Betrag (€)\";\"Gläubiger-ID\"\n"
     "\"05.03.26\";\"05.03.26\";\"Gebucht\";\"Firma\";\"Bahn\";\"Fahrkarte\";\"Ausgang\";\"DE3\";\"-49,9\";"
     "\"\"\n"
     "\"04.03.26\";\"04.03.26\";\"Gebucht\";\"Firma\";\"Hotel\";\"Zimmer\";\"Ausgang\";\"DE4\";\"-1.049\";"
     "\"\"\n",
     u"2 EUR 1098.9"_s, 0, Answer::Ok},
    {u"Bank DE, Saldo zwischen den Spalten"_s, u"EUR"_s, semicolon, 1,
     u"Datum 0,Notiz 4,Betrag 7,Währung 8"_s,
     "Umsatzanzeige;Datei erstellt am: 31.03.2026 "
     "10:11\n\nIBAN;DE1\nKontoname;Girokonto\nSaldo;1.000,00;EUR\n\n"
     "Buchung;Valuta;Auftraggeber/Empfänger;Buchungstext;Verwendungszweck;Saldo;Währung;Betrag;Währung\n"
     "31.03.2026;31.03.2026;Café Müller;Lastschrift;Bewirtung;1.000,00;EUR;-85,50;EUR\n"
     "30.03.2026;30.03.2026;Bahn;Lastschrift;Fahrkarte;1.085,50;EUR;-14,50;EUR\n",
     u"2 EUR 100.0"_s, 5, Answer::Ok, Letters::Windows},
    {u"Bank DE, Alter Kontostand am Ende"_s, u"EUR"_s, semicolon, 2, u"Datum 0,Notiz 3,Betrag 4"_s,
     "\"Buchungstag\";\"Wertstellung (Valuta)\";\"Vorgang\";\"Buchungstext\";\"Umsatz in EUR\";\n"
     "\"04.03.2026\";\"04.03.2026\";\"Lastschrift\";\"Auftraggeber: Tankstelle\";\"-70,05\";\n"
     "\"03.03.2026\";\"03.03.2026\";\"Lastschrift\";\"Auftraggeber: Parkhaus\";\"-4,00\";\n\n"
     "\"Alter Kontostand\";\"1.000,00 EUR\";\n\n",
     u"2 EUR 74.05"_s, 1, Answer::Ok, Letters::Windows},
    {u"Genossenschaftsbank DE, S und H"_s,
     u"EUR"_s,
     semicolon,
     2,
     u"Datum 0,Notiz 2,Betrag 4"_s,
     "\"Buchungstag\";\"Valuta\";\"Vorgang/Verwendungszweck\";\"Währung\";\"Umsatz\";\" \"\n"
     "\"02.03.2026\";\"02.03.2026\";\"Hotel\";\"EUR\";\"119,00\";\"S\"\n"
     "\"03.03.2026\";\"03.03.2026\";\"Erstattung Bahn\";\"EUR\";\"20,00\";\"H\"\n"
     "\"04.03.2026\";\"04.03.2026\";\"Taxi\";\"EUR\";\"31,00\";\"S\"\n"
     "\"01.03.2026\";\"\";\"\";\"EUR\";\"1.000,00\";\"H\";\"Anfangssaldo\"\n"
     "\"04.03.2026\";\"\";\"\";\"EUR\";\"870,00\";\"H\";\"Endsaldo\"\n",
     u"3 EUR 130.0"_s,
     2,
     {},
     Letters::Windows},
    {u"Privatbank DE, Soll und Haben"_s, u"EUR"_s, semicolon, 5, u"Datum 0,Notiz 2,Betrag 3"_s,
     "Umsätze Konto;;;Kundennummer: 100\n01.03.2026 - 31.03.2026\nAlter Kontostand;;;;1.000,00;EUR\n"
     "Buchungstag;Wert;Umsatzart;Soll;Haben;Währung\n"
     "3.3.2026;3.3.2026;Kartenzahlung;-24,90;;EUR\n4.3.2026;4.3.2026;Gutschrift;;100,00;EUR\n"
     "5.3.2026;5.3.2026;Kartenzahlung;-75,10;;EUR\nKontostand;31.3.2026;;;1.000,00;EUR\n",
     u"2 EUR 100.0"_s, 2, Answer::Ok, Letters::Windows},
    {u"Bank AT, ohne Titel"_s, u"EUR"_s, semicolon, 1, u"Datum 0,Notiz 1,Betrag 3,Währung 4"_s,
     "\xEF\xBB\xBF"
     "02.03.2026;Bezahlung Karte SPAR;02.03.2026;-12,50;EUR;02.03.2026 10:11:12:123\r\n"
     "03.03.2026;Bezahlung Karte OEBB;03.03.2026;-37,50;EUR;03.03.2026 10:11:12:123\r\n",
     u"2 EUR 50.0"_s, 0, Answer::Ok},
    {u"Sparkasse AT, UTF-16"_s, u"EUR"_s, comma, 2, u"Datum 0,Notiz 1,Betrag 3,Währung 4"_s,
     "\"Buchungsdatum\",\"Partnername\",\"Partner IBAN\",\"Betrag\",\"Währung\"\r\n"
     "\"02.03.2026\",\"Gasthof Größl\",\"AT1\",\"-1.112,50\",\"EUR\"\r\n"
     "\"03.03.2026\",\"Öffi\",\"AT2\",\"-2,40\",\"EUR\"\r\n",
     u"2 EUR 1114.9"_s, 0, Answer::Ok, Letters::Utf16},
    {u"Karte CH, Belastung und Gutschrift"_s, u"CHF"_s, comma, 2, u"Datum 0,Notiz 1,Währung 4,Betrag 5"_s,
     "Transaktionsdatum,Beschreibung,Händler,Kartennummer,Währung,Betrag,Fremdwährung,Betrag in "
     "Fremdwährung,Debit/Kredit,Status\n"
     "28.02.2026,Hotel Berlin,Hotel,1234 XXXX,CHF,189.95,EUR,200.00,Belastung,Gebucht\n"
     "27.02.2026,Rückvergütung,Bahn,1234 XXXX,CHF,-20.00,,,Gutschrift,Gebucht\n"
     "26.02.2026,Taxi,Taxi,1234 XXXX,CHF,30.05,,,Belastung,Gebucht\n",
     u"3 CHF 200.0"_s},
    {u"Karte CH, Gutschrift ohne Minus"_s, u"CHF"_s, comma, 2, u"Datum 0,Notiz 1,Betrag 3"_s,
     "Datum,Beschreibung,Währung,Betrag,Art\n"
     "28.02.2026,Hotel,CHF,189.95,Belastung\n27.02.2026,Rückvergütung,CHF,20.00,Gutschrift\n",
     u"2 CHF 169.95"_s},
    {u"Karte, Schrägstriche"_s, u"EUR"_s, comma, 2, u"Datum 0,Notiz 1,Betrag 2"_s,
     "Datum,Beschreibung,Betrag\n31/03/2026,RESTAURANT,\"52,30\"\n05/03/2026,HOTEL,\"1.147,70\"\n"
     "02/03/2026,GUTSCHRIFT,\"-200,00\"\n",
     u"3 EUR 1000.0"_s},
    {u"Karte DE, CR"_s, u"EUR"_s, tab, 1, u"Datum 0,Notiz 1,Betrag 2"_s,
     "02.03.2026\tHotel\t1.249,00\n03.03.2026\tStorno\t49,00 CR\n04.03.2026\tBahn\t100,00\n",
     u"3 EUR 1300.0"_s},
    {u"Tankkarte DE"_s, u"EUR"_s, semicolon, 2,
     u"Datum 0,Belegtext 3,TankenMenge 4,TankenEinheit 5,Steuersatz 7,Betrag 8,Währung 9"_s,
     "Lieferdatum;Uhrzeit;Kennzeichen;Warenart;Menge;Einheit;Netto;MwSt.;Brutto;Währung\n"
     "02.03.2026;08:12;K-AB 12;Tanken;45,32;Liter;67,23;19,00;80,00;EUR\n"
     "03.03.2026;18:12;K-AB 12;Tanken;30,10;Liter;42,02;19,00;50,00;EUR\n",
     u"2 EUR 130.0"_s},
    {u"Portal, englisch"_s, u"EUR"_s, comma, 2, u"Datum 0,Notiz 1,Betrag 2,Währung 3,Steuersatz 4"_s,
     "Date,Merchant,Amount,Currency,Tax rate\n2026-03-02,\"Cafe, Ulm\",\"1,012.50\",EUR,0.19\n"
     "2026-03-03,Taxi,17.50,EUR,0.07\n2026-03-04,Post,20.00,EUR,0\n",
     u"3 EUR 1050.0"_s},
    {u"Portal CH, Währung beim Betrag"_s, u"CHF"_s, semicolon, 2,
     u"Datum 0,Belegtext 1,Betrag 2,Steuersatz 3"_s,
     "Datum;Kategorie;Betrag;MWST\n2.3.2026;Taxi;CHF 12.50;8.1 %\n3.3.2026;Taxi;Fr. 87.50;8,1%\n"
     "4.3.2026;Taxi;10.-;0%\n",
     u"3 CHF 110.0"_s},
    {u"Tabelle DE, Summe am Ende"_s,
     u"EUR"_s,
     semicolon,
     1,
     u"Datum 0,Notiz 1,Betrag 2"_s,
     "Reisekosten März;;\r\n;;\r\nDatum;Beleg;Betrag\r\n02.03.2026;Frühstück;12,50 €\r\n"
     "03.03.2026;Übernachtung;1.087,50 €\r\nSumme;;1.100,00 €\r\n",
     u"2 EUR 1100.0"_s,
     3,
     {},
     Letters::Windows},
    {u"Tabelle, Tabulatoren und CR"_s, u"CHF"_s, tab, 2, u"Datum 0,Notiz 1,Betrag 2"_s,
     "Datum\tText\tBetrag\r02.03.26\tZmittag\t12.5\r03.03.26\t\"Hotel \"\"Krone\"\"\"\t187.5\r",
     u"2 CHF 200.0"_s},
    {u"Neobank"_s, u"EUR"_s, comma, 2, u"Datum 2,Notiz 4,Betrag 5,Währung 7"_s,
     "Type,Product,Started Date,Completed Date,Description,Amount,Fee,Currency,State,Balance\n"
     "CARD_PAYMENT,Current,2026-03-02 10:11:12,2026-03-03 01:02:03,Hotel,-1100.50,0.00,EUR,COMPLETED,99.50\n"
     "TOPUP,Current,2026-03-01 10:11:12,2026-03-01 10:11:12,Top-Up,1200.00,0.00,EUR,COMPLETED,1200.00\n"
     "CARD_PAYMENT,Current,2026-03-04 10:11:12,2026-03-05 01:02:03,Taxi,-9.50,0.00,EUR,COMPLETED,90.00\n",
     u"3 EUR -90.0"_s, 0, Answer::Ok},
    {u"Bezahldienst"_s, u"EUR"_s, comma, 2, u"Datum 0,Notiz 3,Währung 5,Betrag 6"_s,
     "\"Datum\",\"Uhrzeit\",\"Zeitzone\",\"Name\",\"Typ\",\"Währung\",\"Brutto\",\"Gebühr\",\"Netto\","
     "\"Guthaben\"\n"
     "\"02.03.2026\",\"08:00:00\",\"CET\",\"Software\",\"Zahlung\",\"EUR\",\"-1.019,99\",\"0,00\",\"-19,99\","
     "\"80,01\"\n"
     "\"03.03.2026\",\"08:00:00\",\"CET\",\"Hosting\",\"Zahlung\",\"USD\",\"-25,00\",\"0,00\",\"-25,00\",\"0,"
     "00\"\n",
     u"1 EUR 1019.99, 1 USD 25.0"_s, 0, Answer::Ok},
    {u"Mehrere Konten, Titel dazwischen"_s, u"EUR"_s, semicolon, 2, u"Datum 0,Notiz 1,Betrag 2"_s,
     "Datum;Notiz;Betrag\n02.03.2026;Taxi;12,00\nDatum;Notiz;Betrag\n03.03.2026;Bahn;88,00\n",
     u"2 EUR 100.0"_s},
    {u"Saldo mit S/H neben Beträgen mit Minus"_s, u"EUR"_s, semicolon, 2, u"Datum 0,Notiz 1,Betrag 2"_s,
     "Datum;Text;Betrag;Saldo;S/H\n02.03.2026;Hotel;-200,00;100,00;S\n03.03.2026;Gutschrift;150,00;50,00;H\n"
     "04.03.2026;Bahn;-100,00;50,00;S\n",
     u"3 EUR 150.0"_s, 0, Answer::Ok},
    {u"Saldo mit S/H neben Ausgaben ohne Minus"_s, u"EUR"_s, semicolon, 2, u"Datum 0,Notiz 1,Betrag 2"_s,
     "Datum;Text;Ausgabe;Saldo;S/H\n02.03.2026;Hotel;200,00;50,00;H\n03.03.2026;Bahn;100,00;50,00;S\n"
     "04.03.2026;Taxi;30,00;80,00;S\n",
     u"3 EUR 330.0"_s, 0, Answer::Other},
    {u"Fremdwährung mit Kurs"_s, u"CHF"_s, semicolon, 2, u"Datum 0,Notiz 1,Betrag 2,Währung 3,Kurs 4"_s,
     "Datum;Text;Betrag;Währung;Kurs\n02.03.2026;Hotel;200.00;EUR;1.0650\n03.03.2026;Bahn;10.00;CHF;1\n",
     u"1 CHF 10.0, 1 EUR 200.0"_s},
    {u"Kleinbuchstaben"_s, u"CHF"_s, semicolon, 1, u"Datum 0,Betrag 1"_s,
     "02.03.2026;12,50 eur\n03.03.2026;12.50 Franken\n04.03.2026;20 Euro\n", u"1 CHF 12.5, 2 EUR 32.5"_s},
    {u"Kassenbuch, Ausgaben in Klammern"_s, u"CHF"_s, comma, 2, u"Datum 0,Notiz 1,Betrag 2"_s,
     "Datum,Text,Betrag\n02.03.2026,Porto,(12.50)\n03.03.2026,Parkplatz,(7.50)\n", u"2 CHF 20.0"_s, 0,
     Answer::Ok},
    {u"Amerikanisches Programm"_s, u"EUR"_s, comma, 2, u"Datum 0,Notiz 1,Betrag 2"_s,
     "Date,Text,Amount\n3/2/2026 2:05 PM,Taxi,\"$1,200.00\"\n3/31/2026,Hotel,$50.00\n", u"2 USD 1250.0"_s},
};

// Of one car, and one driver.
const ForeignFile logbooks[] = {
    {u"Gerät, Kilometer mit Komma"_s,
     {},
     semicolon,
     2,
     u"DatumVon 0,UhrzeitVon 1,DatumBis 2,UhrzeitBis 3,FahrstrStartOrt 4,FahrstrZielOrt 5,KmGefahren 6,"
     "Art 7,GrundDerFahrt 8"_s,
     "Startdatum;Startzeit;Enddatum;Endzeit;Start;Ziel;Strecke (km);Kategorie;Zweck\r\n"
     "03.03.2026;08:12;03.03.2026;08:55;Köln;Bonn;28,4;Dienstlich;Kunde Ost\r\n"
     "03.03.2026;16:02;03.03.2026;16:51;Bonn;Köln;28,9;Privat;\r\n",
     u"2 58"_s,
     0,
     {},
     Letters::Windows},
    {u"Gerät, Meter, neueste zuerst"_s,
     {},
     comma,
     2,
     u"DatumVon 0,DatumBis 1,KmGefahren 2,FahrstrStartOrt 3,FahrstrZielOrt 4,GrundDerFahrt 5"_s,
     "start,end,distance,from,to,purpose\n"
     "2026-03-04T17:00:00+01:00,2026-03-04T17:40:00+01:00,31.250,Ulm,Aalen,Kunde\n"
     "2026-03-04T08:00:00+01:00,2026-03-04T08:20:00+01:00,9.750,Aalen,Ulm,Kunde\n",
     u"2 42"_s},
    {u"Amerikanisches Gerät, Meilen"_s,
     {},
     comma,
     2,
     u"DatumVon 0,DatumBis 1,KmGefahren 2,FahrstrStartOrt 3,FahrstrZielOrt 4,GrundDerFahrt 5"_s,
     "Start,Stop,Distance,From,To,Purpose\n"
     "3/4/2026 8:05 AM,3/4/2026 12:35 PM,100.0 mi,Ulm,Bonn,Expo\n"
     "3/14/2026 2:05 PM,3/14/2026 2:15 PM,0.5 mi,Bonn,Bonn,Expo\n",
     u"2 163"_s},
    {u"Meter als Einheit"_s,
     {},
     comma,
     2,
     u"DatumVon 0,UhrzeitVon 1,UhrzeitBis 2,KmGefahren 3,FahrstrStartOrt 4,FahrstrZielOrt 5,GrundDerFahrt 6"_s,
     "Tag,ab,an,Strecke,von,nach,Zweck\n02-03-2026,08:05 Uhr,08:40 Uhr,12.400 m,Linz,Wels,Kunde\n"
     "15-03-2026,17:00 Uhr,17:30 Uhr,1.600 m,Wels,Wels,Kunde\n",
     u"2 15"_s},
    {u"Nur Strecken über tausend Kilometer"_s,
     {},
     semicolon,
     1,
     u"DatumVon 0,KmGefahren 1,FahrstrStartOrt 2,FahrstrZielOrt 3,GrundDerFahrt 4"_s,
     "2.3.2026;1.250;Graz;Paris;Messe\n5.3.2026;1.260;Paris;Graz;Messe\n",
     u"2 2511"_s,
     0,
     Answer::Other},
    {u"Tabelle mit Kilometerständen"_s,
     {},
     tab,
     1,
     u"DatumVon 0,KmStandAbfahrt 1,KmStandAnkunft 2,KmGefahren 3,FahrstrStartOrt 4,FahrstrZielOrt 5,"
     "GrundDerFahrt 6"_s,
     "Datum\tkm ab\tkm an\tkm\tvon\tnach\tZweck\r\n2.3.26\t45.100\t45.350\t250\tWien\tGraz\tMesse\r\n"
     "3.3.26\t45.350\t46.600\t1.250\tGraz\tParis\tMesse\r\n\t\t\t1.500\r\n",
     u"2 46600"_s,
     2},
};

struct Statements : PagesOf<TravellingFirm> {
    const QTemporaryDir folder;

    ~Statements() override { useNumbersOf(QLocale::Germany); }
    static void useNumbersOf(QLocale::Territory country)
    {
        QLocale::setDefault(QLocale(QLocale::German, country));
    }

    void define(const QString &bereich, const ForeignFile &file)
    {
        QStringEncoder utf16(QStringConverter::Utf16, QStringConverter::Flag::WriteBom);
        const QString text = QString::fromUtf8(file.text);
        const QByteArray bytes = file.letters == Letters::Utf8    ? QByteArray(file.text)
                                 : file.letters == Letters::Utf16 ? QByteArray(utf16(text))
                                                                  : text.toLatin1();
        ASSERT_TRUE(mFileSystem::WriteFile(folder.filePath(u"umsatz.csv"_s), bytes, errors)) << said();
        execute(u"DELETE FROM IMPORT"_s);
        cImport definition(context);
        definition.name = definition.bereich = bereich;
        definition.datei = u"umsatz.csv"_s;
        definition.ordner = folder.path();
        definition.sepFeld = file.separator;
        definition.quoteText = cTextDefinition::Doppelt;
        definition.plattform = mString::IsoLatin1;
        definition.startZeile = file.firstLine;
        definition.fbFahrzeug = selected(u"SELECT _rowid FROM FAHRZEUG"_s).value(0);
        Zuordnung fields = assignedFields(definition);
        for (const QString &column : file.columns.split(u','))
            std::ranges::find(fields, column.section(u' ', 0, 0), &AssignedField::name)->column =
                column.section(u' ', 1).toInt();
        assignFields(definition, fields);
        ASSERT_TRUE(definition.Save(errors)) << said();
    }
    void import(const QString &bereich, const ForeignFile &file, const QString &stored)
    {
        SCOPED_TRACE(file.name.toStdString());
        define(bereich, file);
        auto &page = PagesOf::open<cTextImportEdit>(Content::ImportText);
        questions.clear();
        Answers::answer = file.answer.value_or(Answer::Cancel);
        page.LBBrowser.setListIndex(0);
        click(page.PBForward);
        click(page.PBForward);
        EXPECT_EQ(selected(stored).join(u", "_s), file.stored) << page.EFStatus.text().toStdString();
        EXPECT_EQ(page.Handler.LBBrowser.ListCount(), file.left)
            << page.Handler.EFMessage.text().toStdString();
        EXPECT_FALSE(page.EFStatus.text().contains(u"Warnungen"_s)) << page.EFStatus.text().toStdString();
        EXPECT_EQ(questions.size(), file.answer ? 1 : 0) << Answers::asked().join(u'|').toStdString();
        execute(u"DELETE FROM BELEG"_s);
        execute(u"DELETE FROM FAHRT"_s);
        window.reset();
    }
    void importStatements()
    {
        execute(u"UPDATE WAEHRUNG SET Kurs = 1.1, Faktor = 1 WHERE ISOCode <> ?"_s, {currency});
        firmsChanged();
        for (const ForeignFile &statement : statements)
            if (statement.currency == currency)
                import(u"Belege"_s, statement,
                       u"SELECT COUNT(*) || ' ' || Waehrung || ' ' || (ROUND(SUM(Betrag)) / 100) FROM BELEG "
                       "GROUP BY Waehrung"_s);
    }
};

} // namespace

TEST_F(Statements, GiveASwissFirmReceiptsToTheCent)
{
    useNumbersOf(QLocale::Switzerland);
    createWithTraveller(Edition::Tollwick, u"Schweiz"_s, u"CHF"_s);
    importStatements();
}

TEST_F(Statements, GiveAGermanFirmReceiptsToTheCent)
{
    createWithTraveller(Edition::Zephon, u"Deutschland"_s, u"EUR"_s);
    importStatements();
}

TEST_F(Statements, GiveALogbookItsKilometres)
{
    createWithTraveller(Edition::Zephon, u"Deutschland"_s, u"EUR"_s);
    for (const auto country : {QLocale::Germany, QLocale::Switzerland}) {
        useNumbersOf(country);
        execute(u"UPDATE FAHRZEUG SET AnfangKmStand = 0"_s);
        firmsChanged();
        for (const ForeignFile &logbook : logbooks)
            import(u"Fahrten"_s, logbook, u"SELECT COUNT(*) || ' ' || MAX(KmStandAnkunft) FROM FAHRT"_s);
    }
}
