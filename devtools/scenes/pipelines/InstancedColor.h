// Gives a renderer a colour of its own, while it goes on sharing its material.
#pragma once

#include "devtools/scenes/TestScene.h"
#include "platform/scene/Visual.h"

namespace scenes {

class InstancedColor final : public Behaviour {
public:
    void SetColor(Color color) { Owner().Get<Visual>()->Tint = color; }
};

} // namespace scenes
