// The quests of a scheduled activity. They come in columns: chains of which the player sees one quest at a time. Each
// claimed quest counts for a track of rewards.
#pragma once

#include "base/Subscription.h"
#include "client/features/daily/activities/ActivityModuleBase.h"
#include "client/features/progress/quests/QuestCol.h"

namespace config {
struct QuestActivityDefine;
struct QuestColDefine;
enum class RefreshType : int32_t;
} // namespace config
namespace protocol {
struct ActivityQuestData;
}

namespace client {

class ActivityCumulativeRewardComponent;

class ActivityQuestCol final : public QuestCol {
public:
    explicit ActivityQuestCol(int32_t questColID);

    bool IsUnlock() const;

private:
    const config::QuestColDefine* define_;
};

class ActivityModuleQuest final : public ActivityModuleBase {
public:
    ActivityModuleQuest(int32_t moduleID, ScheduleActivityData& schedule, const config::RelativeOpenDateInfo& dateInfo);

    const config::QuestActivityDefine& Define;

    // The unlocked columns: those with a reward first, then those in progress.
    std::vector<ActivityQuestCol> GetQuestColList() const;
    // The current quest of each.
    std::vector<Ref<QuestData>> FirstQuests() const;
    // How the quests refresh next; None if they don't.
    config::RefreshType NextClosestRefreshType() const;
    void RefreshQuestData(const protocol::ActivityQuestData& data);

    std::string ModuleName() const override;
    std::string GetActivityWndUrl() const override;
    bool GetRedDotState() const override;
    std::vector<int32_t> GetSyncActivityQuestID() const override;
    std::vector<Ref<QuestData>> GetQuestDataList() const override;

private:
    Maybe<ActivityCumulativeRewardComponent> Track() const;
    void OnQuestRewarded(int32_t questID);

    std::vector<ActivityQuestCol> columns_;
    Subscription questsCompleted_;
    Subscription questRewarded_;
};

} // namespace client
