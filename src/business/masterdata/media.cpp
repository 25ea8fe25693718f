#include "business/masterdata/media.h"

const FieldTable &cMedia::fields() const
{
    static const FieldTable table(
        "MEDIA", "Name",
        {field<&cMedia::name>("Name"), field<&cMedia::art>("Art"), field<&cMedia::farbtiefe>("Farbtiefe"),
         field<&cMedia::hoehe>("Hoehe"), field<&cMedia::breite>("Breite"), field<&cMedia::notizen>("Notizen"),
         field<&cMedia::vorschau>("Vorschau"), field<&cMedia::m_grafik>("Grafik", Heavy)},
        OfFirmOrAll);
    return table;
}

void cMedia::SetGrafik(const QImage &picture)
{
    m_grafik = mGlobalFunctions::PictureToString(picture);
    vorschau = mGlobalFunctions::CreateThumbnail(picture, 100);
    farbtiefe = picture.depth();
    hoehe = picture.height();
    breite = picture.width();
    setWhole();
}

void cMedia::check(Check &c)
{
    c.firm();
    c.require(!name.isEmpty(), u"Der Name ist nicht vorhanden!"_s);
    c.unique("Name", name, u"Der Name '%1' ist nicht eindeutig (wird bereits verwendet)!"_s.arg(name));
    c.require(art == Bild, u"Der Medientyp ist nicht gültig!"_s);
}

QImage cMedia::AttachmentGetPicture(const iQueryContext &context, RowId id)
{
    const Rows rows = context.GetDB().select(u"SELECT Data FROM ATTACHMENT WHERE _rowid = ?"_s, {id});
    return rows.isEmpty() ? QImage() : mGlobalFunctions::StringToPicture(rows.first().value(0).toByteArray());
}
