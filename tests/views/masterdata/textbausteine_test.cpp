#include "masterdata.h"

#include "views/masterdata/textbausteinverwaltung.h"
#include "views/settings/benutzerbearbeiten.h"

using testing::ElementsAre;

namespace {

struct TextBlocks : Masterdata {
    void add(const QString &name, const QString &text)
    {
        cTextbaustein block(context);
        block.firma_id = 1;
        block.name = name;
        block.text = text;
        EXPECT_TRUE(block.Save(errors)) << said();
    }
    static QMenu &textsFor(bTextArea &field, QMenu &menu)
    {
        field.NewConstructContextualMenu(menu);
        return *menu.actions().last()->menu();
    }
};

} // namespace

TEST_F(TextBlocks, AreWrittenOnceAndInsertedIntoAMailSignature)
{
    add(u"Gruss"_s, u"Freundliche Grüsse"_s);
    bListBrowser &list = open(Content::Textbausteine).LBBrowser;
    {
        const InModal<wTextbausteinBearbeiten> editor([&](wTextbausteinBearbeiten &window) {
            EXPECT_EQ(window.windowTitle(), u"Neuer Textbaustein"_s);
            window.EFText.setText(u"Muster Treuhand AG\n8000 Zürich"_s);
            picture(window, u"textbaustein"_s);
            window.PBOK.click();
            EXPECT_EQ(messages().value(2), u"Der Textbaustein konnte nicht gesichert werden!"_s);
            type(window, u"Adresse"_s);
            window.PBOK.click();
        });
        command(u"RecordNew"_s);
    }
    EXPECT_THAT(texts(list, 1), ElementsAre(u"Adresse"_s, u"Gruss"_s));
    EXPECT_THAT(list.selectedRows(), ElementsAre(0));
    picture(*window, u"textbausteine"_s);

    const InModal<wBenutzerBearbeiten> user([&](wBenutzerBearbeiten &window) {
        QMenu empty, filled;
        EXPECT_THAT(captions(textsFor(window.EFSignaturText, empty).actions()),
                    ElementsAre(u"Adresse"_s, u"Gruss"_s));
        chooseItem(textsFor(window.EFSignaturText, empty), u"Adresse"_s);
        EXPECT_EQ(window.EFSignaturText.text(), u"Muster Treuhand AG\n8000 Zürich"_s);

        const InModal<wTextbausteinBearbeiten> editor([](wTextbausteinBearbeiten &block) {
            EXPECT_EQ(block.EFText.text(), u"Muster Treuhand AG\n8000 Zürich"_s);
            type(block, u"Signatur"_s);
            block.PBOK.click();
        });
        chooseItem(textsFor(window.EFSignaturText, filled), u"Als Vorlage definieren..."_s);
        window.dismiss();
    });
    openEditor(Content::Benutzer, toEdit(Access::Frei, 0), iQueryContext(), 0, window.get());
    EXPECT_THAT(texts(list, 1), ElementsAre(u"Adresse"_s, u"Gruss"_s, u"Signatur"_s));
}
