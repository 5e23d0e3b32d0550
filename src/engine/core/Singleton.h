// The base class of managers, services and controllers with a single instance, which is created on first use.
//
//   class ActorManager : public Singleton<ActorManager> { ... };               one in each battle
//   class TimeController : public Singleton<TimeController, InClient> { ... };   one for the client
//
//   ActorManager::Instance().Tick(dt);
//   ActorManager::Release();                 the next use creates a new one
//
// A battle singleton belongs to the current base::Context and is destroyed with it at the latest. A client singleton
// belongs to the client's context, whichever battle is current. If the class derives from base::Object, the instance
// stays readable after its release while it is referenced.
#pragma once

#include "base/Context.h"

#include <concepts>
#include <memory>
#include <type_traits>
#include <utility>

namespace engine {

struct InBattle {
    static base::Context& Home() { return base::Context::Current(); }
};
struct InClient {
    static base::Context& Home() { return base::Context::Client(); }
    // Releases every singleton of the client, newest first, so that another client can start in this process.
    static void ReleaseAll();
    static void NoteCreated(void (*release)());
};

template <class T, class Where = InBattle>
class Singleton {
public:
    static T& Instance() {
        Holder& holder = Where::Home().template Get<Holder>();
        if (!holder.instance) [[unlikely]]
            holder.Create();
        return *holder.instance;
    }
    // For owners that depend on the order of creation.
    static void CreateInstance() { Instance(); }
    static void Release() { Where::Home().template Get<Holder>().Release(); }
    static bool HasInstance() { return Where::Home().template Get<Holder>().instance != nullptr; }

protected:
    Singleton() = default;
    Singleton(const Singleton&) = delete;
    Singleton& operator=(const Singleton&) = delete;
    virtual ~Singleton() = default;

    // In both hooks, Instance() returns this object.
    virtual void OnInitialize() {}
    virtual void OnUninitialize() {}

private:
    struct Holder {
        ~Holder() { Release(); }

        void Create() {
            const base::Context::Scope home(Where::Home());
            instance = new T();
            if constexpr (std::is_same_v<Where, InClient>) InClient::NoteCreated(&Singleton::Release);
            static_cast<Singleton*>(instance)->OnInitialize();
        }
        void Release() {
            if (!instance) return;
            const base::Context::Scope home(Where::Home());
            static_cast<Singleton*>(instance)->OnUninitialize();
            T* gone = std::exchange(instance, nullptr);
            if constexpr (std::derived_from<T, base::Object>)
                gone->RemoveReference();
            else
                delete gone;
        }

        T* instance = nullptr;
    };
};

} // namespace engine
