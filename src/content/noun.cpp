#include "content/noun.h"

QString Noun::theOne() const
{
    static const QString articles[] = {u"Der "_s, u"Die "_s, u"Das "_s};
    return articles[gender] + one;
}

QString Noun::newOne() const
{
    static const QString adjectives[] = {u"Neuer "_s, u"Neue "_s, u"Neues "_s};
    return adjectives[gender] + one;
}

QString Noun::selected(int count) const
{
    static const QString articles[] = {u"den ausgewählten "_s, u"die ausgewählte "_s, u"das ausgewählte "_s};
    if (count == 1)
        return articles[gender] + one;
    return (quantity == Numerous ? u"die %1 ausgewählten "_s.arg(count) : u"die ausgewählten "_s) + many;
}
