// The functions that every expression can call.
#include "core/datetime.h"
#include "core/numbers.h"
#include "core/text.h"
#include "script/textfunctions.h"
#include "script/zbcalc.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QLocale>
#include <QRandomGenerator>
#include <QRegularExpression>
#include <QVersionNumber>
#include <cmath>

static QList<int> typesIn(const QString &parameters)
{
    static const QRegularExpression declaration(u" as (\\w+)"_s);
    QList<int> types;
    for (const QRegularExpressionMatch &match : declaration.globalMatch(parameters))
        types << mZBCalc::typeOfWord(match.captured(1));
    return types;
}

cZBCFunctionTemplate::cZBCFunctionTemplate(int token, int group, const QString &helpTag, Call call)
    : token(token),
      group(group),
      helpTag(helpTag),
      call(std::move(call))
{
    static const QRegularExpression parts(u"^(\\w+)(?:\\((.*)\\))? as (\\w+)$"_s);
    static const QRegularExpression block(u"\\[.*\\]"_s);
    static const QRegularExpression types(u" as \\w+ *"_s);
    const QRegularExpressionMatch match = parts.match(helpTag);
    name = match.captured(1);
    paramType = typesIn(match.captured(2).remove(block));
    repeated = typesIn(block.match(helpTag).captured());
    returnType = mZBCalc::typeOfWord(match.captured(3));
    pattern = QString(helpTag).remove(types);
}

QList<int> cZBCFunctionTemplate::parameterTypes(int count) const
{
    if (repeated.isEmpty() || count <= paramType.size())
        return paramType;
    QList<int> types = paramType.first(paramType.size() - 1);
    while (types.size() + 1 < count)
        types << repeated;
    return types << paramType.last();
}

namespace {

const QDate firstDay(1, 1, 1);
const QDate lastDay(9999, 12, 31);
const QDateTime countedFrom(QDate(1904, 1, 1), QTime(0, 0), Qt::UTC);

// Days and months beyond their ends run on into the next ones.
ScriptValue dateOfParts(const Arguments &a)
{
    const qint64 month = qint64(a.whole(2)) * 12 + a.whole(1) - 1;
    const int kept = int(qBound(12LL, month, 9999 * 12LL + 11));
    const qint64 day = QDate(kept / 12, kept % 12 + 1, 1).toJulianDay() + a.whole(0) - 1;
    return mDateTime::moment(QDate::fromJulianDay(qBound(firstDay.toJulianDay(), day, lastDay.toJulianDay())),
                             mDateTime::GetCurrentTime());
}

ScriptValue dateOfSeconds(double seconds)
{
    const double first = countedFrom.secsTo(mDateTime::moment(firstDay));
    const double last = countedFrom.secsTo(mDateTime::moment(lastDay, QTime(23, 59, 59)));
    const double kept = std::isnan(seconds) ? 0 : qBound(first, seconds, last);
    return countedFrom.addMSecs(qint64(std::round(kept * 1000)));
}

QString longTime(const QDateTime &date)
{
    QString format = QLocale().timeFormat(QLocale::ShortFormat);
    if (!format.contains(u"ss"))
        format.replace(u"mm"_s, u"mm:ss"_s);
    return QLocale().toString(date.time(), format);
}

QString applicationVersion()
{
    const QVersionNumber version = QVersionNumber::fromString(QCoreApplication::applicationVersion());
    return u"%1.%2.%3"_s.arg(version.majorVersion()).arg(version.minorVersion()).arg(version.microVersion());
}

ScriptValue firstTrue(const Arguments &a)
{
    for (int i = 0; i + 1 < a.count(); i += 2) {
        if (a[i].boolean())
            return a[i + 1];
    }
    return a[a.count() - 1];
}

ScriptValue choose(const Arguments &a)
{
    const int index = a.whole(0);
    return index >= 0 && index < a.count() - 2 ? a[index + 1] : a[a.count() - 1];
}

// The pattern of a number is written by people; grouping a huge one would take very long.
QString format(double number, const QString &pattern)
{
    if (pattern.size() > 1000)
        throw ScriptError{u"Number format is too long!"_s};
    QString text = formatNumber(number, pattern);
    if (text.endsWith(mGlobalFunctions::DecimalSeparator()))
        text.chop(1);
    return text;
}

double random(int low, int high)
{
    return double(QRandomGenerator::global()->bounded(qint64(qMin(low, high)), qint64(qMax(low, high)) + 1));
}

double remainderOf(qint64 value, qint64 divisor)
{
    return double(divisor == 0 ? value : value % divisor);
}

QString digits(int number, int base)
{
    return QString::number(quint32(number), base).toUpper();
}

// From parts between 0 and 1.
QColor mixed(double red, double green, double blue)
{
    const auto part = [](double value) { return qBound(0, mDouble::DblToInt(value * 255), 255); };
    return QColor(part(red), part(green), part(blue));
}

QColor ofHue(double hue, double saturation, double value)
{
    const auto part = [&](double offset) {
        const double place = std::fmod(offset + (hue - std::floor(hue)) * 6, 6);
        return value - value * saturation * qBound(0.0, qMin(place, 4 - place), 1.0);
    };
    return mixed(part(5), part(3), part(1));
}

// Without data there may be any field and any table.
ScriptValue has(const Arguments &a, bool isKnown)
{
    return a.calc.anyName && !isKnown ? ScriptValue::unknown() : ScriptValue(isKnown);
}

} // namespace

const QList<cZBCFunctionTemplate> &mZBCalc::builtInFunctions()
{
    using A = const Arguments &;
    using namespace textfunctions;
    enum Group { Boolean, Date, Get, Logic, Number, Text, Color };
    static const QList<cZBCFunctionTemplate> functions = {
        {1000, Boolean, u"BooleanToText(expression as boolean) as text"_s,
         [](A a) { return a.boolean(0) ? u"True"_s : u"False"_s; }},

        {1100, Date, u"Date(day as number, month as number, year as number) as date"_s, dateOfParts},
        {1111, Date, u"DateToNumber(date as date) as number"_s,
         [](A a) { return double(countedFrom.msecsTo(a.date(0))) / 1000; }},
        {1101, Date, u"DateToText(date as date) as text"_s,
         [](A a) { return mDateTime::MidDate(a.date(0).date()); }},
        {1102, Date, u"Day(date as date) as number"_s, [](A a) { return a.date(0).date().day(); }},
        {1106, Date, u"Hour(date as date) as number"_s, [](A a) { return a.date(0).time().hour(); }},
        {1107, Date, u"Minute(date as date) as number"_s, [](A a) { return a.date(0).time().minute(); }},
        {1103, Date, u"Month(date as date) as number"_s, [](A a) { return a.date(0).date().month(); }},
        {1108, Date, u"Second(date as date) as number"_s, [](A a) { return a.date(0).time().second(); }},
        {1109, Date, u"SQLDate(date as date) as text"_s,
         [](A a) { return mDateTime::GetSQLDate(a.date(0).date()); }},
        {1110, Date, u"SQLDateTime(date as date) as text"_s,
         [](A a) { return mDateTime::GetSQLDateTime(a.date(0)); }},
        {1105, Date, u"TimeToText(date as date) as text"_s,
         [](A a) { return mDateTime::TimeText(a.date(0).time()); }},
        {1104, Date, u"Year(date as date) as number"_s, [](A a) { return a.date(0).date().year(); }},
        {1112, Date, u"ShortDate(date as date) as text"_s,
         [](A a) { return mDateTime::MidDate(a.date(0).date()); }},
        {1113, Date, u"MediumDate(date as date) as text"_s,
         [](A a) { return mDateTime::AbbreviatedDate(a.date(0).date()); }},
        {1114, Date, u"LongDate(date as date) as text"_s,
         [](A a) { return QLocale().toString(a.date(0).date(), QLocale::LongFormat); }},
        {1115, Date, u"ShortTime(date as date) as text"_s,
         [](A a) { return mDateTime::TimeText(a.date(0).time()); }},
        {1116, Date, u"LongTime(date as date) as text"_s, [](A a) { return longTime(a.date(0)); }},
        {1117, Date, u"DayOfWeek(date as date) as number"_s,
         [](A a) { return a.date(0).date().dayOfWeek(); }},
        {1118, Date, u"DayOfYear(date as date) as number"_s,
         [](A a) { return a.date(0).date().dayOfYear(); }},
        {1119, Date, u"WeekOfYear(date as date) as number"_s,
         [](A a) { return mDateTime::WeekOfYearEU(a.date(0).date()); }},

        {1200, Get, u"GetAppName as text"_s,
         [](A) { return QFileInfo(QCoreApplication::applicationFilePath()).fileName(); }},
        {1201, Get, u"GetAppVersion as text"_s, [](A) { return applicationVersion(); }},
        {1202, Get, u"GetCurrentDate as date"_s, [](A) { return mDateTime::GetCurrentDateTime(); }},
        {1203, Get, u"GetPlatform as number"_s, [](A) { return 1; }},
        {1204, Get, u"HasConstant(name as text) as boolean"_s,
         [](A a) { return a.calc.constant.has(a.text(0)); }},
        {1206, Get, u"HasField(name as text) as boolean"_s,
         [](A a) { return has(a, a.calc.HasField(a.text(0))); }},
        {1207, Get, u"HasTable(name as text) as boolean"_s,
         [](A a) { return has(a, a.calc.HasTable(a.text(0))); }},
        {1205, Get, u"HasVariable(name as text) as boolean"_s,
         [](A a) { return a.calc.variable.has(a.text(0)); }},

        {1300, Logic,
         u"Case(test1 as boolean, result1 as variant[, test2 as boolean, result2 as variant, ...], "
         u"default as variant) as variant"_s,
         firstTrue},
        {1301, Logic,
         u"Choose(index as number, result0 as variant[, result1 as variant, ...], default as variant) "
         u"as variant"_s,
         choose},
        {1302, Logic, u"IfThen(test as boolean, resultTrue as variant, resultFalse as variant) as variant"_s,
         [](A a) { return a[a.boolean(0) ? 1 : 2]; }},

        {1400, Number, u"Abs(value as number) as number"_s, [](A a) { return std::abs(a.number(0)); }},
        {1420, Number, u"Bin(value as number) as text"_s, [](A a) { return digits(a.whole(0), 2); }},
        {1401, Number, u"Ceil(value as number) as number"_s, [](A a) { return std::ceil(a.number(0)); }},
        {1414, Number, u"Chr(value as number) as text"_s, [](A a) { return character(a.whole(0)); }},
        {1402, Number, u"Div(value as number, divisor as number) as number"_s,
         [](A a) { return std::floor(a.number(0) / a.number(1)); }},
        {1403, Number, u"Exp(value as number) as number"_s, [](A a) { return std::exp(a.number(0)); }},
        {1404, Number, u"Floor(value as number) as number"_s, [](A a) { return std::floor(a.number(0)); }},
        {1405, Number, u"Format(value as number, format as text) as text"_s,
         [](A a) { return format(a.number(0), a.text(1)); }},
        {1415, Number, u"Hex(value as number) as text"_s, [](A a) { return digits(a.whole(0), 16); }},
        {1407, Number, u"Log(value as number) as number"_s, [](A a) { return std::log(a.number(0)); }},
        {1416, Number, u"Max(value1 as number, value2 as number) as number"_s,
         [](A a) { return qMax(a.number(0), a.number(1)); }},
        {1417, Number, u"Min(value1 as number, value2 as number) as number"_s,
         [](A a) { return qMin(a.number(0), a.number(1)); }},
        {1408, Number, u"Mod(value1 as number, value2 as number) as number"_s,
         [](A a) { return remainderOf(a.whole(0), a.whole(1)); }},
        {1421, Number, u"NumToDate(value as number) as date"_s,
         [](A a) { return dateOfSeconds(a.number(0)); }},
        {1409, Number, u"NumToText(value as number) as text"_s,
         [](A a) { return format(a.number(0), u"#.#################;-#.#################;0"_s); }},
        {1418, Number, u"Oct(value as number) as text"_s, [](A a) { return digits(a.whole(0), 8); }},
        {1419, Number, u"Pow(base as number, exponent as number) as number"_s,
         [](A a) { return std::pow(a.number(0), a.number(1)); }},
        {1410, Number, u"Random(rangeMin as number, rangeMax as number) as number"_s,
         [](A a) { return random(a.whole(0), a.whole(1)); }},
        {1411, Number, u"Round(value as number) as number"_s, [](A a) { return roundHalfUp(a.number(0)); }},
        {1412, Number, u"Sign(value as number) as number"_s,
         [](A a) { return (a.number(0) > 0) - (a.number(0) < 0); }},
        {1413, Number, u"Sqrt(value as number) as number"_s, [](A a) { return std::sqrt(a.number(0)); }},

        {1520, Text, u"Asc(source as text) as number"_s, [](A a) { return codeOf(a.text(0)); }},
        {1519, Text, u"CountFields(source as text, separator as text) as number"_s,
         [](A a) { return countOf(a.text(0), a.text(1), Apart) + 1; }},
        {1521, Text, u"FTextToNumber(source as text) as number"_s,
         [](A a) { return readNumber(a.text(0)).value_or(0); }},
        {1501, Text, u"Left(source as text, count as number) as text"_s,
         [](A a) { return middle(a.text(0), 0, a.whole(1)); }},
        {1502, Text, u"Length(source as text) as number"_s, [](A a) { return characterCount(a.text(0)); }},
        {1503, Text, u"Lower(source as text) as text"_s, [](A a) { return a.text(0).toLower(); }},
        {1511, Text, u"LTrim(source as text) as text"_s, [](A a) { return trimmedStart(a.text(0)); }},
        {1504, Text, u"Middle(source as text, start as number, count as number) as text"_s,
         [](A a) { return middle(a.text(0), a.whole(1) - 1LL, a.whole(2)); }},
        {1518, Text, u"NthField(source as text, separator as text, index as number) as text"_s,
         [](A a) { return field(a.text(0), a.text(1), a.whole(2)); }},
        {1505, Text, u"PatternCount(source as text, search as text) as number"_s,
         [](A a) { return countOf(a.text(0), a.text(1), Overlapping); }},
        {1506, Text,
         u"Position(source as text, search as text, start as number, occurence as number) as number"_s,
         [](A a) { return positionOf(a.text(0), a.text(1), a.whole(2), a.whole(3)); }},
        {1507, Text, u"Proper(source as text) as text"_s, [](A a) { return capitalised(a.text(0)); }},
        {1508, Text, u"Replace(source as text, search as text, replacement as text) as text"_s,
         [](A a) { return replaced(a.text(0), a.text(1), a.text(2), 1); }},
        {1509, Text, u"ReplaceAll(source as text, search as text, replacement as text) as text"_s,
         [](A a) { return replaced(a.text(0), a.text(1), a.text(2), a.text(0).size()); }},
        {1510, Text, u"Right(source as text, count as number) as text"_s,
         [](A a) { return lastCharacters(a.text(0), a.whole(1)); }},
        {1513, Text, u"RTrim(source as text) as text"_s, [](A a) { return trimmedEnd(a.text(0)); }},
        {1500, Text, u"StrComp(source1 as text, source2 as text) as number"_s,
         [](A a) { return compareExactly(a.text(0), a.text(1)); }},
        {1514, Text, u"TextToBoolean(source as text) as boolean"_s,
         [](A a) { return sameText(a.text(0), u"True") || mString::iVal(a.text(0)) == 1; }},
        {1515, Text, u"TextToDate(source as text) as date"_s, [](A a) { return readDate(a.text(0)); }},
        {1516, Text, u"TextToNumber(source as text) as number"_s,
         [](A a) { return mString::Val(a.text(0)); }},
        {1512, Text, u"Trim(source as text) as text"_s, [](A a) { return a.text(0).trimmed(); }},
        {1517, Text, u"Upper(source as text) as text"_s, [](A a) { return a.text(0).toUpper(); }},

        {1600, Color, u"CMYColor(cyan as number, magenta as number, yellow as number) as color"_s,
         [](A a) { return mixed(1 - a.number(0), 1 - a.number(1), 1 - a.number(2)); }},
        {1601, Color, u"HSVColor(hue as number, saturation as number, value as number) as color"_s,
         [](A a) { return ofHue(a.number(0), a.number(1), a.number(2)); }},
        {1602, Color, u"RGBColor(red as number, green as number, blue as number) as color"_s,
         [](A a) { return mixed(a.whole(0) / 255.0, a.whole(1) / 255.0, a.whole(2) / 255.0); }},
    };
    return functions;
}
