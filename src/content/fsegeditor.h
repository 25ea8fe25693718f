// Edits one criterion of a filter, in the filter palette or in the head of a main window.
//
// Its filter is that of whoever holds it, and so always that of the page that is shown.
#pragma once

#include "content/filterhost.h"
#include "filters/filterbase.h"
#include "ui/container.h"

class cFSegEditor : public cContainerControl {
public:
    cFSegEditor();
    QString editTag;

    // Shows what the filter has. What is just being typed stays. From then on the editor tells of changes.
    void LoadEditor();
    virtual void loadChoices() {} // what the firm has may be other by now

    void FiltersegmentClose(); // nothing is filtered by the criterion any more

protected:
    virtual void DoLoadEditor(cFilterBase &filter) = 0;

    iFilterHost *GetFilterHost() const;
    cFilterBase *Filter() const;
    bool canFire() const { return m_canFire; } // else the controls change because they are loaded
    void FireFilter();
    void write(const QString &value, const QVariant &entered);

private:
    void endEntry();

    bool m_canFire = false;
};

// Makes the editor of a criterion; nothing where it doesn't belong.
std::unique_ptr<cFSegEditor> CreateSegEditor(const Criterion &criterion, Criterion::Place place);
