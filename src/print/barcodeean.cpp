#include "core/numbers.h"
#include "print/barcodekinds.h"

// The digits in the left half. On the right dark and light change places, and some of those on the left stand
// there as a mirror shows the right one.
static const QByteArray leftDigits[] = {"0001101", "0011001", "0010011", "0111101", "0100011",
                                        "0110001", "0101111", "0111011", "0110111", "0001011"};

static QByteArray rightDigit(int digit)
{
    QByteArray modules = leftDigits[digit];
    for (char &module : modules)
        module = module == '1' ? '0' : '1';
    return modules;
}

static QByteArray mirroredDigit(int digit)
{
    QByteArray modules = rightDigit(digit);
    std::ranges::reverse(modules);
    return modules;
}

// The first of thirteen digits has no bars: it tells which of the next six are mirrored.
static const char *const mirroredPlaces[] = {"000000", "001011", "001101", "001110", "010011",
                                             "011001", "011100", "010101", "010110", "011010"};

static const Barcode::Sign edge{"101"}, centre{"01010"};

static bool isDigits(const QString &text, int least, int most)
{
    return mString::IsStringNumeric(text) && text.size() >= least && text.size() <= most;
}

QString cQJBarcode::CalcEAN_PZ(const QString &digits)
{
    if (!isDigits(digits, 7, 7) && !isDigits(digits, 12, 12))
        return {};
    int sum = 0, weight = 3; // of the last digit
    for (auto digit = digits.crbegin(); digit != digits.crend(); ++digit, weight = 4 - weight)
        sum += weight * digit->digitValue();
    return QString::number((10 - sum % 10) % 10);
}

BarcodeSigns ean13Signs(const QString &digits)
{
    if (!isDigits(digits, 12, 14))
        return {};
    const QString all = digits + cQJBarcode::CalcEAN_PZ(digits);
    const char *const mirrored = mirroredPlaces[all[0].digitValue()];
    QList<Barcode::Sign> signs{{"000000000", all[0]}, edge};
    for (int place = 1; place <= 12; ++place) {
        const int digit = all[place].digitValue();
        if (place == 7)
            signs << centre;
        signs.push_back({place > 6                    ? rightDigit(digit)
                         : mirrored[place - 1] == '1' ? mirroredDigit(digit)
                                                      : leftDigits[digit],
                         all[place]});
    }
    return signs << edge;
}

BarcodeSigns ean8Signs(const QString &digits)
{
    if (!isDigits(digits, 7, 8))
        return {};
    const QString all = digits + cQJBarcode::CalcEAN_PZ(digits);
    QList<Barcode::Sign> signs{edge};
    for (int place = 0; place < 8; ++place) {
        const int digit = all[place].digitValue();
        if (place == 4)
            signs << centre;
        signs.push_back({place < 4 ? leftDigits[digit] : rightDigit(digit), all[place]});
    }
    return signs << edge;
}

QString eanDigits(const QString &text)
{
    return QString(text).remove(u'-');
}

// A number of ten digits ends with a check digit of its own kind.
QString isbnDigits(const QString &text)
{
    const QString digits = eanDigits(text);
    return digits.size() == 10 ? u"978"_s + digits.first(9) : digits;
}

QString issnDigits(const QString &text)
{
    const QString digits = eanDigits(text);
    return (digits.size() < 9 ? u"977"_s + digits.left(7) : digits).leftJustified(12, u'0');
}
