// The paper as the user chose it.
#pragma once

#include "core/types.h"

#include <QPageLayout>
#include <functional>

struct PrinterSetup {
    QPageLayout layout{
        QPageSize(QPageSize::A4), QPageLayout::Portrait, {5, 5, 5, 5}, QPageLayout::Millimeter};
    int resolution = 600;   // dots per inch
    int maxResolution = -1; // no limit

    bool isLandscape() const { return layout.orientation() == QPageLayout::Landscape; }
    int usedResolution() const { return maxResolution > 0 ? qMin(resolution, maxResolution) : resolution; }

    QString SetupString() const;
    void setSetupString(const QString &text); // unreadable: it stays
};

// False when the user cancelled. Tests answer instead.
extern std::function<bool(PrinterSetup &setup)> PageSetupDialog;
