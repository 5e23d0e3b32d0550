// Runs the sandbox server in a separate process for the duration of a test.
//
//   SandboxServer server;
//   server.Command("give 10001 Fodder 1 50");
//   server.Kill(); server.Start();                 restarts with the same port and data
#pragma once

#include <sys/types.h>

#include <cstdint>
#include <filesystem>
#include <string>

namespace network {

class SandboxServer {
public:
    // Its clock starts at `startTime` in Unix seconds; 0: the system time.
    explicit SandboxServer(int64_t startTime = 0);
    // Connects to the server of another process. Only Url and Command may be used.
    explicit SandboxServer(const std::string& url) : port_(std::stoi(url.substr(url.rfind(':') + 1))) {}
    ~SandboxServer();
    SandboxServer(const SandboxServer&) = delete;
    SandboxServer& operator=(const SandboxServer&) = delete;

    std::string Url() const { return "http://127.0.0.1:" + std::to_string(port_) + "/"; }
    // Returns the command's output; throws if the server rejects it.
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
