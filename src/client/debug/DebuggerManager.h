// Switches the developer aids on and off: the game's log (base/Logger.h), the on-screen console and the overlays
// (Overlays.h). They start switched on if the temporary folder has a non-empty enable.txt.
#pragma once

#include "engine/core/Singleton.h"

namespace client {

class DebuggerManager final : public engine::Singleton<DebuggerManager, engine::InClient> {
public:
    static void EnableDebugger();
    static void DisableDebugger();
    // Sends the game's log to the engine's, without the other aids.
    static void InstallLogger();

private:
    void OnInitialize() override;
};

} // namespace client
