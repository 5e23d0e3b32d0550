// Rerolls the affixes of skill stones. The player then chooses between the old and the new ones.
#include "sandbox/Answers.h"
#include "sandbox/rules/Pieces.h"
#include "sandbox/rules/Quests.h"

#include "config/DefineExtensions.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/SkillStoneAffixesResetDefine.h"

#include <algorithm>
#include <set>

namespace sandbox {

namespace {

// Returns a different affix, or 0 if there is no other.
int32_t RollAffix(const SkillStone& stone, config::AffixesType type) {
    // Dereferenced without a check, so callers must first make sure that Stones::Config finds the
    // stone.
    const auto config = Stones::Config(stone);
    const auto pool = config::SkillStoneExtension::GetRandAffixesPoolByType(*config, type);
    std::vector<int32_t> others(pool.begin(), pool.end());
    std::erase(others, stone.InitAffixes.GetOr(static_cast<int32_t>(type)));
    if (others.empty()) return 0;
    return others[static_cast<size_t>(DrawBetween(0, static_cast<int32_t>(others.size()) - 1))];
}

} // namespace

// The stone's current affixes stay as they are here. The new one is kept in ResetAffixes beside
// them until ChoiceResetSkillStoneAffix settles which of them remains.
ANSWER(ResetSkillStone) {
    const SkillStone* stone = FindPiece<Stones>(account, request.Uid);
    if (!stone || !Stones::Config(*stone)) return Code::SkillStoneNotFound;
    const config::AffixesType type{request.AffixType};
    if (!base::IsNamed(type)) return Code::ParamError;
    const auto rule = Tables().GetSkillStoneAffixesResetByType(type);
    const int32_t lowest = config::Global::Define()->SkillStoneResetNeedAscendID;
    // A stone with an unsettled roll is refused, so a second roll can't overwrite the first before
    // the player has chosen.
    if (!rule || !rule->CanReset || !stone->ResetAffixes.empty() || stone->AscendId < lowest ||
        !config::SkillStoneAscendExtension::GetAffixActiveStateByType(LadderOf<Stones>().Find(stone->AscendId), type))
        return Code::ParamError;
    // Rolled before payment, so a stone whose pool holds no other affix costs the player nothing.
    const int32_t affix = RollAffix(*stone, type);
    if (affix == 0) return Code::ParamError;

    // The price is a number of stones of the required quality, or fodder instead.
    const std::set<int64_t> materials(request.CostStoneUid.begin(), request.CostStoneUid.end());
    const int32_t fodder = request.Fodders.GetOr(rule->NeedFodderID);
    // With NeedNum 3, two stones and 1 fodder are accepted. An entry for another fodder, or one
    // with a count of 0, makes the map larger than allowed, and a uid listed twice makes the set
    // smaller than the list.
    if (request.Fodders.size() > (fodder > 0 ? 1u : 0u) || fodder < 0 ||
        static_cast<int64_t>(materials.size()) + fodder != rule->NeedNum ||
        materials.size() != request.CostStoneUid.size())
        return Code::AscendStoneNotEnough;
    if (!Take(account, GoodsType::Fodder, rule->NeedFodderID, fodder)) return Code::AscendStoneNotEnough;
    for (const int64_t uid : materials) {
        const SkillStone* material = FindPiece<Stones>(account, uid);
        if (!material || uid == request.Uid) return Code::AscendCostStoneNotFound;
        // The stone is looked up by its uid again and `stone` isn't used any more, as earlier
        // passes have removed pieces from the account.
        if (!Stones::AreAlike(*material, *FindPiece<Stones>(account, request.Uid)))
            return Code::AscendStoneTypeNotMatch;
        if (material->AscendId != rule->NeedSkillStoneAscendID) return Code::AscendStoneAscendIDNotMatch;
        if (material->Lock) return Code::AscendCostSkillStoneLocked;
        if (Stones::IsWorn(account.Get<StuffCollection>(), uid)) return Code::AscendCostStoneHeroBind;
        // This reads the material, so it must come before the removal.
        Give(account, StrengtheningOf<Stones>(*material), reply.Recycle);
        RemovePiece<Stones>(account, uid);
    }
    SkillStone& rolled = ChangePiece<Stones>(account, request.Uid);
    rolled.ResetAffixes[request.AffixType] = affix;
    reply.Stone = rolled;
    return Code::Success;
}

ANSWER(ChoiceResetSkillStoneAffix) {
    if (!FindPiece<Stones>(account, request.Uid)) return Code::SkillStoneNotFound;
    SkillStone& stone = ChangePiece<Stones>(account, request.Uid);
    if (stone.ResetAffixes.empty()) return Code::ParamError;
    // Keeping the old affixes needs no work, and the price isn't returned.
    if (request.UseReset)
        for (const auto& [type, affix] : stone.ResetAffixes) stone.InitAffixes[type] = affix;
    // Cleared whichever way the player chose, since ResetSkillStone refuses the stone until then.
    stone.ResetAffixes.clear();
    Happened(account, config::QuestOccasion::SkillStoneReset);
    return Code::Success;
}

} // namespace sandbox
