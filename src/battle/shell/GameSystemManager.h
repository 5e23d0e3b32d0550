// The subsystems of the battle, the messages between all its parts, and calls that wait for their time.
//
//   Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
//   GameSystemManager::SendMessage(GameEventDef::StoryChoice, 2);
//   scope_.Add(GameSystemManager::Subscribe(GameEventDef::StoryChoice, Bind<&LifeMode::OnChoice>(this)));
//   GameSystemManager::Invoke(0.5, Bind(this, [this] { Release(); }));
//
// A message is heard at once, inside SendMessage, in the order of registration. Who registers or leaves meanwhile is
// served from the next message on; what a handler throws is logged, and the others are served.
#pragma once

#include "base/Enum.h"
#include "base/Multicast.h"
#include "base/math/FP.h"
#include "battle/Names.h"
#include "battle/shell/GameEventDef.h"
#include "battle/shell/Message.h"

#include <memory>
#include <span>
#include <type_traits>

namespace battle {

class GameSystemBase;

// Also the order in which they are ticked, and end.
enum class SubSytemType : int32_t {
    Buff,
    Skill,
    Display,
    LevelChallenge,
    Creature,
    Level,
    Race,
    RogueEvent,
    RoomChallenge,
    Story,
};
BASE_ENUM(SubSytemType, Buff, Skill, Display, LevelChallenge, Creature, Level, Race, RogueEvent, RoomChallenge, Story)

// A subsystem of a set, made in the set's order.
struct GameSystemEntry {
    SubSytemType type;
    int32_t order;
    Ref<GameSystemBase> (*make)();
};
using GameSystemSet = std::span<const GameSystemEntry>;

class GameSystemManager {
public:
    // While a set is being installed, a subsystem reaches those made before it.
    static void Install(GameSystemSet set);
    // Also drops whoever still hears messages.
    static void Uninstall();
    static bool Initialized();

    // None when there is no such subsystem.
    template <class T>
    static Maybe<T> Get();

    static void Tick(FP deltaTime);

    // Calls after so many seconds of battle time. Waiting calls stand in the order of their delays, whenever they were
    // made: a long one that is due runs after the shorter ones before it.
    static void Invoke(FP delay, Action action);

    template <class Signature>
    static void Register(const Message<Signature>& message,
                         std::type_identity_t<typename Message<Signature>::Handler> handler) {
        Handlers(message).Add(std::move(handler));
    }
    // Takes the last equal one away.
    template <class Signature>
    static void Unregister(const Message<Signature>& message,
                           std::type_identity_t<typename Message<Signature>::Handler> handler) {
        Handlers(message).Remove(handler);
    }
    template <class Signature>
    [[nodiscard]] static Subscription Subscribe(const Message<Signature>& message,
                                                std::type_identity_t<typename Message<Signature>::Handler> handler) {
        return Handlers(message).Subscribe(std::move(handler));
    }

    template <class... Args>
    static void SendMessage(const Message<void(Args...)>& message, std::type_identity_t<Args>... args) {
        if (const HandlerList* list = ListOf(message.id).get())
            static_cast<const HandlersOf<Args...>*>(list)->handlers.RaiseSafely(args...);
    }

private:
    struct HandlerList {
        virtual ~HandlerList() = default;
    };
    template <class... Args>
    struct HandlersOf final : HandlerList {
        Multicast<Args...> handlers;
    };
    struct State;

    template <class... Args>
    static Multicast<Args...>& Handlers(const Message<void(Args...)>& message) {
        std::unique_ptr<HandlerList>& list = ListOf(message.id);
        if (!list) list = std::make_unique<HandlersOf<Args...>>();
        return static_cast<HandlersOf<Args...>&>(*list).handlers;
    }

    static std::unique_ptr<HandlerList>& ListOf(int32_t messageID);
    static GameSystemBase* Find(SubSytemType type);
};

} // namespace battle
