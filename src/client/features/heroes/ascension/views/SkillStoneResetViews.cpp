/*
 * Runs the reset of an affix from the selection to the final choice. The main view lists the
 * affixes, and selecting one opens the bag of materials; once that is full, the request goes out,
 * and its answer plays the animation and then opens the result window. A drawn affix stays pending
 * on the stone until the player settles on the old or the new one, so the main view goes straight
 * to the result window if it opens on such a stone. When that window hides, it calls back into the
 * main view, which refreshes and either prepares another try or closes. A separate window lists
 * the affixes that can be drawn.
 */
#include "client/features/heroes/ascension/views/SkillStoneResetViews.h"

#include "client/features/heroes/ascension/AscendWrapper.h"
#include "client/features/heroes/ascension/AscensionEvents.h"
#include "client/features/heroes/ascension/views/SkillStoneResetParts.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/cards/SkillStonePopup.h"
#include "client/features/heroes/stones/SkillStoneController.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/ui/common/ClickMaskWnd.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiComponentExtension.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/SkillStoneDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Waits.h"
#include "platform/tween/Tween.h"

#include <algorithm>

namespace client {

// The two commands named here are the ones OnCmd handles; the bag sends them when an information
// button is tapped.
VIEW(SkillStoneResetMainView, UICMD::ShowSkillStonePopupInfo, UICMD::CloseSkillStonePopupInfo)
VIEW(SkillStoneResetInfoView)
VIEW(SkillStoneResetResultView)

using namespace ui::SkillStoneCultivation;
using config::AffixesType;
using config::MessageType;

namespace {

// Used for both the flight and the effect that travels with it, so that they last equally long.
constexpr float ResetFlightSeconds = 1.35f;

// A stone exactly on the configured step is allowed. The comparison relies on step IDs rising with
// progress.
bool IsTooLowForReset(const SkillStone& stone) {
    return stone.AscendID < config::Global::Define()->SkillStoneResetNeedAscendID;
}

// An unhandled type is logged and yields an empty pool, so the information window then has no
// rows.
config::List<int32_t> AffixPool(const SkillStone& stone, AffixesType type) {
    const config::SkillStoneDefine& row = *stone.SkillStoneCfg();
    switch (type) {
    case AffixesType::Addition: return row.RandAdditionalAffixes;
    case AffixesType::Core: return row.RandCoreAffixes;
    case AffixesType::Advanced: return row.RandAdvancedAffixes;
    case AffixesType::Legend: return row.RandLegendAffixes;
    case AffixesType::Ancient: return row.RandAncientAffixes;
    default: GAME_ERROR("未处理类型, type: {0}", type); return {};
    }
}

} // namespace

// Defined here and not in the header, which only declares ResetAffixViewData: the vector of them
// needs the complete type to be built and destroyed.
SkillStoneResetMainView::SkillStoneResetMainView() = default;
SkillStoneResetMainView::~SkillStoneResetMainView() = default;

void SkillStoneResetMainView::Show(int64_t stoneUID) {
    UIManager::Instance().Show<SkillStoneResetMainView>(stoneUID);
}

// The transition itself holds this state. CloseSelf, the slots of the bag and PlayReset depend on
// it.
bool SkillStoneResetMainView::IsPlayingAnimReset() const {
    return main_->m_Ani_Reset->IsPlaying();
}

void SkillStoneResetMainView::CloseSelf() {
    if (!IsPlayingAnimReset()) FGUIBase::CloseSelf();
}

void SkillStoneResetMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<UI_SkillStoneResetMain>();
    main_->m_BtnClose->OnClick().Set(Bind<&SkillStoneResetMainView::CloseSelf>(this));
    main_->m_BtnReset->OnClick().Set(Bind<&SkillStoneResetMainView::OnBtnResetClicked>(this));
    // The pop-up's handler runs before that of the pane around it.
    main_->m_StoneInfoPopView->OnClick().Set(Bind(this, [this] { showStonePopupViewTicket_ = true; }));
    // A tap that reaches the pane closes the pop-up, unless the handler above has marked it as
    // coming from inside.
    pane.OnClick().Add(Bind<&SkillStoneResetMainView::CloseStonePopupView>(this));
    main_->m_ResetBag->IsLocked = [this] { return IsPlayingAnimReset(); };

    ui::Transition& animation = *main_->m_Ani_Reset;
    // The three hooks are points on the same animation: the slots flash, the effect flies to the
    // affix, and the affix row lights up.
    animation.TrySetHook("Fx_Bling", Bind(this, [this] { main_->m_ResetBag->PlayAllSlotBlingEffect(); }));
    animation.TrySetHook("FX_Reset1", Bind<&SkillStoneResetMainView::PlayFlyingEffect>(this));
    animation.TrySetHook("Ani", Bind(this, [this] {
                             // The value of the type serves as the row index. This works because
                             // affixes_ has one entry for each type, in order; a change to
                             // AffixTypes must keep that.
                             const auto row = main_->m_ListAffix->GetItem(static_cast<int>(currentSelectedType_));
                             if (row) row->As<UI_ComSkillAffixReset>()->PlayLightTransition();
                         }));
}

void SkillStoneResetMainView::OnShow() {
    SelectPage(main_->m_CtrlState, 0);
    SelectPage(main_->m_CtrlShowPopView, 0);
    Refresh();
    // An earlier reset was left undecided, so the choice is offered first. Nothing was returned
    // this time, hence the empty list.
    if (skillStone_ && skillStone_->HasReplaceTemporaryInitialID()) ShowResult({});
}

// The window can hide while effects are still under way, so the animation, the flight and each
// effect are ended here.
void SkillStoneResetMainView::OnHide() {
    main_->m_Ani_Reset->Stop();
    main_->m_ResetBag->Hide();
    main_->m_ResetBag->UnloadAllEffect();
    for (const Ref<ui::Element>& row : main_->m_ListAffix->Children()) row->As<UI_ComSkillAffixReset>()->UnloadEffect();
    Tween::KillAllOf(main_->m_FX_Reset1);
    resetEffect_.Clear();
}

void SkillStoneResetMainView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::ShowSkillStonePopupInfo) {
        SelectPage(main_->m_CtrlShowPopView, 1);
        main_->m_StoneInfoPopView->As<ui::General::UI_SkillStonePopup>()->RefreshNotInBagType(
            cmd.Arg(UICMD::ShowSkillStonePopupInfo).Get());
    } else if (cmd.Cmd == UICMD::CloseSkillStonePopupInfo) {
        CloseStonePopupView();
    }
}

// Reads the stone afresh by its UID. If it is gone, affixes_ stays empty and skillStone_ null,
// which Select and the reset button check for. The new entries are unselected, while
// currentSelectedType_ keeps its value for ShowResult.
void SkillStoneResetMainView::Refresh() {
    skillStone_ = SkillStoneController::Instance().GetSkillStone(Param<int64_t>(0)).Get();
    affixes_.clear();
    if (!skillStone_) return;
    for (const AffixesType type : AffixTypes) {
        ResetAffixViewData affix{.Type = type,
                                 .AffixInitialID = skillStone_->GetAffixInitialIDByType(type),
                                 .AffixState = skillStone_->GetAffixActiveStateByType(type)};
        const SkillStoneAffix slot{.AffixType = type};
        // The slot must be filled and open, its type must allow a reset, and there must be more
        // than one affix to draw from, since a pool of one could bring nothing different.
        affix.CanReset = affix.AffixInitialID != 0 && affix.AffixState && slot.CanReset() &&
                         SkillStoneHelper::GetRandomAffixesCountByAffixesType(skillStone_, type) > 1;
        affixes_.push_back(affix);
    }
    main_->m_SkillStone->As<ui::General::UI_CultivateCom>()->Refresh(skillStone_, CultivateType::BaseComInfo, false);
    main_->m_TxtStoneName->SetText(skillStone_->Name());
    main_->m_TxtStoneType->SetText(skillStone_->TagText());
    RefreshAffixes();
}

void SkillStoneResetMainView::RefreshAffixes() {
    const auto fill = [this](UI_ComSkillAffixReset& row, const ResetAffixViewData& affix, int index) {
        // Captures a copy of the entry, because affixes_ is rebuilt by each Refresh.
        const auto showPool = [this, affix] { SkillStoneResetInfoView::Show(*skillStone_, affix); };
        row.Refresh(affix, showPool, Bind(this, [this, index] { Select(static_cast<size_t>(index)); }));
    };
    FillList<UI_ComSkillAffixReset>(main_->m_ListAffix, affixes_, fill, {.url = UI_ComSkillAffixReset::URL});
}

// Selects the affix, or deselects it if it was selected.
void SkillStoneResetMainView::Select(size_t index) {
    if (!skillStone_ || index >= affixes_.size()) return;
    if (IsTooLowForReset(*skillStone_)) return MessageBoxView::ShowTips(MessageType::SkillStoneResetFailedTips1);
    // Read before the loop clears the flags. Tapping the selected row gives !true, so it ends up
    // deselected; read after the loop, it would be selected again.
    const bool isSelected = !affixes_[index].IsSelected;
    for (ResetAffixViewData& affix : affixes_) affix.IsSelected = false;
    affixes_[index].IsSelected = isSelected;
    // Also set when the row is deselected, so this field alone doesn't tell whether anything is
    // selected; OnBtnResetClicked looks at the flags instead.
    currentSelectedType_ = affixes_[index].Type;
    RefreshAffixes();
    SelectPage(main_->m_CtrlState, isSelected);
    if (isSelected)
        main_->m_ResetBag->Show(skillStone_->UID, currentSelectedType_);
    else
        SelectPage(main_->m_CtrlShowPopView, 0);
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

// Shows the tip for the first condition that fails: the step of the stone, a selected affix, then
// a full set of materials. Valuable materials need a confirmation before the request.
void SkillStoneResetMainView::OnBtnResetClicked() {
    if (!skillStone_ || IsTooLowForReset(*skillStone_))
        return MessageBoxView::ShowTips(MessageType::SkillStoneResetFailedTips1);
    if (std::ranges::none_of(affixes_, &ResetAffixViewData::IsSelected))
        return MessageBoxView::ShowTips(MessageType::SkillStoneResetFailedTips2);
    if (!main_->m_ResetBag->MaterialsIsFull()) return MessageBoxView::ShowTips(MessageType::SkillStoneResetFailedTips3);

    const std::string expensive = NamesOfExpensive(main_->m_ResetBag->MaterialStones());
    if (expensive.empty()) return RequestReset();
    MessageBoxView::Show(MessageType::ExpensiveStuffInAscendCostList, Shown().Guard([this] { RequestReset(); }), {},
                         expensive);
}

void SkillStoneResetMainView::RequestReset() {
    if (!skillStone_ || !main_->m_ResetBag->MaterialsIsFull()) return; // it has changed since the question
    std::vector<Ref<SkillStone>> stones;
    std::vector<Ref<Fodder>> fodders;
    for (const Ref<StuffData>& material : main_->m_ResetBag->MaterialStones()) {
        // The pick holds both kinds in one list, but the request takes them apart. The cast gives
        // null for the other kind, so a material isn't sent twice.
        if (const Ref<SkillStone> stone = Cast<SkillStone>(material)) stones.push_back(stone);
        if (const Ref<Fodder> fodder = Cast<Fodder>(material)) fodders.push_back(fodder);
    }
    SkillStoneController::Instance().RequestResetSkillStoneAffix(
        skillStone_->UID, currentSelectedType_, stones, fodders,
        Bind(this, [this](int64_t, const StuffData::Stuffs& returned) { Shown().Run(PlayReset(returned)); }));
}

// Takes the returned items by value: the coroutine outlives the callback that passes them by
// reference.
Task<> SkillStoneResetMainView::PlayReset(StuffData::Stuffs returned) {
    {
        // The mask lasts until the end of this block, so taps are blocked during the animation but
        // not in the result window that follows.
        const Subscription mask = ClickMaskWnd::ShowWhile();
        main_->m_Ani_Reset->Play();
        co_await Until([this] { return !IsPlayingAnimReset(); });
    }
    ShowResult(std::move(returned));
}

// From the materials to the affix.
void SkillStoneResetMainView::PlayFlyingEffect() {
    const auto row = main_->m_ListAffix->GetItem(static_cast<int>(currentSelectedType_));
    if (!row) return;
    // The two points lie in different containers, so both are converted to the coordinates of
    // main_, in which the effect moves.
    const Vector2 from = main_->RootToLocal(main_->m_ResetBag->ListMaterial()->GetMiddlePos());
    const Vector2 to = main_->RootToLocal(row->GetMiddlePos());
    UiObjectExtension::Fly(*main_->m_FX_Reset1, from, to, ResetFlightSeconds);
    resetEffect_.Play(main_->m_FX_Reset1, "UEF_ReSet_01", ResetFlightSeconds);
}

void SkillStoneResetMainView::ShowResult(StuffData::Stuffs returned) {
    SkillStoneResetResultView::Show(Param<int64_t>(0), Bind(this, [this, returned] {
                                        // Comes before the IsActive check, so the player sees the
                                        // returned items even if the reset screen has been closed.
                                        RewardFlow::Show(returned, {}, RewardFlow::Window::ReturnRecycleResource2);
                                        if (!IsActive()) return;
                                        // Loads the chosen affix and clears the selection. Select
                                        // toggles, so without this the call below would deselect
                                        // the affix instead of selecting it again.
                                        Refresh();
                                        // Nothing can be drawn while a choice is open.
                                        if (skillStone_ && skillStone_->HasReplaceTemporaryInitialID())
                                            return CloseSelf();
                                        // Ready for another try.
                                        const auto index = static_cast<size_t>(currentSelectedType_);
                                        // Selecting it again also calls the bag's Show, which
                                        // rebuilds the list without the stones that were used up.
                                        if (index < affixes_.size() && affixes_[index].CanReset)
                                            Select(index);
                                        else
                                            SelectPage(main_->m_CtrlState, 0);
                                    }));
}

void SkillStoneResetMainView::CloseStonePopupView() {
    // The exchange comes first so that each tap uses up the mark. A tap inside the pop-up sets it,
    // this call clears it and returns, and the next tap outside closes the pop-up. On a state page
    // other than 1 no affix is selected and there is nothing to close.
    if (std::exchange(showStonePopupViewTicket_, false) || main_->m_CtrlState->SelectedIndex() != 1) return;
    SelectPage(main_->m_CtrlShowPopView, 0);
    main_->m_ResetBag->SetPopupInfoSkillStoneUID(0);
}

void SkillStoneResetInfoView::Show(SkillStone& stone, const ResetAffixViewData& affix) {
    // For a slot that isn't open, 0 is passed as the current affix, the value for an empty slot.
    UIManager::Instance().Show<SkillStoneResetInfoView>(Ref<SkillStone>(&stone), affix.Type,
                                                        affix.AffixState ? affix.AffixInitialID : 0);
}

void SkillStoneResetInfoView::OnShow() {
    using Row = UI_ComSkillAffix_ResetInfo;
    const auto main = ContentPanel()->As<UI_SkillStoneResetInfoWnd>();
    const auto stone = Param<Ref<SkillStone>>(0);
    if (!stone) return;
    const auto type = Param<AffixesType>(1);
    const config::List<int32_t> pool = AffixPool(*stone, type);
    // A copy of the configured pool, so that it can be sorted by ID.
    std::vector<int32_t> ids(pool.begin(), pool.end());
    std::ranges::sort(ids);
    SelectPage(main->m_CtrlType, type);
    FillList<Row>(main->m_ListResult, ids,
                  [type, current = Param<int32_t>(2)](Row& row, int32_t id) {
                      ShowAffixRow(row, type, id, true);
                      // Has to follow ShowAffixRow, which sets this controller to page 0. Page 1
                      // marks the affix the stone has now.
                      SelectPage(row.m_CtrlTxtType, id == current);
                  },
                  {.url = Row::URL});
}

void SkillStoneResetResultView::Show(int64_t stoneUID, Action closeCall) {
    UIManager::Instance().Show<SkillStoneResetResultView>(stoneUID, std::move(closeCall));
}

bool SkillStoneResetResultView::OnEscapeButtonDown() {
    return isRefused_ && FGUIBase::OnEscapeButtonDown();
}

// Keeps the close button in step with the escape button, which looks at isRefused_. The frame may
// lack a close button.
void SkillStoneResetResultView::SetRefused(bool isRefused) {
    isRefused_ = isRefused;
    if (ui::Element* close = ContentPanel()->GetChild("FrameClose")) close->SetVisible(isRefused);
}

void SkillStoneResetResultView::OnShow() {
    // Undoes a refusal from an earlier showing, so that the player has to choose again.
    SetRefused(false);
    const auto main = ContentPanel()->As<UI_SkillStoneResetResultWnd>();
    const auto uid = Param<int64_t>(0);
    const auto stone = SkillStoneController::Instance().GetSkillStone(uid);
    if (!stone) return CloseSelf();
    main->m_Origin->RefreshOrigin(*stone);
    main->m_New->RefreshNew(*stone);
    const Action close = Shown().Guard([this] { CloseSelf(); });
    // A refused request leaves the window open but lets the player leave it. If the affix is still
    // pending then, the main view closes as well.
    const Action letLeave = Shown().Guard([this] { SetRefused(true); });
    // Everything is captured by value, because the buttons and the question are answered long
    // after OnShow has returned.
    const auto ask = [=](MessageType question, bool isNew) {
        MessageBoxView::Show(question, [=] {
            SkillStoneController::Instance().RequestChooseResetSkillStoneAffix(uid, isNew, close, letLeave);
        });
    };
    main->m_BtnChooseOrigin->OnClick().Set([ask] { ask(MessageType::AbandonResetResultWarning, false); });
    main->m_BtnChooseNew->OnClick().Set([ask] { ask(MessageType::ConfirmResetResultWarning, true); });
}

void SkillStoneResetResultView::OnHide() {
    // Called on hiding and not on a successful choice, so the main view also continues when the
    // player leaves after a refusal.
    if (const auto closeCall = Param<Action>(1)) closeCall();
}

} // namespace client
