// The sandbox server as a program of its own, for as long as the test wants it.
//
//   SandboxServer server;
//   server.Command("give 10001 Fodder 1 50");
//   server.Kill(); server.Start();                 it comes back where it was, and has forgotten nothing
#pragma once

#include <sys/types.h>

#include <cstdint>
#include <filesystem>
#include <string>

namespace network {

class SandboxServer {
public:
    // Its clock starts at that Unix time; 0: the machine's time.
    explicit SandboxServer(int64_t startTime = 0);
    // Talks to the server of another process. Only Url and Command may be used.
    explicit SandboxServer(const std::string& url) : port_(std::stoi(url.substr(url.rfind(':') + 1))) {}
    ~SandboxServer();
    SandboxServer(const SandboxServer&) = delete;
    SandboxServer& operator=(const SandboxServer&) = delete;

    std::string Url() const { return "http://127.0.0.1:" + std::to_string(port_) + "/"; }
    // Returns the answer; throws if the server rejects the command.
    std::string Command(const std::string& line);
    const std::filesystem::path& DataFolder() const { return data_; }
    void Kill();
    void Start();

private:
    bool TryStart();

    std::filesystem::path data_;
    int port_;
    int64_t secondsAhead_ = 0;
    pid_t process_ = 0;
};

} // namespace network
