/*
 * Declares by which period, area and texts the predefined attachments can be filtered, starts with
 * all years and joins the entered values into one line of text.
 */
#include "views/mail/filterattachment.h"

#include "business/mail/attachmentalias.h"

cFilterAttachment::cFilterAttachment(const iQueryContext &context)
    : cFilter(context,
              {{u"FILTER_ZEITRAUM_1"_s, u"Zeitraum"_s, Always, editPeriod()},
               {u"ATTACHMENT_BEREICH"_s, u"Bereich"_s, OnRequest,
                editChoice(u"bereich"_s, -1, cAttachmentAlias::CreateGruppeMenu)}},
              {{u"ATTACHMENT_NAME"_s, u"Dateiname enthält"_s, u"name"_s, OnRequest, u"Dateiname"_s},
               {u"ATTACHMENT_ART"_s, u"Art (z.B. PDF)"_s, u"art"_s, OnRequest, u"Art"_s},
               {u"ATTACHMENT_NOTIZEN"_s, u"Notizen enthält"_s, u"notizen"_s, OnRequest, u"Notizen"_s}})
{
    // Called here because an override of this class isn't reached while the base class is still
    // being built.
    ResetFilter();
}

// What mails can have is of use however old it is.
void cFilterAttachment::reset()
{
    SetPeriod({.art = Period::ALLE_JAHRE});
}

QString cFilterAttachment::GetFilterText() const
{
    return (QStringList(cFilter::GetFilterText()) + enteredTexts()).join(u" / "_s);
}
