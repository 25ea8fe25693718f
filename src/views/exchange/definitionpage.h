// A page whose first step lists the definitions of imports or exports.
//
//     class cTextExportEdit : public DefinitionPage<cExport, ExchangeSteps> { … };
#pragma once

#include "content/listcells.h"
#include "content/listpage.h"
#include "views/exchange/exchangesteps.h"

#include <QShowEvent>

template <class Definition, class Steps>
class DefinitionPage : public ListPage<Definition>, public Steps {
    using List = ListPage<Definition>;

public:
    void ContentInit() override
    {
        List::ContentInit();
        this->showStep(0);
    }
    QString GetStatusText() const override { return isList() ? List::GetStatusText() : QString(); }

protected:
    template <class... Arguments>
    explicit DefinitionPage(const PageCall &call, const Arguments &...steps)
        : List(call, {.columns = {{call.kind.noun.one, u"6*"_s, &Definition::name},
                                  {.name = u"System"_s,
                                   .width = u"1*"_s,
                                   .cell =
                                       [](const Definition &definition) {
                                           return lockCell(definition.onlySystem, u"Systemdefinition"_s);
                                       },
                                   .alignment = Align::Center,
                                   .maxWidth = u"50%"_s}}}),
          Steps(steps...)
    {
        for (const ControlEigenschaft command : {cmd_edit, cmd_duplicate, cmd_delete})
            this->commands[command].offered = [this] { return isList(); };
        this->LBBrowser.NewChange.also([this] { EnableToolButtons(); });
        this->NewStep = [this] {
            EnableToolButtons();
            this->FireInfo();
        };
    }

    bool isList() const { return this->step() == 0; }
    void showList()
    {
        this->showStep(0);
        this->LBBrowser.setFocus();
    }
    virtual void EnableToolButtons() = 0;

    bool offers(ControlEigenschaft command) const override
    {
        return (command != cmd_searchText || isList()) && List::offers(command);
    }
    Question deleteQuestion(int count) const override
    {
        Question question = List::deleteQuestion(count);
        question.explanation = u"Die %1 sind firmenübergreifend gültig!"_s.arg(this->kind().noun.many);
        return question;
    }
    // Who opens the page begins in the list, and who comes back where he was.
    void showEvent(QShowEvent *event) override
    {
        List::showEvent(event);
        if (!event->spontaneous())
            this->LBBrowser.setFocus();
    }
};
