// What the list of predefined attachments can be filtered by.
#pragma once

#include "content/filter.h"

class cFilterAttachment : public cFilter {
public:
    explicit cFilterAttachment(const iQueryContext &context);

    QString GetFilterText() const override;

protected:
    void reset() override;
};
