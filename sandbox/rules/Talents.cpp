// The talents of heroes, and those shared by all heroes.
#include "sandbox/rules/Talents.h"

#include "sandbox/Answers.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Quests.h"

#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/TalentDefine.h"
#include "config/records/TalentSetDefine.h"

#include <algorithm>
#include <cmath>

namespace sandbox {

namespace {

using Nodes = std::vector<int32_t>;

// Decides where a reset may start. An unknown node gives false.
bool CostsFodder(int32_t id) {
    const auto node = Tables().GetTalentSetByID(id);
    return node && node->CostGoodsType == GoodsType::Fodder;
}

// Adds the node and all nodes that depend only on it.
void Collapse(const Nodes& active, int32_t root, Nodes& reset) {
    // Ends the recursion for nodes reached by several paths.
    if (Contains(reset, root)) return;
    reset.push_back(root);
    for (const int32_t id : active) {
        const auto node = Tables().GetTalentSetByID(id);
        if (!node || !node->FrontNodeID.Contains(root)) continue;
        // One remaining front node is enough to keep a node. If C follows A and B, resetting A
        // keeps C; once B goes too, C is visited again and falls.
        const bool isHeld = std::ranges::any_of(
            node->FrontNodeID, [&](int32_t front) { return Contains(active, front) && !Contains(reset, front); });
        if (!isHeld) Collapse(active, id, reset);
    }
}

// Resets a node and its dependents, or all nodes if `root` is 0. `reset` stays empty if there is nothing to reset. The
// price is a fraction of the returned fodder; gems pay for what is missing.
Code Reset(Account& account, const Nodes& active, int32_t root, int32_t most, Nodes& reset, std::vector<Stuff>& back) {
    const auto global = config::Global::Define();
    // A node that is inactive or does not cost fodder leaves `reset` empty. Such a node can still
    // fall as a dependent of another.
    if (root != 0 && Contains(active, root) && CostsFodder(root)) Collapse(active, root, reset);
    if (root == 0)
        for (const int32_t id : active)
            if (CostsFodder(id)) Collapse(active, id, reset);
    if (reset.empty()) return Code::ResetTalentHeroErr;
    GoodsList costs;
    int32_t fodder = 0;
    // Every id here has a table row: roots have passed CostsFodder, and dependents were looked up
    // in Collapse.
    for (const int32_t id : reset) {
        const auto node = Tables().GetTalentSetByID(id);
        // Other goods are returned as well, but do not raise the price.
        if (CostsFodder(id)) fodder += node->CostGoodsNum;
        // Sums up equal goods, so that each appears once in the refund.
        const auto same = std::ranges::find_if(
            costs, [&](const Goods& one) { return one.Type == node->CostGoodsType && one.ID == node->CostGoodsID; });
        if (same != costs.end())
            same->Num += node->CostGoodsNum;
        else
            costs.push_back({node->CostGoodsType, node->CostGoodsID, node->CostGoodsNum});
    }
    // Rounds up, then applies the cap. At 0.5 per unit, 25 fodder cost 13, or 10 if `most` is 10.
    const int32_t price =
        std::min(most, static_cast<int32_t>(std::ceil(global->TalentResetUnitFodderNum * static_cast<float>(fodder))));
    // Counts what the player owns before the refund, so the returned fodder cannot pay for its own
    // reset. With a price of 10 and 4 owned, gems cover 6.
    const int32_t paid = std::min(price, Owned(account, GoodsType::Fodder, global->PublicTalentResetFodderID));
    // On failure `reset` is still filled, so callers must check the code before they remove nodes.
    if (!Pay(account, {{GoodsType::Fodder, global->PublicTalentResetFodderID, paid},
                       Of(Token::Gem, (price - paid) * global->TalentResetFodderBuyPrice)}))
        return Code::ResetPublicTalentCostNotEnough;
    Give(account, costs, back);
    return Code::Success;
}

} // namespace

// Unknown nodes are skipped, so the result can be shorter than the input.
std::vector<int32_t> TalentsOf(const Nodes& nodes) {
    std::vector<int32_t> talents;
    for (const int32_t id : nodes)
        if (const auto node = Tables().GetTalentSetByID(id)) talents.push_back(node->TalentID);
    return talents;
}

// Goes from node to talent to affix; gaps in either table are skipped.
std::vector<int32_t> TalentEffectsOf(const Nodes& nodes) {
    std::vector<int32_t> effects;
    for (const int32_t id : TalentsOf(nodes))
        if (const auto talent = Tables().GetTalentByID(id)) effects.push_back(talent->AffixesID);
    return effects;
}

ANSWER(GetPublicTalent) {
    reply.NodeId = account.Get<GetPublicTalentS2C>().NodeId;
    return Code::Success;
}

ANSWER(ActivateTalent) {
    const auto node = Tables().GetTalentSetByID(request.NodeId);
    if (!node) return Code::TalentSetCfgNotFound;
    const bool isHeros = request.Type == TalentType::HeroTalent;
    if (isHeros && !FindHero(account, request.Id)) return Code::TalentHeroNotFound;
    const auto hero = isHeros ? Tables().GetHeroByID(request.Id) : nullptr;
    const int32_t group = hero ? hero->TalentSetID : config::Global::Define()->PublicTalentSetID;
    // Keeps a node of one hero from being activated for another hero or for the shared talents.
    if (node->TalentGroupID != group) return Code::TalentNodeIdNotMatchGroup;
    const Nodes active = isHeros ? FindHero(account, request.Id)->Talent : account.Get<GetPublicTalentS2C>().NodeId;
    if (Contains(active, request.NodeId)) return Code::ParamError;
    // One active front node is enough, the same rule by which Collapse keeps nodes.
    const bool isReached = node->FrontNodeID.empty() ||
                           std::ranges::any_of(node->FrontNodeID, [&](int32_t id) { return Contains(active, id); });
    if (!isReached) return Code::TalentPreConditionNotMatch;
    if (account.Get<GlobalData>().CharacterLv < node->NeedCharacterLv) return Code::TalentCharacterLvNotEnough;
    // Comes last of all checks because it takes the goods; a failure after it would lose them.
    if (!Take(account, node->CostGoodsType, node->CostGoodsID, node->CostGoodsNum))
        return Code::TalentActiveCostNotEnough;
    Nodes& changed = isHeros ? ChangeHero(account, request.Id).Talent : account.Change<GetPublicTalentS2C>().NodeId;
    changed.push_back(request.NodeId);
    // Reports the number of nodes including the new one, for this hero or the shared set.
    Happened(account, config::QuestOccasion::ActivateTalent,
             {{config::QuestConditionType::ActivedTalentCount, static_cast<int64_t>(changed.size())}});
    return Code::Success;
}

ANSWER(ResetTalent) {
    const Hero* hero = FindHero(account, request.HeroId);
    if (!hero) return Code::ResetTalentHeroNotFound;
    const Nodes active = hero->Talent;
    Nodes reset;
    // Resets for a hero have a maximum price; those of shared talents pass INT32_MAX and have
    // none.
    const int32_t most = config::Global::Define()->TalentResetMaxFodderNum;
    const Code code = Reset(account, active, request.NodeId, most, reset, reply.Rewards);
    // Nodes are removed only after payment and refund have succeeded.
    if (code == Code::Success)
        std::erase_if(ChangeHero(account, request.HeroId).Talent, [&](int32_t id) { return Contains(reset, id); });
    return code;
}

ANSWER(ResetPublicTalent) {
    const Nodes active = account.Get<GetPublicTalentS2C>().NodeId;
    // The reply doubles as the output of Reset, so the client learns which dependents fell too.
    // NodeId 0 has the same effect as IsAll.
    const Code code =
        Reset(account, active, request.IsAll ? 0 : request.NodeId, INT32_MAX, reply.ResetNodeId, reply.Stuff);
    if (code == Code::Success)
        std::erase_if(account.Change<GetPublicTalentS2C>().NodeId,
                      [&](int32_t id) { return Contains(reply.ResetNodeId, id); });
    return code;
}

} // namespace sandbox
