// A sign-in as a part of a scheduled activity.
#pragma once

#include "client/features/daily/activities/ActivityModuleBase.h"
#include "client/features/daily/activities/sign/SignQuests.h"

namespace client {

// Answers the module's questions by asking Sign, which is looked up by the module's own id.
class ActivityModuleSign final : public ActivityModuleBase {
public:
    ActivityModuleSign(int32_t moduleID, ScheduleActivityData& schedule, const config::RelativeOpenDateInfo& dateInfo);

    const SignQuests Sign;

    std::string ModuleName() const override;
    // A waiting reward alone isn't enough: the module must also be opened and active, so an ended
    // sign-in shows no dot.
    bool GetRedDotState() const override { return IsOpened() && IsActive() && Sign.HasReward(); }
    std::string GetActivityWndUrl() const override { return Sign.WndUrl(); }
    std::vector<int32_t> GetSyncActivityQuestID() const override { return Sign.QuestIDs(); }
};

} // namespace client
