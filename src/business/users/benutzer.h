// The users of the database and what each may do. They belong to no firm.
#pragma once

#include "business/users/access.h"
#include "persistence/lookup.h"

#include <map>

// The rights of a user in one firm. The entry of firm 0 holds those that concern all firms or the database.
struct cBenutzerZugriff {
    enum Status { VollerZugriff, Eingeschraenkt, KeinZugriff }; // the numbers are stored

    RowId firma_id = 0;
    QString firma; // its name
    Status status = KeinZugriff;
    std::map<Access, Rights> recht; // by area, when they are restricted

    bool has(Access area, Right right) const;
};

// What stands under the mails of a user.
struct cBenutzerSignatur {
    QString name, kurzname, email, telefon, signaturText;
};

class cBenutzer : public cDatabaseTable {
public:
    using cDatabaseTable::cDatabaseTable;

    QString benutzername;
    QString namenszeichen; // "admin" is the administrator, who may do everything
    QString geschlecht, abteilung, funktion, telefon, email;
    QString signaturText;
    QByteArray signaturBild;
    QString kennwort; // as hashPassword() made it
    bool kennwortLogin = false;

    std::vector<cBenutzerZugriff> zugriff; // for every firm, the entry of firm 0 first

    const FieldTable &fields() const override;

    bool IsAdmin() const { return sameText(namenszeichen, u"admin"); }
    void SetKennwort(const QString &password); // empty: he logs in without one
    // What the login asks for; without a password nothing.
    QString GetKennwortLogin() const { return kennwortLogin ? kennwort : QString(); }

    // Says more about a refusal when the whole firm is closed to the user.
    bool GrantAccess(ErrorList &errors, Access area, RowId firma, Right right = Right::Zugriff) const;
    void EnableAccessAll();
    bool LoadZugriff(ErrorList &errors); // for a new user, who has no access yet

    static std::vector<cBenutzer> GetList(const iQueryContext &context, ErrorList &errors); // by name
    static RowId GetValueRowID(const iQueryContext &context, const QString &name); // or short code; else 0
    // Empty texts when there is no such user.
    static cBenutzerSignatur GetSignatur(const iQueryContext &context, RowId id);
    static cBenutzerSignatur GetSignatur(const iQueryContext &context, const QString &name);

protected:
    void NewSetBlank() override { zugriff.clear(); }
    bool NewLoadCascade(ErrorList &errors) override { return LoadZugriff(errors); }
    void NewDuplicated(ErrorList &errors) override;
    void check(Check &c) override;
    bool NewSaveCascade(ErrorList &errors) override;
    void checkDelete(Check &c) override;
    bool NewDeleteCascade(ErrorList &errors) override;
};

namespace mBenutzer {

cMenuList GetMenuListStatus(); // of an entry

// Of the built-in user "System", hashed. Without one he can't log in.
QString SystemKennwort(const iQueryContext &context);
bool SetSystemKennwort(const iQueryContext &context, const QString &password, ErrorList &errors);

} // namespace mBenutzer
