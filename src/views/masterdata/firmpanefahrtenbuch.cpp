#include "views/masterdata/firmpanefahrtenbuch.h"

QString cTextFieldYear::GetFormattedValue() const
{
    return value().isValid() ? QString::number(value().year()) : QString();
}

std::optional<QDate> cTextFieldYear::read(const QString &typed) const
{
    constexpr int firstYear = 1900;
    if (typed.isEmpty())
        return QDate(mDateTime::GetCurrentDate().year(), 1, 1);
    const QDate day = mDateTime::ParseDateSystem(u"1.1."_s + typed);
    return day.isValid() && day.year() >= firstYear ? std::optional(day) : std::nullopt;
}

bool cTextFieldYear::accepts(const Key &character)
{
    return mString::IsChrNumeric(character.text.at(0));
}

std::optional<QDate> cTextFieldYear::step(const QDate &day, int size, int direction) const
{
    return size == 0 ? std::optional(day.addYears(direction)) : std::nullopt;
}

cFirmPaneFahrtenbuch::cFirmPaneFahrtenbuch(const RecordEditor<cFirma> &editor) : EditorPane(editor)
{
    EFErstesGeschJahr.setMaxLength(4);
    bind(EFErstesGeschJahr, &cFirma::wjBegin);
    TPFahrtenbuch.addPage(u"Fahrtenbuch"_s, form({{u"Erstes Berichtsjahr:"_s, chars(EFErstesGeschJahr, 6)}}));
    setLayout(column({fill(TPFahrtenbuch)}));
}
