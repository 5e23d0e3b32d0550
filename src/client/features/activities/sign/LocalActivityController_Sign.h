// The sign-ins that begin for each player alone. In the hall they open by themselves once a day while a reward waits.
#pragma once

#include "client/archive/Archive.h"
#include "client/features/activities/ActivityPopups.h"
#include "client/features/activities/local/Activity.h"
#include "client/features/activities/sign/SignQuests.h"
#include "config/records/ActivityCollectionDefine.h"
#include "framework/mvc/BaseController.h"

namespace client {

class ActivityData_Sign final : public Activity {
public:
    ActivityData_Sign(const config::ActivityCollectionDefine& define, const protocol::ActivityData& data)
        : Activity(define, data), Sign(define.ActivityID) {}

    const SignQuests Sign;

    void OnClickEntry() override;
    void ShowPopup(Action onClose) override;
    bool HasReward() const override { return Sign.HasReward(); }
    // Over once every day is claimed.
    bool IsActive() const override { return Activity::IsActive() && !Sign.IsDone(); }
    std::string GetActivityWndUrl() const override { return Sign.WndUrl(); }
};

class LocalActivityModel_Sign final : public BaseModel, public IExposable {
public:
    OrderedMap<int32_t, Ref<ActivityData_Sign>> SignDic; // by activity id
    OrderedMap<int32_t, int64_t> PopupTimeDic;           // logic times by activity id; archived

    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;
};

class LocalActivityController_Sign final : public BaseController<LocalActivityController_Sign>,
                                           public IActivityController,
                                           public ActivityPopups {
public:
    Ref<Activity> GetActivityByActivityID(int32_t activityID) const override;
    std::vector<int32_t> GetSyncActivityQuestID() const override;
    void UpdateActivity(const config::ActivityCollectionDefine& define, const protocol::ActivityData& data) override;

    // The activity's window opened by itself: not again today.
    void UpdatePopupTime(int32_t activityID);

    std::string AutoEjectName() const override { return "LocalActivityController_Sign"; }
    bool OnlyEjectOnce() const override { return true; }

private:
    void OnModuleInitialize() override { model_ = GetModel<LocalActivityModel_Sign>(); }
    std::vector<int32_t> GetPlayable() const override;
    void ShowPopup(int32_t id, ShowEnd end) override;

    Ref<LocalActivityModel_Sign> model_ = Make<LocalActivityModel_Sign>();
};

} // namespace client
