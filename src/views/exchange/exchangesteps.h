// The steps of a page that hands records out or takes them in: what the user chooses, then the progress, then
// the log.
//
//     class cTextExportEdit : public ListPage<cExport>, public ExchangeSteps …
//
//     Item page = stepsItem({{u"Einstellungen"_s, choices}}, u"Daten exportieren"_s);
//     if (const auto result = run.write(file, showProgress(), errors))
//         showLog(*result);
//
// The page says what its buttons do. NewStep tells it that another step is shown.
#pragma once

#include "ui/buttons.h"
#include "ui/layout.h"
#include "ui/panels.h"
#include "ui/progressinfo.h"
#include "ui/textarea.h"

class ExchangeSteps {
public:
    explicit ExchangeSteps(const QString &forward) : PBForward(forward) {}

    bLabel LABHeadText;
    bPagePanel PPNav;
    cProgressInfo PROGINFO;
    bTextArea EFStatus;
    bPushButton PBBackward{u"Zurück"_s}, PBForward;

protected:
    struct Choices {
        QString title;
        Item content;
    };
    // Without a name the work belongs to the step of the log. The footer may tell something at its left.
    Item stepsItem(const std::vector<Choices> &choices, const QString &work, const Item &footer = stretch());

    int step() const { return PPNav.currentIndex(); } // from 0
    bool isLog() const { return step() == PPNav.count() - 1; }
    void showStep(int step);
    Progress &showProgress();
    void showLog(const QString &text);

    std::function<void()> NewStep;

private:
    cBackgroundPanel m_header{Qt::BottomEdge}, m_footer{Qt::TopEdge};
    QStringList m_titles;
};
