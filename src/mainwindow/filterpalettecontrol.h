// The contents of the filter palette: the criteria of a page's filter, which the user changes, adds and takes
// away, and the buttons that apply, reset and store it.
#pragma once

#include "content/contentview.h"
#include "content/filterhost.h"
#include "content/fsegment.h"
#include "ui/panels.h"

#include <QScrollArea>
#include <QVBoxLayout>

// As high as all criteria; they scroll when there is less room.
class CriteriaArea : public ControlledView<QScrollArea> {
public:
    CriteriaArea();
    ~CriteriaArea() override;
    QVBoxLayout &stack() const { return *m_stack; }

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    bool event(QEvent *event) override;

private:
    QVBoxLayout *m_stack;
};

class wFilterverwaltung;

class cFilterPaletteControl : public cContainerControl, public iFilterHost {
public:
    cFilterPaletteControl();

    void showPage(cContentViewContainer *page); // none: no window is open
    cContentViewContainer *page() const { return m_page; }
    void filterChanged(bool asWhole); // asWhole: what is being typed belongs to the former one
    void loadChoices();               // other cost centres may be offered now

    // For the criteria.
    cFilterBase *GetFilter() override { return m_page ? m_page->GetFilter() : nullptr; }
    void FireFilter() override;
    bool IsFilterKopplung() const override;
    void SetFilterKopplung(bool on) override;

    bBevelButton BBAddFilterItem{u"+"_s}, BBLoadFilter{u"Filterset"_s}, BBSaveFilter{u"Sichern ..."_s};
    bLabel LKeinFilter{u"Kein Filter verfügbar"_s};
    CriteriaArea area;
    std::vector<std::unique_ptr<cFSegment>> segments; // from top to bottom
    bPushButton PBReset{u"Filter zurücksetzen"_s}, PBAnwenden{u"Aktualisieren"_s};

private:
    iFilterHost *mainWindow() const;         // of the page
    void showCriteria(QString focused = {}); // the tag; without it the one that has the focus keeps it
    void chosen(const QString &focused = {});
    void addMenu(QMenu &menu);
    void enableButtons();
    void saveFilter();
    void manageFilters();
    void run(wFilterverwaltung &dialog);

    QPointer<cContentViewContainer> m_page;
    cBackgroundPanel m_head{Qt::BottomEdge}, m_foot{Qt::TopEdge};
};
