// Switches the aids of developers on and off: the game's own log (base/Logger.h), a console on the screen, and the
// lines of Overlays.h. They are on from the start when the temporary folder has a file enable.txt with anything in it.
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
