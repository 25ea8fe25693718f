// An e-mail as it goes over the wire. It knows no database and writes no files.
#pragma once

#include "core/types.h"

#include <QStringList>

struct MailFile {
    QString name;
    QByteArray content;
};

struct EmailMessage {
    QString from;
    QStringList to, cc, bcc;
    QString subject;
    QString text;
    QList<MailFile> files;

    QString sender() const;         // the address alone
    QStringList recipients() const; // whom the server delivers to, each once
    QByteArray source() const;      // without the blind copies
};

// Addresses stand between commas, semicolons, blanks and line ends, in any mix.
QStringList mailAddresses(const QString &text);
