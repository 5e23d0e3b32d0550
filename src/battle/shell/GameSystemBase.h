// A subsystem of the battle: one object for one field of rules, from the launch of the core to its end.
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
// It is listed in battle/shell/GameSystems.cpp, and reached by GameSystemManager::Get<StorySubSystem>().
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

    // Names its profiler sample.
    const char* ClassName() const { return TypeName(typeid(*this)).c_str(); }

protected:
    // Hears a message for as long as the subsystem is installed.
    template <auto Method, class Signature>
    void Register(const Message<Signature>& message) {
        scope_.Add(GameSystemManager::Subscribe(message, Bind<Method>(static_cast<Owner<Method>*>(this))));
    }

    // Whatever else ends with the subsystem.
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
