/*
 * Checks what opens as levels are passed, and how it is announced: features, levels, challenges,
 * waiting callbacks and red dots. Conditions are evaluated against the player's state by
 * UnlockManager; a LockGate bundles them with the texts that tell what is missing. Most tests
 * start from a closed gate, win levels 2 and 3 and compare what has changed. Others refuse
 * requests or throw in callbacks, to show that one failure doesn't hold up the rest. The last two
 * cover settings pushed by the server and the watching of replies.
 */
#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/ChallengeController.h"
#include "client/features/adventure/map/LevelUnlocker.h"
#include "client/features/adventure/map/MapUnlockShows.h"
#include "client/features/hall/home/HallUnlockers.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/progress/reddots/RedPointHandler.h"
#include "client/progress/Progress.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/GameFunctionController.h"
#include "client/session/MsgWatcherManager.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/records/LevelDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "network/NetManager.h"

namespace client {

using UnlocksTest = BeginnerTest;

TEST_F(UnlocksTest, FeaturesAndLevelsOpenAsLevelsArePassed) {
    AdventureController& adventure = AdventureController::Instance();
    // Collects what is open into one text, so that a single comparison also finds what opened too
    // early. At the start it is "2 PlotLevel ".
    const auto state = [&] {
        std::string open;
        for (const int32_t level : {2, 3, 4, 11, 32})
            if (adventure.IsUnlocked(level)) open += Format("{0} ", level);
        for (const auto type : {ChallengeType::PlotLevel, ChallengeType::Racing, ChallengeType::BossRush})
            if (ChallengeController::Instance().GetChallengeState(type)) open += Format("{0} ", type);
        const Maybe<TerritoryUnlocker> town = UnlockManager::Instance().GetUnlocker<TerritoryUnlocker>();
        return open + (town->CanteenUnlockState ? "canteen " : "") + (town->RankUnlockState ? "ranks" : "");
    };
    EXPECT_EQ(state(), "2 PlotLevel ");
    // A failed try also shows the reason, which needs a moment to appear.
    EXPECT_FALSE(LockGate::Of(Feature::Racing).TryPass());
    game.Run(0.3);
    EXPECT_TRUE(game.Shows(LockGate::Of(Feature::Racing).LockedText()));

    const int requests = game.RequestCount("TryUnlockLevel");
    WinLevel(game, 2);
    // A win asks the server once for new levels, however many it opens: levels 3 and 32 both come
    // from this one request.
    EXPECT_EQ(game.RequestCount("TryUnlockLevel"), requests + 1);
    EXPECT_EQ(state(), "2 3 32 PlotLevel "); // level 11 also needs account level 16
    EXPECT_EQ(adventure.ChallengeLevelID(), 3);

    WinLevel(game, 3); // level 4 also needs account level 8
    const std::string afterThree = "2 3 32 PlotLevel Racing ";
    EXPECT_EQ(state(), afterThree);
    // Both challenge types are gathered in one show. BranchLevel isn't part of the text above, as
    // state() doesn't ask for it.
    EXPECT_EQ(ShowSysManager::Instance().GetSys<ChallengeUnlockShow>()->Data,
              (std::set{ChallengeType::Racing, ChallengeType::BranchLevel}));

    EXPECT_EQ(game.HoldingsDifferences(), "");
    EXPECT_EQ(state(), afterThree);
    EXPECT_FALSE(ShowSysManager::Instance().HasSys<ChallengeUnlockShow>());
}

TEST_F(UnlocksTest, ARefusedLevelUnlockIsRepeated) {
    game.Command("refuse TryUnlockLevel ServerError");
    WinLevel(game, 2);
    EXPECT_FALSE(AdventureController::Instance().IsUnlocked(3));
    // The client has to repeat the request by itself with a heartbeat; no further level is won
    // that could trigger it.
    game.Command("refuse TryUnlockLevel Success");
    game.Run(7); // two heartbeats
    EXPECT_TRUE(AdventureController::Instance().IsUnlocked(3));
}

TEST_F(UnlocksTest, ConditionsReadThePlayersState) {
    // Each text is the rest of a JSON object after "ConditionType": and is completed below. The
    // first becomes {"ConditionType": 1, "LevelID": 1}. IDs without a row fail the condition, even
    // where the commodity is asked not to be purchasable, and so do the types 39 and 500.
    const std::pair<std::string, bool> cases[] = {
        {R"(1, "LevelID": 1)", true},
        {R"(1, "LevelID": 2)", false},
        {R"(1, "LevelID": 7777)", false},
        {R"(10, "LevelID": 2)", true},
        {R"(10, "LevelID": 3)", false},
        {R"(19, "LevelID": 2, "TrueORNo": false)", true},
        {R"(24, "LevelID": 1, "LevelProgress": 4)", true},
        {R"(24, "LevelID": 1, "LevelProgress": 5)", false},
        {R"(7, "CharacterLv": 1)", true},
        {R"(7, "CharacterLv": 2)", false},
        {R"(8, "QuestID": 1, "QuestState": 3)", true},
        {R"(9, "CommodityID": 1, "CommodityCanPurchase": true)", true},
        {R"(9, "CommodityID": 7777, "CommodityCanPurchase": false)", false},
        {R"(12, "DayOfWeek": [1, 10])", true}, // the test server starts on a Wednesday
        {R"(12, "DayOfWeek": [4])", false},
        {R"(40, "TimeStamp": 1, "TrueORNo": false)", true},
        {R"(4, "HeroLv": 1)", true},
        {R"(4, "HeroLv": 2)", false},
        {R"(17, "HeroID": 1)", true},
        {R"(17, "HeroID": 3)", false},
        {R"(26, "AscendID": 0, "MoreAscendID": true, "TrueORNo": true)", true},
        {R"(26, "AscendID": 99, "TrueORNo": true)", false},
        {R"(35, "TrueORNo": false)", true},
        {"39", false},
        {"500", false},
    };
    std::string json;
    for (const auto& [fields, holds] : cases)
        json += (json.empty() ? "" : ",") + (R"({"ConditionType": )" + fields + "}");
    const UnlockConditions conditions = ConditionsOf(json);
    // The conditions keep the order of the cases, so one index serves for both.
    for (int32_t i = 0; i < conditions.Count(); i++)
        EXPECT_EQ(UnlockManager::IsUnlocked(conditions[i]), cases[i].second) << cases[i].first;

    int32_t index = 0;
    // With And, the index names the first condition that fails: case 0 holds and case 1 doesn't,
    // so it is 1. With Or, one that holds is enough, and -1 says that nothing is missing.
    EXPECT_FALSE(UnlockManager::IsUnlockedWithIndex(conditions, config::ConditionRelation::And, index));
    EXPECT_EQ(index, 1);
    EXPECT_TRUE(UnlockManager::IsUnlockedWithIndex(conditions, config::ConditionRelation::Or, index));
    EXPECT_EQ(index, -1);
}

TEST_F(UnlocksTest, AllThatIsMissingIsToldInTurn) {
    const LockGate gate = LockGate::Of(*battle::ConfigData().GetLevelByID(111));
    ASSERT_EQ(gate.Texts.Count(), 2);
    gate.ShowAllLockedTexts();
    // The texts come one after another, about 0.8 seconds apart. Looking at 0.3 and then waiting
    // 0.5 meets each while it is shown.
    for (const config::I18n& text : gate.Texts) {
        game.Run(0.3);
        EXPECT_TRUE(game.Shows(LocalizedStr(text)));
        game.Run(0.5);
    }
}

TEST_F(UnlocksTest, ALevelThatWaitsForItselfStaysLocked) {
    // The level's only condition asks for the level itself. The check has to end with "locked"
    // instead of following the condition round and round.
    config::UseSampleWith({{"Level", R"({"ID": 9000, "PlayMode": 4, "Modes": [1],
                                         "UnlockCondition": [{"ConditionType": 10, "LevelID": 9000}]})"}});
    EXPECT_FALSE(AdventureController::Instance().GetLevelData(9000)->IsUnlocked());
}

TEST_F(UnlocksTest, WaitingCallbacksFireOnceAndTheNewestOfANameWins) {
    const LockGate gate = LockGate::Of(Feature::Racing);
    std::string calls;
    // Registers a callback for the time when the gate opens. The gate must still be closed here,
    // or there would be nothing to wait for.
    const auto await = [&](std::string name, Action call, bool isUI) {
        EXPECT_FALSE(UnlockManager::Instance().IsUnlocked(gate.Conditions, gate.Relation, {name, call}, isUI));
    };
    await(
        "Test.Refresh", [&] { calls += "old "; }, false);
    await(
        "Test.Fail", [] { throw Exception("broken"); }, false);
    await(
        "Test.Other", [&] { calls += "other "; }, false);
    // Names are compared without regard to case, so this replaces the first callback and "old "
    // never appears.
    await(
        "test.refresh", [&] { calls += "new "; }, false);
    await(
        "Test.View", [&] { calls += "view "; }, true);
    // Drops the callbacks registered for the UI, as when their view is gone, so "view " is missing
    // at the end. The second level is won to show that no callback runs again.
    UnlockManager::Instance().ClearUIAutoUnlocker();
    WinLevel(game, 2);
    WinLevel(game, 3);
    EXPECT_EQ(calls, "new other ");
    // The broken callback is reported once and doesn't keep the other one from running.
    EXPECT_EQ(game.TakeExceptions().size(), 1u);
}

// As a feature writes it: nothing else names the handler.
RED_POINT_HANDLER(ExampleRedPointHandler) {
    handler.Dot("Example/Dot", [] { return true; });
}

TEST_F(UnlocksTest, ADescribedDotLights) {
    // Asks for the parent of the dot: a lit dot lights the path above it.
    EXPECT_TRUE(RedPointController::Instance().IsActive("Example"));
}

TEST_F(UnlocksTest, DeferredDotsCheckOnceAFrameAndSurviveAFailure) {
    static constexpr Event<> Changed{"Test.Changed"};
    static int checks;
    static bool isBroken;
    // The statics keep their values if the test runs again in the same process, so they are set
    // here and not where they are declared.
    checks = 0;
    isBroken = true;
    RedPointHandler handler;
    handler.OnInitialize([](RedPointHandler& self) {
        // A lock on the slot doesn't stop the dot below it from being checked; it keeps its light
        // from reaching the parents.
        self.LockUntil("Test/Slot", LockGate::Of(Feature::Afk));
        const auto question = [] {
            checks++;
            if (isBroken) throw Exception("broken");
            return true;
        };
        self.Dot("Test/Slot/Reward", question, Recheck::EndOfFrame).On(Changed);
    });
    game.Run(0.2);
    EXPECT_EQ(game.TakeExceptions().size(), 1u);

    isBroken = false;
    // Ten events in one frame lead to one check at its end. With the first check, which threw,
    // that makes 2. It also shows that a question which failed is asked again.
    for (int i = 0; i < 10; i++) EventDispatcher::TriggerEvent(Changed);
    game.Run(0.2);
    EXPECT_EQ(checks, 2);
    RedPointController& dots = RedPointController::Instance();
    // The dot is lit, but its slot is still locked, so "Test" stays dark until level 2 is won. The
    // next login removes the dots that this handler added.
    EXPECT_TRUE(dots.IsActive("Test/Slot/Reward"));
    EXPECT_FALSE(dots.IsActive("Test"));
    WinLevel(game, 2);
    EXPECT_TRUE(dots.IsActive("Test"));
    game.LogInAgain();
    EXPECT_FALSE(dots.Search("Test"));
}

TEST_F(UnlocksTest, TheServerSwitchesFunctionsOffAndOn) {
    game.Command(
        R"(push $player UpdateGlobalSetting {"disableShareEntry": true, "rechargePlatformEntry": {"unlockAmount": 6}})");
    EXPECT_EQ(CharacterController::Instance().UnlockRechargePlatformAmount, 6);
    EXPECT_EQ(GameFunctionController::Instance().DisabledFunctions(), std::set{DisableType::ShareEntry});
    // A setting left out of the push counts as not disabled, so an empty one switches sharing on
    // again.
    game.Command("push $player UpdateGlobalSetting {}");
    EXPECT_TRUE(GameFunctionController::Instance().DisabledFunctions().empty());
}

TEST_F(UnlocksTest, WatchersHearRepliesAndListedErrorsOfferARestart) {
    struct Watcher final : IMsgWatcher {
        void InitMsgWatcher() override { RegisteredMsgIDs = {protocol::MessageID::GetShopData}; }
        void OnReceivedMsg(protocol::MessageID) override { replies++; }
        int replies = 0;
    } watcher;
    MsgWatcherManager::Instance().AddWatcher(&watcher);
    ARPGBasicConfig::Instance().EnableRestartTipsWhenErrorCode = true;
    // The restart question needs both the switch above and a message listed here.
    ARPGBasicConfig::Instance().ErrorCodeCheckMsg = {static_cast<int32_t>(protocol::MessageID::GetShopData)};
    // Both refusals belong to the listed message, yet only the second code opens a box. The
    // watcher counts 2, as it hears of refused replies as well.
    for (const auto& [code, boxes] : {std::pair("Fail", 0), {"ShopCommodityLocked", 1}}) {
        game.RefuseNext("GetShopData", code);
        network::NetManager::Call<protocol::MessageID::GetShopData>({.ShopId = 1}, [](const auto&) {});
        game.Settle();
        EXPECT_EQ(MessageBoxView::WaitingCount(), boxes) << code;
    }
    EXPECT_EQ(watcher.replies, 2);
}

} // namespace client
