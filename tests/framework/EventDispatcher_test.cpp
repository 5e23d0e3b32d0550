/*
 * Checks how events reach their listeners: in which order, what happens when listeners come, go or
 * throw during a round, and which arguments an event takes. Argument types are tested at compile
 * time for declared events and through exceptions for events whose names are made at run time.
 * Listeners note their calls in strings or counters that the tests compare. The dispatcher is
 * static, so a listener stays registered across tests until it is removed by hand or by the end of
 * its OwnerScope.
 */
#include "framework/event/EventDispatcher.h"

#include "base/EngineLog.h"
#include "base/OwnerScope.h"
#include "client/run/quests/RunQuestEvents.h"
#include "client/ui/battle/pause/PauseEvents.h"
#include "framework/EngineLogCapture.h"
#include "framework/event/EventArgs.h"
#include "network/NetworkEvents.h"

#include <gtest/gtest.h>

namespace framework {
namespace {

struct Hud : base::Object {
    std::string calls;
    void OnPause(bool isPaused) { calls += isPaused ? "p" : "c"; }
    void OnAny(bool) { calls += "a"; }
};

// Arguments of the wrong type don't compile.
template <const auto& Event, class... Args>
concept CanTrigger = requires(Args... args) {
    // A call that doesn't fit makes the concept false instead of breaking the build, so refusals
    // can be asserted too.
    EventDispatcher::TriggerEvent(Event, args...);
};
static_assert(CanTrigger<EventDef::PauseGame, bool>);
static_assert(!CanTrigger<EventDef::PauseGame>);
// Numbers aren't converted either: an int is refused for a bool, and further down a float or
// int64_t for an int32_t, so no value is narrowed silently.
static_assert(!CanTrigger<EventDef::PauseGame, int>);
static_assert(!CanTrigger<EventDef::PauseGame, bool, bool>);
static_assert(!CanTrigger<EventDef::DpTaskFail, float>);
static_assert(!CanTrigger<EventDef::DpTaskFail, int64_t>);
static_assert(CanTrigger<LaunchEventDef::ConnectGame, const char*>);

TEST(EventDispatcher, ServesListenersInOrderAndTakesTheLastEqualOneAway) {
    const auto hud = base::Make<Hud>();
    // Triggering without listeners must do nothing.
    EventDispatcher::TriggerEvent(EventDef::PauseGame, true);
    EventDispatcher::RegEventListener(EventDef::PauseGame, base::Bind<&Hud::OnAny>(hud.Get()));
    EventDispatcher::RegEventListener(EventDef::PauseGame, base::Bind<&Hud::OnPause>(hud.Get()));
    EventDispatcher::RegEventListener(EventDef::PauseGame, base::Bind<&Hud::OnAny>(hud.Get()));
    EventDispatcher::TriggerEvent(EventDef::PauseGame, true);
    EXPECT_EQ(hud->calls, "apa");
    // A newly bound delegate equals a registered one with the same object and method. The last
    // equal one goes, which leaves OnAny before OnPause and adds "ac"; removing the first would
    // add "ca".
    EventDispatcher::UnRegEventListener(EventDef::PauseGame, base::Bind<&Hud::OnAny>(hud.Get()));
    EventDispatcher::TriggerEvent(EventDef::PauseGame, false);
    EXPECT_EQ(hud->calls, "apaac");
    EventDispatcher::UnRegEventListener(EventDef::PauseGame, base::Bind<&Hud::OnAny>(hud.Get()));
    // One removal too many is ignored. When the last listener goes, the dispatcher forgets the
    // name as well.
    EventDispatcher::UnRegEventListener(EventDef::PauseGame, base::Bind<&Hud::OnAny>(hud.Get()));
    EventDispatcher::UnRegEventListener(EventDef::PauseGame, base::Bind<&Hud::OnPause>(hud.Get()));
    EXPECT_FALSE(EventDispatcher::ContainsEvent("PauseGame"));
}

TEST(EventDispatcher, CallsAllWhileSomeThrowOrAreAddedOrRemoved) {
    EngineLogCapture log;
    std::string calls;
    base::OwnerScope scope;
    base::OwnerScope window; // closed by one of its own listeners
    const base::Delegate<void(int32_t)> late = [&](int32_t) { calls += "l"; };
    scope.Add(EventDispatcher::Listen(EventDef::DpTaskFail, [&](int32_t id) {
        calls += std::to_string(id);
        throw base::InvalidOperationException("broken");
    }));
    window.Add(EventDispatcher::Listen(EventDef::DpTaskFail, [&](int32_t id) {
        calls += "w";
        // Removes the listener that is running. Its captures are still used below, so the
        // dispatcher has to keep the delegate alive until it returns.
        window.End();
        scope.Add(EventDispatcher::Listen(EventDef::DpTaskFail, late));
        if (id > 0) EventDispatcher::TriggerEvent(EventDef::DpTaskFail, id - 1);
    }));
    scope.Add(EventDispatcher::Listen(EventDef::DpTaskFail, [&](int32_t) { calls += "."; }));
    // Round 5 calls the throwing listener and the window, which runs the whole of round 4 inside
    // itself: "4", "." and the late one. Round 5 then goes on with its own "." and leaves out the
    // late one, which was added after it began. Each round logs one exception.
    EventDispatcher::TriggerEvent(EventDef::DpTaskFail, 5);
    EXPECT_EQ(calls, "5w4.l.");
    ASSERT_EQ(log.Count(base::LogKind::Error), 2u);
    EXPECT_NE(log.lines[0].find("InvalidOperationException: broken"), std::string::npos) << log.lines[0];
    scope.End();
    EXPECT_FALSE(EventDispatcher::ContainsEvent("DpTaskFail"));
}

TEST(EventDispatcher, KeepsOneSignatureForANameMadeAtRunTime) {
    const auto message = [&](auto&& call) {
        try {
            call();
        } catch (const EventException& exception) {
            std::string text = exception.what();
            // Erases the blank at index 4 of the match. Each pass removes one match, so the loop
            // ends.
            for (size_t at; (at = text.find("void (")) != text.npos;) text.erase(at + 4, 1); // Clang's spelling
            return text;
        }
        return std::string("nothing thrown");
    };
    int calls = 0;
    const base::Action plain = [&] { calls++; };
    // The first registration fixes the signature for the name. The events below differ in type but
    // share that name, so the clash shows only at run time.
    EventDispatcher::RegEventListener(Event<>("Made"), plain);
    EXPECT_EQ(message([&] { EventDispatcher::RegEventListener(Event<int>("Made"), [](int) {}); }),
              "Try to add not correct event Made. Current type is void(), adding type is void(int)");
    EXPECT_EQ(message([&] { EventDispatcher::UnRegEventListener(Event<int>("Made"), [](int) {}); }),
              "Remove listener Made\" failed, Current type is void(), adding type is void(int).");
    EXPECT_EQ(message([&] { EventDispatcher::TriggerEvent(Event<int>("Made"), 1); }),
              "TriggerEvent Made error: types of parameters are not match.");
    EXPECT_EQ(calls, 0);
    // With its last listener gone, the name is free to take another signature.
    EventDispatcher::UnRegEventListener(Event<>("Made"), plain);
    EventDispatcher::RegEventListener(Event<int>("Made"), [&](int by) { calls += by; });
    EventDispatcher::TriggerEvent(Event<int>("Made"), 3);
    EXPECT_EQ(calls, 3);
}

struct StepArgs : EventArgsWithParam {
    StepArgs() { Params = {std::string("first"), 3, base::Value()}; }
};
struct OtherArgs : EventArgs {};

TEST(EventDispatcher, NamesEventsAfterTheClassOfWhatTheyCarry) {
    EngineLogCapture log;
    int calls = 0;
    base::OwnerScope scope;
    // Both argument classes share a base, but the exact class names the event, so this listener
    // must stay silent.
    scope.Add(EventDispatcher::Listen<OtherArgs>([](const OtherArgs&) { FAIL(); }));
    scope.Add(EventDispatcher::Listen<StepArgs>([&](const StepArgs& args) {
        calls++;
        EXPECT_EQ(args.GetParam<int>(1), 3);
        // An index past the end gives the default value silently, whereas a wrong type gives the
        // default and logs a line. That is why the log is checked between the two.
        EXPECT_EQ(args.GetParam<int>(5), 0);
        EXPECT_TRUE(log.lines.empty());
        EXPECT_EQ(args.GetParam<int>(0), 0);
        EXPECT_EQ(args.GetParam<std::string>(2), "");
    }));
    EventDispatcher::TriggerEvent(StepArgs());
    // Without this count, a listener that never ran would let its checks pass unnoticed.
    EXPECT_EQ(calls, 1);
    ASSERT_EQ(log.lines.size(), 2u);
    EXPECT_EQ(log.lines[0], "类型转换错误, idx: 0, Type: int");
}

} // namespace
} // namespace framework
