// The challenges that begin for each player alone. In the hall they open by themselves once a day while there is
// something to do.
#pragma once

#include "client/features/daily/activities/challenge/ChallengeQuests.h"
#include "client/features/daily/activities/local/LocalPopups.h"
#include "framework/mvc/BaseController.h"
#include "protocol/Types.h"

namespace client {

class ActivityData_Challenge final : public LocalPopup {
public:
    ActivityData_Challenge(const config::ActivityCollectionDefine& define, const protocol::ActivityData& data);

    const ChallengeQuests Challenge;

    void OnClickEntry() override;
    bool HasReward() const override { return Challenge.HasReward(); }
    bool HasAnythingToday() const override { return HasReward() || Challenge.HasProcessQuest(); }
    // Over once everything is claimed.
    bool IsActive() const override { return Activity::IsActive() && Challenge.HasAnythingToDo(); }
    std::string GetActivityWndUrl() const override;
    void ShowPopup(Action onClose) override;
    std::vector<int32_t> QuestIDs() const override { return Challenge.QuestIDs(); }

private:
    Subscription questsCompleted_;
};

class LocalActivityModel_Challenge final : public LocalPopupModel {
public:
    LocalActivityModel_Challenge() : LocalPopupModel("ChallengeActivity") {}
};

class LocalActivityController_Challenge final : public BaseController<LocalActivityController_Challenge>,
                                                public LocalPopupController {
public:
    // The quests that runs count: of the open days and the next one.
    ChallengeQuests::Quests GetActiveQuestDatas() const;
    std::string AutoEjectName() const override { return "LocalActivityController_Challenge"; }

private:
    void OnModuleInitialize() override { model_ = GetModel<LocalActivityModel_Challenge>(); }
    LocalPopupModel& Model() const override { return *model_; }
    Ref<LocalPopup> MakeActivity(const config::ActivityCollectionDefine& define,
                                 const protocol::ActivityData& data) const override {
        return Make<ActivityData_Challenge>(define, data);
    }

    Ref<LocalActivityModel_Challenge> model_ = Make<LocalActivityModel_Challenge>();
};

} // namespace client
