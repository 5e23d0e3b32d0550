// The listener's position in the world. Code that plays a positional sound uses it to compute the distance.
#pragma once

#include "platform/scene/Behaviour.h"

namespace platform {

class AudioListener final : public Behaviour {
public:
    // The most recently enabled running listener.
    static Maybe<AudioListener> Current();

private:
    void OnEnable() override;
};

} // namespace platform
