// The countries abroad of a firm. Several can be changed at once; with one its flat rates are deleted.
#pragma once

#include "business/masterdata/land.h"
#include "content/batcheditor.h"
#include "content/filter.h"
#include "content/listpage.h"
#include "content/recordeditor.h"

class cFilterLand : public cFilter {
public:
    explicit cFilterLand(const iQueryContext &context);

    Landsuche suche() const;
    QString GetFilterText() const override;
};

class wLandVerwaltung : public ListPage<cLand> {
public:
    explicit wLandVerwaltung(const PageCall &call);
    cFilterBase *GetFilter() override { return &filter; }

    cFilterLand filter;

protected:
    std::vector<cLand> records(ErrorList &errors) override;
    Question deleteQuestion(int count) const override;
    void deleteRows(const std::vector<RowId> &ids) override;

private:
    void BatchChange();
};

class wLandBearbeiten : public RecordEditor<cLand> {
public:
    explicit wLandBearbeiten(const EditorCall &call);

    bTextField EFISOCode, EFName;
    bPopupMenu PMGruppe;
    cTextFieldDate EFDatumAb, EFDatumBis;
    bCheckBox CBStatus{u"Land verwenden"_s};

protected:
    void GetFields() override;
    RowId saveRecord(ErrorList &errors) override;
    void saved(RowId id) override;

private:
    bool isRenamed() const { return !m_stored.isEmpty() && m_stored != record().name; }

    QString m_stored; // its name, empty for a new one
};

class wLandStapelBearbeiten : public BatchEditor {
public:
    explicit wLandStapelBearbeiten(cLandStapelBearbeiten &change);

    bCheckBox CBAktivISOCode{u"ISO-Code"_s}, CBAktivGruppe{u"Gruppe"_s}, CBAktivStatus{u"Land verwenden"_s},
        CBAktivDatumAb{u"Gültig ab"_s}, CBAktivDatumBis{u"Gültig bis"_s};
    bTextField EFISOCode;
    bPopupMenu PMGruppe;
    bRadioButton RBStatusSet{u"Setzen"_s}, RBStatusUnset{u"Nicht setzen"_s, true};
    cTextFieldDate EFDatumAb, EFDatumBis;

private:
    RadioGroup m_status{{RBStatusSet, true}, {RBStatusUnset, false}};
};
