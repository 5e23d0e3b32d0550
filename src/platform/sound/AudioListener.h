// The ears in the world. Whoever plays a sound at a place asks how far it is from them.
#pragma once

#include "platform/scene/Behaviour.h"

namespace platform {

class AudioListener final : public Behaviour {
public:
    // The running one that was switched on last.
    static Maybe<AudioListener> Current();

private:
    void OnEnable() override;
};

} // namespace platform
