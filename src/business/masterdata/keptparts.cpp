#include "business/masterdata/keptparts.h"

#include "core/text.h"

const QRegularExpression &includedPart()
{
    static const QRegularExpression include(u"(?:^|\\r)[ \\t]*#include[ (]*\"([^\"\\r]*)\""_s,
                                            QRegularExpression::CaseInsensitiveOption);
    return include;
}

// "Zeile (bisher)", "Zeile (bisher 2)"
static QString freeName(const QString &pattern)
{
    const iQueryContext context;
    const auto isTaken = [&](const QString &name) {
        return count(context, tableOf<cFormularNT>(context),
                     {.where = u"Name = ?"_s, .values = {name}, .ofAllFirms = true}) > 0;
    };
    QString name = pattern.arg(QString());
    for (int number = 2; isTaken(name); ++number)
        name = pattern.arg(u' ' + QString::number(number));
    return name;
}

bool KeptParts::keepForUsers(ErrorList &errors)
{
    const qsizetype before = errors.size();
    const iQueryContext context;
    for (cFormularNT &form : list<cFormularNT>(
             context, errors, {.where = u"NOT (Firma_id = 0 AND System)"_s, .ofAllFirms = true})) {
        if (!form.Load(form.GetRowID(), errors))
            return false;
        const QString script = withKeptParts(form.source, errors);
        if (script == form.source)
            continue;
        form.source = script;
        if (!form.SaveSource(errors))
            return false;
    }
    return errors.size() == before;
}

QString KeptParts::withKeptParts(const QString &script, ErrorList &errors)
{
    QString result;
    qsizetype copied = 0;
    for (auto found = includedPart().globalMatch(script); found.hasNext();) {
        const QRegularExpressionMatch name = found.next();
        result += QStringView(script).mid(copied, name.capturedStart(1) - copied);
        result += keptName(name.captured(1), errors);
        copied = name.capturedEnd(1);
    }
    return result + script.mid(copied);
}

// A part is another one too when one that it includes is.
QString KeptParts::keptName(const QString &part, ErrorList &errors)
{
    const auto found = std::ranges::find_if(
        m_delivered, [&](const auto &delivered) { return sameText(delivered.first, part); });
    if (found == m_delivered.end())
        return part;
    const auto &[name, delivered] = *found;
    if (m_names.contains(name))
        return m_names[name];
    m_names[name] = part; // for one that includes itself
    const QString script = withKeptParts(delivered.source, errors);
    if (!m_changed.contains(name) && script == delivered.source)
        return part;

    cFormularNT copy(delivered.context());
    if (!copy.Duplicate(delivered.GetRowID(), errors))
        return part;
    copy.name = freeName(name + u" (bisher%1)"_s);
    copy.beschreibung = u"So bleibt es für Formulare, die es schon enthielten. "_s + delivered.beschreibung;
    copy.source = script;
    copy.onlySystem = false;
    copy.Save(errors);
    return m_names[name] = copy.name;
}
