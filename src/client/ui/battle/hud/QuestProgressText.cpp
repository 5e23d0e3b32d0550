/*
 * Words quest progress as text for the HUD. The functions keep no state: they derive a target from
 * the quest's configuration, take the count from the quest data, and leave the wording to one
 * localized format. Time limits take their threshold from the same helper as counts.
 */
#include "client/ui/battle/hud/QuestProgressText.h"

#include "base/Logger.h"
#include "base/Text.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/run/tracking/RoomTrackController.h"
#include "config/Global.h"
#include "config/enums/ConditionOperator.h"
#include "config/enums/QuestState.h"
#include "config/records/GlobalDefine.h"
#include "config/records/QuestCondition.h"
#include "config/records/QuestDefine.h"
#include "framework/localization/LocalizationManager.h"

#include <algorithm>
#include <cmath>

namespace client::QuestProgressText {

namespace {

std::string OfCount(int32_t progress, int32_t target) {
    return LocalizedFormatStr(config::Global::Define()->DpProgressLoc, progress, target);
}

} // namespace

int32_t GetConditionDisplayNum(const config::QuestCondition& condition) {
    using enum config::ConditionOperator;
    // A condition without constants counts as having the threshold 0.
    const int32_t threshold = condition.InputConstSet.empty() ? 0 : condition.InputConstSet[0].GetIntValue();
    switch (condition.Operator) {
    // Counts are whole numbers, so "greater than 4" is first met at 5 and "less than 4" at 3.
    case Greater: return threshold + 1;
    case Less: return threshold - 1;
    case Equal:
    case GreaterOrEqual:
    case LessOrEqual: return threshold;
    default: GAME_ERROR("{0}没有对应处理Dp任务的进度显示处理", condition.Operator); return 0;
    }
}

std::string OfTask(const QuestData& quest) {
    if (!quest.QuestCfg()) return {};
    if (quest.State() == config::QuestState::NotAccept) return OfCount(0, 0);
    const int32_t steps = quest.QuestCfg()->CompleteQuestCondition;
    // Only a quest of a single step can show the count inside its condition, such as 2 of 5 kills.
    // With several steps, the steps themselves are counted.
    const config::QuestCondition* counted =
        steps == 1 ? QuestDataHelper::HaveToCountDpQuestProgress(quest).Get() : nullptr;
    const int32_t target = counted ? GetConditionDisplayNum(*counted) : steps;
    if (target == 1) return {};
    // Past the Process state the text shows a full count, whatever the counters hold.
    if (quest.State() != config::QuestState::Process) return OfCount(target, target);
    if (!counted) return OfCount(quest.Process, target);
    using enum config::ConditionOperator;
    const bool asksForMore = counted->Operator == Greater || counted->Operator == GreaterOrEqual;
    const int32_t count = quest.DpProgressCount();
    // For the other operators the count isn't capped, so going over the limit stays visible.
    return OfCount(asksForMore ? std::min(count, target) : count, target); // a goal of 4 isn't "5/4"
}

std::string OfRoomCount(const QuestData& quest, const config::QuestCondition& condition) {
    const int32_t target = GetConditionDisplayNum(condition);
    return target == 0 ? "" : OfCount(quest.DpProgressCount(), target);
}

float RoomTimeLeft(const config::QuestCondition& condition) {
    const auto limit = static_cast<float>(GetConditionDisplayNum(condition));
    return std::max(limit - RoomTrackController::Instance().GetFightTimeInCurrentRoom(), 0.0f);
}

std::string OfTime(float seconds) {
    // Rounding to milliseconds comes first, so the parts carry over correctly: 75.5 s gives 75500
    // and "(01:15:50)", and 59.9996 s gives "(01:00:00)". The hundredths are then cut, not
    // rounded.
    const int64_t milliseconds = std::llround(seconds * 1000);
    return Format("({0:00}:{1:00}:{2:00})", milliseconds / 60000, milliseconds / 1000 % 60, milliseconds % 1000 / 10);
}

} // namespace client::QuestProgressText
