/*
 * Runs the morph screen, which switches between morphing an item and exchanging materials. The bag
 * component owns the chosen target; this view asks it for the target and reacts to its two
 * callbacks, one for a new target and one for a new filter. A change of target redraws the current
 * item, the preview, the cost and the button, while the page with the target is normally reached
 * when the fly-in animation ends. The exchange tab is handed to TransformTab, which draws into the
 * same bag list, so the bag's target is unloaded before it takes over.
 */
#include "client/features/heroes/morph/views/MorphView.h"

#include "client/features/heroes/ascension/AscensionEvents.h"
#include "client/features/heroes/cards/SkillStonePopup.h"
#include "client/features/heroes/morph/MorphEvents.h"
#include "client/features/heroes/morph/views/MorphBag.h"
#include "client/features/heroes/morph/views/MorphSuccessView.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/popups/GoodsPopupView.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/ui/common/UiComponentExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(MorphView, UICMD::AddItemToMorphShow, UICMD::ShowSkillStonePopupInfo, UICMD::OnFodderConversionSuccess)

using Cell = ui::General::UI_CultivateCom;

void MorphView::Show(ViewType viewType, FilterPart initFilterPart) {
    UIManager::Instance().Show<MorphView>(viewType, initFilterPart);
}

Maybe<IMorphable> MorphView::TargetMorphStuff() const {
    return main_->m_ComBag->Target();
}

void MorphView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Morph::UI_MorphMain>();
    main_->m_BtnClose->OnClick().Set(Bind<&MorphView::CloseSelf>(this));
    const auto bindTab = [this](ui::Button* tab, ViewType type) {
        // A tap does not select the tab by itself. RefreshView sets both buttons from viewType_,
        // so they cannot disagree with the content.
        tab->SetChangeStateOnClick(false);
        tab->OnClick().Set(base::Bind(this, [this, type] { SwitchTo(type); }));
    };
    bindTab(main_->m_BtnType1, ViewType::CoreTransform);
    bindTab(main_->m_BtnType2, ViewType::Morph);
    SelectPage(main_->m_BtnType1->m_CtrlRedDot, 0);
    main_->m_BtnMorph->OnClick().Set(Bind(this, [this] { Shown().Run(Morph()); }));
    // The chosen filter is remembered so that the bag opens with it again when the player returns
    // from the exchange tab.
    main_->m_ComBag->Init(Bind<&MorphView::OnTargetChanged>(this), Bind(this, [this] {
                              initFilterPart_ = main_->m_ComBag->CurrentFilterPart();
                              RefreshState();
                          }));
    main_->m_CurrentMorphItem->m_StuffItem->OnClick().Set(
        Bind(this, [this] { main_->m_ComBag->UnloadTargetItem(true); }));
    // A tap inside the popup would otherwise bubble up to the pane, whose handler below closes the
    // popup.
    main_->m_InfoPopView->OnClick().Set([](ui::EventContext& context) { context.StopPropagation(); });
    pane.OnClick().Add(Bind<&MorphView::CloseStuffInfo>(this));
    transformTab_.Bind(*main_);
}

void MorphView::OnShow() {
    viewType_ = Param<ViewType>(0);
    initFilterPart_ = Param<FilterPart>(1);
    CloseStuffInfo();
    transformTab_.ScrollToStart();
    RefreshView();
}

void MorphView::OnHide() {
    main_->m_ComBag->UnInit();
    transformTab_.ClearInputs();
}

void MorphView::SwitchTo(ViewType viewType) {
    if (viewType == viewType_) return;
    viewType_ = viewType;
    transformTab_.ClearInputs();
    RefreshView();
}

void MorphView::RefreshView() {
    main_->m_BtnType1->SetSelected(viewType_ == ViewType::CoreTransform);
    main_->m_BtnType2->SetSelected(viewType_ == ViewType::Morph);
    if (viewType_ == ViewType::CoreTransform) {
        // Drops the target first, because the exchange tab is about to fill the bag's list with
        // materials.
        main_->m_ComBag->UnInit();
        return transformTab_.RefreshByTransform();
    }
    SelectPage(main_->m_CtrlType, 0);
    main_->m_ComBag->Refresh(initFilterPart_);
    RefreshState();
}

void MorphView::RefreshState() {
    const ui::Morph::UI_MorphBag& bag = *main_->m_ComBag;
    // Page 2 shows a target; without one, page 1 stands for an empty bag and page 0 for a bag with
    // items to choose from.
    SelectPage(main_->m_CtrlState, bag.Target() ? 2 : int{bag.IsEmpty()});
}

// Stops a fly-in that is still running and restores its start state, so that the parts it animates
// are not left halfway. With a target, the state page is left alone here: FlyIn selects it once
// its transition has finished.
void MorphView::OnTargetChanged() {
    main_->m_ItemUprising->Stop();
    main_->m_ItemUprising->RecoverStateFromRestoreTargetState();
    const Ref<IMorphable> target = TargetMorphStuff().Get();
    if (target) {
        const Ref<IMorphable> preview = Cast<IMorphable>(StuffFactory::Generate(*target, false));
        // The preview is a generated item one level higher, so a target at level 1 is compared
        // with level 2 and is not changed itself.
        preview->SetMorphLv(target->MorphLv() + 1);
        main_->m_CurrentMorphItem->m_StuffItem->As<Cell>()->Refresh(target, CultivateType::BaseComInfo, false);
        main_->m_PreviewMorphItem->m_StuffItem->As<Cell>()->Refresh(preview, CultivateType::BaseComInfo, false);
        main_->m_MorphAttributePreview->Refresh(*target, *preview);
    } else {
        SelectPage(main_->m_CtrlState, 0);
    }
    SelectPage(main_->m_BtnMorph->m_CtrlActive, target != nullptr);
    main_->m_BtnMorph->SetGreyed(!target);
    RefreshCost();
}

void MorphView::RefreshCost() {
    const Maybe<IMorphable> target = TargetMorphStuff();
    const Ref<StuffData> cost = target ? target->MorphData().MorphCostStuffData() : nullptr;
    // The owned amount is capped at the price: with a cost of 20, owning 35 shows 20 and owning 12
    // shows 12. Without a target or a cost it is 0.
    const int32_t shown = cost ? std::min(cost->Num, ItemUtility::GetOwnNum(*cost)) : 0;
    main_->m_MaterialStuffItem->As<Cell>()->RefreshAsMorphMat(cost.Get(), shown);
}

Task<> MorphView::Morph() {
    const Ref<IMorphable> target = TargetMorphStuff().Get();
    if (!target || !MorphController::CheckMorphValid(*target)) co_return;
    // The local reference keeps the target alive while the request is pending, whatever the player
    // does to the bag meanwhile. An empty answer leaves the screen as it is.
    const Ref<IMorphable> morphed = co_await MorphController::Instance().RequestMorph(*target);
    if (!morphed) co_return;
    // The callback holds its own reference to the morphed item, since the command goes out only
    // when the result window closes, long after this coroutine has ended.
    MorphSuccessView::Show(*morphed, [morphed] {
        MorphController::Instance().SendCmd(UICMD::RefreshSkillStonePopupOnMorphSuccess, Ref<StuffData>(morphed));
    });
    // The bag is not redrawn while unloading, because RefreshView lists it again right after.
    main_->m_ComBag->UnloadTargetItem(false);
    main_->m_ComBag->RefreshView();
    RefreshState();
}

void MorphView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::AddItemToMorphShow) FlyIn(cmd.Arg(UICMD::AddItemToMorphShow));
    if (cmd.Cmd == UICMD::ShowSkillStonePopupInfo) ShowStuffInfo(cmd.Arg(UICMD::ShowSkillStonePopupInfo).Get());
    if (cmd.Cmd == UICMD::OnFodderConversionSuccess) {
        transformTab_.ClearInputs();
        // RefreshByTransform also turns the screen to the exchange page, so it must not run while
        // the morph tab is open. Clearing the inputs is enough there.
        if (viewType_ == ViewType::CoreTransform) transformTab_.RefreshByTransform();
    }
}

void MorphView::FlyIn(Vector2 from) {
    const Ref<IMorphable> target = TargetMorphStuff().Get();
    if (!target) return;
    Cell& flying = *main_->m_FlyShowCom->As<Cell>();
    flying.Refresh(target, CultivateType::BaseComInfo, false);
    ShowWearer(flying.m_CtrlHasHero, *flying.m_LoaderHero, StuffDataUtility::GetEquippedHero(target));
    ui::Transition& uprising = *main_->m_ItemUprising;
    // The flight starts at the transition's "Start" label and lasts as long as the stretch from
    // there to "End", so the card lands in the empty slot on time. The start point comes in root
    // coordinates and is converted to those of the main component.
    uprising.TrySetHook("Start", Bind(this, [this, from] {
                            UiObjectExtension::Fly(
                                *main_->m_FlyShowCom, main_->RootToLocal(from), main_->m_EmptySlot->LocalTo(main_, {}),
                                UiTransitionExtension::GetInterval(*main_->m_ItemUprising, "End", "Start"));
                        }));
    // The page with the target appears only after the card has landed; then both item cells play
    // their entrance.
    uprising.Play(Bind(this, [this] {
        RefreshState();
        main_->m_PreviewMorphItem->m_In->Play();
        main_->m_CurrentMorphItem->m_In->Play();
    }));
}

void MorphView::ShowStuffInfo(StuffData* stuff) {
    if (!stuff) return;
    // Fodder has a window of its own, so the popup inside this screen is closed first instead of
    // staying open beneath it.
    if (stuff->Type == config::GoodsType::Fodder) {
        CloseStuffInfo();
        return GoodsPopupView::Show(*stuff);
    }
    SelectPage(main_->m_CtrlShowPopView, 1);
    main_->m_InfoPopView->As<ui::General::UI_SkillStonePopup>()->RefreshNotInBagType(stuff, {}, false);
}

void MorphView::CloseStuffInfo() {
    SelectPage(main_->m_CtrlShowPopView, 0);
}

} // namespace client
