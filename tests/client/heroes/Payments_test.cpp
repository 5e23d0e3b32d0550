// Each payment of the heroes' screens: a second tap in the same moment must not pay again, and a lost answer must not
// leave the client with other holdings than the server's.
#include "client/features/heroes/ascension/views/AscendMainView.h"
#include "client/features/heroes/ascension/views/GeneralReturnView.h"
#include "client/features/heroes/equipment/EquipmentBagController.h"
#include "client/features/heroes/equipment/views/EquipmentStrengthenView.h"
#include "client/features/heroes/morph/views/MorphView.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/views/AbilityFocusView.h"
#include "client/features/heroes/roster/views/AwakenMainView.h"
#include "client/features/heroes/roster/views/HeroExpFodderReturnView.h"
#include "client/features/heroes/roster/views/HeroExpWindows.h"
#include "client/features/heroes/talents/views/TalentView.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/support/GameTest.h"
#include "client/support/HastyFinger.h"
#include "network/SandboxServer.h"

namespace client {
namespace {

// Both tests walk through the same table with one account, so a row finds the holdings that the
// rows before it left.
struct PaymentsTest : GameTest {
    PaymentsTest() : GameTest(TestAccount::Advanced, {.replyPatience = 500}) {} // many answers are lost
    // open brings up the view and picks what the payment needs, and the tests then wait for the
    // game to settle. button is the control whose tap sends the request that is counted under
    // message.
    struct Payment {
        const char* message;
        const char* button;
        std::function<void()> open;
    };
    // A message name stands in one row, so its count over the whole test belongs to that row
    // alone.
    const std::vector<Payment> payments = {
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
             EquipmentStrengthenView::Show(*EquipmentBagController::Instance().GetOwnAllEquip().front());
             game.Settle();
             game.Tap("BtnQuickly");
         }},
        {"RetinueAscend", "MessageBoxView/btnYes",
         [this] {
             // The request goes out with the question's yes button, so the picks and BtnAscend
             // belong to the opening; tapping BtnAscend twice would test the wrong control.
             AscendMainView::Show(AscendPart::Retinue);
             for (int pick = 0; pick < 2; pick++) {
                 game.Tap("ListBag/0");
                 game.Run(0.6);
             }
             game.Tap("BtnAscend");
         }},
        {"WeaponRecycle", "GeneralReturnView/BtnConfirm",
         [] { GeneralReturnView::Show(*HeroController::Instance().GetHeroData(1)->CurEquippedWeapon()); }},
    };
};

TEST_F(PaymentsTest, ADoubleTapPaysOnce) {
    for (const Payment& payment : payments) {
        SCOPED_TRACE(payment.message);
        payment.open();
        game.Settle();
        TapHastily(game, payment.button, 2);
        // A second request, if there were one, has to be on its way before the count is read.
        game.Settle();
        EXPECT_EQ(game.RequestCount(payment.message), 1);
        game.ReturnToHall();
    }
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(PaymentsTest, ALostAnswerLeavesTheServersHoldings) {
    for (const Payment& payment : payments) {
        SCOPED_TRACE(payment.message);
        payment.open();
        game.Settle();
        // The answers are cut before the tap, and this lasts until the request has been counted.
        // Lifted sooner, it could let the answer through, and the row would test nothing.
        game.Server().Command("misbehave cut=1");
        TapHastily(game, payment.button, 1);
        ASSERT_TRUE(game.RunUntil([&] { return game.RequestCount(payment.message) > 0; }));
        game.Server().Command("misbehave");
        // The five seconds and the way back to the hall let the client get over the lost answer
        // before the next row.
        game.Run(5);
        game.ReturnToHall();
    }
    // One comparison after the loop covers what all the rows left behind.
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
