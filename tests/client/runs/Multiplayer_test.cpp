// Multi-player runs in lock-step. Each client is a process of its own, and the battle server runs in real time.
#include "base/Files.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "client/run/MultiFightController.h"
#include "client/runs/RunTest.h"
#include "client/support/Client.h"
#include "network/SandboxServer.h"
#include "platform/files/Folders.h"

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
    TestGame game;
    game.Command("pace 4");
    game.Command("room 3");
    MultiFightController& rooms = MultiFightController::Instance();
    const Task<uint64_t> creating = rooms.RequestCreateMultiFight(1, protocol::FightType::PVE);
    ASSERT_TRUE(game.RunUntil([&] { return rooms.RoomID != 0; }));

    const auto outputOf = [](const std::string& user) { return Folders::Persistent().Root() / (user + ".txt"); };
    std::vector<std::future<int>> others;
    for (const std::string user : {"bob", "cid"}) {
        const std::string command = Format(
            "TEST_SERVER='{0}' TEST_ROOM={1} TEST_OUTPUT='{2}' '{3}' "
            "--gtest_also_run_disabled_tests --gtest_filter=Multiplayer.DISABLED_Joins > /dev/null",
            game.Server().Url(), rooms.RoomID, outputOf(user).string(),
            std::filesystem::read_symlink("/proc/self/exe").string());
        others.push_back(std::async(std::launch::async, [command] { return system(command.c_str()); }));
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
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen(UIID::ScoreBalanceView); }));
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
    EXPECT_FALSE(game.IsOpen(UIID::LoadingView)); // the others have begun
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

TEST_F(FramePushTest, APartysRunIsNeitherTheSelectedLevelNorTheLastRun) {
    game.Command("pace 100000");
    game.Command("room 1");
    const Ref<LevelData> selected = AdventureController::Instance().ChallengeLevelData();
    selected->CurrentModeID = 99;
    BreakPoints().Model().PlayMode = config::PlayMode::Catch;
    const Task<uint64_t> creating =
        MultiFightController::Instance().RequestCreateMultiFight(1, protocol::FightType::PVE);
    ASSERT_TRUE(game.Client().RunUntil([] { return IsInBattleStage() && Floor() == 0; }));
    EXPECT_EQ(selected->CurrentModeID, 99);
    EXPECT_EQ(BreakPoints().Model().PlayMode, config::PlayMode::Adventure);
}

} // namespace
} // namespace client
