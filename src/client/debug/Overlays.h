// Lines over the top of the screen for those who work on the game. Main.h puts them onto the root object.
#pragma once

#include "client/Names.h"
#include "platform/scene/Behaviour.h"

namespace client {

// Which servers these are, while they aren't the players'.
class PreReleaseEnv final : public Behaviour {
    void OnGui() override;
};

// Rendered frames a second, and the battle's logic frames.
class FPS final : public Behaviour {
public:
    bool Show = true;

private:
    void OnGui() override;
};

// The server's time, once a player is logged in.
class Timer final : public Behaviour {
    void OnGui() override;
};

} // namespace client
