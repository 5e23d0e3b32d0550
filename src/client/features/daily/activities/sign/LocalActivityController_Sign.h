// The sign-ins that begin for each player alone. In the hall they open by themselves once a day while a reward waits.
#pragma once

#include "client/features/daily/activities/local/LocalPopups.h"
#include "client/features/daily/activities/sign/SignQuests.h"
#include "config/records/ActivityCollectionDefine.h"
#include "framework/mvc/BaseController.h"
#include "protocol/Types.h"

namespace client {

// A local sign-in: the activity's own data joined with its days. Most answers come straight from
// Sign, so they follow the quest states without any update here.
class ActivityData_Sign final : public LocalPopup {
public:
    // The sign-in is looked up by the activity's id, so both tables must use the same one.
    ActivityData_Sign(const config::ActivityCollectionDefine& define, const protocol::ActivityData& data)
        : LocalPopup(define, data), Sign(define.ActivityID) {}

    const SignQuests Sign;

    void OnClickEntry() override;
    bool TryClaim() override;
    void ShowPopup(Action onClose) override;
    bool HasReward() const override { return Sign.HasReward(); }
    // Over once every day is claimed.
    bool IsActive() const override { return Activity::IsActive() && !Sign.IsDone(); }
    std::string GetActivityWndUrl() const override { return Sign.WndUrl(); }
    // Gives the ids of all the days, claimed ones included.
    std::vector<int32_t> QuestIDs() const override { return Sign.QuestIDs(); }
};

// Adds just the name of the archive table under which the popup times are kept.
class LocalActivityModel_Sign final : public LocalPopupModel {
public:
    LocalActivityModel_Sign() : LocalPopupModel("SignActivityModel") {}
};

// Supplies the shared popup controller with its model and with the type of activity to create; the
// handling of updates and popups is inherited.
class LocalActivityController_Sign final : public BaseController<LocalActivityController_Sign>,
                                           public LocalPopupController {
public:
    std::string AutoEjectName() const override { return "LocalActivityController_Sign"; }

private:
    void OnModuleInitialize() override { model_ = GetModel<LocalActivityModel_Sign>(); }
    LocalPopupModel& Model() const override { return *model_; }
    Ref<LocalPopup> MakeActivity(const config::ActivityCollectionDefine& define,
                                 const protocol::ActivityData& data) const override {
        return Make<ActivityData_Sign>(define, data);
    }

    // Starts with a model of its own, so that Model() has something to dereference before
    // OnModuleInitialize puts the registered one in its place.
    Ref<LocalActivityModel_Sign> model_ = Make<LocalActivityModel_Sign>();
};

} // namespace client
