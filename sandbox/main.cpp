// The sandbox: all of the game's servers in one local program, for playing, demonstrations and tests.
//
//   sandbox [--port 50060] [--data FOLDER]     port 0: any free one. "ready PORT" is printed once it can be reached
//           [--ahead SECONDS]                  its clock is that far ahead of the machine's
//           [--party PLAYERS]                  prepares so many players who can fight together (the command "party")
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
#include "base/Files.h"
#include "config/DataTableManager.h"

#include <csignal>
#include <cstdio>
#include <cstring>
#include <filesystem>

using namespace sandbox;

namespace {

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
    LoadTables();
    std::filesystem::create_directories(data);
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
    for (int i = 1; i + 1 < count; i += 2) {
        if (std::strcmp(arguments[i], "--port") == 0) port = std::atoi(arguments[i + 1]);
        if (std::strcmp(arguments[i], "--ahead") == 0) Clock::Advance(std::atoll(arguments[i + 1]));
        if (std::strcmp(arguments[i], "--data") == 0) data = arguments[i + 1];
        if (std::strcmp(arguments[i], "--party") == 0) party = arguments[i + 1];
    }
    std::signal(SIGPIPE, SIG_IGN);
    try {
        Serve(port, data, party);
        return 0;
    } catch (...) {
        base::EngineLog::CurrentException("The sandbox can't serve");
        return 1;
    }
}
