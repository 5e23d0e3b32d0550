// Server commands for developers and tests, sent over HTTP:
//
//   curl localhost:PORT/sandbox                                               lists the commands
//   curl localhost:PORT/sandbox -d 'push 10001 PushPlayerName {"name": "Ann"}'
//
// Each feature registers its own:
//
//   COMMAND(give, "PLAYER TYPE ID NUM   adds things to what a player owns") {
//       Account& account = PlayerIn(arguments);
//       ...
//       return "done";
//   }
#pragma once

#include "sandbox/Account.h"

#include "base/Exceptions.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace sandbox {

class Gateway;
class Entry;
class Loop;
class Rooms;
struct Faults;

// Splits the arguments into words. Throws ArgumentException if one is missing.
class Arguments {
public:
    explicit Arguments(std::string_view text) : rest_(text) {}
    bool IsEmpty() const { return rest_.empty(); }
    std::string Word();
    int64_t Number();
    std::string_view Rest() const { return rest_; }

private:
    std::string_view rest_;
};

Account& PlayerIn(Arguments& arguments);

class Commands {
public:
    using Command = std::string (*)(Arguments& arguments);
    static bool Register(std::string_view name, std::string_view help, Command command);
    // Runs a command and returns its output. Throws on errors.
    static std::string Run(std::string_view line);

    // The server objects that commands use.
    static inline Loop* loop = nullptr;
    static inline Gateway* gateway = nullptr;
    static inline Entry* entry = nullptr;
    static inline Faults* faults = nullptr;
    static inline Rooms* rooms = nullptr;
};

#define COMMAND(name, help) \
    static std::string Run_##name(Arguments& arguments); \
    [[maybe_unused]] static const bool registers_##name = Commands::Register(#name, help, &Run_##name); \
    static std::string Run_##name([[maybe_unused]] Arguments& arguments)

} // namespace sandbox
