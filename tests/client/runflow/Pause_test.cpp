#include "RunFlowTest.h"

#include "base/Files.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/ui/battle/pause/PauseEvents.h"
#include "client/ui/battle/playback/PlaybackView.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/TimeScale.h"
#include "platform/ui/Component.h"

namespace client {
namespace {

class PauseTest : public RunFlowTest {
protected:
    // As when the application goes to the background, which also works under other windows.
    static void Pause() { EventDispatcher::TriggerEvent(EventDef::PauseGame, true); }
};

TEST_F(PauseTest, TheFightResumesOnlyAfterAWholeCountdown) {
    StartFight();
    game.PressBack();
    EXPECT_FALSE(DoesBattleAdvance());
    EXPECT_EQ(game.Find("relicList")->AsComponent()->NumChildren(), 6);
    const auto frame = engine::GameTime::FrameCount();
    game.Tap("continueBtn");
    game.Run(2);
    Pause();
    game.PressBack();
    game.Run(2.5);
    EXPECT_EQ(game.Text("PauseCountdownView/number"), "1");
    EXPECT_EQ(engine::GameTime::FrameCount(), frame) << "the first count-down has ended the second";
    game.Run(0.7);
    EXPECT_TRUE(DoesBattleAdvance());
}

TEST_F(PauseTest, ContinuingDoesNotResumeTheRunUnderAnotherWindow) {
    StartFight();
    KillHeroUntil(game, "RelaySelectionPopupView");
    Pause();
    game.Tap("continueBtn");
    game.Run(4);
    EXPECT_FALSE(DoesBattleAdvance());

    Pause();
    game.Tap("homeBtn");
    game.Tap("MessageBoxView/btnYes");
    EXPECT_TRUE(Opens("BattleResultView"));
}

TEST_F(PauseTest, GivingUpAsksFirstAndSettlesTheRun) {
    StartFight();
    Pause();
    game.Tap("homeBtn");
    game.Tap("MessageBoxView/btnNo");
    EXPECT_FALSE(DoesBattleAdvance());
    game.Tap("homeBtn");
    game.Tap("MessageBoxView/btnYes");
    TapResult();
    ReturnFromScoreScreen();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(PauseTest, RelicsAndEquipmentOpenTheirCards) {
    StartFight();
    ASSERT_TRUE(run->PlayUntil([] { return !Player().Relics.empty(); }, 600));
    Pause();
    game.Tap("relicList/5"); // an empty slot
    EXPECT_FALSE(game.IsOpen("EquipmentPropertyWndView"));
    game.Tap("relicList/0");
    EXPECT_TRUE(game.Find("EquipmentPropertyWndView/property"));
    game.PressBack();
    EXPECT_FALSE(game.IsOpen("EquipmentPropertyWndView"));
    EXPECT_FALSE(DoesBattleAdvance());

    game.Tap("ListSkill/0");
    const std::string weapon = game.Text("AbilityInfoPopup/TxtName");
    game.Tap("ListSkill/2");
    EXPECT_NE(game.Text("AbilityInfoPopup/TxtName"), weapon);
    game.PressBack();
    Pause();
    EXPECT_FALSE(game.Find("AbilityInfoPopup"));
    game.Tap("continueBtn");
}

using PlaybackTest = PauseTest;

TEST_F(PlaybackTest, ARecordedRunIsWatchedAtAChosenSpeedAndLeftFromThePauseMenu) {
    StartFight();
    run->Play(20);
    KeepRecordOfRun();
    GiveUpAndReturn();
    game.LogInAgain();
    PlaybackView::Show();
    game.Tap("PlaybackView/list/0/button");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInBattle() && DoesBattleAdvance(); }));
    for (int i = 0; i < 4; i++) game.Tap("btnReduce");
    EXPECT_EQ(game.Text("txtScale"), "×0.25");
    for (int i = 0; i < 12; i++) game.Find("btnAdd")->FireClick();
    game.Run(0.1);
    EXPECT_EQ(TimeScale::Speed(), 3);

    game.Tap("btnPause");
    game.Tap("homeBtn");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInHall(); }));
    game.Run(0.2);
    EXPECT_EQ(TimeScale::Get(), 1);
}

TEST_F(PlaybackTest, ADamagedRecordOrCodeGivesAMessage) {
    const std::filesystem::path file = RoguelikeRecorder::GetRecordPath("damaged");
    std::filesystem::create_directories(file.parent_path());
    WriteFile(file, std::string(400, '\0'));
    WriteFile(RoguelikeRecorder::GetRecordPath("noise"), std::string(400, '\1')); // not even listed
    PlaybackView::Show();
    game.Tap("PlaybackView/list/0/button");
    EXPECT_TRUE(game.RunUntil([&] { return game.Shows("回放记录错误，无法播放"); }, 2));

    UIManager::Instance()
        .GetUI<FGUIBase>(NamedView("PlaybackView"))
        ->ContentPanel()
        ->GetChild("btnOpenPlayback")
        ->FireClick();
    game.Type("inputField", "not a code");
    game.Tap("btnViewPlayback");
    EXPECT_TRUE(game.RunUntil([&] { return game.Shows("神秘代码输入有误"); }, 6));
    EXPECT_TRUE(game.IsOpen("PlaybackView"));
}

} // namespace
} // namespace client
