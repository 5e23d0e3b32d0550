// The developer console's commands beside the battle core's own. A tool registers its commands in its source file:
//
//   DEVELOPER_COMMAND(doubleSpeed) { GameSpeedMultiplier::Enable(!GameSpeedMultiplier::IsEnabled()); }
//   DEVELOPER_COMMAND(getCurrentLevel) { tips.push_back(...); }
//
// `arguments` holds numbers as float, lists of them as std::vector<float>, and texts. A command that adds no tip is
// reported as done; one that throws is reported as failed. Describe each command in Configs/GMBattle.asset, the list
// that the console shows, and in docs/developer-tools.md.
#pragma once

#include "base/Value.h"
#include "client/Names.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace client {

struct DeveloperCommand {
    using Arguments = std::span<const Value>;
    using Tips = std::vector<std::string>;

    std::string_view opCode;
    void (*run)(Arguments arguments, Tips& tips);

    static std::vector<DeveloperCommand>& All();
    // Null for an unknown one. The case matters.
    static const DeveloperCommand* Find(std::string_view opCode);
};

} // namespace client

#define DEVELOPER_COMMAND(name) \
    static void Command_##name(client::DeveloperCommand::Arguments arguments, client::DeveloperCommand::Tips& tips); \
    [[maybe_unused]] static const bool Command_##name##_is_registered = \
        (client::DeveloperCommand::All().push_back({#name, &Command_##name}), true); \
    static void Command_##name([[maybe_unused]] client::DeveloperCommand::Arguments arguments, \
                               [[maybe_unused]] client::DeveloperCommand::Tips& tips)
