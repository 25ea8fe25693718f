// Records, tree nodes and controls are known while they are alive, for whoever looks for what uses the memory
// or is never deleted.
#pragma once

#include "core/types.h"

#include <QList>

struct Living {
    qint64 number; // in the order in which they were made
    QString className;
};
QList<Living> liveObjects();
qsizetype liveObjectCount();

class LiveObject {
protected:
    LiveObject() noexcept;
    LiveObject(const LiveObject &) noexcept : LiveObject() {}
    LiveObject &operator=(const LiveObject &) noexcept { return *this; }
    virtual ~LiveObject();

private:
    friend QList<Living> liveObjects();

    qint64 m_number;
    LiveObject *m_older;
    LiveObject *m_younger = nullptr;
};

// The name of a class or function as it is written in the code: "cReise" for "6cReise".
QString demangled(const char *name);
