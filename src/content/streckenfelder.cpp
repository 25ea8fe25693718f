#include "content/streckenfelder.h"

#include "business/masterdata/kostenstelle.h"
#include "core/session.h"

void useEingaben(cStreckenControl &way, cZwischenzielListe &stops, const Eingaben &entered,
                 const iQueryContext &context)
{
    stops.propose(entered, context);
    way.placeOf = stops.placeOf;
}

static void offerOnFocus(bComboBox &field, const std::function<cMenuList(ErrorList &)> &read)
{
    field.NewGotFocus = [&field, read] {
        field.NewGotFocus = nullptr;
        ErrorList errors;
        field.SetList(read(errors));
        Session::current().showErrors(errors);
    };
    if (field.Control::hasFocus())
        field.NewGotFocus();
}

void offerEingaben(cStreckenControl &way, bComboBox &grund, bComboBox &kostenstelle, const Eingaben &entered,
                   const iQueryContext &context, int reiseArt)
{
    for (const cStreckenControl::Feld &field : way.felder)
        offerOnFocus(field.box, [=, &entered, name = field.name](ErrorList &errors) {
            return entered.GetAdressen(context, errors, name, reiseArt);
        });
    grund.proposeBelow(); // what only begins like another one is a reason of its own
    offerOnFocus(grund, [=, &entered](ErrorList &errors) { return entered.GetGruende(context, errors); });
    offerOnFocus(kostenstelle, [=](ErrorList &errors) { return menu<cKostenstelle>(context, errors); });
}
