// The base class of subsystems: one object for each area of rules, from the launch of the battle core to its end.
//
//   class StorySubSystem final : public GameSystemBase {
//   public:
//       static constexpr SubSytemType Type = SubSytemType::Story;
//       void Initialize() override { Register<&StorySubSystem::OnChoice>(GameEventDef::StoryChoice); }
//       void OnTick(FP deltaTime) override;
//   private:
//       void OnChoice(int32_t choiceIndex);
//   };
//
// Add it to battle/shell/GameSystems.cpp, and access it with GameSystemManager::Get<StorySubSystem>().
#pragma once

#include "base/Context.h"
#include "base/Enum.h"
#include "base/OwnerScope.h"
#include "base/TypeName.h"
#include "battle/shell/GameSystemManager.h"

#include <typeinfo>

namespace battle {

class GameSystemBase : public ContextObject {
public:
    virtual void Initialize() {}
    virtual void OnTick(FP) {}
    virtual void Uninitialize() {}

    // The name of its profiler sample.
    const char* ClassName() const { return TypeName(typeid(*this)).c_str(); }

protected:
    // Subscribes to a message until the subsystem is uninstalled.
    template <auto Method, class Signature>
    void Register(const Message<Signature>& message) {
        scope_.Add(GameSystemManager::Subscribe(message, Bind<Method>(static_cast<Owner<Method>*>(this))));
    }

    // For other subscriptions that end with the subsystem.
    OwnerScope scope_;

private:
    friend class GameSystemManager;

    template <class T>
    struct OwnerOf;
    template <class C, class F>
    struct OwnerOf<F C::*> {
        using Type = C;
    };
    template <auto Method>
    using Owner = typename OwnerOf<decltype(Method)>::Type;
};

template <class T>
Maybe<T> GameSystemManager::Get() {
    GameSystemBase* system = Find(T::Type);
    if (!system) return nullptr;
    return typeid(*system) == typeid(T) ? static_cast<T*>(system) : dynamic_cast<T*>(system);
}

} // namespace battle
