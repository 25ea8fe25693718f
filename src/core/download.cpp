#include "core/download.h"

#include "core/log.h"

#include <QEventLoop>
#include <QNetworkAccessManager>
#include <QNetworkReply>

std::optional<QByteArray> download(const QUrl &address)
{
    QNetworkAccessManager network;
    QNetworkRequest request(address);
    request.setTransferTimeout(10000);
    const std::unique_ptr<QNetworkReply> reply(network.get(request));
    QEventLoop waiting;
    QObject::connect(reply.get(), &QNetworkReply::finished, &waiting, &QEventLoop::quit);
    if (!reply->isFinished())
        waiting.exec(QEventLoop::ExcludeUserInputEvents);

    const int status = reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    if (reply->error() == QNetworkReply::NoError && status == 200)
        return reply->readAll();
    // Without what was asked for: that may be where somebody lives.
    const QString reason = status == 0
                               ? reply->errorString()
                               : reply->attribute(QNetworkRequest::HttpReasonPhraseAttribute).toString();
    systemLog(LogNotice, u"%1: %2 %3"_s.arg(address.toString(QUrl::RemoveQuery)).arg(status).arg(reason));
    return {};
}
