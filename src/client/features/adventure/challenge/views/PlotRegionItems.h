// The cells of the heroes' stories: a hero, a region with its levels, and a task of a level.
#pragma once

#include "client/features/adventure/challenge/views/SideLevelItems.h"
#include "client/features/adventure/map/PlotRegionController.h"
#include "client/features/progress/quests/QuestData.h"
#include "ui/ZonePlotLevel.h"

namespace platform::ui::ZonePlotLevel {

class UI_LevelItem : public client::SideLevelItem<UI_LevelItemBase> {
public:
    void Refresh(base::Ref<client::LevelData> level, bool isBig, const std::string& title);
};

class UI_RegionItemUnLocked : public client::SideRegionItem<UI_RegionItemUnLockedBase, UI_LevelItem> {
public:
    void Refresh(const config::RegionPlotDefine& define);
};

class UI_RegionItemLocked : public UI_RegionItemLockedBase {
public:
    void Refresh(const config::RegionPlotDefine& define);
};

class UI_PlotItem : public UI_PlotItemBase {
public:
    void Refresh(int32_t heroID, bool isSelected);
    // The gate of the hero's first level.
    client::LockGate Gate() const;

    int32_t HeroID = 0;
};

class UI_QuestItem : public UI_QuestItemBase {
public:
    void Refresh(client::QuestData& quest, int index);
};

} // namespace platform::ui::ZonePlotLevel
