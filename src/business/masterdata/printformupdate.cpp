#include "business/masterdata/printformupdate.h"

#include "business/masterdata/keptparts.h"
#include "core/session.h"
#include "database/convertdatabase.h"
#include "database/opendatabase.h"
#include "database/schema.h"

#include <QScopeGuard>
#include <map>

namespace {

using SystemForms = std::map<QString, cFormularNT>; // whole, by name

SystemForms systemForms(const iQueryContext &context, ErrorList &errors)
{
    SystemForms forms;
    for (const cFormularNT &form : cFormularNT::GetSystemForms(context, errors))
        forms.emplace(form.name, form);
    return forms;
}

// Who switched it off finds it switched off.
cFormularNT renewed(cFormularNT form, const cFormularNT &delivered)
{
    const bool isOff = !form.isNew() && !form.aktiviert;
    for (const Field &field : form.fields().fields)
        field.set(form, field.get(delivered));
    form.source = delivered.source;
    form.aktiviert &= !isOff;
    return form;
}

QStringList commandsOf(const cFormularNT &form) // without comments
{
    QStringList lines = form.source.split(u'\r', Qt::SkipEmptyParts);
    lines.removeIf([](const QString &line) { return line.startsWith(u'\''); });
    return lines;
}

// Else a firm has a form of its own under this name, and keeps that.
bool isNameFree(const QString &name)
{
    const iQueryContext context;
    return count(context, tableOf<cFormularNT>(context),
                 {.where = u"Name = ? AND NOT (Firma_id = 0 AND System)"_s,
                  .values = {name},
                  .ofAllFirms = true}) == 0;
}

bool replaceForms(std::vector<cFormularNT> &changed, SystemForms &gone, KeptParts &parts, ErrorList &errors)
{
    const iQueryContext context;
    Transaction transaction(context.GetDB(), errors);
    if (!parts.keepForUsers(errors))
        return fail(errors, u"Fehler beim Kopieren der Druckformulare!"_s);
    for (auto &[name, form] : gone) {
        form.asSystem = true;
        if (!form.Delete(errors))
            return fail(errors, u"Fehler beim Löschen der Druckformulare!"_s);
    }
    for (cFormularNT &form : changed) {
        form.asSystem = true;
        if (!form.Save(errors))
            return fail(errors, u"Fehler beim Kopieren der Druckformulare!"_s);
    }
    return mConvertDatabase::SetPrintFormVersion(context.GetDB(), errors) && transaction.commit();
}

bool updateForms(ErrorList &errors)
{
    const Session &session = Session::current();
    if (mConvertDatabase::PrintFormVersion(*session.business) > printFormUpdate) // of a newer program
        return true;
    const auto close = qScopeGuard([] { mOpenDatabase::Close_Template(); });
    if (!mOpenDatabase::Open_Local_Template(errors)) {
        session.showAlert(u"Die Vorlagendatenbank konnte nicht geöffnet werden!"_s,
                          u"Die Druckformulare können nicht aktualisiert werden."_s);
        return true;
    }
    const qsizetype before = errors.size();
    const SystemForms delivered = systemForms(iQueryContext(0, 0, session.templates), errors);
    const SystemForms known = systemForms(iQueryContext(), errors);
    if (errors.size() > before)
        return false;
    SystemForms gone = known;
    std::vector<cFormularNT> changed;
    QStringList otherScripts;
    for (const auto &[name, form] : delivered) {
        const auto own = gone.extract(name);
        const cFormularNT before = own ? own.mapped() : cFormularNT(iQueryContext());
        const cFormularNT now = renewed(before, form);
        const bool isSame = now.source == before.source && now.differences(before).isEmpty();
        if (isSame || !isNameFree(name))
            continue;
        changed.push_back(now);
        if (commandsOf(now) != commandsOf(before))
            otherScripts << name;
    }
    for (const auto &[name, form] : gone)
        otherScripts << name;
    KeptParts parts(known, otherScripts);
    return (changed.empty() && gone.empty()) || replaceForms(changed, gone, parts, errors);
}

} // namespace

bool mConvertDatabase::PrintFormUpdate(ErrorList &errors)
{
    ErrorList failures;
    const bool done = updateForms(failures);
    if (done || !tellOfDamage(failures)) {
        errors << failures;
        return done;
    }
    // Closed, the database would keep what is left in it from everybody.
    fail(failures, u"Die Druckformulare können nicht aktualisiert werden."_s);
    Session::current().showErrors(failures);
    return true;
}
