// A component of a scene object, with hooks that the frame loop calls (Application.h lists their order).
//
//   class Spinner : public Behaviour {
//       void OnUpdate() override { GetTransform().RotateLocal(Vector3::Up(), 90 * Time::Delta()); }
//   };
//   object->Add<Spinner>();
//
// An exception in a hook is logged and ends only that hook. Routines and delayed calls end with the behaviour.
#pragma once

#include "base/Delegate.h"
#include "base/Routine.h"
#include "platform/scene/Transform.h"

#include <string>

namespace platform {

using base::Action;
using base::Maybe;
using base::Ref;
using base::Routine;
using base::RoutineHandle;
using base::Wait;
using base::WeakRef;

class Behaviour : public base::Object {
public:
    ~Behaviour() override;

    // Still valid after both were destroyed.
    SceneObject& Owner() const { return *owner_; }
    Transform& GetTransform() const;

    void SetEnabled(bool isEnabled);
    bool IsEnabled() const { return isEnabled_; }
    // Enabled, on an active object and not destroyed, so it receives the frame's hooks.
    bool IsRunning() const { return isRunning_ && !isDestroyed_; }

    // IsDestroyed() is true at once. Destroy runs the hooks at the end of the frame, DestroyNow immediately.
    void Destroy();
    void DestroyNow();
    bool IsDestroyed() const { return isDestroyed_; }

    // Runs the routine up to its first wait before returning. It ends when the object is disabled or destroyed.
    Ref<RoutineHandle> StartRoutine(Routine routine);
    void StopRoutines();

    // `seconds` is in scaled time. Calls are cancelled by an equal action: CallLater(2, Bind<&Blink::Hide>(this)).
    void CallLater(float seconds, Action call);
    void CancelLater(const Action& call);
    void CancelLater(); // all
    bool IsCallPending(const Action& call) const;

protected:
    Behaviour();

    // Called once: inside Add, or when its object first becomes active.
    virtual void OnCreate() {}
    // Called whenever the behaviour starts or stops running, including when its object is enabled or disabled.
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    // Called once, before the first update.
    virtual void OnStart() {}
    virtual void OnFixedUpdate() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    // Draws developer panels with ImGui.
    virtual void OnGui() {}
    virtual void OnPause([[maybe_unused]] bool isPaused) {}
    virtual void OnQuit() {}
    // Called only if OnCreate was called.
    virtual void OnDestroy() {}

private:
    friend class SceneObject;
    friend class World;
    void Refresh();
    void Forget();
    void End();
    template <class Hook>
    void Call(std::string_view name, Hook hook) {
        try {
            hook();
        } catch (...) {
            LogFailure(name);
        }
    }
    void LogFailure(std::string_view hook) const;

    Ref<SceneObject> owner_;
    Ref<Behaviour> (*copy_)(const Behaviour& original) = nullptr;
    bool isEnabled_ = true;
    bool isCreated_ = false;
    bool isRunning_ = false;
    bool isStarted_ = false;
    bool isDestroyed_ = false;
};

} // namespace platform
