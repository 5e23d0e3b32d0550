// The activities that begin for each player alone (Activity.h), of all types.
#pragma once

#include "base/Subscription.h"
#include "client/features/daily/activities/local/Activity.h"
#include "framework/mvc/BaseController.h"
#include "protocol/Types.h"

#include <map>
#include <set>

namespace protocol {
struct UpdateActivityDataS2C;
}

namespace client {

class LocalActivityController final : public BaseController<LocalActivityController> {
public:
    using Activities = std::vector<Ref<Activity>>;

    void InitByActivities(const OrderedMap<int32_t, protocol::ActivityData>& activities);
    void OnUpdateActivityData(const protocol::UpdateActivityDataS2C& push);
    // Syncs the quests of the activities when the day has changed.
    void SyncAllActivity();

    // By the id in the table ActivityCollection; null if there is none.
    Ref<Activity> GetActivity(int32_t id) const;
    // The shown ones: of one type by ascending priority, of all types by descending priority.
    Activities GetActivitiesByType(config::ActivityType type) const;
    Activities GetAllActivity() const;
    bool RedPointState() const;
    bool IsActivityUnlock() const { return !GetAllActivity().empty(); }

    // Refreshes everything that shows activities. Call it after a change of any activity.
    void OnUpdatedActivity();

private:
    void OnModuleUninitialize() override;
    void AddActivity(const config::ActivityCollectionDefine& define, const protocol::ActivityData& data);
    void WaitForNextEnd();

    std::map<config::ActivityType, std::set<int32_t>> activities_; // ids of the table ActivityCollection
    Subscription nextEnd_;
};

} // namespace client
