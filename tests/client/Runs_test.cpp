// Whole runs, as the client starts them with the server, plays, records, settles and resumes them.
#include "network/SandboxTest.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/ComputerPlayer.h"
#include "battle/Sample.h"
#include "client/Client.h"
#include "client/app/BattleStage.h"
#include "client/app/PlayerController.h"
#include "client/features/adventure/AdventureController.h"
#include "client/features/adventure/BattleBreakPointController.h"
#include "client/run/InputDispacher.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikePlaybackManager.h"
#include "client/run/RoguelikeRecordUploader.h"
#include "client/run/RoguelikeRecorder.h"
#include "framework/event/EventDef.h"
#include "framework/event/EventDispatcher.h"
#include "platform/files/Folders.h"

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
    // Errors are the one level passed on; the overrides above swallow the rest. The arguments are
    // filled in here, because EngineLog::Error gets a finished text.
    void LogError(const std::string& log, LogArgs args) override { EngineLog::Error(Format(log, args)); }
};

// Each test logs in with Enter, begins a run with Start and then drives everything through Step,
// which advances the client and answers what the shows have logged. The shows never wait for a
// real player, so a run goes on only as long as Step is called.
class RunsTest : public network::SandboxTest {
protected:
    RunsTest() {
        Main::Start();
        // Twenty steps of 0.05 give the started client one second of game time before the logger,
        // the server's address and the battle sample are set.
        for (int i = 0; i < 20; i++) application.Step(0.05);
        Logger::InitLogger(std::make_shared<ErrorLogger>());
        network::ServerEntry::Initialize(server.Url());
        battle::UseBattleSample();
        // Every call makes new shows and keeps them in the fixture too, so that Step reads the log
        // of the latest ones.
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
        // The function captures this and is stored in a static, so it has to go before the fixture
        // does.
        RogueLikeGame::MakeShows = {};
        Logger::UnInitLogger();
        UIManager::Release();
        application.Step();
        Client::Forget();
    }

    static bool IsInBattle() { return StageManager::Instance().IsCurrentStage<BattleStage>(); }

    void Enter() {
        Connect(LogIn("ann"));
        PlayerController::Instance().PlayerID = player;
    }
    // Returns once the battle stage is the current one, since the request alone doesn't mean that
    // the battle has begun.
    void Start(int32_t level) {
        AdventureController::Instance().RequestStartFight(level);
        network::Until(IsInBattle);
    }
    static GameStatus EnvironmentStatus() { return battle::GameEnvironment::Status(); }
    // A thirtieth of a second, with what players do about what they see.
    void Step() {
        application.Step(1.0 / 30);
        std::this_thread::sleep_for(std::chrono::microseconds(200)); // the server needs real time
        // The retry is taken out of the listener before it runs. If it fails and leaves another
        // one, that one is kept for the next step.
        if (const Action retry = std::exchange(listener.retry, {})) retry();
        // Before the first battle there may be no shows at all, so their log is read only inside
        // one.
        if (!IsInBattle()) return;
        // The loop runs over a copy, so it stays valid even if an answer makes the shows log
        // something more. Clearing the log afterwards keeps a call from being answered twice.
        for (const battle::Call& call : std::vector(shows->log->Calls())) Answer(call);
        shows->log->Clear();
    }
    // Plays the part of the player for calls that wait for one: texts are passed on, a choice
    // takes the first option, and a rift is confirmed with the number that its call brought along.
    // Other calls need no answer here.
    static void Answer(const battle::Call& call) {
        if (call.operation == "ShowDialogSentence") InputDispacher::NextSentenceDialog();
        if (call.operation == "ShowNarrationUI") InputDispacher::NarrationEnd();
        if (call.operation == "ShowChoice") InputDispacher::StoryChoice(0);
        if (call.operation == "OpenRiftInteractionUI") InputDispacher::ConfirmRiftInteraction(call.Get<int32_t>(0));
    }
    // Until the player is out of the battle, or it holds.
    void Play(const std::function<bool()>& until = [] { return false; }) {
        battle::ComputerPlayer player(
            [](battle::GameInputType type, const battle::InputArguments& arguments) {
                InputDispacher::HandleInput(type, arguments, false);
            },
            0);
        // At 30 steps a second this allows 900 seconds of game time, or 27,000 steps. A run that
        // hangs therefore ends the loop, and the caller has to check IsInBattle afterwards. The
        // condition is tested before each step, so nothing is played if it holds already.
        for (int i = 0; i < 30 * 900 && IsInBattle() && !until(); i++) {
            // The stage can be current before the battle's systems exist, and the computer player
            // acts on those.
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
    // A file that isn't there reads as "none" rather than failing.
    static std::string Log(const std::string& name) {
        return Folders::Persistent().Read("fight_log/" + name + ".txt").value_or("none");
    }

    // Gives a lambda the exact delegate type of a listener with one QuitReason.
    template <class F>
    static Delegate<void(QuitReason)> Action1(F call) {
        return call;
    }

    Ref<battle::HeadlessShows> shows;
    QuitReason reason = QuitReason::None;
    // Declared last and so destroyed first: the listener that writes to reason is dropped before
    // reason is.
    OwnerScope scope;
};

TEST_F(RunsTest, ARunIsPlayedRecordedSettledAndPlayedBack) {
    Enter();
    Start(1);
    // A fresh run is filed under its fight ID with "_0"; the resumed one in the next test gets
    // "_1".
    const std::string name = BattleBreakPointController::Instance().Model().FightID + "_0";
    std::string record;
    std::string log;
    // Both files are read while the battle quits, because the record's file is expected to be gone
    // once it has been uploaded.
    scope.Add(EventDispatcher::Listen(EventDef::QuitingBattle, Action1([&](QuitReason) {
                                          record = ReadFile(RoguelikeRecorder::GetRecordPath(name)).value_or("");
                                          log = Log("[Game]" + name);
                                      })));
    Play();
    EXPECT_FALSE(IsInBattle()) << Describe();
    EXPECT_EQ(reason, QuitReason::Pass);
    ASSERT_FALSE(record.empty());
    // Also catches a log that was never written: "none" has four characters, and two missing logs
    // would compare equal at the end.
    ASSERT_GT(log.size(), 10'000u);
    // What the server wants it gets, and then nobody needs it here.
    const RoguelikeRecordUploader& uploader = RoguelikeRecordUploader::Instance();
    // Ends as soon as no task is left, and after 2000 rounds at the latest. With both sleeps that
    // is at least 4.4 seconds of real time for the server.
    for (int i = 0; i < 2000 && uploader.TaskCount() > 0; i++) {
        Step();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    EXPECT_FALSE(std::filesystem::exists(RoguelikeRecorder::GetRecordPath(name)));

    ASSERT_EQ(RoguelikePlaybackManager::LoadRecord(record), PlayPlaybackResult::Success);
    // No computer player acts here, since the inputs come from the record.
    for (int i = 0; i < 30 * 900 && IsInBattle(); i++) Step();
    EXPECT_FALSE(IsInBattle());
    EXPECT_EQ(Log("[Playback]" + name), log);
}

TEST_F(RunsTest, ACutRunIsResumedBehindItsLastRoom) {
    Enter();
    Start(1);
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    // Stops inside a battle after one floor was passed, so there is a break point behind the
    // player and an unfinished room to lose.
    Play([&] { return breakPoints.PassedFloorIndex() == 1 && EnvironmentStatus() == GameStatus::Battle; });
    ASSERT_TRUE(IsInBattle()) << Describe();
    const std::string fight = breakPoints.Model().FightID;
    const size_t relics = battle::RGDataManager::Instance().MyOwnPlayer()->Relics.size();

    // The client ends without a word, and comes back.
    RogueLikeGame::Instance().Quit(true, true);
    StageManager::Instance().ChangeStage<EmptyStage>();
    // The break points are copied before the controller is released, and Init hands them to its
    // successor. After the release breakPoints must not be used any more, hence again.
    const auto bps = breakPoints.Model().Bps;
    BattleBreakPointController::Release();
    BattleBreakPointController& again = BattleBreakPointController::Instance();
    again.Model().Init(bps);

    config::PlayMode playMode{};
    int32_t level = 0;
    ASSERT_TRUE(again.HasResumeBreakPoint(playMode, level));
    EXPECT_EQ(level, 1);
    std::string name;
    // The callback gets the ID of the resumed fight and has to start it itself with ResumeFight;
    // the test notes the ID on the way.
    again.RequestResumeFight(BootQuitOption::None, playMode, level, RequestAchirveType::Normal,
                             [&](BootQuitOption option, int32_t levelID, int32_t, const std::string& fightID) {
                                 name = fightID;
                                 again.ResumeFight(option, levelID, fightID);
                             });
    network::Until(IsInBattle);
    EXPECT_EQ(name, fight + "_1");
    // The relics come back from the break point, so their number is the one from before the cut.
    EXPECT_EQ(battle::RGDataManager::Instance().MyOwnPlayer()->Relics.size(), relics);
    Play();
    EXPECT_FALSE(IsInBattle()) << Describe();
    EXPECT_EQ(reason, QuitReason::Pass);
    // A run that was passed leaves nothing to resume.
    EXPECT_FALSE(again.HasResumeBreakPoint(playMode, level));
}

} // namespace
} // namespace client
