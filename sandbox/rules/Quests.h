// Quests and the player's progress in them.
//
//   Happened(account, QuestOccasion::WeaponStrengthen, {{QuestConditionType::WeaponStrengthenLvAfter, level}});
#pragma once

#include "config/enums/QuestConditionType.h"
#include "config/enums/QuestOccasion.h"
#include "sandbox/rules/Inventory.h"

#include <initializer_list>
#include <optional>
#include <vector>

namespace sandbox {

struct Fact {
    config::QuestConditionType What;
    int64_t Value;
    int32_t Of = 0; // for example the id of a token
};

// Reports an event to all quests that may count it. Returns the completed quests. Quests about events during a run
// aren't included, because the client reports those.
std::vector<int32_t> Happened(Account& account, config::QuestOccasion occasion, std::initializer_list<Fact> facts = {});
// Reports an event to one quest, even if the quest's activity is over. Returns whether this completed the quest.
bool CountFor(Account& account, int32_t quest, config::QuestOccasion occasion, std::initializer_list<Fact> facts);
// The number of completed level quests.
int32_t StarsOf(Account& account);
void ReportRun(Account& account, int32_t quest, int32_t progress);

QuestInfo QuestOf(Account& account, int32_t id);
void SetQuest(Account& account, const QuestInfo& quest);
// Most quests are active from the start; these are activated individually.
void AcceptQuest(Account& account, int32_t id);
bool HasQuest(Account& account, int32_t id);
void DropQuest(Account& account, int32_t id);
// Marks a completed quest as rewarded and returns its reward, which the caller grants. Nothing unless it is completed.
std::optional<GoodsList> ClaimQuest(Account& account, int32_t id);
std::vector<int32_t> QuestsOfToday(Account& account);

} // namespace sandbox
