// The player's group in the points race, and what was drawn in its shop. The race itself isn't here yet.
#pragma once

#include "base/OrderedMap.h"
#include "client/Names.h"
#include "framework/mvc/BaseController.h"

namespace config {
struct RacingTrophyGroupsDefine;
}
namespace protocol {
struct GroupCompetition;
}

namespace client {

class PointsRaceModel final : public BaseModel {
public:
    int32_t RewardTrophyNum = 0;
    // Towards the rewards for many draws. They start over when all have been claimed.
    int32_t TotalDrawTimes = 0;
    OrderedMap<int32_t, bool> DrawRewardStates; // step to claimed

    void Reset() override;
};

class PointsRaceController final : public BaseController<PointsRaceController> {
public:
    PointsRaceController();

    void InitByGroupCompetitionData(const protocol::GroupCompetition& data);
    // The highest group that the player's trophies reach. Null below the first one.
    Maybe<const config::RacingTrophyGroupsDefine> GetCurGroupDefine() const;
    PointsRaceModel& Model() const { return *model_; }

private:
    void OnModuleInitialize() override;

    Ref<PointsRaceModel> model_;
};

} // namespace client
