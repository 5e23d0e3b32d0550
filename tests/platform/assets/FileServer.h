// A small web server for download tests.
#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <map>
#include <mutex>
#include <string>
#include <thread>

// A single thread answers one connection after another, while the test changes the files from its
// own thread. The mutex guards the map, and the counter is atomic because it is read without the
// lock.
class FileServer {
public:
    FileServer() : socket_(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t length = sizeof(address);
        // The port is still 0 here, so the system picks a free one, and getsockname then tells
        // which. Servers in the same test thus don't collide.
        bind(socket_, reinterpret_cast<sockaddr*>(&address), length);
        getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &length);
        port_ = ntohs(address.sin_port);
        listen(socket_, 16);
        // The socket is already listening, so a client that connects before the thread runs waits
        // in the queue.
        thread_ = std::thread([this] { Serve(); });
    }
    ~FileServer() {
        // Shutting the socket down wakes the thread from accept, which fails and ends its loop.
        // The descriptor is closed only after the join, so its number can't be reused while the
        // thread still needs it.
        shutdown(socket_, SHUT_RDWR);
        thread_.join();
        close(socket_);
    }
    std::string Address() const { return "http://127.0.0.1:" + std::to_string(port_); }
    void Put(const std::string& name, std::string bytes) {
        const std::lock_guard lock(mutex_);
        files_[name] = std::move(bytes);
    }
    int Requests() const { return requests_; }

private:
    void Serve() {
        for (int client = accept(socket_, nullptr, nullptr); client >= 0; client = accept(socket_, nullptr, nullptr)) {
            std::string request;
            char buffer[4096];
            while (request.find("\r\n\r\n") == std::string::npos) {
                const ssize_t count = read(client, buffer, sizeof(buffer));
                if (count <= 0) break;
                request.append(buffer, static_cast<size_t>(count));
            }
            requests_++;
            // For "GET /manifest_7.json HTTP/1.1" the name starts at 5 and ends before the space
            // at 20.
            const size_t start = request.find('/') + 1;
            const std::string name = request.substr(start, request.find(' ', start) - start);
            std::string answer = "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\nConnection: close\r\n\r\n";
            {
                const std::lock_guard lock(mutex_);
                if (const auto file = files_.find(name); file != files_.end())
                    answer = "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(file->second.size()) +
                             "\r\nConnection: close\r\n\r\n" + file->second;
            }
            for (size_t sent = 0; sent < answer.size();) {
                // One call may send only part of the answer, hence the loop. MSG_NOSIGNAL keeps a
                // client that hangs up from ending the test program with SIGPIPE.
                const ssize_t count = send(client, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
                if (count <= 0) break;
                sent += static_cast<size_t>(count);
            }
            close(client);
        }
    }

    int socket_;
    int port_ = 0;
    std::mutex mutex_;
    std::map<std::string, std::string> files_;
    std::atomic<int> requests_ = 0;
    std::thread thread_;
};
