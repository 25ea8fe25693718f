// A piece of text that the users insert under its name.
#pragma once

#include "persistence/lookup.h"

class cTextbaustein : public cDatabaseTable {
public:
    using cDatabaseTable::cDatabaseTable;
    QString name, text;

    const FieldTable &fields() const override;

protected:
    void check(Check &c) override;
};
