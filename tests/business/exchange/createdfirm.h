// A firm that has just been created and took over the master data that come with the program.
#pragma once

#include "business/exchange/newfirm.h"
#include "business/firm/firma.h"
#include "business/firm/vorgaben.h"
#include "business/firm/waehrung.h"
#include "business/masterdata/pauschalen.h"
#include "core/edition.h"
#include "database/opendatabase.h"
#include "support/rateserver.h"
#include "testdatabase.h"

struct NewFirm : BusinessDatabase {
    NewFirm()
    {
        Session::current().ask = [this](const Question &question) {
            (question.cancel.isEmpty() ? told : asked) << question.message + u' ' + question.explanation;
            return answer;
        };
    }
    ~NewFirm() override
    {
        Session::current().ask = [](const Question &) { return Answer::Cancel; };
        setEdition(Edition::Tollwick);
    }

    // As it is stored by the editor, and then filled.
    void create(Edition edition, const QString &land, const QString &currency)
    {
        setEdition(edition);
        cFirma firm{iQueryContext()};
        firm.name = u"%1 in %2 %3"_s.arg(currency, land).arg(int(edition));
        firm.faLand = land;
        firm.waehrung = currency;
        firm.wjBegin = {2020, 1, 1};
        ASSERT_TRUE(firm.Save(errors)) << said();
        context = firm.CreateQuery();
        cWaehrung first(context);
        first.firma_id = firm.GetRowID();
        first.isoCode = first.name = currency;
        cVorgaben defaults(context);
        defaults.firma_id = firm.GetRowID();
        ASSERT_TRUE(first.Save(errors) && defaults.Save(errors)) << said();
        told.clear();
        ASSERT_TRUE(mOpenDatabase::Open_Local_Template(errors)) << said();
        const iQueryContext templates(0, 0, Session::current().templates);
        const RowId delivered = cFirma::GetListRowID(templates, errors, land).value(0);
        ASSERT_TRUE(fillNewFirm(context, templates.withFirma(delivered), errors)) << said();
    }
    std::shared_ptr<const Pauschalen> rates() { return ofFirm<Pauschalen>(context, errors); }

    RateServer server;
    Answer answer = Answer::Ok;
    QStringList asked, told;
};
