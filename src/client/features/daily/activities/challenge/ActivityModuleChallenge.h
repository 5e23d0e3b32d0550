// A challenge of some days as a part of a scheduled activity.
#pragma once

#include "client/features/daily/activities/ActivityModuleBase.h"
#include "client/features/daily/activities/challenge/ChallengeQuests.h"

namespace client {

class ActivityModuleChallenge final : public ActivityModuleBase {
public:
    ActivityModuleChallenge(int32_t moduleID, ScheduleActivityData& schedule,
                            const config::RelativeOpenDateInfo& dateInfo);

    // The module's ID serves as the challenge's ID. The start time comes from the base, which is
    // initialized first.
    const ChallengeQuests Challenge;

    std::string ModuleName() const override;
    bool GetRedDotState() const override;
    std::string GetActivityWndUrl() const override;
    std::vector<int32_t> GetSyncActivityQuestID() const override { return Challenge.QuestIDs(); }
    std::vector<Ref<QuestData>> GetQuestDataList() const override;

private:
    // The handler captures this and reads Challenge. Being declared after it, the subscription is
    // destroyed before it.
    Subscription questsCompleted_;
};

} // namespace client
