// Shows a page with links. It loads nothing from the network.
#pragma once

#include "ui/control.h"

#include <QTextBrowser>

class bHTMLViewer : public ControlledView<QTextBrowser> {
public:
    Event<bool(const QString &url)> NewCancelLoad; // for every page and link; true: it is not loaded

    void LoadPage(const QString &file) { setSource(QUrl::fromLocalFile(file)); }
    void LoadPage(const QString &source, const QString &folder) // with the pictures in the folder
    {
        setSearchPaths({folder});
        setHtml(source);
    }

protected:
    void doSetSource(const QUrl &url, QTextDocument::ResourceType type) override
    {
        if (!NewCancelLoad(url.toString()))
            ControlledView::doSetSource(url, type);
    }
};
