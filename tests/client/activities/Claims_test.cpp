// Everything that a tap claims, draws or exchanges in an activity's window, under a hasty finger and a bad connection,
// and the windows' ends.
#include "client/features/daily/activities/collection/FodderCollectionActivityController.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/theme/FestivalActivityMain.h"
#include "client/features/daily/activities/views/ActivityMain.h"
#include "client/features/daily/battlepass/views/BattlePassView.h"
#include "client/features/daily/dailysign/views/DailySignView.h"
#include "client/support/Elements.h"
#include "client/support/GameTest.h"
#include "framework/time/TimeUtility.h"

namespace client {
namespace {

// One row of the table below: how to open the window, which button to tap, and which request to
// count. Requests is the number that three quick taps may send altogether.
struct Deed {
    std::function<void(TestGame&)> Open;
    std::string_view Button;
    std::string_view Request;
    int Requests = 1;
};

void OpenLocal(int32_t id) {
    ChallengeActivityMain::Show(*LocalActivityController::Instance().GetActivity(id));
}
// Captures by value, because the returned function lives in the table long after this call. Tab 0
// is the one the window opens with, so it needs no tap.
std::function<void(TestGame&)> Festival(int32_t id, int tab = 0) {
    return [=](TestGame& game) {
        FestivalActivityMain::Show(id);
        if (tab > 0) game.Tap(Format("ListLabel/{0}", tab));
    };
}
void OpenPass(TestGame&) {
    BattlePassView::Show();
}
void OpenCollection(TestGame&) {
    FodderCollectionActivityController::Instance().GetFodderCollectionDataByScheduleID(4)->OnClickEntry();
}

// The table is built before any test runs, so it holds functions that open windows later and
// touches no controller itself. The deeds share one account and run in this order, so an earlier
// one must leave enough for those after it.
const Deed Deeds[] = {
    {&OpenPass, "ListPassLevel/0/ListFreeTier/0", "ReqBattlePassLevelReward"},
    {[](TestGame& game) {
         OpenPass(game);
         game.Tap("BattlePassView/BtnPurchaseLevel");
     },
     "BattlePassPurchaseLevelView/BtnPurchase", "ReqBuyBattlePassLevel"},
    {&OpenPass, "BtnRewardAll", "ReqBattlePassAllReward"},
    {[](TestGame&) { DailySignView::Show(); }, "ListSlot/0", "ReqDailySignReward", 2}, // one a waiting day
    {Festival(1), "ListSlot/0", "RewardQuest", 2},                                     // one a waiting day
    {Festival(1, 3), "FestivalActivityMain/BtnDraw", "ReqDrawBingoCard"},
    {Festival(1, 4), "ExchangeList/0/BtnExchange", "ReqExchange"},
    {Festival(6), "FestivalActivityMain/BtnDraw", "ReqDrawJackpot"},
    {Festival(7), "DrawSlotList/0", "ReqDrawBingoCard"},
    {[](TestGame&) { OpenLocal(101); }, "ListQuest/0/BtnReward", "RewardQuest"},
    {[](TestGame&) { OpenLocal(201); }, "BtnSingleDraw", "ReqTurntableLotteryDraw"}, // free
    {[](TestGame&) { OpenLocal(201); }, "BtnMultiDraw", "ReqTurntableLotteryDraw"},
    {&OpenCollection, "ListExchangeItem/0/Box", "ReqExchange"},
    {&OpenCollection, "BtnComposite", "ReqExchange"},
};

class ClaimsTest : public GameTest {
protected:
    ClaimsTest() : GameTest(TestAccount::Advanced, {.replyPatience = 150}) {
        // The day that passes leaves two rewards waiting in the daily sign and in the first
        // festival's slots, which is why those deeds expect two requests.
        game.PassServerTime(TimeUtility::DaySeconds);
        game.Command("give $player Token 94 30");
        for (const int32_t id : {6, 7}) game.Command(Format("festival {0} 604800", id));
        game.Run(1);
    }

    // Without waiting for the reply in between.
    void TapThrice(std::string_view path) {
        ui::Element* const button = game.Find(path);
        // The point is found once, before the first tap, so all three land on the same spot
        // whatever opens above it. The game doesn't run between the touches, so no reply can be
        // handled before the third. A missing or covered button fails here, but the caller goes
        // on.
        const std::optional<Vector2> point = button ? Elements::ReachablePoint(*button) : std::nullopt;
        ASSERT_TRUE(point) << path;
        for (int tap = 0; tap < 3; tap++)
            for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) Elements::Touch(phase, *point);
        game.Run(0.1);
    }
};

TEST_F(ClaimsTest, AHastyFingerClaimsOnce) {
    for (const Deed& deed : Deeds) {
        game.ReturnToHall();
        deed.Open(game);
        game.Run(1);
        // Several deeds share a request name, such as the three with ReqExchange, so only the
        // increase counts.
        const int before = game.RequestCount(deed.Request);
        TapThrice(deed.Button);
        // More would be a double claim, fewer a tap that got lost.
        EXPECT_EQ(game.RequestCount(deed.Request), before + deed.Requests) << deed.Button;
        game.Run(4);
    }
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The server has drawn when the connection ends.
TEST_F(ClaimsTest, ADrawIsNotLostWithTheConnection) {
    OpenLocal(201);
    game.Run(1);
    game.Command("misbehave cut=1");
    TapThrice("BtnMultiDraw");
    // Ends the misbehaviour before the game settles, so the client can connect again and learn
    // what it has drawn.
    game.Command("misbehave");
    game.Settle();
    EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen("GeneralRewardView"); }));
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The server may also move an end while the window is open.
TEST_F(ClaimsTest, WindowsCloseAtTheirEndWithoutAPush) {
    struct Window {
        int32_t Schedule;
        const char* View;
        std::string_view Entry;
    };
    for (const auto& [schedule, view, entry] :
         {Window{5, "BattlePassView", "BtnBattleEntry"}, Window{1, "FestivalShopView", "BtnFestivalShop"}}) {
        game.ReturnToHall();
        game.Tap(entry);
        // Moves the end to 60 seconds from now. Format turns doubled braces into single ones, so
        // the server gets plain JSON such as {"scheduleId": 5, "endTime": "..."}.
        game.Command(Format(R"(push $player ModifyGlobalActivity {{"scheduleId": {0}, "endTime": "{1}"}})", schedule,
                            TimeUtility::GetGameTime() + 60));
        game.Run(1);
        EXPECT_TRUE(game.IsOpen(view));
        // One second past the new end. No command follows, so the client's own clock must close
        // the window and take the entry out of the hall.
        game.PassServerTime(61);
        game.Run(1);
        EXPECT_FALSE(game.IsOpen(view));
        EXPECT_FALSE(game.Find(entry));
    }
}

} // namespace
} // namespace client
