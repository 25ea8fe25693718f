// Scripts that nobody would write: whatever comes, there is a result or an error. Set SCRIPTS for more of
// them.
#include "outcome.h"
#include "script/zbscript.h"

#include <gmock/gmock.h>
#include <random>

namespace {

class RandomScripts {
public:
    explicit RandomScripts(const QStringList &functions) : m_functions(functions) {}

    QString script()
    {
        QStringList lines;
        for (int i = below(12); i >= 0; --i)
            lines << line();
        QString text = lines.join(u'\r');
        for (int i = below(3) == 0 ? below(8) : 0; i > 0; --i)
            mutate(text);
        return text;
    }

    QString expression(int depth = 0)
    {
        static const QStringList operands = {u"1"_s,
                                             u"-2.5"_s,
                                             u"0"_s,
                                             u"99999999999"_s,
                                             u"\"a b\""_s,
                                             u"\"\""_s,
                                             u"TRUE"_s,
                                             u"false"_s,
                                             u"31.1.2024"_s,
                                             u"n"_s,
                                             u"t"_s,
                                             u"b"_s,
                                             u"d"_s,
                                             u"Betrag"_s,
                                             u"missing"_s,
                                             u"\"ä€\""_s,
                                             u"GetCurrentDate"_s};
        static const QStringList operators = {u"+"_s,  u"-"_s,  u"*"_s,   u"/"_s,  u"^"_s,   u"="_s, u"<"_s,
                                              u">="_s, u"<>"_s, u"AND"_s, u"or"_s, u"XOR"_s, u","_s, u"'"_s};
        switch (below(depth > 4 ? 2 : 8)) {
        case 0:
        case 1:
            return one(operands);
        case 2:
        case 3:
            return expression(depth + 1) + u' ' + one(operators) + u' ' + expression(depth + 1);
        case 4:
            return u'(' + expression(depth + 1) + u')';
        case 5:
            return u"NOT "_s + expression(depth + 1);
        default: {
            QStringList parameters;
            for (int i = below(5); i > 0; --i)
                parameters << expression(depth + 1);
            return one(m_functions) + u'(' + parameters.join(u", "_s) + u')';
        }
        }
    }

    void mutate(QString &text)
    {
        static const QString odd = u"\"'()+-*/^=<>,. \t\r\nxX09#_ä\u20ac😀\u0000\uffff"_s;
        const int at = below(int(text.size()) + 1);
        switch (below(4)) {
        case 0:
            text.insert(at, odd[below(int(odd.size()))]);
            break;
        case 1:
            text.remove(at, below(6));
            break;
        case 2:
            text.insert(at, text.mid(below(int(text.size()) + 1), below(20)));
            break;
        default:
            text.truncate(at);
            break;
        }
    }

private:
    QString line()
    {
        static const QStringList plain = {u"do"_s,   u"loop"_s, u"else"_s,     u"endif"_s,
                                          u"exit"_s, u"beep"_s, u"exitloop"_s, u"#include \"self\""_s};
        static const QStringList withExpression = {u"set n to "_s,
                                                   u"set t to "_s,
                                                   u"set b to "_s,
                                                   u"if("_s,
                                                   u"elseif "_s,
                                                   u"exitloop "_s,
                                                   u"msgBox "_s,
                                                   u"dim x as number = "_s,
                                                   u"const c as text = "_s,
                                                   u"Draw("_s};
        if (below(3) == 0)
            return one(plain);
        const QString start = one(withExpression);
        return start + expression() + (start.endsWith(u'(') ? u")"_s : u""_s);
    }

    int below(int limit) { return int(m_random() % unsigned(limit)); }
    const QString &one(const QStringList &list) { return list[below(int(list.size()))]; }

    std::mt19937 m_random{20240229};
    QStringList m_functions;
};

} // namespace

TEST(RandomScripts, GiveAResultOrAnError)
{
    TestData data;
    data.values = {{u"Betrag"_s, 12}};
    cZBScript script(&data, {{2200,
                              200,
                              u"Draw"_s,
                              {mZBCalc::variant, mZBCalc::optional, mZBCalc::number},
                              {},
                              {},
                              [](cZBSCommand &) {}}});
    RandomScripts random(script.ep.GetListKeyWord());
    script.maxEffort = 3000;
    script.host.load = [&](const QString &, QString &source) {
        source = random.script();
        return true;
    };
    int succeeded = 0;
    const int count = qMax(5000, qEnvironmentVariableIntValue("SCRIPTS"));
    for (int i = 0; i < count; ++i) {
        script.Reset();
        script.ep.DefineVariable(u"n"_s, 3);
        script.ep.DefineVariable(u"t"_s, u"Reise"_s);
        script.ep.DefineVariable(u"b"_s, true);
        script.ep.DefineConstant(u"d"_s, QDateTime(QDate(2024, 2, 29), QTime(12, 0), Qt::UTC));

        QString expression = random.expression();
        if (i % 2)
            random.mutate(expression);
        script.ep.Calculate(expression);
        ASSERT_EQ(script.ep.error, !script.ep.errorMsg.isEmpty()) << expression.toStdString();
        ASSERT_GE(script.ep.errorSelStart, 0) << expression.toStdString();
        ASSERT_LE(script.ep.errorSelStart + script.ep.errorSelLenght, expression.size())
            << expression.toStdString();

        ErrorList errors;
        const QString source = random.script() + u'\r'; // an empty text runs the last one again
        script.Run(source, errors);
        ASSERT_EQ(script.error, !script.errorMsg.isEmpty()) << source.toStdString();
        ASSERT_LE(script.errorLine, source.count(u'\r')) << source.toStdString();
        succeeded += !script.error;
    }
    EXPECT_GT(succeeded, count / 100); // else the generator makes nothing but rubbish
}
