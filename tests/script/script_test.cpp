#include "outcome.h"
#include "script/zbscript.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// Runs a script whose lines are divided by "|". The outcome is what "msgBox" showed, then the error.
struct TestScript {
    cZBScript script;
    QStringList shown;
    Dictionary others; // scripts that can be included

    TestScript()
    {
        script.host.message = [this](const QString &text) {
            shown << text;
            return text == u"cancel";
        };
        script.host.beep = [this] { shown << u"beep"_s; };
        script.host.load = [this](const QString &name, QString &source) {
            source = lines(others.text(name));
            return others.has(name);
        };
    }

    static QString lines(QString text) { return text.replace(u'|', u'\r'); }

    QString run(const QString &source)
    {
        ErrorList errors;
        shown.clear();
        script.Run(lines(source), errors);
        if (script.error) {
            shown << u"%1 [%2: %3+%4]"_s.arg(script.errorMsg)
                         .arg(script.errorLine)
                         .arg(script.errorSelStart)
                         .arg(script.errorSelLenght);
        }
        for (const cErrorLog &error : errors) {
            EXPECT_EQ(error.msg, script.errorMsg);
            EXPECT_EQ(error.line, script.errorLine);
            EXPECT_EQ(error.selLenght, script.errorSelLenght);
        }
        return shown.join(u' ');
    }
};

struct ScriptCase {
    QString source;
    QString outcome;
};

void expectScripts(std::span<const ScriptCase> cases)
{
    for (const ScriptCase &c : cases)
        EXPECT_EQ(TestScript().run(c.source), c.outcome) << c.source.toStdString();
}

} // namespace

TEST(Script, RunsStatements)
{
    const ScriptCase cases[] = {
        {u"dim n as number = 2 * 3 | set n to n + 1 | msgBox(NumToText(n))"_s, u"7"_s},
        {u"dim t as TEXT 'note = 1 | msgBox(\"<\" + t + \">\")"_s, u"<>"_s},
        {u"const a AS text = \"x = y\" 'note | msgBox a"_s, u"x = y"_s},
        {u"dim t as text | set t TO \"a to b\" | msgBox(t)"_s, u"a to b"_s},
        {u"  ' comment | | (1) | BEEP | beep ' x| beep(1)"_s,
         u"beep beep Syntax error: Too many parameters! [5: 0+4]"_s},
        {u"dim"_s, u"Syntax error: Name expected! [0: 0+3]"_s},
        {u"dim a"_s, u"Syntax error: 'as' expected! [0: 0+3]"_s},
        {u"dim a as"_s, u"Syntax error: Type expected! [0: 0+3]"_s},
        {u"dim a as text 1"_s, u"Syntax error: '=' expected! [0: 0+3]"_s},
        {u"dim a as text="_s, u"Syntax error: Value expected! [0: 0+3]"_s},
        {u"const a as text"_s, u"Syntax error: '=' expected! [0: 0+5]"_s},
        {u"set"_s, u"Syntax error: Name expected! [0: 0+3]"_s},
        {u"set a b to 1"_s, u"Syntax error: 'to' expected! [0: 0+3]"_s},
        {u"set a to"_s, u"Syntax error: Value expected! [0: 0+3]"_s},
        {u"set to to"_s, u"Syntax error: Value expected! [0: 0+3]"_s},
        {u"set to 5"_s, u"Syntax error: 'to' expected! [0: 0+3]"_s},
        {u"set m to 1"_s, u"The Variable 'm' does not exist! [0: 0+3]"_s},
        {u"dim n as number | set n to \"a\""_s,
         u"Wrong data type: number expected, but get text! [1: 0+3]"_s},
        {u"dim a as number | dim A as number"_s,
         u"The Variable 'A' has the same name as another variable! [1: 0+3]"_s},
        {u"msgBox(1)"_s, u"Runtime error, wrong data type: text expected, but get number! [0: 0+6]"_s},
        {u"msgBox"_s, u"Syntax error: Too few parameters! [0: 0+6]"_s},
        {u"beep || foo(1)"_s, u"There is no Command with this Name! [2: 0+3]"_s},
        {u"dim\tcount as number"_s, u"There is no Command with this Name! [0: 0+8]"_s},
    };
    expectScripts(cases);
}

TEST(Script, FollowsBranchesAndLoops)
{
    const ScriptCase cases[] = {
        {u"if(1 = 2)|beep|elseif TRUE|msgBox(\"a\")|elseif(x)|beep|else|beep|endif"_s, u"a"_s},
        {u"if false|if x|beep|elseif y|beep|else|beep|endif|dim a as number|foo2|endif"_s,
         u"There is no Command with this Name! [9: 0+4]"_s},
        {u"if false|if x|beep|elseif y|beep|else|beep|endif|exit|msgBox(1)|else|beep|endif"_s, u"beep"_s},
        {u"if"_s, u"Syntax error: Too few parameters! [0: 0+2]"_s},
        {u"if 1"_s, u"Runtime error, wrong data type: boolean expected, but get number! [0: 0+2]"_s},
        {u"if true|else|else"_s, u"Runtime error: Missing 'if'-Statement! [2: 0+4]"_s},
        {u"if true|else|elseif true"_s, u"Runtime error: Missing 'if'-Statement! [2: 0+6]"_s},
        {u"beep|endif"_s, u"beep Runtime error: Missing 'if'-Statement! [1: 0+5]"_s},
        {u"do|if true|if true|exitloop 'out|endif|endif|loop|beep"_s, u"beep"_s},
        {u"dim i as number|do|set i to i + 1|exitloop(i > 2)|beep|loop|msgBox(NumToText(i))"_s,
         u"beep beep 3"_s},
        {u"do|exitloop true|do|beep|loop|beep|loop|msgBox(\"end\")"_s, u"end"_s},
        {u"loop"_s, u"Runtime error: Missing 'do'-Statement! [0: 0+4]"_s},
        {u"exitloop"_s, u"Runtime error: Missing 'do'-Statement! [0: 0+8]"_s},
        {u"do|exitloop"_s, u"Runtime error: Missing 'loop'-Statement! [1: 0+8]"_s},
        {u"beep|do"_s, u"beep Runtime error: Missing 'loop'-Statement! [1: 0+2]"_s},
        {u"do|if true"_s, u"Runtime error: Missing 'endif'-Statement! [1: 0+2]"_s},
        {u"do|if true|loop|endif"_s, u"Runtime error: Incomplete 'if'-Statement! [2: 0+4]"_s},
        {u"do|if true|exit|loop"_s, u""_s},
    };
    expectScripts(cases);
    TestScript check;
    check.script.test = true;
    EXPECT_EQ(check.run(u"do|do|beep|exit|loop|loop|msgBox(\"end\")"_s), u"beep"_s);
    EXPECT_EQ(check.run(u"do|do|exitloop(1 > 2)|beep|loop|exitloop(1 > 2)|loop|msgBox(\"end\")"_s),
              u"beep end"_s);
    const QString endless = u"Runtime error: Missing 'exitloop'-Statement! [%1: 0+2]"_s;
    EXPECT_EQ(check.run(u"beep|do|beep|loop"_s), u"beep beep "_s + endless.arg(1));
    EXPECT_EQ(check.run(u"do|do|exitloop(1 > 2)|loop|loop"_s), endless.arg(0)) << "only the inner one ends";
}

TEST(Script, EndlessLoopsEnd)
{
    TestScript loop;
    loop.script.maxEffort = 1'000'000;
    EXPECT_EQ(loop.run(u"do|loop"_s), u"Runtime error: The script takes too long! [1: 0+4]"_s);
    EXPECT_EQ(loop.run(u"beep"_s), u"beep"_s); // each run has its own limit

    int turns = 0;
    loop.script.host.pause = [&] { return ++turns == 3; };
    EXPECT_EQ(loop.run(u"do|msgBox(\"cancel\")|loop"_s),
              u"cancel Runtime error: The script was cancelled! [1: 0+6]"_s);
    EXPECT_EQ(loop.run(u"do| |loop"_s), u"Runtime error: The script was cancelled! [2: 0+4]"_s);
}

TEST(Script, IncludesOthers)
{
    TestScript host;
    host.others = {{u"a"_s, u"#include \"empty\"|#include \"b\"|beep"_s},
                   {u"b"_s, u"msgBox(1)"_s},
                   {u"empty"_s, u""_s},
                   {u"self"_s, u"beep|#include \"self\""_s},
                   {u"bad"_s, u"|foo"_s}};
    EXPECT_EQ(host.run(u"||#INCLUDE \"a\""_s),
              u"Runtime error, wrong data type: text expected, but get number! [2: 0+6]"_s);
    EXPECT_EQ(host.run(u"beep|if false|#include \"none\"|endif"_s),
              u"Runtime error: Include-Script 'none' does not exist! [2: 0+8]"_s);
    EXPECT_EQ(host.run(u"|#include \"self\""_s), u"Runtime error: Too many includes! [1: 0+8]"_s);
    EXPECT_EQ(host.run(u"|#include \"bad\""_s), u"There is no Command with this Name! [1: 0+8]"_s);
    EXPECT_EQ(host.run(u"#include 1"_s),
              u"Runtime error, wrong data type: text expected, but get number! [0: 0+8]"_s);

    cZBScript without(nullptr, {}, {}, false);
    EXPECT_TRUE(without.SplitCommands(u"#include \"a\""_s).isEmpty());
    EXPECT_EQ(without.errorMsg, u"There is no Command with this Name!"_s);
    EXPECT_EQ(without.GetListCommands().value(1), u"const name as type = value"_s);
}

TEST(Script, ResetForgetsNamesAndErrorsButNotTheCallersList)
{
    TestScript host;
    ErrorList errors;
    host.script.Run(u"dim a as number\rset a to 1 / 0"_s, errors);
    host.script.SaveVariables();
    EXPECT_EQ(errors.size(), 1);
    host.script.ep.Calculate(u"1 +"_s);
    host.script.Reset();
    EXPECT_EQ(errors.size(), 1);
    EXPECT_FALSE(host.script.error || host.script.ep.error);
    // Neither does an error of the calculator return with the next definition.
    host.script.ep.Calculate(u"1 +"_s);
    EXPECT_EQ(host.run(u"dim a as number|beep"_s), u"beep"_s);
    host.script.Reset();
    host.script.RestoreVariables();
    EXPECT_EQ(host.run(u"msgBox(NumToText(a))"_s), u"0"_s);
}

// As a form's do, document by document.
TEST(Script, CommandsServeOneScriptAfterTheOther)
{
    QList<cZBSCommand> commands;
    QStringList shown;
    ErrorList errors;
    for (const int year : {2025, 2026}) {
        TestData data;
        data.values = {{u"Ort"_s, u"Ort %1"_s.arg(year)}};
        cZBScript script(&data);
        script.host.message = [&](const QString &text) {
            shown << text;
            return false;
        };
        script.ep.DefineConstant(u"Jahr"_s, year);
        if (commands.isEmpty())
            commands = script.SplitCommands(
                u"dim n as number\rset n to n + Jahr\rmsgBox(NumToText(n))\rmsgBox(Ort)"_s);
        script.Run(commands, errors);
    }
    EXPECT_TRUE(errors.isEmpty());
    EXPECT_THAT(shown, ElementsAre(u"2025"_s, u"Ort 2025"_s, u"2026"_s, u"Ort 2026"_s));
}

TEST(Script, NamesArePutBack)
{
    NamedValues values;
    values.define(u"a"_s, 1);
    const NamedValues::Copy before = values.copy();
    ScriptValue *const place = values.find(u"a"_s);
    *place = 2;
    values.restore(before);
    EXPECT_EQ(*place, ScriptValue(1));
    EXPECT_EQ(values.changes(), before.changes);

    values.define(u"b"_s, 3);
    values.restore(before);
    EXPECT_THAT(values.list(), ElementsAre(u"a (number)"_s));
    EXPECT_NE(values.changes(), before.changes);
}

TEST(Script, ParametersAreDividedOutsideParenthesesAndQuotes)
{
    using mZBScript::GetParameter;
    EXPECT_THAT(GetParameter(u"(a, g(b, c), \"x, (y\") 'note"_s),
                ElementsAre(u"a"_s, u"g(b, c)"_s, u"\"x, (y\""_s));
    EXPECT_THAT(GetParameter(u"(Replace(x, \"(\", \")\"), 2)"_s),
                ElementsAre(u"Replace(x, \"(\", \")\")"_s, u"2"_s));
    EXPECT_THAT(GetParameter(u"()"_s), ElementsAre());
    EXPECT_THAT(GetParameter(u" ' note"_s), ElementsAre());
    EXPECT_THAT(GetParameter(u"(a,)"_s), ElementsAre(u"a"_s));
    EXPECT_THAT(GetParameter(u"(a,"_s), ElementsAre(u"a"_s));
    EXPECT_THAT(GetParameter(u"(a)) b"_s), ElementsAre(u"a"_s));
    EXPECT_THAT(GetParameter(u" x(1)"_s), ElementsAre(u"x1"_s));
    const struct {
        QString source, message;
    } wrong[] = {{u"(,a)"_s, u"Parameter is not valid!"_s},
                 {u"(a,,b)"_s, u"Parameter is not valid!"_s},
                 {u" \"hi\""_s, u"Parameter is not valid!"_s},
                 {u"(a"_s, u"Parentheses expression is not valid!"_s},
                 {u"(\"a"_s, u"String incompletely!"_s}};
    for (const auto &c : wrong) {
        try {
            GetParameter(c.source);
            ADD_FAILURE() << c.source.toStdString();
        } catch (const ScriptError &error) {
            EXPECT_EQ(error.message, c.message) << c.source.toStdString();
        }
    }
}

TEST(Script, HostsAddCommands)
{
    QStringList drawn;
    cZBScript *self = nullptr;
    const auto draw = [&](cZBSCommand &command) {
        for (const ScriptValue &value : std::as_const(command.paramValue))
            drawn << value.toText();
    };
    using namespace mZBCalc;
    cZBScript script(
        nullptr,
        {{2000, 200, u"#BeginPage"_s, {}, u"#BeginPage"_s, u"#BeginPage"_s, {}},
         {2116, 201, u"Hint"_s, {text}, u"Hint(key)"_s, u"Hint(key as text)"_s, draw, true},
         {2200, 202, u"Draw"_s, {number, optional, boolean}, u"Draw(x[, y])"_s, u"Draw(..)"_s, draw},
         {2302, 203, u"Stop"_s, {}, u"Stop"_s, u"Stop"_s, [&](cZBSCommand &) { self->Exit(); }}},
        {{2100, 4, u"Forget(result as number) as number"_s, [&](const Arguments &a) {
              self->ep.variable.clear();
              return a[0];
          }}});
    self = &script;
    const auto run = [&](const QString &source) {
        ErrorList errors;
        drawn.clear();
        script.Run(source, errors);
        return (drawn << script.errorMsg).join(u' ');
    };
    EXPECT_EQ(run(u"Draw(1 + 1, true)\rif true\rStop\rDraw(3)"_s), u"2 True "_s);
    EXPECT_EQ(run(u"if false\r#BeginPage\rendif\rhint(\"a\")"_s), u"a "_s);
    EXPECT_EQ(run(u"#BeginPage"_s), u"Runtime error: Unknown command occured!"_s);
    EXPECT_EQ(run(u"Draw"_s), u"number expected, but get none!"_s);
    EXPECT_EQ(run(u"Draw(1, 2)"_s), u"boolean expected, but get number!"_s);
    EXPECT_EQ(run(u"Draw(1, true, 2)"_s), u"Too many parameters!"_s);
    EXPECT_EQ(run(u"dim a as number\rset a to Forget(1)"_s), u"The Variable 'a' does not exist!"_s);
    EXPECT_EQ(run(u"Draw(1 / 0, x)"_s), u"Division by zero!"_s);

    const QStringList commands = script.GetListCommandNames();
    EXPECT_EQ(commands.mid(13), QStringList({u"msgBox"_s, u"beep"_s, u"--"_s, u"#BeginPage"_s, u"--"_s,
                                             u"Draw"_s, u"--"_s, u"Stop"_s}));
    EXPECT_THAT(script.GetListKeyWord(), testing::Not(testing::Contains(u"Hint"_s)));
    EXPECT_EQ(script.GetListHelp().text(u"BeginPage"_s), u"#BeginPage"_s);
    EXPECT_EQ(script.GetListHelp().text(u"hint"_s), u"Hint(key as text)"_s);
    EXPECT_EQ(script.GetHelpForCommand(u"MSGBOX"_s), u"msgbox(msg as text)"_s);
    EXPECT_EQ(script.GetHelpForCommand(u"round"_s), u"Round(value as number) as number"_s);
}
