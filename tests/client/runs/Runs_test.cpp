// Whole runs, as the client starts them with the server, plays, records, settles and resumes them.
#include "network/SandboxTest.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/ComputerPlayer.h"
#include "battle/Sample.h"
#include "client/app/BattleStage.h"
#include "client/app/Stages.h"
#include "client/features/adventure/AdventureController.h"
#include "client/features/adventure/BattleBreakPointController.h"
#include "client/run/InputDispacher.h"
#include "client/run/MultiFightController.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikePlaybackManager.h"
#include "client/run/RoguelikeRecordUploader.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/session/PlayerController.h"
#include "client/support/Client.h"
#include "client/ui/common/TransitionView.h"
#include "framework/event/EventDef.h"
#include "framework/event/EventDispatcher.h"
#include "platform/files/Folders.h"

#include <cstdlib>
#include <future>
#include <thread>

namespace client {
namespace {

using battle::GameStatus;

// What goes wrong is seen.
struct ErrorLogger final : ILogger {
    void Assert(bool, const std::string&) override {}
    void Log(const std::string&, LogArgs) override {}
    void LogT(const std::string&, const std::string&, LogArgs) override {}
    void LogWarning(const std::string&, LogArgs) override {}
    void LogError(const std::string& log, LogArgs args) override { EngineLog::Error(FormatArgs(log, args)); }
};

class RunsTest : public network::SandboxTest {
protected:
    RunsTest() {
        Main::Start();
        for (int i = 0; i < 20; i++) application.Step(0.05);
        Logger::InitLogger(std::make_shared<ErrorLogger>());
        network::ServerEntry::Initialize(server.Url());
        battle::UseBattleSample();
        RogueLikeGame::MakeShows = [this] {
            shows = Make<battle::HeadlessShows>();
            shows->loadScene = battle::SampleScene;
            shows->log->Start();
            return Ref<battle::IGameShows>(shows);
        };
        scope.Add(EventDispatcher::Listen(EventDef::QuitingBattle, Action1([this](QuitReason why) { reason = why; })));
    }
    ~RunsTest() override {
        RoguelikePlaybackManager::Clear();
        RogueLikeGame::Release();
        MultiFightController::Release();
        RogueLikeGame::MakeShows = {};
        Logger::UnInitLogger();
        UIManager::Release();
        application.Step();
        Client::Forget();
    }

    static bool IsInBattle() { return StageManager::Instance().IsCurrentStage<BattleStage>(); }

    void Enter(const std::string& user = "ann") {
        Connect(LogIn(user));
        PlayerController::Instance().PlayerID = player;
    }
    void Start(int32_t level) {
        AdventureController::Instance().RequestStartFight(level);
        network::Until(IsInBattle);
    }
    static GameStatus EnvironmentStatus() { return battle::GameEnvironment::Status(); }
    // A thirtieth of a second, with what players do about what they see.
    void Step() {
        application.Step(1.0 / 30);
        std::this_thread::sleep_for(std::chrono::microseconds(200)); // the server needs real time
        if (const Action retry = std::exchange(listener.retry, {})) retry();
        if (!IsInBattle()) return;
        for (const battle::Call& call : std::vector(shows->log->Calls())) Answer(call);
        shows->log->Clear();
    }
    static void Answer(const battle::Call& call) {
        if (call.operation == "ShowDialogSentence") InputDispacher::NextSentenceDialog();
        if (call.operation == "ShowNarrationUI") InputDispacher::NarrationEnd();
        if (call.operation == "ShowChoice") InputDispacher::StoryChoice(0);
        if (call.operation == "OpenRiftInteractionUI") InputDispacher::ConfirmRiftInteraction(call.Get<int32_t>(0));
    }
    // Until the player is out of the battle, or it holds.
    void Play(
        const std::function<bool()>& until = [] { return false; }, int32_t playerIndex = 0) {
        battle::ComputerPlayer player(
            [](battle::GameInputType type, const battle::InputArguments& arguments) {
                InputDispacher::HandleInput(type, arguments, false);
            },
            playerIndex);
        for (int i = 0; i < 30 * 900 && IsInBattle() && !until(); i++) {
            if (battle::GameSystemManager::Initialized()) player.Act();
            Step();
        }
    }
    // Where the run is, for failing tests.
    static std::string Describe() {
        if (!battle::GameSystemManager::Initialized()) return "no battle";
        const auto room = battle::GameCoreFacade::Level.GetCurrentRoomInfo();
        return Format("frame {0}, status {1}, at {2}", engine::GameTime::FrameCount(),
                      battle::GameEnvironment::Status(), room ? room->Location() : battle::RoomTopologyLocation());
    }
    static std::string Log(const std::string& name) {
        return Folders::Persistent().Read("fight_log/" + name + ".txt").value_or("none");
    }

    template <class F>
    static Delegate<void(QuitReason)> Action1(F call) {
        return call;
    }

    Ref<battle::HeadlessShows> shows;
    QuitReason reason = QuitReason::None;
    OwnerScope scope;
};

TEST_F(RunsTest, ARunIsPlayedRecordedSettledAndPlayedBack) {
    Enter();
    Start(1);
    const std::string name = BattleBreakPointController::Instance().Model().FightID + "_0";
    std::string log;
    scope.Add(
        EventDispatcher::Listen(EventDef::QuitingBattle, Action1([&](QuitReason) { log = Log("[Game]" + name); })));
    Play();
    EXPECT_FALSE(IsInBattle()) << Describe();
    EXPECT_EQ(reason, QuitReason::Pass);
    ASSERT_GT(log.size(), 10'000u);
    // What the server wants it gets, and then nobody needs it here.
    const RoguelikeRecordUploader& uploader = RoguelikeRecordUploader::Instance();
    for (int i = 0; i < 2000 && uploader.TaskCount() > 0; i++) {
        Step();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    EXPECT_FALSE(std::filesystem::exists(RoguelikeRecorder::GetRecordPath(name)));

    // Somebody shares it.
    const std::string fight = BattleBreakPointController::Instance().Model().FightID;
    const std::string code =
        RoguelikePlaybackManager::GenShareCode({server.Url() + "fights/" + fight + "/records.zip"});
    bool isPlaying = false;
    RoguelikePlaybackManager::PlayPlaybackWithCode(code, [&](bool result) { isPlaying = result; });
    network::Until([&] { return isPlaying; });
    ASSERT_TRUE(IsInBattle());
    for (int i = 0; i < 30 * 900 && IsInBattle(); i++) Step();
    EXPECT_FALSE(IsInBattle());
    EXPECT_EQ(Log("[Playback]" + name), log);
}

TEST_F(RunsTest, GoingToTheBackgroundPausesARunAndALongAbsenceEndsIt) {
    int pauses = 0;
    scope.Add(EventDispatcher::Listen(EventDef::PauseGame, [&](bool) { pauses++; }));
    const auto leaveFor = [&](double seconds) {
        application.SetPaused(true);
        application.Step(seconds);
        application.SetPaused(false);
    };
    Enter();
    Start(1);
    Play([] { return EnvironmentStatus() == GameStatus::Battle; });
    leaveFor(0.5); // the first time is never counted
    leaveFor(2);   // nor one within a second of the last
    EXPECT_EQ(pauses, 0);
    leaveFor(1799);
    EXPECT_EQ(pauses, 1);
    EXPECT_TRUE(IsInBattle());
    leaveFor(1801); // the server has forgotten the session
    EXPECT_FALSE(IsInBattle());
    EXPECT_FALSE(network::NetManager::IsStarted());
}

class ResumeTest : public RunsTest {
protected:
    // Into the second room. There the client ends without a word, and comes back.
    void PlayAndCut() {
        Enter();
        Start(1);
        Play([&] { return BreakPoints().PassedFloorIndex() == 1 && EnvironmentStatus() == GameStatus::Battle; });
        ASSERT_TRUE(IsInBattle()) << Describe();
        fight = BreakPoints().Model().FightID;
        relics = battle::RGDataManager::Instance().MyOwnPlayer()->Relics.size();
        RogueLikeGame::Instance().Quit(true, true);
        StageManager::Instance().ChangeStage<EmptyStage>();
        const auto bps = BreakPoints().Model().Bps;
        BattleBreakPointController::Release();
        BreakPoints().Model().Init(bps);
    }
    void Resume(BootQuitOption wish) {
        config::PlayMode playMode{};
        int32_t level = 0;
        ASSERT_TRUE(BreakPoints().HasResumeBreakPoint(playMode, level));
        BreakPoints().RequestResumeFight(
            wish, playMode, level, RequestAchirveType::Normal,
            [&](BootQuitOption option, int32_t levelID, int32_t, const std::string& fightID) {
                name = fightID;
                BreakPoints().ResumeFight(option, levelID, fightID);
            });
        network::Until(IsInBattle);
    }
    static BattleBreakPointController& BreakPoints() { return BattleBreakPointController::Instance(); }

    std::string fight;
    std::string name;
    size_t relics = 0;
};

TEST_F(ResumeTest, ACutRunGoesOnBehindItsLastRoom) {
    PlayAndCut();
    Resume(BootQuitOption::None);
    EXPECT_EQ(name, fight + "_1");
    EXPECT_EQ(battle::RGDataManager::Instance().MyOwnPlayer()->Relics.size(), relics);
    Play();
    EXPECT_FALSE(IsInBattle()) << Describe();
    EXPECT_EQ(reason, QuitReason::Pass);
    EXPECT_TRUE(BreakPoints().Model().Bps.empty());
}

TEST_F(ResumeTest, OrIsGivenUp) {
    PlayAndCut();
    Resume(BootQuitOption::Drop);
    for (int i = 0; i < 30 * 60 && IsInBattle(); i++) Step();
    EXPECT_FALSE(IsInBattle()) << Describe();
    EXPECT_EQ(reason, QuitReason::Drop);
    EXPECT_TRUE(BreakPoints().Model().Bps.empty());
}

// Nobody has to decide before he knows anything else.
TEST_F(ResumeTest, TheHallSendsNewPlayersBackIntoTheirFirstRun) {
    PlayAndCut();
    GoToHall();
    network::Until(IsInBattle);
    EXPECT_EQ(battle::RGDataManager::Instance().MyOwnPlayer()->Relics.size(), relics);
}

TEST_F(RunsTest, WhoGivesUpGoesHome) {
    Enter();
    AdventureController::Instance().RequestStartFight(1);
    Start(1); // an impatient finger starts no second run
    EXPECT_TRUE(BattleBreakPointController::Instance().Model().FightID.ends_with("-1"));
    Play([] { return EnvironmentStatus() == GameStatus::Battle; });
    InputDispacher::Quit();
    for (int i = 0; i < 30 * 60 && IsInBattle(); i++) Step();
    EXPECT_FALSE(IsInBattle()) << Describe();
    EXPECT_EQ(reason, QuitReason::Manual);
}

TEST_F(RunsTest, ARoomThatCannotBeLoadedKeepsNobodyAtItsDoor) {
    Enter();
    Start(1);
    battle::GameCoreFacade::Level.GetMode()->FloorList[1]->RoomList[0]->RoomID = 9999;
    Play();
    EXPECT_FALSE(IsInBattle()) << Describe();
    for (int i = 0; i < 60; i++) Step();
    EXPECT_FALSE(TransitionView::Exit());
}

TEST_F(RunsTest, ARunThatCannotBePlayedIsNotBegun) {
    Enter();
    config::UseSampleWith({{"Mode", R"({"ID": 901, "FirstFloor": 101, "LastFloor": 102},
                                       {"ID": 902, "FirstFloor": 9998, "LastFloor": 9999})"}});
    for (const int32_t mode : {901, 902}) { // floors without rooms, floors without records
        RogueLikeGame::Instance().RequestStartFight(1, mode, 7, {});
        EXPECT_FALSE(RogueLikeGame::Instance().IsAboutToBattle);
    }
    Start(1);
    EXPECT_TRUE(IsInBattle());
}

TEST_F(RunsTest, ASceneThatIsMissingKeepsNobodyAtItsDoor) {
    Enter();
    Start(1);
    Play([] { return EnvironmentStatus() == GameStatus::Battle; });
    shows->loadScene = [](int32_t, const config::RoomDefine*) -> battle::MapData { throw std::out_of_range("scene"); };
    Play();
    EXPECT_FALSE(IsInBattle()) << Describe();
}

TEST_F(RunsTest, ABattleOutlivesAFrameThatFailsButNotMany) {
    Enter();
    Start(1);
    Play([] { return EnvironmentStatus() == GameStatus::Battle; });
    // Calls that wait are a frame's own work: nothing in between catches what they throw.
    const auto failFrames = [&](int32_t count) {
        for (int32_t i = 0; i < count; i++)
            battle::GameSystemManager::Invoke(0, [] { throw std::out_of_range("a table"); });
        for (int i = 0; i < 30 * 6 && IsInBattle(); i++) Step();
    };
    failFrames(3);
    ASSERT_TRUE(IsInBattle());
    failFrames(100);
    EXPECT_FALSE(IsInBattle()) << Describe();
    EXPECT_EQ(reason, QuitReason::None); // it is left for later
}

TEST_F(RunsTest, WithoutAServerTheRunIsLeftForLater) {
    Enter();
    Start(1);
    Play([] { return EnvironmentStatus() == GameStatus::Battle; });
    server.Kill();
    InputDispacher::Quit();
    const auto hasAsked = [&] { return std::ranges::count(listener.log, "paused") > 0; };
    for (int i = 0; i < 30 * 600 && IsInBattle() && !hasAsked(); i++) application.Step(1.0 / 30);
    network::NetManager::Stop(); // the player has had enough
    for (int i = 0; i < 30 * 60 && IsInBattle(); i++) application.Step(1.0 / 30);
    EXPECT_FALSE(IsInBattle()) << Describe();
    EXPECT_EQ(BattleBreakPointController::Instance().Model().Bps.size(), 1u);
}

// --- two clients, each a program of its own

// As far as both are to come.
constexpr int32_t LastCommonFrame = 600;

class TwoClientsTest : public RunsTest {
protected:
    TwoClientsTest() {
        const auto makeShows = RogueLikeGame::MakeShows;
        RogueLikeGame::MakeShows = [makeShows] {
            battle::GameCoreProcessRecorder::EnableLog();
            return makeShows();
        };
    }
    // What the battle came to, line by line.
    std::string PlayTogether() {
        network::Until(IsInBattle);
        const int32_t me = battle::RGDataManager::Instance().MyOwnPlayer()->PlayerIndex;
        Play([] { return engine::GameTime::FrameCount() >= LastCommonFrame; }, me);
        EXPECT_TRUE(IsInBattle());
        EXPECT_GT(battle::GameCoreFacade::Level.GetCurrentRoomInfo()->Location().mainPathFloorIndex, 0) << Describe();
        return battle::GameCoreProcessRecorder::BuildLog();
    }
};

// The second one. The test below starts it, and says where.
TEST_F(TwoClientsTest, DISABLED_Joins) {
    network::ServerEntry::Initialize(getenv("TEST_SERVER"));
    Enter("bob");
    MultiFightController& rooms = MultiFightController::Instance();
    ASSERT_TRUE(Wait(rooms.RequestJoinMultiFight(std::stoull(getenv("TEST_ROOM")))));
    WriteFile(getenv("TEST_OUTPUT"), PlayTogether());
    std::this_thread::sleep_for(std::chrono::seconds(1)); // the other one may be slower
}

TEST_F(TwoClientsTest, ComputeTheSame) {
    server.Command("pace 4");
    Enter("ann");
    MultiFightController& rooms = MultiFightController::Instance();
    const uint64_t room = Wait(rooms.RequestCreateMultiFight(1, protocol::FightType::PVE));
    ASSERT_NE(room, 0u);
    const std::filesystem::path output = Folders::Persistent().Root() / "other.txt";
    setenv("TEST_SERVER", server.Url().c_str(), 1);
    setenv("TEST_ROOM", std::to_string(room).c_str(), 1);
    setenv("TEST_OUTPUT", output.c_str(), 1);
    const std::string program = std::filesystem::read_symlink("/proc/self/exe");
    std::future<int> other = std::async(std::launch::async, [program] {
        return system((program + " --gtest_also_run_disabled_tests --gtest_filter=TwoClientsTest.DISABLED_Joins"
                                 " > /dev/null")
                          .c_str());
    });
    const std::string mine = PlayTogether();
    EXPECT_EQ(other.get(), 0);
    const std::string his = ReadFile(output).value_or("");
    const size_t common = std::min(mine.size(), his.size());
    ASSERT_GT(common, 10'000u);
    const auto differs = std::mismatch(mine.begin(), mine.begin() + static_cast<int64_t>(common), his.begin()).first;
    EXPECT_EQ(differs - mine.begin(), static_cast<int64_t>(common))
        << mine.substr(static_cast<size_t>(differs - mine.begin()) - 200, 400);
}

} // namespace
} // namespace client
