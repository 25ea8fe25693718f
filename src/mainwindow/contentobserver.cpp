#include "mainwindow/contentobserver.h"

static QList<ContentObserver *> &observers()
{
    static QList<ContentObserver *> observers;
    return observers;
}

ContentObserver::ContentObserver()
{
    observers().append(this);
}

ContentObserver::~ContentObserver()
{
    observers().removeOne(this);
}

QList<ContentObserver *> ContentObserver::all()
{
    return observers();
}
