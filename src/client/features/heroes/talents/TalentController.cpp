/*
 * Asks the server to activate talents in any tree or to reset those of a hero, and changes local
 * data only once a successful reply is in. An activation marks the node, refreshes its tree,
 * charges the cost and then tells the quests, the caller and the views, in that order. A hero
 * reset takes only the rewards from the reply and resets the nodes the caller listed, so that list
 * has to be computed from the same tree beforehand. The static helpers search a tree backwards for
 * a learnt talent and gather affixes across heroes.
 */
#include "client/features/heroes/talents/TalentController.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/analytics/CountForLog.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/talents/TalentEvents.h"
#include "client/features/heroes/talents/TalentSetData.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/services/AskAndApply.h"
#include "client/services/GrowthSound.h"
#include "config/enums/QuestOccasion.h"

#include <algorithm>

namespace client {

CONTROLLER(TalentController)

using config::ItemChangeReason;
using protocol::MessageID;

void TalentController::OnModuleUninitialize() {
    requests_.Cancel();
    viewTalentInfoCount_ = 0;
}

void TalentController::RequestActivateTalent(TalentSetData* talentSetData, int32_t nodeID, protocol::TalentType type,
                                             int32_t heroID, Action activateTalentCall) {
    // The reply comes after this call has returned, so the tree is held through a Ref and the
    // other arguments are copied.
    const auto receive = [=, this, set = Ref<TalentSetData>(talentSetData)](const auto& reply) {
        if (reply.IsDuplicate) return;
        if (!reply)
            return EngineLog::Error(Format("激活天赋失败, code: {0}, type: {1}, heroID: {2}, nodeID: {3}", reply.Code,
                                           type, heroID, nodeID));
        ReceiveActivateTalent(*set, nodeID, activateTalentCall);
    };
    requests_.Ask<MessageID::ActivateTalent>({.Type = type, .Id = heroID, .NodeId = nodeID}, receive);
}

void TalentController::ReceiveActivateTalent(TalentSetData& talentSetData, int32_t nodeID,
                                             const Action& activateTalentCall) {
    const Maybe<TalentNodeData> node = talentSetData.GetTalentNodeData(nodeID);
    // Returns before anything is charged or announced.
    if (!node)
        return EngineLog::Error(Format("Talent group {0} has no node {1} to activate", talentSetData.ID, nodeID));
    node->SetActivateState(ActivateState::Activated);
    PlayGrowthSound(Growth::Levels);
    // Has to follow SetActivateState, so that the other nodes are judged with this one activated.
    talentSetData.RefreshAllState();
    // A talent may have no cost, in which case nothing is taken.
    if (node->CostStuff())
        SettlementController::Instance().CostStuff(*node->CostStuff(), ItemChangeReason::TalentActivateConsume);
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::ActivateTalent);
    // The caller's callback runs before the command goes out, so whatever handles TalentActivated
    // already finds its effects in place.
    if (activateTalentCall) activateTalentCall();
    SendCmd(UICMD::TalentActivated);
}

Task<std::optional<StuffData::Stuffs>> TalentController::RequestResetTalent(int32_t heroID, StuffData::Stuffs paid,
                                                                            std::vector<int32_t> resetNodeIDs,
                                                                            int32_t nodeID) {
    const auto apply = [=, this](const auto& reply) -> std::optional<StuffData::Stuffs> {
        if (!reply) {
            // Duplicates return nullopt like refusals, but without an error in the log.
            if (!reply.IsDuplicate)
                EngineLog::Error(Format("重置英雄天赋失败，Code:{0}，msg==NULL?{1}", reply.Code, !reply.Get()));
            return std::nullopt;
        }
        const StuffData::Stuffs rewards = StuffTranslator::ToGamePlay(reply->Rewards);
        SettlementController::Instance().AddStuffs(rewards, ItemChangeReason::TalentResetReward);
        for (const Ref<StuffData>& cost : paid)
            SettlementController::Instance().CostStuff(*cost, ItemChangeReason::Other);
        // If the hero is not found, the rewards and the payment are still booked and only the tree
        // is left alone.
        if (const Maybe<HeroData> hero = HeroController::Instance().GetHeroData(heroID))
            hero->TalentSetData->ResetNodes(resetNodeIDs);
        SendCmd(UICMD::ResetTalent);
        return rewards;
    };
    return AskAndApply<MessageID::ResetTalent>(requests_, {.HeroId = heroID, .NodeId = nodeID}, apply);
}

void TalentController::ReceiveReward(int32_t /*questID*/, const StuffData::Stuffs& stuffs) {
    // The refresh is handed over as a callback instead of being sent here, so its timing is up to
    // the claim.
    RewardFlow::Claim(stuffs, ItemChangeReason::TalentActivateConsume,
                      [] { Instance().SendCmd(UICMD::RefreshTalentView); });
}

// Any line that leads to a learnt talent will do. Lines pass through empty cells, and may cross and form a ring.
bool TalentController::FindActivatedPreNode(const std::vector<TalentNodeData*>& preTalentNodeList) {
    // The vector is both the queue and the record of what has been seen. Starting from one empty
    // cell behind which lies a learnt talent, the first pass appends that talent and the second
    // returns true. An empty input gives false.
    std::vector<const TalentNodeData*> nodes(preTalentNodeList.begin(), preTalentNodeList.end());
    // Goes by index because push_back may move the elements while the loop is running.
    for (size_t i = 0; i < nodes.size(); i++) {
        if (!nodes[i]->IsEmpty()) {
            if (nodes[i]->IsActivatedTalent()) return true;
            // A talent that is not activated blocks its line: what lies behind it is not searched.
            continue;
        }
        // Skipping nodes already listed is what makes the search end on a ring.
        for (const TalentNodeData* before : nodes[i]->PreNodeDataList)
            if (std::ranges::count(nodes, before) == 0) nodes.push_back(before);
    }
    return false;
}

// Affixes are appended hero by hero without removing repeats, so one given by two heroes appears
// twice. An ID that matches no hero excludes nobody.
std::vector<int32_t> TalentController::GetAllHeroAffectTalentAffixExcludeHeroID(int32_t excludeHeroID) {
    std::vector<int32_t> affixes;
    for (const auto& [id, hero] : HeroController::Instance().HeroIDToDataDic())
        if (id != excludeHeroID)
            std::ranges::copy(HeroDataHelper::GetAllHeroAffectAffixIDFromTalent(hero.Get()),
                              std::back_inserter(affixes));
    return affixes;
}

// The count goes on until TrackLeaveTalentUI or the module's shutdown sets it back to zero.
void TalentController::AddViewTalentInfoCount() {
    CountForLog(viewTalentInfoCount_, "当前 查看天赋次数：{0}");
}

} // namespace client
