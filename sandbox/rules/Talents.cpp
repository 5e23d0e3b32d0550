#include "sandbox/Answers.h"
#include "sandbox/rules/Inventory.h"

#include "config/records/TalentSetDefine.h"

#include <algorithm>

namespace sandbox {

ANSWER(GetPublicTalent) {
    reply.NodeId = account.Get<GetPublicTalentS2C>().NodeId;
    return Code::Success;
}

ANSWER(ActivateTalent) {
    const auto node = Tables().GetTalentSetByID(request.NodeId);
    if (!node) return Code::TalentSetCfgNotFound;
    const bool isHeros = request.Type == TalentType::HeroTalent;
    if (isHeros && !FindHero(account, request.Id)) return Code::TalentHeroNotFound;
    auto& active = isHeros ? ChangeHero(account, request.Id).Talent : account.Change<GetPublicTalentS2C>().NodeId;
    const auto isActive = [&](int32_t id) { return std::ranges::find(active, id) != active.end(); };
    if (isActive(request.NodeId)) return Code::ParamError;
    if (!std::ranges::all_of(node->FrontNodeID, isActive)) return Code::TalentPreConditionNotMatch;
    if (account.Get<GlobalData>().CharacterLv < node->NeedCharacterLv) return Code::TalentCharacterLvNotEnough;
    if (!Take(account, node->CostGoodsType, node->CostGoodsID, node->CostGoodsNum))
        return Code::TalentActiveCostNotEnough;
    active.push_back(request.NodeId);
    return Code::Success;
}

} // namespace sandbox
