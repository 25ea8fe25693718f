#include "database/context.h"

#include "core/appdefines.h"
#include "core/log.h"
#include "core/session.h"
#include "database/database.h"

std::shared_ptr<Database> iQueryContext::database() const
{
    return m_database ? m_database : Session::current().business;
}

Database &iQueryContext::GetDB() const
{
    static Database closed;
    const std::shared_ptr<Database> open = database();
    return open ? *open : closed;
}

static void warnOfNoFirm()
{
    const QString warning = u"[cQueryBase.GetFirmaID] The value of 'firma_id' should not be '0'."_s;
    systemLog(LogWarning, warning);
    if (appVersion().stage != AppVersion::Final)
        Session::current().showAlert(warning);
}

RowId iQueryContext::GetFirmaID() const
{
    if (m_firma == 0)
        warnOfNoFirm();
    return m_firma;
}

RowId iQueryContext::GetUserID() const
{
    return m_user ? m_user : Session::current().userId;
}

QString iQueryContext::ToString() const
{
    return u"cQuery ZR fid:%1 uid:%2"_s.arg(m_firma).arg(GetUserID());
}
