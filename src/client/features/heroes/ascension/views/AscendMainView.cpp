#include "client/features/heroes/ascension/views/AscendMainView.h"

#include "client/features/heroes/ascension/AscensionEvents.h"
#include "client/features/heroes/ascension/views/AscendBag.h"
#include "client/features/heroes/ascension/views/AscendResultViews.h"
#include "client/features/heroes/ascension/views/AscendRows.h"
#include "client/features/heroes/ascension/views/QuickAscendWnds.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/cards/RetinuePopup.h"
#include "client/features/heroes/cards/SkillStonePopup.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiComponentExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Waits.h"

#include <algorithm>

namespace client {

VIEW(AscendMainView, UICMD::AddItemToAscendShow, UICMD::ShowSkillStonePopupInfo, UICMD::CloseSkillStonePopupInfo,
     UICMD::PlaySkillStoneQuickAscendAnim, UICMD::CheckedQuickAscendResult)

using config::MessageType;

namespace {

enum AscendMainPage : int32_t { NoTarget, HasTarget, TargetAtTop };

} // namespace

void AscendMainView::Show(AscendPart part) {
    UIManager::Instance().Show<AscendMainView>(part);
}

void AscendMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::SkillStoneCultivation::UI_AscendMain>();
    main_->m_BtnClose->OnClick().Set(Bind<&AscendMainView::CloseSelf>(this));
    main_->m_BtnAscend->OnClick().Set(Bind(this, [this] { Shown().Run(OnAscendClickCall()); }));
    main_->m_CurrentAscendItem->m_SkillStone->OnClick().Set(Bind<&AscendMainView::OnCurrentAscendItemClick>(this));
    pane.OnClick().Add(Bind<&AscendMainView::ClosePopupView>(this));
    main_->m_CtrlGuideSelected->OnChanged().Set(Bind<&AscendMainView::OnCtrlGuideSelectedChanged>(this));

    ui::SkillStoneCultivation::UI_AscendBag& bag = *main_->m_Bag;
    bag.m_ListBag->OnScrollEnd().Set(Bind<&AscendMainView::PointAtFirstThatCanAscend>(this));
    bag.GListMaterial = main_->m_ListMaterial;
    bag.OnSelectTargetCall = Bind<&AscendMainView::OnSelectTargetCall>(this);
    bag.OnInputMaterialChanged = Bind<&AscendMainView::OnInputMaterialChanged>(this);
    bag.OnFilterChanged = Bind(this, [this] {
        SelectPage(main_->m_CtrlGuideSelected, 0);
        PointAtFirstThatCanAscend();
    });
}

void AscendMainView::OnShow() {
    willTriggerOccasions_.clear();
    isPlayingFxQuickAscend_ = false;
    main_->m_FlyShowCom->SetVisible(false);
    SelectPage(main_->m_CtrlShowPopView, 0);
    main_->m_Bag->Show(Param<AscendPart>(0, AscendPart::Weapon));
    PointAtFirstThatCanAscend();
}

void AscendMainView::OnHide() {
    main_->m_ItemUprising->Stop(false);
    guideDelay_.Cancel();
    main_->m_Bag->Hide();
}

void AscendMainView::CloseSelf() {
    if (isPlayingFxQuickAscend_) return;
    for (const auto occasion : std::exchange(willTriggerOccasions_, {}))
        TriggerGiftController::Instance().ReqTriggerGiftOccasion(occasion);
    FGUIBase::CloseSelf();
}

void AscendMainView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::AddItemToAscendShow) {
        if (const auto target = cmd.Arg(UICMD::AddItemToAscendShow))
            FlyIn(*target, cmd.Arg<1>(UICMD::AddItemToAscendShow));
    } else if (cmd.Cmd == UICMD::ShowSkillStonePopupInfo) {
        if (const auto stuff = cmd.Arg(UICMD::ShowSkillStonePopupInfo)) ShowInfoPopupView(*stuff);
    } else if (cmd.Cmd == UICMD::CloseSkillStonePopupInfo) {
        ClosePopupView();
    } else if (cmd.Cmd == UICMD::PlaySkillStoneQuickAscendAnim) {
        PlayQuickAscension();
    } else if (cmd.Cmd == UICMD::CheckedQuickAscendResult) {
        main_->m_Bag->UnloadTargetAscendItem();
    }
}

// --- the target

void AscendMainView::OnSelectTargetCall(AscendWrapper* target) {
    main_->m_CtrlGuideSelected->SetSelectedIndex(0);
    main_->m_ItemUprising->Stop(false);
    main_->m_ItemUprising->RecoverStateFromRestoreTargetState();
    main_->m_FlyShowCom->SetVisible(false);
    SelectPage(main_->m_CtrlState, NoTarget);
    main_->m_BtnAscend->SetGreyed(true);
    if (!target) return;

    main_->m_CurrentAscendItem->Refresh(*target->Stuff);
    ShowNeededMaterial(*target);
    if (!target->IsMaxAscend()) {
        AscendRows::AddGrowth(*main_->m_ListChanges, *target, target->AscendID(), target->AscendID() + 1, false);
        main_->m_PreviewAscendItem->Refresh(*target->PreviewStuffData());
    }
    TriggerGiftController::TryTriggerAmuletAscendGiftBag(*target->Stuff, willTriggerOccasions_);
}

void AscendMainView::ShowNeededMaterial(const AscendWrapper& target) {
    const AscensionNeeds needs = target.Needs();
    ui::SkillStoneCultivation::UI_ComMaterialDes& text = *main_->m_MatrialDes;
    SelectPage(text.m_CtrlNeedMaterial, needs.AscendID == 0 ? 2 : needs.SameID ? 1 : 0);
    if (needs.AscendID == 0) return;
    const AscendRank rank = target.RankOf(needs.AscendID);
    UiToolkitExtension::RefreshValues(
        needs.SameID ? text.m_TxtDes2 : text.m_TxtDes1,
        {{"quality", rank.QualityText()}, {"level", rank.LevelText()}, {"type", target.NeedCostTypeName()}});
}

void AscendMainView::OnInputMaterialChanged() {
    main_->m_BtnAscend->SetGreyed(!main_->m_Bag->MaterialsIsFull());
}

// The item flies from its cell to the target's place, which then shows it.
void AscendMainView::FlyIn(AscendWrapper& target, Vector2 from) {
    showInfoPopupViewTicket_ = false;
    ClosePopupView();
    const auto cell = main_->m_FlyShowCom->As<ui::General::UI_CultivateCom>();
    cell->Refresh(target.Stuff, CultivateType::BaseComInfo, false);
    ShowWearer(cell->m_CtrlHasHero, *cell->m_LoaderHero, target.Owner());
    cell->SetVisible(true);

    ui::Transition& flight = *main_->m_ItemUprising;
    flight.TrySetHook("Start", Bind(this, [this, from] {
                          UiObjectExtension::Fly(
                              *main_->m_FlyShowCom, main_->RootToLocal(from), main_->m_EmptySlot->LocalTo(main_, {}),
                              UiTransitionExtension::GetInterval(*main_->m_ItemUprising, "End", "Start"));
                      }));
    flight.Play(Bind<&AscendMainView::ShowTarget>(this));
}

void AscendMainView::ShowTarget() {
    main_->m_FlyShowCom->SetVisible(false);
    const auto target = main_->m_Bag->TargetAscendItem();
    if (!target) return;
    SelectPage(main_->m_CtrlState, target->IsMaxAscend() ? TargetAtTop : HasTarget);
    main_->m_PreviewAscendItem->m_In->Play();
    main_->m_CurrentAscendItem->m_In->Play();
}

void AscendMainView::OnCurrentAscendItemClick() {
    if (!main_->m_Bag->TargetAscendItem()) return;
    main_->m_Bag->UnloadTargetAscendItem();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

// --- ascending

Task<> AscendMainView::OnAscendClickCall() {
    const ui::SkillStoneCultivation::UI_AscendBag& bag = *main_->m_Bag;
    const Ref<AscendWrapper> target = bag.TargetAscendItem().Get();
    if (!target) co_return MessageBoxView::ShowTips(MessageType::AscendFailedTips1);
    if (target->IsMaxAscend()) co_return MessageBoxView::ShowTips(MessageType::IsMaxAscendForAscend);
    if (!bag.MaterialsIsFull()) co_return MessageBoxView::ShowTips(MessageType::AscendFailedTips2);

    const StuffData::Stuffs materials = bag.MaterialStuffInputList();
    if (const std::string expensive = NamesOfExpensive(materials); !expensive.empty()) {
        const MsgBoxChoice choice =
            co_await MessageBoxView::ShowASyncForChoice(MessageType::ExpensiveStuffInAscendCostList, expensive);
        if (choice != MsgBoxChoice::Yes) co_return;
    }
    const config::Quality now = target->Stuff->Quality();
    const config::Quality next = target->RankOf(target->AscendID() + 1).Quality;
    if (now >= config::Quality::Rare && next != now) {
        const std::string nextText = AscendRank{next}.QualityText();
        const std::string nowText = AscendRank{now}.QualityText();
        const MsgBoxChoice choice =
            co_await MessageBoxView::ShowASyncForChoice(MessageType::AscendImproveQualityWarning, nextText, nowText);
        if (choice != MsgBoxChoice::Yes) co_return;
    }
    // A second tap may have asked the same questions, and its request may be done.
    if (bag.TargetAscendItem().Get() != target.Get() || bag.MaterialStuffInputList() != materials) co_return;
    RequestAscend(*target, materials);
}

void AscendMainView::RequestAscend(const AscendWrapper& target, const StuffData::Stuffs& materials) {
    std::vector<int64_t> costs;
    std::vector<Ref<Fodder>> fodders;
    for (const Ref<StuffData>& material : materials)
        if (material->Type == config::GoodsType::Fodder)
            fodders.push_back(StuffFactory::GenerateFodder(material->ID, material->Num));
        else
            costs.push_back(material->UID);
    const int64_t uid = target.Stuff->UID;
    const Action unload = Bind(main_->m_Bag.Get(), [bag = main_->m_Bag] { bag->UnloadTargetAscendItem(); });
    if (target.Part == AscendPart::Weapon)
        WeaponController::Instance().RequestAscendWeapon(uid, costs, fodders, unload);
    else if (target.Part == AscendPart::Retinue)
        RetinueController::Instance().RequestAscendRetinueData(uid, costs, fodders, unload);
    else
        SkillStoneController::Instance().RequestAscendSkillStone(
            uid, costs, fodders, Bind<&AscendMainView::OnReceivedAscendSkillStone>(this));
}

void AscendMainView::OnReceivedAscendSkillStone(SkillStone* now, const StuffData::Stuffs& returned) {
    willTriggerOccasions_.clear();
    SkillStoneAscendSuccessView::Show(*now, Bind(this, [this, returned] {
        RewardFlow::Show(returned, {}, RewardFlow::Window::ReturnRecycleResource2);
        main_->m_Bag->UnloadTargetAscendItem();
    }));
}

void AscendMainView::PlayQuickAscension() {
    isPlayingFxQuickAscend_ = true;
    QuickAscendFxWnd::Show(Bind(this, [this] { isPlayingFxQuickAscend_ = false; }));
}

// --- the card of an item

void AscendMainView::ShowInfoPopupView(StuffData& stuff) {
    SelectPage(main_->m_CtrlShowPopView, 1);
    ui::Loader& loader = *main_->m_LoaderPopup;
    if (auto* retinue = dynamic_cast<RetinueBase*>(&stuff)) {
        loader.SetUrl(ui::General::UI_RetinuePopup::URL);
        loader.Content<ui::General::UI_RetinuePopup>()->Refresh(*retinue, 0, false, false);
    } else {
        loader.SetUrl(ui::General::UI_SkillStonePopup::URL);
        loader.Content<ui::General::UI_SkillStonePopup>()->RefreshNotInBagType(&stuff);
    }
    // The card's handler runs before that of the pane around it.
    loader.Component()->OnClick().Set(Bind(this, [this] { showInfoPopupViewTicket_ = true; }));
}

void AscendMainView::ClosePopupView() {
    if (!std::exchange(showInfoPopupViewTicket_, false)) SelectPage(main_->m_CtrlShowPopView, 0);
}

// --- the tutorial's pointer

void AscendMainView::OnCtrlGuideSelectedChanged() {
    if (main_->m_CtrlGuideSelected->SelectedIndex() == 0) return;
    SelectPage(main_->m_CtrlGuideSelected, 0);
    willGuide_ = true;
    guideDelay_ = CallLater(0.1f, Bind<&AscendMainView::PointAtFirstThatCanAscend>(this), TimeKind::Unscaled);
}

// Once for each request of the tutorial; otherwise it does nothing.
void AscendMainView::PointAtFirstThatCanAscend() {
    if (!std::exchange(willGuide_, false)) return;
    const auto& items = main_->m_Bag->CurrentStuffList();
    const auto first = std::ranges::find_if(items, [](const auto& item) { return item->CanAscend(); });
    const auto index = static_cast<int32_t>(first - items.begin());
    const bool isFound =
        first != items.end() && guideMarker_.PointAt(main_->m_Bag->m_ListBag, main_->m_GuideBag, index);
    SelectPage(main_->m_CtrlGuideSelected, isFound);
}

} // namespace client
