// A reusable part of an activity module. Its id selects its configuration rows.
#pragma once

#include "client/features/daily/activities/ActivityModuleBase.h"

namespace client {

enum class ActivityComponentEnum : int32_t { RankList = 1, CumulativeReward = 2 };

class ActivityComponent : public Object {
public:
    const int32_t ComponentID;
    const WeakRef<ActivityModuleBase> ParentModuleBase; // null once its activity has been replaced and dropped

    virtual ActivityComponentEnum TypeEnum() const = 0;
    virtual bool IsActive() const { return ParentModuleBase && ParentModuleBase->IsActive(); }
    virtual std::string GetActivityWndUrl() const { return {}; }

protected:
    ActivityComponent(int32_t componentID, ActivityModuleBase* parent)
        : ComponentID(componentID), ParentModuleBase(parent) {}
};

} // namespace client
