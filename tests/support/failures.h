// What goes wrong outside the program: it is killed, or the disk is full.
#pragma once

#include <cerrno>
#include <csignal>
#include <fstream>
#include <sched.h>
#include <string>
#include <sys/mount.h>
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
        while (m_id > 0 && waitpid(m_id, &m_status, 0) < 0 && errno == EINTR) { // another one has ended
        }
        m_id = 0;
        return m_status == 0;
    }

private:
    pid_t m_id;
    int m_status = 1;
};

// A small disk of its own for a process, over an empty folder. False where the system forbids it.
inline bool mountMemory(const char *folder, qint64 size)
{
    const uid_t user = geteuid();
    const gid_t group = getegid();
    if (unshare(CLONE_NEWNS) != 0) {
        if (unshare(CLONE_NEWUSER | CLONE_NEWNS) != 0)
            return false;
        std::ofstream("/proc/self/setgroups") << "deny";
        std::ofstream("/proc/self/uid_map") << user << ' ' << user << " 1";
        std::ofstream("/proc/self/gid_map") << group << ' ' << group << " 1";
    }
    return mount(nullptr, "/", nullptr, MS_REC | MS_PRIVATE, nullptr) == 0 &&
           mount("tmpfs", folder, "tmpfs", 0, ("size=" + std::to_string(size)).c_str()) == 0;
}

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
