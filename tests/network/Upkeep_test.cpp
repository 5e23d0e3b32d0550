// Updates of a logged-in player: heartbeats and data refreshes.
#include "network/GameDataRefresh.h"
#include "network/TestGateway.h"

#include "framework/EngineLogCapture.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeController.h"
#include "network/NetworkEvents.h"
#include "platform/loop/Loop.h"
#include "protocol/Request.h"

#include <algorithm>

using namespace protocol;

namespace network {

namespace {

TEST_F(SessionTest, HeartbeatsAreCountedAndSetTheClock) {
    const auto& clock = framework::TimeController::Instance();
    Connect();
    const auto next = [&] {
        // Only one is due, however long it takes to arrive.
        const int sent = listener.heartbeats;
        Until([&] {
            Pass(0.25);
            return listener.heartbeats > sent;
        });
        std::optional<Received> heartbeat;
        Until([&] {
            for (const Received& one : gateway.All())
                if (one.id == MessageID::Heartbeat) heartbeat = one;
            return heartbeat.has_value();
        });
        return *heartbeat;
    };
    struct Case {
        Code code;
        HeartbeatS2C reply;
        int32_t tag, count; // expected in the next heartbeat
    };
    constexpr int64_t Noon = 1'700'000'000'000;
    const Case cases[] = {
        {Code::Success, {.GameTimeMilliseconds = Noon, .NextTag = 0, .RecvCount = 1}, 0, 2}, // the same tag
        {Code::Success, {.GameTimeMilliseconds = 2 * Noon, .NextTag = 7, .RecvCount = 1}, 7, 2},
        {Code::ServerError, {.GameTimeMilliseconds = Noon, .NextTag = 8, .RecvCount = 1}, 7, 3},
        {Code::Success, {.GameTimeMilliseconds = Noon, .NextTag = 8, .RecvCount = 100}, 8, 1},
        {Code::Success, {.GameTimeMilliseconds = 2 * Noon, .NextTag = 9, .RecvCount = INT32_MIN}, 9, 2},
    };
    Received heartbeat = next();
    EXPECT_EQ(heartbeat.As<HeartbeatC2S>().Tag, 0);
    EXPECT_EQ(heartbeat.As<HeartbeatC2S>().Count, 1);
    int64_t time = 0;
    const auto isSet = [&] { return std::abs(clock.GetMillisecondsGameTime() - time) < 60'000; };
    const framework::EngineLogCapture log;
    for (const Case& one : cases) {
        gateway.Answer(heartbeat, one.code, Encode(one.reply));
        if (one.code == Code::Success) time = one.reply.GameTimeMilliseconds;
        // Wait for the reply before the next heartbeat is due, even on a slow machine.
        Until([&] { return one.code == Code::Success ? isSet() : log.Count(base::LogKind::Warning) > 0; });
        heartbeat = next();
        const auto sent = heartbeat.As<HeartbeatC2S>();
        EXPECT_EQ(sent.Tag, one.tag);
        EXPECT_EQ(sent.Count, one.count);
        EXPECT_TRUE(isSet());
    }
}

TEST_F(SessionTest, WhatIsAskedInAFrameIsRefreshedAtOnce) {
    using enum GameDataRefreshType;
    std::vector<std::string> log;
    const auto note = [&](const char* what) { return [&log, what] { log.push_back(what); }; };
    GameDataRefresh refresh([&](const RefreshGameDataS2C& reply) {
        log.push_back("applied");
        if (reply.LatestZeroRefreshTime == 1) throw std::runtime_error("a feature fails");
    });
    const auto refreshed = framework::EventDispatcher::Listen(framework::EventDef::OnRefreshGameData, note("event"));
    const auto next = [&] {
        const Received request = gateway.Next();
        EXPECT_EQ(request.id, MessageID::RefreshGameData);
        return request;
    };
    Connect();
    gateway.Next();

    refresh.Ask(RefreshEnergy, {.done = note("first")});
    refresh.Ask(RefreshShop, {.shopIds = {3, 4}});
    const Received both = next();
    EXPECT_EQ(both.As<RefreshGameDataC2S>(),
              (RefreshGameDataC2S{.RefreshType = GameDataRefreshType{3}, .IsForce = true, .GetShopInfo = {3, 4}}));
    EXPECT_EQ(listener.masks.size(), 1u);

    refresh.Ask(RefreshAny, {.done = note("second")});
    refresh.Ask(RefreshDailyQuest);
    const Received any = next();
    EXPECT_EQ(any.As<RefreshGameDataC2S>(), (RefreshGameDataC2S{.RefreshType = RefreshAny}));

    // A rejected refresh completes its callbacks, but not those of other requests.
    gateway.Answer(both, Code::ServerError);
    Until([&] { return !log.empty(); });
    EXPECT_EQ(log, (std::vector<std::string>{"first"}));
    gateway.Answer(any, Code::Success, Encode(RefreshGameDataS2C{.LatestZeroRefreshTime = 1}));
    Until([&] { return log.size() > 3; });
    EXPECT_EQ(log, (std::vector<std::string>{"first", "applied", "second", "event"}));
    Pass(1);
    EXPECT_TRUE(std::ranges::none_of(gateway.All(), [](const auto& one) { return one.id != MessageID::Heartbeat; }));
}

TEST_F(SessionTest, RefusedBackgroundRequestsAreRepeatedUntilTheSessionEnds) {
    Connect();
    gateway.Next();
    // A heartbeat in each frame repeats the request as soon as its refusal has arrived.
    base::Subscription heartbeats = platform::Loop::On(platform::Phase::Late, [] {
        framework::TimeController& clock = framework::TimeController::Instance();
        clock.CalibrateTime(clock.GetMillisecondsGameTime());
    });
    NetManager::Call<MessageID::UpgradeCharacterLv>({}, Note());
    for (int refusals = 0; refusals < 2; refusals++) gateway.Answer(gateway.Next(), Code::ServerError);
    const Received repeated = gateway.Next();
    EXPECT_TRUE(answers.empty());
    heartbeats.Cancel();
    gateway.Answer(repeated, Code::Success, Encode(UpgradeCharacterLvS2C{}));
    Until([&] { return !answers.empty(); });
    EXPECT_EQ(answers, std::vector{Code::Success});

    answers.clear();
    NetManager::Call<MessageID::UpgradeCharacterLv>({}, Note());
    gateway.Answer(gateway.Next(), Code::ServerError);
    Pass(0.5);
    NetManager::Stop();
    Pass(0.5);
    EXPECT_EQ(answers, std::vector{Code::Fail});
}

TEST_F(SessionTest, ARefusedRefreshIsRepeatedWithTheNextHeartbeats) {
    using enum GameDataRefreshType;
    int applied = 0;
    size_t failed = 0;
    GameDataRefresh refresh([&](const RefreshGameDataS2C&) { applied++; });
    const framework::EngineLogCapture log;
    const auto beat = [] {
        framework::TimeController& clock = framework::TimeController::Instance();
        clock.CalibrateTime(clock.GetMillisecondsGameTime());
        Pass(0.5);
    };
    const auto isSilent = [&] {
        return std::ranges::all_of(gateway.All(), [](const auto& one) { return one.id == MessageID::Heartbeat; });
    };
    const auto refuse = [&](int times) {
        for (int i = 0; i < times; i++) {
            const Received request = gateway.Next();
            EXPECT_EQ(request.As<RefreshGameDataC2S>().RefreshType, GameDataRefreshType{3});
            gateway.Answer(request, Code::ServerError);
            failed++;
            Until([&] { return log.Count(base::LogKind::Error) == failed; });
            EXPECT_TRUE(isSilent());
            beat();
        }
    };
    Connect();
    gateway.Next();

    refresh.Ask(RefreshEnergy);
    refresh.Ask(RefreshShop);
    refuse(3);
    gateway.Answer(gateway.Next(), Code::Success, Encode(RefreshGameDataS2C{}));
    Until([&] { return applied == 1; });
    beat();
    EXPECT_TRUE(isSilent());

    // After repeated failures the client stops retrying.
    refresh.Ask(RefreshEnergy);
    refresh.Ask(RefreshShop);
    refuse(6);
    EXPECT_TRUE(isSilent());
}

} // namespace

} // namespace network
