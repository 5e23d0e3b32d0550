/*
 * Runs a sandbox server as a child process for tests and sends it commands over HTTP. Construction
 * picks a port, makes a temporary data folder and launches the program, which counts as started
 * once it prints its ready line. Kill and Start can then restart it on the same port and folder,
 * and destruction ends the process before deleting the folder.
 */
#include "network/SandboxServer.h"

#include "network/TestGateway.h"
#include "platform/http/HttpClient.h"

#include <csignal>
#include <cstdio>
#include <ctime>
#include <stdexcept>

#include <arpa/inet.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

namespace network {

namespace {

// The server uses this port and the next two. They are tried first, as it reports a port that is taken.
bool AreFree(int port) {
    for (int offset = 0; offset < 3; offset++) {
        sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(static_cast<uint16_t>(port + offset))};
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        const int probe = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        const int reuse = 1;
        // Without this, connections lingering from an earlier run could make a free port look
        // taken.
        setsockopt(probe, SOL_SOCKET, SO_REUSEADDR, &reuse, sizeof reuse);
        const bool isFree = bind(probe, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
        close(probe);
        if (!isFree) return false;
    }
    return true;
}

} // namespace

// Process 5000 starts at port 23000 and process 5001 at 23003, so neighbouring processes get
// separate groups of three. A zero start time means no clock shift.
SandboxServer::SandboxServer(int64_t startTime)
    : port_(20000 + getpid() * 3 % 12000), secondsAhead_(startTime == 0 ? 0 : startTime - std::time(nullptr)) {
    std::string folder = (std::filesystem::temp_directory_path() / "sandbox-XXXXXX").string();
    data_ = mkdtemp(folder.data());
    for (int tries = 0; !AreFree(port_) || !TryStart(); port_ += 3)
        if (++tries == 100) throw std::runtime_error("the sandbox server doesn't start");
}

SandboxServer::~SandboxServer() {
    Kill();
    if (!data_.empty()) std::filesystem::remove_all(data_);
}

// Call Kill first, since TryStart overwrites process_.
void SandboxServer::Start() {
    if (!TryStart()) throw std::runtime_error("the sandbox server doesn't start again");
}

bool SandboxServer::TryStart() {
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "sandbox";
    const std::string port = std::to_string(port_);
    const std::string ahead = std::to_string(secondsAhead_);
    int output[2];
    if (pipe(output) != 0) return false;
    process_ = fork();
    if (process_ == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL); // ends with the test's process
        dup2(output[1], STDOUT_FILENO);
        close(output[0]);
        close(output[1]);
        execl(program.c_str(), "sandbox", "--port", port.c_str(), "--data", data_.c_str(), "--ahead", ahead.c_str(),
              nullptr);
        // Reached only if execl fails; the pipe then closes and the parent reads no ready line.
        _exit(127);
    }
    // While the parent held this end open, read would never report the end of output from a dead
    // child.
    close(output[1]);
    std::string said;
    char letter = 0;
    while (read(output[0], &letter, 1) == 1 && letter != '\n') said += letter;
    close(output[0]);
    if (said == "ready " + port) return true;
    Kill();
    return false;
}

void SandboxServer::Kill() {
    // A failed fork leaves -1 here, and kill would treat 0 or -1 as many processes.
    if (process_ <= 0) return;
    kill(process_, SIGKILL);
    waitpid(std::exchange(process_, 0), nullptr, 0);
}

std::string SandboxServer::Command(const std::string& line) {
    auto call = platform::HttpClient::Send({.uri = Url() + "sandbox", .method = "POST", .body = line});
    Until([&] { return call.IsDone(); });
    const platform::HttpResponse response = call.Result();
    if (response.status != 200) throw std::runtime_error(line + ": " + response.body + response.error);
    return response.body;
}

} // namespace network
