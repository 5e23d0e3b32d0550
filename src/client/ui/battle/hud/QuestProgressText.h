// The progress of an in-run task as the task items and the quest banner word it.
#pragma once

#include <cstdint>
#include <string>

namespace config {
struct QuestCondition;
}

namespace client {

class QuestData;

namespace QuestProgressText {

// The count that fulfils the condition. Logs an error and returns 0 for an operator that has none.
int32_t GetConditionDisplayNum(const config::QuestCondition& condition);
// " (2/5)" for the whole task; empty for a task of one step.
std::string OfTask(const QuestData& quest);
// " (2/5)" for a condition that counts in the current room; empty if it has no target.
std::string OfRoomCount(const QuestData& quest, const config::QuestCondition& condition);
// The seconds that are left of a room's time limit, at least 0.
float RoomTimeLeft(const config::QuestCondition& condition);
// "(minutes:seconds:hundredths)"
std::string OfTime(float seconds);

} // namespace QuestProgressText

} // namespace client
