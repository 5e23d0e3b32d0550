// Whole single-player runs against the server: started, played, settled, uploaded and played back.
#include "client/runs/RunTest.h"

#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/run/CurrentRun.h"
#include "client/run/FightSettlement.h"
#include "client/run/PlayerRecordController.h"
#include "client/run/RoguelikePlaybackManager.h"
#include "client/run/RoguelikeRecordUploader.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/run/RunEvents.h"
#include "client/run/SettlementModel.h"
#include "client/support/Client.h"
#include "client/ui/battle/pause/PauseEvents.h"
#include "client/ui/common/TransitionView.h"
#include "config/enums/Token.h"
#include "network/SandboxServer.h"
#include "platform/files/Folders.h"

namespace client {
namespace {

int32_t Energy() {
    return TokenController::Instance().GetToken(config::Token::Energy);
}

// A missing file gives "none" instead of an exception, so a comparison with a real log fails with
// a readable message.
std::string ActionLog(const std::string& name) {
    return Folders::Persistent().Read("fight_log/" + name + ".txt").value_or("none");
}

using RunsTest = RunTest;

TEST_F(RunsTest, ARunWithQuestsIsSettledAndPaid) {
    const UnhurtPlayers unhurt;
    const int32_t energy = Energy();
    Start(1);
    // Stops at the score and not at the end, because the settlement's model is read below and
    // leaving the score clears it.
    PlayToScore();
    EXPECT_EQ(reason, QuitReason::Pass);
    EXPECT_EQ(Energy(), energy - 5);
    EXPECT_EQ(PlayerRecordController::Instance().ChallengeLevelID(), 1);
    EXPECT_TRUE(FightSettlement::Instance().Model().HasTrophies());
    EXPECT_TRUE(FightSettlement::Instance().Model().HasDPReward());
    LeaveScore();
    EXPECT_EQ(QuestController::Instance().GetQuestData(2013)->State(),
              config::QuestState::Rewarded); // the boss was killed
    // A settled run leaves no break point, or the next login would resume it.
    EXPECT_TRUE(BreakPoints().Model().Bps.empty());
    EXPECT_FALSE(BreakPoints().Model().QuickResumeBp);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RunsTest, AnUploadedRunIsPlayedBackFromItsShareCode) {
    const UnhurtPlayers unhurt;
    Start(1);
    const std::string fight = CurrentRun::Instance().FightID;
    std::string log;
    // The log is read at the moment the battle quits, while the run's files are still there: the
    // wait below lasts until the upload has removed the record.
    scope.Add(EventDispatcher::Listen(EventDef::QuitingBattle,
                                      [&](QuitReason) { log = ActionLog("[Game]" + fight + "_0"); }));
    PlayToEnd();
    // Also rules out the "none" of a missing file, which would equal a missing playback log
    // further down.
    ASSERT_GT(log.size(), 10'000u);
    ASSERT_TRUE(game.Client().RunUntil([&] {
        return RoguelikeRecordUploader::Instance().TaskCount() == 0 &&
               !std::filesystem::exists(RoguelikeRecorder::GetRecordPath(fight + "_0"));
    }));
    EXPECT_EQ(game.RequestCount("FightUploaded"), 1);
    // Ends the listener above. The playback quits a battle too, and would otherwise read the log
    // again and replace the text it is to be compared with.
    scope.End();

    const std::string address = game.Server().Url() + "fights/" + fight + "/records.zip";
    std::optional<bool> success;
    RoguelikePlaybackManager::PlayPlaybackWithURL({address + ".missing"}, [&](bool result) { success = result; });
    ASSERT_TRUE(game.RunUntil([&] { return success.has_value(); }));
    // Takes the answer out while checking it, so that the next wait can't be satisfied by this old
    // one.
    EXPECT_FALSE(*std::exchange(success, std::nullopt));

    RoguelikePlaybackManager::PlayPlaybackWithCode(RoguelikePlaybackManager::GenShareCode({address}),
                                                   [&](bool result) { success = result; });
    ASSERT_TRUE(game.RunUntil([&] { return success.has_value(); }));
    EXPECT_TRUE(*success);
    EXPECT_TRUE(game.RunUntil(IsFighting));
    // Done in the middle of the fight: if one of the tools had an effect, the playback's log would
    // differ from the run's below.
    TryToCheat();
    EXPECT_TRUE(game.RunUntil([] { return !IsInBattleStage(); }, 900));
    EXPECT_EQ(ActionLog("[Playback]" + fight + "_0"), log);
    EXPECT_FALSE(RoguelikePlaybackManager::IsRecordLoaded());
    // The one request comes from the run itself; the playback doesn't settle anything with the
    // server.
    EXPECT_EQ(game.RequestCount("StopFight"), 1);
}

TEST_F(RunsTest, QueuedRecordsArePlayedOneAfterAnother) {
    const UnhurtPlayers unhurt;
    Start(1);
    const auto path = RoguelikeRecorder::GetRecordPath(CurrentRun::Instance().FightID + "_0");
    std::string record;
    // The record is kept in memory here, since its file is removed once it has been uploaded.
    scope.Add(
        EventDispatcher::Listen(EventDef::QuitingBattle, [&](QuitReason) { record = ReadFile(path).value_or(""); }));
    PlayToEnd();
    // One damaged record refuses the whole list, the good one before it included.
    EXPECT_EQ(RoguelikePlaybackManager::LoadRecords({record, "damaged"}), PlayPlaybackResult::IOError);
    EXPECT_FALSE(RoguelikePlaybackManager::IsRecordLoaded()); // or it would be played before the next ones
    ASSERT_EQ(RoguelikePlaybackManager::LoadRecords({record, record}), PlayPlaybackResult::Success);
    // No next record means that the second one has been taken from the queue, so the floor awaited
    // below is reached by the second playback.
    ASSERT_TRUE(game.RunUntil([] { return !RoguelikePlaybackManager::HasNext(); }, 900));
    // The order of the conditions matters: Floor() reads the battle's level, so it is asked only
    // after the systems are initialized.
    EXPECT_TRUE(game.RunUntil(
        [] { return IsInBattleStage() && battle::GameSystemManager::Initialized() && Floor() == 3; }, 900));
    EXPECT_TRUE(game.RunUntil([] { return !RoguelikePlaybackManager::IsRecordLoaded(); }, 900));
    EXPECT_TRUE(game.RunUntil([&] { return game.IsInHall(); }));
}

TEST_F(RunsTest, GivingUpChargesWhatTheServerDoesNotReturn) {
    // Sent without waiting, so the request inside Start() arrives while this one is still under
    // way.
    AdventureController::Instance().RequestStartFight(1);
    Start(1); // a second tap starts no second run
    EXPECT_EQ(game.RequestCount("StartFight"), 1);
    PlayToFight();
    InputDispacher::Quit();
    PlayToScore();
    EXPECT_EQ(reason, QuitReason::Manual);
    EXPECT_TRUE(FightSettlement::Instance().Model().HasReturnEnergy());
    // Either window will do, as both can show the energy that comes back.
    EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen("LevelRewardView") || game.IsOpen("GeneralRewardView"); }));
    LeaveScore();
    EXPECT_FALSE(FightSettlement::Instance().Model().HasReturnEnergy()); // it has been shown
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RunsTest, ARunWithoutAResultCostsNothing) {
    Start(1);
    PlayToFight();
    // Read after the start, so this test compares only what the missing result does to the energy.
    const int32_t energy = Energy();
    FightSettlement& settlement = FightSettlement::Instance();
    // A null result stands for a run that the server didn't settle. The tickets paid at the start
    // then come back in full, as a single entry.
    settlement.AddFightResult(nullptr);
    EXPECT_EQ(Energy(), energy);
    ASSERT_EQ(settlement.Model().ReturnTickets.size(), 1u);
    EXPECT_EQ(settlement.Model().ReturnTickets[0]->Num, CurrentRun::Instance().TicketsCostNum);
    // The settlement is shared, so the tickets put in by hand are removed before a later screen
    // can show them.
    settlement.ResetModel();
}

TEST_F(RunsTest, AStartThatFailsLeavesTheHallAsItWas) {
    RogueLikeGame& driver = RogueLikeGame::Instance();
    driver.RequestStartFight({.level = 1, .testHero = 9999}); // no such hero
    // Asked without running a frame: the refusal has to release the run within the call itself.
    EXPECT_FALSE(CurrentRun::Instance().IsBusy());
    const int32_t energy = Energy();
    // One less than the 5 that the level costs. The old amount is put back right after the call,
    // and neither of the two attempts reaches the server.
    TokenController::Instance().SetToken(config::Token::Energy, 4);
    driver.RequestStartFight({.level = 1});
    TokenController::Instance().SetToken(config::Token::Energy, energy);
    EXPECT_EQ(game.RequestCount("StartFight"), 0);

    // This attempt does reach the server, so the run is busy until the refusal has arrived and the
    // game has settled.
    game.RefuseNext("StartFight");
    driver.RequestStartFight({.level = 1, .onStarted = [] { ADD_FAILURE() << "started"; }});
    game.Settle();
    EXPECT_FALSE(CurrentRun::Instance().IsBusy());

    config::UseSampleWith({{"Mode", R"({"ID": 901, "FirstFloor": 101, "LastFloor": 102},
                                       {"ID": 902, "FirstFloor": 9998, "LastFloor": 9999})"}});
    for (const int32_t mode : {901, 902}) { // floors without rooms, floors without records
        driver.RequestStartFight({.level = 1, .mode = mode});
        EXPECT_FALSE(CurrentRun::Instance().IsBusy());
    }
}

// Before the server's answer, with it, and when the battle is launched.
TEST_F(RunsTest, AStartThatThrowsDoesNotBlockTheNextOne) {
    const Action fail = [] { throw std::out_of_range("a table"); };
    RogueLikeGame::Instance().RequestStartFight({.level = 1, .onStarted = fail});
    game.Settle();
    EXPECT_EQ(CurrentRun::Instance().Phase(), RunPhase::None);
    EXPECT_TRUE(game.IsInHall());

    // The factory is static and outlives the test, so the old one is kept and put back below.
    // Otherwise every later run in this process would fail at its launch.
    const auto makeShows = std::exchange(RogueLikeGame::MakeShows, [=]() -> Ref<battle::IGameShows> {
        fail();
        return nullptr;
    });
    AdventureController::Instance().RequestStartFight(1);
    // The phase is awaited first because the game is still in the hall right after the request,
    // and a wait for the hall alone would end at once.
    ASSERT_TRUE(game.RunUntil([] { return CurrentRun::Instance().Phase() == RunPhase::Leaving; }));
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInHall(); }));
    RogueLikeGame::MakeShows = makeShows;
    // Takes away the exceptions that were provoked on purpose before the ordinary run starts.
    game.TakeExceptions();

    Start(1);
    PlayToFight();
    EXPECT_EQ(CurrentRun::Instance().Phase(), RunPhase::Playing);
}

TEST_F(RunsTest, ARefusedQuestSyncDoesNotKeepTheRunFromStarting) {
    game.RefuseNext("SyncQuest");
    Start(1);
    PlayToFight();
}

TEST_F(RunsTest, ARefusedSaveIsRetriedUntilTheGateOpens) {
    Start(1);
    PlayToFight();
    // This refusal stays in force until it is replaced by Success, unlike RefuseNext(), which
    // spoils one request.
    game.Command("refuse RaiseFightEvent ServerError");
    for (int refusals = 0; refusals < 3; refusals++) {
        runs.Play([&] { return IsAsking(); });
        ASSERT_TRUE(IsAsking()) << runs.Describe();
        EXPECT_EQ(Floor(), 0);
        // Lifted while the third dialog is open and before it is answered. The first two answers
        // therefore meet another refusal and bring the dialog back, and the third retry goes
        // through.
        if (refusals == 2) game.Command("refuse RaiseFightEvent Success");
        Answer(true);
    }
    // Reaching the next floor shows that the gate has opened, which it hadn't done during the
    // refusals, when the floor stayed 0.
    PlayToFight(1);
}

// The request that is refused once at the end of the run, and the answer to the dialog.
struct RefusedEnd {
    std::string request;
    // True answers Yes and sends the request again. False leaves the run, which is then resumed at
    // the next login.
    bool retries;
};
class RefusedEndTest : public RunTest, public testing::WithParamInterface<RefusedEnd> {
    // A member and not a local, so it also covers the run that is resumed after the second login.
    const UnhurtPlayers unhurt_;
};

// Both answers must lead to the same end: 5 energy paid once, the quest rewarded and no
// differences in the holdings. They part after the dialog, where a retry finishes the run at once
// and leaving it takes another login.
TEST_P(RefusedEndTest, ThePlayerRetriesOrLeavesAndLosesNothing) {
    const auto [request, retries] = GetParam();
    const int32_t energy = Energy();
    Start(1);
    scope.Add(EventDispatcher::Listen(EventDef::QuitingBattle, [&, request = request](QuitReason) {
        // Refuses at the end of the first attempt only. A resumed run has a higher ResumeCount and
        // can finish; without this check it would be refused again.
        if (CurrentRun::Instance().ResumeCount == 0 && RogueLikeGame::IsStartedWithOption(BootGameOption::Single))
            game.RefuseNext(request);
    }));
    runs.Play([&] { return IsAsking(); });
    ASSERT_TRUE(IsAsking()) << runs.Describe();
    Answer(retries);
    PlayToEnd();
    if (!retries) {
        game.Run(3);
        EXPECT_TRUE(game.IsInHall()); // not resumed into the same refusal
        // The energy is back to the full amount while the run is left open, and it is charged when
        // the resumed run ends.
        EXPECT_EQ(Energy(), energy);
        game.LogInAgain();
        ASSERT_TRUE(game.RunUntil(IsInBattleStage));
        PlayToEnd();
    }
    EXPECT_EQ(Energy(), energy - 5);
    EXPECT_EQ(QuestController::Instance().GetQuestData(2013)->State(), config::QuestState::Rewarded);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}
INSTANTIATE_TEST_SUITE_P(Runs, RefusedEndTest,
                         testing::Values(RefusedEnd{"RaiseFightEvent", true}, RefusedEnd{"RaiseFightEvent", false},
                                         RefusedEnd{"StopFight", true}, RefusedEnd{"StopFight", false}));

TEST_F(RunsTest, GoingToTheBackgroundPausesARunAndALongAbsenceEndsIt) {
    int pauses = 0;
    scope.Add(EventDispatcher::Listen(EventDef::PauseGame, [&](bool) { pauses++; }));
    Application& application = game.Client().application;
    const auto leaveFor = [&](double seconds) {
        application.SetPaused(true);
        const int32_t frames = engine::GameTime::FrameCount();
        game.Run(0.3);
        EXPECT_EQ(engine::GameTime::FrameCount(), frames); // nobody sees the fight
        // The rest of the absence passes in one step, so leaveFor(1801) is 0.3 seconds of running
        // and one jump of 1800.7.
        application.Step(seconds - 0.3);
        application.SetPaused(false);
    };
    Start(1);
    PlayToFight();
    leaveFor(0.5);
    EXPECT_EQ(pauses, 1);
    leaveFor(2); // within a second of the last
    EXPECT_EQ(pauses, 1);
    // This absence and the next lie one second to either side of 1800: after the first the battle
    // is still there, after the second both battle and connection are gone.
    leaveFor(1799);
    EXPECT_EQ(pauses, 2);
    EXPECT_TRUE(IsInBattleStage());
    leaveFor(1801); // the server has forgotten the session
    EXPECT_FALSE(IsInBattleStage());
    EXPECT_FALSE(network::NetManager::IsStarted());
}

TEST_F(RunsTest, AFightWaitsWhileAnotherWindowHasTheFocus) {
    Application& application = game.Client().application;
    // Hides the fixture's member of the same name. It tells whether the game counts frames during
    // 0.3 seconds, which it doesn't while the fight is paused.
    const auto runs = [&] {
        const int32_t frames = engine::GameTime::FrameCount();
        game.Run(0.3);
        return engine::GameTime::FrameCount() > frames;
    };
    Start(1);
    PlayToFight();
    EXPECT_TRUE(runs());
    application.SetFocused(false);
    EXPECT_FALSE(runs());
    EXPECT_TRUE(game.IsOpen("PauseView"));
    application.SetFocused(true);
    // Getting the focus back isn't enough. The pause window stays until it is tapped, and a
    // count-down comes before the fight goes on.
    EXPECT_FALSE(runs()) << "the player continues it";
    game.Tap("continueBtn");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("PauseCountdownView"); }));
    application.SetFocused(false);
    game.Run(5);
    EXPECT_TRUE(game.IsOpen("PauseView")) << "instead of the count-down";
}

TEST_F(RunsTest, ARoomThatCannotBeLoadedLeadsToTheHall) {
    Start(1);
    // Changed after the start, so the first floor is played as usual and the loading fails on the
    // way to the second.
    battle::GameCoreFacade::Level.GetMode()->FloorList[1]->RoomList[0]->RoomID = 9999;
    PlayToEnd();
    game.Run(3);
    EXPECT_TRUE(game.IsInHall());
    EXPECT_FALSE(TransitionView::Exit());
    game.TakeExceptions();
}

TEST_F(RunsTest, AMissingSceneLeadsToTheHall) {
    Start(1);
    PlayToFight();
    // The current room has been loaded by now, so the exception comes with the next scene that the
    // battle asks for.
    runs.shows->loadScene = [](int32_t, const config::RoomDefine*) -> battle::MapData {
        throw std::out_of_range("scene");
    };
    PlayToEnd();
    game.TakeExceptions();
}

TEST_F(RunsTest, ABattleOutlivesAFewFailedFramesButNotMany) {
    Start(1);
    PlayToFight();
    // Delayed calls run in the frame itself, so nothing in between catches what they throw.
    const auto failFrames = [&](int32_t count) {
        // All calls are queued at once with no delay. The wait after them ends when the battle is
        // gone or after 6 seconds, so a battle that survives is still there to be checked.
        for (int32_t i = 0; i < count; i++)
            battle::GameSystemManager::Invoke(0, [] { throw std::out_of_range("a table"); });
        game.RunUntil([] { return !IsInBattleStage(); }, 6);
    };
    failFrames(3);
    ASSERT_TRUE(IsInBattleStage());
    failFrames(100);
    EXPECT_FALSE(IsInBattleStage()) << runs.Describe();
    // The fixture's listener for QuitingBattle sets this, so None means that the battle ended
    // without announcing a reason of its own.
    EXPECT_EQ(reason, QuitReason::None); // it is left for later
    game.TakeExceptions();
}

TEST_F(RunsTest, WithoutASessionTheRunIsLeftForLater) {
    Start(1);
    PlayToFight();
    network::NetManager::Stop();
    InputDispacher::Quit();
    EXPECT_TRUE(game.RunUntil([] { return !IsInBattleStage(); }, 60)) << runs.Describe();
    // The result can't be settled without a connection, so the break point stays and the run can
    // be resumed, unlike after a settled run, which leaves none.
    EXPECT_EQ(BreakPoints().Model().Bps.size(), 1u);
}

// An update may have taken the level of an interrupted run out of the tables.
TEST_F(RunsTest, AnUnknownLevelsResultsAreShown) {
    Start(1);
    PlayToFight(1);
    // Overwritten in the running battle, so the results are built and shown for an id that the
    // tables don't know.
    battle::RGDataManager::Instance().RGData->LevelConstData.LevelID = 999999;
    InputDispacher::Quit();
    PlayToEnd();
    game.ReturnToHall();
}

} // namespace
} // namespace client
