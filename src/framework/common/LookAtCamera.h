// Tilts its object towards the main camera, without roll or yaw.
#pragma once

#include "platform/scene/Behaviour.h"

namespace framework {

class LookAtCamera final : public platform::Behaviour {
    void OnUpdate() override;
};

} // namespace framework
