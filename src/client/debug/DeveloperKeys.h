// Hands the keyboard to the developers' console in every frame. Main adds it with the other aids.
#pragma once

#include "platform/scene/Behaviour.h"

namespace client {

class DeveloperKeys final : public platform::Behaviour {
    void OnUpdate() override;
};

} // namespace client
