// Turns its object towards the main camera, tilted but never rolled or aside.
#pragma once

#include "platform/scene/Behaviour.h"

namespace framework {

class LookAtCamera final : public platform::Behaviour {
    void OnUpdate() override;
};

} // namespace framework
