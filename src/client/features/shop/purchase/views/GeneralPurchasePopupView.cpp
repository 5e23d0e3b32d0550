/*
 * Runs one confirmation window in two modes, told apart by what lies in the first show parameter.
 * A Commodity there goes through ShowOffer, RefreshOffer fills the window, and the button calls
 * Buy. A PurchasePopupType there, passed as an int32_t, makes it a quick purchase:
 * RefreshQuickPurchase fills the window, and QuickPurchase checks the token balance before it runs
 * the caller's callback. OnShow must set isQuickPurchase_ before either path starts, because
 * RefreshKind reads it to decide whether to use Offer(). Parameters are read back by index, so the
 * Show overloads and their readers must agree on the order.
 */
#include "client/features/shop/purchase/views/GeneralPurchasePopupView.h"

#include "base/Logger.h"
#include "client/features/heroes/cards/CardPopups.h"
#include "client/features/heroes/cards/ModelPopups.h"
#include "client/features/heroes/equipment/EquipBaseData.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/cells/RewardCell.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "client/features/shop/purchase/Tips.h"
#include "client/features/shop/purchase/views/ButtonPurchase.h"
#include "client/features/shop/store/ShopController.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(GeneralPurchasePopupView)

void GeneralPurchasePopupView::Show(Commodity& commodity, bool autoClose, Action autoEjectEndCall) {
    UIManager::Instance().Close<GeneralPurchasePopupView>(); // an open one would keep its offer
    // Comes after the Close above, because OnHide removes this value; in the reverse order,
    // closing an open window could wipe the new ID.
    ConditionTypeParamHelper::SetValue(config::GuideConditionType::CurrentSelectedCommodity, commodity.ID);
    // Slots: 0 commodity, 1 end callback, 2 autoClose. The last two are swapped against this
    // method's own arguments.
    UIManager::Instance().Show<GeneralPurchasePopupView>(Ref<Commodity>(&commodity), std::move(autoEjectEndCall),
                                                         autoClose);
}

void GeneralPurchasePopupView::Show(int32_t commodityID, bool autoClose, Action autoEjectEndCall) {
    if (const auto commodity = ShopController::Instance().GetCommodity(commodityID))
        return Show(*commodity, autoClose, std::move(autoEjectEndCall));
    Tips::ShowTips(PurchaseFailedReason::CommodityNotExist);
    if (autoEjectEndCall) autoEjectEndCall();
}

void GeneralPurchasePopupView::Show(PurchasePopupType type, Ref<StuffData> purchaseStuff, Ref<StuffData> costStuff,
                                    Action onPurchaseCall) {
    // Both are dereferenced once the window shows. If one is null, no window opens and
    // onPurchaseCall isn't called.
    if (!purchaseStuff || !costStuff) return;
    UIManager::Instance().Show<GeneralPurchasePopupView>(static_cast<int32_t>(type), std::move(purchaseStuff),
                                                         std::move(costStuff), std::move(onPurchaseCall));
}

void GeneralPurchasePopupView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::General::UI_GeneralPurchasePopup>();
    main_->m_btnClose->OnClick().Set(Bind<&GeneralPurchasePopupView::CloseSelf>(this));
    // The detail handlers read Offer() when clicked, so binding them once is enough. RefreshKind
    // hides both buttons in a quick purchase, which has no commodity to read.
    main_->m_btnEquipDetail->OnClick().Set(Bind(this, [this] { GeneralEquipmentPopupView::Show(Offer().StuffData); }));
    main_->m_btnWeaponDetail->OnClick().Set(
        Bind(this, [this] { GeneralWeaponPopupView::Show(WeaponPopupType::Default, *Offer().StuffData); }));
}

void GeneralPurchasePopupView::OnShow() {
    main_->m_ExplainInfo->SetVisible(false);
    Ref<Commodity> commodity;
    isQuickPurchase_ = !TryGetParam(0, commodity);
    if (isQuickPurchase_)
        return RefreshQuickPurchase(static_cast<PurchasePopupType>(Param<int32_t>(0)), *Param<Ref<StuffData>>(1),
                                    Param<Ref<StuffData>>(2));
    Shown().Add(SwitchManager::Instance().Add(
        main_->m_BtnInfo, Bind(this, [this](bool isOn) { main_->m_ExplainInfo->SetVisible(isOn); })));
    ShowOffer(std::move(commodity), Param<Action>(1));
}

void GeneralPurchasePopupView::OnHide() {
    OfferView::OnHide();
    ConditionTypeParamHelper::RemoveValue(config::GuideConditionType::CurrentSelectedCommodity);
}

void GeneralPurchasePopupView::RefreshOffer() {
    const Commodity& commodity = Offer();
    main_->m_btnPurchase->RefreshView(commodity, 0);
    main_->m_btnPurchase->OnClick().Set(Bind(this, [this] { Buy(); }));
    RefreshPreview();
    const bool isEquipment = commodity.StuffType() == config::GoodsType::Equip;
    // Equipment passes 1 whatever its count, so RefreshName picks the page without a number: a
    // StuffNum of 5 gives page 1 for other goods and page 0 for equipment.
    RefreshName(commodity.Name(), isEquipment ? 1 : commodity.StuffNum());
    RefreshKind(commodity.StuffType());
    SelectPage(main_->m_CtrlQuality, commodity.QualityIdx());
    const std::string explanation = commodity.DetailDescribe();
    SelectPage(main_->m_ctrlShowExplain, !explanation.empty());
    main_->m_ExplainInfo->m_TxtContent->SetText(explanation);
    // Zero or less means there is no limit to show. With 5 permitted purchases and 2 left, the
    // page is "Yes" and the text gets cur 2 and max 5.
    main_->m_ctrlLimitPurchase->SetSelectedPageSilently(commodity.CanPurchaseTimes() < 1 ? "No" : "Yes");
    UiToolkitExtension::RefreshValues(main_->m_txtBuyTimes,
                                      {{"cur", commodity.RemainingStock()}, {"max", commodity.CanPurchaseTimes()}});
    main_->m_txtDec->SetText(commodity.Desc());
}

void GeneralPurchasePopupView::RefreshPreview() {
    const auto cell = main_->m_comCommodity->As<ui::General::UI_GeneralRewardCom>();
    GeneralStuffShow::RefreshAsReward(cell, Offer().StuffData, {.clickable = false});
    // These calls must follow RefreshAsReward, so that the commodity's own quality and icon
    // replace what the item data put there. The count is hidden since RefreshName puts it in the
    // title.
    cell->SetQuality(Offer().Quality());
    cell->SetNumVisible(false);
    if (Offer().PreviewType() == PreviewType::Icon) cell->SetPreviewIconUrl(Offer().Icon(IconType::MediumIcon));
}

void GeneralPurchasePopupView::RefreshKind(config::GoodsType type) {
    main_->m_ctrlType->TrySetSelectedPage(EnumName(type));
    // Testing the mode first keeps Offer() from being read in a quick purchase. Equipment still
    // held as EquipBaseData gets the random-attribute page in place of the detail button.
    const bool isUnrolled = !isQuickPurchase_ && dynamic_cast<EquipBaseData*>(Offer().StuffData.Get());
    SelectPage(main_->m_ctrlRandomAttr, isUnrolled);
    main_->m_btnEquipDetail->SetVisible(!isQuickPurchase_ && type == config::GoodsType::Equip && !isUnrolled);
    main_->m_btnWeaponDetail->SetVisible(!isQuickPurchase_ && type == config::GoodsType::Weapon);
}

void GeneralPurchasePopupView::RefreshName(const std::string& name, int32_t num) {
    SelectPage(main_->m_ctrlNameType, num != 1);
    UiToolkitExtension::RefreshValues(main_->m_txtTitle, {{"name", name}, {"num", num}});
}

void GeneralPurchasePopupView::OnBought() {
    // Slot 2 is autoClose for a commodity only; a quick purchase keeps its cost there and closes
    // in QuickPurchase.
    if (Param<bool>(2)) CloseSelf();
}

void GeneralPurchasePopupView::RefreshQuickPurchase(PurchasePopupType type, StuffData& stuff,
                                                    const Ref<StuffData>& cost) {
    constexpr int Affordable = 3, TooDear = 4;
    GeneralStuffShow::RefreshAsReward(main_->m_comCommodity, &stuff, {.clickable = false});
    if (stuff.Type != config::GoodsType::Fodder && stuff.Type != config::GoodsType::Equip &&
        stuff.Type != config::GoodsType::Token)
        GAME_LOG_T("GeneralPurchasePopupView", "没有{0}该类型的索引", stuff.Type);
    RefreshKind(stuff.Type);
    RefreshName(stuff.Name(), type == PurchasePopupType::TalentReset ? stuff.Num : 1);
    main_->m_txtDec->SetText(stuff.Describe());
    SelectPage(main_->m_ctrlShowExplain, 0);
    main_->m_ctrlLimitPurchase->SetSelectedPageSilently("No");

    const auto token = static_cast<config::Token>(cost->ID);
    ui::General::UI_ButtonPurchase& button = *main_->m_btnPurchase;
    button.RefreshCostType(false);
    button.m_loaderToken->SetUrl(cost->Icon(IconType::MiniIcon));
    button.m_txtNum->SetText(cost->DisplayNum());
    // Picks the look alone. The handler is set in both cases, and QuickPurchase checks the balance
    // again at the click.
    SelectPage(button.m_ctrlPurchase,
               TokenController::Instance().IsTokenEnough(token, cost->Num) ? Affordable : TooDear);
    button.OnClick().Set(Bind(this, [this, type, cost] { QuickPurchase(type, *cost); }));
    TopBar()->SetVisible(true);
    TopBar()->InitAsToken({token});
    TopBar()->RefreshView();
}

void GeneralPurchasePopupView::QuickPurchase(PurchasePopupType type, const StuffData& cost) {
    const bool isTalentReset = type == PurchasePopupType::TalentReset;
    // A talent reset is checked against Gem whatever ID the cost carries.
    const auto token = isTalentReset ? config::Token::Gem : static_cast<config::Token>(cost.ID);
    if (!TokenController::Instance().IsTokenEnough(token, cost.Num))
        MessageBoxView::ShowTips(isTalentReset ? config::MessageType::GemNotEnoughForTalentReset
                                               : config::MessageType::ShopPurchaseTokenNotEnough,
                                 cost.Name());
    else if (const auto onPurchase = Param<Action>(3))
        onPurchase();
    // Reached on each path: too few tokens, a finished callback, or no callback at all.
    CloseSelf();
}

} // namespace client
