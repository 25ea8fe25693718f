// The library of forms: those of the firm and those for all firms. They travel as files.
#pragma once

#include "business/masterdata/formularnt.h"
#include "content/listpage.h"
#include "ui/choice.h"
#include "ui/copy.h"

class wFormularverwaltung : public ListPage<cFormularNT> {
public:
    explicit wFormularverwaltung(const PageCall &call);
    QString GetInfoText() const override;

    bPopupMenu PMGruppe;
    bPushButton PBSpeichern{u"Exportieren"_s}, PBLaden{u"Importieren"_s}, PBLadenAlle{u"Alle Importieren"_s};

protected:
    Item framed(QWidget &list) override;
    Selection selectionFor(const Dictionary &values) const override;

private:
    RowId concernedFirma() const override { return 0; } // pages of other firms may list them too

    void Export();
    void ImportOnce();
    void ImportAll();
    void importFiles(const QStringList &files);
    bool DoImport(const QString &file, CopyConflicts &conflicts, ErrorList &errors);
    void nameMissingParts(ErrorList &errors) const;

    std::vector<cFormularNT> m_imported; // from the last files
};
