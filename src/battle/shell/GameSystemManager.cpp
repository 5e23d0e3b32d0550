/*
 * Runs the subsystems of a battle and keeps their message handlers and delayed calls, in a State
 * that belongs to the context. Install creates the subsystems, Tick updates them and then runs the
 * delayed calls that are due, and Uninstall ends them and empties the state, so that another set
 * can be installed.
 */
#include "battle/shell/GameSystemManager.h"

#include "base/Context.h"
#include "base/Logger.h"
#include "base/math/FPMath.h"
#include "battle/config/ConfigManager.h"
#include "battle/shell/GameSystemBase.h"
#include "engine/containers/PriorityQueue.h"
#include "engine/shell/GameTime.h"

#include <algorithm>
#include <array>

namespace battle {

namespace {

struct DelayedCall {
    FP startTime;
    FP delay;
    Action action;

    // The call with the shortest delay compares greatest.
    int32_t CompareTo(const DelayedCall& other) const { return Sign(other.delay - delay); }
};

// Relies on Story being the last enumerator: a type added after it would index past the end of
// `systems`.
constexpr size_t SystemCount = static_cast<size_t>(SubSytemType::Story) + 1;

} // namespace

struct GameSystemManager::State {
    bool isInstalled = false;
    std::shared_ptr<ConfigManager::RecordsInUse> tables;
    ConfigManager::RecordsInUse oldTables; // until the context ends, because its objects stay readable
    std::array<Ref<GameSystemBase>, SystemCount> systems;
    PriorityQueue<DelayedCall> calls;
    std::array<std::unique_ptr<HandlerList>, GameEventDef::Count> handlers;

    static State& Current() { return Context::Local<State>(); }
};

void GameSystemManager::Install(GameSystemSet set) {
    State& state = State::Current();
    if (state.isInstalled) {
        GAME_ERROR("Please uninstall the last instance before install another.");
        return;
    }
    state.isInstalled = true;
    state.tables = ConfigManager::Instance().Use();

    std::vector<GameSystemEntry> entries(set.begin(), set.end());
    // Entries with equal numbers keep their order in the set.
    std::ranges::stable_sort(entries, {}, &GameSystemEntry::order);
    for (const GameSystemEntry& entry : entries) {
        Ref<GameSystemBase> system = entry.make();
        if (!system) continue;
        system->Initialize();
        // Stored only after Initialize, so a subsystem can't find itself through Get while it
        // initializes.
        state.systems[static_cast<size_t>(entry.type)] = std::move(system);
    }
}

void GameSystemManager::Uninstall() {
    State& state = State::Current();
    for (const Ref<GameSystemBase>& system : state.systems) {
        if (!system) continue;
        try {
            system->Uninitialize();
        } catch (...) {
            base::detail::LogCallbackException("of a subsystem's end"); // continue with the other subsystems
        }
        // Ends the subscriptions even if Uninitialize threw, and while the handler lists they
        // refer to still exist.
        system->scope_.End();
    }
    state.systems = {};
    state.calls.Clear();
    state.handlers = {};
    // The exchange leaves `tables` null, so a second Uninstall adds no records twice.
    if (const auto tables = std::exchange(state.tables, nullptr))
        state.oldTables.insert(state.oldTables.end(), tables->begin(), tables->end());
    state.isInstalled = false;
}

bool GameSystemManager::Initialized() {
    return State::Current().isInstalled;
}

GameSystemBase* GameSystemManager::Find(SubSytemType type) {
    return State::Current().systems[static_cast<size_t>(type)];
}

std::unique_ptr<GameSystemManager::HandlerList>& GameSystemManager::ListOf(int32_t messageID) {
    return State::Current().handlers[static_cast<size_t>(messageID)];
}

void GameSystemManager::Tick(FP deltaTime) {
    State& state = State::Current();
    for (size_t i = 0; i < SystemCount; i++) {
        const Ref<GameSystemBase> system = state.systems[i]; // keep a reference, because it may end the battle
        if (!system) continue;
        const Profiler::Sample sample(Profiler::Inst ? system->ClassName() : nullptr);
        system->OnTick(deltaTime);
    }
    // If a call with delay 5 is added at time 0 and one with delay 3 at time 4, the second is
    // first in the queue and due at 7, so the first also waits until 7.
    while (state.calls.Count() > 0 && GameTime::Time() - state.calls.First().startTime >= state.calls.First().delay) {
        // Taken out of the queue before it runs, because the action may add calls or clear the
        // queue.
        const DelayedCall call = state.calls.Dequeue();
        if (call.action) call.action();
    }
}

void GameSystemManager::Invoke(FP delay, Action action) {
    if (Initialized()) State::Current().calls.Add({GameTime::Time(), delay, std::move(action)});
}

} // namespace battle
