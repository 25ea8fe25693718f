#include "business/conversion/delivered.h"

#include "business/exchange/export.h"
#include "business/exchange/import.h"
#include "business/exchange/takeover.h"
#include "business/firm/firma.h"
#include "core/session.h"
#include "rules/rules.h"

// A definition that a user has made keeps its name, and those that are no longer delivered go.
template <typename Definition>
static bool renewDefinitions(const QString &what, ErrorList &errors)
{
    const qsizetype before = errors.size();
    const iQueryContext business, templates(0, 0, Session::current().templates);
    for (Definition &definition : list<Definition>(business, errors)) {
        if (definition.onlySystem && !definition.Delete(errors, false))
            return fail(errors, u"Fehler beim Löschen der %1!"_s.arg(what));
    }
    for (Definition &definition : list<Definition>(templates, errors)) {
        definition.SetDB(business.database());
        if (!exists<Definition>(business, u"Name"_s, definition.name))
            definition.Save(errors, false);
    }
    return errors.size() == before || fail(errors, u"Fehler beim Kopieren der %1!"_s.arg(what));
}

static bool renewFirm(const iQueryContext &delivered, RowId firm, const QString &land, ErrorList &errors)
{
    QStringList protocol;
    for (const auto &[area, what] :
         {std::pair{Stammdaten::Laender, u"Länder"_s}, {Stammdaten::Pauschalen, u"Pauschalen"_s}}) {
        if (!takeOver(delivered, iQueryContext(firm), {{area, Existing::Renew}}, errors, protocol))
            return fail(errors, u"Fehler beim Kopieren der %1 für Firmenland '%2'!"_s.arg(what, land));
    }
    return true;
}

bool mConvertDatabase::RenewDelivered(ErrorList &errors)
{
    if (!renewDefinitions<cImport>(u"Importdefinitionen"_s, errors) ||
        !renewDefinitions<cExport>(u"Exportdefinitionen"_s, errors))
        return false;
    const iQueryContext templates(0, 0, Session::current().templates);
    for (const QString &land : countryNames()) {
        const RowId delivered =
            isHome(edition(), countryOf(land)) ? cFirma::GetListRowID(templates, errors, land).value(0) : 0;
        for (const RowId firm :
             delivered ? cFirma::GetListRowID(iQueryContext(), errors, land) : QList<RowId>()) {
            if (!renewFirm(templates.withFirma(delivered), firm, land, errors))
                return false;
        }
    }
    return true;
}
