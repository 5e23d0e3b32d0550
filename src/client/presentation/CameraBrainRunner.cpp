#include "client/presentation/CameraBrainRunner.h"

#include "client/presentation/post/ProcessVolumeManager.h"
#include "client/presentation/quality/GQBloom.h"
#include "platform/scene/Camera.h"
#include "platform/scene/CameraBrain.h"
#include "platform/scene/CameraImpulse.h"
#include "platform/scene/VirtualCamera.h"

namespace client {

CameraBrainRunner::CameraBrainRunner() = default;
CameraBrainRunner::~CameraBrainRunner() = default;

void CameraBrainRunner::OnInitialize() {
    SceneObject& entry = SceneObject::Create("Entry");
    entry.KeepAcrossScenes();
    SceneObject& control = SceneObject::Create("CameraControl", &entry);

    SceneObject& main = SceneObject::Create("Main Camera", &control);
    main.SetTag("MainCamera");
    main.Add<Camera>();
    impulse_ = &main.Add<CameraImpulse>();
    brain_ = &main.Add<CameraBrain>();

    // The login stage shows its scene through this camera instead.
    SceneObject& login = SceneObject::Create("LoginVCamera", &control);
    login.SetActive(false);
    login.Add<Camera>();

    SceneObject& volume = SceneObject::Create(std::string(ProcessVolumeManager::VolumeName));
    volume.KeepAcrossScenes();
    volume.Add<Volume>().Profile() = {.Bloom = Bloom{.IsActive = false, .Intensity = 0.4f}, .Vignette = Vignette()};
    volume.Add<GQBloom>();

    const auto addVirtual = [&control](std::string name) {
        SceneObject& object = SceneObject::Create(std::move(name), &control);
        object.SetActive(false);
        return &object.Add<VirtualCamera>();
    };
    battle_ = addVirtual("BattleVCamera");
    blending_ = addVirtual("BlendingVCamera");
    shopping_ = addVirtual("ShoppingVCamera");
    // The keeper stands in the upper part of the screen, above the shop's window. Seen from the side, the hero
    // in front doesn't hide the keeper.
    shopping_->settings.FollowOffset = {7, 12, -11};
    shopping_->settings.TargetOffset = {0, -2.1f, 0};

    // Added first, so the HUD places its bars with this frame's camera.
    UpdateRunner::Instance().AddLateUpdate(this);
}

void CameraBrainRunner::LateUpdate() {
    brain_->ManualUpdate();
}

} // namespace client
