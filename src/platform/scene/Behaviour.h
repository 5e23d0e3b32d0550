// What a scene object does: a class with hooks that the frame loop calls (Application.h tells when).
//
//   class Spinner : public Behaviour {
//       void OnUpdate() override { GetTransform().RotateLocal(Vector3::Up(), 90 * Time::Delta()); }
//   };
//   object->Add<Spinner>();
//
// What a hook throws is logged and ends that hook only. Routines and delayed calls end with the behaviour.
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

    // Stays readable after both were destroyed.
    SceneObject& Owner() const { return *owner_; }
    Transform& GetTransform() const;

    void SetEnabled(bool isEnabled);
    bool IsEnabled() const { return isEnabled_; }
    // Enabled, on an active object, and not destroyed: it gets the frame's hooks.
    bool IsRunning() const { return isRunning_ && !isDestroyed_; }

    // It counts as absent from now on; its hooks run at the end of the frame, or at once.
    void Destroy();
    void DestroyNow();
    bool IsDestroyed() const { return isDestroyed_; }

    // Runs to its first wait inside this call. Ends when the object is switched off or destroyed.
    Ref<RoutineHandle> StartRoutine(Routine routine);
    void StopRoutines();

    // In scaled seconds. Equal calls can be taken back: CallLater(2, Bind<&Blink::Hide>(this)).
    void CallLater(float seconds, Action call);
    void CancelLater(const Action& call);
    void CancelLater(); // all
    bool IsCallPending(const Action& call) const;

protected:
    Behaviour();

    // Once, inside Add, or when its object is first active.
    virtual void OnCreate() {}
    // Whenever it begins to run, and stops: also when its object is switched on and off.
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    // Once, before its first update.
    virtual void OnStart() {}
    virtual void OnFixedUpdate() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    // Panels for developers: ImGui calls.
    virtual void OnGui() {}
    virtual void OnPause([[maybe_unused]] bool isPaused) {}
    virtual void OnQuit() {}
    // Only of one whose OnCreate ran.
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
