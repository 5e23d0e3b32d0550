#include "battle/levels/IRoomInfo.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "client/debug/ConsoleController.h"
#include "client/debug/DeveloperTest.h"
#include "client/debug/Overlays.h"
#include "client/run/RogueLikeGame.h"
#include "client/ui/common/UIFeelConfig.h"
#include "config/enums/Token.h"
#include "engine/shell/Settings.h"
#include "framework/common/EngineGuiConsole.h"
#include "framework/mvc/UIID.h"
#include "platform/scene/SceneObject.h"

namespace client {
namespace {

// The tips of a script, in the order in which they are shown.
std::vector<std::string> Answers(TestGame& game, std::string_view script) {
    std::vector<std::string> lines;
    const int listener = EngineLog::Listen([&](const std::string& line, const std::string&, LogKind) {
        lines.push_back(line.substr(line.find(']') + 2));
    });
    ConsoleController::Instance().HandleAll(script);
    EngineLog::Unlisten(listener);
    game.Run(0.1);
    return lines;
}

int32_t Silver() {
    return battle::RGDataManager::Instance().MyOwnPlayer()->Inventory.GetToken(config::Token::Silver);
}

using AidsTest = AdvancedTest;

TEST_F(AidsTest, AreSwitchedOnOnceAndOffAgain) {
    const auto count = [] {
        const auto root = SceneObject::Find("Main");
        return std::tuple(root->GetAll<FPS>().size(), root->GetAll<Timer>().size(),
                          root->GetAll<EngineGuiConsole>().size());
    };
    DebuggerManager::EnableDebugger();
    DebuggerManager::EnableDebugger();
    EXPECT_EQ(count(), std::tuple(1, 1, 1));
    game.Command("push $player LogSystemAction {}");
    EXPECT_FALSE(DebuggerManager::IsEnabled());
    EXPECT_EQ(count(), std::tuple(0, 0, 0));

    game.Command(R"(push $player LogSystemAction {"enable": true})");
    EXPECT_FALSE(DebuggerManager::IsEnabled()); // the player is asked first
    game.Tap("MessageBoxView/btnOnlyYes");
    EXPECT_TRUE(DebuggerManager::IsEnabled());
    DebuggerManager::DisableDebugger();
}

using ConsoleTest = DeveloperTest;

TEST_F(ConsoleTest, AScriptChangesTheRunAndIsReportedOnce) {
    const ShownRun run(game);
    const int32_t silver = Silver();
    EXPECT_EQ(
        Answers(game, "addAdventureToken(100, 70);addAdventureToken(100 [1,x])\n\n getCurrentLevel \r\nnothing;jumpTo"),
        (std::vector<std::string>{"指令[addAdventureToken(100 [1,x])]格式错误", "指令[]格式错误",
                                  "addAdventureToken 处理成功", "当前关卡进度：191 ( 练习场 )",
                                  "指令nothing并没有对应的处理", "jumpTo 参数数量小于了1个"}));
    EXPECT_EQ(Silver(), silver + 70);
}

} // namespace
} // namespace client
