/*
 * Declares typed keys for events about quests, each fixing what its listeners are handed: a quest
 * pointer for one, a 32-bit integer for four, and nothing for the two without a payload.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace client {
class QuestData;
}

namespace framework::EventDef {
inline constexpr Event<client::QuestData*> NpcQuestStateBroadcast{"NpcQuestStateBroadcast"};
inline constexpr Event<int32_t> DpTaskComplete{"DpTaskComplete"};
inline constexpr Event<int32_t> DpTaskFail{"DpTaskFail"};
inline constexpr Event<int32_t> DpTaskChanged{"DpTaskChanged"};
inline constexpr Event<int32_t> DpProgressCountChanged{"DpProgressCountChanged"};
inline constexpr Event<> OnAcceptNPCQuest{"OnAcceptNPCQuest"};
inline constexpr Event<> GM_CompleteAllLevelDpTasks{"GM_CompleteAllLevelDpTasks"};
} // namespace framework::EventDef
