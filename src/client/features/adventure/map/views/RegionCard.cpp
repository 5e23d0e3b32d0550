/*
 * Fills a region's card: its name, a model for the locked or unlocked state, and the unmet
 * conditions for opening it. Init stores the region and calls Refresh, which can then be called
 * again by itself when the lock may have changed. The conditions come from the region's first
 * adventure level.
 */
#include "client/features/adventure/map/views/RegionCard.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/LevelDefine.h"
#include "config/records/RegionDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/resource/ModelResource.h"
#include "platform/ui/Completion.h"

namespace platform::ui::Adventure {

using namespace client;

COMPONENT(UI_RegionInfo)

void UI_RegionInfo::Init(RegionData* region) {
    region_ = region;
    UiToolkitExtension::RefreshValues(m_txtRegionName, {{"name", region->Name()}, {"index", region->RegionIndex}});
    Refresh();
}

void UI_RegionInfo::Refresh() {
    const bool isLocked = !region_->IsUnlocked();
    m_ctrlIsLocked->SetSelectedIndex(isLocked);
    LoadModel(isLocked);
    const bool isDark = isLocked && RefreshLockTips();
    m_CtrlLockState->SetSelectedIndex(isDark);
    // A kept model may still be black from an earlier refresh, so white is set too.
    if (const auto model = model_.Resource()) isDark ? model->ToBlack() : model->ToWhite();
}

bool UI_RegionInfo::RefreshLockTips() {
    if (region_->AdventureLevelIDList().empty()) return false;
    const config::LevelDefine& level =
        AdventureController::Instance().GetLevelData(region_->AdventureLevelIDList()[0])->LevelDefine();
    std::vector<std::string> tips;
    bool isFirstUnmet = false;
    for (int i = 0; i < level.UnlockCondition.Count(); i++) {
        if (UnlockManager::IsUnlocked(level.UnlockCondition[i])) continue;
        // Noted before the text check, so an unmet first condition counts even if it has no text.
        isFirstUnmet |= i == 0;
        if (i < level.UnlockConditionText.Count()) tips.push_back(LocalizedStr(level.UnlockConditionText[i]));
    }
    // Counted before the resize, which pads with empty texts or drops the third and later tips.
    // Conditions 0 and 2 unmet give two tips and page 1; condition 1 alone gives one tip, page 0
    // and no darkening.
    m_ctrlLockedTips->SetSelectedIndex(tips.size() > 1);
    tips.resize(2);
    m_lockTips1->SetText(tips[0]);
    m_lockTips2->SetText(tips[1]);
    return isFirstUnmet;
}

void UI_RegionInfo::LoadModel(bool isLocked) {
    const config::RegionDefine& define = region_->RegionDefine;
    const std::string_view name = isLocked ? define.LockRegionCom : define.UnlockRegionCom;
    m_model->m_ctrlIsLocked->SetSelectedIndex(isLocked);
    Graph* holder = isLocked ? m_model->m_model_locked : m_model->m_model_normal;
    if (model_.Show(holder, name, {.yaw = 0, .pool = PoolType::HALL_MODEL})) return;
    if (isLocked)
        GAME_WARNING("地区相关上锁模型 {0}加载失败", name);
    else
        EngineLog::Error(Format("加载失败, RegionData.ID: {0}, resName: {1}", region_->ID, name));
}

void UI_RegionInfo::Dispose() {
    UnloadAllModel();
    UI_RegionInfoBase::Dispose();
}

} // namespace platform::ui::Adventure
