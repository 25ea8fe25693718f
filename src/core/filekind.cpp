#include "core/filekind.h"

#include "core/numbers.h"
#include "core/text.h"

#include <QFileInfo>
#include <QMimeDatabase>

static constexpr struct {
    const char16_t *kind;
    const char16_t *extensions;
} fileKinds[] = {
    {u"Bilddatei",
     u" bmp gif img jpc jpeg jpg pal pbm pcx pgm plt png ppm ras rgb rgba rle sgi sun tga tiff wmf xwd "},
    {u"Postscript Datei", u" eps "},
    {u"Video", u" asf avi m4v mkv mp4 mpg mpeg mpe mpv mov wmv qt rm divx "},
    {u"Audio", u" au wav mp2 mp3 aac cda ogg wma midi ra snd "},
    {u"PDF Dokument", u" pdf "},
    {u"Archiv", u" zip rar 7z "},
    {u"Microsoft Word Dokument", u" doc docx "},
    {u"Microsoft Excel Dokument", u" xls xlsx "},
    {u"SQLite Datenbank Datei", u" sdb "},
};

QString getDesc(const QString &extension, const QString &missing)
{
    if (extension.isEmpty())
        return missing;
    for (const auto &[kind, extensions] : fileKinds) {
        if (containsText(extensions, u' ' + extension + u' '))
            return QString::fromUtf16(kind);
    }
    return extension.toLower() + u" Datei"_s;
}

QString GetFileTypeDescription(const QString &path)
{
    const QFileInfo file(path);
    if (!file.exists())
        return {};
    if (file.isDir())
        return u"Ordner oder Anwendung"_s;
    const QMimeType type = QMimeDatabase().mimeTypeForFile(file, QMimeDatabase::MatchExtension);
    return type.isDefault() || type.comment().isEmpty() ? getDesc(file.suffix(), u"unbekannt"_s)
                                                        : type.comment();
}

qint64 addFileSize(qint64 sum, qint64 bytes)
{
    constexpr qint64 most = 1'000'000'000'000'000;
    return std::clamp<qint64>(sum, 0, most) + std::clamp<qint64>(bytes, 0, most);
}

QString CalculateFileSize(qint64 bytes)
{
    static constexpr struct {
        double size;
        QStringView pattern, name;
    } units[] = {{1e9, u"#.00", u"GB"}, {1e6, u"#.0", u"MB"}, {1e3, u"#", u"KB"}};
    for (const auto &unit : units) {
        if (double(bytes) > unit.size)
            return u"%1 %2"_s.arg(formatNumber(double(bytes) / unit.size, unit.pattern), unit.name);
    }
    return QString::number(bytes) + u" Byte"_s;
}
