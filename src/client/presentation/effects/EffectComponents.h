// Small behaviours with which templates of effects, models and rooms animate themselves. Their names in data are the
// names of their classes.
#pragma once

#include "client/Names.h"
#include "platform/math/VectorFields.h"
#include "platform/scene/SceneObject.h"
#include "platform/tween/Tween.h"

#include <string>
#include <vector>

namespace client {

// Moves its object through keys, linearly, from whenever it is enabled.
class AutoTransform final : public Behaviour {
public:
    struct Settings {
        int32_t LoopCount = 1;    // -1: endless
        std::vector<float> Times; // seconds since the start; each channel that is on has as many keys
        std::vector<Vector3> Positions;
        bool IsPosition = false;
        std::vector<Vector3> Rotations; // Euler angles
        bool IsRotation = false;
        std::vector<Vector3> Scales;
        bool IsScale = false;
        Vector3 BeginScale = Vector3::One(); // where scale is the only channel
        BASE_RECORD(Settings, LoopCount, Times, Positions, IsPosition, Rotations, IsRotation, Scales, IsScale,
                    BeginScale)
    } settings;

    void Restart();
    void Pause();

private:
    void OnEnable() override;
    void OnDisable() override;
    bool HasAllKeys() const;

    Ref<Tween> sequence_;
};

// Turns its object towards the camera.
class Billboard final : public Behaviour {
public:
    struct Settings {
        bool LimitY = false; // stays upright
        BASE_RECORD(Settings, LimitY)
    } settings;

private:
    void OnStart() override;
    void OnUpdate() override;

    WeakRef<SceneObject> camera_;
    WeakRef<SceneObject> uiCamera_;
};

// Scrolls the texture of the renderer on its object.
class UVRolling final : public Behaviour {
public:
    struct Settings {
        Vector2 uvAnimationRate{1, 0}; // per second
        std::string textureName = "_MainTex";
        BASE_RECORD(Settings, uvAnimationRate, textureName)
    } settings;

private:
    void OnLateUpdate() override;
};

// Spins its object about its own vertical axis, or around another object.
class AutoRotation final : public Behaviour {
public:
    struct Settings {
        std::string Axis;    // the path of that object from the parent; empty for none
        float CycleTime = 0; // seconds for one turn; 0: it stands still
        BASE_RECORD(Settings, Axis, CycleTime)
    } settings;

private:
    void OnUpdate() override;
};

} // namespace client
