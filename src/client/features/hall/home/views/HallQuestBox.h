// The hall's level button and its preview of the current quests. It syncs the quests only after a reply that may have
// changed them.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/progress/quests/QuestGuideController.h"
#include "client/session/MsgWatcherManager.h"

namespace platform::ui::Hall {
class UI_ComQuest;
class UI_Lv;
class UI_QuestPreview;
} // namespace platform::ui::Hall

namespace client {

class HallQuestBox final : public IMsgWatcher {
public:
    explicit HallQuestBox(ui::Hall::UI_ComQuest& box);

    // Redraws the level button and the reward marks.
    void Refresh();
    // Refills the preview, after a sync if one is due.
    void UpdateQuestGuideBox();

    void InitMsgWatcher() override;
    void OnReceivedMsg(protocol::MessageID msgID) override;

private:
    void SetNoticeState(bool hasReward);
    void SetPreviewShown(bool isShown);
    void OnQuestGuideUpdate();
    void RefreshPreview();
    void OnButtonCurrentQuestClick(bool isOn);
    void OnClickQuestGuideBtn();

    ui::Hall::UI_ComQuest& box_;
    ui::Hall::UI_Lv& level_;
    ui::Hall::UI_QuestPreview& preview_;
    std::vector<AdventureMainShowQuestData> showQuestDataList_;
    bool needSyncQuest_ = false;
    OwnerScope scope_;
    OwnerScope scrolling_;
};

} // namespace client
