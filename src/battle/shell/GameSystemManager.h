// The subsystems of the battle, the messages between its parts, and delayed calls.
//
//   Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
//   GameSystemManager::SendMessage(GameEventDef::StoryChoice, 2);
//   scope_.Add(GameSystemManager::Subscribe(GameEventDef::StoryChoice, Bind<&LifeMode::OnChoice>(this)));
//   GameSystemManager::Invoke(0.5, Bind(this, [this] { Release(); }));
//
// Messages are handled synchronously inside SendMessage, in order of registration. Handlers that are added or removed
// during a message take effect from the next one. Exceptions are logged, and the other handlers are still called.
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

// Also the order of ticking and uninstalling.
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

// An entry of a subsystem set; `order` determines the order of creation.
struct GameSystemEntry {
    SubSytemType type;
    int32_t order;
    Ref<GameSystemBase> (*make)();
};
using GameSystemSet = std::span<const GameSystemEntry>;

class GameSystemManager {
public:
    // During installation, a subsystem can access those created before it.
    static void Install(GameSystemSet set);
    // Also removes all message handlers.
    static void Uninstall();
    static bool Initialized();

    // Returns null if there is no such subsystem.
    template <class T>
    static Maybe<T> Get();

    static void Tick(FP deltaTime);

    // Calls `action` after `delay` seconds of battle time. Waiting calls are sorted by delay, not by due time: a long
    // delay that is due waits for the shorter ones before it.
    static void Invoke(FP delay, Action action);

    template <class Signature>
    static void Register(const Message<Signature>& message,
                         std::type_identity_t<typename Message<Signature>::Handler> handler) {
        Handlers(message).Add(std::move(handler));
    }
    // Removes the last equal handler.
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
