// What long work shows of itself: "Belege lesen... 20000", with the steps that were done. It stands beside a
// database, which brings the session back at the end.
#pragma once

#include "core/progress.h"
#include "core/session.h"

struct Progresses {
    QStringList shown;

    Progresses()
    {
        Session::current().newProgress = [this] { return std::make_unique<Kept>(shown); };
    }
    Progresses(const Progresses &) = delete;

private:
    struct Kept : Progress {
        explicit Kept(QStringList &shown) : m_shown(shown) {}
        ~Kept() override { m_shown << u"%1 %2"_s.arg(job().title).arg(value()); }
        QStringList &m_shown;
    };
};
