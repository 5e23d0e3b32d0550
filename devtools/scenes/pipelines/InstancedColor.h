// Gives a renderer its own colour without copying its material.
#pragma once

#include "devtools/scenes/TestScene.h"
#include "platform/scene/Visual.h"

namespace scenes {

class InstancedColor final : public Behaviour {
public:
    void SetColor(Color color) { Owner().Get<Visual>()->Tint = color; }
};

} // namespace scenes
