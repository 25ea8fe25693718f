// Records by their identifiers, for lists whose rows name others: one query in place of one for each row.
#pragma once

#include "core/types.h"

#include <unordered_map>
#include <vector>

// Of several with the same identifier the last.
template <typename Record>
std::unordered_map<RowId, Record> CreateIDCache(std::vector<Record> records)
{
    std::unordered_map<RowId, Record> cache;
    for (Record &record : records)
        cache.insert_or_assign(record.GetRowID(), std::move(record));
    return cache;
}
