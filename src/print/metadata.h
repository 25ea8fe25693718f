// What accompanies a print: the name of its PDF file, what stands in the file's properties, and the mail that
// carries it. Each value has a key, which forms know too: "DOC_TITLE".
#pragma once

#include "core/dictionary.h"

class cZBScript;

class cQJMetaData {
public:
    cQJMetaData(); // by this user, with this program
    cQJMetaData(const QString &dateiName, const QString &jobtitle, const QString &mailTitle = {});

    QString LookupMetaData(const QString &key, const QString &missing = {}) const;
    void SetMetaData(const QString &key, const QString &value); // nothing without a key

    // The title is the name of the file as long as there is no other, the mail's subject the title. Neither
    // becomes empty.
    QString dateiName() const { return LookupMetaData(u"DOC_FILENAME"_s, u"dateiname"_s); }
    QString jobtitle() const { return LookupMetaData(u"DOC_TITLE"_s, dateiName()); }
    QString mailTitle() const { return LookupMetaData(u"DOC_MAILSUBJECT"_s, jobtitle()); }
    QString mailBody() const { return LookupMetaData(u"DOC_MAILBODY"_s); }
    void setDateiName(const QString &name) { m_docData.set(u"DOC_FILENAME"_s, name); }
    void setJobtitle(const QString &title);
    void setMailTitle(const QString &title);

    bool mailNoScript = false; // it is mailed without files

    cQJMetaData Clone() const; // for the document that is made of it: title and subject no longer follow

    static void DefineConstant(cZBScript &script); // DOC_TITLE and so on

private:
    Dictionary m_docData;
};
