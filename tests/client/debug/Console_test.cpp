/*
 * Tests the developer console: scripts typed in its view or handed to its controller, the keys
 * that stand for commands, and the switching of the aids themselves. A script is split into
 * commands, each is answered in the log, and the tests compare these answers or look at the run
 * that the commands changed. Most commands need a run of the player's own, so the tests usually
 * start one and play until the fight begins. The paging settings are global and outlast a run, so
 * tests that change them load them again at the end.
 */
#include "battle/levels/IRoomInfo.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCommand.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "client/debug/ConsoleController.h"
#include "client/debug/DeveloperTest.h"
#include "client/debug/GMInstructionConfig.h"
#include "client/debug/Overlays.h"
#include "client/run/CurrentRun.h"
#include "client/run/RogueLikeGame.h"
#include "client/ui/common/UIFeelConfig.h"
#include "config/enums/Token.h"
#include "framework/common/EngineGuiConsole.h"
#include "framework/resource/ResLoaderManager.h"
#include "platform/scene/SceneObject.h"
#include "platform/ui/Root.h"

namespace client {
namespace {

using battle::GameEnvironment;
using battle::GameStatus;

ConsoleController& Console() {
    return ConsoleController::Instance();
}

// The answers to a script. The console logs them, in the order in which it shows them.
std::vector<std::string> Answers(TestGame& game, std::string_view script) {
    std::vector<std::string> lines;
    const int listener = EngineLog::Listen([&](const std::string& line, const std::string&, LogKind) {
        // Cuts the log's prefix off: the text begins two characters after the first closing
        // bracket, which skips the bracket and the space. "[x] dmg" would become "dmg".
        lines.push_back(line.substr(line.find(']') + 2));
    });
    Console().HandleAll(script);
    // Taken off before the game runs on, so only lines logged while the script is being handled
    // count as answers. The listener also refers to the local list and must not outlive this call.
    EngineLog::Unlisten(listener);
    game.Run(0.1);
    return lines;
}

int32_t Silver() {
    return battle::RGDataManager::Instance().MyOwnPlayer()->Inventory.GetToken(config::Token::Silver);
}

int32_t FloorIndex() {
    return battle::GameCoreFacade::Level.GetCurrentRoomInfo()->Location().mainPathFloorIndex;
}

using AidsTest = AdvancedTest;

TEST_F(AidsTest, AreSwitchedOnOnceAndOffAgain) {
    // Counts the components on the object that carries the aids. A second one of a kind would show
    // that switching on twice had added them twice.
    const auto count = [] {
        const auto root = SceneObject::Find("Main");
        return std::tuple(root->GetAll<FPS>().size(), root->GetAll<Timer>().size(),
                          root->GetAll<EngineGuiConsole>().size());
    };
    DebuggerManager::EnableDebugger();
    DebuggerManager::EnableDebugger();
    EXPECT_EQ(count(), std::tuple(1, 1, 1));
    // Without "enable" the push switches the aids off at once. Switching them on, as below, waits
    // for the player's consent.
    game.Command("push $player LogSystemAction {}");
    EXPECT_FALSE(DebuggerManager::IsEnabled());
    EXPECT_EQ(count(), std::tuple(0, 0, 0));

    game.Command(R"(push $player LogSystemAction {"enable": true})");
    EXPECT_FALSE(DebuggerManager::IsEnabled()); // the player is asked first
    game.Tap("MessageBoxView/btnOnlyYes");
    EXPECT_TRUE(DebuggerManager::IsEnabled());
    // The fixture here isn't DeveloperTest, whose destructor would switch the aids off, so the
    // test does it itself.
    DebuggerManager::DisableDebugger();
}

using ConsoleTest = DeveloperTest;

TEST_F(ConsoleTest, ATypedScriptChangesTheRunAndIsReportedOnce) {
    ShownRun run(game);
    run.PlayUntil(ShownRun::IsFighting);
    const int32_t silver = Silver();
    Press({Key::Return});
    ASSERT_TRUE(game.IsOpen("BattleConsoleView"));
    EXPECT_TRUE(RogueLikeGame::Instance().IsGamePaused());
    // Two commands, one per line. The first adds 70 of the token with the number 100, which shows
    // up as silver below.
    game.Type("BattleConsoleView/input", "addAdventureToken(100, 70)\ndmg(1)");
    // Control with Return sends the script, while Return alone opened the view. The text stays in
    // the input afterwards, so it can be sent again.
    Press({Key::LeftControl, Key::Return});
    EXPECT_EQ(Silver(), silver + 70);
    EXPECT_EQ(game.Text("BattleConsoleView/input"), "addAdventureToken(100, 70)\ndmg(1)");
    game.Tap("BattleConsoleView/btnClear");
    ui::Root::Inst().TypeText("dmg(1)"); // goes on in the input
    EXPECT_EQ(game.Text("BattleConsoleView/input"), "dmg(1)");
    game.PressBack();
    EXPECT_FALSE(RogueLikeGame::Instance().IsGamePaused());
    // If the closed input still had the focus, it would swallow this key and the view wouldn't
    // open a second time.
    Press({Key::Return}); // the closed input no longer takes the keys
    EXPECT_TRUE(game.IsOpen("BattleConsoleView"));
    game.Tap("BattleConsoleView/btnClose");

    const CurrentRun& current = CurrentRun::Instance();
    // Gives the number of reports that one check sends. The scope owns the running check, so the
    // game has to settle before the function returns and the scope ends.
    const auto report = [&] {
        const int before = game.RequestCount("RaiseFightEvent");
        OwnerScope scope;
        scope.Run(Console().CheckIfSend(current.LevelID, current.PlayMode));
        game.Settle();
        return game.RequestCount("RaiseFightEvent") - before;
    };
    EXPECT_EQ(report(), 1);
    // The first report used up the note that commands were given. After a reset there is nothing
    // to report either, because no command has been handled since.
    EXPECT_EQ(report(), 0);
    Console().Reset();
    EXPECT_EQ(report(), 0); // unused
}

TEST_F(ConsoleTest, EachCommandIsAnswered) {
    // Outside a run the commands are refused, not ignored. The key commands have a wording of
    // their own, different from that of the others below.
    EXPECT_EQ(Answers(game, "key.f2"), std::vector<std::string>{"指令key.f2只能在自己的单人战斗中使用"});
    EXPECT_EQ(Answers(game, "hack;reloadSkills;completeAllLevelDpTasks"),
              (std::vector<std::string>{"hack 只能在自己的单人战斗中使用", "reloadSkills 只能在自己的单人战斗中使用",
                                        "completeAllLevelDpTasks 只能在自己的单人战斗中使用"}));
    const ShownRun run(game);
    // Semicolons and line breaks divide the script into eight pieces, and each gets one answer.
    // The three malformed ones come first, among them the blank line, although dmg stands before
    // them: the whole script is parsed before a command runs. Blanks and the carriage return
    // around getCurrentLevel are dropped.
    EXPECT_EQ(
        Answers(game, "dmg(1);addAdventureToken(100 [1,x])\n\n getCurrentLevel \r\n(1);nothing;jumpTo;pagingDuration"),
        (std::vector<std::string>{"指令[addAdventureToken(100 [1,x])]格式错误", "指令[]格式错误", "指令[(1)]格式错误",
                                  "dmg 处理成功", "当前关卡进度：191 ( 练习场 )", "指令nothing并没有对应的处理",
                                  "jumpTo 参数数量小于了1个", "pagingDuration 第1个参数应为数字"}));
    const float before = UIFeelConfig::PageQuickDragThreshold();
    // Ease types run from 1 to 5, so 6 is refused and 5 is the highest that passes.
    EXPECT_EQ(Answers(game, "pageViewDragFeel(0.5, 1);easeType(6);easeType(5)"),
              (std::vector<std::string>{"慢速移动占比需要限制在0~1", "缓动类型只有1~5类", "easeType 处理成功"}));
    // A refused command must not be carried out in part: the threshold keeps its old value.
    EXPECT_EQ(UIFeelConfig::PageQuickDragThreshold(), before);
    EXPECT_EQ(UIFeelConfig::EaseType, 5);
    UIFeelConfig::Load();
}

// An exception that a command logs fails the test too.
TEST_F(ConsoleTest, TheListOffersEveryCommandAndNoOther) {
    ShownRun run(game);
    run.PlayUntil(ShownRun::IsFighting);
    const auto catalogue = ResLoaderManager::Instance().LoadConfigSync<GMInstructionConfig>("GMBattle");
    ASSERT_TRUE(catalogue);
    std::set<std::string> offered;
    for (const GMDescription& one : catalogue->Descriptions) {
        // The command's name is the part before the bracket, as "dmg" in "dmg(1)". Without a
        // bracket find gives npos, and substr then takes the whole template.
        const std::string opCode = one.template_.substr(0, one.template_.find('('));
        EXPECT_TRUE(battle::GameCommand::IsCommand(opCode) || DeveloperCommand::Find(opCode)) << opCode;
        offered.insert(opCode);
        if (opCode == "die" || opCode == "qaAssistant") continue; // ends the run; opens a browser
        EXPECT_FALSE(Answers(game, one.template_).empty()) << one.template_;
    }
    // The other direction: a developer command that the list lacks is an error. Commands of the
    // battle itself are only checked from the list's side, above.
    for (const DeveloperCommand& command : DeveloperCommand::All())
        EXPECT_TRUE(offered.contains(std::string(command.opCode))) << command.opCode;
}

// A failure that reaches the game's loop is logged, and fails the test.
TEST_F(ConsoleTest, SenselessArgumentsAreAnsweredAndTheRunGoesOn) {
    ShownRun run(game);
    run.PlayUntil(ShownRun::IsFighting);
    const auto catalogue = ResLoaderManager::Instance().LoadConfigSync<GMInstructionConfig>("GMBattle");
    // The texts cover missing, wrong and surplus arguments, open and reversed brackets, and format
    // marks. 2e9 still fits into 32 bits, but twice that doesn't, and 1e30 is beyond 64 bits as
    // well.
    for (const std::string_view arguments :
         {"()", "(x)", "(x,x,x,x,x)", "([],[1 2],[])", "(-1,-1,-1,-1,-1)", "(0,0,0,0,0)", "(2e9,2e9,2e9)",
          "(1e30,-1e30,1e30)", "(nan,inf)", "(((", "([1", ")(", "(%s{0}{9},{1})"})
        for (const GMDescription& one : catalogue->Descriptions) {
            const std::string opCode = one.template_.substr(0, one.template_.find('('));
            if (opCode == "die" || opCode == "qaAssistant") continue; // ends the run; opens a browser
            const std::string command = opCode + std::string(arguments);
            SCOPED_TRACE(command);
            // Which answer comes is left open, as it depends on the command. Silence would mean
            // that a command was lost.
            EXPECT_FALSE(Answers(game, command).empty());
        }
    run.Play(1);
    EXPECT_TRUE(RogueLikeGame::IsRunning());
    UIFeelConfig::Load();
}

TEST_F(ConsoleTest, KeysLeadThroughTheLevel) {
    ShownRun run(game);
    run.PlayUntil(ShownRun::IsFighting);
    // F1 alone ends the fight, while with Control it moves to another floor, as at the end of this
    // test. So Press has to hold the modifier down while the last key is pressed.
    Press({Key::F1});
    ASSERT_TRUE(game.RunUntil([] { return GameEnvironment::Status() >= GameStatus::ClearEvent; }));
    game.Run(1);
    Press({Key::F7});
    ASSERT_TRUE(game.RunUntil([] { return FloorIndex() == 6; }));
    Press({Key::LeftControl, Key::F1});
    EXPECT_TRUE(game.RunUntil([] { return FloorIndex() == 5; }));
}

TEST_F(ConsoleTest, NothingWorksWithTheAidsOff) {
    ShownRun run(game);
    run.PlayUntil(ShownRun::IsFighting);
    // Switched off in the middle of a fight, when the commands would otherwise work. Scripts, key
    // commands and the keys themselves each have to refuse on their own.
    DebuggerManager::DisableDebugger();
    const int32_t silver = Silver();
    EXPECT_FALSE(Console().HandleAll("addAdventureToken(100, 70)"));
    EXPECT_FALSE(Console().HandleCommand("key.f2"));
    Press({Key::Return});
    EXPECT_FALSE(game.IsOpen("BattleConsoleView"));
    Press({Key::F2});
    EXPECT_TRUE(ShownRun::IsFighting());
    EXPECT_EQ(Silver(), silver);
}

} // namespace
} // namespace client
