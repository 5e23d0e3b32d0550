// One line of a task board: an in-run task with its progress or time limit. It keeps itself current while it is shown.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/progress/quests/QuestData.h"
#include "ui/BattleInside.h"

namespace platform::ui::BattleInside {

class UI_DPTaskItem : public UI_DPTaskItemBase {
public:
    // With the effect it slides in and then turns completed or failed. Without, it drops both callbacks.
    void Refresh(int32_t questID, bool playEffect);
    void RefreshForCurRoomType(int32_t questID);
    void Dispose() override;

    // Each is called once by the effect: when the next item may come in, and when this one has been read.
    Action NextDpShow;
    Action DisappearAll;

private:
    void PlayEffect();
    void ShowOutcome();
    void Subscribe();
    void RfsCtrlIsCompleted();
    void RfsProgress();
    void RfsCurRoomProgress();
    void OnDpProgressCountChanged();
    base::Task<> RunTimeLimit(const config::QuestCondition& limit);

    Ref<client::QuestData> questData_;
    base::OwnerScope listeners_;
    base::OwnerScope timeLimit_;
    bool isRegistered_ = false;
};

} // namespace platform::ui::BattleInside
