// What pages and editors know of the main windows around them.
#pragma once

#include "content/contentview.h"

class iPageWindow {
public:
    virtual ~iPageWindow() = default;

    virtual RowId GetFirmaID() const = 0;
    virtual bool AddContent(Content content) = 0; // shows the page; false: there is none, or no right to it
    virtual void OpenPreferredWindows() = 0; // back to the page that the user had before what is due
    virtual bool SendCmd(Content content, ControlEigenschaft command, const QVariant &parameter = {}) = 0;

    virtual void FireInfo(cContentViewContainer &page, InfoTyp typ, const Dictionary &values) = 0;
    virtual void FireRefresh(bool later) = 0;

    // Records were changed: all of a kind, one of them, or any.
    virtual void UpdateContent(int content) = 0;
    virtual void UpdateList(int content, RowId row, int editMode) = 0;
    virtual void UpdateAllContent() = 0;
};
