#include "client/rooms/PlayBack.h"
#include "client/run/CurrentRun.h"
#include "client/run/InputDispacher.h"
#include "client/run/ScopedPause.h"
#include "client/support/Elements.h"
#include "client/support/GameTest.h"
#include "client/support/ShownRun.h"
#include "client/ui/battle/story/DramaDialogBubble.h"
#include "client/ui/battle/story/DramaDialogMainView.h"
#include "client/ui/battle/story/StoryNarrateView.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/time/TimeScale.h"
#include "platform/ui/Root.h"

namespace client {
namespace {

class StoriesTest : public AdvancedTest {
protected:
    static constexpr int32_t StoryRoom = 41;
    static constexpr int32_t Question = 307;
    static constexpr int32_t ReplyToFirst = 310;
    static constexpr int32_t ReplyToSecond = 311;

    bool Opens(NamedView view) {
        return game.RunUntil([&] { return game.IsOpen(view); }, 15);
    }
    bool Says(int32_t textID) {
        return game.RunUntil([&] { return game.Shows(LocalizedStr(textID)); }, 15);
    }
    void Finger(TouchPhase phase) {
        Elements::Touch(phase, {540, 500});
        game.Run(0.05);
    }
    void TapScreen() {
        Finger(TouchPhase::Began);
        Finger(TouchPhase::Ended);
    }
    void ReadNarration() {
        ASSERT_TRUE(Opens("StoryNarrateView"));
        game.Run(3.5);
        TapScreen();
    }
};

TEST_F(StoriesTest, AStoryIsReadAndAnsweredAndLeavesNothingOnTheScreen) {
    ShownRun run(game, {.rooms = {StoryRoom}, .hasStories = true});
    EXPECT_TRUE(game.IsOpen("StoryBlackView"));
    ASSERT_TRUE(Opens("StoryNarrateView"));
    EXPECT_FALSE(game.IsOpen("StoryBlackView"));
    TapScreen(); // too early
    game.Run(5);
    EXPECT_TRUE(game.Find("item2"));
    EXPECT_FALSE(game.Find("item3"));
    TapScreen();

    ASSERT_TRUE(Opens("StoryChoiceMainView"));
    game.Run(5);
    EXPECT_TRUE(game.Shows(LocalizedStr(Question))); // it waits for the answer
    game.Tap("StoryChoiceMainView/list/1");
    ASSERT_TRUE(Says(ReplyToSecond));
    EXPECT_FALSE(game.Shows(LocalizedStr(Question)));
    {
        const Subscription pause = ScopedPause::Hold();
        TapScreen();
        TapScreen();
        EXPECT_TRUE(game.Shows(LocalizedStr(ReplyToSecond))) << "skipped by the taps on the pause view";
    }
    TapScreen(); // completes the text
    EXPECT_TRUE(game.Shows(LocalizedStr(ReplyToSecond)));
    TapScreen(); // ends the wait
    game.Run(0.1);
    EXPECT_FALSE(game.Shows(LocalizedStr(ReplyToSecond)));

    ASSERT_TRUE(run.PlayUntil(ShownRun::IsFighting));
    for (const NamedView view : {"StoryOpen_0View", "StoryClose_0View", "FilmWndView", "StoryNarrateView"})
        EXPECT_FALSE(game.IsOpen(view)) << view;
    EXPECT_FALSE(game.Find("LoaderBubble"));
}

TEST_F(StoriesTest, APlaybackShowsTheStoryWithoutWaitingForTaps) {
    ShownRun run(game, {.rooms = {StoryRoom}, .hasStories = true});
    const std::string fight = CurrentRun::Instance().FightID;
    ReadNarration();
    ASSERT_TRUE(Opens("StoryChoiceMainView"));
    game.Tap("StoryChoiceMainView/list/1");
    ASSERT_TRUE(run.PlayUntil(ShownRun::IsFighting));
    InputDispacher::Quit();
    game.Run(5);
    ASSERT_TRUE(game.BackOutUntil([&] { return game.IsInHall(); }));

    ASSERT_TRUE(PlayBack(game, fight));
    ASSERT_TRUE(Says(Question));
    EXPECT_FALSE(game.IsOpen("StoryNarrateView"));
    ASSERT_TRUE(Says(ReplyToSecond));
    EXPECT_FALSE(game.Shows(LocalizedStr(Question)));
    EXPECT_FALSE(game.IsOpen("StoryChoiceMainView"));
}

TEST_F(StoriesTest, HoldingFastForwardsTakesTheFirstAnswerAndLeavesAPauseAlone) {
    ShownRun run(game, {.rooms = {StoryRoom}, .hasStories = true});
    ReadNarration();
    ASSERT_TRUE(Opens("FilmWndView"));
    Finger(TouchPhase::Began);
    game.Run(0.3);
    EXPECT_EQ(TimeScale::Get(), 1);
    game.Run(0.4);
    EXPECT_EQ(TimeScale::Get(), 3);
    ASSERT_TRUE(Says(ReplyToFirst));
    EXPECT_FALSE(game.IsOpen("StoryChoiceMainView"));
    {
        const Subscription pause = ScopedPause::Hold();
        Finger(TouchPhase::Ended);
        EXPECT_EQ(TimeScale::Get(), 0);
    }
    game.Run(0.1);
    EXPECT_EQ(TimeScale::Get(), 1);
}

TEST_F(StoriesTest, ANarrationShowsFourLinesAtMostAndEndsWithItsRun) {
    ShownRun run(game);
    run.PlayUntil(ShownRun::IsFighting);
    StoryNarrateView::Show({301});
    game.Run(3);
    StoryNarrateView::Show({302, 303, 304, 305, 306});
    game.Run(8);
    EXPECT_EQ(game.Text("item1/text"), LocalizedStr(302));
    EXPECT_EQ(game.Text("item4/text"), LocalizedStr(305));
    run.Leave();
    EXPECT_FALSE(game.IsOpen("StoryNarrateView"));
}

TEST_F(StoriesTest, BubblesStayOnTheScreenWhereverTheyAreSpoken) {
    ShownRun run(game);
    run.PlayUntil(ShownRun::IsFighting);
    const Vector2 screen = ui::Root::Inst().Size();
    for (const auto& [x, z, isBelow] : {std::tuple{6, 60, true}, {-30, 0, false}, {40, 0, false}}) {
        DramaDialogMainView::ShowDramaDialog({.localizerID = Question, .stayTime = 5, .roomPos = {x, 0, z}});
        game.Run(0.3);
        const ui::Element* box = game.Find("DramaDialogMainView/bg");
        ASSERT_TRUE(box);
        const Vector2 corner = box->LocalToRoot();
        EXPECT_TRUE(corner.x >= 0 && corner.x + box->Width() <= screen.x) << x;
        EXPECT_TRUE(corner.y >= 0 && corner.y + box->Height() <= screen.y) << z;
        EXPECT_EQ(game.Find("UpArrow") != nullptr, isBelow) << z;
    }
}

TEST_F(StoriesTest, AChatBubbleStaysForItsTimeAndUnknownOnesAreIgnored) {
    ShownRun run(game);
    run.PlayUntil(ShownRun::IsFighting);
    const auto chat = [&](int32_t id, double seconds) {
        InputDispacher::ChatBubble(id);
        game.Run(seconds);
    };
    chat(9999, 0.3);
    EXPECT_FALSE(game.Find("ChatBubbleView/bg"));
    chat(1, 1.5);
    EXPECT_TRUE(game.Find("ChatBubbleView/text"));
    chat(5, 1.5); // starts the time anew
    EXPECT_TRUE(game.Find("ChatBubbleView/Img"));
    EXPECT_FALSE(game.Find("ChatBubbleView/text"));
    game.Run(1.2);
    EXPECT_FALSE(game.Find("ChatBubbleView/bg"));
}

} // namespace
} // namespace client
