// A second tap in the same moment must not pay a second time.
#include "client/features/ascension/views/GeneralReturnView.h"
#include "client/features/bag/views/KnapsackView.h"
#include "client/features/equipment/EquipmentBagController.h"
#include "client/features/equipment/views/EquipmentStrengthenView.h"
#include "client/features/heroes/views/AbilityFocusView.h"
#include "client/features/heroes/views/AwakenMainView.h"
#include "client/features/heroes/views/HeroExpFodderReturnView.h"
#include "client/features/heroes/views/HeroExpWindows.h"
#include "client/features/morph/views/MorphView.h"
#include "client/features/talents/views/TalentView.h"
#include "client/support/Client.h"
#include "client/support/Elements.h"
#include "client/support/GameTest.h"

namespace client {
namespace {

// The cases share TapTwice, which finds a button by its path and touches it the way a finger
// would, so a button that is covered or missing fails the case before any request is counted.
struct DoubleTapTest : AdvancedTest {
    // The clock doesn't wait for the server between the taps.
    void TapTwice(std::string_view button) {
        ui::Element* target = game.Find(button);
        ASSERT_TRUE(target) << button;
        // The point is taken once, before the first tap. The second tap then lands on the same
        // spot even if the first has closed the window or covered the button.
        const auto point = Elements::ReachablePoint(*target);
        ASSERT_TRUE(point) << button;
        for (int tap = 0; tap < 2; tap++)
            for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
                Elements::Touch(phase, *point);
                // One frame follows each touch, so both taps take four frames, about 67 ms.
                // Settling between them would let the first answer arrive and make them two
                // ordinary taps.
                game.Client().application.Step(1.0 / 60);
            }
        game.Settle();
    }
};

TEST_F(DoubleTapTest, PaysOnce) {
    const struct {
        const char* message;
        const char* button;
        // Brings up the window that holds the button, with whatever has to be chosen before the
        // button can pay.
        std::function<void()> open;
    } cases[] = {
        {"PurchaseHeroUpgradeFodder", "BtnPurchase", [] { HeroExpFodderPurchasePopupView::Show(1); }},
        {"UpgradeHero", "HeroLvFastForwardWnd/BtnYes", [] { HeroLvFastForwardWnd::Show(1); }},
        {"RecycleHeroExp", "HeroExpFodderReturnView/BtnYes", [] { HeroExpFodderReturnView::Show(1); }},
        {"AwakenHero", "AwakenMainView/BtnAwaken", [] { AwakenMainView::Show(2); }},
        {"ActivateTalent", "TalentView/BtnActivate", [] { TalentView::Show(1); }},
        {"WeaponStrengthen", "StuffInfo/ListBtn/0", [] { AbilityFocusView::Show(1, AscendPart::Weapon); }},
        {"SkillStoneStrengthen", "StuffInfo/ListBtn/0", [] { AbilityFocusView::Show(1, AscendPart::Smash); }},
        {"WeaponMorph", "BtnMorph",
         [this] {
             MorphView::Show(MorphView::ViewType::Morph, FilterPart::Weapon);
             game.Tap("ListBag/0");
             game.Run(1);
         }},
        {"StrengthenEquip", "EquipmentStrengthenView/BtnStrengthen",
         [this] {
             // Needs a player who owns at least one piece, because front() of an empty list is
             // undefined.
             EquipmentStrengthenView::Show(*EquipmentBagController::Instance().GetOwnAllEquip().front());
             game.Settle();
             game.Tap("BtnQuickly");
         }},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.message);
        one.open();
        game.Settle();
        TapTwice(one.button);
        // Exactly one: two would be a double payment, and none would mean that the taps didn't
        // reach a working button.
        EXPECT_EQ(game.RequestCount(one.message), 1);
        game.ReturnToHall();
    }
    // Compared once after all cases, which spend from the same player one after another.
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
