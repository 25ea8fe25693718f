// A script of 5,000 lines opens within 200 ms. A typed letter shows within 16 ms, also one that indents all
// lines.
#include "firm.h"
#include "views/forms/formularedit.h"
#include "windows.h"

#include <QKeyEvent>

// Times opening the form editor with a long script, and typing into the script field alone. Both
// take their text from here. openLongForm() stores the form first, as the editor finds it by its
// row id, while typeInLongForm() needs no database.
static cFormularNT longForm(const iQueryContext &context)
{
    cFormularNT form(context);
    form.name = u"Lang"_s;
    form.gruppe = cFormularNT::Fahrer;
    form.source = u"d\r"_s;
    // The first line is there already and each pass adds four, so 1,250 passes give 5,001 lines.
    while (form.source.count(u'\r') < 5000)
        form.source +=
            u"if(Summe > 5)\rset Summe to Summe + 1 ' weiter\r"
            "DrawText(\"Betrag \" + Format(Summe, \"#,##0.00\"), 0, 10.5, PAGE_WIDTH, 50)\rendif\r"_s;
    return form;
}

static void openLongForm(benchmark::State &state)
{
    const iQueryContext context = swissFirm();
    ErrorList errors;
    cFormularNT form = longForm(context);
    if (!form.Save(errors))
        return state.SkipWithError("not saved");
    const cFormData data(context);
    // grab() makes the window draw itself, and dismiss() closes it so that edit() can return.
    cWindowModal::whenShown = [](cWindowModal &window) {
        benchmark::DoNotOptimize(window.grab());
        window.dismiss();
    };
    for (auto _ : state)
        wFormularEdit::edit(context, form.GetRowID(), cFormularNT::Fahrer, data);
}
BENCHMARK(openLongForm)->Unit(benchmark::kMillisecond);

// In the first line, whose "do" begins a block with all the others.
static void typeInLongForm(benchmark::State &state)
{
    FTVXScriptField field;
    field.colours.setKeywords({u"DrawText"_s, u"if"_s, u"endif"_s, u"set"_s});
    field.resize(800, 600);
    field.setScript(longForm(iQueryContext()).source);
    field.show();
    // Behind the "d" of the first line: an "o" makes it "do", an "x" only "dx".
    field.moveCursor(QTextCursor::EndOfLine);
    const QString letter(QChar(char16_t(state.range(0))));
    const auto press = [&](int key, const QString &text) {
        QKeyEvent event(QEvent::KeyPress, key, {}, text);
        QApplication::sendEvent(&field, &event);
        benchmark::DoNotOptimize(field.grab());
    };
    for (auto _ : state) {
        // Qt's key codes for letters are those of the capitals, while the text keeps the small
        // letter.
        press(letter[0].toUpper().unicode(), letter);
        // Restores the "d" for the next round. A round is therefore two key presses, each with its
        // drawing.
        press(Qt::Key_Backspace, {});
    }
}
BENCHMARK(typeInLongForm)->Arg('x')->Arg('o')->Unit(benchmark::kMillisecond);

int main(int argc, char **argv)
{
    return runWithWindows(argc, argv);
}
