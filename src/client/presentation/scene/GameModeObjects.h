// Behaviours that adapt an object of a scene or timeline to a real run. In previews they leave it as it is.
#pragma once

#include "client/Names.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Timeline.h"

namespace client {

class DestroyWhenGameMode final : public Behaviour {
    void OnCreate() override;
};

class DisableWhenGameMode final : public Behaviour {
    void OnCreate() override;
};

// The camera on its object is an overlay of the main camera while it is enabled.
class AutoStackedWhenGameMode final : public Behaviour {
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    WeakRef<Camera> stackedOn_;
};

// For an object placed for a room of 13 columns: keeps its distance from the room's middle.
class SceneObjectPosAdjust final : public Behaviour {
    void OnCreate() override;
};

// Lets the timeline on its object drive the game's camera: the track "Camera Track" gets the main camera's brain, and
// its shot "CameraEndShot" the blending camera; the colour clips of "Playable Track" get the main camera.
class DirectorCameraBindingWhenGameMode final : public Behaviour {
    void OnCreate() override;
};

} // namespace client
