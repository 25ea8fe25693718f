#include "business/masterdata/kostenstelle.h"
#include "business/vehicles/fahrer.h"
#include "content/pickerfield.h"
#include "content/pickerwindow.h"
#include "content/recordfields.h"
#include "core/userpreferences.h"
#include "support/drive.h"
#include "testdatabase.h"

using testing::ElementsAre;

namespace {

class PickKostenstelle : public PickerWindow<cKostenstelle> {
public:
    explicit PickKostenstelle(const PickerCall &call)
        : PickerWindow(call, {.settings = u"PickKostenstelle"_s,
                              .title = u"Auswahl Kostenstelle"_s,
                              .columns = {{u"Name"_s, 120, &cKostenstelle::name},
                                          {u"Beschreibung"_s, u"1*"_s, &cKostenstelle::beschreibung}},
                              .searched = {u"Name"_s, u"Beschreibung"_s}})
    {
    }
};

struct Pickers : BusinessDatabase {
    Pickers()
    {
        userPref().clear();
        setKinds(
            {{.content = Content::Kostenstellen, .picker = usePicker<PickKostenstelle, cKostenstelle>()}});
        for (const QString &name : {u"Einkauf"_s, u"Montage"_s, u"Montage West"_s}) {
            cKostenstelle kostenstelle(context);
            kostenstelle.firma_id = 1;
            kostenstelle.name = name;
            EXPECT_TRUE(kostenstelle.Save(errors)) << said();
        }
        field.context = context;
        field.NewPicked = [this] { ++picked; };
        window.setLayout(column({field, next}));
        window.show();
        field.setFocus();
    }
    ~Pickers() override { userPref().clear(); }

    void press(int key, const QString &text, const std::function<void(PickKostenstelle &)> &act)
    {
        const InModal<PickKostenstelle> picker(act);
        ::press(window, key, {}, text);
        QApplication::processEvents();
    }

    PickerField<cKostenstelle> field{&cKostenstelle::name};
    bTextField next;
    cWindow window;
    int picked = 0;
};

} // namespace

TEST_F(Pickers, TypingOpensThePicker)
{
    press(Qt::Key_M, u"M"_s, [](PickKostenstelle &picker) {
        EXPECT_EQ(picker.SFSuche.text(), u"M"_s);
        EXPECT_THAT(texts(picker.LBBrowser, 1), ElementsAre(u"Montage"_s, u"Montage West"_s));
        EXPECT_EQ(picker.LBBrowser.ListIndex(), -1);
        ::press(picker, Qt::Key_Down);
        ::press(picker, Qt::Key_Down);
        ::press(picker, Qt::Key_Return);
    });
    EXPECT_EQ(field.text(), u"Montage West"_s);
    EXPECT_EQ(picked, 1);
    EXPECT_EQ(window.focusWidget(), &next);

    field.setFocus();
    field.SetCursorToEnd(); // as after a click
    press(Qt::Key_M, u"M"_s, [](PickKostenstelle &picker) {
        EXPECT_EQ(picker.SFSuche.text(), u"M"_s);
        ::press(picker, Qt::Key_Escape);
    });

    field.SelectAll();
    ::press(window, Qt::Key_Backspace);
    EXPECT_EQ(field.record(), nullptr);
    EXPECT_EQ(picked, 2);
}

TEST_F(Pickers, ATextThatNamesNoRecordIsTypedOnInThePicker)
{
    ProposalField<cKostenstelle> title;
    title.context = context;
    cWindow entry;
    entry.setLayout(column({title}));
    entry.show();
    title.setFocus();
    const auto cancel = [&](int key, const QString &text) {
        const InModal<PickKostenstelle> picker([](PickKostenstelle &shown) {
            type(shown, u"esse"_s);
            ::press(shown, Qt::Key_Escape);
        });
        ::press(entry, key, {}, text);
        QApplication::processEvents();
    };
    cancel(Qt::Key_M, u"M"_s);
    EXPECT_EQ(title.text(), u"Messe"_s);
    EXPECT_EQ(title.cursorPosition(), 5);
    cancel(Qt::Key_Down, {}); // who looks for a record changes no text
    EXPECT_EQ(title.text(), u"Messe"_s);
}

TEST_F(Pickers, TextFromTheClipboardIsSearchedFor)
{
    QGuiApplication::clipboard()->setText(u"Montage W"_s);
    {
        const InModal<PickKostenstelle> picker([](PickKostenstelle &picker) {
            EXPECT_EQ(picker.SFSuche.text(), u"Montage W"_s);
            ::press(picker, Qt::Key_Return);
        });
        ::press(window, Qt::Key_V, Qt::ControlModifier);
        QApplication::processEvents();
    }
    EXPECT_EQ(field.text(), u"Montage West"_s);
    field.SelectAll();
    field.edit(EditCommand::Clear);
    next.setFocus();
    EXPECT_EQ(field.record(), nullptr);
    EXPECT_TRUE(field.text().isEmpty());
}

// As the desktop sends it, until it has given the focus to the picker.
Q_GUI_EXPORT void qt_handleKeyEvent(QWindow *window, QEvent::Type type, int key,
                                    Qt::KeyboardModifiers modifiers, const QString &text, bool repeated,
                                    ushort count);

TEST_F(Pickers, WhatIsTypedWhileAPickerOpensIsSearchedFor)
{
    press(Qt::Key_M, u"M"_s, [this](PickKostenstelle &picker) {
        for (const QChar letter : u"ontage w"_s)
            qt_handleKeyEvent(window.windowHandle(), QEvent::KeyPress, letter.toUpper().unicode(), {}, letter,
                              false, 1);
        EXPECT_EQ(picker.SFSuche.text(), u"Montage w"_s);
        EXPECT_EQ(field.text(), u"M"_s);
        ::press(picker, Qt::Key_Return); // it is the only one
        EXPECT_FALSE(picker.isVisible());
    });
    EXPECT_EQ(field.text(), u"Montage West"_s);
}

TEST_F(Pickers, WhoIsFasterThanThePickerLosesNothing)
{
    ::press(window, Qt::Key_M, {}, u"M"_s);
    next.setFocus();
    {
        const InModal<PickKostenstelle> picker([](PickKostenstelle &picker) {
            EXPECT_EQ(picker.SFSuche.text(), u"M"_s);
            ::press(picker, Qt::Key_Escape);
        });
        QApplication::processEvents();
    }
    EXPECT_TRUE(field.text().isEmpty());

    field.setFocus();
    ::press(window, Qt::Key_M, {}, u"M"_s);
    const InModal<cWindowModal> calendar([](cWindowModal &shown) {
        QApplication::processEvents(); // no picker comes and lies upon it
        shown.close();
    });
    cWindowModal().runModal();
}

TEST_F(Pickers, ACancelledPickerChangesNothing)
{
    struct Holder {
        std::shared_ptr<const cKostenstelle> kostenstelle;
    };
    const auto holder = std::make_shared<Holder>();
    holder->kostenstelle = byKey<cKostenstelle>(context, errors, u"Montage"_s);
    RecordFields<Holder> fields;
    fields.bind(field, &Holder::kostenstelle);
    fields.show(holder);
    EXPECT_EQ(field.text(), u"Montage"_s);

    press(Qt::Key_Down, {}, [](PickKostenstelle &picker) {
        EXPECT_EQ(picker.LBBrowser.ListIndex(), 0); // whose name it is
        ::press(picker, Qt::Key_Escape);
    });
    ::press(window, Qt::Key_End);
    field.insert(u"x"_s);
    next.setFocus();
    EXPECT_EQ(field.text(), u"Montage"_s);
    fields.take();
    EXPECT_EQ(holder->kostenstelle->name, u"Montage"_s);

    field.setRecord(nullptr);
    fields.take();
    EXPECT_EQ(holder->kostenstelle, nullptr);
}

// Journeys name their driver by the personnel number.
TEST_F(Pickers, StandForAReference)
{
    cFahrer driver(context);
    driver.firma_id = 1;
    driver.name = driver.matchcode = u"Caduff"_s;
    driver.personalNr = u"7"_s;
    ASSERT_TRUE(driver.Save(errors)) << said();
    struct Journey {
        Reference<cFahrer, QString> fahrer;
    };
    const auto journey = std::make_shared<Journey>();
    journey->fahrer = u"7"_s;
    PickerField<cFahrer> driverField{&cFahrer::matchcode};
    driverField.context = context;
    RecordFields<Journey> fields;
    fields.bind(driverField, &Journey::fahrer);
    fields.show(journey);
    EXPECT_EQ(driverField.text(), driver.matchcode);
    driverField.setRecord(nullptr);
    fields.take();
    EXPECT_FALSE(journey->fahrer.isSet());
    driverField.setRecord(std::make_shared<cFahrer>(driver));
    fields.take();
    EXPECT_EQ(journey->fahrer.key(), u"7"_s);
}
