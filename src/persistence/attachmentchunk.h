// A piece of the content of an attached file, of a megabyte at most. Pieces count from 1 and lie one behind
// the other.
#pragma once

#include "persistence/record.h"

class cAttachmentChunk : public cDatabaseTable {
public:
    using cDatabaseTable::cDatabaseTable;
    enum { Largest = 1048576 };

    RowId attachmentItem_id = 0;
    int position = 0;
    QByteArray chunk;

    const FieldTable &fields() const override
    {
        using C = cAttachmentChunk;
        static const FieldTable table("ATTACHMENTCHUNK", "",
                                      {field<&C::attachmentItem_id>("AttachmentItem_id"),
                                       field<&C::position>("Position"), field<&C::chunk>("Chunk", Heavy)});
        return table;
    }

protected:
    void NewDuplicated(ErrorList &) override { attachmentItem_id = 0; } // a copy belongs to no file yet
};
