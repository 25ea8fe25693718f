// The main window of a firm with the pages and editors of its master data.
#pragma once

#include "business/firm/firma.h"
#include "content/listpage.h"
#include "support/page.h"
#include "views/masterdata/firmabearbeiten.h"
#include "views/masterdata/kostenstellen.h"
#include "views/masterdata/steuersaetze.h"
#include "views/masterdata/waehrungen.h"

struct Masterdata : PagesOf<> {
    Masterdata()
    {
        cFirma firma(context);
        firma.name = u"Muster Treuhand AG"_s;
        firma.faLand = u"Schweiz"_s;
        firma.waehrung = u"CHF"_s;
        EXPECT_TRUE(firma.Save(errors)) << said();
        iCurrentFirm::ClearCache();
    }

    ListPageBase &open(Content content) { return PagesOf::open<ListPageBase>(content); }
};
