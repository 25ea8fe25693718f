// Makes a page of the guide for who writes forms, which stands in the remarks of a form:
//
//     formguide Gestaltung.form Page.html
//
// Examples are there as one pastes them into a form.
#include "core/files.h"

#include <QCoreApplication>
#include <QRegularExpression>

using R = QRegularExpression;

const QString page = uR"(<!DOCTYPE html>
<html lang="de">
<head>
<meta charset="utf-8">
<title>Eigene Formulare</title>
<style>
body { font-family: sans-serif; line-height: 1.4; max-width: 60em; margin: 2em auto; padding: 0 1em; }
h2 { font-size: 1em; margin-top: 2em; color: #1f4e79; }
pre { background: #f2f4f7; padding: .8em; overflow-x: auto; line-height: 1.3; }
td { padding: .1em 1em .1em 0; vertical-align: top; }
td:first-child { font-family: monospace; min-width: 20em; }
</style>
</head>
<body>
<h1>Eigene Formulare</h1>
%1
</body>
</html>
)"_s;

// What stands between two empty lines.
static QString elementOf(QString block)
{
    static const R indent(u"^ {4}"_s, R::MultilineOption), point(u"^- "_s, R::MultilineOption),
        entry(u"^(\\S.*?) {2,}(.*)$"_s, R::MultilineOption), code(u"\\n {6}(.*)"_s),
        title(u"^([A-ZÄÖÜ][A-ZÄÖÜ, ]+)(\\. |$)"_s);
    if (block.startsWith(u"    "))
        return u"<pre>%1</pre>"_s.arg(block.remove(indent));
    if (block.startsWith(u"- "))
        return u"<ul>%1</ul>"_s.arg(block.replace(code, u"<pre>\\1</pre>"_s).replace(point, u"<li>"_s));
    if (block.contains(entry))
        return u"<table>%1</table>"_s.arg(block.replace(entry, u"<tr><td>\\1</td><td>\\2</td></tr>"_s));
    return block.contains(title) ? block.replace(title, u"<h2>\\1</h2>\n<p>"_s) : u"<p>"_s + block;
}

int main(int argc, char **argv)
{
    const QCoreApplication application(argc, argv);
    const QStringList files = application.arguments().mid(1);
    if (files.size() != 2) {
        qInfo("formguide FORM PAGE");
        return 2;
    }
    ErrorList errors;
    const QString form = QString::fromUtf8(mFileSystem::ReadFile(files[0], errors).value_or(QByteArray()));
    static const R belowItsName(u"\\n' {20,}"_s), remark(u"^' ?"_s, R::MultilineOption);
    QString guide = form.section(u"' ANLEITUNG\n'\n"_s, 1).section(u"\n\n"_s, 0, 0);
    guide.replace(belowItsName, u"  "_s).remove(remark);
    QStringList elements = guide.toHtmlEscaped().split(u"\n\n"_s);
    std::ranges::transform(elements, elements.begin(), elementOf);
    const QString content = elements.join(u"\n\n"_s).replace(u"</pre>\n\n<pre>"_s, u"\n\n"_s);
    if (!guide.isEmpty() && mFileSystem::WriteFile(files[1], page.arg(content).toUtf8(), errors))
        return 0;
    qWarning().noquote() << cErrorLog::LogToString(errors);
    return 1;
}
