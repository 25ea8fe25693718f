// Shows a page with links. It loads nothing from the network.
#pragma once

#include "ui/control.h"

#include <QTextBrowser>
#include <functional>

class bHTMLViewer : public ControlledView<QTextBrowser> {
public:
    bHTMLViewer();
    ~bHTMLViewer() override;

    Event<bool(const QString &url)> NewCancelLoad; // for every page and link; true: it is not loaded
    Event<void(const QString &url)> NewDocumentBegin, NewDocumentComplete;
    Event<void(const QString &url)> NewError; // there is no such page
    Event<void(const QString &title)> NewTitleChanged;
    Event<void(const QString &url)> NewStatusChanged; // the link under the mouse; empty: none any more

    void LoadPage(const QString &file) { setSource(QUrl::fromLocalFile(file)); }
    void LoadPage(const QString &source, const QString &folder); // with the pictures in the folder

    bool canEdit(EditCommand command) const override;
    void edit(EditCommand command) override;

    QVariant loadResource(int type, const QUrl &url) override;

protected:
    void doSetSource(const QUrl &url, QTextDocument::ResourceType type) override;

private:
    void load(const QString &url, const std::function<void()> &show);
};
