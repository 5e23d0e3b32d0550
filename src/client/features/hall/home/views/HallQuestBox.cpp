/*
 * Runs the level button and the quest preview beside it. Messages picked in InitMsgWatcher merely
 * mark the quests as out of date; the request goes out when UpdateQuestGuideBox is next called,
 * and its callback ends in RefreshPreview. RefreshPreview stores the list of quests, rolls the
 * first one's text in the title, and leaves the rest for OnButtonCurrentQuestClick to show when
 * the preview unfolds.
 */
#include "client/features/hall/home/views/HallQuestBox.h"

#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/features/progress/quests/QuestEvents.h"
#include "client/features/progress/quests/views/QuestGuideView.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/RollingText.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/event/EventDispatcher.h"
#include "framework/reddot/RPath.h"
#include "ui/Hall.h"

namespace client {

namespace {

std::string GetQuestDesByType(const AdventureMainShowQuestData& entry) {
    // Daily quests are looked up by ID in QuestController, the others through a QuestGuideData
    // made on the spot. A quest without data gives an empty text.
    const QuestData* quest = entry.Type == QuestType::Daily ? QuestController::Instance().GetQuestData(entry.QuestID)
                                                            : QuestGuideData{entry.QuestID}.GetQuestData();
    return quest ? quest->Desc() : "";
}

} // namespace

HallQuestBox::HallQuestBox(ui::Hall::UI_ComQuest& box) : box_(box), level_(*box.m_BtnLv), preview_(*box_.m_quest) {
    level_.OnClick().Set(Action(scope_.Guard([this] { OnClickQuestGuideBtn(); })));
    scope_.Add(SwitchManager::Instance().Add(&preview_, [this](bool isOn) { OnButtonCurrentQuestClick(isOn); }));
    // The red dot and Refresh both end in SetNoticeState, so the level button and the preview
    // carry the same mark.
    scope_.Add(RedPointController::Instance().SubscribeAndCheck(
        RPath::Quest, [this](IRedPoint* dot) { SetNoticeState(dot->Active()); }));
    scope_.Add(EventDispatcher::Listen(EventDef::OnQuestGuideUpdate, [this] { RefreshPreview(); }));
}

// --- the level button

void HallQuestBox::Refresh() {
    const CharacterController& character = CharacterController::Instance();
    UiToolkitExtension::RefreshValue(level_.m_txtLevel, "lv", character.CharacterLv());
    level_.m_ctrlsMax->SetSelectedIndex(character.IsMaxLv());
    const bool hasReward = QuestGuideController::Instance().HasReward();
    SetNoticeState(hasReward);
    // Stopping first restarts a shake that still runs, and ends an old one when the reward is
    // gone.
    level_.m_shake->Stop();
    if (hasReward) level_.m_shake->Play();
}

void HallQuestBox::SetNoticeState(bool hasReward) {
    level_.m_ctrlNotice->SetSelectedIndex(hasReward);
    preview_.m_ctrlNotice->SetSelectedIndex(hasReward);
}

void HallQuestBox::OnClickQuestGuideBtn() {
    const auto open = [] { QuestGuideView::ShowFromEntry(); };
    QuestGuideController& guide = QuestGuideController::Instance();
    // A guide that is not unlocked yet gets a quest update first, and the window opens from its
    // callback.
    if (guide.IsQuestGuideUnlock())
        open();
    else
        guide.CallQuestUpdate(scope_.Guard(open));
}

// --- the preview

void HallQuestBox::InitMsgWatcher() {
    constexpr int64_t FirstRequest = 100;
    constexpr int64_t FirstPush = 9000;
    RegisteredMsgIDs.clear();
    // The range is half open: 100 and 8999 are watched, 9000 is not. The exceptions are erased
    // afterwards, since the loop would otherwise put them back.
    for (const EnumValue& id : ValuesOf<protocol::MessageID>())
        if (id.value >= FirstRequest && id.value < FirstPush)
            RegisteredMsgIDs.insert(static_cast<protocol::MessageID>(id.value));
    for (const protocol::MessageID id : MsgWatcherConst::WontSyncQuestIds()) RegisteredMsgIDs.erase(id);
}

void HallQuestBox::OnReceivedMsg(protocol::MessageID msgID) {
    GAME_LOG_T(LogTag::MsgWatcher, "收到消息{0}，回主页可以请求同步任务了", msgID);
    needSyncQuest_ = true;
}

void HallQuestBox::UpdateQuestGuideBox() {
    if (!needSyncQuest_) {
        GAME_LOG_T(LogTag::MsgWatcher, "没有任务关心的消息变化，不用同步");
        return OnQuestGuideUpdate();
    }
    // The old preview stays hidden while the request runs. needSyncQuest_ is cleared by the
    // callback, so if that never runs, the next call asks again.
    SetPreviewShown(false);
    QuestGuideController::Instance().CallQuestUpdate(scope_.Guard([this] { OnQuestGuideUpdate(); }));
}

void HallQuestBox::SetPreviewShown(bool isShown) {
    // Both components have a controller of this name, and they must change together.
    box_.m_CtrlShowQuestPreview->SetSelectedIndex(isShown);
    level_.m_CtrlShowQuestPreview->SetSelectedIndex(isShown);
}

void HallQuestBox::OnQuestGuideUpdate() {
    // This belongs to the sync path. The OnQuestGuideUpdate event calls RefreshPreview directly
    // and leaves the flag as it is.
    needSyncQuest_ = false;
    RefreshPreview();
}

void HallQuestBox::RefreshPreview() {
    showQuestDataList_ = QuestGuideController::Instance().GetQuestGuideBoxCurrentShowList();
    SetPreviewShown(!showQuestDataList_.empty());
    // The previous roll ends before the title gets new text, and also when no quest is left to
    // show.
    scrolling_.End();
    if (showQuestDataList_.empty()) return;
    ui::TextField& title = *preview_.m_TitleQuest->m_TitleQuest;
    title.SetText(GetQuestDesByType(showQuestDataList_.front()));
    scrolling_.Run(RollText(title, preview_.m_TitleQuest->Height()));
}

void HallQuestBox::OnButtonCurrentQuestClick(bool isOn) {
    preview_.m_ctrlExpand->SetSelectedIndex(isOn);
    // Folding needs no refill. Unfolding shows the list that RefreshPreview last stored, without a
    // request.
    if (!isOn) return;
    const auto fill = [](ui::Hall::UI_QuestSlot& slot, const AdventureMainShowQuestData& entry) {
        slot.m_ctrlDaily->SetSelectedIndex(entry.Type == QuestType::Daily);
        slot.m_TitleQuest->SetText(GetQuestDesByType(entry));
    };
    FillList<ui::Hall::UI_QuestSlot>(preview_.m_ListExpandQuests, showQuestDataList_, fill, {.resize = true});
}

} // namespace client
