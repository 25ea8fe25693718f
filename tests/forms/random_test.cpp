// Forms that nobody would write: whatever comes, there are pages or an error. Set SCRIPTS for more of them.
#include "forms/formcommands.h"
#include "forms/zbscriptformular.h"
#include "formtest.h"

#include <random>

namespace {

class RandomForms {
public:
    explicit RandomForms(const QList<cZBSCmdTemplate> &commands) : m_commands(commands) {}

    QString script()
    {
        QString text = u"#BeginDocument\nSetDocument(100, 100, 100, 100)\n"_s;
        for (const QString &area : {u"Header"_s, u"Footer"_s, u"GraphicsText"_s, u"TableHeader"_s,
                                    u"TableRow"_s, u"TableBreak"_s, u"TableFooter"_s}) {
            text += u"#Begin%1\n"_s.arg(area);
            if (area == u"TableHeader")
                text += u"SetCurrentTable(\"Zahlen\")\n"_s;
            for (int i = below(5); i > 0; --i)
                text += command() + u'\n';
        }
        return text;
    }

private:
    QString command()
    {
        const cZBSCmdTemplate &command = one(m_commands);
        QStringList parameters;
        for (const int type : command.paramType) {
            if (type == mZBCalc::optional && below(2))
                break;
            if (type != mZBCalc::optional)
                parameters << value(type);
        }
        return command.name + u'(' + parameters.join(u", "_s) + u')';
    }

    QString value(int type)
    {
        static const QStringList numbers = {u"0"_s,        u"1"_s,
                                            u"3"_s,        u"50"_s,
                                            u"100"_s,      u"700"_s,
                                            u"-1"_s,       u"0.4"_s,
                                            u"2500"_s,     u"99999999999"_s,
                                            u"Sqrt(-1)"_s, u"PAGE_WIDTH"_s,
                                            u"13"_s,       u"AREA_CURRENTHEIGHT"_s};
        static const QStringList truths = {u"TRUE"_s, u"FALSE"_s};
        static const QStringList texts = {u"\"\""_s,           u"\"Reise\""_s, u"\"a b-c \" * 300"_s,
                                          u"Chr(13) * 90"_s,   u"\"Arial\""_s, u"\"RotatePage_CW\""_s,
                                          u"PostPageCount()"_s};
        switch (type) {
        case mZBCalc::number:
            return one(numbers);
        case mZBCalc::text:
            return one(texts);
        case mZBCalc::boolean:
            return one(truths);
        default:
            return u"RGBColor(1, 300, -5)"_s;
        }
    }

    int below(int limit) { return int(m_random() % unsigned(limit)); }
    template <typename T>
    const T &one(const QList<T> &list)
    {
        return list[below(int(list.size()))];
    }

    std::mt19937 m_random{20240229};
    QList<cZBSCmdTemplate> m_commands;
};

} // namespace

TEST_F(FormTest, RandomFormsGivePagesOrAnError)
{
    setNumbers(3);
    cZBScriptFormular language(iQueryContext(), data[0], *paper(1));
    QList<cZBSCmdTemplate> commands = formCommands(language);
    commands.removeIf([](const cZBSCmdTemplate &command) {
        return command.name.startsWith(u'#') || command.name == u"DrawPicture";
    });
    RandomForms random(commands);
    goOn = [](int, int page) { return page < 20; };
    int succeeded = 0;
    const int count = qMax(1000, qEnvironmentVariableIntValue("SCRIPTS"));
    for (int i = 0; i < count; ++i) {
        const QString script = random.script();
        pages(script);
        for (const cQJPrintSeite &page : result.documents[0].seiten)
            result.documents[0].picture(page, 0.1);
        succeeded += result.isComplete;
    }
    EXPECT_GT(succeeded, count / 20);
}
