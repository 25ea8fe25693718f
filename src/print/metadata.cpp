#include "print/metadata.h"

#include "business/users/currentuser.h"
#include "core/appdefines.h"
#include "script/zbscript.h"

cQJMetaData::cQJMetaData()
{
    static const QString stages[] = {u"(Development)"_s, u"(Alpha)"_s, u"(Beta)"_s, {}};
    const QString product = mAppDefinesGlobal::GetVersionString(AppText::ProductWithYear);
    const auto &[major, minor, bug, build, stage] = appVersion();
    SetMetaData(u"DOC_AUTHOR"_s, currentUser().benutzername);
    SetMetaData(u"DOC_CREATOR"_s, product);
    SetMetaData(u"DOC_PRODUCER"_s,
                u"%1 Version %2.%3.%4 %5"_s.arg(product).arg(major).arg(minor).arg(bug).arg(stages[stage]));
}

cQJMetaData::cQJMetaData(const QString &dateiName, const QString &jobtitle, const QString &mailTitle)
    : cQJMetaData()
{
    setDateiName(dateiName);
    setJobtitle(jobtitle);
    setMailTitle(mailTitle);
}

QString cQJMetaData::LookupMetaData(const QString &key, const QString &missing) const
{
    return m_docData.value(key, missing).toString();
}

void cQJMetaData::SetMetaData(const QString &key, const QString &value)
{
    if (!key.isEmpty())
        m_docData.set(key, value);
}

void cQJMetaData::setJobtitle(const QString &title)
{
    if (!title.isEmpty())
        m_docData.set(u"DOC_TITLE"_s, title);
}

void cQJMetaData::setMailTitle(const QString &title)
{
    if (!title.isEmpty())
        m_docData.set(u"DOC_MAILSUBJECT"_s, title);
}

cQJMetaData cQJMetaData::Clone() const
{
    cQJMetaData copy = *this;
    copy.setDateiName(dateiName());
    copy.setJobtitle(jobtitle());
    copy.setMailTitle(mailTitle());
    return copy;
}

void cQJMetaData::DefineConstant(cZBScript &script)
{
    for (const QString &key :
         {u"DOC_FILENAME"_s, u"DOC_TITLE"_s, u"DOC_SUBJECT"_s, u"DOC_KEYWORDS"_s, u"DOC_AUTHOR"_s,
          u"DOC_COMPANY"_s, u"DOC_PRODUCER"_s, u"DOC_CREATOR"_s, u"DOC_MAILADDRESS"_s, u"DOC_MAILSUBJECT"_s,
          u"DOC_MAILBODY"_s, u"DOC_MAILCOPY"_s, u"DOC_MAILBLINDCOPY"_s})
        script.ep.DefineConstant(key, key);
}
