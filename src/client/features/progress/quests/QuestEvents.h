/*
 * Names the events and UI commands about quests, each with the types of its arguments, so that
 * senders and listeners agree on them at compile time. Events go through EventDispatcher, commands
 * through SendCmd.
 */
#pragma once

#include "base/Object.h"
#include "framework/event/Event.h"

#include <cstdint>
#include <vector>

namespace client {
class QuestData;
}

namespace framework::EventDef {
inline constexpr Event<> QuestUpdate{"EventDef.QuestUpdate"};
// Passes a plain pointer, for which the forward declaration above is enough. It carries no
// ownership: a listener that keeps the quest needs its own Ref.
inline constexpr Event<client::QuestData*> AcceptNewQuest{"EventDef.AcceptNewQuest"};
inline constexpr Event<> OnQuestGuideUpdate{"QuestGuideEventDef.OnQuestGuideUpdate"};
inline constexpr Event<const std::vector<int32_t>&> QuestComplete{"QuestDef.QuestComplete"};
inline constexpr Event<int32_t> QuestRewarded{"QuestDef.QuestRewarded"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> DailyQuestUnlockStateChange{"UICMD.DailyQuestUnlockStateChange"};
inline constexpr Command<> OnQuestGuideUpdated{"UICMD.OnQuestGuideUpdated"};
inline constexpr Command<> OnDailyQuestUpdated{"UICMD.OnDailyQuestUpdated"};
inline constexpr Command<> StartPlayQuestRewardShow{"UICMD.StartPlayQuestRewardShow"};
inline constexpr Command<int32_t> StartPlayQuestGuideViewFlyCharacterExpShow{
    "UICMD.StartPlayQuestGuideViewFlyCharacterExpShow"};
inline constexpr Command<base::Ref<base::Object>, bool> PlayQuestGuideViewAnimReward{
    "UICMD.PlayQuestGuideViewAnimReward"};
} // namespace framework::UICMD
