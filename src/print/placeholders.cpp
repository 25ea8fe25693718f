#include "print/placeholders.h"

QString PostProzess(const QString &text, qsizetype pages, int copy, int copies)
{
    if (!text.contains(u'_')) // hardly one has
        return text;
    const auto ofCopies = [&](const QString &value) { return copies < 2 ? QString() : value; };
    const std::pair<QString, QString> placeholders[] = {
        {u"PAGE_COUNT"_s, QString::number(pages)},
        {u"DOC_COPY_NR_COUNT"_s, ofCopies(u"%1 von %2"_s.arg(copy).arg(copies))},
        {u"DOC_COPY_NUMBER"_s, ofCopies(QString::number(copy))},
        {u"DOC_COPY_COUNT"_s, ofCopies(QString::number(copies))},
    };
    QString result = text;
    for (const auto &[placeholder, value] : placeholders)
        result.replace(placeholder, value, Qt::CaseInsensitive);
    return result;
}
