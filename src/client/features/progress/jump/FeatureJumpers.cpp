// Jumps to shops, heroes, talents and idle production.
#include "base/EngineLog.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/daily/idle/views/AfkMainView.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/items/tokens/views/EnergyPurchaseWnd.h"
#include "client/features/progress/jump/Jumper.h"
#include "client/features/progress/newfeatures/NewFeatureUnlockController.h"
#include "client/features/progress/shows/AfkUnlockShows.h"
#include "client/features/progress/shows/UnlockShows.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/gacha/GachaEvents.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/shop/purchase/CommodityHelper.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/StoreEvents.h"
#include "client/features/shop/store/views/CanteenView.h"
#include "client/features/shop/store/views/PackageShopView.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/DataTableManager.h"
#include "config/Global.h"
#include "config/records/AfkProjectDefine.h"
#include "config/records/AfkTeamDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/ShopDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/UIManager.h"

namespace client {

// Declared only, since these views are opened by type through BringUp and GetID.
class AfkAccelerateView;
class AfkTeamView;
class AfkTreasureInfoView;

namespace jumping {
namespace {

// --- shops

bool IsShopUnlocked(const JumpLink& link) {
    // Both errors are only logged and the check goes on; a shop that isn't found counts as locked.
    if (link.ShopID == 0) EngineLog::Error("ShopJumper必须配置商店ID");
    const auto shop = config::DataTableManager::Instance().ConfigData()->GetShopByID(link.ShopID);
    if (!shop) EngineLog::Error(Format("商店跳转配置了不存在的商店ID: {0}", link.ShopID));
    return shop && UnlockManager::IsUnlocked(shop->ShopUnlockCondition, shop->UnlockConditionOperation);
}

void ShowShopLockTips(const JumpLink& link) {
    const auto shop = config::DataTableManager::Instance().ConfigData()->GetShopByID(link.ShopID);
    // Shops of type Others stay silent here, just as OpenShop opens nothing for them.
    if (shop && shop->Type != config::ShopType::Others) MessageBoxView::ShowTips(LocalizedStr(shop->ShopUnlockDesc));
}

void OpenShop(const JumpLink& link) {
    const auto shop = config::DataTableManager::Instance().ConfigData()->GetShopByID(link.ShopID);
    if (!shop || shop->Type == config::ShopType::Others) return;
    // Shop is a page of the hall, so everything above the hall is closed. The canteen and the
    // package shop are views of their own, and only what lies above them is closed.
    if (shop->Type == config::ShopType::Shop) {
        CloseAboveHall();
        SendViewCmd(UICMD::ShopMainJumpTo, shop->Label, link.ShopID);
        SwitchToPage(Page::Shop);
    } else if (shop->Type == config::ShopType::Canteen) {
        UIManager::Instance().CloseAllUIAboveUI<client::CanteenView>();
        CanteenView::JumpTo(shop->Type, shop->Label, link.ShopID);
    } else {
        UIManager::Instance().CloseAllUIAboveUI<client::PackageShopView>();
        PackageShopView::Show(PackageShopView::TypeOf(shop->Type));
    }
}

void OpenGacha(const JumpLink&) {
    // Read before the windows close, so that closing them can't change the answer. If it is false,
    // the jump ends with the hall's unlocks instead of the shop page.
    const bool hasPlayed = HasPlayed(UnlockFeature::Shop);
    CloseAboveHall();
    if (!hasPlayed) return TriggerHallUnlocks();
    SendViewCmd(UICMD::RefreshGachaMainView);
    SwitchToPage(Page::Shop);
}

// --- heroes and talents

void ShowHeroLockTips(const JumpLink&) {
    const LockGate gate = LockGate::Of(Feature::HeroTab);
    int32_t index = -1;
    if (UnlockManager::IsUnlockedWithIndex(gate.Conditions, gate.Relation, index)) return;
    // The index selects the text of the condition that was reported. With two texts, index 1 shows
    // the second, while -1 or 2 shows nothing.
    if (index >= 0 && static_cast<size_t>(index) < gate.Texts.size())
        MessageBoxView::ShowTips(LocalizedStr(gate.Texts[static_cast<size_t>(index)]));
}

void OpenHeroPage(const JumpLink& link) {
    // Returns before anything is closed, unlike the same check in OpenGacha and OpenPublicTalent,
    // which close the windows above the hall first.
    if (!HasPlayed(UnlockFeature::HeroPage)) return ShowUnlockOnPage(Page::Adventure);
    CloseAboveHall();
    HallView::Show(false, HallNavItem::Adventure);
    SwitchToPage(Page::Hero);
    // The tab is chosen before the hero. A HeroID of 0 means that the link names no hero, and only
    // the tab changes.
    SendViewCmd(UICMD::SwitchHeroTab, static_cast<HeroWndTab>(link.HeroWndTab));
    if (link.HeroID != 0) SendViewCmd(UICMD::SwitchHeroTabHeroID, link.HeroID);
}

void OpenPublicTalent(const JumpLink&) {
    if (!HasPlayed(UnlockFeature::PublicTalent)) {
        CloseAboveHall();
        return TriggerHallUnlocks();
    }
    SwitchToPage(Page::PublicTalent);
    CloseAboveHall();
    // While the feature's unlock is still waiting to be played, the later switch wins and the
    // player ends up on the adventure page.
    if (NewFeatureUnlockController::Instance().GetWaitingPlayingUnlockFeature(UnlockFeature::PublicTalent))
        SwitchToPage(Page::Adventure);
}

// --- idle production

// A link's InfoWndType.
enum AfkWindow { AfkMain, AfkAcceleration, AfkTreasure, AfkTeam };

bool IsAfkUnlocked(const JumpLink& link) {
    const AfkController& idle = AfkController::Instance();
    // Each window has its own rule. One unlocked slot or project is enough for the team or
    // treasure window, and an empty list counts as locked. The main window, like a type that isn't
    // listed, depends on the gate of the whole feature.
    switch (link.InfoWndType) {
    case AfkTeam: return std::ranges::any_of(idle.GetAfkSlots(), [](const auto& slot) { return slot->IsUnlocked; });
    case AfkTreasure:
        return std::ranges::any_of(idle.GetAfkProjects(), [](const auto& one) { return one->IsUnlock(); });
    case AfkAcceleration: return idle.TotalTokenTimes() > 0;
    default: return LockGate::Of(Feature::Afk).IsOpen();
    }
}

// Works for any table whose rows have UnlockCondition and UnlockText. The first row speaks for the
// whole window, so table order matters: its text is shown even if a later row would unlock
// earlier. An empty table shows nothing.
template <class Rows>
void ShowLockOfFirstRow(const Rows& rows) {
    if (!rows.empty()) LockGate{.Conditions = rows[0].UnlockCondition, .Texts = rows[0].UnlockText}.ShowLockedText();
}

void ShowAfkLockTips(const JumpLink& link) {
    const auto tables = config::DataTableManager::Instance().ConfigData();
    const auto levels = config::Global::Define()->AfkQuickenTokenTimeCondition;
    switch (link.InfoWndType) {
    case AfkTeam: return ShowLockOfFirstRow(tables->AfkTeam);
    case AfkTreasure: return ShowLockOfFirstRow(tables->AfkProject);
    case AfkAcceleration:
        // The first level in the list is the number put into the message; an empty list gives no
        // tip.
        if (!levels.empty()) MessageBoxView::ShowTips(config::MessageType::InsufficientCharacterLv, levels[0]);
        return;
    default: LockGate::Of(Feature::Afk).ShowLockedText();
    }
}

void OpenAfk(const JumpLink& link) {
    // Asked for all four windows, so even an unlocked team or treasure window isn't opened before
    // the entry has played.
    if (!HasPlayed(UnlockFeature::AfkEntry)) {
        CloseAboveHall();
        return TriggerHallUnlocks();
    }
    switch (link.InfoWndType) {
    case AfkMain: UIManager::Instance().CloseAllUIAboveUI<client::AfkMainView>(); return AfkMainView::ShowFromEntry();
    case AfkAcceleration: return BringUp<client::AfkAccelerateView>();
    case AfkTreasure: {
        const auto show = ShowSysManager::Instance().TryGetSys<AfkIncomEntryUnlockShow>();
        // While the entry's unlock show holds data, the main view comes up instead of the treasure
        // window. The team window below follows the same rule with its own show.
        const bool isShowDue = show && show->Data;
        return BringUp(isShowDue ? UIID::GetID<client::AfkMainView>() : UIID::GetID<client::AfkTreasureInfoView>());
    }
    case AfkTeam: {
        const auto show = ShowSysManager::Instance().TryGetSys<AfkTeamSettingEntryUnlockShow>();
        return BringUp(show && show->Data ? UIID::GetID<client::AfkMainView>() : UIID::GetID<client::AfkTeamView>());
    }
    }
}

} // namespace
} // namespace jumping

// Takes the same path as a click on the commodity, so a jump and a click can't drift apart. If the
// commodity isn't found, nothing happens.
const Jumper PurchasePopupJumper{
    .IsUnlocked = [](const JumpLink& link) { return ShopController::Instance().IsUnLocked(link.CommodityID); },
    .ShowLockTips = [](const JumpLink&) { MessageBoxView::ShowTips(config::MessageType::CommodityLocked); },
    .JumpWnd =
        [](const JumpLink& link) {
            if (const auto commodity = ShopController::Instance().GetCommodity(link.CommodityID))
                CommodityHelper::OnCommodityClicked(*commodity);
        },
};

// Sets no lock check and no tip, so both keep the defaults of Jumper.
const Jumper PurchasedEnergyMainJumper{
    .JumpWnd =
        [](const JumpLink&) {
            UIManager::Instance().CloseAllUIAboveUI<EnergyPurchaseWnd>();
            EnergyPurchaseWnd::Show();
        },
};

// The three functions share no state; each looks the shop up again by the link's ShopID.
const Jumper ShopJumper{
    .IsUnlocked = jumping::IsShopUnlocked,
    .ShowLockTips = jumping::ShowShopLockTips,
    .JumpWnd = jumping::OpenShop,
};

// The controller decides about the lock, but the tip comes from the Gashapon gate. The two have to
// agree, or the player reads the wrong reason.
const Jumper GachaJumper{
    .CloseAllWnd = true,
    .IsUnlocked = [](const JumpLink&) { return GashaponController::Instance().IsUnLocked(); },
    .ShowLockTips = [](const JumpLink&) { LockGate::Of(Feature::Gashapon).ShowLockedText(); },
    .JumpWnd = jumping::OpenGacha,
};

// The check and the tip read the same HeroTab gate. An open gate alone doesn't lead to the page,
// as OpenHeroPage also asks whether the unlock has played.
const Jumper HeroJumper{
    .CloseAllWnd = true,
    .IsUnlocked = [](const JumpLink&) { return LockGate::Of(Feature::HeroTab).IsOpen(); },
    .ShowLockTips = jumping::ShowHeroLockTips,
    .JumpWnd = jumping::OpenHeroPage,
};

const Jumper PublicTalentJumper{
    .IsUnlocked = [](const JumpLink&) { return LockGate::Of(Feature::PublicTalent).IsOpen(); },
    .ShowLockTips = [](const JumpLink&) { LockGate::Of(Feature::PublicTalent).ShowLockedText(); },
    .JumpWnd = jumping::OpenPublicTalent,
};

// All three functions choose by the link's InfoWndType, so a new window needs a case in each of
// them.
const Jumper AfkJumper{
    .IsUnlocked = jumping::IsAfkUnlocked,
    .ShowLockTips = jumping::ShowAfkLockTips,
    .JumpWnd = jumping::OpenAfk,
};

} // namespace client
