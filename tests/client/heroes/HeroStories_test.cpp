/*
 * Follows one hero story through the interface: an upgrade opens it, the hero page marks it as
 * unread, and a tap on it collects its reward. Both states are read as page names of UI
 * controllers.
 */
#include "client/features/heroes/roster/views/HeroStoryViews.h"
#include "client/support/GameTest.h"
#include "ui/Hero.h"

namespace client {
namespace {

struct HeroStoriesTest : AdvancedTest {};

TEST_F(HeroStoriesTest, ALevelOpensAStoryThatIsReadOnceItsRewardIsCollected) {
    const auto page = [&] {
        return game.Find("listStories/0")->As<ui::Hero::UI_StoryItem>()->m_ctrlRewardState->SelectedPage();
    };
    const auto hasUnread = [&] {
        return game.Find("BtnHeroDesc")->As<ui::Hero::UI_Btn_HeroInfo>()->m_ctrlHaveUnreadStory->SelectedPage();
    };
    game.Tap("BtnHero");
    game.Run(1);
    EXPECT_EQ(hasUnread(), "No");
    game.Tap("BtnImprove");
    game.Tap("BtnUpgrade");
    game.Run(1);
    EXPECT_EQ(hasUnread(), "Yes");
    game.Tap("BtnHeroDesc");
    EXPECT_EQ(page(), "Unreceived");
    game.Tap("listStories/0");
    game.Run(1);
    ASSERT_TRUE(game.IsOpen("GeneralRewardView"));
    // The first step back closes the reward and must leave the story window open. The item is read
    // after the second.
    game.PressBack();
    game.Run(1);
    EXPECT_TRUE(game.IsOpen("HeroStoryView"));
    game.PressBack();
    EXPECT_EQ(page(), "Received");
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
