// A visual effect. It plays for a given time or until it is stopped, waits for its particles to end, and can then
// unload itself.
//
//   auto hit = Make<EffectResource>();
//   hit->Load(PoolType::BATTLE_EFFECT, "Hit_01", false);
//   hit->Play(1.5f, true, Bind<&Doll::OnHitShown>(this));      can be called before it is loaded
//
// An effect that unloads itself plays to its end even without references; any other ends with its last reference. The
// graphics quality may substitute a lighter or richer effect (table EffectQuality).
#pragma once

#include "framework/resource/SceneObjectResource.h"
#include "platform/math/Color.h"

#include <limits>
#include <map>
#include <vector>

namespace platform {
class Animator;
class Particles;
class Tween;
class Visual;
} // namespace platform

namespace framework {

class EffectResource : public SceneObjectResource {
public:
    bool loop = false; // until stopped
    bool autoUnloadWhenCompleted = false;
    bool seperateWithParentWhenStop = false;
    float delay = 0; // seconds before it starts, including the loading time
    bool processingWithoutRenderers = false;

    EffectResource();
    ~EffectResource() override;

    // `onComplete` is called once: when the time is over, the effect is stopped, or loading fails. It isn't called if
    // the effect is played again or unloaded first.
    void Play(float duration, bool autoUnloadWhenCompleted, base::Action onComplete = nullptr);
    void Loop();
    void Stop(bool autoUnloadWhenCompleted);
    // Stops it and fades its visuals out.
    void FadeOut(float duration);

    // `action` is called once the effect has played for `time` seconds.
    void AddHook(float time, base::Action action);
    void SetHook(float time, base::Action action);

    bool IsPlayable() const { return State() == ResourceState::Normal; }
    bool HasShowingParicles() const;
    void SetVisible(bool isVisible) override;

protected:
    AssetDesc Desc() const override;
    bool HasUpdateFunction() const override { return true; }
    bool UnloadsItself() const override;
    std::string GetResName(std::string_view resName) const override;
    void OnLoad() override;
    void OnUpdate() override;
    void BeforeUnload() override;
    void OnUnload() override;
    virtual void OnPlay([[maybe_unused]] float duration) {}

private:
    enum class EffectState { Hide, Preparing, Playing, SwitchingState, Dispearing, Dispeared };

    void FindParts();
    void Begin();
    void StartParts();
    void StopParts();
    void StopEmitting();
    void Complete();
    void RaiseHooks(float from, float to);
    void EndFade();
    bool HasLeavingState() const { return leavingDuration_ > 0 && animator_; }

    EffectState effectState_ = EffectState::Hide;
    float timer_ = 0;
    float duration_ = std::numeric_limits<float>::max();
    float leavingDuration_ = 0; // of the animator's "Dead" state, before the particles end
    base::Action onComplete_;
    std::map<float, std::vector<base::Action>> hooks_;

    enum class Request { None, Play, Loop, Stop } request_ = Request::None; // requested before loading finished

    std::vector<base::WeakRef<platform::Particles>> particles_;
    std::vector<base::WeakRef<platform::Visual>> renderers_;
    base::WeakRef<platform::Animator> animator_;
    base::Ref<platform::Tween> fading_;
    std::vector<std::pair<base::WeakRef<platform::Visual>, platform::Color>> cachedColors_; // as before the fade
};

} // namespace framework
