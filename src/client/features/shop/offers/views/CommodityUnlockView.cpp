#include "client/features/shop/offers/views/CommodityUnlockView.h"

#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "client/features/hall/home/HallEntryListController.h"
#include "client/features/hall/home/HallEvents.h"
#include "client/features/hall/home/IEntry.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/shop/giftbags/GiftBagAscendController.h"
#include "config/enums/PurchasePopupType.h"
#include "config/records/GiftBagTriggerDefine.h"
#include "framework/mvc/BaseController.h"
#include "platform/ui/Controller.h"

#include <algorithm>

namespace client {

VIEW(CommodityUnlockView)

namespace {

using config::AutoEjectType;
using config::HallSideEntryType;
using CtrlType = CommodityUnlockView::CtrlType;

constexpr std::pair<AutoEjectType, CtrlType> UnlockKinds[] = {
    {AutoEjectType::GrowthReward, CtrlType::GrowthReward},
    {AutoEjectType::HeroCultivation, CtrlType::HeroCultivation},
    {AutoEjectType::SkillStonGift, CtrlType::SkillStone},
    {AutoEjectType::MiniMonthCard, CtrlType::MiniMonthlyCard},
    {AutoEjectType::BigMonthCard, CtrlType::BigMonthlyCard},
    {AutoEjectType::GiftBagAscend, CtrlType::Ascend},
    {AutoEjectType::CharacterLvGift, CtrlType::CharacterLv},
    {AutoEjectType::FirstCharge2, CtrlType::FirstCharge2},
    {AutoEjectType::RetinueMonthCard, CtrlType::RetinueMonthlyCard},
};

// Returns nullopt for offers that are found in the shop.
std::optional<HallSideEntryType> EntryOf(CtrlType type) {
    switch (type) {
    case CtrlType::GrowthReward: return HallSideEntryType::GiftBagGrowthReward;
    case CtrlType::HeroCultivation: return HallSideEntryType::GeneralGiftBagHeroCultivation;
    case CtrlType::CharacterLv: return HallSideEntryType::GeneralGiftBagCharacterLv;
    case CtrlType::PiggyBank: return HallSideEntryType::PiggyBankEntry;
    case CtrlType::SkillStone: return HallSideEntryType::GiftBagSkillStone;
    case CtrlType::MiniMonthlyCard: return HallSideEntryType::FirstCharge;
    case CtrlType::BigMonthlyCard:
    case CtrlType::RetinueMonthlyCard: return HallSideEntryType::GiftBagBigMonthCard;
    case CtrlType::Ascend: return HallSideEntryType::GeneralGiftBagAscend;
    case CtrlType::FirstCharge2: return HallSideEntryType::FirstCharge2;
    default: return std::nullopt;
    }
}

} // namespace

std::optional<CtrlType> CommodityUnlockView::KindOf(const TriggerGift& gift) {
    for (const auto& [kind, type] : UnlockKinds)
        if (kind == gift.Kind()) return type;
    const auto commodity = gift.FirstCommodity();
    if (!commodity) return std::nullopt;
    const config::PurchasePopupType popup = commodity->PurchasePopupType();
    if (popup == config::PurchasePopupType::HeroGiftPack) return CtrlType::Hero;
    if (popup >= config::PurchasePopupType::ProgressGiftPack1 && popup <= config::PurchasePopupType::ProgressGiftPack9)
        return CtrlType::Progress;
    return std::nullopt;
}

void CommodityUnlockView::Show(CtrlType type, Action endCall, TriggerGift* gift) {
    const ShowEnd end([type, endCall] {
        if (!EntryOf(type)) SendViewCmd(UICMD::PlayHallViewShopUnlockTransition);
        if (endCall) endCall();
    });
    const auto present = [&](FlightView& view) { dynamic_cast<CommodityUnlockView&>(view).Present(type, gift); };
    Open<CommodityUnlockView>(present, end);
}

void CommodityUnlockView::Present(CtrlType type, TriggerGift* gift) {
    ctrlType_ = type;
    gift_ = gift;
    ContentPanel()->GetController("CtrlType")->TrySetSelectedIndex(static_cast<int>(type));
    Icon().GetController("CtrlType")->TrySetSelectedIndex(static_cast<int>(type));
    std::string icon;
    if (type == CtrlType::Hero && gift && gift->FirstCommodity())
        for (const Ref<StuffData>& stuff : gift->FirstCommodity()->GetDisplayStuffs())
            if (icon.empty() && stuff->Type == config::GoodsType::Hero) icon = stuff->Icon(IconType::MediumIcon);
    if (type == CtrlType::Ascend && gift)
        if (const auto bag = GiftBagAscendController::Instance().GetGiftBagAscendData(gift->Define.AutoEjectValue))
            icon = bag->UnlockFlyIcon();
    ShowIcon(icon, 0.26f);
    Leave();
}

Vector2 CommodityUnlockView::Target() const {
    const auto hall = HallView::Current();
    if (!hall) {
        GAME_ERROR("商品通用解锁效果，找不到HallView, CtrlType: {0}", static_cast<int>(ctrlType_));
        return {};
    }
    const auto entry = EntryOf(ctrlType_);
    if (!entry) return hall->GetNavButtonPosition(HallNavItem::Shop);
    const EntryFilter isOfGift = [this](const IEntry& one) {
        const auto* button = dynamic_cast<const ITriggerGiftEntry*>(&one);
        return !gift_ || !button || button->Gift == gift_;
    };
    const HallEntryListController& entries = HallEntryListController::Instance();
    Vector2 position;
    if (entries.TryGetHallEntryComponentPosition(*entry, position, isOfGift)) return position;
    Vector2 group;
    if (entries.TryGetHallEntryComponentPosition(HallSideEntryType::GiftBagEntry, group)) return group;
    GAME_LOG_T(LogTag::FeatureUnlock, "没有找到对应按钮, ctrlType: {0}", static_cast<int>(ctrlType_));
    return position;
}

} // namespace client
