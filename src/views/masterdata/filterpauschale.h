// Which flat rates the page lists.
#pragma once

#include "business/masterdata/pauschale.h"
#include "content/filter.h"

class cFilterPauschale : public cFilter {
public:
    explicit cFilterPauschale(const iQueryContext &context);

    int art = 0; // chosen beside the list

    Pauschalensuche suche() const;
    bool isEditable(const QString &tag) const override;
    QString GetFilterText() const override;

private:
    QString ausland() const; // empty for all countries, and when the chosen one is gone
};
