// Jump links to the capsule machines.
#include "client/features/hall/home/HallJumps.h"
#include "client/features/progress/jump/Jumper.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/shop/gacha/GachaEvents.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/StoreEvents.h"
#include "config/enums/CustomizedFunctionsType.h"
#include "config/records/ShopDefine.h"
#include "framework/mvc/BaseController.h"

#include <algorithm>

namespace client::jumping {
namespace {

// The first shop on the hall's page that sells draws.
Ref<ShopData> ShopWithMachines() {
    // The list's order decides when several shops fit. Shops that fail their show condition are
    // passed over, even if they sell draws.
    for (const Ref<ShopData>& shop : ShopController::Instance().GetShopByType(config::ShopType::Shop))
        if (ShopController::IsShopSatisfyShowCondition(shop) &&
            std::ranges::any_of(shop->Commodities, [](const Ref<Commodity>& one) {
                // One such commodity is enough; the shop may sell other things too.
                return one->CustomizedFunctionsType() == config::CustomizedFunctionsType::Gashapon;
            }))
            return shop;
    return nullptr;
}

void OpenGacha(const JumpLink&) {
    // The shop itself may still be locked although the machines' own check below has passed; the
    // player is then shown the unlock on the adventure page.
    if (!HasPlayed(UnlockFeature::Shop)) return ShowUnlockOnPage(Page::Adventure);
    CloseAboveHall();
    SendViewCmd(UICMD::RefreshGachaMainView);
    // Without a fitting shop the jump still ends on the shop page, just without choosing a shop
    // there.
    if (const Ref<ShopData> shop = ShopWithMachines())
        SendViewCmd(UICMD::ShopMainJumpTo, shop->ShopDefine.Label, shop->ID);
    SwitchToPage(Page::Shop);
}

} // namespace

// The link asks the controller whether it is unlocked, but the text for a locked one comes from
// the feature's gate.
JUMPER(
    Gacha, .CloseAllWnd = true,
    .IsUnlocked = [](const JumpLink&) { return GashaponController::Instance().IsUnLocked(); },
    .ShowLockTips = [](const JumpLink&) { LockGate::Of(Feature::Gashapon).ShowLockedText(); }, .JumpWnd = OpenGacha)

} // namespace client::jumping
