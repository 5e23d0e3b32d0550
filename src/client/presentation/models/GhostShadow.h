// Leaves fading afterimages of the meshes below it that are tagged "CreatureMesh".
#pragma once

#include "base/Enum.h"
#include "base/TypeInfo.h"
#include "client/Names.h"
#include "framework/resource/Recyclable.h"
#include "platform/scene/SceneObject.h"

namespace platform {
class MeshRenderer;
}

namespace client {

enum class AccuType : int32_t { Time, Distance };
BASE_ENUM(AccuType, Time, Distance)

class GhostShadow final : public Behaviour {
public:
    struct Settings {
        float lastTime = 0.15f; // seconds that an afterimage lasts
        AccuType accuType = AccuType::Distance;
        float interval = 0.05f; // seconds
        float disInterval = 0.8f;
        BASE_RECORD(Settings, lastTime, accuType, interval, disInterval)
    } settings;

private:
    void OnEnable() override;
    void OnUpdate() override;
    void MakeAfterimage(const MeshRenderer& source) const;

    float accumulated_ = 0; // seconds or distance since the last afterimage
    Vector3 lastPosition_;
};

// Fades the renderer on its object; then the object returns to its pool, or is destroyed.
class DestoryObjectWaitSecond final : public Behaviour {
public:
    struct Settings {
        float duration = 0;
        BASE_RECORD(Settings, duration)
    } settings;
    WeakRef<Recyclable> recycleable;

private:
    void OnEnable() override { timer_ = 0; }
    void OnUpdate() override;

    float timer_ = 0;
};

} // namespace client
