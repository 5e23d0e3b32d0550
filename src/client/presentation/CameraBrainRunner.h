// Creates the main camera with its virtual cameras under "Entry/CameraControl", and updates its brain once a frame for
// the whole life of the application.
#pragma once

#include "client/Names.h"
#include "framework/common/MonoSingleton.h"
#include "framework/common/UpdateRunner.h"

namespace platform {
class CameraBrain;
class CameraImpulse;
class VirtualCamera;
} // namespace platform

namespace client {

class CameraBrainRunner final : public MonoSingleton<CameraBrainRunner>, public ILateUpdatable {
public:
    CameraBrainRunner();
    ~CameraBrainRunner() override;

    CameraBrain& Brain() const { return *brain_; }
    CameraImpulse& Impulse() const { return *impulse_; }
    VirtualCamera& BattleVCamera() const { return *battle_; }
    VirtualCamera& ShoppingVCamera() const { return *shopping_; }
    VirtualCamera& BlendingVCamera() const { return *blending_; } // where a boss's entrance ends

private:
    void OnInitialize() override;
    void LateUpdate() override;

    Ref<CameraBrain> brain_;
    Ref<CameraImpulse> impulse_;
    Ref<VirtualCamera> battle_;
    Ref<VirtualCamera> shopping_;
    Ref<VirtualCamera> blending_;
};

} // namespace client
