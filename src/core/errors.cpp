#include "core/errors.h"

#include "core/datetime.h"

cErrorLog::cErrorLog(const QString &message, int line)
    : msg(message),
      line(line),
      timeStamp(mDateTime::GetCurrentDateTime())
{
}

cErrorLog::cErrorLog(const QString &id, const QString &message)
    : id(id),
      msg(message),
      timeStamp(mDateTime::GetCurrentDateTime())
{
}

QString cErrorLog::LogToString(const ErrorList &errors)
{
    QStringList messages;
    for (const cErrorLog &error : errors)
        messages << error.msg;
    return messages.join(u'\r');
}

bool fail(ErrorList &errors, const QString &message)
{
    errors << cErrorLog(QString(), message);
    return false;
}

bool fail(ErrorList &errors, int code, const QString &message)
{
    errors << cErrorLog(QString::number(code), message);
    return false;
}

static QString textOf(int type, std::initializer_list<const char16_t *> texts)
{
    if (type < 0 || type >= int(texts.size()))
        return u"Fehlertyp nicht bekannt."_s;
    return QString::fromUtf16(texts.begin()[type]);
}

TransactionException::TransactionException(int type)
    : SystemException(textOf(type, {u"Transaktion konnte nicht gestartet werden.",
                                    u"Transaktion konnte nicht beendet werden.",
                                    u"Transaktion konnte nicht abgebrochen werden."})),
      type(type)
{
}

DatabaseException::DatabaseException(int type)
    : SystemException(textOf(
          type, {u"Datensatz konnte nicht geladen werden.", u"Datensatz konnte nicht erzeugt werden.",
                 u"Datensatz konnte nicht aktualisiert werden.", u"Datensatz konnte nicht gelöscht werden.",
                 u"Datensatz wurde bereits von einem anderen Benutzer bzw. Prozess "
                 u"geändert oder gelöscht."})),
      type(type)
{
}
