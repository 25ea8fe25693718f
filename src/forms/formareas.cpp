#include "forms/formareas.h"

static bool isMarker(const cZBSCommand &command)
{
    return command.cmd >= int(AreaType::Document) && command.cmd <= int(AreaType::TableFooter);
}

// Why an area can't begin here; empty when it can.
static QString reasonAgainst(AreaType area, const FormScript &form, bool inTable)
{
    using enum AreaType;
    if (area < GraphicsText) {
        return form.ofPages.contains(area) ? u"Cannot declare an existing %1 again!"_s.arg(AreaName(area))
                                           : QString();
    }
    if (area == GraphicsText)
        return inTable ? u"Cannot declare a GraphicsText within a Table!"_s : QString();
    if (area == TableHeader)
        return inTable ? u"Cannot declare a Table within another Table!"_s : QString();
    if (!inTable)
        return u"Invalid table declaration, '#BeginTableHeader' expected!"_s;
    const FormAreas &table = form.content.back();
    if (area == TableRow && table.contains(TableBreak))
        return u"Cannot declare a TableRow after TableBreak!"_s;
    return table.contains(area) ? u"Cannot declare an existing %1 again!!"_s.arg(AreaName(area)) : QString();
}

static bool refuse(const QString &message, const cZBSCommand &command, ErrorList &errors)
{
    cErrorLog error(message, command.line);
    error.selStart = command.posStart;
    error.selLenght = command.posEnd - command.posStart;
    errors << error;
    return false;
}

static bool checkMarker(const cZBSCommand &marker, const FormScript &form, bool inTable, ErrorList &errors)
{
    const QString parameters = marker.paramSource.trimmed();
    if (!parameters.isEmpty() && !parameters.startsWith(u'\''))
        return refuse(u"Invalid area declaration, '#Begin...' expect no parameters!"_s, marker, errors);
    const QString reason = reasonAgainst(AreaType(marker.cmd), form, inTable);
    return reason.isEmpty() || refuse(reason, marker, errors);
}

static std::optional<FormScript> cut(const QList<cZBSCommand> &commands, ErrorList &errors)
{
    FormScript form;
    QList<cZBSCommand> *area = nullptr;
    const cZBSCommand *table = nullptr; // the header of the one that is open
    for (const cZBSCommand &command : commands) {
        if (isMarker(command)) {
            if (!checkMarker(command, form, table, errors))
                return {};
            const AreaType type = AreaType(command.cmd);
            if (type == AreaType::GraphicsText || type == AreaType::TableHeader)
                form.content.emplace_back();
            area = &(type < AreaType::GraphicsText ? form.ofPages : form.content.back())[type];
            if (type == AreaType::TableHeader)
                table = &command;
            else if (type == AreaType::TableFooter)
                table = nullptr;
        } else if (area) {
            area->append(command);
        } else {
            refuse(u"Invalid area declaration, '#Begin...' expected!"_s, command, errors);
            return {};
        }
    }
    if (table) {
        refuse(u"Invalid table declaration, '#BeginTableFooter' missing!"_s, *table, errors);
        return {};
    }
    if (!form.ofPages.contains(AreaType::Document)) {
        fail(errors, u"Runtime error: Incomplete document declaration, '#BeginDocument...' expected!"_s);
        return {};
    }
    return form;
}

std::optional<FormScript> cutIntoAreas(cZBScript &interpreter, QString source, ErrorList &errors)
{
    source.replace(u"\r\n"_s, u"\r"_s).replace(u'\n', u'\r');
    QList<cZBSCommand> commands = interpreter.SplitCommands(source);
    if (interpreter.error || !interpreter.PreProcessInclude(commands)) {
        errors << interpreter.lastError();
        return {};
    }
    std::optional<FormScript> form = cut(commands, errors);
    if (form)
        form->isOfOneDocument = interpreter.includesDepend;
    return form;
}
