#include "content/textbausteine.h"

#include "business/masterdata/textbaustein.h"
#include "content/editors.h"
#include "ui/controls.h"

#include <QMenu>
#include <QTextDocumentFragment>

static void addTexts(QMenu &menu, bTextArea &field, const iQueryContext &context)
{
    if (!field.IsEnabled() || !field.isEnabled())
        return;
    QMenu *texts = menu.addMenu(u"Textbausteine"_s);
    const Kind *kind = findKind(Content::Textbausteine);
    if (kind && kind->editor && !field.text().isEmpty()) {
        texts->addAction(u"Als Vorlage definieren..."_s, &field, [&field, context] {
            const QString selected = field.textCursor().selection().toPlainText();
            openEditor(Content::Textbausteine, {Access::Textbausteine, Right::Neu}, context, 0, &field,
                       {{u"Text"_s, selected.isEmpty() ? field.text() : selected}});
        });
        texts->addSeparator();
    }
    ErrorList errors; // the menu only lacks what can't be read
    for (const cTextbaustein &text : list<cTextbaustein>(context, errors, {.order = u"Name"_s}))
        texts->addAction(plainCaption(text.name), &field,
                         [&field, inserted = text.text] { field.insertPlainText(inserted); });
    texts->setEnabled(!texts->isEmpty());
}

void offerTextbausteine(bTextArea &field, const iQueryContext &context)
{
    field.NewConstructContextualMenu = [&field, context](QMenu &menu) { addTexts(menu, field, context); };
}
