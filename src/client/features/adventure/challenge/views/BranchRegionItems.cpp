#include "client/features/adventure/challenge/views/BranchRegionItems.h"

#include "client/features/adventure/challenge/views/BranchChallengeLevelView.h"
#include "client/features/adventure/challenge/views/BranchLevelView.h"
#include "client/features/adventure/map/InfiniteModeData.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/RegionDefine.h"
#include "platform/ui/Completion.h"

namespace platform::ui::ZoneBranchLevel {

using namespace client;

COMPONENT(UI_LevelItem)
COMPONENT(UI_RegionItemUnLocked)
COMPONENT(UI_RegionItemLocked)
COMPONENT(UI_CustomLevelItem)
COMPONENT(UI_InfModeLevelItem)

void UI_LevelItem::Refresh(Ref<client::LevelData> level, bool isBig, const std::string& title) {
    RefreshLevel(std::move(level), isBig, title, Bind<&UI_LevelItem::OnClickCall>(this));
}

void UI_LevelItem::OnClickCall() {
    if (LevelData->LevelDefine().LevelChallengeID.empty())
        BranchLevelView::Show(LevelData->ID());
    else
        BranchChallengeLevelView::Show(LevelData->ID());
    RegionController::Instance().AddViewBranchLevelTimes();
}

void UI_RegionItemUnLocked::Refresh(const RegionData& region) {
    FillRows(region.Name(), region.RegionDefine);
}

void UI_RegionItemLocked::Refresh(const RegionData& region) {
    m_TxtLock->SetText(GateOfSideRegion(region.RegionDefine).LockedText());
}

// --- endless mode

void UI_InfModeLevelItem::Rfs(RegionData* region) {
    enum { Open, Locked, AllClaimed };
    Region = region;
    const LevelNumber number = AdventureController::Instance().GetLevelData(region->InfiniteLevelID())->LevelNumInfo();
    SetIcon(UiFormatExtension::IconUrl(region->RegionDefine.InfiniteImg));
    UiToolkitExtension::RefreshValues(m_TxtLevelTitle, {{"regionid", number.Region}, {"levelnum", number.Level}});
    UiToolkitExtension::Refresh(m_TxtUnlockCondition, number.Region, number.Level);
    if (region->CheckInfiniteModeUnlocked()) {
        const auto mode = RegionController::Instance().TryGetInfiniteModeData(region->ID);
        const auto claimed = static_cast<int32_t>(mode->ReceivedRewardIndexList.size());
        m_CtrlState->SetSelectedIndex(claimed == region->RegionDefine.InfRewardProgress.Count() ? AllClaimed : Open);
    } else {
        m_CtrlState->SetSelectedIndex(Locked);
    }
    fetch_.End();
    m_CtrlShowArchiveFloor->SetSelectedIndex(0);
    if (region->HasInfiniteModeBreakPoint()) fetch_.Run(RfsArchiveFloor());
}

void UI_InfModeLevelItem::Dispose() {
    fetch_.End();
    UI_InfModeLevelItemBase::Dispose();
}

base::Task<> UI_InfModeLevelItem::RfsArchiveFloor() {
    RegionController& regions = RegionController::Instance();
    const auto mode = regions.TryGetInfiniteModeData(Region->ID);
    if (!mode->BreakPoint) co_await regions.RequestGetInfiniteModeBreakPointByRegionID(Region->ID);
    if (!mode->BreakPoint) co_return;
    m_CtrlShowArchiveFloor->SetSelectedIndex(1);
    UiToolkitExtension::RefreshValue(m_TxtArchiveFloor, "level", mode->BreakPoint->CurFloor);
}

} // namespace platform::ui::ZoneBranchLevel
