// A mail account: the server that sends the mails of a user, or of all. It belongs to no firm.
#pragma once

#include "persistence/lookup.h"

class cSMTPServer : public cDatabaseTable {
public:
    enum AUTHENTICATION_METHOD { Keine, Kennwort, KennwortMitAuthentifizierung, Erweitert, Last = Erweitert };

    using cDatabaseTable::cDatabaseTable;
    QString Description; // its name
    RowId Benutzer_id = 0;
    bool GlobalUserScope = false; // for all users, not only for its own

    QString ServerName;
    int PortNumber = 0;
    bool SecureTransfer = false;
    int ConnectionType = -1;     // SMTPSecureSocket::Version; -1 without secure transfer
    int SMTPConnectionMode = -1; // SMTPSecureSocket::Mode, the same

    AUTHENTICATION_METHOD Authentication = Keine;
    QString UserName;
    QString Password; // not in lists; the database holds it encrypted

    QString SenderEMailAddress;
    bool SenderEMailBCC = false; // who gets a copy of every mail

    const FieldTable &fields() const override;

    static QString GetAutenticationName(int method);
    static cMenuList ConnectionTypeGetMenuList();
    static cMenuList SMTPConnectionModeGetMenuList();

    // Which accounts a user may send with.
    static Selection ofUser(RowId user);
    static QList<RowId> GetRowIdsForUser(const iQueryContext &context, ErrorList &errors, RowId user);
    static cMenuList AuthenticationGetServerNamesList(const iQueryContext &context, ErrorList &errors);
    bool IsUserValidForMailServer(RowId user) const;

    // The account that new mails of the logged-in user start with. Another one is chosen when he can't use it
    // any more, and he is told when he has no account.
    static std::optional<cSMTPServer> preferred(const iQueryContext &context, RowId user, ErrorList &errors);
    void SetUserPListSettings() const;
    static void FindValidSMTPServer(const iQueryContext &context, RowId user);
    static QString noAccount(); // what he is told then

    // Of a user who is deleted: the administrator takes over what is for all users, the others go.
    static bool ChangeToAdminUser(Database &database, RowId user, ErrorList &errors);

protected:
    void NewSetBlank() override;
    bool NewLoadCascade(ErrorList &errors) override;
    bool NewBeforeCheckSave(ErrorList &errors, bool withChecks) override;
    void check(Check &c) override;
    bool NewDeleteCascade(ErrorList &errors) override;

private:
    QString m_encrypted;
    bool m_unreadable = false; // the key is missing; it stays as it is until another is entered
};
