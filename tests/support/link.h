// A link to a server that can break, or is as slow as that of an office.
#pragma once

#include <algorithm>
#include <atomic>
#include <chrono>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <vector>

class Link {
public:
    explicit Link(int serverPort, int delay = 0) : m_serverPort(serverPort), m_delay(delay)
    {
        m_listening = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        sockaddr_in address = loopback(0);
        socklen_t size = sizeof address;
        bind(m_listening, reinterpret_cast<sockaddr *>(&address), size);
        listen(m_listening, 100);
        getsockname(m_listening, reinterpret_cast<sockaddr *>(&address), &size);
        m_port = ntohs(address.sin_port);
        m_thread = std::thread([this] { run(); });
    }
    ~Link()
    {
        m_ends = true;
        m_thread.join();
        close(m_listening);
    }

    int port() const { return m_port; }
    int exchanges() const { return m_exchanges; } // so far, each of which takes the delay
    void cut() { m_cuts = true; }             // each connection that there is
    void loseNextAnswer() { m_loses = true; } // and the connection with it, when the server has done its work

private:
    static sockaddr_in loopback(int port)
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(uint16_t(port));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        return address;
    }

    void accept()
    {
        const int client = accept4(m_listening, nullptr, nullptr, SOCK_CLOEXEC);
        const int server = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        const sockaddr_in address = loopback(m_serverPort);
        if (connect(server, reinterpret_cast<const sockaddr *>(&address), sizeof address) != 0) {
            close(server);
            close(client);
            return;
        }
        constexpr int on = 1;
        for (const int end : {client, server})
            setsockopt(end, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        m_sockets.insert(m_sockets.end(), {{client, POLLIN, 0}, {server, POLLIN, 0}});
    }

    bool forward(size_t from)
    {
        const bool isAnswer = from % 2 == 1;
        char bytes[65536];
        const ssize_t size = recv(m_sockets[from].fd, bytes, sizeof bytes, 0);
        if (size <= 0 || (isAnswer && m_loses.exchange(false)))
            return false;
        if (isAnswer && std::exchange(m_asked, false)) {
            ++m_exchanges;
            std::this_thread::sleep_for(std::chrono::milliseconds(m_delay));
        }
        m_asked = m_asked || !isAnswer;
        return send(m_sockets[from ^ 1].fd, bytes, size_t(size), MSG_NOSIGNAL) == size;
    }

    void run()
    {
        while (!m_ends) {
            pollfd listening{m_listening, POLLIN, 0};
            std::vector<pollfd> &all = m_sockets;
            all.push_back(listening);
            poll(all.data(), all.size(), 5);
            const bool isNew = all.back().revents;
            all.pop_back();
            const bool cuts = m_cuts.exchange(false);
            for (size_t i = 0; i < all.size(); i += 2) {
                const bool stays =
                    !cuts && (!all[i].revents || forward(i)) && (!all[i + 1].revents || forward(i + 1));
                if (stays)
                    continue;
                close(all[i].fd);
                close(all[i + 1].fd);
                all.erase(all.begin() + long(i), all.begin() + long(i) + 2);
                i -= 2;
            }
            if (isNew)
                accept();
        }
        for (const pollfd &end : m_sockets)
            close(end.fd);
    }

    const int m_serverPort, m_delay;
    int m_listening = -1, m_port = 0;
    std::atomic<bool> m_ends = false, m_cuts = false, m_loses = false;
    std::atomic<int> m_exchanges = 0;
    bool m_asked = false;          // the next bytes of the server are an answer
    std::vector<pollfd> m_sockets; // a client and the server in turns
    std::thread m_thread;
};
