#include "business/exchange/textexport.h"

#include "business/exchange/textfile.h"
#include "business/exchange/zuordnung.h"
#include "business/masterdata/konto.h"
#include "core/files.h"
#include "core/progress.h"
#include "database/onemoment.h"

void cTextExport::writeBookings(const QList<RowId> &trips, const QStringList &fields,
                                const TextArea::AddLine &add, ErrorList &errors)
{
    const auto accounts = ofFirm<Konten>(m_context, errors);
    if (!accounts)
        return;
    const ExportLine<cExportBuchung> texts(bookingFields(), fields);
    for (Reisebuchungen &trip : m_bookings.read(trips, errors)) {
        for (const cExportBuchung &booking :
             m_definition.ConvertForExport(trip.zeilen, trip.reise, *accounts))
            add(texts.of(booking));
        if (trip.reise.status != cReise::Exportiert)
            m_new.insert(trip.reise.reise_id, std::move(trip.zeilen));
    }
}

// The columns with the moment of a journey, of which most files hold only the day.
static QList<int> moments(const TextArea &area, const QStringList &fields)
{
    QList<int> columns;
    for (const TextFieldName &field : area.toWrite)
        if (field.kind == TextKind::Moment && fields.contains(field.name))
            columns << int(fields.indexOf(field.name));
    return columns;
}

// False after a failure, or when the user wants it to end.
bool cTextExport::writeRecords(const QStringList &fields, TextFile &file, Progress &progress,
                               ErrorList &errors)
{
    constexpr qsizetype atOnce = 256;
    const qsizetype before = errors.size();
    const TextArea &area = *textArea(m_definition.bereich);
    const QList<int> days = m_definition.fbFormatDateTime ? QList<int>() : moments(area, fields);
    const auto add = [&](QStringList texts) {
        for (const int column : days)
            texts[column].truncate(10);
        file.add(texts);
        ++m_lines;
    };
    const QList<RowId> rows =
        isOfBookings() ? m_bookings.trips(errors) : area.find(m_context, m_search, errors);
    progress.start({.title = m_definition.bereich + u" exportieren..."_s, .maximum = rows.size()});
    for (qsizetype i = 0; i < rows.size(); i += atOnce) {
        const QList<RowId> some = rows.mid(i, atOnce);
        std::optional<OneMoment> reading(m_context.GetDB());
        if (isOfBookings())
            writeBookings(some, fields, add, errors);
        else
            area.write(m_context, some, fields, add, errors);
        reading.reset();
        if (errors.size() > before || !progress.step(some.size()))
            return false;
    }
    return errors.size() == before;
}

static QString resultText(qsizetype lines, const QStringList &missing)
{
    QString text = lines == 1 ? u"Es wurde 1 Datensatz exportiert!"_s
                              : u"Es wurden %1 Datensätze exportiert!"_s.arg(lines);
    if (!missing.isEmpty())
        text += u"\n\nDiese Zeichen fehlen im Zeichensatz der Datei und wurden durch ? ersetzt: "_s +
                missing.join(u' ');
    return text;
}

std::optional<QString> cTextExport::write(const QString &path, Progress &progress, ErrorList &errors)
{
    if (!hasAllColumns(m_definition))
        return u"Es sind Fehler aufgetreten! Bitte überprüfen Sie die Exportdefinition!"_s;
    const QStringList fields = exportedFields(m_definition);
    const auto target = mFileSystem::CreateBinaryFile(path, errors);
    if (!target)
        return {};
    TextFile file(m_definition, *target);
    if (m_definition.feldnamen)
        file.add(fields);
    const bool isWhole = writeRecords(fields, file, progress, errors);
    const QString earlier = isOfBookings() ? m_bookings.frueherOffene() : QString();
    if (isWhole && m_lines > 0 && file.isComplete() && target->commit())
        return resultText(m_lines, file.missing()) + earlier;
    m_new.clear();
    if (progress.cancelled())
        return u"Der Export wurde abgebrochen!"_s;
    if (isWhole && m_lines == 0)
        return !QFile::exists(path) || mFileSystem::DeleteFile(path, errors)
                   ? std::optional(u"Es wurden keine Daten für den Export gefunden!"_s + earlier)
                   : std::nullopt;
    if (isWhole)
        fail(errors, u"FileSystem-Error!"_s);
    return {};
}
