// The challenges that begin for each player alone. In the hall they open by themselves once a day while there is
// something to do.
#pragma once

#include "client/archive/Archive.h"
#include "client/features/activities/ActivityPopups.h"
#include "client/features/activities/challenge/ChallengeQuests.h"
#include "client/features/activities/local/Activity.h"
#include "framework/mvc/BaseController.h"

namespace client {

class ActivityData_Challenge final : public Activity {
public:
    ActivityData_Challenge(const config::ActivityCollectionDefine& define, const protocol::ActivityData& data);

    const ChallengeQuests Challenge;

    void OnClickEntry() override;
    bool HasReward() const override { return Challenge.HasReward(); }
    // Over once everything is claimed.
    bool IsActive() const override { return Activity::IsActive() && Challenge.HasAnythingToDo(); }
    std::string GetActivityWndUrl() const override;
    void ShowPopup(Action onClose) override;

private:
    Subscription questsCompleted_;
};

class LocalActivityModel_Challenge final : public BaseModel, public IExposable {
public:
    OrderedMap<int32_t, Ref<ActivityData_Challenge>> ChallengeDic; // by activity id
    OrderedMap<int32_t, int64_t> PopupTimeDic;                     // logic times by activity id; archived

    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;
};

class LocalActivityController_Challenge final : public BaseController<LocalActivityController_Challenge>,
                                                public IActivityController,
                                                public ActivityPopups {
public:
    Ref<Activity> GetActivityByActivityID(int32_t activityID) const override;
    std::vector<int32_t> GetSyncActivityQuestID() const override;
    void UpdateActivity(const config::ActivityCollectionDefine& define, const protocol::ActivityData& data) override;

    // The quests that runs count: of the open days and the next one.
    ChallengeQuests::Quests GetActiveQuestDatas() const;
    // The activity's window opened by itself: not again today.
    void UpdatePopupTime(int32_t activityID);

    std::string AutoEjectName() const override { return "LocalActivityController_Challenge"; }
    bool OnlyEjectOnce() const override { return true; }

private:
    void OnModuleInitialize() override { model_ = GetModel<LocalActivityModel_Challenge>(); }
    std::vector<int32_t> GetPlayable() const override;
    void ShowPopup(int32_t id, ShowEnd end) override;

    Ref<LocalActivityModel_Challenge> model_ = Make<LocalActivityModel_Challenge>();
};

} // namespace client
