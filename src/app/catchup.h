// What other programs write to the database shows by itself: looked for when a window comes to the front, and
// every few seconds while nobody types or clicks. As long as nothing was written nothing is done. A new day
// counts like something written: years begin, and terms fall due. What was written here is completed in the
// file.
#pragma once

#include <QDate>
#include <QTimer>
#include <optional>

class CatchUp : public QObject {
public:
    CatchUp(); // from now on

    void look(QDate today = QDate::currentDate());

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    QTimer m_pause;
    std::pair<std::optional<qint64>, QDate> m_seen; // see Database::writtenByOthers()
};
