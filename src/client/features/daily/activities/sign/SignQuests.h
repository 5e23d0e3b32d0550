// The days of a sign-in activity, local or scheduled: one quest for each, which the server completes when the player
// comes. It keeps the quest controller's records, so their states are always current.
#pragma once

#include "client/features/progress/quests/QuestData.h"

#include <vector>

namespace config {
struct SignActivityDefine;
}

namespace client {

class SignQuests {
public:
    // Asks the server for the current states, and refreshes the activities when they have arrived.
    explicit SignQuests(int32_t signActivityID);

    // Null if the tables don't know the activity; it has no days then.
    Maybe<const config::SignActivityDefine> Define() const { return define_; }
    const std::vector<Ref<QuestData>>& Days() const { return days_; }
    std::vector<int32_t> QuestIDs() const;
    std::string WndUrl() const;

    bool HasReward() const;
    // Every day is claimed.
    bool IsDone() const;

private:
    const config::SignActivityDefine* define_;
    std::vector<Ref<QuestData>> days_;
};

} // namespace client
