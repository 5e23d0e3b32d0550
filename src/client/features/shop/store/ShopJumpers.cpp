// Jump links to a shop or a commodity.
#include "base/EngineLog.h"
#include "client/features/hall/home/HallJumps.h"
#include "client/features/progress/jump/Jumper.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/purchase/CommodityHelper.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/StoreEvents.h"
#include "client/features/shop/store/views/CanteenView.h"
#include "client/features/shop/store/views/PackageShopView.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/DataTableManager.h"
#include "config/records/ShopDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/UIManager.h"

namespace client::jumping {
namespace {

// Of the page or window that has the shop.
LockGate GateOf(config::ShopType type) {
    // Others has no page of its own, so it gets a default gate. Types without a case belong to the
    // package shop, as they do in OpenShop; keep the two in step when a type is added.
    switch (type) {
    case config::ShopType::Shop: return LockGate::Of(Feature::Shop);
    case config::ShopType::Canteen: return LockGate::Of(Feature::Canteen);
    case config::ShopType::Others: return {};
    default: return LockGate::Of(Feature::GiftBagShop);
    }
}

bool IsShopUnlocked(const JumpLink& link) {
    // Configuration mistakes are only logged. The lookup still runs, and a missing shop counts as
    // locked.
    if (link.ShopID == 0) EngineLog::Error("ShopJumper必须配置商店ID");
    const auto shop = config::DataTableManager::Instance().ConfigData()->GetShopByID(link.ShopID);
    if (!shop) EngineLog::Error(Format("商店跳转配置了不存在的商店ID: {0}", link.ShopID));
    // Both the page's gate and the shop's own condition must be open, because a page can be open
    // while one of its shops is still locked.
    return shop && GateOf(shop->Type).IsOpen() &&
           UnlockManager::IsUnlocked(shop->ShopUnlockCondition, shop->UnlockConditionOperation);
}

void ShowShopLockTips(const JumpLink& link) {
    const auto shop = config::DataTableManager::Instance().ConfigData()->GetShopByID(link.ShopID);
    // The shop's own text is shown only if its page can be entered; otherwise the page's gate is
    // what stops the player, and this text would name the wrong condition.
    if (shop && shop->Type != config::ShopType::Others && GateOf(shop->Type).TryPass())
        MessageBoxView::ShowTips(LocalizedStr(shop->ShopUnlockDesc));
}

void OpenShop(const JumpLink& link) {
    const auto shop = config::DataTableManager::Instance().ConfigData()->GetShopByID(link.ShopID);
    if (!shop || shop->Type == config::ShopType::Others) return;
    // The shop is a hall page, so whatever lies above the hall is closed first. The target shop is
    // sent before the page switch.
    if (shop->Type == config::ShopType::Shop) {
        CloseAboveHall();
        SendViewCmd(UICMD::ShopMainJumpTo, shop->Label, link.ShopID);
        SwitchToPage(Page::Shop);
    } else if (shop->Type == config::ShopType::Canteen) {
        // The canteen and the package shop are windows, so only what lies above that window is
        // closed. For the package shop the link's type picks the tab, and the shop id isn't passed
        // on.
        UIManager::Instance().CloseAllUIAboveUI<client::CanteenView>();
        CanteenView::JumpTo(shop->Type, shop->Label, link.ShopID);
    } else {
        UIManager::Instance().CloseAllUIAboveUI<client::PackageShopView>();
        PackageShopView::Show(PackageShopView::TypeOf(shop->Type));
    }
}

} // namespace

// This link depends on the commodity alone: it must be held and shown, whatever the gate of its
// shop's page says.
JUMPER(
    PurchasePopup,
    .IsUnlocked = [](const JumpLink& link) { return ShopController::Instance().IsUnLocked(link.CommodityID); },
    .ShowLockTips = [](const JumpLink&) { MessageBoxView::ShowTips(config::MessageType::CommodityLocked); },
    .JumpWnd =
        [](const JumpLink& link) {
            // Looked up again at the jump, since a refresh may have removed the commodity after
            // the unlock check. Then nothing opens.
            if (const auto commodity = ShopController::Instance().GetCommodity(link.CommodityID))
                CommodityHelper::OnCommodityClicked(*commodity);
        })

JUMPER(ShopView, .IsUnlocked = IsShopUnlocked, .ShowLockTips = ShowShopLockTips, .JumpWnd = OpenShop)

} // namespace client::jumping
