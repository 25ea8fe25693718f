#include "views/forms/formularverwaltung.h"

#include "business/masterdata/formulardatei.h"
#include "business/masterdata/keptparts.h"
#include "content/editors.h"
#include "core/progress.h"
#include "rules/rules.h"
#include "ui/filechoice.h"

#include <QDir>
#include <QStandardPaths>

static Cell landCell(const cFormularNT &form)
{
    const bool isOfOne = form.land > 0 && form.land < mLookupAndFormat::LookupLandCount;
    return isOfOne ? Cell(icon(QString::fromUtf16(rulesOf(Country(form.land)).flag)),
                          mLookupAndFormat::LookupLandName(form.land))
                   : Cell();
}

static ListColumn<cFormularNT> tickColumn(const QString &name,
                                          std::function<bool(const cFormularNT &)> isTicked)
{
    return {.name = name,
            .width = u"1*"_s,
            .cell =
                [=](const cFormularNT &form) {
                    return isTicked(form) ? Cell(icon(u"dialog-ok"_s), name) : Cell();
                },
            .alignment = Align::Center};
}

wFormularverwaltung::wFormularverwaltung(const PageCall &call)
    : ListPage(call,
               {.columns = {{u"Formular"_s, u"6*"_s, &cFormularNT::name},
                            {u"Gruppe"_s, u"4*"_s,
                             [](const cFormularNT &form) {
                                 return mLookupAndFormat::LookupFormulargruppenName(form.gruppe);
                             }},
                            {.name = u"Land"_s,
                             .width = u"1*"_s,
                             .cell = landCell,
                             .alignment = Align::Center,
                             .isOptional = true},
                            tickColumn(u"Alle Firmen"_s, [](const auto &form) { return form.firma_id == 0; }),
                            tickColumn(u"Aktiviert"_s, &cFormularNT::aktiviert),
                            tickColumn(u"System"_s, &cFormularNT::onlySystem)},
                .searched = {u"Name"_s, u"Beschreibung"_s},
                .order = u"Gruppe Name"_s})
{
    cMenuList groups{{u"<Alle>"_s, {}}, {u"<Keine>"_s, QString::number(cFormularNT::OhneGruppe)}};
    groups.AddSeparator();
    groups += mLookupAndFormat::Formulargruppen();
    PMGruppe.SetList(groups);
    PMGruppe.SelectItem(0);
    PMGruppe.NewChange = [this] { load(); };

    PBSpeichern.setToolTip(u"Die ausgewählten Formulare exportieren"_s);
    PBLaden.setToolTip(u"Ein Formular importieren"_s);
    PBLadenAlle.setToolTip(u"Alle Formulare eines Ordners importieren"_s);
    commands.add({.rows = ListCommand::Some, .action = [this] { Export(); }, .button = &PBSpeichern});
    commands.add({.action = [this] { ImportOnce(); }, .right = Right::Neu, .button = &PBLaden});
    commands.add({.action = [this] { ImportAll(); }, .right = Right::Neu, .button = &PBLadenAlle});
    commands.sync();
}

Item wFormularverwaltung::framed(QWidget &list)
{
    const Item footer = row({PMGruppe, stretch(), PBSpeichern, PBLaden, PBLadenAlle});
    footer.layout->setContentsMargins(12, 8, 12, 8);
    return column({fill(list), footer});
}

QString wFormularverwaltung::GetInfoText() const
{
    return u"M = Mandantenübergreifend,  A = Aktiviert,  S = Systemformular (schreibgeschützt)"_s;
}

Selection wFormularverwaltung::selectionFor(const Dictionary &values) const
{
    Selection selection = ListPage::selectionFor(values);
    if (const QString group = PMGruppe.RowTagAsString(); !group.isEmpty())
        selection.narrow(u"Gruppe = ?"_s, {group.toInt()});
    return selection;
}

// The files

void wFormularverwaltung::Export()
{
    const QString folder =
        chooseFile({.kind = FileQuestion::Folder,
                    .title = u"Formulare exportieren"_s,
                    .start = QStandardPaths::writableLocation(QStandardPaths::DesktopLocation)});
    if (folder.isEmpty())
        return;
    const std::vector<RowId> ids = LBBrowser.selectedIds();
    CopyConflicts conflicts(qsizetype(ids.size()));
    ErrorList errors;
    const auto write = [&](RowId id) { // false: the user ends it
        const auto form = byId<cFormularNT>(CreateQueryContext(), errors, id);
        if (!form) {
            fail(errors,
                 u"Das Formular '%1' konnte nicht geladen werden!"_s.arg(rows()[rows().rowOf(id)].name));
            return true;
        }
        const QString name = mFormularDatei::nameOf(*form), file = QDir(folder).filePath(name);
        const auto decision =
            QFile::exists(file)
                ? conflicts.ask(
                      u"An diesem Ort existiert bereits ein Objekt mit dem Namen '%1'. Möchten Sie es "
                      "durch das zu exportierende Formular ersetzen?"_s.arg(name))
                : CopyConflicts::Replace;
        if (decision == CopyConflicts::Replace)
            mFormularDatei::write(*form, file, errors);
        return decision != CopyConflicts::Stop;
    };
    runWithProgress({.title = u"Formulare exportieren..."_s,
                     .statistic = u"Noch zu exportierende Objekte: "_s,
                     .maximum = qsizetype(ids.size()),
                     .showFrom = 2},
                    [&](Progress &progress) {
                        for (const RowId id : ids)
                            if (!write(id) || !progress.step())
                                break;
                    });
    Session::current().showErrors(errors);
}

void wFormularverwaltung::ImportOnce()
{
    const QString file = chooseFile({.title = u"Formular laden"_s});
    importFiles(file.isEmpty() ? QStringList() : QStringList{file});
}

void wFormularverwaltung::ImportAll()
{
    const QString folder = chooseFile({.kind = FileQuestion::Folder, .title = u"Formulare laden"_s});
    QStringList files;
    if (!folder.isEmpty())
        for (const QFileInfo &file : QDir(folder).entryInfoList(QDir::Files, QDir::Name))
            files << file.filePath();
    importFiles(files);
}

void wFormularverwaltung::importFiles(const QStringList &files)
{
    CopyConflicts conflicts(files.size());
    ErrorList errors;
    m_imported.clear();
    for (const QString &file : files)
        if (!DoImport(file, conflicts, errors))
            break;
    nameMissingParts(errors);
    changed(0, Content::Formulare);
    Session::current().showErrors(errors);
}

// Until they are there, a form that includes them prints nothing.
void wFormularverwaltung::nameMissingParts(ErrorList &errors) const
{
    for (const cFormularNT &form : m_imported) {
        QStringList missing;
        for (const QRegularExpressionMatch &part : includedPart().globalMatch(form.source))
            if (!byKey<cFormularNT>(form.context(), errors, part.captured(1)))
                missing << part.captured(1);
        missing.removeDuplicates();
        if (!missing.isEmpty())
            fail(errors, u"Das Formular '%1' druckt nichts, solange Teile von ihm fehlen: %2"_s.arg(
                             form.name, missing.join(u", "_s)));
    }
}

// False: the user ends it. One that is replaced goes only when the other one is stored.
bool wFormularverwaltung::DoImport(const QString &file, CopyConflicts &conflicts, ErrorList &errors)
{
    const iQueryContext &context = CreateQueryContext();
    cFormularNT form(context);
    if (!mFormularDatei::read(file, form, errors))
        return true;
    form.onlySystem &= Session::current().isSystemUser; // else nobody could change it, and an update drops it
    const auto replaced = byKey<cFormularNT>(context, errors, form.name);
    if (replaced && !replaced->mayChange())
        return fail(errors, u"Das Formular '%1' ist ein Systemformular und kann ohne Systemrechte nicht "
                            "überschrieben werden!"_s.arg(form.name)),
               true;
    if (replaced && !AccessOK(kind().access, Right::Aendern, false))
        return fail(errors, u"Das Formular '%1' existiert bereits, und Sie haben nicht das Recht, es zu "
                            "ändern!"_s.arg(form.name)),
               true;
    if (replaced) {
        const auto decision =
            conflicts.ask(u"Es existiert bereits ein Formular mit dem Namen '%1'. Möchten Sie es durch das "
                          "Formular ersetzen, das Sie importieren?"_s.arg(form.name));
        if (decision != CopyConflicts::Replace)
            return decision == CopyConflicts::Keep;
    }
    Transaction transaction(context.GetDB(), errors);
    if ((replaced && !replaced->Delete(errors)) || !form.Save(errors, false) || !transaction.commit())
        fail(errors, u"Das Formular konnte nicht gesichert werden!"_s);
    else
        m_imported.push_back(form);
    return true;
}
