/*
 * Drives the client's energy features against the sandbox server: purchases, adverts, recovery
 * over time and the daily notice. A request changes nothing until game.Settle() has delivered the
 * reply, so the tests send, settle and then compare holdings. Time moves by hand, through the
 * server's clock or by calibrating the client's.
 */
#include "ItemTest.h"

#include "client/features/items/tokens/RecoveryTimer.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "client/utility/TimeFormulateHelper.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeController.h"
#include "network/SandboxServer.h"
#include "protocol/Types.h"

namespace client {
namespace {

using EnergyTest = AdvancedTest;

int64_t Now() {
    return TimeController::Instance().GetGameTime();
}

TEST_F(EnergyTest, PurchasesRiseInPriceUntilTheDaysLimit) {
    TokenController& tokens = TokenController::Instance();
    const int32_t gems = Held(Token::Gem);
    const int32_t energy = Held(Token::Energy);
    std::string called;
    game.RefuseNext("PurchaseEnergy");
    // The first request, a, is refused and costs nothing, so b, c and d pay 10, 20 and 30 and
    // bring 50 energy each.
    for (const char name : std::string("abcd")) {
        EXPECT_TRUE(tokens.CanPurchaseEnergyToday());
        tokens.RequestPurchaseEnergy([&, name] { called += name; }, false);
        // Sent while the first is still in flight, so it must be dropped, together with its
        // callback.
        tokens.RequestPurchaseEnergy([&] { called += " twice "; }, false);
        game.Settle();
    }
    EXPECT_EQ(called, "bcd");
    EXPECT_EQ(Held(Token::Gem), gems - 10 - 20 - 30);
    EXPECT_EQ(Held(Token::Energy), energy + 150);
    EXPECT_FALSE(tokens.CanPurchaseEnergyToday());
    EXPECT_EQ(tokens.CurrentPurchaseEnergyCost(), 30);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(EnergyTest, APurchaseTakesTheNewDaysPriceBeforeTheClientKnowsOfTheDay) {
    const int32_t gems = Held(Token::Gem);
    for (int day = 0; day < 2; day++) {
        TokenController::Instance().RequestPurchaseEnergy({}, false);
        game.Settle();
        // Moves the server a day on after the purchase has settled. The second purchase must cost
        // 10 again, although a client still counting yesterday's would expect 20.
        game.Server().Command("time 86400");
    }
    EXPECT_EQ(Held(Token::Gem), gems - 10 - 10);
}

TEST_F(EnergyTest, AnAdvertAndAPurchaseInFlightKeepTheirOwnCallbacks) {
    TokenController& tokens = TokenController::Instance();
    const int32_t energy = Held(Token::Energy);
    std::string called;
    tokens.RequestPurchaseEnergy([&] { called += "advert "; }, true);
    tokens.RequestPurchaseEnergy([&] { called += "purchase"; }, false);
    game.Settle();
    EXPECT_EQ(called, "advert purchase");
    EXPECT_EQ(Held(Token::Energy), energy + 20 + 50);
    EXPECT_FALSE(tokens.CanPlayAdsGainEnergyToday());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(EnergyTest, ADuePointAsksTheServerAndTheCooldownEndsOnce) {
    TokenController& tokens = TokenController::Instance();
    int cooldownsEnded = 0;
    const Subscription listening = EventDispatcher::Listen(EventDef::EnergyAdBonusCDTimeOut, [&] { cooldownsEnded++; });
    // The server's own count, which Refresh below overrides on the client with 5.
    const int32_t onServer = Held(Token::Energy);
    // A point takes 360 seconds, so 350 elapsed leave 10. The advert's cooldown takes 600, so 596
    // elapsed leave 4.
    const protocol::EnergyRefreshInfo info{.LatestEnergyRestoreTime = Now() - 350,
                                           .CurEnergyNum = 5,
                                           .DailyPurchaseRemainCount = 99,
                                           .LastDailyAdPurchaseTime = Now() - 596};
    tokens.Refresh(&info);
    // A repeated refresh must replace the running timers; a second cooldown timer would raise the
    // event twice.
    tokens.Refresh(&info);
    EXPECT_FALSE(tokens.CanPurchaseEnergyToday()) << "the server's count is impossible";
    EXPECT_EQ(tokens.RecoverEnergyRemainTime(), TimeFormulateHelper::TimeFormulate1(10));
    // The sixth point comes in 10 seconds and each point after it takes a full 360.
    EXPECT_EQ(tokens.RecoverToFullEnergyRemainTime(),
              TimeFormulateHelper::TimeFormulate1(10 + 360 * (tokens.EnergyMax() - 6)));
    EXPECT_EQ(tokens.AdsBonusCDTime(), 4);

    // After 6 seconds the cooldown is over but the point, due after 10, is not. At 11 seconds the
    // client asks the server, whose count then replaces the 5.
    game.PassServerTime(6);
    game.Run(1);
    EXPECT_EQ(cooldownsEnded, 1);
    EXPECT_FALSE(tokens.AdsGainEnergyInCD());
    EXPECT_EQ(Held(Token::Energy), 5);
    game.PassServerTime(5);
    game.Run(2);
    EXPECT_EQ(Held(Token::Energy), onServer);
}

TEST_F(EnergyTest, AStampThatStaysInThePastFiresAtGrowingIntervals) {
    RecoveryTimer timer;
    const int64_t start = Now();
    std::vector<int64_t> fired;
    // Plays a server whose reply brings the same past stamp each time. The timer is set again from
    // within its own callback, and without growing waits it would fire on nearly every pass of the
    // loop.
    std::function<void()> reply = [&] {
        fired.push_back(Now());
        timer.Set(start - 1000, [&] { reply(); });
    };
    timer.Set(start - 1000, [&] { reply(); });
    for (int i = 0; i < 45; i++) {
        game.PassServerTime(1);
        game.Run(0.2);
    }
    ASSERT_EQ(fired.size(), 4u);
    EXPECT_LE(fired[0] - start, 2);
    EXPECT_GE(fired[3] - fired[2], 20);
}

TEST_F(EnergyTest, TheDailyNoticeFollowsTheGamesDayAtAnyHour) {
    TokenController& tokens = TokenController::Instance();
    TimeController& clock = TimeController::Instance();
    constexpr int64_t Hour = 3600;
    // Subtracts the time elapsed since the game's day began, in the game's zone, from the current
    // time.
    int64_t dayStart = Now() - (clock.GetLogicGameTime() + clock.Zone() * Hour) % (24 * Hour);
    for (const int64_t hour : {0, 10, 21, 23}) { // the last two lie after midnight
        // Two days on, so that each round starts on a day whose notice hasn't been seen and the
        // clock never runs backwards.
        dayStart += 48 * Hour;
        clock.CalibrateTime((dayStart + hour * Hour + 60) * 1000);
        EXPECT_TRUE(tokens.ShowEnergyAdBonusNotice()) << hour;
        tokens.RefreshEnergyAdBonusNotice();
        // One minute before the day's end the notice is still off; one minute after it, it is
        // back. CalibrateTime takes milliseconds.
        clock.CalibrateTime((dayStart + 24 * Hour - 60) * 1000);
        EXPECT_FALSE(tokens.ShowEnergyAdBonusNotice()) << hour;
        clock.CalibrateTime((dayStart + 24 * Hour + 60) * 1000);
        EXPECT_TRUE(tokens.ShowEnergyAdBonusNotice()) << hour;
    }
}

TEST_F(EnergyTest, TheSeenNoticeSurvivesALogin) {
    TokenController::Instance().RefreshEnergyAdBonusNotice();
    game.LogInAgain();
    EXPECT_FALSE(TokenController::Instance().EnergyAdBonusNoticeToday());
}

} // namespace
} // namespace client
