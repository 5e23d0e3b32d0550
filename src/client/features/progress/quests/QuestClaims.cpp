// What follows the claim of a quest in the quest window.
#include "battle/config/ConfigData.h"
#include "client/features/items/rewards/views/GeneralRewardView.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestEvents.h"
#include "client/features/progress/quests/QuestGuideController.h"
#include "client/services/shows/ShowEnd.h"
#include "config/enums/Token.h"
#include "config/records/CharacterGrowDefine.h"
#include "platform/time/Waits.h"

#include <algorithm>

namespace client {

using Stuffs = StuffData::Stuffs;

namespace {

// Collects the grants of one request. It is a shared object because the grant callback fills it
// while the waiting coroutine holds it too.
struct GrantedQuests final : Object {
    std::vector<int32_t> ids;
    Stuffs items;
};

// Ends when all are answered. What the server refuses is left out.
Task<Ref<GrantedQuests>> RequestRewards(std::vector<int32_t> ids) {
    const auto granted = Make<GrantedQuests>();
    const TaskSource<bool> answered;
    const auto grant = [granted](int32_t id, const Stuffs& items) {
        granted->ids.push_back(id);
        granted->items.insert(granted->items.end(), items.begin(), items.end());
    };
    QuestController::Instance().RequestRewardQuestsToGrant(ids, grant, [answered] { answered.Complete(true); });
    co_await answered.GetTask();
    co_return granted;
}

// Copies the quests of the guide entries into a plain list, so that Claim can run one loop over
// guide or daily quests.
QuestGuideController::Quests GuideQuests() {
    QuestGuideController::Quests quests;
    for (const QuestGuideData& guide : QuestGuideController::Instance().GetAllQuestGuideDataList())
        quests.emplace_back(guide.GetQuestData());
    return quests;
}

} // namespace

bool QuestGuideController::ClaimedQuest::IsCharacterExp(const StuffData& item) {
    // An ID stands for a Token value only if the type is Token, so both are compared.
    return item.Type == config::GoodsType::Token && item.ID == static_cast<int32_t>(config::Token::CharacterExp);
}

int32_t QuestGuideController::ClaimedQuest::GetExpNum(const Stuffs& rewards) {
    const auto exp = std::ranges::find_if(rewards, [](const auto& item) { return IsCharacterExp(*item); });
    return exp == rewards.end() ? 0 : (*exp)->Num;
}

Task<std::optional<QuestGuideController::ClaimedQuest>> QuestGuideController::ClaimQuest(QuestType type,
                                                                                         Ref<QuestData> quest) {
    const TaskSource<std::optional<ClaimedQuest>> result;
    // Claim runs in the session and reports through result, so the caller waits for a value and
    // not for the coroutine itself.
    session_.Run(Claim(type, std::move(quest), result));
    return result.GetTask();
}

Task<> QuestGuideController::Claim(QuestType type, Ref<QuestData> quest,
                                   TaskSource<std::optional<ClaimedQuest>> result) {
    // One tap claims all that is complete on the page. The tapped quest comes first.
    std::vector<int32_t> ids{quest->ID};
    // If quest 7 is tapped while 5, 7 and 9 are complete, the request holds 7, 5, 9. The state of
    // the tapped quest isn't checked here.
    for (const Ref<QuestData>& other : type == QuestType::Daily ? GetAllDailyQuestDataList() : GuideQuests())
        if (other->State() == config::QuestState::Complete && other != quest) ids.push_back(other->ID);
    const Ref<GrantedQuests> granted = co_await RequestRewards(ids);
    // From here on only granted quests count, so a refused one isn't marked as rewarded below. If
    // nothing was granted, the caller gets nullopt.
    ids = granted->ids;
    if (ids.empty()) {
        result.Complete(std::nullopt);
        co_return;
    }
    const Stuffs rewards = granted->items;
    // The level is read before AddStuffs and the wait for an upgrade, so the result carries the
    // level from before these rewards.
    const ClaimedQuest claimed{rewards, CharacterController::Instance().CharacterLv()};
    if (type == QuestType::Daily) {
        // Daily quests are marked before the rewards are added, guide quests only after the
        // upgrade has ended.
        for (const int32_t id : ids) RewardDailyQuest(id);
        if (claimed.HasExp()) SendCmd(UICMD::StartPlayQuestRewardShow);
        Stuffs items = rewards;
        // Experience is taken out of the copy for the window only; rewards still has it for
        // AddStuffs. A claim that gave nothing else opens no window.
        std::erase_if(items, [](const auto& item) { return ClaimedQuest::IsCharacterExp(*item); });
        if (!items.empty()) {
            const TaskSource<bool> closed;
            const ShowEnd end([closed] { closed.Complete(true); }); // also if the window never opens
            GeneralRewardView::Show(GeneralRewardView::Type::Default, items, [end] { end(); });
            co_await closed.GetTask();
        }
    }
    // For daily quests this waits until the reward window is closed. All rewards are added under
    // the ID of the tapped quest, also those of the others.
    SettlementController::Instance().AddStuffs(rewards, config::ItemChangeReason::Quest, {quest->ID, false});
    co_await Until([] { return !CharacterController::Instance().IsUpgrading(); });
    if (type == QuestType::Guide) {
        // The server's answer holds quest IDs, while RewardQuestGuide takes the guide's own, hence
        // the conversion.
        for (const int32_t id : ids) RewardQuestGuide(GetGuideQuestIDByQuestID(id));
        if (claimed.HasExp()) SendCmd(UICMD::StartPlayQuestRewardShow);
    }
    // Completed last, so the caller goes on only after the rewards are added and an upgrade is
    // over.
    result.Complete(claimed);
}

Task<Stuffs> QuestGuideController::ClaimLevelQuests() {
    const TaskSource<Stuffs> result;
    std::vector<int32_t> ids;
    for (const config::CharacterGrowDefine& row : battle::ConfigData().CharacterGrow) {
        // The row ID is compared as a character level, and the break relies on ascending rows: at
        // level 10, row 11 ends the search.
        if (row.ID > CharacterController::Instance().CharacterLv()) break;
        if (row.QuestID != 0 && QuestController::Instance().GetQuestState(row.QuestID) == config::QuestState::Complete)
            ids.push_back(row.QuestID);
    }
    const auto onRewarded = [result](const Stuffs& rewards) { result.Complete(rewards); };
    // With no complete quest no request is sent and the result is ready at once. An empty list can
    // also come from the last callback below, so the caller can't tell the two apart.
    if (ids.empty())
        result.Complete({});
    else
        QuestController::Instance().RequestRewardQuestsTogether(ids, onRewarded, [result] { result.Complete({}); });
    return result.GetTask();
}

} // namespace client
