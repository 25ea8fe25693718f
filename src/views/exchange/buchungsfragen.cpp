#include "views/exchange/buchungsfragen.h"

#include "business/firm/vorgaben.h"
#include "content/pagewindow.h"

bool sendsWithoutKonto(iPageWindow *window)
{
    const Question question{
        .message = u"Bei ein oder mehreren Buchungen ist kein Konto vorhanden. Möchten Sie die Buchungen "
                   "trotzdem exportieren?"_s,
        .explanation = u"Sie können die Konten in der Kontenverwaltung bearbeiten."_s,
        .ok = u"Buchungen exportieren"_s,
        .cancel = u"Abbrechen und Konto bearbeiten"_s,
        .icon = Question::Caution};
    if (Session::current().ask(question) == Answer::Ok)
        return true;
    if (window)
        window->AddContent(Content::Konten);
    return false;
}

bool marksTrips(const iQueryContext &context, ErrorList &errors)
{
    const Question question{
        .message = u"Wollen Sie die Reisen zu den soeben exportierten Buchungen als exportiert markieren?"_s,
        .ok = u"Markieren"_s,
        .cancel = u"Nicht Markieren"_s,
        .icon = Question::Caution};
    const auto stored = only<cVorgaben>(context, errors, {});
    const cVorgabenAllgemein defaults = stored ? stored->reisekostenAllg : cVorgabenAllgemein();
    return errors.isEmpty() && (defaults.exportMark ||
                                (defaults.frageExportMark && Session::current().ask(question) == Answer::Ok));
}
