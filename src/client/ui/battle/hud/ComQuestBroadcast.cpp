/*
 * Shows a quest's description with its progress in a banner and hides it after a delay. The
 * progress is added only for quests whose condition concerns the current room type: the time left
 * for RoomFightTime, otherwise a room count.
 */
#include "client/ui/battle/hud/ComQuestBroadcast.h"

#include "client/features/progress/quests/QuestData.h"
#include "client/ui/battle/hud/QuestProgressText.h"
#include "config/enums/QuestConditionType.h"
#include "config/enums/QuestState.h"
#include "config/records/QuestCondition.h"
#include "platform/time/Waits.h"
#include "platform/ui/Completion.h"

namespace platform::ui::BattleInside {

COMPONENT(UI_ComQuestBroadcast)

namespace {

std::string BroadcastProgress(const client::QuestData& quest) {
    namespace Text = client::QuestProgressText;
    const auto condition = client::QuestDataHelper::IsDpCurRoomTypeQuest(quest);
    if (!condition) return {};
    if (condition->InputValue1 == config::QuestConditionType::RoomFightTime)
        return Text::OfTime(Text::RoomTimeLeft(*condition));
    return Text::OfRoomCount(quest, *condition);
}

} // namespace

void UI_ComQuestBroadcast::PlayBroadcast(const client::QuestData& quest) {
    SetVisible(true);
    // Failure is checked first, so it wins over any state. A quest that has neither failed nor
    // passed Process leaves the controller at its previous selection.
    if (quest.IsFail)
        m_CtrlState->SetSelectedIndex(1);
    else if (quest.State() > config::QuestState::Process)
        m_CtrlState->SetSelectedIndex(0);
    m_TxtContent->SetText(quest.Desc() + BroadcastProgress(quest));
    timers_.Run(FadeOut());
}

base::Task<> UI_ComQuestBroadcast::FadeOut() {
    co_await Seconds(2);
    SetVisible(false);
}

} // namespace platform::ui::BattleInside
