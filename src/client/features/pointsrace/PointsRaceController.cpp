/*
 * Copies the group competition's state from the server's data into the model and finds the trophy
 * group it has reached.
 */
#include "client/features/pointsrace/PointsRaceController.h"

#include "battle/config/ConfigData.h"
#include "client/services/NamedSteps.h"
#include "config/records/RacingTrophyGroupsDefine.h"
#include "protocol/Types.h"

namespace client {

MODEL(PointsRaceModel)
CONTROLLER(PointsRaceController)

NAMED_STEP_WITH(PointsRaceController, InitByGroupCompetitionData, protocol::InitGameCompetitionDataS2C) {
    // Without group data the model keeps its values.
    if (data.GroupCompetition) PointsRaceController::Instance().InitByGroupCompetitionData(*data.GroupCompetition);
}

void PointsRaceModel::Reset() {
    RewardTrophyNum = TotalDrawTimes = 0;
    DrawRewardStates.clear();
}

// A model of its own keeps model_ usable until OnModuleInitialize replaces it; values stored
// before that are not carried over.
PointsRaceController::PointsRaceController() : model_(Make<PointsRaceModel>()) {}

void PointsRaceController::OnModuleInitialize() {
    model_ = GetModel<PointsRaceModel>();
}

void PointsRaceController::InitByGroupCompetitionData(const protocol::GroupCompetition& data) {
    model_->RewardTrophyNum = data.Trophy;
    model_->TotalDrawTimes = data.DrawTimes;
    model_->DrawRewardStates = data.DrawRewardState;
}

Maybe<const config::RacingTrophyGroupsDefine> PointsRaceController::GetCurGroupDefine() const {
    // The highest threshold reached wins, whatever the order of the records: with 0, 100 and 300,
    // 150 trophies give the group at 100. Of equal thresholds the later record wins, and below all
    // of them the result is null.
    const config::RacingTrophyGroupsDefine* reached = nullptr;
    for (const config::RacingTrophyGroupsDefine& group : battle::ConfigData().RacingTrophyGroups)
        if (group.GroupNeedTrophy <= model_->RewardTrophyNum &&
            (!reached || group.GroupNeedTrophy >= reached->GroupNeedTrophy))
            reached = &group;
    return reached;
}

} // namespace client
