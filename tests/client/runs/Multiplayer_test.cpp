// Multi-player runs in lock-step. Each client is a process of its own, and the battle server runs in real time.
#include "base/Files.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/StateHash.h"
#include "client/features/adventure/map/views/MultiFightViews.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/run/CurrentRun.h"
#include "client/run/FightSettlement.h"
#include "client/run/MultiFightController.h"
#include "client/run/RunEvents.h"
#include "client/runs/RunTest.h"
#include "client/support/Client.h"
#include "client/support/SecondPlayer.h"
#include "client/ui/battle/pause/PauseView.h"
#include "client/ui/battle/results/BattleResultView.h"
#include "network/PushMessageHandlers.h"
#include "network/SandboxServer.h"
#include "platform/files/Folders.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <future>
#include <thread>

namespace client {
namespace {

// Plays the run to its end, and returns the action log up to the last room that was cleared.
std::string PlayInLockStep(
    Client& client, const std::function<void()>& eachFrame = [] {}) {
    HeadlessRuns runs([&] {
        client.application.Step(1.0 / 30);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        eachFrame();
    });
    std::string log;
    OwnerScope scope;
    scope.Add(
        EventDispatcher::Listen(EventDef::RoomLoaded, [](auto...) { battle::GameCoreProcessRecorder::EnableLog(); }));
    scope.Add(EventDispatcher::Listen(EventDef::RoomCleaned, [&](auto, bool isPassed, auto...) {
        log = battle::GameCoreProcessRecorder::BuildLog();
        log = log.substr(0, log.find("KeyData")) + (isPassed ? "passed" : ""); // that line is about the local player
    }));
    EXPECT_TRUE(client.RunUntil(IsInBattleStage));
    runs.Play();
    EXPECT_FALSE(IsInBattleStage()) << runs.Describe();
    return log;
}

// The second and the third client. The test below starts them.
TEST(Multiplayer, DISABLED_Joins) {
    TestGame game(TestAccount::Beginner, {.serverUrl = getenv("TEST_SERVER")});
    const Task<bool> joining = MultiFightController::Instance().RequestJoinMultiFight(std::stoull(getenv("TEST_ROOM")));
    WriteFile(getenv("TEST_OUTPUT"), PlayInLockStep(game.Client()));
}

TEST(Multiplayer, ThreeClientsFinishARunAlikeThoughOneLosesItsConnection) {
    TestGame game(TestAccount::Advanced); // three beginners lose now and then
    game.Command("pace 4");
    game.Command("room 3");
    MultiFightController& rooms = MultiFightController::Instance();
    const Task<uint64_t> creating = rooms.RequestCreateMultiFight(1, protocol::FightType::PVE);
    ASSERT_TRUE(game.RunUntil([&] { return rooms.RoomID != 0; }));

    const auto outputOf = [](const std::string& user) { return Folders::Persistent().Root() / (user + ".txt"); };
    std::vector<std::future<int>> others;
    for (const std::string user : {"bob", "cid"}) {
        others.push_back(StartSecondPlayer("Multiplayer.DISABLED_Joins",
                                           Format("TEST_SERVER='{0}' TEST_ROOM={1} TEST_OUTPUT='{2}'",
                                                  game.Server().Url(), rooms.RoomID, outputOf(user).string())));
    }
    bool isCut = false;
    const std::string mine = PlayInLockStep(game.Client(), [&] {
        if (engine::GameTime::FrameCount() < 100 || std::exchange(isCut, true)) return;
        TryToCheat();
        game.Server().Command(Format("cut {0}", game.PlayerID()));
        std::this_thread::sleep_for(std::chrono::milliseconds(400)); // the others play on
    });
    for (std::future<int>& other : others) EXPECT_EQ(other.get(), 0);
    EXPECT_TRUE(isCut);
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("ScoreBalanceView"); }));
    const std::string floors = game.Text("ScoreBalanceView/txtFloorNum"); // such as 4/4
    const std::string count = floors.substr(floors.find('/') + 1);
    EXPECT_TRUE(floors.ends_with(count + "/" + count)) << floors;
    EXPECT_GT(mine.size(), 10'000u);
    EXPECT_TRUE(mine.ends_with("passed"));
    for (const std::string user : {"bob", "cid"}) {
        const std::string theirs = ReadFile(outputOf(user)).value_or("");
        const auto alike = static_cast<size_t>(std::ranges::mismatch(mine, theirs).in1 - mine.begin());
        const size_t from = alike - std::min<size_t>(alike, 300);
        EXPECT_EQ(mine.substr(from, 600), theirs.substr(from, 600)) << user << " differs after byte " << alike;
    }
}

using FramePushTest = RunTest;

TEST_F(FramePushTest, FramesWaitUntilTheRoomIsLoaded) {
    game.Command("pace 100000");
    game.Command("room 1");
    MultiFightController& rooms = MultiFightController::Instance();
    scope.Add(EventDispatcher::Listen(EventDef::BootGame, [&] {
        for (int64_t frame = 1; frame <= 5; frame++) rooms.OnSyncBattleFrame({.Frame = frame});
        EXPECT_EQ(RogueLikeGame::Instance().GetFrame().first, 0u);
    }));
    const Task<uint64_t> creating = rooms.RequestCreateMultiFight(1, protocol::FightType::PVE);
    ASSERT_TRUE(game.Client().RunUntil([] { return RogueLikeGame::Instance().GetFrame().first == 5; }));
    EXPECT_FALSE(game.IsOpen("LoadingView")); // the others have begun
}

TEST_F(FramePushTest, NoFrameNumberKeepsTheClientBusyForLong) {
    game.Command("pace 100000");
    game.Command("room 1");
    MultiFightController& rooms = MultiFightController::Instance();
    const Task<uint64_t> creating = rooms.RequestCreateMultiFight(1, protocol::FightType::PVE);
    ASSERT_TRUE(game.Client().RunUntil([] { return IsInBattleStage() && Floor() == 0; }));
    const auto framesRunFor = [&](int64_t frame) {
        const uint64_t before = RogueLikeGame::Instance().GetFrame().first;
        rooms.OnSyncBattleFrame({.Frame = frame});
        return RogueLikeGame::Instance().GetFrame().first - before;
    };
    for (const int64_t absurd : {int64_t{-1}, INT64_MIN, INT64_MAX, int64_t{1'000'000}})
        EXPECT_EQ(framesRunFor(absurd), 0u);
    rooms.OnSyncBattleFrame({.Frame = 1});
    game.Run(0.1); // the first frames of a connection wait for the next rendered frame
    EXPECT_EQ(framesRunFor(static_cast<int64_t>(RogueLikeGame::Instance().GetFrame().first) + 3), 3u);
    EXPECT_EQ(framesRunFor(50'000), 30u);
    RogueLikeGame::Instance().FinishEnterDoor();
    EXPECT_LT(RogueLikeGame::Instance().GetFrame().first, 100u);
}

// What the server hasn't returned yet is sent again in the next room, which has other keepers.
TEST_F(FramePushTest, PurchasesEndWithTheirRoom) {
    game.Command("pace 100000");
    game.Command("room 1");
    MultiFightController& rooms = MultiFightController::Instance();
    const Task<uint64_t> creating = rooms.RequestCreateMultiFight(1, protocol::FightType::PVE);
    ASSERT_TRUE(game.Client().RunUntil([] { return IsInBattleStage() && Floor() == 0; }));
    RogueLikeGame& run = RogueLikeGame::Instance();
    rooms.OnSyncBattleFrame({.Frame = 1});
    game.Run(0.1);
    InputDispacher::Purchase(0, battle::PurchaseAction::Select, 0);
    InputDispacher::SwitchHero(2);
    game.Run(0.5); // sends them
    EXPECT_TRUE(run.IsInputPending(battle::GameInputType::Purchase));

    run.HandleEnterDoor(nullptr, true, false, {1, 1, 0, 0});
    run.FinishEnterDoor();
    ASSERT_TRUE(game.Client().RunUntil([] { return Floor() == 1; }));
    EXPECT_FALSE(run.IsInputPending(battle::GameInputType::Purchase));
    game.Run(2); // in which it is sent again
    EXPECT_TRUE(run.IsInputPending(battle::GameInputType::SwitchHero));
}

TEST_F(FramePushTest, ARoomThatWaitsForOthersSaysSo) {
    game.Command("pace 100000");
    game.Command("room 1");
    MultiFightController& rooms = MultiFightController::Instance();
    const Task<uint64_t> creating = rooms.RequestCreateMultiFight(1, protocol::FightType::PVE);
    ASSERT_TRUE(game.Client().RunUntil([] { return IsInBattleStage() && Floor() == 0; }));
    rooms.OnSyncBattleFrame({.Frame = 1});
    game.Run(0.1);
    game.Server().Command(Format("cut {0} 600000 battle", game.PlayerID())); // so nobody is ever ready
    RogueLikeGame::Instance().HandleEnterDoor(nullptr, true, false, {1, 1, 0, 0});
    RogueLikeGame::Instance().FinishEnterDoor();
    EXPECT_TRUE(game.Client().RunUntil([this] { return game.Shows("正在等其他玩家"); }));
}

TEST_F(FramePushTest, APartysRunIsNeitherTheSelectedLevelNorTheLastRun) {
    game.Command("pace 100000");
    game.Command("room 1");
    const Ref<LevelData> selected = AdventureController::Instance().ChallengeLevelData();
    selected->CurrentModeID = 99;
    CurrentRun::Instance().PlayMode = config::PlayMode::Catch;
    const Task<uint64_t> creating =
        MultiFightController::Instance().RequestCreateMultiFight(1, protocol::FightType::PVE);
    ASSERT_TRUE(game.Client().RunUntil([] { return IsInBattleStage() && Floor() == 0; }));
    EXPECT_EQ(selected->CurrentModeID, 99);
    EXPECT_EQ(CurrentRun::Instance().PlayMode, config::PlayMode::Adventure);
}

TEST_F(FramePushTest, AJoinedRoomIsForgottenAtALogout) {
    MultiFightController& rooms = MultiFightController::Instance();
    game.RefuseNext("JoinMultiBattle", "Success"); // a room that waits for more players
    const Task<bool> joining = rooms.RequestJoinMultiFight(1234);
    ASSERT_TRUE(game.RunUntil([&] { return rooms.LikelyRoom() == 1234; }));
    game.LogInAgain();
    EXPECT_EQ(rooms.LikelyRoom(), 0u);
}

// One player in a room of its own, whose frames are as fast as the test.
struct SharedRunTest : RunTest {
    SharedRunTest() {
        game.Command("pace 4");
        game.Command("room 1");
        creating = rooms.RequestCreateMultiFight(1, protocol::FightType::PVE);
        EXPECT_TRUE(game.Client().RunUntil([] { return IsInBattleStage() && IsFighting() && FrameCount() > 30; }));
    }
    // The battle server runs in real time, so the client mustn't hurry on to the end of its patience.
    void Frame() override {
        RunTest::Frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    static uint64_t FrameCount() { return RogueLikeGame::Instance().GetFrame().first; }
    bool Reaches(const std::function<bool()>& condition) { return game.Client().RunUntil(condition); }

    MultiFightController& rooms = MultiFightController::Instance();
    Task<uint64_t> creating;
    const UnhurtPlayers unhurt; // on a busy machine the computer player dodges too late
};

TEST_F(SharedRunTest, APlayerReturnsWithTheRoomsNumberAndCatchesUp) {
    runs.Play([] { return Floor() >= 1 && IsFighting(); }); // not every room has a fight
    const uint64_t before = FrameCount();
    PauseView::Show();
    EXPECT_THAT(game.Text("PauseView/TxtRoom"), testing::HasSubstr(std::to_string(rooms.RoomID)));
    RogueLikeGame::Instance().LeaveUnsettled();
    ASSERT_TRUE(Reaches([this] { return game.IsOpen("HallView"); }));
    MultiFightWaitingView::Show(MultiFightViewType::PVE, MultiFightWaitingViewType::Join, 0);
    game.Type("input_roomid", Format("房间 {0} ", rooms.RoomID)); // pasted from a chat
    game.Tap("MultiFightWaitingView/btnJoin");
    ASSERT_TRUE(Reaches([=] { return IsInBattleStage() && FrameCount() >= before && Floor() >= 1; }));
    EXPECT_TRUE(Reaches([=] { return FrameCount() > before + 100; }));

    // After a restart the hall knows the number, until the run is over. A refusal isn't its end.
    const std::string number = std::to_string(rooms.RoomID);
    RogueLikeGame::Instance().LeaveUnsettled();
    ASSERT_TRUE(Reaches([this] { return game.IsOpen("HallView"); }));
    game.LogInAgain();
    game.RefuseNext("JoinMultiBattle");
    game.Tap("MessageBoxView/btnYes");
    game.LogInAgain();
    EXPECT_THAT(game.Text("MessageBoxView/txtContent"), testing::HasSubstr(number));
    game.Tap("MessageBoxView/btnYes");
    ASSERT_TRUE(Reaches([=] { return IsInBattleStage() && FrameCount() >= before; }));
    EXPECT_FALSE(game.IsOpen("MultiFightWaitingView"));
    EXPECT_EQ(std::to_string(MultiFightController::OpenRoom()), number);
    InputDispacher::Quit();
    ASSERT_TRUE(Reaches([] { return !IsInBattleStage(); }));
    EXPECT_EQ(MultiFightController::OpenRoom(), 0u);
}

TEST_F(SharedRunTest, TheNextRoomHasTheSameNumberUnlessSomebodyMayReturnToTheLastOne) {
    const uint64_t number = rooms.RoomID;
    const auto playAgain = [this] {
        ASSERT_TRUE(game.BackOutUntil([this] { return game.IsInHall(); }));
        creating = rooms.RequestCreateMultiFight(1, protocol::FightType::PVE);
        ASSERT_TRUE(Reaches([] { return IsInBattleStage() && IsFighting() && FrameCount() > 30; }));
    };
    InputDispacher::Quit();
    ASSERT_TRUE(Reaches([] { return !IsInBattleStage(); }));
    playAgain();
    EXPECT_EQ(rooms.RoomID, number);
    RogueLikeGame::Instance().LeaveUnsettled();
    ASSERT_TRUE(Reaches([] { return !IsInBattleStage(); }));
    playAgain();
    EXPECT_NE(rooms.RoomID, number);
}

TEST_F(SharedRunTest, ARunThatNobodyPlaysEndsWithItsResults) {
    rooms.OfferToLeaveAlone();
    battle::GameRisingEvent::RiseRoomTimeout();
    ASSERT_TRUE(Reaches([this] { return game.IsOpen("ScoreBalanceView"); }));
    EXPECT_EQ(MessageBoxView::WaitingCount(), 0) << "the question about the run has ended with it";
}

// Servers get states that they don't know from newer or hostile clients.
TEST_F(SharedRunTest, AnUnknownStateDoesNotStopTheRun) {
    for (const int state : {0, 1, 3, 7})
        rooms.RequestMultiBattleStateChange(static_cast<protocol::MultiFightState>(state));
    const uint64_t before = FrameCount();
    EXPECT_TRUE(Reaches([=] { return FrameCount() > before + 100; }));
}

TEST_F(SharedRunTest, GivingUpWorksDuringAnOutage) {
    for (const int milliseconds : {300, 60'000}) {
        SCOPED_TRACE(milliseconds);
        game.Server().Command(Format("cut {0} {1}", game.PlayerID(), milliseconds));
        InputDispacher::Quit();
        ASSERT_TRUE(Reaches([] { return !IsInBattleStage(); }));
        if (milliseconds == 60'000) break;
        ASSERT_TRUE(game.BackOutUntil([this] { return game.IsInHall(); }));
        creating = rooms.RequestCreateMultiFight(1, protocol::FightType::PVE);
        ASSERT_TRUE(Reaches([] { return IsInBattleStage() && IsFighting() && FrameCount() > 30; }));
    }
}

TEST_F(SharedRunTest, TheBattleServersOutageIsShownAndCanBeLeft) {
    const auto cut = [this](int milliseconds) {
        game.Server().Command(Format("cut {0} {1} battle", game.PlayerID(), milliseconds));
    };
    const auto isTold = [this] { return game.IsOpen("ConnectTipsView"); };
    const auto isMovePending = [] {
        return RogueLikeGame::Instance().IsInputPending(battle::GameInputType::PlayerMove);
    };
    for (int round = 0; round < 2; round++) {
        const uint64_t before = FrameCount();
        cut(500);
        ASSERT_TRUE(Reaches(isTold));
        InputDispacher::PlayerMove({1, 0}); // is lost, and sent again afterwards
        EXPECT_FALSE(game.Find("ConnectTipsView/btnLeave"));
        ASSERT_TRUE(Reaches([&] { return !isTold() && FrameCount() > before + 30; }));
        EXPECT_TRUE(Reaches([&] { return !isMovePending(); }));
    }
    cut(600'000);
    ASSERT_TRUE(Reaches([this] { return game.Find("ConnectTipsView/btnLeave") != nullptr; }));
    EXPECT_TRUE(game.Shows(Format("房间 {0}", rooms.RoomID)));
    const uint64_t before = FrameCount();
    game.Tap("ConnectTipsView/btnLeave");
    ASSERT_TRUE(Reaches([this] { return game.IsInHall(); }));
    EXPECT_FALSE(isTold());
    cut(0);
    const Task<bool> joining = rooms.RequestJoinMultiFight(rooms.RoomID);
    EXPECT_TRUE(Reaches([=] { return IsInBattleStage() && FrameCount() > before; }));
}

// Otherwise a lost purchase would buy what the next tap has put on offer.
TEST_F(SharedRunTest, DecisionsThatWereLostComeBeforeLaterOnes) {
    const auto slots = std::make_shared<std::vector<int32_t>>(); // of the purchases that reach the battle
    network::PushMessageHandlers::Register<protocol::MessageID::SyncBattleFrame>(
        base::Delegate<void(const protocol::SyncBattleFrameS2C&)>([slots](const protocol::SyncBattleFrameS2C& frame) {
            for (const protocol::BattleInput& input : frame.Inputs)
                if (battle::GameInputType{input.Type} == battle::GameInputType::Purchase)
                    slots->push_back(input.Integer1);
        }));
    const auto isTold = [this] { return game.IsOpen("ConnectTipsView"); };
    game.Server().Command(Format("cut {0} 500 battle", game.PlayerID()));
    ASSERT_TRUE(Reaches(isTold));
    InputDispacher::Purchase(0, battle::PurchaseAction::Select, 1);
    ASSERT_TRUE(Reaches([&] { return !isTold(); }));
    InputDispacher::Purchase(0, battle::PurchaseAction::Dice, 2);
    ASSERT_TRUE(Reaches([&] { return slots->size() == 2; }));
    EXPECT_EQ(*slots, (std::vector<int32_t>{1, 2}));
}

TEST_F(SharedRunTest, ARoomThatIsGoneIsLeftWithAMessage) {
    FightSettlement::Instance().LastPlayedMode = config::PlayMode::Racing; // an earlier run's
    game.Server().Kill();
    game.Server().Start(); // has no rooms
    ASSERT_TRUE(Reaches([this] { return IsAsking(); }));
    EXPECT_TRUE(game.Shows("冒险已经结束"));
    game.Tap("MessageBoxView/btnOnlyYes");
    EXPECT_TRUE(Reaches([this] { return game.IsInHall(); }));
    EXPECT_FALSE(game.IsOpen("RacingMainView"));
}

TEST_F(SharedRunTest, ABattleThatDiffersFromMostOrFromAnEarlierPlayersIsLeft) {
    constexpr int Earlier = -1, Later = 1;
    const auto announce = [this](std::initializer_list<std::pair<int, bool>> players) {
        ASSERT_TRUE(Reaches([] { return FrameCount() % 15 == 0; }));
        protocol::SyncBattleFrameS2C push{.Frame = static_cast<int64_t>(FrameCount()) + 1};
        for (const auto& [player, isSame] : players)
            push.Inputs.push_back({.PlayerIndex = player,
                                   .Integer0 = static_cast<int32_t>(FrameCount()),
                                   .Integer1 = battle::HashOfState() + !isSame,
                                   .Type = 1000});
        rooms.OnSyncBattleFrame(push);
    };
    announce({{Earlier, false}, {Later, true}});
    announce({{Later, false}});
    const uint64_t before = FrameCount();
    ASSERT_TRUE(Reaches([=] { return FrameCount() > before + 150; }));
    EXPECT_FALSE(IsAsking());
    announce({{Earlier, false}});
    ASSERT_TRUE(Reaches([this] { return IsAsking(); }));
    EXPECT_TRUE(game.Shows(std::to_string(rooms.RoomID)));
}

// One member could stop all others in every frame.
TEST_F(SharedRunTest, ARunGoesOnThoughAPlayerReportsDoorsAgainAndAgain) {
    constexpr uint64_t Frames = 300, ShortestRoom = 45;
    const auto pauses = std::make_shared<uint64_t>(0);
    network::PushMessageHandlers::Register<protocol::MessageID::SyncMultiBattleState>(
        base::Delegate<void(const protocol::SyncMultiBattleStateS2C&)>([pauses](const auto&) { ++*pauses; }));
    for (const uint64_t end = FrameCount() + Frames; FrameCount() < end; Frame())
        rooms.RequestMultiBattleStateChange(protocol::MultiFightState::Pause);
    EXPECT_GT(*pauses, 0u);
    EXPECT_LE(*pauses, Frames / ShortestRoom + 1);
}

// The player who is quicker ends the run for both.
TEST_F(SharedRunTest, EachPlayerLooksAtTheResultInPeace) {
    BattleResultView::Show();
    game.Command("push $player SyncMultiBattleState {\"state\": 4}");
    for (int i = 0; i < 100; i++) Frame();
    EXPECT_TRUE(game.IsOpen("BattleResultView"));
    game.Tap(*UIManager::Instance().GetUI<FGUIBase>(NamedView("BattleResultView"))->ContentPanel());
    EXPECT_TRUE(Reaches([this] { return game.IsOpen("ScoreBalanceView"); }));
}

struct WaitingRoomTest : RunTest {
    WaitingRoomTest() : RunTest(TestAccount::Advanced) { game.Command("room 2"); }
};

TEST_F(WaitingRoomTest, EveryRefusalIsTold) {
    MultiFightView::Show(MultiFightViewType::PVE);
    game.RefuseNext("StartMultiBattle");
    game.Tap("MultiFightView/btnCreate");
    EXPECT_TRUE(game.Shows("没能创建房间"));
    EXPECT_FALSE(game.IsOpen("MultiFightWaitingView"));
    game.Tap("MultiFightView/btnJoin");
    for (const std::string number : {"", "77"}) {
        game.Type("input_roomid", number);
        game.Tap("MultiFightWaitingView/btnJoin");
        EXPECT_TRUE(game.Shows("没有这个房间"));
    }
    EXPECT_TRUE(game.IsOpen("MultiFightWaitingView"));
}

TEST_F(WaitingRoomTest, ACancelledRunDoesNotBeginOnceItsServerIsBack) {
    const auto cut = [this](int milliseconds) {
        game.Server().Command(Format("cut {0} {1} battle", game.PlayerID(), milliseconds));
    };
    game.Command("room 1");
    cut(600'000);
    MultiFightView::Show(MultiFightViewType::PVE);
    game.Tap("MultiFightView/btnCreate");
    game.Run(5);
    game.Tap("MultiFightWaitingView/btnCancel");
    EXPECT_FALSE(game.IsOpen("MultiFightWaitingView"));
    cut(0);
    for (int i = 0; i < 100; i++) {
        game.Run(0.1);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    EXPECT_TRUE(game.IsInHall());
}

TEST_F(WaitingRoomTest, ClosesWhenTheHostLeaves) {
    MultiFightWaitingView::Show(MultiFightViewType::PVE, MultiFightWaitingViewType::Create, 77);
    game.Command("push $player SyncMultiBattleState {\"state\": 4}");
    EXPECT_FALSE(game.IsOpen("MultiFightWaitingView"));
    EXPECT_TRUE(game.Shows("房主离开了"));
}

TEST_F(WaitingRoomTest, TheHostHearsThatTheRoomHasClosedDuringAnOutage) {
    MultiFightView::Show(MultiFightViewType::PVE);
    game.Tap("MultiFightView/btnCreate");
    game.Command("push $player SyncMultiBattleState {\"state\": 4}");
    EXPECT_FALSE(game.IsOpen("MultiFightWaitingView"));
    EXPECT_TRUE(game.Shows("你离线太久"));
}

} // namespace
} // namespace client
