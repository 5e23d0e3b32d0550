// Switches the developer aids on and off: the game's log (base/Logger.h), the panel with its tools (DebugPanel.h), the
// overlays (Overlays.h), the console and the cheat panel with their keys. They start switched on if the temporary
// folder has a non-empty enable.txt. docs/developer-tools.md lists them.
#pragma once

#include "base/Object.h"
#include "engine/core/Singleton.h"

#include <string_view>

namespace protocol {
struct LogSystemActionS2C;
}

namespace client {

class DebuggerManager final : public base::Object, public engine::Singleton<DebuggerManager, engine::InClient> {
public:
    static bool IsEnabled() { return isEnabled_; }
    // With the reporter, the lines with one of the comma-separated tags are kept for LogReporterManager.
    static void EnableDebugger(bool withReporter = false, std::string_view captureLogTags = {});
    static void DisableDebugger(bool withReporter = false);
    // Sends the game's log to the engine's, without the other aids.
    static void InstallLogger();

    // The server switches the aids off at once, and on after the player's consent.
    void OnReceivedLogSystemAction(const protocol::LogSystemActionS2C& message);

private:
    void OnInitialize() override;

    static inline bool isEnabled_ = false;
};

} // namespace client
