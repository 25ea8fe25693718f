// Runs a script of the form language's core and prints what it computes: the texts of "msgBox" as they come,
// then the variables. An included script is a file beside it.
#include "core/files.h"
#include "script/zbscript.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QDir>
#include <QFileInfo>
#include <QTextStream>

static QTextStream out(stdout);
static QTextStream err(stderr);

static QString scriptText(const QByteArray &content)
{
    QString text = QString::fromUtf8(content);
    return text.replace(u"\r\n"_s, u"\r"_s).replace(u'\n', u'\r');
}

static void showError(const QString &source, const QString &message, int start, int length)
{
    err << source << '\n'
        << QString(start, u' ') << QString(qMax(1, length), u'^') << '\n'
        << message << '\n';
}

static bool calculate(const QString &expression)
{
    cZBCalc calc;
    const ScriptValue value = calc.Calculate(expression);
    if (calc.error)
        showError(expression, calc.errorMsg, calc.errorSelStart, calc.errorSelLenght);
    else
        out << value.toText() << '\n';
    return !calc.error;
}

static bool run(const QString &path)
{
    ErrorList errors;
    QFile input;
    const std::optional<QByteArray> content = path == u"-"
                                                  ? (input.open(stdin, QIODevice::ReadOnly), input.readAll())
                                                  : mFileSystem::ReadFile(path, errors);
    if (!content) {
        err << cErrorLog::LogToString(errors) << '\n';
        return false;
    }
    const QDir folder = path == u"-" ? QDir::current() : QFileInfo(path).dir();

    cZBScript script;
    script.host.message = [](const QString &text) {
        out << text << Qt::endl;
        return false;
    };
    script.host.beep = [] { out << '\a' << Qt::flush; };
    script.host.load = [&](const QString &name, QString &source) {
        const std::optional<QByteArray> included = mFileSystem::ReadFile(folder.filePath(name), errors);
        source = scriptText(included.value_or(QByteArray()));
        return included.has_value();
    };
    const QString source = scriptText(*content);
    script.Run(source, errors);
    if (script.error) {
        err << "Line " << script.errorLine + 1 << ":\n";
        showError(source.section(u'\r', script.errorLine, script.errorLine).trimmed(), script.errorMsg,
                  script.errorSelStart, script.errorSelLenght);
    }
    for (const auto &[name, value] : script.ep.variable)
        out << name << " = " << value.toText() << '\n';
    return !script.error;
}

static QString reference()
{
    QString text = u"\nCommands and functions:\n"_s;
    for (const Dictionary::Entry &entry : cZBScript().GetListHelp())
        text += u"  "_s + entry.value.toString() + u'\n';
    return text;
}

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    QCommandLineParser options;
    options.addPositionalArgument(u"file"_s, u"The script; without one it is read from standard input."_s);
    options.addOption({u"e"_s, u"Computes one expression instead."_s, u"expression"_s});
    options.addOption({{u"h"_s, u"help"_s}, u"Shows this, and all commands and functions."_s});
    options.process(application);
    if (options.isSet(u"h"_s)) {
        out << options.helpText() << reference();
        return 0;
    }
    if (options.isSet(u"e"_s))
        return calculate(options.value(u"e"_s)) ? 0 : 1;
    return run(options.positionalArguments().value(0, u"-"_s)) ? 0 : 1;
}
