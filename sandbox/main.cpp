// The sandbox: all of the game's servers in one local program, for playing, demonstrations and tests.
//
// `sandbox --help` lists its options.
#include "sandbox/Clock.h"
#include "sandbox/Commands.h"
#include "sandbox/Entry.h"
#include "sandbox/Faults.h"
#include "sandbox/Gateway.h"
#include "sandbox/Loop.h"
#include "sandbox/Players.h"
#include "sandbox/Rooms.h"
#include "sandbox/rules/Neighbours.h"

#include "base/EngineLog.h"
#include "base/Exceptions.h"
#include "base/Files.h"
#include "config/DataTableManager.h"

#include <csignal>
#include <cstdio>
#include <filesystem>
#include <string_view>

#include <fcntl.h>
#include <sys/file.h>

using namespace sandbox;

namespace {

constexpr const char* Usage =
    R"(sandbox [--port PORT] [--data FOLDER] [--ahead SECONDS] [--party PLAYERS]

  --port PORT        default 50060; 0: any free one. "ready PORT" is printed once it can be reached
  --data FOLDER      where players are stored; default var/sandbox
  --ahead SECONDS    its clock is that far ahead of the machine's
  --party PLAYERS    prepares so many players who can fight together (the command "party")
)";

int Refuse(const std::string& reason) {
    std::fprintf(stderr, "%s\n\n%s", reason.c_str(), Usage);
    return 2;
}

// Two servers would overwrite each other's players. The lock ends with the process.
void Reserve(const std::filesystem::path& data) {
    std::filesystem::create_directories(data);
    const int file = open((data / "lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    if (file < 0) throw base::IOException(data.string() + " can't be written");
    if (flock(file, LOCK_EX | LOCK_NB) != 0)
        throw base::IOException("the game is already open, and its server uses " + data.string());
}

// The tables are in the same place as for the client.
void LoadTables() {
    const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "data" / "config";
    config::DataTableManager::Instance().Init(
        [folder](std::string_view name, std::string_view extension) {
            return base::ReadFile(
                folder / (std::string(name) + (extension.starts_with('.') ? "" : ".") + std::string(extension)));
        },
        0);
}

void Serve(int port, const std::filesystem::path& data, const std::string& party) {
    Reserve(data);
    LoadTables();
    Loop loop;
    Faults faults;
    Players players(data / "players.db");
    Gateway gateway(loop, players, faults);
    Rooms rooms(loop);
    Entry entry(players, gateway, base::Folder(data / "files"));
    Commands::loop = &loop;
    Commands::gateway = &gateway;
    Commands::entry = &entry;
    Commands::faults = &faults;
    Commands::rooms = &rooms;
    CreateNeighbours();
    if (!party.empty()) Commands::Run("party " + party);

    const int http = loop.ListenHttp(port, [&](const HttpCall& call) -> HttpAnswer {
        if (call.path != "/sandbox") return entry.OnCall(call);
        try {
            return {200, Commands::Run(call.body)};
        } catch (const base::Exception& failure) {
            return {400, failure.what()};
        }
    });
    const auto next = [&](int offset) { return port == 0 ? 0 : http + offset; };
    entry.SetPorts(http, loop.Listen(next(1), [&](auto connection) { gateway.Accept(connection); }));
    rooms.SetPort(loop.Listen(next(2), [&](auto connection) { rooms.Accept(connection); }));
    std::printf("ready %d\n", http);
    std::fflush(stdout);
    loop.Run();
}

} // namespace

int main(int count, char** arguments) {
    int port = 50060;
    std::filesystem::path data = "var/sandbox";
    std::string party;
    for (int i = 1; i < count; i += 2) {
        const std::string_view name = arguments[i];
        if (name == "--help" || name == "-h") {
            std::fputs(Usage, stdout);
            return 0;
        }
        if (i + 1 == count) return Refuse("What should follow " + std::string(name) + "?");
        const char* const value = arguments[i + 1];
        if (name == "--port")
            port = std::atoi(value);
        else if (name == "--ahead")
            Clock::Advance(std::atoll(value));
        else if (name == "--data")
            data = value;
        else if (name == "--party")
            party = value;
        else
            return Refuse("There is no option " + std::string(name) + ".");
    }
    std::signal(SIGPIPE, SIG_IGN);
    try {
        Serve(port, data, party);
        return 0;
    } catch (const base::IOException& failure) {
        std::fprintf(stderr, "The sandbox server can't start: %s.\n", failure.what());
        return 1;
    } catch (...) {
        base::EngineLog::CurrentException("The sandbox can't serve");
        return 1;
    }
}
