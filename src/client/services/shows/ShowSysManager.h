// The registry of pending shows, by class. The code that detects a change adds one; the screen that presents it looks
// it up and removes it.
//
//   ShowSysManager::Instance().TryAddSys<ChallengeUnlockShow>().Data.insert(type);
//   if (const auto show = ShowSysManager::Instance().TryGetSys<ChallengeUnlockShow>()) ...
#pragma once

#include "client/services/shows/BaseShowSys.h"
#include "engine/core/Singleton.h"

#include <typeindex>
#include <unordered_map>

namespace client {

class ShowSysManager final : public engine::Singleton<ShowSysManager, engine::InClient> {
public:
    // If one of its class is registered, that one is restarted and `sys` is dropped.
    void AddSys(Ref<IShowSys> sys);
    // The registered one, or a new one.
    template <class T>
    T& TryAddSys() {
        if (!GetSys<T>()) AddSys(Make<T>());
        return *TryGetSys<T>();
    }

    template <class T>
    Ref<T> TryGetSys() const {
        return static_cast<T*>(Find(typeid(T)));
    }
    // Logs a miss.
    template <class T>
    Ref<T> GetSys() const {
        if (!HasSys<T>()) LogMissing(typeid(T));
        return TryGetSys<T>();
    }
    template <class T>
    bool HasSys() const {
        return Find(typeid(T)) != nullptr;
    }

    // A show that is running applies its data first.
    void RemoveSys(const IShowSys& sys) { Remove(typeid(sys)); }
    template <class T>
    void RemoveSys() {
        Remove(typeid(T));
    }

private:
    IShowSys* Find(const std::type_info& type) const;
    void Remove(const std::type_info& type);
    static void LogMissing(const std::type_info& type);

    std::unordered_map<std::type_index, Ref<IShowSys>> systems_;
};

} // namespace client
