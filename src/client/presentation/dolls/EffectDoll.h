// An effect that the core creates and moves itself, such as the light of a gate.
#pragma once

#include "battle/shell/IEffectDoll.h"
#include "client/Names.h"
#include "framework/resource/EffectResource.h"

namespace client {

class EffectDoll final : public battle::IEffectDoll {
public:
    void Load(std::string_view effectName) override;
    void Unload() override;
    void Play(float duration, bool autoUnloadWhenCompleted) override;
    void Loop() override;
    void Stop(bool autoUnloadWhenCompleted) override;
    void SetActive(bool active) override;

    // It always jumps.
    void SetPosition(const FPVector3& position, bool smooth) override;
    void SetRotation(const FPQuaternion& rotation, bool smooth) override;
    void ClearPositionBuffer() override {}
    FPVector3 GetPosition() override;
    FPQuaternion GetRotation() override;
    void SetMask(int32_t) override {}

private:
    Ref<EffectResource> effect_;
};

} // namespace client
