// What an address on the web holds. While it is loaded, windows are painted but take no input.
#pragma once

#include "core/types.h"

#include <QByteArray>
#include <QUrl>
#include <optional>

// Nothing after any failure: no connection, 10 seconds without data, or an answer other than the content.
std::optional<QByteArray> download(const QUrl &address);
