#include "records/fahrtenxml.h"

#include "core/datetime.h"
#include "core/dictionary.h"
#include "core/numbers.h"
#include "records/fahrer.h"

#include <QRegularExpression>
#include <QXmlStreamReader>

// The child elements of the current one, by their names, each in one line.
static Dictionary readElements(QXmlStreamReader &xml)
{
    static const QRegularExpression lineBreak(u"\\s*[\\r\\n]+\\s*"_s);
    Dictionary elements;
    while (xml.readNextStartElement()) {
        const QString name = xml.name().toString();
        QString text = xml.readElementText(QXmlStreamReader::IncludeChildElements).trimmed();
        elements.set(name, text.replace(lineBreak, u" "_s));
    }
    return elements;
}

// To the minute, as journeys have it.
static QString minuteOf(QString text)
{
    const QDateTime moment = mString::ConvertSQLStringToDateTime(text.replace(u'T', u' '));
    if (!moment.isValid())
        return {};
    const QTime time(moment.time().hour(), moment.time().minute());
    return mDateTime::GetSQLDateTime(mDateTime::moment(moment.date(), time));
}

static Dictionary journeyFields(const Dictionary &elements)
{
    Dictionary fields;
    for (const auto &[name, value] : elements) {
        const QString text = value.toString();
        if (sameText(name, u"fahrer")) {
            fields.set(u"fahrer_vorname"_s, cFahrer::GetVorname(text));
            fields.set(u"fahrer_name"_s, cFahrer::GetNachname(text));
        } else {
            const bool isMoment =
                sameText(name, u"abfahrt_zeitpunkt") || sameText(name, u"ankunft_zeitpunkt");
            fields.set(name, isMoment ? minuteOf(text) : text);
        }
    }
    return fields;
}

// With a decimal point, or as the user writes numbers.
static double amountOf(const QString &text)
{
    return text.contains(u',') ? readNumber(text).value_or(0) : mString::Val(text);
}

static FahrtenXml::Beleg receiptOf(const Dictionary &elements)
{
    FahrtenXml::Beleg receipt;
    receipt.datum = mString::ConvertSQLStringToDate(elements.text(u"beleg_datum"_s));
    if (const QString text = elements.text(u"beleg_text"_s); !text.isEmpty() && text != u"-"_s)
        receipt.text = text;
    receipt.betrag = amountOf(elements.text(u"waehrung_betrag"_s));
    receipt.mitVorsteuer = sameText(elements.text(u"vorsteuer_kuerzel"_s), u"voll");
    if (sameText(receipt.text, u"Tanken"))
        receipt.liter = amountOf(elements.text(u"liter"_s));
    return receipt;
}

std::optional<FahrtenXml> mLookupAndFormat::ReadImportFileXML(const QByteArray &content, ErrorList &errors)
{
    if (content.isEmpty())
        return {};
    FahrtenXml result;
    QList<Dictionary> journeys;
    QXmlStreamReader xml(content);
    xml.readNextStartElement(); // whatever its name is
    while (xml.readNextStartElement()) {
        if (sameText(xml.name(), u"Fahrt")) {
            journeys << journeyFields(readElements(xml));
            result.fahrten << FahrtenXml::Fahrt();
        } else if (sameText(xml.name(), u"Fahrzeugkosten") && !journeys.isEmpty()) {
            result.fahrten.last().belege << receiptOf(readElements(xml)); // of the journey before them
        } else {
            xml.skipCurrentElement();
        }
    }
    if (xml.hasError()) {
        fail(errors, u"Die xml-Daten konnten nicht geladen werden: "_s + xml.errorString());
        return {};
    }
    Dictionary columns;
    for (const Dictionary &journey : journeys) {
        for (const auto &[name, value] : journey)
            columns.set(name, {});
    }
    for (const auto &[name, value] : columns) {
        result.spalten << name;
        for (qsizetype i = 0; i < journeys.size(); ++i)
            result.fahrten[i].werte << journeys[i].text(name);
    }
    return result;
}
