// A run of two players. This client shows it; the partner is a process of its own and plays it headless.
#include "base/EngineLog.h"
#include "base/Files.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/presentation/dolls/CharacterDoll.h"
#include "client/run/MultiFightController.h"
#include "client/support/Client.h"
#include "client/support/GameTest.h"
#include "client/support/HeadlessRuns.h"
#include "client/support/SecondPlayer.h"
#include "engine/shell/Settings.h"
#include "framework/event/EventDispatcher.h"
#include "network/SandboxServer.h"
#include "platform/files/Folders.h"

#include <cstdlib>
#include <future>
#include <thread>

namespace client {
namespace {

// Returns the action log of the last room, or nothing if the run wasn't won.
std::string PlaySharedRun(TestGame& game, const std::function<void()>& eachFrame) {
    engine::Settings& settings = engine::Settings::Instance();
    settings.SkipStory = settings.PlayerNoHurt = true; // beginners may lose the run
    std::string log;
    OwnerScope scope;
    // Runs when the scope is destroyed, so the settings are restored on the early return as well.
    scope.Add(Subscription([&settings] { settings.SkipStory = settings.PlayerNoHurt = false; }));
    scope.Add(
        EventDispatcher::Listen(EventDef::RoomLoaded, [](auto...) { battle::GameCoreProcessRecorder::EnableLog(); }));
    scope.Add(EventDispatcher::Listen(EventDef::RoomCleaned, [&](auto, bool isPassed, auto...) {
        if (!isPassed) return;
        log = battle::GameCoreProcessRecorder::BuildLog();
        // If the text isn't found, find returns npos and the log stays whole.
        log = log.substr(0, log.find("KeyData")); // that line is about the local player
    }));
    if (!game.Client().RunUntil(IsInBattleStage)) return {};
    battle::ComputerPlayer player(
        [](battle::GameInputType type, const battle::InputArguments& arguments) {
            // The computer player's decisions enter through the same dispatcher as a person's
            // input, so they are shared with the other player.
            InputDispacher::HandleInput(type, arguments, false);
        },
        battle::RGDataManager::Instance().MyOwnPlayer()->PlayerIndex);
    // Gives up after 900 seconds of game time, which are 27000 steps. A filled log ends the loop
    // early.
    for (int i = 0; i < 30 * 900 && IsInBattleStage() && log.empty(); i++) {
        // The battle's systems don't exist in every step of the run, and both the player and the
        // callback need them.
        if (battle::GameSystemManager::Initialized()) {
            player.Act();
            eachFrame();
        }
        game.Client().application.Step(1.0 / 30);
        std::this_thread::sleep_for(std::chrono::milliseconds(2)); // the battle server runs in real time
    }
    return log;
}

// The test below starts it.
TEST(SharedRun, DISABLED_Partner) {
    // Server, room and output path come from the environment that the starting process sets;
    // without them this can't run.
    TestGame game(TestAccount::Beginner, {.serverUrl = getenv("TEST_SERVER")});
    const HeadlessRuns headless([] {});
    const Task<bool> joining = MultiFightController::Instance().RequestJoinMultiFight(std::stoull(getenv("TEST_ROOM")));
    // A lost or unfinished run writes an empty file, which then fails the comparison on the other
    // side.
    WriteFile(getenv("TEST_OUTPUT"), PlaySharedRun(game, [] {}));
}

TEST(SharedRun, IsShownWithBothHeroesAndComputesTheSameAsAHeadlessPartner) {
    TestGame game;
    const int listening = EngineLog::Listen([](const std::string& message, const std::string&, LogKind kind) {
        if (kind == LogKind::Error) ADD_FAILURE() << message;
    });
    // Ends the listening however the test is left, since an assertion returns early.
    const Subscription unlistening([listening] { EngineLog::Unlisten(listening); });
    // Clears any factory for other shows, so that this client really presents the run.
    RogueLikeGame::MakeShows = {};
    game.Command("pace 4");
    game.Command("room 2");
    MultiFightController& rooms = MultiFightController::Instance();
    const Task<uint64_t> creating = rooms.RequestCreateMultiFight(1, protocol::FightType::PVE);
    // The partner needs the room's number, so it can only be started once the server has assigned
    // one.
    ASSERT_TRUE(game.RunUntil([&] { return rooms.RoomID != 0; }));

    const std::filesystem::path output = Folders::Persistent().Root() / "partner.txt";
    std::future<int> partner =
        StartSecondPlayer("SharedRun.DISABLED_Partner", Format("TEST_SERVER='{0}' TEST_ROOM={1} TEST_OUTPUT='{2}'",
                                                               game.Server().Url(), rooms.RoomID, output.string()));
    bool hasShownBoth = false;
    const std::string mine = PlaySharedRun(game, [&] {
        const auto creatures = battle::GameSystemManager::Get<battle::CreatureSubSystem>();
        const auto isShown = [&](int32_t index) {
            return CharacterDoll::Of(creatures->GetPlayerCreature(index).Get()) != nullptr;
        };
        // Remembers that it was so at least once; both heroes needn't be visible in every frame.
        hasShownBoth |= isShown(0) && isShown(1);
    });
    // Waits for the partner to exit, so its file is complete when it is read below.
    EXPECT_EQ(partner.get(), 0);
    EXPECT_TRUE(hasShownBoth);
    // Guards the comparison: two empty logs would be equal too.
    EXPECT_GT(mine.size(), 1000u) << HeadlessRuns::Describe();
    // A plain comparison, so that a failure doesn't print both logs in full.
    EXPECT_TRUE(mine == ReadFile(output).value_or(""));
    EXPECT_EQ(game.TakeExceptions(), std::vector<std::string>());
}

} // namespace
} // namespace client
