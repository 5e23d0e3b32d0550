// Lets a player who only holds a game controller use the windows: the left stick moves a pointer, A taps, and the right
// stick scrolls. Where the sticks steer the hero, there is no pointer.
#pragma once

#include "base/Subscription.h"
#include "client/Names.h"
#include "platform/draw/Canvas.h"
#include "platform/scene/Behaviour.h"

#include <optional>

namespace client {

class ControllerPointer final : public Behaviour {
private:
    void OnStart() override;
    void OnUpdate() override;
    void Draw(platform::Canvas& canvas) const;

    Subscription layer_;
    std::optional<Vector2> shownAt_; // in pixels, y upwards
};

} // namespace client
