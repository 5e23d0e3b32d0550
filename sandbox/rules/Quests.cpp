// Quests don't count by themselves here: a command completes them.
#include "sandbox/Answers.h"
#include "sandbox/Commands.h"
#include "sandbox/rules/Inventory.h"

#include "config/records/QuestDefine.h"

#include <algorithm>

namespace sandbox {

namespace {

QuestInfo QuestOf(Account& account, int32_t id) {
    const auto& quests = account.Get<QuestData>().Quests;
    const auto found = std::ranges::find(quests, id, &QuestInfo::Id);
    return found == quests.end() ? QuestInfo{.Id = id} : *found;
}

void SetQuest(Account& account, const QuestInfo& quest) {
    auto& quests = account.Change<QuestData>().Quests;
    const auto found = std::ranges::find(quests, quest.Id, &QuestInfo::Id);
    if (found == quests.end())
        quests.push_back(quest);
    else
        *found = quest;
}

} // namespace

ANSWER(InitGameQuestData) {
    reply.QuestData = account.Get<QuestData>();
    return Code::Success;
}

ANSWER(SyncQuest) {
    auto& quests = reply.QuestData.Make().Quests;
    for (const int32_t id : request.Ids)
        if (Tables().GetQuestByID(id)) quests.push_back(QuestOf(account, id));
    return Code::Success;
}

ANSWER(RewardQuest) {
    for (const int32_t id : request.Ids) {
        const auto config = Tables().GetQuestByID(id);
        QuestInfo quest = QuestOf(account, id);
        if (!config || quest.Stats != QuestStatusType::Completed) continue;
        quest.Stats = QuestStatusType::Rewarded;
        SetQuest(account, quest);
        auto& told = reply.Stuffs[id].StuffList_;
        for (int32_t i = 0; i < config->GetGoodsType.Count(); i++)
            Give(account, config->GetGoodsType[i], config->GetGoodsID[i], config->GetGoodsNum[i], told);
    }
    return Code::Success;
}

COMMAND(quest, "PLAYER ID STATE   sets a quest's state: Process, Completed or Rewarded") {
    Account& account = PlayerIn(arguments);
    const auto id = static_cast<int32_t>(arguments.Number());
    const auto state = base::ParseEnum<QuestStatusType>(arguments.Word());
    if (!Tables().GetQuestByID(id) || !state) throw base::ArgumentException("there is no such quest, or state");
    SetQuest(account, {.Id = id, .Process = *state == QuestStatusType::Process ? 0 : 1, .Stats = *state});
    account.Push(MessageID::DevSyncGameData, "");
    return "";
}

} // namespace sandbox
