// Behaviours for trying things out in a scene.
#pragma once

#include "base/TypeInfo.h"
#include "client/Names.h"
#include "platform/scene/Behaviour.h"

namespace client {

// Turns its object. Templates can name it.
class Rot final : public Behaviour {
public:
    // Degrees per second about the object's own axes.
    struct Settings {
        float RotSpeed = -1; // y
        float RotSpeedX = 0;
        float RotSpeedZ = 0;
        BASE_RECORD(Settings, RotSpeed, RotSpeedX, RotSpeedZ)
    } settings;

private:
    void OnUpdate() override;
};

// Runs the game at double speed while it exists, except in playbacks and runs of several players. The console command
// "doubleSpeed" switches it.
class GameSpeedMultiplier final : public Behaviour {
public:
    static void Enable(bool enabled);
    static bool IsEnabled();

private:
    void OnUpdate() override;
    void OnDestroy() override;
};

} // namespace client
