// Local activities whose windows open by themselves in the hall once a day, while there is something to do: sign-ins
// and challenges. The controller of such a type derives from LocalPopupController beside its own base.
#pragma once

#include "client/archive/Archive.h"
#include "client/features/daily/activities/ActivityPopups.h"
#include "client/features/daily/activities/local/Activity.h"
#include "framework/mvc/BaseModel.h"
#include "protocol/Types.h"

namespace client {

class LocalPopup : public Activity {
public:
    // The quests of all its days.
    virtual std::vector<int32_t> QuestIDs() const = 0;
    virtual bool HasAnythingToday() const { return HasReward(); }

protected:
    using Activity::Activity;
};

class LocalPopupModel : public BaseModel, public IExposable {
public:
    OrderedMap<int32_t, Ref<LocalPopup>> Activities; // by activity id
    OrderedMap<int32_t, int64_t> PopupTimeDic;       // logic times by activity id; archived

    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;
    void SavePopupTimes() const;

protected:
    explicit LocalPopupModel(std::string_view archiveTable) : archiveTable_(archiveTable) {}

private:
    const std::string_view archiveTable_;
};

class LocalPopupController : public IActivityController, public ActivityPopups {
public:
    Ref<Activity> GetActivityByActivityID(int32_t activityID) const override;
    std::vector<int32_t> GetSyncActivityQuestID() const override;
    void UpdateActivity(const config::ActivityCollectionDefine& define, const protocol::ActivityData& data) override;

    // The activity's window opened by itself: not again today.
    void UpdatePopupTime(int32_t activityID);
    bool OnlyEjectOnce() const override { return true; }

protected:
    virtual LocalPopupModel& Model() const = 0;
    virtual Ref<LocalPopup> MakeActivity(const config::ActivityCollectionDefine& define,
                                         const protocol::ActivityData& data) const = 0;

private:
    std::vector<int32_t> GetPlayable() const override;
    void ShowPopup(int32_t id, ShowEnd end) override;
};

} // namespace client
