// For a page on which the user enters something, when its window closes or the page takes up something else.
#pragma once

#include "content/contentview.h"

// Shows him the page and asks. False: he goes on with what he was entering.
bool leavesUnsaved(const cContentViewContainer &page, const QString &question,
                   const std::function<bool()> &save);
