// What other programs write to the database shows by itself: looked for when a window comes to the front, and
// every few seconds while nobody types or clicks. As long as nothing was written nothing is done.
#pragma once

#include <QTimer>
#include <optional>

class CatchUp : public QObject {
public:
    CatchUp(); // from now on

    void look();

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    QTimer m_pause;
    std::optional<qint64> m_written; // see Database::writtenByOthers()
};
