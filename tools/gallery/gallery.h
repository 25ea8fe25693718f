// A page of the gallery: put one beside this file for every new control, and it appears by itself.
#pragma once

#include "core/types.h"

#include <QList>
#include <QWidget>
#include <functional>
#include <memory>

struct GalleryPage {
    using Make = std::function<std::unique_ptr<QWidget>()>;

    GalleryPage(const QString &name, Make make) : name(name), make(std::move(make)) { all().append(this); }

    static QList<GalleryPage *> &all()
    {
        static QList<GalleryPage *> pages;
        return pages;
    }

    QString name;
    Make make;
};
