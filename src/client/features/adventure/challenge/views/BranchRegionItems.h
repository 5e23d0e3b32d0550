// The cells of the side ways: a region with its levels, and a region's endless mode.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/adventure/challenge/views/SideLevelItems.h"
#include "client/features/adventure/map/RegionData.h"
#include "client/features/adventure/map/views/CustomLevelItem.h"
#include "ui/ZoneBranchLevel.h"

namespace platform::ui::ZoneBranchLevel {

class UI_LevelItem : public client::SideLevelItem<UI_LevelItemBase> {
public:
    void Refresh(base::Ref<client::LevelData> level, bool isBig, const std::string& title);

private:
    void OnClickCall();
};

class UI_RegionItemUnLocked : public client::SideRegionItem<UI_RegionItemUnLockedBase, UI_LevelItem> {
public:
    void Refresh(const client::RegionData& region);
};

class UI_RegionItemLocked : public UI_RegionItemLockedBase {
public:
    void Refresh(const client::RegionData& region);
};

class UI_CustomLevelItem : public client::ChallengeSettingRow<UI_CustomLevelItemBase> {};

class UI_InfModeLevelItem : public UI_InfModeLevelItemBase {
public:
    void Rfs(client::RegionData* region);
    void Dispose() override;

    base::Ref<client::RegionData> Region;

private:
    base::Task<> RfsArchiveFloor();

    base::OwnerScope fetch_; // of the region shown
};

} // namespace platform::ui::ZoneBranchLevel
