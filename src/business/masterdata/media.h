// A picture that forms show by its name. Pictures of the firm 0 are for all firms.
#pragma once

#include "core/pictures.h"
#include "persistence/lookup.h"

template <>
struct Column<QImage> {
    static QImage read(const Statement &row, int column)
    {
        return mGlobalFunctions::StringToPicture(row.bytes(column));
    }
    static void bind(Statement &statement, int parameter, const QImage &value)
    {
        statement.bind(parameter, mGlobalFunctions::PictureToString(value));
    }
    static QVariant toVariant(const QImage &value) { return value; }
    static QImage fromVariant(const QVariant &value) { return value.value<QImage>(); }
};

class cMedia : public cDatabaseTable {
public:
    enum Art { Bild = 1 };

    using cDatabaseTable::cDatabaseTable;
    QString name;
    int art = Bild;
    int farbtiefe = 0, hoehe = 0, breite = 0;
    QString notizen;
    QImage vorschau;

    // Lists are without pictures: the database reads all of one to find the preview that lies behind it.
    QImage GetGrafik() const { return mGlobalFunctions::StringToPicture(m_grafik); }
    bool SetGrafik(const QImage &picture); // and what follows from it; false: it can't be stored
    static QImage GetVorschau(const iQueryContext &context, RowId id);

    static QString inMillimeters(int pixels); // when it is printed with 300 dots per inch

    const FieldTable &fields() const override;

    // From the table in which older databases kept pictures.
    static QImage AttachmentGetPicture(const iQueryContext &context, RowId id);

protected:
    void check(Check &c) override;

private:
    QByteArray m_grafik; // as it is stored, so that a picture of an unknown format is not lost
};
