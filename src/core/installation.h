// How this installation is set up, before any database is open: the file "Verdanix/Installation.json" among
// the user's configuration files, which only its owner can read, or the one that REISEKOSTEN_INSTALLATION
// names.
//
//     {"Schluessel": "…", "Adressen": {"Support": "https://hilfe.firma.example"}}
#pragma once

#include "core/errors.h"

#include <optional>

namespace installation {

QString settingsFile();

// With which database files are encrypted; empty: they are plain. Nothing when the settings can't be read:
// a file must never be plain by accident.
std::optional<QString> GetDBKey(ErrorList &errors);

// Where the maker is found, in place of the edition's own address; see core/appdefines.cpp for the names.
QString address(const QString &name);

bool setDBKey(const QString &key, ErrorList &errors);

} // namespace installation
