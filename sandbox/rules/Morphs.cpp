// Morphs of high-quality pieces: each level adds an affix.
#include "sandbox/Answers.h"
#include "sandbox/rules/Pieces.h"
#include "sandbox/rules/Unlocks.h"

#include "config/DefineExtensions.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/MorphDefine.h"

#include <algorithm>

namespace sandbox {

namespace {

// The smaller of the affixes the weapon has and the number its ascension row allows: 4 affixes
// with an AffixesNum of 3 make 3. Without a config or a row there are none.
int32_t ActiveAffixes(const Weapon& weapon) {
    const auto config = Weapons::Config(weapon);
    const auto row = LadderOf<Weapons>().Find(weapon.AscendLv);
    return config && row ? std::min(config->AffixesID.Count(), row->AffixesNum) : 0;
}
// Stones have no single limit. Each initial affix is tested by its type against the ascension row,
// and the active ones are counted.
int32_t ActiveAffixes(const SkillStone& stone) {
    const auto row = LadderOf<Stones>().Find(stone.AscendId);
    return static_cast<int32_t>(std::ranges::count_if(stone.InitAffixes, [&](const auto& affix) {
        return config::SkillStoneAscendExtension::GetAffixActiveStateByType(row, config::AffixesType{affix.first});
    }));
}

// Shared by weapons and stones; Kind supplies the piece type, its config and its ascension. All
// checks come before the payment, and the level rises only once Take has succeeded, so a refusal
// costs nothing.
template <class Kind>
Code Morph(Account& account, int64_t uid, Code notFound) {
    const typename Kind::Piece* piece = FindPiece<Kind>(account, uid);
    if (!piece || !Kind::Config(*piece)) return notFound;
    const auto global = config::Global::Define();
    const int32_t id = Kind::Config(*piece)->MorphID;
    const auto morph = id != 0 ? Tables().GetMorphByID(id) : nullptr;
    // MorphLv is the number of levels gained and also the index of the next one, hence >=. With 3
    // active affixes, a piece at level 2 can still reach 3 and is then refused until another affix
    // becomes active.
    if (!morph || Kind::Ascension(*piece) < global->MorphNeedAscendID || piece->MorphLv >= morph->AffixesID.Count() ||
        piece->MorphLv >= ActiveAffixes(*piece) ||
        !IsUnlocked(account, global->CanMorphUnlockCondition, global->CanMorphUnlockConditionOperation))
        return Code::ParamError;
    // The cost is looked up by the current level, so going from 0 to 1 uses entry 0. MorphingOf
    // has to add up the same entries.
    if (!Take(account, GoodsType::Fodder, morph->GrowCostFodderID, morph->CostFodderNum.Get(piece->MorphLv)))
        return Code::StrengthenCostNotEnough;
    ChangePiece<Kind>(account, uid).MorphLv++;
    return Code::Success;
}

// Returns the invested fodder. It isn't included in the reply, because the client adds it by itself.
template <class Kind>
Code Unmorph(Account& account, int64_t uid, Code notFound) {
    const typename Kind::Piece* piece = FindPiece<Kind>(account, uid);
    if (!piece || !Kind::Config(*piece)) return notFound;
    if (piece->MorphLv < 1) return Code::ParamError;
    // The refund is worked out from MorphLv, so it has to come before the reset to 0.
    Give(account, MorphingOf(Kind::Config(*piece)->MorphID, piece->MorphLv));
    ChangePiece<Kind>(account, uid).MorphLv = 0;
    return Code::Success;
}

// Whether the fodder is used for morphs.
bool IsMorphFodder(int32_t fodder) {
    // A fodder counts if the morph of at least one weapon or stone in the tables costs it. Pieces
    // with a MorphID of 0 have no morph.
    const auto needsIt = [&](const auto& piece) {
        const auto morph = piece.MorphID != 0 ? Tables().GetMorphByID(piece.MorphID) : nullptr;
        return morph && morph->GrowCostFodderID == fodder;
    };
    return std::ranges::any_of(Tables().Weapon, needsIt) || std::ranges::any_of(Tables().SkillStone, needsIt);
}

} // namespace

// Adds up the costs of the levels from 0 to `level`, which is what Morph took for them: with costs
// {1, 2, 4}, level 2 gives 3. An id of 0 or an unknown one gives an empty list.
GoodsList MorphingOf(int32_t id, int32_t level) {
    const auto morph = id != 0 ? Tables().GetMorphByID(id) : nullptr;
    if (!morph) return {};
    Goods fodder{GoodsType::Fodder, morph->GrowCostFodderID, 0};
    for (int32_t i = 0; i < level; i++) fodder.Num += morph->CostFodderNum.Get(i);
    return {fodder};
}

ANSWER(WeaponMorph) {
    return Morph<Weapons>(account, request.Uid, Code::WeaponNotFound);
}
ANSWER(SkillStoneMorph) {
    return Morph<Stones>(account, request.Uid, Code::SkillStoneNotFound);
}
ANSWER(WeaponMorphReset) {
    return Unmorph<Weapons>(account, request.Uid, Code::WeaponNotFound);
}
ANSWER(SkillStoneMorphReset) {
    return Unmorph<Stones>(account, request.Uid, Code::SkillStoneNotFound);
}

// Converts several kinds of morph fodder to another kind.
ANSWER(FodderConversion) {
    // The target must be a morph fodder too and can't be among the kinds paid with.
    if (!IsMorphFodder(request.ToId) || request.Cost.Contains(request.ToId)) return Code::ParamError;
    // Amounts of all kinds are added together and compared with FodderConversionNeedNum for
    // equality. If that is 3, then 2 of one kind and 1 of another make a single piece of the
    // target.
    int64_t paid = 0;
    for (const auto& [fodder, num] : request.Cost) {
        if (num <= 0 || !IsMorphFodder(fodder)) return Code::ParamError;
        if (!Take(account, GoodsType::Fodder, fodder, num)) return Code::StrengthenCostNotEnough;
        paid += num;
    }
    if (paid != config::Global::Define()->FodderConversionNeedNum) return Code::ParamError;
    Give(account, GoodsType::Fodder, request.ToId, 1);
    return Code::Success;
}

} // namespace sandbox
