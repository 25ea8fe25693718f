// Runs a part of a test in a process of its own, which can be killed at any moment.
#pragma once

#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

class Child {
public:
    // The child answers with the end of its work: it never returns into the test.
    template <typename Work>
    explicit Child(Work work) : m_id(fork())
    {
        if (m_id == 0)
            _exit(work() ? 0 : 1);
    }
    ~Child() { kill(); }

    void kill()
    {
        if (m_id > 0)
            ::kill(m_id, SIGKILL);
        succeeded();
    }
    bool succeeded()
    {
        int status = 1;
        if (m_id > 0)
            waitpid(m_id, &status, 0);
        m_id = 0;
        return status == 0;
    }

private:
    pid_t m_id;
};
