// What players are asked to do, and how far they are with it.
//
//   Happened(account, QuestOccasion::WeaponStrengthen, {{QuestConditionType::WeaponStrengthenLvAfter, level}});
#pragma once

#include "config/enums/QuestConditionType.h"
#include "config/enums/QuestOccasion.h"
#include "sandbox/Account.h"

#include <initializer_list>
#include <vector>

namespace sandbox {

struct Fact {
    config::QuestConditionType What;
    int64_t Value;
    int32_t Of = 0; // of which token, say
};

// Something happened that quests may count. Answers those that it completed. Quests about what goes on in a run aren't
// among them: the client tells of these.
std::vector<int32_t> Happened(Account& account, config::QuestOccasion occasion, std::initializer_list<Fact> facts = {});
// The errands of levels that were done.
int32_t StarsOf(Account& account);
void ReportRun(Account& account, int32_t quest, int32_t progress);

QuestInfo QuestOf(Account& account, int32_t id);
void SetQuest(Account& account, const QuestInfo& quest);
// Most quests are there from the start, these aren't.
void AcceptQuest(Account& account, int32_t id);
bool HasQuest(Account& account, int32_t id);
void DropQuest(Account& account, int32_t id);
std::vector<int32_t> QuestsOfToday(Account& account);

} // namespace sandbox
