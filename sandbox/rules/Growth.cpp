// Upgrades for weapons, stones and retinues: levels for gold, and ascensions that use up other pieces. Both can be
// reverted.
#include "sandbox/Answers.h"
#include "sandbox/Gateway.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Pieces.h"
#include "sandbox/rules/Quests.h"

#include "base/Text.h"
#include "config/DefineExtensions.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/SkillStoneBaseDefine.h"
#include "config/records/WeaponBaseDefine.h"

#include <algorithm>
#include <iterator>
#include <type_traits>

namespace sandbox {

using config::QuestConditionType;
using config::QuestOccasion;

namespace {

// --- levels

// The level cap, which depends on the character's level.
template <class Kind>
int32_t HighestLevel(Account& account) {
    // The cap is linear in the character's level. With a ParamB of 10 and a ParamA of 2, a
    // character at level 30 allows level 10 + 30 * 2 = 70.
    const auto global = config::Global::Define();
    const int32_t character = account.Get<GlobalData>().CharacterLv;
    return std::is_same_v<Kind, Weapons> ? global->WeaponLvParamB + character * global->WeaponLvParamA
                                         : global->SkillStoneLvParamB + character * global->SkillStoneLvParamA;
}

// Gains levels one by one while the player can pay. The client calculates the same result.
template <class Kind>
Code Strengthen(Account& account, int64_t uid, bool isQuick, Code atTop, Code tooPoor) {
    // The piece and its table entry are dereferenced without a test here, so callers must have
    // checked both.
    const int32_t highest = HighestLevel<Kind>(account);
    const int32_t before = FindPiece<Kind>(account, uid)->StrengthenLv;
    const int32_t fodder = Kind::Config(*FindPiece<Kind>(account, uid))->GrowCostFodderID;
    int32_t level = before;
    do {
        // The row of a level holds the price of leaving it. The next level needs a row of its own
        // too, otherwise the piece would reach a level that the tables don't know.
        const auto cost = Kind::Grow(level);
        if (!cost || !Kind::Grow(level + 1) || level >= highest) {
            if (level == before) return atTop;
            break;
        }
        // Each round pays for one level. Levels paid in earlier rounds must not be lost, so
        // running out of means is an error only if nothing was gained. Starting at level 4 with
        // enough for three steps, the rounds pay for 4, 5 and 6, the fourth fails, and level 7 is
        // stored.
        if (!Pay(account, {Of(Token::Gold, cost->CostGoldNum), {GoodsType::Fodder, fodder, cost->CostFodderNum}})) {
            if (level == before) return tooPoor;
            break;
        }
        level++;
    } while (isQuick);
    ChangePiece<Kind>(account, uid).StrengthenLv = level;
    // The guide counts levels, not requests: going from 4 to 7 adds 3.
    GuideData& guide = account.Change<GuideData>();
    (std::is_same_v<Kind, Weapons> ? guide.Weapon.Make().WeaponStrengthenCount
                                   : guide.SkillStone.Make().StrengthenCount) += level - before;
    return Code::Success;
}

// --- ascensions

struct Refusals {
    // The codes that differ between the kinds, so that Ascend and CheckMaterial can be shared. The
    // tables below fill them by position, so a new or moved field means changing all three.
    Code notFound, atTop, notEnough, locked, worn, wrongKind, wrongAscension;
};
constexpr Refusals WeaponRefusals{Code::WeaponNotFound,
                                  Code::WeaponAscendLvMax,
                                  Code::AscendWeaponNotEnough,
                                  Code::AscendCostWeaponLocked,
                                  Code::AscendCostWeaponHeroBind,
                                  Code::AscendWeaponIDNotMatch,
                                  Code::AscendWeaponAscendIDNotMatch};
constexpr Refusals StoneRefusals{Code::SkillStoneNotFound,         Code::SkillStoneAscendLvMax,
                                 Code::AscendStoneNotEnough,       Code::AscendCostSkillStoneLocked,
                                 Code::AscendCostStoneHeroBind,    Code::AscendStoneIDNotMatch,
                                 Code::AscendStoneAscendIDNotMatch};
// Retinues use the same code for a locked material as for too few materials.
constexpr Refusals RetinueRefusals{Code::RetinueNotFound,
                                   Code::RetinueAscendLvMax,
                                   Code::AscendRetinueNotEnough,
                                   Code::AscendRetinueNotEnough,
                                   Code::AscendCostRetinueHeroBind,
                                   Code::AscendRetinueIDNotMatch,
                                   Code::AscendRetinueAscendIDNotMatch};

// The order of the tests decides which code the client gets when several apply. A locked piece
// that is also worn is reported as locked.
template <class Kind>
Code CheckMaterial(const StuffCollection& own, const typename Kind::Piece& piece, const AscensionNeeds& needs,
                   const typename Kind::Piece& material, const Refusals& refusals) {
    if (material.Uid == piece.Uid || !Kind::AreAlike(piece, material)) return refusals.wrongKind;
    // AreAlike is the looser test that applies to all materials. Steps with sameKind also demand
    // the same Id.
    if (needs.sameKind && material.Id != piece.Id) return refusals.wrongKind;
    if (Kind::Ascension(material) != needs.ascension) return refusals.wrongAscension;
    if (Kind::IsLocked(material)) return refusals.locked;
    return Kind::IsWorn(own, material.Uid) ? refusals.worn : Code::Success;
}

// What was paid for a piece's ascensions since it has its quality, in order. A reset gives it back.
std::string PaymentsName(int64_t uid) {
    return base::Format("paid for {0}", uid);
}
// The preview message serves as a container for the list, for stones and retinues as well as
// weapons. The uid in its name separates the pieces.
const std::vector<Stuff>& PaymentsFor(Account& account, int64_t uid) {
    return account.Get<WeaponRecyclePreviewS2C>(PaymentsName(uid)).Recycle;
}
void KeepPayment(Account& account, int64_t uid, const Stuff& paid) {
    std::vector<Stuff>& payments = account.Change<WeaponRecyclePreviewS2C>(PaymentsName(uid)).Recycle;
    // Only fodder is merged, and only with the last entry, so the order of payments is kept.
    // Paying 2 and then 3 of one fodder gives one entry of 5, but a piece paid in between keeps
    // them apart.
    const bool isMore = !payments.empty() && GoodsType{paid.Type} == GoodsType::Fodder &&
                        payments.back().Type == paid.Type && payments.back().Id == paid.Id;
    if (isMore)
        payments.back().Num += paid.Num;
    else
        payments.push_back(paid);
}
// The record is only written if it has entries, so pieces without payments cause no change.
void ForgetPayments(Account& account, int64_t uid) {
    if (!PaymentsFor(account, uid).empty()) account.Change<WeaponRecyclePreviewS2C>(PaymentsName(uid)) = {};
}

// Returns the resources that were invested in a piece when `user` takes it as material.
template <class Kind>
void UseUp(Account& account, int64_t user, int64_t uid, std::vector<Stuff>& granted) {
    // A copy, because the piece is still needed after its removal from the collection.
    const typename Kind::Piece piece = *FindPiece<Kind>(account, uid);
    RemovePiece<Kind>(account, uid);
    typename Kind::Piece kept = piece;
    // The growth is paid back separately below. If the recorded piece kept it, a later reset of
    // the user would return the same investment a second time.
    Kind::ForgetGrowth(kept);
    KeepPayment(account, user, Kind::ToStuff(kept));
    // Retinues have neither levels nor morphs to pay back here, so nothing is added to the granted
    // list for them.
    if constexpr (!std::is_same_v<Kind, Retinues>) {
        Give(account, StrengtheningOf<Kind>(piece), granted);
        Give(account, MorphingOf(Kind::Config(piece)->MorphID, piece.MorphLv), granted);
    }
}

template <class Kind>
void Raise(Account& account, int64_t uid) {
    typename Kind::Piece& piece = ChangePiece<Kind>(account, uid);
    // This comes first, because the ladder row, the affixes and the quest values below all depend
    // on the new ascension.
    Kind::Ascension(piece)++;
    const int32_t ascension = Kind::Ascension(piece);
    const auto ladder = LadderOf<Kind>();
    const auto row = ladder.Find(ascension);
    // Reaching the first step of a quality is final, so its price can't be claimed any more. If a
    // quality covers ascensions 4 to 6, the step from 3 to 4 clears the list, while those to 5 and
    // 6 leave it to grow.
    if (row && ladder.FirstOf(row->Quality)->ID == ascension) ForgetPayments(account, uid); // a quality is kept
    if constexpr (std::is_same_v<Kind, Stones>) {
        // The new row may activate further slots. Those that are already filled keep their
        // affixes.
        RollAffixes(piece);
        Happened(account, QuestOccasion::SkillStoneAscend, {{QuestConditionType::SkillStoneAscendProgress, ascension}});
    } else if constexpr (std::is_same_v<Kind, Weapons>) {
        Happened(account, QuestOccasion::WeaponAscend, {{QuestConditionType::WeaponAscendLvAfter, ascension}});
    }
}

template <class Kind>
Code Ascend(Account& account, int64_t uid, const std::vector<int64_t>& materials, int32_t fodder,
            const Refusals& refusals, std::vector<Stuff>& granted) {
    const typename Kind::Piece* piece = FindPiece<Kind>(account, uid);
    if (!piece || !Kind::Config(*piece)) return refusals.notFound;
    const auto row = LadderOf<Kind>().Find(Kind::Ascension(*piece));
    if (!row || LadderOf<Kind>().IsTop(Kind::Ascension(*piece))) return refusals.atTop;
    // The needs belong to the ascension that the piece is leaving, not to the one it reaches.
    const AscensionNeeds needs = Kind::Needs(*piece, *row);
    // Pieces and fodder together must make up the exact number, neither less nor more. If 3 are
    // needed, 2 pieces and 1 fodder will do. The sum is made in 64 bits, so a huge fodder number
    // can't wrap around to a valid one.
    if (fodder < 0 || static_cast<int64_t>(materials.size()) + fodder != needs.num) return refusals.notEnough;
    // Steps without a fodder of their own accept only pieces.
    if (fodder > 0 && (needs.fodder == 0 || !Take(account, GoodsType::Fodder, needs.fodder, fodder)))
        return refusals.notEnough;
    if (fodder > 0)
        KeepPayment(account, uid, {.Type = static_cast<int32_t>(GoodsType::Fodder), .Id = needs.fodder, .Num = fodder});
    for (const int64_t material : materials) {
        // UseUp changed the collection in the previous round, so both pointers are fetched again.
        piece = FindPiece<Kind>(account, uid);
        const typename Kind::Piece* one = FindPiece<Kind>(account, material); // null if it was listed twice
        if (!one) return refusals.notFound;
        // Any better piece serves as well. Otherwise nothing could use up those at the top.
        const bool isBetter = Kind::Ascension(*one) > needs.ascension;
        // For a better piece, its own ascension becomes the required one and the other needs are
        // dropped. If the step asks for 5 and the piece has 7, CheckMaterial compares 7 with 7 and
        // doesn't ask for the same Id. It still refuses locked and worn pieces.
        const AscensionNeeds accepted = isBetter ? AscensionNeeds{.ascension = Kind::Ascension(*one)} : needs;
        const Code code = CheckMaterial<Kind>(account.Get<StuffCollection>(), *piece, accepted, *one, refusals);
        if (code != Code::Success) return code;
        UseUp<Kind>(account, uid, material, granted);
    }
    Raise<Kind>(account, uid);
    return Code::Success;
}

// Whether the piece is equipped or in a support slot.
template <class Kind>
bool IsInUse(const StuffCollection& own, int64_t uid) {
    // Slots map an index to a uid, so the value is compared and not the key.
    const auto holdsIt = [&](const auto& slot) { return slot.second == uid; };
    return Kind::IsWorn(own, uid) ||
           (std::is_same_v<Kind, Retinues> && std::ranges::any_of(own.Retinue.OrEmpty().Retinue, holdsIt));
}

// Ascends all pieces that can be ascended with unequipped pieces of the same kind. Pieces in use are ascended first and
// used up last. The client relies on this when it decides whether to warn about support retinues.
template <class Kind, class IsMeant>
void AscendAll(Account& account, int32_t highest, IsMeant&& isMeant, std::vector<Stuff>& granted) {
    // Only collects uids and removes nothing, so the collection can't change during the loops. The
    // result may be shorter than needed, which the caller has to test.
    const auto findMaterials = [&](const typename Kind::Piece& piece, const AscensionNeeds& needs) {
        const StuffCollection& own = account.Get<StuffCollection>();
        AscensionNeeds same = needs;
        // Set even for steps that would accept any similar piece, so that a quick ascension
        // doesn't use up other kinds.
        same.sameKind = true;
        std::vector<int64_t> materials;
        // The first pass takes pieces that aren't in use, the second fills up with those that are.
        // CheckMaterial refuses worn pieces in both, so the second pass can only add retinues from
        // support slots. The refusal codes don't matter here, because only success is tested.
        for (const bool takesSupporters : {false, true})
            for (const auto& [uid, one] : Kind::Own(own))
                if (static_cast<int32_t>(materials.size()) < needs.num && IsInUse<Kind>(own, uid) == takesSupporters &&
                    CheckMaterial<Kind>(own, piece, same, one, WeaponRefusals) == Code::Success)
                    materials.push_back(uid);
        return materials;
    };
    // Rows are handled from low to high, so pieces raised in one row are candidates in the next.
    // If two rows need 2 materials each, nine equal pieces become three and then one. A piece at
    // exactly the highest ID still rises once, as only rows above it are skipped.
    for (const auto& row : Kind::Rows()) {
        if (row.ID > highest || LadderOf<Kind>().IsTop(row.ID)) break;
        // Uids instead of pointers, because candidates can be used up by others in the same row.
        std::vector<int64_t> candidates;
        for (const auto& [uid, piece] : Kind::Own(account.Get<StuffCollection>()))
            if (Kind::Ascension(piece) == row.ID && isMeant(piece)) candidates.push_back(uid);
        // Sorted in descending order, so worn pieces come first, then supporting ones, then the
        // rest. Equal ones keep the order of the collection.
        std::ranges::stable_sort(candidates, std::greater(), [&](int64_t uid) {
            const StuffCollection& own = account.Get<StuffCollection>();
            return std::pair(Kind::IsWorn(own, uid), IsInUse<Kind>(own, uid));
        });
        for (const int64_t uid : candidates) {
            const typename Kind::Piece* piece = FindPiece<Kind>(account, uid);
            if (!piece || !Kind::Config(*piece)) continue; // already used up
            const AscensionNeeds needs = Kind::Needs(*piece, row);
            const std::vector<int64_t> materials = findMaterials(*piece, needs);
            // The number is tested before anything is used up, so a piece that lacks materials
            // stays as it is and costs nothing.
            if (needs.num <= 0 || static_cast<int32_t>(materials.size()) < needs.num) continue;
            for (const int64_t material : materials) UseUp<Kind>(account, uid, material, granted);
            Raise<Kind>(account, uid);
        }
    }
}

// --- reverting upgrades

// Resets a piece to the first ascension of its quality, and returns what was paid for the later ones. For a piece that
// was made with some of them, these are pieces that would have served.
template <class Kind>
std::vector<Stuff> Descend(Account& account, typename Kind::Piece& piece) {
    // Changes only the piece that is passed in and leaves the payments alone. That lets the
    // preview work on a copy, while Reset has to store the piece and clear the list itself.
    const std::vector<Stuff>& payments = PaymentsFor(account, piece.Uid);
    std::vector<Stuff> back;
    const auto ladder = LadderOf<Kind>();
    const auto row = ladder.Find(Kind::Ascension(piece));
    const auto first = row ? ladder.FirstOf(row->Quality) : nullptr;
    // A piece whose ascension isn't on the ladder stays unchanged and returns nothing.
    if (!first) return back;
    // Builds the full price as if no payment were known, one piece per needed material, from the
    // lowest step to the last one taken.
    for (int32_t id = first->ID; id < row->ID; id++) {
        const AscensionNeeds needs = Kind::Needs(piece, *ladder.Find(id));
        for (int32_t i = 0; i < needs.num; i++) {
            // Each piece gets a fresh uid from the account's counter, which also advances for a
            // preview.
            typename Kind::Piece one{.Uid = account.Count("uid"), .Id = piece.Id};
            Kind::Ascension(one) = needs.ascension;
            if constexpr (!std::is_same_v<Kind, Retinues>) one.StrengthenLv = 1;
            if constexpr (std::is_same_v<Kind, Stones>) RollAffixes(one);
            back.push_back(Kind::ToStuff(one));
        }
    }
    Kind::Ascension(piece) = first->ID;
    int32_t paid = 0;
    for (const Stuff& one : payments) paid += one.Num;
    // Recorded payments replace the same number of made pieces. The made ones are in ladder order,
    // so those of the latest steps are dropped. If the steps needed 5 in all and 3 are recorded,
    // the first 2 made pieces stay and the 3 payments follow. The minimum keeps the unsigned size
    // from going below zero.
    back.resize(back.size() - std::min(back.size(), static_cast<size_t>(paid)));
    std::ranges::copy(payments, std::back_inserter(back));
    return back;
}

// Without the refund of its levels, which the client computes.
template <class Kind>
std::vector<Stuff> PreviewDescent(Account& account, int64_t uid) {
    typename Kind::Piece piece = *FindPiece<Kind>(account, uid);
    return Descend<Kind>(account, piece);
}

template <class Kind>
void Reset(Account& account, int64_t uid, bool isAscension, std::vector<Stuff>& granted) {
    if (isAscension) {
        // Works on a copy, because GiveBack changes the collection while the loop runs. The
        // lowered piece is written back at the end.
        typename Kind::Piece piece = *FindPiece<Kind>(account, uid);
        for (const Stuff& one : Descend<Kind>(account, piece)) GiveBack(account, one, granted);
        // Must come after Descend, which reads the payments. If they stayed, the next reset would
        // return them again.
        ForgetPayments(account, uid);
        ChangePiece<Kind>(account, uid) = piece;
    }
    if constexpr (!std::is_same_v<Kind, Retinues>) {
        // The refund depends on the current level, so it must be given before the level is set to
        // 1. It is given for both kinds of reset, so reverting ascensions also reverts the levels.
        Give(account, StrengtheningOf<Kind>(*FindPiece<Kind>(account, uid)), granted);
        ChangePiece<Kind>(account, uid).StrengthenLv = 1;
    }
}

} // namespace

void MovePayments(Account& account, int64_t from, int64_t to) {
    // A copy, because the next line clears the original. The payments of the target are replaced,
    // not extended, and moving a list onto itself leaves it as it was.
    const std::vector<Stuff> payments = PaymentsFor(account, from);
    ForgetPayments(account, from);
    ForgetPayments(account, to);
    for (const Stuff& paid : payments) KeepPayment(account, to, paid);
}

void RollAffixes(SkillStone& stone) {
    // The entry is dereferenced below, so callers must pass a stone that has one.
    const auto config = Stones::Config(stone);
    const auto row = LadderOf<Stones>().Find(stone.AscendId);
    for (const base::EnumValue& one : base::ValuesOf<config::AffixesType>()) {
        const config::AffixesType type{static_cast<int32_t>(one.value)};
        // A filled slot is never rolled again, so repeated calls can only add affixes. Slots that
        // the current ascension doesn't activate stay empty.
        if (stone.InitAffixes.Contains(static_cast<int32_t>(type)) ||
            !config::SkillStoneAscendExtension::GetAffixActiveStateByType(row, type))
            continue;
        const auto pool = config::SkillStoneExtension::GetRandAffixesPoolByType(*config, type);
        // Both bounds can be drawn, hence the - 1. With an empty pool the slot stays open, and the
        // check on connecting tries again.
        if (!pool.empty()) stone.InitAffixes[static_cast<int32_t>(type)] = pool[DrawBetween(0, pool.Count() - 1)];
    }
}

// Fills the slots for which the tables had no affix when the stone ascended.
ON_CONNECT(Growth) {
    // A copy of the whole collection, because stones are changed inside the loop.
    const auto own = Stones::Own(account.Get<StuffCollection>());
    for (const auto& [uid, stone] : own) {
        if (!Stones::Config(stone)) continue;
        SkillStone filled = stone;
        RollAffixes(filled);
        // Affixes are only ever added, so a different size is enough to show a change. Other
        // stones aren't written.
        if (filled.InitAffixes.size() != stone.InitAffixes.size()) ChangePiece<Stones>(account, uid) = filled;
    }
}

// Translates the ID of a base entry into the ID shared by its kind. Other goods and unknown IDs
// give 0.
int32_t KindOf(GoodsType type, int32_t base) {
    if (type == GoodsType::Weapon)
        if (const auto weapon = Tables().GetWeaponBaseByID(base)) return weapon->WeaponID;
    if (type == GoodsType::SkillStone)
        if (const auto stone = Tables().GetSkillStoneBaseByID(base)) return stone->SkillStoneID;
    return 0;
}
// The reverse of KindOf. If several entries share a kind, the first in table order is returned,
// and 0 if there is none. Any type but Weapon is looked up among the stones.
int32_t BaseOf(GoodsType type, int32_t kind) {
    if (type == GoodsType::Weapon) {
        for (const config::WeaponBaseDefine& base : Tables().WeaponBase)
            if (base.WeaponID == kind) return base.ID;
    } else {
        for (const config::SkillStoneBaseDefine& base : Tables().SkillStoneBase)
            if (base.SkillStoneID == kind) return base.ID;
    }
    return 0;
}

ANSWER(WeaponStrengthen) {
    const Weapon* weapon = FindPiece<Weapons>(account, request.Uid);
    if (!weapon || !Weapons::Config(*weapon)) return Code::WeaponNotFound;
    const Code code = Strengthen<Weapons>(account, request.Uid, request.IsQuick, Code::WeaponStrengthenLvMax,
                                          Code::WeaponStrengthenCostNotEnough);
    // One event is sent per request, with the final level, even if a quick upgrade gained several.
    if (code == Code::Success)
        Happened(
            account, QuestOccasion::WeaponStrengthen,
            {{QuestConditionType::WeaponStrengthenLvAfter, FindPiece<Weapons>(account, request.Uid)->StrengthenLv}});
    return code;
}
ANSWER(SkillStoneStrengthen) {
    const SkillStone* stone = FindPiece<Stones>(account, request.Uid);
    if (!stone || !Stones::Config(*stone)) return Code::SkillStoneNotFound;
    const Code code = Strengthen<Stones>(account, request.Uid, request.IsQuick, Code::SkillStoneStrengthenLvMax,
                                         Code::SkillStoneStrengthenCostNotEnough);
    if (code == Code::Success)
        Happened(
            account, QuestOccasion::SkillStoneStrengthen,
            {{QuestConditionType::SkillStoneStrengthenLvAfter, FindPiece<Stones>(account, request.Uid)->StrengthenLv}});
    return code;
}

ANSWER(WeaponAscend) {
    return Ascend<Weapons>(account, request.Uid, request.CostWeaponUids, request.FodderNum, WeaponRefusals,
                           reply.Recycle);
}
ANSWER(AscendSkillStone) {
    const Code code =
        Ascend<Stones>(account, request.Uid, request.CostUid, request.FodderNum, StoneRefusals, reply.Recycle);
    if (code != Code::Success) return code;
    // Counted only after success. The stone is copied into the reply afterwards, so that it has
    // the new ascension and affixes.
    account.Change<GuideData>().SkillStone.Make().AscendCount++;
    reply.Stone = *FindPiece<Stones>(account, request.Uid);
    return code;
}
ANSWER(RetinueAscend) {
    // Shared code needs a list, but UseUp grants nothing for retinues, so it stays empty.
    std::vector<Stuff> none;
    return Ascend<Retinues>(account, request.Uid, request.CostUids, request.FodderNum, RetinueRefusals, none);
}

ANSWER(WeaponQuickAscend) {
    AscendAll<Weapons>(
        account, config::Global::Define()->AutoAscendMaxID, [](const Weapon&) { return true; }, reply.Recycle);
    // The whole collection is sent, because any number of weapons may have been raised or used up.
    reply.Weapon = account.Get<StuffCollection>().Weapon.OrEmpty();
    return Code::Success;
}
ANSWER(SkillStoneQuickAscend) {
    // Limits the ascension to the requested type. Stones without a table entry never match.
    const auto isMeant = [&](const SkillStone& stone) {
        const auto config = Stones::Config(stone);
        return config && static_cast<int32_t>(config->Type) == static_cast<int32_t>(request.StoneType);
    };
    AscendAll<Stones>(account, config::Global::Define()->AutoAscendMaxID, isMeant, reply.Recycle);
    reply.SkillStone = account.Get<StuffCollection>().SkillStone.OrEmpty();
    return Code::Success;
}
ANSWER(RetinueQuickAscend) {
    std::vector<Stuff> none;
    AscendAll<Retinues>(
        account, config::Global::Define()->RetinueAutoAscendMaxID, [](const Retinue&) { return true; }, none);
    reply.Retinue = account.Get<StuffCollection>().Retinue.OrEmpty();
    return Code::Success;
}

ANSWER(WeaponRecycle) {
    if (!FindPiece<Weapons>(account, request.Uid)) return Code::WeaponNotFound;
    // Any type other than Ascend resets only the levels.
    Reset<Weapons>(account, request.Uid, request.Type == RecycleType::Ascend, reply.Recycle);
    return Code::Success;
}
ANSWER(SkillStoneRecycle) {
    if (!FindPiece<Stones>(account, request.Uid)) return Code::SkillStoneNotFound;
    Reset<Stones>(account, request.Uid, request.Type == RecycleType::Ascend, reply.Recycle);
    return Code::Success;
}
ANSWER(RetinueRecycle) {
    if (!FindPiece<Retinues>(account, request.Uid)) return Code::RetinueNotFound;
    // Always an ascension reset: retinues have no levels, so Reset would otherwise do nothing.
    Reset<Retinues>(account, request.Uid, true, reply.Recycle);
    return Code::Success;
}

ANSWER(WeaponRecyclePreview) {
    if (!FindPiece<Weapons>(account, request.Uid)) return Code::WeaponNotFound;
    // The returned pieces exist only in the reply, and the weapon and its payments stay as they
    // are.
    reply.Recycle = PreviewDescent<Weapons>(account, request.Uid);
    return Code::Success;
}
ANSWER(SkillStoneRecyclePreview) {
    if (!FindPiece<Stones>(account, request.Uid)) return Code::SkillStoneNotFound;
    reply.Recycle = PreviewDescent<Stones>(account, request.Uid);
    return Code::Success;
}
ANSWER(RetinueRecyclePreview) {
    if (!FindPiece<Retinues>(account, request.Uid)) return Code::RetinueNotFound;
    reply.Recycle = PreviewDescent<Retinues>(account, request.Uid);
    return Code::Success;
}

// Levels can't be transferred to another piece.
ANSWER(WeaponTransfer) {
    return Code::ParamError;
}
ANSWER(SkillStoneTransfer) {
    return Code::ParamError;
}

} // namespace sandbox
