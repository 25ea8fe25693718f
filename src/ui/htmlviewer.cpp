#include "ui/htmlviewer.h"

bHTMLViewer::bHTMLViewer()
{
    connect(this, &QTextBrowser::highlighted, this,
            [this](const QUrl &link) { NewStatusChanged(link.toString()); });
}

bHTMLViewer::~bHTMLViewer() = default;

void bHTMLViewer::load(const QString &url, const std::function<void()> &show)
{
    const QString before = documentTitle();
    NewDocumentBegin(url);
    show();
    if (documentTitle() != before)
        NewTitleChanged(documentTitle());
    NewDocumentComplete(url);
}

void bHTMLViewer::LoadPage(const QString &source, const QString &folder)
{
    setSearchPaths({folder});
    load({}, [&] { setHtml(source); });
}

void bHTMLViewer::doSetSource(const QUrl &url, QTextDocument::ResourceType type)
{
    if (!NewCancelLoad(url.toString()))
        load(url.toString(), [&] { ControlledView::doSetSource(url, type); });
}

QVariant bHTMLViewer::loadResource(int type, const QUrl &url)
{
    const QVariant found = ControlledView::loadResource(type, url);
    if (!found.isValid() && type != QTextDocument::ImageResource)
        NewError(url.toString());
    return found;
}

bool bHTMLViewer::canEdit(EditCommand command) const
{
    return command == EditCommand::SelectAll || (command == EditCommand::Copy && textCursor().hasSelection());
}

void bHTMLViewer::edit(EditCommand command)
{
    if (command == EditCommand::Copy)
        copy();
    if (command == EditCommand::SelectAll)
        selectAll();
}
