#include "content/vorlagequellen.h"

#include "business/firm/currentfirm.h"
#include "business/firm/firma.h"
#include "business/users/access.h"
#include "content/paneeditor.h"
#include "database/opendatabase.h"

cVorlageQuellen::cVorlageQuellen(const iQueryContext &firm) : m_firm(firm)
{
    TVVorlagen.setMultiple(false);
    TVVorlagen.gridLines = false;
    TVVorlagen.NewChange = [this] { NewChange(); };
    LABHinweis.setWrapping(true);
    showAsWarning(LABHinweis);
    setLayout(flush(column({fill(TVVorlagen), LABHinweis})));
}

const std::optional<iQueryContext> &cVorlageQuellen::source() const
{
    static const std::optional<iQueryContext> none;
    const int row = TVVorlagen.ListIndex();
    return row < 0 ? none : rows.at(row).firma;
}

void cVorlageQuellen::LoadListSource(bool ofCountry)
{
    load(ofCountry, 0);
    TVVorlagen.RedrawAll();
}

void cVorlageQuellen::LoadForNewFirm(RowId original)
{
    load(true, original);
    cTreeList &group = m_tree->GetChildAt(original ? 0 : m_tree->count() - 1);
    group.isExpanded = true;
    const bool isDelivered = m_tree->count() > 1;
    if (group.HasChildren() && (original || isDelivered))
        group.GetChildAt(0).itemSelected = true;
    TVVorlagen.RedrawAll();
}

void cVorlageQuellen::load(bool ofCountry, RowId original)
{
    const iCurrentFirm firm(m_firm);
    const QString country = firm.GetLand();
    const auto land = ofCountry && !country.isEmpty() ? std::optional(country) : std::nullopt;
    ErrorList errors;
    m_tree = std::make_shared<cTreeList>();
    Quelle &existing = addGroup(u"Vorhandene Firma"_s);
    if (const auto copied = original ? byId<cFirma>(m_firm, errors, original) : nullptr)
        addFirm(existing, *copied, original);
    for (const cFirma &other : cFirma::GetListVorhandene(m_firm, errors, firm.GetName(), land)) {
        if (other.GetRowID() != original && grantAccess(Access::FirmaOeffnen, other.GetRowID()))
            addFirm(existing, other, other.GetRowID());
    }
    Session::current().showErrors(errors);
    addDelivered(land);
    rows.setRoot(m_tree.get());
}

// Their database stays open for as long as one of them is shown.
void cVorlageQuellen::addDelivered(const std::optional<QString> &land)
{
    ErrorList errors;
    if (mOpenDatabase::Open_Local_Template(errors)) {
        Quelle &delivered = addGroup(u"Vorlage"_s);
        delivered.isExpanded = true;
        const iQueryContext templates(0, 0, Session::current().templates);
        for (const cFirma &firm : cFirma::GetListVorhandene(templates, errors, {}, land))
            addFirm(delivered, firm, -firm.GetRowID()); // one of the others may have the same number
    } else if (errors.isEmpty()) {
        fail(errors, u"Die Datei \"Template.sdb\" fehlt, oder sie gehört zu einer anderen Version."_s);
    }
    mOpenDatabase::Close_Template();
    LABHinweis.setText(u"Die Vorlagen des Programms sind nicht verfügbar: "_s +
                       cErrorLog::LogToString(errors));
    LABHinweis.setVisible(!errors.isEmpty());
}

cVorlageQuellen::Quelle &cVorlageQuellen::addGroup(const QString &name)
{
    return static_cast<Quelle &>(m_tree->AppendChild(std::make_shared<Quelle>(name)));
}

void cVorlageQuellen::addFirm(Quelle &group, const cFirma &firm, RowId id)
{
    const auto node = std::make_shared<Quelle>(firm.name, id);
    node->firma = firm.CreateQuery();
    group.AppendChild(node);
}
