#include "views/forms/scripttools.h"

#include "business/masterdata/media.h"
#include "forms/zbscriptformular.h"
#include "ui/messages.h"

#include <QFontDatabase>
#include <QRegularExpression>
#include <QToolTip>

// What the delivered guide says of each command and function, in the same line or the next one, up to the
// first stop.
static QHash<QString, QString> explanationsIn(const QString &guide)
{
    static const QRegularExpression entry(u"\\r' (#?\\w+|')[^\\r]*?(?:\\r')? {2,}([^ \\r][^\\r;:.]*)"_s);
    QHash<QString, QString> explanations;
    for (auto found = entry.globalMatch(guide); found.hasNext();) {
        const QRegularExpressionMatch command = found.next();
        if (!explanations.contains(command.captured(1)))
            explanations.insert(command.captured(1), command.captured(2));
    }
    return explanations;
}

static QString newForm()
{
    const QString line = u"'"_s + QString(89, u'-') + u'\n';
    const auto area = [&](const QString &name, const QString &first) {
        return line + u"#Begin"_s + name + u'\n' + line + first + u'\n';
    };
    return u'\n' + area(u"Document"_s, u"SetDocument(150, 250, 150, 150)\n\n"_s) +
           area(u"Header"_s, u"'SetArea(260)\n\n"_s) +
           area(u"GraphicsText"_s, u"'SetArea(80, AREA_AUTOSIZE)\n\n"_s) +
           area(u"Footer"_s, u"'SetArea(130)\n"_s);
}

ScriptTools::ScriptTools(FTVXScriptField &script, const iQueryContext &context, const cFormData &data)
    : m_script(script)
{
    fillMenus(context, data);
    offerTables(data);
    BBNew.NewAction = [this] { m_script.replaceAll(newForm()); };
    TFSuchen.NewKeyDown = [this](const Key &key) {
        if (!key.isReturn())
            return false;
        PBSuchen.click();
        return true;
    };
    PBSuchen.NewAction = [this] { search(); };
    PBErsetzen.NewAction = [this] {
        const QString text = TFErsetzen.text();
        if (m_script.textCursor().hasSelection())
            m_script.replaceSelection(text, 0, text.size());
        if (!TFSuchen.text().isEmpty())
            search();
    };
    setLayout(column({BBNew, BBCommands, BBFunctions, BBOperators, BBConstants, BBFonts, BBTemplates,
                      BBBilder, space(), BBFieldsGlobal, PMTable, BBFieldsTable, space(), TFSuchen, PBSuchen,
                      TFErsetzen, PBErsetzen}));
    const int width = qMax(152, sizeHint().width());
    for (QPushButton *const button : findChildren<QPushButton *>())
        button->setMinimumWidth(width);
    setFixedWidth(width);
}

static QStringList namesOf(const auto &records)
{
    QStringList names;
    for (const auto &record : records)
        names << record.name;
    return names;
}

void ScriptTools::fillMenus(const iQueryContext &context, const cFormData &data)
{
    ErrorList errors;
    const cZBScriptFormular language(context, data, cPrinterSetup(PrinterSetup()));
    m_help = language.GetListHelp();
    m_script.colours.setKeywords(language.GetListKeyWord());
    if (const auto guide = byKey<cFormularNT>(context, errors, u"Gestaltung"_s))
        m_explanations = explanationsIn(guide->source);
    const auto parts = cFormularNT::GetList(context, errors, {.gruppe = cFormularNT::OhneGruppe});

    offer(BBCommands, language.GetListCommands(), Call);
    offer(BBFunctions, language.ep.GetListFunctions(), Call);
    offer(BBOperators, language.ep.GetListOperators(), Operator);
    offer(BBConstants, language.ep.GetListConstants(), Name);
    offer(BBFonts, QFontDatabase::families(), Text);
    offer(BBTemplates, namesOf(parts), Text);
    offer(BBBilder, namesOf(list<cMedia>(context, errors)), Text);
    offer(BBFieldsGlobal, data.GetListGlobalData(), Name);
    Session::current().showErrors(errors);
}

void ScriptTools::offerTables(const cFormData &data)
{
    PMTable.NewChange = [this, &data] {
        offer(BBFieldsTable, data.GetListTableData(PMTable.currentText()), Name);
    };
    PMTable.setEnabled(!data.tableData.empty());
    BBFieldsTable.setEnabled(false);
    for (const cFormDataTable &table : data.tableData)
        PMTable.AddRow(table.Name);
    if (data.tableData.empty())
        PMTable.AddRow(u"Tabelle wählen"_s);
    PMTable.SelectItem(0);
}

// The first word of a row, without its parameters or its type.
static QString wordOf(const QString &row)
{
    static const QRegularExpression end(u"[ (]"_s);
    return row.section(end, 0, 0);
}

void ScriptTools::offer(bBevelButton &button, const QStringList &rows, Kind kind)
{
    button.setEnabled(!rows.isEmpty());
    button.setFocusPolicy(Qt::NoFocus); // the user goes on writing
    button.NewMenu = [this, rows, kind](QMenu &menu) {
        for (const QString &row : rows) {
            if (row == u"--") {
                menu.addSeparator();
                continue;
            }
            QAction *const item = menu.addAction(plainCaption(row), [this, row, kind] { insert(row, kind); });
            if (kind == Call)
                item->setToolTip(m_explanations.value(wordOf(row)) + u'\n' + helpFor(wordOf(row)));
        }
        if (kind == Call)
            connect(&menu, &QMenu::hovered, &menu, [&menu](const QAction *item) {
                const QRect place = menu.actionGeometry(const_cast<QAction *>(item));
                QToolTip::showText(menu.mapToGlobal(place.topRight()), item->toolTip(), &menu);
            });
    };
}

QString ScriptTools::helpFor(QString word) const
{
    return m_help.text(word.remove(u'#'));
}

// What the user has to fill in is selected, else the caret stands behind the text.
void ScriptTools::insert(const QString &row, Kind kind)
{
    QString text = kind == Name ? wordOf(row) : row;
    qsizetype from = 0, length = text.size();
    const qsizetype blank = row.indexOf(u' '), open = row.indexOf(u'(');
    if (kind == Operator) {
        const bool isPair = row == u"()";
        text = isPair ? row : u' ' + row.mid(row.size() == 2 && row[0] == u'&') + u' ';
        from = isPair ? 1 : text.size();
        length = 0;
    } else if (kind == Call && blank >= 0 && (open < 0 || blank < open)) {
        from = blank + 1;
        length -= from;
    } else if (kind == Call) {
        from = open < 0 ? length : open + 1;
        length = open < 0 ? 0 : row.indexOf(u')', open) - from;
    }
    m_script.replaceSelection(text, from, length);
    m_script.setFocus();
    if (kind == Call)
        ShowHelp(wordOf(row));
}

void ScriptTools::search()
{
    if (!m_script.selectNext(TFSuchen.text()))
        mMessageBoxFunctions::MsgBeep();
}
