// What goes wrong outside the program: it is killed, or the disk is full.
#pragma once

#include <csignal>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

// The calling process ends with the one that started it, so that a test that breaks off leaves nothing running.
inline void endWithParent()
{
    prctl(PR_SET_PDEATHSIG, SIGKILL);
}

// A part of a test in a process of its own, which can be killed at any moment.
class Child {
public:
    // It ends with its work and never returns into the test.
    template <typename Work>
    explicit Child(Work work) : m_id(fork())
    {
        if (m_id != 0)
            return;
        endWithParent();
        _exit(work() ? 0 : 1);
    }
    ~Child() { kill(); }

    void kill()
    {
        if (m_id > 0)
            ::kill(m_id, SIGKILL);
        succeeded();
    }
    bool isRunning()
    {
        if (m_id > 0 && waitpid(m_id, &m_status, WNOHANG) == m_id)
            m_id = 0;
        return m_id > 0;
    }
    bool succeeded()
    {
        if (m_id > 0)
            waitpid(m_id, &m_status, 0);
        m_id = 0;
        return m_status == 0;
    }

private:
    pid_t m_id;
    int m_status = 1;
};

// No file can grow beyond this size as long as the object lives.
class FullDisk {
public:
    explicit FullDisk(rlim_t size) : m_handler(std::signal(SIGXFSZ, SIG_IGN))
    {
        getrlimit(RLIMIT_FSIZE, &m_before);
        const rlimit full{size, m_before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
    }
    ~FullDisk()
    {
        setrlimit(RLIMIT_FSIZE, &m_before);
        std::signal(SIGXFSZ, m_handler);
    }

private:
    void (*m_handler)(int);
    rlimit m_before;
};
