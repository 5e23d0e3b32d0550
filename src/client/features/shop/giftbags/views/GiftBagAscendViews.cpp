#include "client/features/shop/giftbags/views/GiftBagAscendViews.h"

#include "client/features/heroes/ascension/AscendWrapper.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/cells/RewardCell.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/shop/giftbags/views/FirstChargePreview.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/purchase/CommodityHelper.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/GiftBagAscendDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/GiftBagAscend.h"

#include <algorithm>

namespace client {

VIEW(GiftBagAscend0View)
VIEW(GiftBagAscend1View)

using UiToolkitExtension::RefreshValue;

void GiftBagAscendView::Show(int32_t giftBagID, Action endCall) {
    const auto bag = GiftBagAscendController::Instance().GetGiftBagAscendData(giftBagID);
    const auto gift = TriggerGiftController::Instance().GetTriggerGift(config::AutoEjectType::GiftBagAscend, giftBagID);
    if (!bag || !gift || !gift->FirstCommodity()) {
        if (endCall) endCall();
        return;
    }
    const int32_t viewID =
        bag->Define.CanUseUIType1 ? UIID::GetID<GiftBagAscend1View>() : UIID::GetID<GiftBagAscend0View>();
    Open(viewID, {Value(Ref<Commodity>(gift->FirstCommodity().Get())), Value(std::move(endCall)), Value(giftBagID)});
}

void GiftBagAscendView::OnShow() {
    bag_ = GiftBagAscendController::Instance().GetGiftBagAscendData(Param<int32_t>(2)).Get();
    OfferView::OnShow();
}

template <class Pane>
void GiftBagAscendView::ShowBag(Pane& pane) {
    StuffData::Stuffs held = CommodityHelper::GetTopBarShowStuffs(Offer());
    std::ranges::copy(bag_->FixedRewards, std::back_inserter(held));
    TopBar()->SetVisible(!held.empty());
    TopBar()->InitAsStuff(held);
    TopBar()->RefreshView();

    card_.Show(Offer(), {.name = {pane.m_TxtName},
                         .prices = {pane.m_BtnBuy},
                         .value = {pane.m_SuperValuable->m_txtValue, "value"},
                         .hasTime = pane.m_CtrlShowCD,
                         .time = {pane.m_TxtCD, "CD"}});
    SelectPage(pane.m_CtrlShowSuperValue, bag_->HasAnyTargetReward() || Offer().SuperValuable() <= 0);
    pane.m_LoaderBox->SetUrl(bag_->IconURL());
    StuffData::Stuffs rewards = GeneralStuffShow::GeneralSortList(bag_->RewardStuffs);
    std::ranges::copy(GeneralStuffShow::GeneralSortList(bag_->FixedRewards), std::back_inserter(rewards));
    GeneralStuffShow::FillRewards(pane.m_ListReward, rewards);
    SelectPage(pane.m_CtrlShowFormula, !bag_->HasAnyTargetReward() || bag_->TargetStuffs.empty());
}

// --- the plain window

void GiftBagAscend0View::OnBind(ui::Component& pane) {
    OfferView::OnBind(pane);
    main_ = pane.As<ui::GiftBagAscend::UI_GiftBagAscend0Wnd>();
    main_->m_BtnBuy->OnClick().Set(Bind(this, [this] { Buy(); }));
}

void GiftBagAscend0View::RefreshOffer() {
    ShowBag(*main_);
    const AscendRank rank{bag_->TargetQuality(), bag_->TargetAscendLv()};
    RefreshValue(main_->m_TxtDesc, "Quality", rank.QualityText() + rank.LevelText());
    RefreshValue(main_->m_TxtDesc, "Name", bag_->TargetName());
}

// --- the richer window

void GiftBagAscend1View::OnBind(ui::Component& pane) {
    OfferView::OnBind(pane);
    main_ = pane.As<ui::GiftBagAscend::UI_GiftBagAscend1Wnd>();
    main_->m_BtnBuy->OnClick().Set(Bind(this, [this] { Buy(); }));
}

void GiftBagAscend1View::RefreshOffer() {
    main_->m_CtrlType->TrySetSelectedIndex(bag_->Define.UIType);
    ShowBag(*main_);
    ShowFormula();
    ShowFirstChargePreview(*main_->m_CtrlShowFirstCharge, main_->m_FirstChargeListReward);
}

// So many of the first reward, and the item as it is, make the item as it will be.
void GiftBagAscend1View::ShowFormula() {
    if (bag_->TargetStuffs.empty() || bag_->RewardStuffs.empty()) return SelectPage(main_->m_CtrlShowFormula, 1);
    const StuffData& first = *bag_->RewardStuffs.front();
    int32_t num = 0;
    for (const Ref<StuffData>& reward : bag_->RewardStuffs)
        if (reward->IsSimilar(first)) num += std::max(1, reward->Num);
    ui::GiftBagAscend::UI_AscendCom& formula = *main_->m_AscendCom;
    const auto show = [](ui::Element* cell, const Ref<StuffData>& stuff) {
        GeneralStuffShow::RefreshAsReward(cell, stuff);
        if (auto* reward = dynamic_cast<ui::General::UI_GeneralRewardCom*>(cell)) reward->SetNumVisible(false);
    };
    show(formula.m_AddCom1, bag_->RewardStuffs.front());
    show(formula.m_AddCom2, bag_->CurrentStuffs.front());
    show(formula.m_Result, bag_->TargetStuffs.front());
    RefreshValue(formula.m_TxtNum, "num", num);
}

} // namespace client
