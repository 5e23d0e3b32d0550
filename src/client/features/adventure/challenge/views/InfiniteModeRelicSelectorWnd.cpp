/*
 * Lets the player pick which waiting relics to carry into a region's endless mode. The component
 * stores the picks as indices into the waiting list; a tap changes them, then redraws the cells,
 * the counter and the confirm button. The window supplies the region and clears the picks when it
 * hides. Confirming only sends a request: the move to the main window happens when the success
 * command arrives, while choosing later closes the window without a request.
 */
#include "client/features/adventure/challenge/views/InfiniteModeRelicSelectorWnd.h"

#include "client/features/adventure/challenge/ChallengeEvents.h"
#include "client/features/adventure/challenge/views/InfiniteModeMainWnd.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/InfiniteModeData.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/hall/help/views/HelpView.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/HelpType.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace platform::ui::Level {

using namespace client;

COMPONENT(UI_ComRelicSelector)

void UI_ComRelicSelector::OnConstruct() {
    UI_ComRelicSelectorBase::OnConstruct();
    relicInfo_.Init(*this, m_ListRelics, m_RelicPopInfo, m_CtrlShowRelicPopInfo);
    m_BtnYes->OnClick().Set(Bind<&UI_ComRelicSelector::OnSelectedConfirmClicked>(this));
    m_BtnPlayModeHelp->OnClick().Set([] { HelpView::Show(config::HelpType::InfiniteModeHelp); });
}

void UI_ComRelicSelector::Dispose() {
    // The help switch calls back into this component, so it is cancelled before the base is
    // disposed.
    help_.Cancel();
    UI_ComRelicSelectorBase::Dispose();
}

void UI_ComRelicSelector::Refresh(int32_t regionID) {
    region_ = RegionController::Instance().GetRegionData(regionID).Get();
    waitForUseRelicList_ = RegionController::Instance().GetInfiniteModeWaitForUseRelicByRegionID(regionID);
    // The limit never exceeds what is there: an allowance of 3 with 2 relics waiting gives 2.
    selectLimitNum_ =
        std::min(region_->GetInfiniteModeInheritRelicMaxNum(), static_cast<int32_t>(waitForUseRelicList_.size()));
    m_CtrlTips->SetSelectedIndex(region_->GetInfiniteModeReachedFloor() > 0);
    const LevelNumber number = AdventureController::Instance().GetLevelData(region_->InfiniteLevelID())->LevelNumInfo();
    UiToolkitExtension::RefreshValues(m_TxtLevelNo, {{"regionid", number.Region}, {"levelnum", number.Level}});
    help_ = SwitchManager::Instance().Add(
        m_BtnInfo, Bind(this, [this](bool isOn) { m_CtrlShowHelpTips->SetSelectedIndex(isOn); }));

    const auto fill = [this](UI_BtnCardIcon& cell, const RelicData& relic, int index) {
        cell.Rfs(relic.RelicID);
        // The mark is worked out from selectedIdx_ at each fill, because a virtual list reuses its
        // cells for other relics while scrolling.
        cell.m_CtrlTake->SetSelectedIndex(std::ranges::count(selectedIdx_, index) > 0);
        cell.OnClick().Set(Bind(this, [this, index] { OnRelicItemClicked(index); }));
        cell.m_BtnInfo->OnClick().Set(Bind(this, [this, index, relic](EventContext& context) {
            relicInfo_.Show(index, relic);
            // The info button lies inside the cell, so without this the tap would go on to the
            // cell and change the selection.
            context.StopPropagation();
        }));
    };
    FillVirtualList<UI_BtnCardIcon>(m_ListRelics, waitForUseRelicList_, fill);
    RefreshSelectedState();
}

void UI_ComRelicSelector::RefreshSelectedState() {
    const auto count = static_cast<int32_t>(selectedIdx_.size());
    for (TextField* text : {m_TxtSelect1.Get(), m_TxtSelect2.Get()})
        UiToolkitExtension::RefreshValues(text, {{"cur", count}, {"max", selectLimitNum_}});
    // The page, the button and the confirm handler share one test, so they cannot disagree about
    // whether the selection may be sent.
    m_CtrlEnough->SetSelectedIndex(CanClickYes());
    m_BtnYes->SetEnabled(CanClickYes());
}

// More can be picked than allowed; the player then has to give some back.
void UI_ComRelicSelector::OnRelicItemClicked(int index) {
    // erase returns how many it removed, and 0 means that the relic was not picked yet. From picks
    // 4 and 1, a tap on 4 leaves 1, and a second tap gives 1 and 4.
    if (std::erase(selectedIdx_, index) == 0) selectedIdx_.push_back(index);
    // The mark on a cell is set only by the fill callback, so the list has to run it again.
    m_ListRelics->RefreshVirtualList();
    RefreshSelectedState();
}

void UI_ComRelicSelector::OnSelectedConfirmClicked() {
    if (!CanClickYes()) return;
    std::vector<RelicData> relics;
    // Relics go out in the order of picking, not of the list: picks 4 and 1 send the relic at
    // index 4 first.
    for (const int index : selectedIdx_) relics.push_back(waitForUseRelicList_.at(static_cast<size_t>(index)));
    // The picks are not cleared here, so they are still in place if no success command follows.
    RegionController::Instance().RequestInheritRelic(region_->InfiniteLevelID(), std::move(relics));
}

} // namespace platform::ui::Level

namespace client {

VIEW(InfiniteModeRelicSelectorWnd, UICMD::OnInfiniteModeSelectInheritRelicSuccess)

void InfiniteModeRelicSelectorWnd::Show(int32_t regionID, bool showPopTransition) {
    UIManager::Instance().Show<InfiniteModeRelicSelectorWnd>(regionID, showPopTransition);
}

void InfiniteModeRelicSelectorWnd::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Level::UI_InfiniteModeRelicSelectorWnd>();
    selector_ = main_->m_InfModeRlicSelector;
    // This button is bound here and not in the component, because closing is up to the window.
    selector_->m_BtnLater->OnClick().Set(Bind<&InfiniteModeRelicSelectorWnd::OnLaterSelectClicked>(this));
    selector_->RelicInfo().HideOnTapIn(pane);
}

void InfiniteModeRelicSelectorWnd::OnShow() {
    regionID_ = Param<int32_t>(0);
    showPopTransition_ = Param<bool>(1);
    selector_->Refresh(regionID_);
}

void InfiniteModeRelicSelectorWnd::OnShowDone() {
    if (showPopTransition_) main_->m_PopIn->Play();
}

void InfiniteModeRelicSelectorWnd::OnHide() {
    // The picks are indices into this visit's waiting list and could point at other relics, or
    // past the end, on the next one.
    selector_->ClearSelection();
    selector_->RelicInfo().Hide();
    // A played pop-out leaves the pane in its end state, so it is restored for the next showing.
    // The exchange also clears the flag, so the transition applies to one showing only.
    if (std::exchange(showPopTransition_, false)) main_->m_PopOut->RecoverStateFromRestoreTargetState();
}

void InfiniteModeRelicSelectorWnd::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd != UICMD::OnInfiniteModeSelectInheritRelicSuccess) return;
    InfiniteModeMainWnd::Show(regionID_);
    CloseSelf();
}

// The relics wait until the next visit.
void InfiniteModeRelicSelectorWnd::OnLaterSelectClicked() {
    if (!showPopTransition_) return CloseSelf();
    // The close waits for the animation to end. The guard ties it to this showing, so a late end
    // does not close a later one.
    main_->m_PopOut->Play(Shown().Guard([this] { CloseSelf(); }));
}

} // namespace client
