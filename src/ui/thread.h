// A thread that runs work(), and a code and a stop sign that both sides may set and read at any time.
#pragma once

#include <QThread>
#include <atomic>

class cThread : public QThread {
public:
    void Run() { start(HighPriority); }

    int GetAction() const { return m_action; }
    void SetAction(int code) { m_action = code; }
    void SetStop(bool stop) { m_stop = stop; } // a request: work() reads it and returns

protected:
    virtual void work() = 0;
    bool isStopped() const { return m_stop; }

private:
    void run() override { work(); }

    std::atomic<int> m_action = 0;
    std::atomic<bool> m_stop = false;
};
