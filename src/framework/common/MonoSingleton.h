// The base of a manager that lives on its own scene object, kept across scenes. It is created on first use.
//
//   class AudioManager : public MonoSingleton<AudioManager> { ... };
//   AudioManager::Instance().Play(...);
//
// An existing component of the class becomes the instance; any further one is destroyed with its object.
#pragma once

#include "platform/scene/SceneObject.h"

#include <string>

namespace framework {

template <class T>
class MonoSingleton : public platform::Behaviour {
public:
    static T& Instance() {
        if (!instance_) platform::SceneObject::Create("@" + std::string(base::TypeName<T>())).template Add<T>();
        return *instance_.Get();
    }
    static void CreateInstance() { Instance(); }
    static bool HasInstance() { return static_cast<bool>(instance_); }
    static void Release() {
        if (T* gone = std::exchange(instance_, nullptr).Get()) gone->Owner().Destroy();
    }

protected:
    virtual void OnInitialize() {}
    virtual void OnUninitialize() {}

private:
    void OnCreate() final {
        if (instance_) {
            Owner().Destroy();
            return;
        }
        instance_ = static_cast<T*>(this);
        Owner().KeepAcrossScenes();
        OnInitialize();
    }
    void OnDestroy() final { OnUninitialize(); }

    static inline base::WeakRef<T> instance_;
};

} // namespace framework
