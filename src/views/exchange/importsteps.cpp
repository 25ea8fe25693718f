#include "views/exchange/importsteps.h"

#include "content/editors.h"

Item ImportSteps::importStepsItem(std::vector<Choices> before)
{
    before.push_back({u"Importdaten einlesen und bearbeiten"_s, flush(column({fill(Handler)}))});
    return stepsItem(before, u"Daten importieren"_s);
}

bool ImportSteps::showRows(const cContentViewContainer &page, RowId definition)
{
    const bool isRead = Handler.LoadText(page.CreateQueryContext(), definition);
    if (isRead)
        showReview();
    return isRead;
}

void ImportSteps::showReview()
{
    showStep(PPNav.count() - 3);
    Handler.setFocus();
}

void ImportSteps::importRows(const cContentViewContainer &page)
{
    static const QMap<QString, Content> kinds{{u"Fahrer"_s, Content::Fahrer},
                                              {u"Fahrzeuge"_s, Content::Fahrzeuge},
                                              {u"Fahrten"_s, Content::Fahrten},
                                              {u"Fahrtvorlagen"_s, Content::Fahrtvorlagen},
                                              {u"Reisevorlagen"_s, Content::Reisevorlagen},
                                              {u"Länder"_s, Content::Laender},
                                              {u"Belege"_s, Content::Belege},
                                              {u"Pauschalen"_s, Content::Pauschalen},
                                              {u"Konten"_s, Content::Konten},
                                              {u"Reisen"_s, Content::Reisen}};
    const ImportResult result = Handler.ImportData(showProgress());
    for (const QString &area : result.changed)
        changed(page.GetFirmaID(), kinds[area]);
    showLog(cErrorLog::LogToString(result.notes));
}

bool ImportSteps::confirmDiscard()
{
    return Session::current().ask({.message = u"Es wurden noch nicht alle Zeilen der Importdatei "
                                              "verarbeitet! Möchten Sie diese Zeilen verwerfen?"_s,
                                   .ok = u"Verwerfen"_s}) == Answer::Ok;
}
