/*
 * Plays through the weapon and relic catalogues as a player would and compares what the lists show
 * with what the controllers hold. The first test counts weapon entries while filters are edited,
 * dropped, saved and combined. The second opens relics, logs in again and reads the viewed flag
 * back from the controller.
 */
#include "client/features/heroes/collection/BrochureController.h"
#include "client/features/heroes/collection/CardRelicController.h"
#include "client/features/heroes/collection/views/BrochureViews.h"
#include "client/support/GameTest.h"
#include "platform/ui/List.h"

namespace client {
namespace {

struct BrochuresTest : BeginnerTest {
    int Weapons() const { return dynamic_cast<ui::List&>(*game.Find("ListWeapons")).NumItems(); }
};

TEST_F(BrochuresTest, FiltersApplyOnlyWhenTheyAreSaved) {
    BrochureCatalogView::Show();
    game.Settle();
    const auto collected = static_cast<int>(BrochureController::Instance().CollectedWeaponID2NewDic.size());
    game.Tap("BtnWeaponCatalogItem");
    const int all = Weapons();
    // Strictly fewer, because with equal counts the owned filter would change nothing and the
    // checks below would prove nothing.
    ASSERT_LT(collected, all);

    // Leaves the panel open with unsaved edits. The caller ends the edit: BtnFold discards it, a
    // second tap on BtnOpenPanel applies it.
    const auto choose = [&](std::initializer_list<const char*> entries) {
        game.Tap("BtnOpenPanel");
        for (const char* entry : entries) game.Tap(Format("ListFilterTypes/{0}", entry));
    };
    choose({"2/ListFilters/1"}); // owned
    game.Tap("BtnFold");
    EXPECT_EQ(Weapons(), all) << "folding the panel drops the edits";
    choose({"2/ListFilters/1"});
    game.Tap("BtnOpenPanel");
    EXPECT_EQ(Weapons(), collected);
    choose({"2/ListFilters/0"}); // both
    game.Tap("BtnOpenPanel");
    EXPECT_EQ(Weapons(), all);
    choose({"0/ListFilters/0", "1/ListFilters/0"}); // shiny knives
    game.Tap("BtnOpenPanel");
    EXPECT_EQ(Weapons(), 1);
    game.Tap("ListWeapons/0");
    EXPECT_FALSE(game.IsOpen("GeneralWeaponPopupView")) << "it isn't collected";

    game.PressBack();
    game.PressBack();
    BrochureCatalogView::Show();
    game.Tap("BtnWeaponCatalogItem");
    EXPECT_EQ(Weapons(), all) << "the filters last as long as the entrance is open";
}

TEST_F(BrochuresTest, LookingAtARelicClearsItsMarkForGood) {
    CardRelicController& cards = CardRelicController::Instance();
    ASSERT_FALSE(cards.GetCardRelicAvailableList().empty());
    BrochureCatalogView::Show();
    game.Tap("BtnRelicCatalogItem");
    game.Tap("ListNotCollectItems/0");
    EXPECT_TRUE(game.IsOpen("CardRelicPopupView"));
    game.PressBack();
    game.Tap("ListCollectItems/0");
    EXPECT_TRUE(game.IsOpen("CardRelicPopupView"));
    // The flag is read only after a new login and a fresh request, so a mark kept just by the open
    // view would not pass.
    game.LogInAgain();
    BrochureController::Instance().RequestRefreshCardRelicBrochureInfo();
    game.Settle();
    EXPECT_TRUE(CardRelicController::Instance().GetCardRelicAvailableList().at(0)->IsViewed);
}

} // namespace
} // namespace client
