/*
 * Drives the particles and renderers of a loaded scene object through timed phases. Play and Loop
 * begin at once if the object is loaded; otherwise they leave a request that OnLoad carries out.
 * OnUpdate then advances timer_ through an optional delay, the playing time, an optional "Dead"
 * animation and the wait for the last particles, after which the effect is hidden and may unload
 * itself. A looping effect stays in Playing until Stop. Fading works beside these phases and only
 * changes tints.
 */
#include "framework/resource/EffectResource.h"

#include "config/DataTableManager.h"
#include "config/Global.h"
#include "config/records/EffectQualityDefine.h"
#include "engine/shell/Settings.h"
#include "framework/common/FollowTarget.h"
#include "framework/resource/EffectDetails.h"
#include "framework/resource/GameResConst.h"
#include "framework/resource/GameResRoller.h"
#include "platform/loop/Loop.h"
#include "platform/scene/Animator.h"
#include "platform/scene/Particles.h"
#include "platform/time/Time.h"
#include "platform/tween/Tween.h"

namespace framework {

namespace {

constexpr float LongestDisappearing = 1; // seconds to wait for the last particles

} // namespace

EffectResource::EffectResource() = default;
EffectResource::~EffectResource() {
    EndFade();
}

AssetDesc EffectResource::Desc() const {
    return {GameResConst::EffectPath, GameResConst::TemplateExt};
}

// Middle quality uses the name as given. Low and High take the substitute from the table, and an
// empty column or a missing record also falls back to the given name.
std::string EffectResource::GetResName(std::string_view resName) const {
    const engine::GraphicsQuality quality = engine::Settings::Instance().GraphicsQuality();
    const auto config = config::DataTableManager::Instance().ConfigData();
    if (quality == engine::GraphicsQuality::Middle || !config) return std::string(resName);
    const auto record = config->GetEffectQualityByName(resName);
    if (!record) return std::string(resName);
    const std::string_view other = quality == engine::GraphicsQuality::Low ? record->Low : record->High;
    return std::string(other.empty() ? resName : other);
}

void EffectResource::OnLoad() {
    SceneObjectResource::OnLoad();
    if (!Object()) return;
    FindParts();
    // Clears the request while reading it, so Stop, when called from OnPlay, sees a running effect
    // and not a pending one.
    switch (std::exchange(request_, Request::None)) {
    case Request::None: break;
    case Request::Play:
        Begin();
        OnPlay(duration_);
        break;
    case Request::Loop: Begin(); break;
    case Request::Stop: StopEmitting(); break;
    }
    leavingDuration_ = config::Global::GetLeavingStateDuration(ResName());
    if (leavingDuration_ > 0) animator_ = Object()->Get<platform::Animator>().Get();
}

void EffectResource::FindParts() {
    const auto details = Object()->Get<EffectDetails>();
    for (platform::Visual* visual : Object()->GetAll<platform::Visual>(true)) {
        // Whitelisted visuals enter neither list, so starting and stopping the parts leaves them
        // alone. FadeOut collects its visuals separately and does include them.
        if (details && details->IsInWhiteList(visual->Owner())) continue;
        auto* particles = dynamic_cast<platform::Particles*>(visual);
        if (!particles) {
            renderers_.emplace_back(visual);
            continue;
        }
        // Silences the particles until StartParts, so nothing shows during a delay.
        particles->settings.PlayOnAwake = false;
        particles->StopEmitting();
        particles->Clear();
        particles_.emplace_back(particles);
    }
}

void EffectResource::Play(float duration, bool unloadsWhenCompleted, base::Action onComplete) {
    duration_ = duration;
    autoUnloadWhenCompleted = unloadsWhenCompleted;
    onComplete_ = std::move(onComplete);
    if (unloadsWhenCompleted) GameResRoller::Instance().Keep(this);
    if (IsPlayable()) {
        Begin();
        OnPlay(duration);
        return;
    }
    request_ = Request::Play;
    // Call onComplete even if the effect can't be loaded.
    if (onComplete_)
        AddLoadedCallback([](GameResource& self) {
            if (self.State() == ResourceState::Error) static_cast<EffectResource&>(self).Complete();
        });
}

void EffectResource::Loop() {
    loop = true;
    if (IsPlayable())
        Begin();
    else
        request_ = Request::Loop;
}

// Restarts from the beginning even if the effect is already playing.
void EffectResource::Begin() {
    timer_ = 0;
    if (delay != 0) {
        StopParts();
        // Must follow StopParts, which sets a state of its own.
        effectState_ = EffectState::Preparing;
    } else {
        StartParts();
    }
}

void EffectResource::StartParts() {
    // Counts again from zero, so that duration_ and the hook times exclude the delay.
    timer_ = 0;
    effectState_ = EffectState::Playing;
    // Calls the base version because the override would start a looping effect a second time.
    SceneObjectResource::SetVisible(true);
    for (const auto& one : particles_)
        if (one) one->Play();
    if (!processingWithoutRenderers)
        for (const auto& one : renderers_)
            if (one) one->SetEnabled(true);
    if (HasLeavingState()) animator_->Play("Idle");
}

// With a leaving animation the particles keep emitting until OnUpdate ends SwitchingState; without
// one they stop here.
void EffectResource::StopParts() {
    if (!Object()) return;
    if (seperateWithParentWhenStop) {
        SetParent(nullptr, true);
        if (auto* follow = GetComponent<FollowTarget>(false)) follow->Unfollow();
    }
    timer_ = 0;
    if (HasLeavingState()) {
        animator_->Play("Dead");
        effectState_ = EffectState::SwitchingState;
    } else {
        StopEmitting();
    }
}

void EffectResource::StopEmitting() {
    effectState_ = EffectState::Dispearing;
    for (const auto& one : particles_) {
        if (!one) continue;
        one->StopEmitting();
        // Cleared particles are gone at once; the others live out their time while the state is
        // Dispearing.
        if (one->settings.EndsAtOnce) one->Clear();
    }
    if (!processingWithoutRenderers)
        for (const auto& one : renderers_)
            if (one) one->SetEnabled(false);
}

void EffectResource::Complete() {
    // Emptying onComplete_ before the call makes it run once and lets the action call Play with a
    // new callback.
    if (const base::Action action = std::exchange(onComplete_, nullptr)) platform::Loop::Fence(ResName(), action);
}

void EffectResource::Stop(bool unloadsWhenCompleted) {
    autoUnloadWhenCompleted = unloadsWhenCompleted;
    if (unloadsWhenCompleted) GameResRoller::Instance().Keep(this);
    // Before loading has finished, a pending Play or Loop turns into Stop, so OnLoad won't start
    // the effect. Without a request, an effect that is hidden or has ended returns here and calls
    // nothing.
    if (request_ != Request::None)
        request_ = Request::Stop;
    else if (effectState_ == EffectState::Hide || effectState_ == EffectState::Dispeared)
        return;
    StopParts();
    if (!loop) Complete();
}

// A looping effect counts only once it has been stopped, since it has no end of its own before
// that. While loading, a pending request is needed.
bool EffectResource::UnloadsItself() const {
    if (!autoUnloadWhenCompleted) return false;
    if (State() == ResourceState::Loading) return !ResName().empty() && request_ != Request::None;
    if (!IsPlayable()) return false;
    switch (effectState_) {
    case EffectState::Preparing:
    case EffectState::Playing: return !loop;
    case EffectState::SwitchingState:
    case EffectState::Dispearing: return true;
    default: return false;
    }
}

bool EffectResource::HasShowingParicles() const {
    return std::ranges::any_of(particles_, [](const auto& one) { return one && one->IsAlive(); });
}

void EffectResource::OnUpdate() {
    // The timer stands still while looping, so neither the hooks nor the duration take effect.
    if (loop && effectState_ == EffectState::Playing) return;
    const float before = timer_;
    timer_ += platform::Time::Delta();
    switch (effectState_) {
    case EffectState::Preparing:
        // Loading time counts towards the delay: with a delay of 0.5 and a loading cost of 0.2,
        // the effect starts once timer_ passes 0.3.
        if (timer_ + LoadingCost() > delay) StartParts();
        break;
    case EffectState::Playing:
        RaiseHooks(before, timer_);
        // A hook may have just stopped or unloaded the effect, so the state is checked again
        // before ending it.
        if (timer_ <= duration_ || effectState_ != EffectState::Playing) break;
        StopParts();
        Complete();
        break;
    case EffectState::SwitchingState:
        if (timer_ + LoadingCost() <= leavingDuration_) break;
        // Restarts the count so that the wait for particles gets its full limit.
        timer_ = 0;
        StopEmitting();
        break;
    case EffectState::Dispearing:
        // Ends as soon as no particle is alive, or after LongestDisappearing if some still are.
        if (HasShowingParicles() && timer_ <= LongestDisappearing) break;
        effectState_ = EffectState::Dispeared;
        SceneObjectResource::SetVisible(false);
        if (autoUnloadWhenCompleted) Unload();
        break;
    case EffectState::Hide:
    case EffectState::Dispeared: break;
    }
}

// The range includes from and excludes to, so consecutive frames run no hook twice: a step from
// 0.48 to 0.52 runs a hook at 0.5, and one at 0.52 waits for the next step. The actions are copied
// first because they may add hooks or unload the effect, which changes hooks_.
void EffectResource::RaiseHooks(float from, float to) {
    std::vector<base::Action> due;
    for (auto hook = hooks_.lower_bound(from); hook != hooks_.end() && hook->first < to; ++hook)
        due.insert(due.end(), hook->second.begin(), hook->second.end());
    for (const base::Action& action : due) platform::Loop::Fence(ResName(), action);
}

void EffectResource::AddHook(float time, base::Action action) {
    hooks_[time].push_back(std::move(action));
}
// Replaces all actions at exactly this time, where AddHook appends.
void EffectResource::SetHook(float time, base::Action action) {
    hooks_[time] = {std::move(action)};
}

void EffectResource::SetVisible(bool isVisible) {
    // Has to be read before the base call changes the visibility.
    const bool appears = isVisible && !Visible();
    SceneObjectResource::SetVisible(isVisible);
    if (appears && loop) Loop();
}

void EffectResource::FadeOut(float duration) {
    Stop(false);
    // Restores the tints of an earlier fade before they are cached below; otherwise half-faded
    // colours would be kept as the originals.
    EndFade();
    if (!Object()) return;
    for (platform::Visual* visual : Object()->GetAll<platform::Visual>(true))
        cachedColors_.emplace_back(visual, visual->Tint);
    // The lambda has its own copy of the list, so emptying cachedColors_ doesn't affect it.
    fading_ = &platform::Tween::Value(1.0f, 0.0f, duration, [colors = cachedColors_](float opacity) {
        for (const auto& [visual, color] : colors)
            if (visual) visual->Tint = platform::Color::White().WithOpacity(opacity);
    });
}

// A finished tween leaves fading_ set, so the visuals stay transparent until this runs on the next
// fade, on unloading or on destruction.
void EffectResource::EndFade() {
    if (!fading_) return;
    // The tween is killed first so that it can't overwrite the restored tints.
    std::exchange(fading_, nullptr)->Kill();
    for (const auto& [visual, color] : std::exchange(cachedColors_, {}))
        if (visual) visual->Tint = color;
}

void EffectResource::BeforeUnload() {
    EndFade();
    SceneObjectResource::BeforeUnload();
}

// Drops a waiting onComplete_ without calling it. Public options such as loop and delay keep their
// values for the next load.
void EffectResource::OnUnload() {
    SceneObjectResource::OnUnload();
    request_ = Request::None;
    effectState_ = EffectState::Hide;
    onComplete_ = nullptr;
    particles_.clear();
    renderers_.clear();
    hooks_.clear();
    animator_ = nullptr;
}

} // namespace framework
