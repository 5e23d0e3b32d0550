// The rows of the region map: a level with its stars and tag, and a box of the star rewards.
#pragma once

#include "client/features/adventure/map/LevelData.h"
#include "config/enums/GoodsType.h"
#include "ui/Level.h"

namespace config {
struct RegionDifficultyDefine;
}

namespace client {
// The level is the one that carries its region's endless mode, and that mode is open.
bool OffersInfiniteMode(const LevelData& level);
} // namespace client

namespace platform::ui::Level {

class UI_LevelTable : public UI_LevelTableBase {
public:
    void Refresh(config::LevelTable levelTable, bool isUnlocked);
};

class UI_BtnLevelItem : public UI_BtnLevelItemBase {
public:
    void Refresh(int32_t levelID);
    void PlayUnlock();
    base::Ref<client::LevelData> LvData() const;

    int32_t LevelID = 0;
};

class UI_BtnRegionDifficultyReward : public UI_BtnRegionDifficultyRewardBase {
public:
    void Refresh(int idx, const config::RegionDifficultyDefine& rdDefine, int32_t curDpNum);

    int32_t QuestID = 0;
};

class UI_ButtonFight : public UI_ButtonFightBase {
public:
    // Shows an entry cost; none for a need of 0.
    void Rfs(config::GoodsType type, int32_t id, int32_t need);
};

} // namespace platform::ui::Level
