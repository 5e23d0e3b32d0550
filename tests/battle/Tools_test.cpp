#include "battle/Sample.h"
#include "battle/TestBattle.h"

#include "battle/config/SkillTypes.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/shell/GameCommand.h"
#include "battle/shell/GameCoreDebug.h"
#include "battle/shell/Timer.h"
#include "battle/util/CoreExtension.h"
#include "engine/shell/Settings.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <sstream>

namespace battle {
namespace {

using testing::ElementsAre;

TEST(Timer, StandsStillWhilePaused) {
    TestBattle battle;
    Timer timer;
    timer.Startup(1);
    battle.Run(15);
    timer.Pause();
    const FP remain = timer.GetRemain();
    battle.Run(60);
    EXPECT_EQ(timer.GetRemain(), remain);
    EXPECT_FALSE(timer.IsTimeOut());
    timer.UnPause();
    EXPECT_EQ(timer.GetRemain(), remain);
    battle.Run(15);
    EXPECT_FALSE(timer.TimeOver()); // 30 frames are a little less than a second
    battle.Run(1);
    EXPECT_TRUE(timer.TimeOver());
    EXPECT_FALSE(timer.IsEnable());
}

TEST(CoreExtension, HelpsWithShortLists) {
    std::vector<float> times;
    SetSecond(times, 2);
    EXPECT_THAT(times, ElementsAre(0, 2));
    EXPECT_EQ(GetSecond(std::vector<float>{1}), 0);

    std::vector<char> letters = {'a', 'b', 'a', 'c', 'b'};
    RemoveRepeated(letters);
    EXPECT_THAT(letters, ElementsAre('a', 'c', 'b'));

    EXPECT_TRUE(Approxi(0.5f, 0.5000001f));
    EXPECT_FALSE(Approxi(0.5f, 0.50001f));
}

TEST(GameCommand, AnswersOnTheConsole) {
    const TestBattle battle;
    std::vector<std::string> tips;
    const std::vector<Value> one = {1.0f};
    EXPECT_TRUE(GameCommand::HandleCommand("buff", one, &tips));
    EXPECT_THAT(tips, ElementsAre("buff 参数数量小于了2个"));
    EXPECT_FALSE(GameCommand::HandleCommand("Buff", one, &tips));
    EXPECT_EQ(tips.size(), 1u);

    const std::vector<Value> silver = {100.0f, 5.0f};
    EXPECT_TRUE(GameCommand::HandleCommand("addAdventureToken", silver, nullptr));
    EXPECT_EQ(battle.run->Players[0]->Inventory.GetToken(Token::Silver), 5);
    const std::vector<Value> words = {100.0f, std::string("many")};
    EXPECT_TRUE(GameCommand::HandleCommand("addAdventureToken", words, &tips));
    EXPECT_THAT(tips.back(), testing::StartsWith("addAdventureToken "));
}

// What views show of a skill: a battle without a run, a level or rules.
TEST(Preview, PlaysASkill) {
    UseBattleSample();
    Context context;
    const Context::Scope inside(context);
    const Ref<HeadlessShows> shows = Make<HeadlessShows>();
    shows->log->Start();
    GameCoreFacade::Launch(nullptr, GameMode::SkillPreview, shows, nullptr, 1, PreviewSystems());
    GameTime::SetFPS(30, 60);
    GameCoreDebug::InitNavForPreview();
    const auto user = GameCoreDebug::CreatePreviewPlayer(301, {0, 0, 5});
    const auto target = GameCoreDebug::CreateMonster("target", 201, {0, 0, 2}, FPQuaternion::Identity);
    EXPECT_TRUE(GameCoreDebug::UseSkill(3011, SkillGroupType::Skill, user.Get(), target.Get()));
    for (int i = 0; i < 60; i++) {
        const auto [deltaTime, updatesAI] = GameTime::BeginTick(GameTime::LogicFrameInterval());
        GameCoreFacade::Tick(deltaTime, updatesAI);
        GameTime::EndTick();
    }
    EXPECT_GT(shows->log->Count("AnimPlayAction"), 0);
    EXPECT_GT(shows->log->Count("GetDamage"), 0);
    GameCoreFacade::Quit();
}

TEST(ActionLog, AppendsToItsFile) {
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("action_log_" + std::to_string(getpid()));
    Settings::Instance().InputRecordSavePath = folder.string() + "/";
    const auto text = [&] {
        std::ostringstream all;
        all << std::ifstream(folder / "[Game]7.txt").rdbuf();
        return all.str();
    };
    TestBattle battle;
    GameCoreProcessRecorder::InitInputLogger("[Game]", "7");
    GameCoreProcessRecorder::RecordAction(LogRecordType::GenCreature, 0, {3, 0, 0});
    GameCoreProcessRecorder::SaveLog();
    GameCoreProcessRecorder::SaveLog();
    EXPECT_EQ(text(), "[0]GenCreature playerIndex:0 CfgID:3\n");
    battle.Run(2);
    GameCoreProcessRecorder::RecordAction(LogRecordType::DesCreature, 0, {3, 0, 0});
    GameCoreProcessRecorder::SaveLog();
    EXPECT_EQ(text(), "[0]GenCreature playerIndex:0 CfgID:3\n[2]DesCreature playerIndex:0 CfgID:3\n");

    GameCoreProcessRecorder::InitInputLogger("[Game]", "7"); // begins anew
    EXPECT_EQ(text(), "");
    GameCoreProcessRecorder::InitInputLogger("[Game]", "../7");
    GameCoreProcessRecorder::SaveLog();
    EXPECT_FALSE(std::filesystem::exists(folder / "7.txt"));

    Settings::Instance().InputRecordSavePath.clear();
    std::filesystem::remove_all(folder);
}

} // namespace
} // namespace battle
