/*
 * Checks the parts of the battle HUD that appear and go by themselves: task notices, time limits,
 * buff warnings, comments, tips and the expression roulette. Each test starts a fight, sets a part
 * off through an event, a direct call or a touch, and lets game time pass. It then reads the
 * elements on screen, so the waits are part of what is tested: they are chosen to fall between one
 * change and the next.
 */
#include "battle/config/BuffData.h"
#include "battle/shell/GameEnvironment.h"
#include "client/hud/HudTest.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/quests/RunQuestEvents.h"
#include "client/support/Elements.h"
#include "client/ui/battle/BuffProgressView.h"
#include "client/ui/battle/BulletCommentView.h"
#include "client/ui/battle/guide/GuideTips_TopView.h"
#include "client/ui/battle/hud/ComQuestBroadcast.h"
#include "client/ui/battle/hud/DPTaskItem.h"
#include "client/ui/battle/hud/ExpressionItem.h"
#include "client/ui/battle/hud/ExpressionRoulette.h"
#include "client/ui/battle/hud/QuestProgressText.h"

#include <set>

namespace client {
namespace {

using namespace ui::BattleInside;
using MainViewTest = HudTest;

// Fails several tasks in the same moment. The notices must come one after another in place of the
// board, which returns once they are done.
TEST_F(MainViewTest, TasksThatEndTogetherAreShownInTurnAndTheBoardReturns) {
    StartFight({.level = 3, .rooms = {102}, .seed = 1}); // the hero doesn't end on the gate
    ASSERT_TRUE(run->PlayUntil([&] { return MainPane().m_DpTaskBoard->IsShown(); }));
    game.Run(4);
    ui::List& board = *MainPane().m_DpTaskBoard->m_ListDpTaskItem;
    const ui::List& column = *MainPane().m_DpTaskCompleteShow->m_ListDpTaskItem;
    ASSERT_EQ(board.NumChildren(), 3);
    int failed = 0;
    for (const Ref<QuestData>& quest : RogueLikeGame::Instance().GetDpQuestList()) {
        // Leaves out the room's own task, which has a separate display, and tasks that aren't
        // valid.
        if (QuestDataHelper::IsDpCurRoomTypeQuest(*quest) || QuestDataHelper::IsDpQuestInvalid(*quest)) continue;
        // The flag is set before the event, so a listener that looks at the quest finds it failed
        // already.
        quest->IsFail = true;
        EventDispatcher::TriggerEvent(EventDef::DpTaskFail, quest->ID);
        failed++;
    }
    ASSERT_GT(failed, 2); // two are on the board; hidden ones, and those of festivals, get no show
    EXPECT_FALSE(board.IsShown());
    // One notice so far, though all the tasks have failed; the second joins it within the next 1.5
    // seconds.
    EXPECT_EQ(column.NumChildren(), 1);
    game.Run(1.5);
    ASSERT_EQ(column.NumChildren(), 2);
    EXPECT_TRUE(column.GetChildAt(1)->As<UI_DPTaskItem>()->m_TxtDesc->Format().strikethrough);
    game.Run(2);
    EXPECT_EQ(column.NumChildren(), 0);
    EXPECT_TRUE(board.IsShown());
    // The board's return isn't enough: the column must also be opaque again for the next notices.
    EXPECT_EQ(MainPane().m_DpTaskCompleteShow->Alpha(), 1);

    MainPane().m_DpTaskBoard->SetPosition({-2000, -4000});
    board.SetSize({6000, 8000}); // covers the gate, wherever it is
    game.Run(0.1);
    // The enlarged board now lies over the gate and has to turn translucent.
    EXPECT_LT(MainPane().m_DpTaskBoard->Alpha(), 1);
}

TEST_F(MainViewTest, ARoomsTimeLimitRunsOnItsTaskAndOnTheBanner) {
    StartFight();
    const std::string before = game.Text("DpTaskBoardCurRoom/TxtTime");
    game.Run(1);
    // Compares text, which works because the numbers are padded with zeros: "(00:09:50)" sorts
    // before "(00:10:00)".
    EXPECT_LT(game.Text("DpTaskBoardCurRoom/TxtTime"), before);
    EXPECT_EQ(QuestProgressText::OfTime(59.5f), "(00:59:50)");
    // The fields are minutes, seconds and hundredths. 119.9999 rounds to 120.00, and the carry
    // must reach the minutes instead of showing 60 seconds.
    EXPECT_EQ(QuestProgressText::OfTime(119.9999f), "(02:00:00)");

    const Ref<QuestData> quest = RogueLikeGame::Instance().GetDpCurRoomTypeQuestList().at(0);
    EventDispatcher::TriggerEvent(EventDef::NpcQuestStateBroadcast, quest.Get());
    // The prefix accepts 20 to 29 seconds left, so the exact moment of the broadcast doesn't
    // matter.
    EXPECT_TRUE(game.Text("QuestBroadcaster/TxtContent").starts_with(quest->Desc() + "(00:2"));
    game.Run(3);
    EXPECT_FALSE(game.Find("QuestBroadcaster"));
    run->Leave();
}

TEST_F(MainViewTest, ABuildingBuffWarnsOnceInEachBuildUp) {
    StartFight();
    BuffProgressView& view = *UIManager::Instance().GetUI<BuffProgressView>();
    const auto& pane = *Pane<UI_BuffProgressWnd>("BuffProgressView");
    battle::BuffData buff;
    buff.maxAdditionCount = 11;
    buff.rightProgBarUPSpeed = buff.rightProgBarDownSpeed = 0;
    // Stops the blink first, so that IsPlaying() tells about this call and not an earlier one.
    const auto warnsAt = [&](int32_t count, bool create) {
        pane.m_ProgressBarBlink0101->Stop();
        view.ShowLayers(buff, count, create);
        return pane.m_ProgressBarBlink0101->IsPlaying();
    };
    for (int buildUp = 0; buildUp < 2; buildUp++) {
        // Of 11 layers, the eighth sets off the warning; the ones after it must stay quiet.
        for (int32_t count = 1; count <= 11; count++) EXPECT_EQ(warnsAt(count, true), count == 8) << count;
        game.Run(0.1);
        EXPECT_EQ(pane.m_progress->Height(), pane.m_progress->DesignSize().y);
        // Dropping to 7 and climbing back to 8 belongs to the same build-up, so there is no second
        // warning.
        EXPECT_FALSE(warnsAt(7, false));
        EXPECT_FALSE(warnsAt(8, true));
        // No layers left ends the build-up and hides the pane. The second pass then expects the
        // warning at 8 again.
        warnsAt(0, false);
        EXPECT_FALSE(pane.IsShown());
    }
}

TEST_F(MainViewTest, BulletCommentsCloseAfterTheLastOne) {
    StartFight();
    BulletCommentView::Show(9999); // no such row
    game.Run(0.2);
    EXPECT_FALSE(game.IsOpen("BulletCommentView"));

    BulletCommentView::Show(1);
    const ui::Component& pane = *Pane<ui::Component>("BulletCommentView");
    // One child of the pane isn't a comment.
    const auto comments = [&] { return pane.NumChildren() - 1; };
    EXPECT_EQ(comments(), 2);
    // Shown again while the first set is still running, so both have to finish before the view may
    // close.
    BulletCommentView::Show(1);
    ASSERT_TRUE(game.RunUntil([&] { return comments() == 18; }, 8));
    EXPECT_TRUE(game.RunUntil([&] { return !game.IsOpen("BulletCommentView"); }, 40));
    EXPECT_EQ(comments(), 0);
}

TEST_F(MainViewTest, TipsOfTheSameMomentAreShownInTurn) {
    StartFight();
    // All three are asked for at once, with 3 seconds each.
    for (const std::string_view tip : {"one", "two", "three"}) GuideTips_TopView::Show(tip, 3);
    const auto shown = [&] { return game.Text("GuideTips_TopView/text"); };
    for (const std::string_view tip : {"one", "two", "three"}) {
        EXPECT_EQ(shown(), tip);
        // A tip gives way after about a second when another is waiting, well before its 3 seconds
        // are up.
        game.Run(1.1);
    }
    EXPECT_TRUE(game.IsOpen("GuideTips_TopView")) << "the last one stays for its own time";
    EXPECT_TRUE(game.RunUntil([&] { return !game.IsOpen("GuideTips_TopView"); }, 4));

    GuideTips_TopView::Show("a lesson", 60);
    game.Run(1);
    ASSERT_TRUE(game.Shows("a lesson"));
    // Opens the pause menu, and the second press closes it. The tip has to survive being hidden,
    // as most of its 60 seconds remain.
    game.PressBack();
    EXPECT_FALSE(game.Shows("a lesson")) << "it would cover the pause menu";
    game.PressBack();
    EXPECT_TRUE(game.Shows("a lesson"));
}

TEST_F(MainViewTest, BulletCommentsNeitherTouchNorRepeat) {
    StartFight();
    BulletCommentView::Show(1);
    const ui::Component& pane = *Pane<ui::Component>("BulletCommentView");
    for (int second = 0; second < 12; second++) {
        std::vector<Rect> boxes;
        std::set<std::string> texts;
        for (const auto& child : pane.Children()) {
            const auto comment = child->As<UI_BulletComment>();
            if (!comment) continue;
            const Rect box{comment->X(), comment->Y(), comment->Width(), comment->Height()};
            // Compares with the boxes collected so far, which covers each pair once.
            for (const Rect& other : boxes) EXPECT_FALSE(box.Overlaps(other)) << comment->m_TxtComment->Text();
            boxes.push_back(box);
            // insert() reports false in `second` when the same text is already on screen.
            EXPECT_TRUE(texts.insert(comment->m_TxtComment->Text()).second) << comment->m_TxtComment->Text();
        }
        // Without any comments on screen, the checks above would pass without testing a thing.
        EXPECT_FALSE(boxes.empty());
        game.Run(1);
    }
}

TEST_F(MainViewTest, TheRouletteSendsByTapOrByDirectionAndCoolsDown) {
    StartFight();
    // The roulette is switched on and told that it is shown by hand, as the fight doesn't do so
    // here.
    MainPane().m_CtrlShowExpressionRoulette->SetSelectedIndex(1);
    UI_ExpressionRoulette& roulette = *MainPane().m_ExpressionRoulette;
    roulette.OnShow();
    const ui::Element& button = *roulette.m_BtnExpression;
    const ui::Element& item = *roulette.m_ExpressionItem4;
    // Presses the button, slides to the fourth slot and lifts there. How long the finger rests
    // before sliding decides whether it counts as a choice.
    const auto slide = [&](double hold) {
        Elements::Touch(TouchPhase::Began, button.GetMiddlePos());
        game.Run(hold);
        Elements::Touch(TouchPhase::Moved, item.GetMiddlePos());
        game.Run(0.05);
        Elements::Touch(TouchPhase::Ended, item.GetMiddlePos());
        game.Run(0.05);
    };
    game.Tap("BtnExpression");
    EXPECT_TRUE(item.IsShown());
    game.Run(4);
    EXPECT_FALSE(item.IsShown());
    slide(0.05);
    // A button that can still be touched means nothing was sent, since sending starts the
    // cooldown.
    EXPECT_TRUE(button.IsTouchable()) << "too quick to choose";
    slide(0.3);
    EXPECT_FALSE(button.IsTouchable());
    EXPECT_FALSE(item.IsShown());

    ASSERT_TRUE(game.RunUntil([&] { return button.IsTouchable(); }, 6));
    game.Tap("BtnExpression");
    game.Tap("ExpressionItem1");
    EXPECT_FALSE(button.IsTouchable());

    ASSERT_TRUE(game.RunUntil([&] { return button.IsTouchable(); }, 6));
    game.Tap("BtnExpression");
    Elements::Touch(TouchPhase::Began, roulette.m_ExpressionItem1->GetMiddlePos());
    // The same 4 seconds closed an untouched roulette above.
    game.Run(4);
    EXPECT_TRUE(item.IsShown()) << "a held slot keeps the others open";
    // The choice follows the finger: slot 4 is sent although the press began on slot 1.
    Elements::Touch(TouchPhase::Moved, item.GetMiddlePos());
    game.Run(0.05);
    EXPECT_EQ(roulette.m_ExpressionItem4->m_CtrlSelected->SelectedPage(), "yes");
    Elements::Touch(TouchPhase::Ended, item.GetMiddlePos());
    game.Run(0.05);
    EXPECT_FALSE(button.IsTouchable());
    EXPECT_FALSE(item.IsShown());
}

} // namespace
} // namespace client
