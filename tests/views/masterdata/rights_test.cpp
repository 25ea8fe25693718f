#include "masterdata.h"

using testing::ElementsAre;

struct PageRights : Masterdata {};

TEST_F(PageRights, DecideAboutThePageAndItsCommands)
{
    const QString refusal = u"Für die angeforderte Funktion sind Ihre Benutzerrechte nicht ausreichend!"_s;
    const LoggedIn none(storedUser(u"no"_s, cBenutzerZugriff::Eingeschraenkt));
    wContentWindow closed(context);
    closed.show();
    EXPECT_FALSE(closed.AddContent(Content::Kostenstellen));
    EXPECT_THAT(messages(), ElementsAre(refusal));

    const LoggedIn reader(
        storedUser(u"rd"_s, cBenutzerZugriff::Eingeschraenkt, {{Access::Kostenstellen, {Right::Zugriff}}}));
    open(Content::Kostenstellen);
    command(u"RecordNew"_s); // no editor opens
    EXPECT_THAT(messages(), ElementsAre(refusal));
}
