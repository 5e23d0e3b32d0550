#include "client/features/adventure/challenge/views/BranchRegionMainView.h"

#include "base/Logger.h"
#include "client/features/adventure/challenge/ChallengeEvents.h"
#include "client/features/adventure/challenge/views/BranchRegionItems.h"
#include "client/features/adventure/challenge/views/InfiniteModeWndHelper.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/records/RegionDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Package.h"

#include <algorithm>

namespace client {

VIEW(BranchRegionMainView, UICMD::OnInfiniteModeRewardGet, UICMD::OnInfiniteModeEntrySave,
     UICMD::BackToBranchRegionMainAndClickInfiniteModeEntry)

namespace {

enum BranchRegionPage { BranchLevels, InfModes };

// In map order.
std::vector<Ref<RegionData>> RegionsWithInfiniteMode() {
    std::vector<Ref<RegionData>> regions = RegionController::Instance().AllRegions();
    std::erase_if(regions, [](const auto& region) { return !region->HasInfiniteMode(); });
    return regions;
}

} // namespace

void BranchRegionMainView::Show() {
    UIManager::Instance().Show<BranchRegionMainView>();
}

void BranchRegionMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ZoneBranchLevel::UI_BranchRegionWnd>();
    main_->m_BtnClose->OnClick().Set(Bind<&BranchRegionMainView::CloseSelf>(this));
    main_->m_BtnBranchLevel->OnClick().Set(Bind<&BranchRegionMainView::ShowBranchLevels>(this));
    main_->m_BtnInfMode->OnClick().Set(Bind<&BranchRegionMainView::ShowInfMode>(this));
    main_->m_ListInfMode->OnClickItem().Set(Bind(this, [this](ui::EventContext& context) {
        if (const auto item = context.Data<ui::ZoneBranchLevel::UI_InfModeLevelItem>()) OpenInfiniteMode(item->Region);
    }));
}

void BranchRegionMainView::OnShow() {
    const std::vector<Ref<RegionData>> endless = RegionsWithInfiniteMode();
    main_->m_CtrlShowSwitcher->SetSelectedIndex(!endless.empty() && endless[0]->CheckInfiniteModeUnlocked());
    const auto bindDot = [this](std::string_view path, ui::Controller* page) {
        Shown().Add(RedPointController::Instance().SubscribeAndCheck(
            path, [page = Ref<ui::Controller>(page)](IRedPoint* dot) { page->SetSelectedIndex(dot->Active()); }));
    };
    bindDot(RPath::HallChallengeBtn_BranchLevelSlot_General_BranchLevel, main_->m_BtnBranchLevel->m_CtrlRedPoint);
    bindDot(RPath::HallChallengeBtn_BranchLevelSlot_General_InfiniteMode, main_->m_BtnInfMode->m_CtrlRedPoint);
    regions_ = RegionController::Instance().GetBranchRegionDataList();
    FillRegions();
    ShowBranchLevels();
    ScrollToFirstUnClearLevel();
    RegionController::Instance().TrackEnterBranchLevelUI();
}

void BranchRegionMainView::OnHide() {
    RegionController::Instance().TrackLeaveBranchLevelUI();
}

void BranchRegionMainView::Resume() {
    FGUIBase::Resume();
    if (main_->m_CtrlPage->SelectedIndex() == InfModes) FillInfModes();
}

void BranchRegionMainView::OnCmd(const ViewCmd& cmd) {
    RegionController& regions = RegionController::Instance();
    if (cmd.Cmd == UICMD::OnInfiniteModeRewardGet) {
        if (main_->m_CtrlPage->SelectedIndex() == InfModes) FillInfModes();
    } else if (cmd.Cmd == UICMD::OnInfiniteModeEntrySave) {
        regions.Save_InfiniteModeEntryCode(InfiniteModeEntry::Branch);
    } else if (cmd.Cmd == UICMD::BackToBranchRegionMainAndClickInfiniteModeEntry) {
        ShowInfMode();
        if (const auto region =
                regions.GetRegionDataByLevelID(cmd.Arg(UICMD::BackToBranchRegionMainAndClickInfiniteModeEntry)))
            InfiniteModeWndHelper::ShowView(region->ID, false);
    }
}

// --- side ways

void BranchRegionMainView::ShowBranchLevels() {
    main_->m_CtrlPage->SetSelectedIndex(BranchLevels);
    std::vector<config::Token> tokens;
    for (const Ref<RegionData>& region : regions_)
        for (const int32_t levelID : region->AllBranchLevelIDs)
            tokens.push_back(AdventureController::Instance().GetLevelData(levelID)->EnergyCostType());
    ShowTokens(tokens);
}

void BranchRegionMainView::FillRegions() {
    using namespace ui::ZoneBranchLevel;
    ui::List& list = *main_->m_ListRegion;
    list.RemoveChildrenToPool();
    for (const Ref<RegionData>& region : regions_) {
        const bool isOpen = GateOfSideRegion(region->RegionDefine).IsOpen();
        const std::string url =
            ui::Package::ItemUrl("ZoneBranchLevel", isOpen ? "RegionItemUnLocked" : "RegionItemLocked");
        const auto item = list.AddItemFromPool(url);
        if (const auto unlocked = item->As<UI_RegionItemUnLocked>()) unlocked->Refresh(*region);
        if (const auto locked = item->As<UI_RegionItemLocked>()) locked->Refresh(*region);
    }
}

// To the end if the player has cleared them all.
void BranchRegionMainView::ScrollToFirstUnClearLevel() {
    const ui::List& list = *main_->m_ListRegion;
    const auto pane = list.ScrollPane();
    pane->ScrollBottom();
    for (int i = 0; i < std::ssize(regions_); i++) {
        const auto first = regions_[i]->IsUnlocked() ? regions_[i]->GetFirstUnClearLevel() : std::nullopt;
        if (!first) continue;
        const auto item = list.GetChildAt(i);
        const auto region = item->As<ui::ZoneBranchLevel::UI_RegionItemUnLocked>();
        const auto level = region && first->RowCount > 1 ? region->FindLevel(first->LevelID) : nullptr;
        return pane->SetPosY(pane->PosY() + (level ? level : item)->LocalTo(&list, {}).y);
    }
}

// --- endless modes

void BranchRegionMainView::ShowInfMode() {
    main_->m_CtrlPage->SetSelectedIndex(InfModes);
    std::vector<config::Token> tokens;
    for (const Ref<RegionData>& region : RegionsWithInfiniteMode()) tokens.push_back(region->RegionDefine.InfTicketsID);
    ShowTokens(tokens);
    FillInfModes();
}

void BranchRegionMainView::FillInfModes() {
    FillVirtualList<ui::ZoneBranchLevel::UI_InfModeLevelItem>(
        main_->m_ListInfMode, RegionsWithInfiniteMode(),
        [](ui::ZoneBranchLevel::UI_InfModeLevelItem& item, const Ref<RegionData>& region) { item.Rfs(region); });
}

void BranchRegionMainView::OpenInfiniteMode(RegionData* region) {
    if (region->CheckInfiniteModeUnlocked()) return InfiniteModeWndHelper::ShowView(region->ID, false);
    const LevelNumber number = AdventureController::Instance().GetLevelData(region->InfiniteLevelID())->LevelNumInfo();
    MessageBoxView::ShowTips(config::MessageType::InfiniteModeLockTips, number.Region, number.Level);
}

void BranchRegionMainView::ShowTokens(const std::vector<config::Token>& tokens) {
    TopBar()->InitAsToken(tokens);
    TopBar()->RefreshView();
}

} // namespace client
