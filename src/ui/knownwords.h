// What is typed and the texts that are known: names, places, reasons.
#pragma once

#include "core/types.h"

#include <QStringList>

// As the last one of that name is written; else as it is.
QString standardCase(const QString &text, const QStringList &known);

// The known text that continues the word or number that is being typed, else the standard case. What is
// complete stays so: Bern becomes no Bern Flughafen, and house 1 neither house 12 nor 1a. Where only known
// texts are valid, whole words are continued too.
QString completed(const QString &typed, const QStringList &known, bool onlyKnown = false);

// Those that contain what is typed; first those that begin so.
QStringList proposed(const QString &typed, const QStringList &known);
