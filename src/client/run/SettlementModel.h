// The results of the last run. The steps of the result stage read them one after the other, and clear what they show.
#pragma once

#include "client/Names.h"
#include "client/features/adventure/pointsrace/GroupMemberInfo.h"
#include "client/features/heroes/roster/HeroLevelCalculator.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/run/MsgTranslator.h"
#include "framework/mvc/BaseModel.h"

#include <vector>

namespace client {

class SettlementModel final : public BaseModel {
public:
    StuffData::Stuffs Trophies;
    StuffData::Stuffs ReturnTickets; // energy that the run didn't cost after all
    std::vector<LevelReward> LevelRewardList;
    StuffData::Stuffs DPRewardList;
    StuffData::Stuffs PlayModeStuffList;
    std::vector<HeroLevelUpgradeInfo> HeroLevelUpgradeInfos;
    std::vector<GroupMemberInfo> ScoreChangedBeforeInfoList; // the group of the points race before the run

    bool HasTrophies() const { return !Trophies.empty(); }
    bool HasHeroExp() const;
    bool HasReturnEnergy() const { return !ReturnTickets.empty(); }
    bool HasLevelReward() const { return !LevelRewardList.empty(); }
    bool HasDPReward() const { return !DPRewardList.empty(); }
    bool HasPlayModeRewardList() const { return !PlayModeStuffList.empty(); }
    bool HasUpgradeInfo() const { return !HeroLevelUpgradeInfos.empty(); }

    void Reset() override;
};

} // namespace client
