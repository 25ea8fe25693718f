// Records by their identifiers, for lists whose rows name others: one query in place of one for each row.
#pragma once

#include "persistence/lookup.h"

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

// One for each identifier, in their order; what was deleted meanwhile is blank.
template <typename Record>
std::vector<Record> recordsOf(const iQueryContext &context, ErrorList &errors, const QList<RowId> &ids)
{
    auto found = CreateIDCache(list<Record>(context, errors, withIds(ids)));
    std::vector<Record> records;
    records.reserve(ids.size());
    for (const RowId id : ids)
        records.push_back(std::move(found.try_emplace(id, context).first->second));
    return records;
}
