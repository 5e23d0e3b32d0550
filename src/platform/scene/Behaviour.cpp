/*
 * Turns changes of the enabled, active and destroyed flags into hook calls. Refresh creates,
 * enables and disables; Forget makes the behaviour count as destroyed, and End then runs its last
 * hooks. Routines and delayed calls are handed to the world and the timers, with this behaviour as
 * their owner.
 */
#include "platform/scene/Behaviour.h"

#include "base/EngineLog.h"
#include "platform/scene/World.h"
#include "platform/time/Timers.h"

namespace platform {

Behaviour::Behaviour() = default;
Behaviour::~Behaviour() = default;

void Behaviour::LogFailure(std::string_view hook) const {
    base::EngineLog::CurrentException(base::TypeName(typeid(*this)) + "." + std::string(hook) + " failed");
}

Transform& Behaviour::GetTransform() const {
    return owner_->GetTransform();
}

void Behaviour::SetEnabled(bool isEnabled) {
    isEnabled_ = isEnabled;
    if (owner_) Refresh();
}

// Runs the hooks for the current enabled and active state. A hook may change that state again.
void Behaviour::Refresh() {
    // A hook may destroy this behaviour, so the reference keeps it alive until the end.
    const Ref<Behaviour> hold(this);
    const bool isObjectActive = owner_->IsActive();
    if (isObjectActive && !isCreated_ && !isDestroyed_) {
        // Set before the hook, so that a nested Refresh can't create it twice.
        isCreated_ = true;
        World::Get().behaviours_.push_back(hold);
        Call("OnCreate", [this] { OnCreate(); });
    }
    // The object is asked again because OnCreate may have deactivated it.
    const bool shouldRun = isCreated_ && !isDestroyed_ && isEnabled_ && owner_->IsActive();
    if (shouldRun != isRunning_) {
        isRunning_ = shouldRun;
        if (shouldRun)
            Call("OnEnable", [this] { OnEnable(); });
        else
            Call("OnDisable", [this] { OnDisable(); });
    }
    // Disabling only the behaviour lets its routines go on.
    if (!isObjectActive) StopRoutines();
}

void Behaviour::Forget() {
    if (isDestroyed_) return;
    isDestroyed_ = true;
    EndWeakReferences();
    StopRoutines();
    CancelLater();
}

// Each flag is cleared before its hook, so a second call runs neither again. OnDisable comes
// before OnDestroy.
void Behaviour::End() {
    if (std::exchange(isRunning_, false)) Call("OnDisable", [this] { OnDisable(); });
    if (std::exchange(isCreated_, false)) Call("OnDestroy", [this] { OnDestroy(); });
    // Stops whatever the two hooks have just started.
    StopRoutines();
    CancelLater();
}

void Behaviour::Destroy() {
    if (isDestroyed_) return;
    Forget();
    World::Get().Doom(Ref<Behaviour>(this));
}

void Behaviour::DestroyNow() {
    const Ref<Behaviour> hold(this);
    Forget();
    End();
    // This may drop the last reference besides `hold`.
    std::erase_if(owner_->behaviours_, [this](const auto& one) { return one.Get() == this; });
}

Ref<RoutineHandle> Behaviour::StartRoutine(Routine routine) {
    return World::Get().StartRoutine(*this, std::move(routine));
}

void Behaviour::StopRoutines() {
    World::Get().StopRoutines(*this);
}

void Behaviour::CallLater(float seconds, Action call) {
    Application::Service<Timers>().Add(this, seconds, std::move(call), TimeKind::Scaled);
}

void Behaviour::CancelLater(const Action& call) {
    Application::Service<Timers>().Cancel(this, &call);
}

void Behaviour::CancelLater() {
    Application::Service<Timers>().Cancel(this, nullptr);
}

bool Behaviour::IsCallPending(const Action& call) const {
    return Application::Service<Timers>().IsPending(this, call);
}

} // namespace platform
