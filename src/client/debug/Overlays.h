// Developer overlays at the top of the screen. Main adds them to the root object.
#pragma once

#include "client/Names.h"
#include "platform/scene/Behaviour.h"

namespace client {

// Shows which servers are in use, unless they are the live ones.
class PreReleaseEnv final : public Behaviour {
    void OnGui() override;
};

// Shows rendered frames and logic frames per second.
class FPS final : public Behaviour {
public:
    bool Show = true;

private:
    void OnGui() override;
};

// Shows the server's time after the login.
class Timer final : public Behaviour {
    void OnGui() override;
};

} // namespace client
