#include "outcome.h"

#include <gmock/gmock.h>

namespace {

struct ExpressionCase {
    QString expression;
    QString outcome;
};

void expectOutcomes(cZBCalc &calc, std::span<const ExpressionCase> cases)
{
    for (const ExpressionCase &c : cases)
        EXPECT_EQ(outcome(calc, c.expression), c.outcome) << c.expression.toStdString();
}

} // namespace

TEST(Expression, IsComputedByPriority)
{
    cZBCalc calc;
    const ExpressionCase cases[] = {
        {u"1 + 2 * 3"_s, u"7"_s},
        {u"(1 + 2) * 3"_s, u"9"_s},
        {u"8 / 2 / 2"_s, u"2"_s},
        {u"1 - 2 - 3"_s, u"-4"_s},
        {u"2 ^ 3 ^ 2"_s, u"64"_s},
        {u"-2 ^ 2"_s, u"4"_s},
        {u"1 + 2 * 3 = 7 AND TRUE"_s, u"True"_s},
        {u"TRUE OR FALSE AND FALSE"_s, u"False"_s},
        {u"NOT TRUE AND FALSE"_s, u"True"_s}, // "NOT" reaches to the end of its group
        {u"(NOT TRUE) AND FALSE"_s, u"False"_s},
        {u"NOT 1 = 2"_s, u"True"_s},
        {u"TRUE and not false Or TRUE"_s, u"False"_s},
        {u"((5))"_s, u"5"_s},
    };
    expectOutcomes(calc, cases);
}

TEST(Expression, IsCutIntoElements)
{
    cZBCalc calc;
    const ExpressionCase cases[] = {
        {u"3-5"_s, u"-2"_s},
        {u"3--5"_s, u"8"_s},
        {u"2 * -1"_s, u"-2"_s},
        {u"(-5)"_s, u"-5"_s},
        {u".5 + 5."_s, u"5.5"_s},
        {u"1<=2"_s, u"True"_s},
        {u"\"a b+c\""_s, u"a b+c"_s},
        {u"\"\""_s, u""_s},
        {u"24.12.2023"_s, u"2023-12-24 00:00:00"_s},
        {u"1 + 2 'the \"sum"_s, u"3"_s},
        {u"4 '\"quoted"_s, u"4"_s},
        {u"'only a comment"_s, u"nothing"_s},
        {u"   "_s, u"nothing"_s},
        {u"-x"_s, u"Unknown element '-x'! [-x]"_s},
        {u"1 +  1e5"_s, u"Unknown element '1e5'! [  1e5]"_s},
        {u"1\t2"_s, u"Unknown element '1\t2'! [1\t2]"_s},
        {u"2*-(3)"_s, u"Operand expected! [*]"_s},
        {u"1 + 'sum"_s, u"Operand expected! [+]"_s},
        {u"+5"_s, u"Operand expected! [+]"_s},
        {u"NOT ()"_s, u"Operand expected! []"_s},
        {u"a=<b"_s, u"Unknown element 'a'! [a]"_s},
        {u"x\"a\""_s, u"Operator expected! [\"]"_s},
        {u"1 + \"a"_s, u"String incompletely! [\"]"_s},
        {u"((1)"_s, u"Too few closing parentheses! [(]"_s},
        {u"1+2)"_s, u"Too many closing parentheses! [)]"_s},
        {u"1 2"_s, u"Invalid expression! [1 2]"_s},
        {u"1 , 2"_s, u"Invalid expression! [1 ,]"_s},
        {u"1 . 2"_s, u"Invalid expression! [1 .]"_s},
    };
    expectOutcomes(calc, cases);
    calc.Calculate(u"((1)"_s);
    EXPECT_EQ(calc.errorSelStart, 1); // the last one that was met
}

TEST(Expression, OperatorsTakeTheirTypesOnly)
{
    cZBCalc calc;
    calc.DefineConstant(u"red"_s, QColor(Qt::red));
    calc.DefineConstant(u"noon"_s, QDateTime(QDate(2024, 2, 1), QTime(12, 0), Qt::UTC));
    calc.DefineConstant(u"evening"_s, QDateTime(QDate(2024, 2, 1), QTime(18, 0), Qt::UTC));
    const ExpressionCase cases[] = {
        {u"\"ab\" + \"cd\""_s, u"abcd"_s},
        {u"\"ab\" * 2.5"_s, u"ababab"_s},
        {u"-2 * \"ab\""_s, u"abab"_s},
        {u"\"ab\" * 0.4"_s, u""_s},
        {u"\"Abc\" = \"aBC\""_s, u"True"_s},
        {u"\"a\" < \"B\""_s, u"True"_s},
        {u"\"Österreich\" < \"Polen\""_s, u"True"_s},
        {u"noon < evening AND noon <> evening"_s, u"True"_s},
        {u"TRUE XOR TRUE"_s, u"False"_s},
        {u"Sqrt(-1) <= 1"_s, u"True"_s}, // no number is "not greater"
        {u"Sqrt(-1) = Sqrt(-1)"_s, u"False"_s},
        {u"5 / 0.000001"_s, u"5000000"_s},
        {u"5 / 0"_s, u"Division by zero! [/]"_s},
        {u"\"a\" + 1"_s, u"Wrong data type, 2 x number or 2 x text expected! [ +]"_s},
        {u"noon - 1"_s, u"Wrong data type, number expected! [-]"_s},
        {u"TRUE * 2"_s, u"Wrong data type, number or text expected! [*]"_s},
        {u"FALSE AND 1"_s, u"Wrong data type, boolean expected! [AND]"_s},
        {u"TRUE < FALSE"_s, u"Wrong data types for comparison! [<]"_s},
        {u"1 = \"1\""_s, u"Wrong data types for comparison! [=]"_s},
        {u"red = red"_s, u"Wrong data types for comparison! [=]"_s},
        // the first error in the order of computation counts
        {u"1 / 0 + * 2"_s, u"Division by zero! [/]"_s},
    };
    expectOutcomes(calc, cases);
}

TEST(Expression, CallsFunctions)
{
    cZBCalc calc;
    const ExpressionCase cases[] = {
        {u"Left(\"abc\", 2) + \"x\""_s, u"abx"_s},
        {u"Max(1, Min(2, 3)) + 1"_s, u"3"_s},
        {u"Max(1, (2 + 3) * 2,)"_s, u"10"_s},
        {u"Case(1 = 2, \"a\", TRUE, \"b\", \"c\")"_s, u"b"_s},
        {u"Case(FALSE, 1, 2)"_s, u"2"_s},
        {u"Choose(1, 10, 20, 30)"_s, u"20"_s},
        {u"Choose(2, 10, 20, 30) + Choose(-1, 10, 20, 30)"_s, u"60"_s},
        {u"Replace(\"f(x\", \"(\", \")\")"_s, u"f)x"_s},
        {u"Round(1, 2)"_s, u"1 Parameters expected, but get 2! [Round]"_s},
        {u"Abs()"_s, u"1 Parameters expected, but get 0! [Abs]"_s},
        {u"Left"_s, u"2 Parameters expected, but get 0! [Left]"_s},
        {u"1 + Left"_s, u"Parenthesis expected! [ Left]"_s},
        {u"Case(TRUE, 1, FALSE, 2)"_s, u"5 Parameters expected, but get 4! [Case]"_s},
        {u"Choose(1, 2)"_s, u"3 Parameters expected, but get 2! [Choose]"_s},
        {u"Max(,1)"_s, u"Invalid expression! [Max]"_s},
        {u"Case(1, 1, 2)"_s, u"boolean expected, but get number! [Case]"_s},
        {u"Sqrt(RGBColor(1, 2, 3))"_s, u"number expected, but get color! [Sqrt]"_s},
        // all parameters are computed, and the outermost function is marked
        {u"1 + IfThen(TRUE, 1, Abs(1 / 0))"_s, u"Division by zero! [ IfThen]"_s},
    };
    expectOutcomes(calc, cases);
}

TEST(Expression, NamesConstantsBeforeVariablesBeforeFields)
{
    TestData data;
    data.values = {
        {u"Betrag"_s, 5}, {u"leer"_s, QVariant()}, {u"Name"_s, u"field"_s}, {u"Ort"_s, u"field"_s}};
    cZBCalc calc(&data);
    EXPECT_EQ(outcome(calc, u"betrag / 2"_s), u"2.5"_s);
    EXPECT_EQ(outcome(calc, u"leer"_s), u"nothing"_s);
    EXPECT_EQ(outcome(calc, u"Ort"_s), u"field"_s);
    EXPECT_EQ(outcome(calc, u"Day(leer)"_s), u"date expected, but get undefined! [Day]"_s);

    data.values = {};
    calc.DefineVariable(u"Ort"_s, u"variable"_s);
    data.values = {{u"Ort"_s, u"field"_s}};
    EXPECT_EQ(outcome(calc, u"ort"_s), u"variable"_s);
    calc.variable.clear();
    EXPECT_EQ(outcome(calc, u"ort"_s), u"field"_s);
    data.values = {};
    EXPECT_EQ(outcome(calc, u"ort"_s), u"Unknown element 'ort'! [ort]"_s);
    calc.DefineConstant(u"ORT"_s, u"constant"_s);
    EXPECT_EQ(outcome(calc, u"ort"_s), u"constant"_s);
}

TEST(Expression, LeavesTheLastOutcomeForAnEmptyText)
{
    cZBCalc calc;
    calc.Calculate(u"1 +"_s);
    EXPECT_EQ(calc.Calculate(u""_s, 3), ScriptValue(3));
    EXPECT_TRUE(calc.error);
    EXPECT_EQ(calc.source, u"1 +"_s);
    EXPECT_EQ(calc.Calculate(u"1 /0"_s, 4), ScriptValue(4));
    EXPECT_EQ(calc.errorMsg, u"Division by zero!"_s);
    EXPECT_EQ(calc.Calculate(u"1"_s), ScriptValue(1));
    EXPECT_FALSE(calc.error);
    EXPECT_EQ(calc.errorSelLenght, 0);
}

TEST(Expression, DefinesNames)
{
    TestData data;
    data.values = {{u"Betrag"_s, 5}};
    cZBCalc calc(&data);
    const struct {
        QString name, type, value, error;
    } constants[] = {
        {u"  Rate "_s, u"Number"_s, u"0.19"_s, u""_s},
        {u"rate"_s, u"number"_s, u"1"_s, u"The Constant 'rate' has the same name as another Constant"_s},
        {u"round"_s, u"number"_s, u"1"_s, u"'round' is a reserved word!"_s},
        {u"Xor"_s, u"number"_s, u"1"_s, u"'Xor' is a reserved word!"_s},
        {u"betrag"_s, u"number"_s, u"1"_s, u"The Constant 'betrag' has the same name as a Field!"_s},
        {u"1st"_s, u"number"_s, u"1"_s, u"Syntax-error: '1st'!"_s},
        {u"_x"_s, u"number"_s, u"1"_s, u"Syntax-error: '_x'!"_s},
        {u"a.b"_s, u"number"_s, u"1"_s, u"Syntax-error: 'a.b'!"_s},
        {u"größe"_s, u"number"_s, u"1"_s, u"Syntax-error: 'größe'!"_s},
        {u""_s, u"number"_s, u"1"_s, u"Syntax-error: ''!"_s},
        {u"n"_s, u"integer"_s, u"1"_s, u"Data type 'integer' is not valid!"_s},
        {u"t"_s, u"text"_s, u"5"_s, u"Wrong data type: text expected, but get number!"_s},
        {u"b"_s, u"boolean"_s, u"1 +"_s, u"Operand expected!"_s}, // which defines it nevertheless
    };
    for (const auto &c : constants) {
        calc.DefineConstant(c.name, c.type, c.value);
        EXPECT_EQ(calc.errorMsg, c.error);
        EXPECT_EQ(calc.error, !c.error.isEmpty());
    }
    EXPECT_THAT(calc.GetListConstants(), testing::ElementsAre(u"b (boolean)"_s, u"Rate (number)"_s));

    for (const QString &type : {u"text"_s, u"number"_s, u"boolean"_s, u"date"_s, u"color"_s})
        calc.DefineVariable(type + u"Variable"_s, type, u""_s);
    EXPECT_EQ(calc.GetListVariables().value(0), u"booleanVariable (boolean)"_s);
    EXPECT_EQ(calc.GetVariable(u"colorVariable"_s), ScriptValue(QColor(Qt::black)));
    EXPECT_EQ(calc.GetVariable(u"dateVariable"_s).date().time(), QTime(0, 0));
    EXPECT_EQ(outcome(calc, u"HasVariable(\"TEXTvariable\") AND HasField(\"Betrag\")"_s), u"True"_s);
    EXPECT_EQ(outcome(calc, u"HasConstant(\"x\") OR HasTable(\"x\")"_s), u"False"_s);

    EXPECT_THROW(calc.DefineVariable(u"Rate"_s, 1), IllegalNameException);
    EXPECT_EQ(calc.errorMsg, u"The Variable 'Rate' has the same name as a constant!"_s);
    EXPECT_THROW(calc.DefineConstant(u"x"_s, ScriptValue()), TypeMismatchException);
    EXPECT_THROW(calc.SetConstant(u"x"_s, 1), KeyNotFoundException);
    EXPECT_THROW(calc.SetConstant(u"Rate"_s, u"1"_s), TypeMismatchException);
    EXPECT_THROW(calc.GetVariable(u" textVariable"_s), KeyNotFoundException);
    calc.SetConstant(u"Rate"_s, 2);
    calc.SetVariable(u"TextVariable"_s, u"neu"_s);
    EXPECT_EQ(outcome(calc, u"textVariable * Rate"_s), u"neuneu"_s);
}

TEST(Expression, FunctionsOfAHostAreCalledLikeTheOthers)
{
    cZBCalc *self = nullptr;
    cZBCalc calc(
        nullptr,
        {
            {2100, 4, u"GetTextWidth(Text as text) as number"_s,
             [](const Arguments &a) { return a.text(0).size() * 9; }},
            {2200, 5, u"PostPageCount() as text"_s, [](const Arguments &) { return u"PAGE_COUNT"_s; }},
            {2201, 5, u"Abs(value as text) as text"_s, [](const Arguments &) { return u"mine"_s; }},
            // even one that uses the calculator itself
            {2300, 7, u"Again(depth as number) as number"_s,
             [&](const Arguments &a) {
                 return a.number(0) > 0 ? self->Calculate(u"Again(0) + 1"_s) : ScriptValue(0);
             }},
            {2301, 7, u"Forget(depth as number) as number"_s,
             [&](const Arguments &) {
                 self->variable.clear();
                 return 1;
             }},
        });
    self = &calc;
    calc.DefineVariable(u"x"_s, u"text"_s);
    const ExpressionCase cases[] = {
        {u"GetTextWidth(\"abc\") + 1"_s, u"28"_s},
        {u"PostPageCount + \"!\""_s, u"PAGE_COUNT!"_s},
        {u"Abs(\"x\")"_s, u"mine"_s},
        {u"Again(0) + 1"_s, u"1"_s},
        {u"Again(1) + 1"_s, u"2"_s},
        {u"Forget(1) + x"_s, u"Unknown element 'x'! [Forget]"_s},
    };
    expectOutcomes(calc, cases);
    const QStringList functions = calc.GetListFunctions();
    EXPECT_EQ(functions.size(), 78 + 6 + 5 + 3);
    EXPECT_EQ(functions[0], u"BooleanToText(expression)"_s);
    EXPECT_EQ(functions[2], u"Date(day, month, year)"_s);
    EXPECT_THAT(functions, testing::Contains(u"Case(test1, result1[, test2, result2, ...], default)"_s));
    EXPECT_THAT(functions, testing::Contains(u"GetAppName"_s));
    EXPECT_EQ(calc.GetListFunctionsNames().mid(1, 3), QStringList({u"--"_s, u"Date"_s, u"DateToNumber"_s}));
    EXPECT_EQ(calc.GetHelpForFunction(u"abs"_s), u"Abs(value as number) as number"_s);
    EXPECT_EQ(cZBCalc::GetListOperators().size(), 22);
}

TEST(Expression, HugeTextsAreRefused)
{
    cZBCalc calc;
    calc.DefineVariable(u"half"_s, QString(6'000'000, u'a'));
    const ExpressionCase cases[] = {
        {u"\"x\" * 1000000000000"_s, u"Text is too long! [ *]"_s},
        {u"half + half"_s, u"Text is too long! [+]"_s},
        {u"ReplaceAll(half, \"a\", half)"_s, u"Text is too long! [ReplaceAll]"_s},
        {u"Format(1, \"0\" * 100000)"_s, u"Number format is too long! [Format]"_s},
        // as fast as with any other text
        {u"PatternCount(half, Left(half, 3000000))"_s, u"3000001"_s},
        {u"Position(half, \"b\" + Left(half, 3000000), 1, 1)"_s, u"0"_s},
    };
    expectOutcomes(calc, cases);
    const QString many = u"Abs("_s.repeated(100'000) + u"1"_s + u")"_s.repeated(100'000);
    EXPECT_EQ(outcome(calc, many), u"Too many nested functions! [Abs]"_s);
    EXPECT_EQ(outcome(calc, u"("_s.repeated(100'000) + u"1"_s + u")"_s.repeated(100'000)), u"1"_s);

    calc.variable.clear();
    QString error;
    for (int i = 0; i < 20 && error.isEmpty(); ++i) {
        calc.DefineVariable(u"t%1"_s.arg(i), u"text"_s, u"\"x\" * 9000000"_s);
        error = calc.errorMsg;
    }
    EXPECT_EQ(error, u"The texts of all variables are too long!"_s);
}
