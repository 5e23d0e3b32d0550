// Runs that are interrupted by a restart of the client, and found again after the login.
#include "client/runs/RunTest.h"

#include "base/Files.h"
#include "battle/levels/Mode.h"
#include "client/app/Restart.h"
#include "client/features/adventure/racing/BaseRacingController.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/presentation/RoomEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/run/BattleArchive.h"
#include "client/run/CurrentRun.h"
#include "client/run/UnsettledResults.h"
#include "client/run/tracking/RoomTrackController.h"
#include "client/support/Client.h"
#include "client/support/RunFates.h"
#include "client/utility/ZipUtil.h"
#include "network/SandboxServer.h"
#include "platform/ui/Element.h"

namespace client {
namespace {

using config::PlayMode;

class ResumeTest : public RunTest {
protected:
    using RunTest::RunTest;

    void PlayAndCut(int32_t floor) {
        Start(1);
        PlayToFight(floor);
        fight = CurrentRun::Instance().FightID;
        key = CurrentRun::Instance().Key;
    }
    // The server refuses the settlement, and the player leaves.
    void WinWithoutSettlement() {
        const UnhurtPlayers unhurt;
        Start(1);
        scope.Add(EventDispatcher::Listen(EventDef::QuitingBattle, [&](QuitReason) { game.RefuseNext("StopFight"); }));
        runs.Play([&] { return IsAsking(); });
        Answer(false);
        ASSERT_TRUE(game.RunUntil([&] { return game.IsInHall(); }));
    }
    void LogInAndWaitForQuestion() {
        game.LogInAgain();
        ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("LoadGameWnd"); }));
    }
    void AnswerResume(bool isYes) {
        game.Tap(isYes ? "LoadGameWnd/BtnContinue" : "LoadGameWnd/BtnGiveUp");
        if (!isYes) game.Tap("MessageBoxView/btnYes");
    }
    static int32_t Kills() {
        for (const Ref<QuestData>& quest : RogueLikeGame::Instance().GetDpQuestList())
            if (quest->ID == 2011) return quest->Process;
        return -1;
    }
    static std::filesystem::path PathOf(BattleArchive::Type type) {
        return BattleArchive::ARCHIVE_PATH() / BattleArchive::GetArchiveFileName(1, PlayMode::Adventure, type, false);
    }

    std::string fight;
    std::string key;
};

class ResumeInEachRoomTest : public ResumeTest, public testing::WithParamInterface<int32_t> {
    const UnhurtPlayers unhurt_;
};

TEST_P(ResumeInEachRoomTest, TheRunGoesOnWithItsRelicsAndQuests) {
    PlayAndCut(GetParam());
    const int32_t floor = Floor();
    const int32_t kills = Kills();
    const size_t relics = battle::RGDataManager::Instance().MyOwnPlayer()->Relics.size();
    LogInAndWaitForQuestion();
    AnswerResume(true);
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    EXPECT_EQ(Kills(), kills);
    AdventureController::Instance().SetChallengeLevelID(2); // as a level that opens meanwhile does
    EXPECT_EQ(AdventureController::Instance().ChallengeLevelID(), 1);
    PlayToFight();
    EXPECT_EQ(Floor(), floor);
    EXPECT_EQ(battle::RGDataManager::Instance().MyOwnPlayer()->Relics.size(), relics);
    EXPECT_EQ(CurrentRun::Instance().ResumeCount, 1);
    EXPECT_EQ(BattleArchive::LoadInfo(1, PlayMode::Adventure, key)->validFightNums, (std::vector{0, 1}));
    PlayToEnd();
    EXPECT_EQ(reason, QuitReason::Pass);
    EXPECT_EQ(game.HoldingsDifferences(), "");
    EXPECT_TRUE(BreakPoints().Model().Bps.empty());
}
INSTANTIATE_TEST_SUITE_P(Resume, ResumeInEachRoomTest, testing::Range(0, 4));

TEST_F(ResumeTest, ARunWithoutAConnectionOutlivesTheProgram) {
    const UnhurtPlayers unhurt;
    const auto closeAndReconnect = [this] {
        Restart();
        game.Run(0.1);
        game.Server().Start();
        game.LogInAgain();
    };
    PlayAndCut(0);
    game.Server().Kill();
    bool isCleared = false;
    scope.Add(EventDispatcher::Listen(EventDef::RequestShowingGate, [&] { isCleared = true; }));
    runs.Play([&] { return isCleared; });
    const int32_t floor = Floor();
    closeAndReconnect();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("LoadGameWnd"); }));
    AnswerResume(true);
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    PlayToFight();
    EXPECT_GT(Floor(), floor);

    game.Server().Kill();
    runs.Play([this] { return reason == QuitReason::Pass; });
    reason = QuitReason::None;
    closeAndReconnect();
    PlayToEnd();
    EXPECT_EQ(reason, QuitReason::Pass);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ResumeTest, ARunWhoseFirstSaveIsLostIsResumed) {
    const UnhurtPlayers unhurt;
    scope.Add(EventDispatcher::Listen(EventDef::RoomLoading,
                                      [this](battle::IRoomInfo*) { game.Server().Command("misbehave lose=1"); }));
    const auto closeAndReconnect = [this] {
        Restart();
        game.Run(0.1);
        game.Server().Command("misbehave");
        game.LogInAgain();
    };
    PlayAndCut(1);
    const int32_t floor = Floor();
    closeAndReconnect();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("LoadGameWnd"); }));
    AnswerResume(true);
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    PlayToFight();
    EXPECT_EQ(Floor(), floor);

    closeAndReconnect();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("LoadGameWnd"); }));
    game.PressBack();
    AdventureController::Instance().RequestStartFight(1);
    game.Find("MessageBoxView/btnNo")->FireClick(); // a tap would wait for the save
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    closeAndReconnect();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("LoadGameWnd"); }));
    EXPECT_EQ(BreakPoints().PassedFloorIndex(), -1) << "the new run is resumed from the old files";
}

TEST_F(ResumeTest, ARunThatLoadsInTheBackgroundWaitsForThePlayer) {
    PlayAndCut(1);
    LogInAndWaitForQuestion();
    Application& application = game.Client().application;
    application.SetPaused(true);
    AnswerResume(true);
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    game.Run(5);
    EXPECT_TRUE(RogueLikeGame::Instance().IsGamePaused());
    application.SetPaused(false);
    PlayToFight(1);
}

// The run is over but for its settlement, so it is resumed before the hall has opened.
TEST_F(ResumeTest, ARunThatCannotBeBootedLeadsToTheHall) {
    WinWithoutSettlement();
    int boots = 0;
    scope.Add(EventDispatcher::Listen(EventDef::BootGame, [&] {
        boots++;
        CurrentRun::Instance().Mode->FloorList.clear();
    }));
    game.LogInAgain();
    EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen("HallView"); }));
    EXPECT_EQ(boots, 1);
    EXPECT_FALSE(CurrentRun::Instance().IsBusy());
    game.TakeExceptions();
}

TEST_F(ResumeTest, ADeclinedRunIsDropped) {
    PlayAndCut(1);
    LogInAndWaitForQuestion();
    AnswerResume(false);
    ASSERT_TRUE(game.RunUntil([&] { return reason == QuitReason::Drop && !IsInBattleStage(); }, 60));
    EXPECT_EQ(game.HoldingsDifferences(), "");
    EXPECT_TRUE(BreakPoints().Model().Bps.empty());
}

TEST_F(ResumeTest, ADeclinedRunIsOfferedAgainIfTheServerHasNotEndedIt) {
    PlayAndCut(1);
    LogInAndWaitForQuestion();
    game.RefuseNext("StopFight");
    AnswerResume(false);
    ASSERT_TRUE(game.RunUntil([&] { return IsAsking(); }));
    Answer(false);
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInHall(); }));
    LogInAndWaitForQuestion();
    EXPECT_FALSE(BreakPoints().IsPlayerDead());
}

TEST_F(ResumeTest, ARefusedResumeKeepsTheRun) {
    PlayAndCut(1);
    for (int attempt = 0; attempt < 2; attempt++) {
        game.RefuseNext("RaiseFightEvent");
        game.LogInAgain();
        EXPECT_TRUE(game.IsInHall());
        EXPECT_EQ(game.RequestCount("StopFight"), 0);
        game.BackOutUntil([&] { return !IsAsking(); });
    }
    LogInAndWaitForQuestion();
    EXPECT_TRUE(BreakPoints().HasBreakPoint(PlayMode::Adventure, 1));
}

class DamagedSnapshotTest : public ResumeTest, public testing::WithParamInterface<std::string> {};

// The server may have a newer run, from another device.
TEST_P(DamagedSnapshotTest, OnlyTheFileIsDroppedAndTheHallOpens) {
    PlayAndCut(1);
    const auto path = PathOf(BattleArchive::Type::Data);
    const auto forge = [&](const std::string& bytes) {
        BattleArchive::SaveArchiveData(1, PlayMode::Adventure, bytes, BattleArchive::Type::Data, false, key);
    };
    if (GetParam() == "cut")
        std::filesystem::resize_file(path, std::filesystem::file_size(path) / 2);
    else if (GetParam() == "huge")
        std::filesystem::resize_file(path, uintmax_t{3} << 30);
    else
        forge(GetParam() == "no zip" ? GetParam() : ZipUtil::CompressData(GetParam()));
    game.LogInAgain();
    EXPECT_TRUE(game.IsInHall());
    EXPECT_EQ(game.RequestCount("StopFight"), 0);
    EXPECT_TRUE(BreakPoints().HasBreakPoint(PlayMode::Adventure, 1));
    EXPECT_FALSE(BattleArchive::HasArchive(1, PlayMode::Adventure));
    EXPECT_EQ(game.HoldingsDifferences(), "");
    Start(1); // it replaces the lost one
    PlayToFight();
    InputDispacher::Quit();
    PlayToEnd();
    EXPECT_TRUE(BreakPoints().Model().Bps.empty());
}
INSTANTIATE_TEST_SUITE_P(Resume, DamagedSnapshotTest, testing::Values("cut", "huge", "no zip", "{", "{}"));

TEST_F(ResumeTest, ADamagedQuestArchiveCostsOnlyTheQuests) {
    PlayAndCut(1);
    BattleArchive::SaveArchiveData(1, PlayMode::Adventure, R"({"LevelID": [)", BattleArchive::Type::DpTask, false, key);
    LogInAndWaitForQuestion();
    AnswerResume(true);
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    EXPECT_EQ(Kills(), 0);
    PlayToFight(1);
}

TEST_F(ResumeTest, TheClockGoesOnAfterANewLogin) {
    PlayAndCut(1);
    const auto seconds = [] { return RoomTrackController::Instance().level_clear_level_seconds(); };
    const int64_t before = seconds();
    ASSERT_GT(before, 0);
    LogInAndWaitForQuestion();
    AnswerResume(true);
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    EXPECT_GE(seconds(), before);
}

TEST_F(ResumeTest, ARefusedRechallengeChangesNothing) {
    PlayAndCut(1);
    BattleArchive::SaveArchiveData(1, PlayMode::Adventure, "before the boss", BattleArchive::Type::Data, true, key);
    const auto normal = ReadFile(PathOf(BattleArchive::Type::Data));
    UnsettledResults::Keep({.Stop = {.PlayMode = static_cast<int32_t>(PlayMode::Adventure), .LevelId = 1}}, key);
    CurrentRun::Instance().FinalRoomRechallengeCount = 2;
    const auto spend = [&] {
        const Task<bool> request = BreakPoints().RequestDecreaseFinalBossRoomRechallengeCount(1);
        game.RunUntil([&] { return request.IsDone(); });
    };
    game.RefuseNext("RaiseFightEvent");
    spend();
    EXPECT_EQ(CurrentRun::Instance().FinalRoomRechallengeCount, 2);
    EXPECT_EQ(ReadFile(PathOf(BattleArchive::Type::Data)), normal);
    EXPECT_TRUE(UnsettledResults::IsWaiting(1, PlayMode::Adventure));
    spend();
    EXPECT_EQ(CurrentRun::Instance().FinalRoomRechallengeCount, 1);
    EXPECT_EQ(BattleArchive::LoadArchiveData(1, PlayMode::Adventure, BattleArchive::Type::Data, false, key),
              "before the boss");
    EXPECT_FALSE(UnsettledResults::IsWaiting(1, PlayMode::Adventure));
}

TEST_F(ResumeTest, AnEndlessRunIsFoundOnlyThroughTheQuickResumeRecord) {
    BattleBreakPointModel& model = BreakPoints().Model();
    const auto add = [&](PlayMode playMode, int32_t level) {
        model.AddBattleBreakPoint(playMode, level);
        BattleArchive::SaveArchiveData(level, playMode, "x", BattleArchive::Type::Data, false, std::string(16, 'k'));
    };
    const auto found = [] {
        BattleBreakPointModel::Bp bp;
        return BreakPoints().HasResumeBreakPoint(bp.PlayMode, bp.LevelID) ? bp.LevelID : 0;
    };
    model.AddBattleBreakPoint(PlayMode::Racing, 101); // has no file
    add(PlayMode::Infinite, 3);
    EXPECT_EQ(found(), 0);
    model.SetQuickResumeBp(PlayMode::Infinite, 3);
    model.Init(std::nullopt); // reads the record back from the archive
    EXPECT_EQ(found(), 3);
    add(PlayMode::Adventure, 2);
    EXPECT_EQ(found(), 2);

    model.Init(std::vector<BattleBreakPointModel::Bp>()); // the server no longer knows the run
    model.Init(std::nullopt);
    EXPECT_FALSE(model.QuickResumeBp);
}

TEST_F(ResumeTest, ASavedRunIsOnlyReplacedIfThePlayerSaysSo) {
    WinWithoutSettlement();
    game.ReturnToHall();
    AdventureController::Instance().RequestStartFight(1);
    ASSERT_TRUE(IsAsking());
    game.PressBack();
    EXPECT_FALSE(game.RunUntil(IsInBattleStage, 3));
    AdventureController::Instance().RequestStartFight(1);
    Answer(false); // the saved one may be broken
    EXPECT_TRUE(game.RunUntil(IsInBattleStage));
}

TEST_F(ResumeTest, ALevelThatWasWonWithoutAReplyStillPays) {
    PlayAndCut(3);
    game.Command("win $player 1"); // as the run's end does
    game.Command("state $player PlayData {\"adventure\": {}}");
    game.Command("quest $player 4001 Completed");
    game.LogInAgain();
    EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen("GeneralRewardView"); }));
    EXPECT_EQ(QuestController::Instance().GetQuestState(4001), config::QuestState::Rewarded);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

struct FirstRunTest : ResumeTest {
    FirstRunTest() : ResumeTest(TestAccount::None) {}
};

TEST_F(FirstRunTest, ItBeginsAgainWithoutAQuestionIfItWasLeftInTheFirstRoom) {
    game.LogIn();
    PlayToFight();
    game.LogInAgain();
    EXPECT_TRUE(game.IsInBattle());
    EXPECT_FALSE(IsAsking());
}

TEST_F(FirstRunTest, ItIsResumedWithoutAQuestionButNotAgainAndAgainIfItIsBroken) {
    game.LogIn();
    PlayToFight(1);
    game.LogInAgain();
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    runs.shows->loadScene = [](int32_t, const config::RoomDefine*) -> battle::MapData {
        throw std::out_of_range("scene");
    };
    PlayToEnd();
    EXPECT_FALSE(game.RunUntil(IsInBattleStage, 5));
    EXPECT_TRUE(BreakPoints().HasBreakPoint(PlayMode::Adventure, 1));
    game.TakeExceptions();
}

// Races, hunts and the like have no save points, so their result must reach the server some time.
class UnsettledTest : public RunTest, public testing::WithParamInterface<int32_t> {
protected:
    UnsettledTest() : RunTest(TestAccount::Advanced) {}

    void StartLevel() {
        RogueLikeGame::Instance().RequestStartFight({.level = GetParam(), .seed = 7});
        ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    }
    bool IsKept() const { return !BattleArchive::WithResult().empty(); }
};

TEST_P(UnsettledTest, AResultThatTheServerRefusesIsSettledWithTheNextLogin) {
    StartLevel();
    game.Command("refuse StopFight ServerError");
    runs.Play([&] {
        if (IsFighting() && Floor() > 0) InputDispacher::Quit();
        return IsAsking();
    });
    ASSERT_TRUE(IsAsking());
    EXPECT_TRUE(game.Shows("成绩留在这台设备上"));
    Answer(false);
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInHall(); }, 60));
    for (const auto& file : std::filesystem::directory_iterator(BattleArchive::ARCHIVE_PATH())) // a month's absence
        std::filesystem::last_write_time(file, std::chrono::file_clock::now() - std::chrono::days(30));
    game.LogInAgain(); // refused again
    EXPECT_TRUE(IsKept());
    game.ReturnToHall();
    AdventureController::Instance().RequestStartFight(GetParam());
    EXPECT_TRUE(IsAsking()) << "a new run would replace it";

    game.Command("refuse StopFight Success");
    Answer(true);
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("LoginView"); }));
    game.Settle();
    if (game.RunUntil([&] { return game.IsOpen("AnnouncerView"); }, 1)) game.Tap("AnnouncerView/ButtonClose");
    game.LogIn();
    EXPECT_FALSE(IsKept());
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
    StartLevel();
}
INSTANTIATE_TEST_SUITE_P(Levels, UnsettledTest, testing::Values(101, 111, 121, 141));

struct LateResultTest : RunTest {
    LateResultTest() : RunTest(TestAccount::Advanced) {}

    void Win(int32_t level, const std::function<void()>& onLeavingVictory) {
        const UnhurtPlayers unhurt;
        scope.Add(EventDispatcher::Listen(EventDef::QuitingBattle, [=](QuitReason) { onLeavingVictory(); }));
        RogueLikeGame::Instance().RequestStartFight({.level = level, .seed = 7});
        ASSERT_TRUE(game.RunUntil(IsInBattleStage));
        runs.Play([&] { return IsAsking(); });
        ASSERT_EQ(reason, QuitReason::Pass);
    }
    void WinUnsettled(int32_t level) {
        ASSERT_NO_FATAL_FAILURE(Win(level, [this] { game.RefuseNext("StopFight"); }));
        Answer(false);
        ASSERT_TRUE(game.RunUntil([&] { return game.IsInHall(); }, 60));
        game.LogInAgain();
    }
};

// The victory stays on the screen for a while, and the program may end there.
TEST_F(LateResultTest, AVictoryIsKeptWhileItIsShown) {
    bool isKept = false;
    Win(101, [&] { isKept = UnsettledResults::IsWaiting(101, PlayMode::Racing); });
    EXPECT_TRUE(isKept);
}

TEST_F(LateResultTest, ALevelAlsoPaysItsFirstVictory) {
    WinUnsettled(31);
    EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen("GeneralRewardView"); }));
    EXPECT_EQ(QuestController::Instance().GetQuestState(4031), config::QuestState::Rewarded);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(LateResultTest, ARefusedFirstVictoryIsPaidWhenTheServerAgrees) {
    const UnhurtPlayers unhurt;
    const auto state = [] { return QuestController::Instance().GetQuestState(4031); };
    game.Command("refuse RewardQuest ServerError");
    RogueLikeGame::Instance().RequestStartFight({.level = 31, .seed = 7});
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    PlayToEnd();
    game.ReturnToHall();
    EXPECT_EQ(state(), config::QuestState::Complete);
    game.LogInAgain(); // refused again
    game.ReturnToHall();
    game.Command("refuse RewardQuest Success");
    game.LogInAgain();
    EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen("GeneralRewardView"); }));
    EXPECT_EQ(state(), config::QuestState::Rewarded);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(LateResultTest, ADefeatPaysForAllClearedRoomsWhileItIsShown) {
    RogueLikeGame::Instance().RequestStartFight({.level = 31, .seed = 7});
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    {
        const UnhurtPlayers unhurt;
        PlayToFight(1);
    }
    const auto experience = [] { return TokenController::Instance().GetToken(config::Token::CharacterExp); };
    const int32_t before = experience();
    KillHeroUntil(game, "RelaySelectionPopupView");
    game.Tap("RelaySelectionPopupView/BtnGiveUp");
    game.LogInAgain();
    EXPECT_GT(experience(), before);
}

TEST_F(LateResultTest, ABossRushThatIsLeftBeforeItsLastBossKeepsItsScore) {
    const auto best = [] { return BaseRacingController::Find(PlayMode::BossRush)->MaxScore(); };
    ASSERT_EQ(best(), 0);
    RogueLikeGame::Instance().RequestStartFight({.level = 111, .seed = 7});
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    game.RefuseNext("RaiseFightEvent"); // the only save
    const UnhurtPlayers unhurt;
    runs.Play([&] {
        if (IsFighting()) battle::GameSystemManager::Get<battle::CreatureSubSystem>()->KillAllMonsters();
        return IsAsking();
    });
    ASSERT_TRUE(IsAsking());
    Answer(false);
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInHall(); }));
    game.LogInAgain();
    EXPECT_GT(best(), 0);
}

TEST_F(LateResultTest, AConcertCountsOnce) {
    WinUnsettled(151);
    EXPECT_EQ(QuestController::Instance().GetQuestData(862)->Process, 1);
}

} // namespace
} // namespace client
