/*
 * Checks the morphing of weapons and stones and the conversion of materials, each from choosing
 * list entries to the changed stock. The tests note how much is held, refuse a request where a
 * retry matters, and compare the stock after the refusal and after the success. The listed items
 * are turned into one string so that their kind, id and order are checked together.
 */
#include "client/features/heroes/cards/CardPopups.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/morph/views/MorphView.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/support/GameTest.h"
#include "framework/mvc/UIManager.h"

namespace client {
namespace {

struct MorphViewsTest : AdvancedTest {
    static int32_t Held(int32_t fodder) { return FodderController::Instance().GetCount(fodder); }
    std::string Listed() const {
        std::string items;
        // Children that are not cultivate cells are skipped. Every entry ends in a comma and a
        // space, the last one too, so expected strings need that ending.
        for (const auto& child : dynamic_cast<ui::List&>(*game.Find("ListBag")).Children())
            if (const auto cell = child->As<ui::General::UI_CultivateCom>())
                items += Format("{0} {1}, ", cell->Stuff()->Type, cell->Stuff()->ID);
        return items;
    }
};

TEST_F(MorphViewsTest, AnItemMorphsLevelByLevel) {
    MorphView::Show(MorphView::ViewType::Morph, FilterPart::Weapon);
    EXPECT_EQ(Listed(),
              "Weapon 11, Weapon 11, Weapon 12, Weapon 12, Weapon 13, Weapon 13, Fodder 22, Fodder 25, Fodder 26, ");
    game.Tap("ListBag/0");
    game.Run(1); // it flies into its place
    // The reference keeps this very item at hand for the level checks after the list is rebuilt
    // and views have closed. If the item cannot be morphed the cast gives null, and the assertion
    // below ends the test.
    const Ref<IMorphable> weapon = dynamic_cast<IMorphable*>(
        game.Find("CurrentMorphItem/StuffItem")->As<ui::General::UI_CultivateCom>()->Stuff().Get());
    ASSERT_TRUE(weapon);
    const int32_t material = Held(22);

    game.RefuseNext("WeaponMorph");
    game.Tap("BtnMorph");
    EXPECT_EQ(weapon->MorphLv(), 0);
    EXPECT_EQ(Held(22), material);
    game.Tap("BtnMorph"); // the target is still chosen
    EXPECT_TRUE(game.IsOpen("MorphSuccessView"));
    EXPECT_EQ(weapon->MorphLv(), 1);
    EXPECT_EQ(Held(22), material - 2);
    game.PressBack();

    // The most morphed of equal items comes first. Its ascension opens two levels.
    game.Tap("ListBag/0");
    // The second level costs 4 of material 22 after 2 for the first, hence 6 in total.
    game.Tap("BtnMorph");
    game.PressBack();
    EXPECT_EQ(weapon->MorphLv(), 2);
    EXPECT_EQ(Held(22), material - 6);
    game.Tap("ListBag/0");
    game.Tap("BtnMorph");
    // The button was tapped four times, so one tap sent nothing: both levels that the ascension
    // opens are used up by the last one.
    EXPECT_EQ(game.RequestCount("WeaponMorph"), 3);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(MorphViewsTest, AStoneMorphsInItsCard) {
    MorphView::Show(MorphView::ViewType::Morph, FilterPart::Smash);
    EXPECT_EQ(Listed(), "SkillStone 1, SkillStone 1, Fodder 23, ");
    // Entry 2 is the third in the list, Fodder 23, which must not become the target.
    game.Tap("ListBag/2");
    EXPECT_FALSE(dynamic_cast<MorphView&>(*UIManager::Instance().PeekUI()).TargetMorphStuff())
        << "a material was chosen";
    game.Tap("ListBag/0");
    game.Tap("BtnMorph");
    EXPECT_TRUE(game.IsOpen("MorphSuccessView"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(MorphViewsTest, TwoMaterialsBecomeAnother) {
    MorphView::Show(MorphView::ViewType::CoreTransform, FilterPart::All);
    const int32_t from = Held(22);
    const int32_t to = Held(26);
    // Each tap on the entry fills one slot, so the same material has to be tapped twice before the
    // transform button leads on.
    game.Tap("ListBag/0");
    game.Tap("BtnTransform"); // one slot is empty
    EXPECT_FALSE(game.IsOpen("MatTransformView"));
    game.Tap("ListBag/0");
    game.Tap("BtnTransform");
    game.Tap("BtnConfirm"); // nothing is chosen
    EXPECT_EQ(game.RequestCount("FodderConversion"), 0);
    game.Tap("ListTarget/1");
    // After the refusal the popup stays open with its target still chosen, so confirming again is
    // enough. Two of 22 then become one of 26.
    game.RefuseNext("FodderConversion");
    game.Tap("BtnConfirm");
    EXPECT_EQ(Held(22), from);
    EXPECT_TRUE(game.IsOpen("MatTransformView"));
    game.Tap("BtnConfirm");
    EXPECT_FALSE(game.IsOpen("MatTransformView"));
    EXPECT_EQ(Held(22), from - 2);
    EXPECT_EQ(Held(26), to + 1);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
