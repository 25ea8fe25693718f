// The pages of a form before they are printed, saved or mailed:
//
//     cQJDruckVorschau preview({.form = form, .data = data});
//     preview.runModal();
//     if (preview.status == Done::Everything) ...
#pragma once

#include "forms/formoutput.h"
#include "forms/pageview.h"
#include "ui/toolbar.h"
#include "ui/window.h"

class cQJDruckVorschau : public cWindowModal {
public:
    explicit cQJDruckVorschau(const FormJob &job, const QString &multiJobTitel = {});
    ~cQJDruckVorschau() override;

    Done status = Done::Nothing;

    bPushButton PBAbrechen{u"Abbrechen"_s};
    cQJSeitenAnsicht SeitenAnsicht{PBAbrechen};
    bToolbar TBVorschauBar;

protected:
    void opened() override;

private:
    struct Tool {
        QAction *item;
        std::function<bool()> isPossible;
    };
    void fillScreen();
    void addTool(const QString &caption, const QString &iconName, std::function<bool()> isPossible,
                 std::function<void()> action);
    void addPageTools();
    void addOutputs(const QString &multiJobTitel);
    void finish(Done done, bool closes = true);

    const FormJob m_job;
    std::vector<Tool> m_tools;
};
