/*
 * Stores pictures with their measurements and a small preview, and reads pictures back by the
 * row's identifier. SetGrafik derives the preview and the measurements from the picture, so that
 * they match it.
 */
#include "business/masterdata/media.h"

#include "core/numbers.h"

const FieldTable &cMedia::fields() const
{
    static const FieldTable table(
        "MEDIA", "Name",
        {field<&cMedia::name>("Name"), field<&cMedia::art>("Art"), field<&cMedia::farbtiefe>("Farbtiefe"),
         field<&cMedia::hoehe>("Hoehe"), field<&cMedia::breite>("Breite"), field<&cMedia::notizen>("Notizen"),
         field<&cMedia::vorschau>("Vorschau", Heavy), field<&cMedia::m_grafik>("Grafik", Heavy)},
        OfFirmOrAll);
    return table;
}

bool cMedia::SetGrafik(const QImage &picture)
{
    // Converted before a field is touched: if that fails, the record keeps its former picture with
    // matching measurements. A null picture is accepted and sets size and depth to 0.
    const QByteArray stored = mGlobalFunctions::PictureToString(picture);
    if (stored.isEmpty() && !picture.isNull())
        return false;
    m_grafik = stored;
    vorschau = mGlobalFunctions::CreateThumbnail(picture, 100);
    farbtiefe = picture.depth();
    hoehe = picture.height();
    breite = picture.width();
    setWhole();
    return true;
}

void cMedia::check(Check &c)
{
    c.firm();
    c.require(!name.isEmpty(), u"Der Name ist nicht vorhanden!"_s);
    c.unique("Name", name, u"Der Name '%1' ist nicht eindeutig (wird bereits verwendet)!"_s.arg(name));
    c.require(art == Bild, u"Der Medientyp ist nicht gültig!"_s);
}

QString cMedia::inMillimeters(int pixels)
{
    // Takes 300 pixels to an inch of 25.4 mm, so 1200 pixels are 101.6 mm.
    return formatNumber(pixels * 25.4 / 300, u"#,###.0");
}

// Reads the first column of the row. A missing row and a failed query both give a null image, and
// no error is reported.
static QImage pictureIn(const iQueryContext &context, const QString &select, RowId id)
{
    const Rows rows = context.GetDB().select(select, {id});
    return rows.isEmpty() ? QImage() : mGlobalFunctions::StringToPicture(rows.first().value(0).toByteArray());
}

QImage cMedia::GetVorschau(const iQueryContext &context, RowId id)
{
    return pictureIn(context, u"SELECT Vorschau FROM MEDIA WHERE _rowid = ?"_s, id);
}

QImage cMedia::AttachmentGetPicture(const iQueryContext &context, RowId id)
{
    return pictureIn(context, u"SELECT Data FROM ATTACHMENT WHERE _rowid = ?"_s, id);
}
