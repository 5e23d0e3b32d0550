// Equipment: its attributes, who wears it, and strengthening it with other pieces.
#include "sandbox/rules/Equipment.h"

#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/rules/Collection.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Quests.h"

#include "config/Global.h"
#include "config/enums/Attribute.h"
#include "config/enums/EquipType.h"
#include "config/records/EquipAttrAddValDefine.h"
#include "config/records/EquipAttrTypeDefine.h"
#include "config/records/EquipBaseDefine.h"
#include "config/records/EquipLvDataDefine.h"
#include "config/records/EquipStaticBaseDefine.h"
#include "config/records/EquipStrengthenDefine.h"
#include "config/records/FodderDefine.h"
#include "config/records/GlobalDefine.h"

#include <algorithm>
#include <cmath>

namespace sandbox {

namespace {

// A piece is created by NewEquip, either from a preset or by weighted draws, and keeps its main
// attribute at index 0 with the secondary ones behind it. The other functions rely on that order.
// The requests attach, detach and lock pieces, and StrengthenEquip turns fodder and other pieces
// into experience, which RaiseLevel converts into levels. Attribute values are fixed-point numbers
// with this constant as 1. Worn pieces are recorded with the heroes and locks in a separate map,
// so a piece itself doesn't tell whether it is free to be used up.
constexpr double FixedPointOne = 4294967296.0;

// The two lists run in parallel: the weight at a place belongs to the entry at the same place.
template <class T>
T Draw(const config::List<T>& list, const config::List<int32_t>& weights) {
    return list.Get(static_cast<int64_t>(DrawByWeight({weights.begin(), weights.end()})));
}

// Reads InitLevel from the piece, so that must be set before. The initial value is scaled by the
// growth curve of the level and by `factor`; main and secondary attributes use their own columns.
// If a config row is missing, the attribute is still returned, with the value 0.
EquipAttribute NewAttribute(const Equip& piece, config::Attribute attribute, bool isBasic, double factor = 1) {
    const auto row = Tables().GetEquipAttrAddValByAttribute(attribute);
    const auto level = Tables().GetEquipLvDataByLv(piece.InitLevel);
    const double value = !row || !level ? 0
                         : isBasic
                             ? row->MainInitial * level->GrowingCurve.Get(row->MainInitialGrowingID, 1) * factor
                             : row->DeputyInitial * level->GrowingCurve.Get(row->DeputyInitialGrowingID, 1) * factor;
    // A value of 1.5 is stored as 1.5 * 4294967296 = 6442450944.
    return {.Type = static_cast<int32_t>(attribute),
            .IsBasic = isBasic,
            .FpRawValue = static_cast<int64_t>(value * FixedPointOne)};
}

// Fixed equipment has preset roll positions: 100 is the middle of the level's spread.
void PresetAttributes(Equip& piece, const config::EquipStaticBaseDefine& base) {
    const auto level = Tables().GetEquipLvDataByLv(base.Lv);
    const auto part = Tables().GetEquipAttrTypeByType(base.EquipType);
    if (!level || !part) return;
    // With a spread of 0.2, position 150 gives the factor 1.1, position 100 gives 1 and position 0
    // gives 0.8.
    const auto rolled = [](int32_t position, double spread) { return (position - 100.0) * spread / 100 + 1; };
    piece.Attributes = {NewAttribute(piece, base.DefMainAttr, true,
                                     rolled(base.DefMainIndexValue, level->MainInitialFloat) * part->MainInitialParam)};
    // Where the list of positions is shorter than that of attributes, 100 is used, which leaves
    // the value unchanged.
    for (int32_t i = 0; i < base.DeputyAttrs.Count(); i++)
        piece.Attributes.push_back(NewAttribute(piece, base.DeputyAttrs[i], false,
                                                rolled(base.DeputyIndexValue.Get(i, 100), level->DeputyInitialFloat)));
}

// Adds attributes that the piece doesn't have yet.
void DrawDeputies(Equip& piece, int32_t count) {
    const auto part = Tables().GetEquipAttrTypeByType(config::EquipType{piece.Part});
    if (!part) return;
    // Candidates whose type the piece already has, the main attribute included, are struck out, so
    // no type appears twice.
    std::vector<config::Attribute> left(part->DeputyAttrs.begin(), part->DeputyAttrs.end());
    for (const EquipAttribute& attribute : piece.Attributes) std::erase(left, config::Attribute{attribute.Type});
    // Stops early when the candidates run out, so a piece may get fewer attributes than asked for.
    for (; count > 0 && !left.empty(); count--) {
        // Equal weights give each remaining candidate the same chance. The drawn one is then
        // removed so that it can't come again.
        const size_t place = DrawByWeight(std::vector<double>(left.size(), 1));
        piece.Attributes.push_back(NewAttribute(piece, left[place], false));
        left.erase(left.begin() + static_cast<ptrdiff_t>(place));
    }
}

// Creates the main attribute, determined by the part, and `beside` secondary ones.
void DrawAttributes(Equip& piece, int32_t beside) {
    const auto part = Tables().GetEquipAttrTypeByType(config::EquipType{piece.Part});
    if (!part || part->DefMainAttr.empty()) return;
    const config::Attribute main = Draw(part->DefMainAttr, part->DefMainAttrWeight);
    // Replaces the whole list, which puts the main attribute at index 0. It must come before the
    // secondary ones, as DrawDeputies leaves out the types that are already there.
    piece.Attributes = {NewAttribute(piece, main, true, part->MainInitialParam)};
    DrawDeputies(piece, beside);
}

} // namespace

Equip NewEquip(int64_t uid, int32_t id) {
    Equip piece{.Uid = uid, .GotTime = Clock::Seconds()};
    // The id alone decides the kind: from this minimum on it names fixed equipment, below it a
    // base with random properties. If no row is found, the piece has only its uid and time.
    if (id >= config::Global::Define()->EquipStaticBaseMinID) {
        if (const auto base = Tables().GetEquipStaticBaseByID(id)) {
            // Part, level and suit are set before the attributes, because the attribute functions
            // read the part and the level from the piece.
            piece.Part = static_cast<int32_t>(base->EquipType);
            piece.InitLevel = base->Lv;
            piece.SuitId = base->EquipSuitID;
            PresetAttributes(piece, *base);
        }
    } else if (const auto base = Tables().GetEquipBaseByID(id)) {
        piece.Part = static_cast<int32_t>(Draw(base->RandEquipType, base->RandEquipTypeWeight));
        piece.InitLevel = Draw(base->RandLv, base->RandLvWeight);
        piece.SuitId = Draw(base->RandEquipSuitID, base->RandEquipSuitIDWeight);
        DrawAttributes(piece, Draw(base->DeputyRandNum, base->DeputyNumWeight));
    }
    // Remembers how many secondary attributes the piece started with. Strengthening can add more,
    // but the value as material (see OwnExp) depends on this first number. A piece without
    // attributes gets 0 rather than -1.
    piece.InitDeputyNum = std::max(0, static_cast<int32_t>(piece.Attributes.size()) - 1);
    return piece;
}

namespace {

// Points into the account's collection, or is null if the piece isn't owned. Callers copy what
// they need before they change the collection.
const Equip* FindEquip(Account& account, int64_t uid) {
    return account.Get<StuffCollection>().Equip.OrEmpty().Own.Find(uid);
}
bool IsWorn(Account& account, int64_t uid) {
    return std::ranges::any_of(account.Get<StuffCollection>().Hero.OrEmpty().OwnList, [&](const Hero& hero) {
        return std::ranges::any_of(hero.AttachedEquips, [&](const auto& slot) { return slot.second == uid; });
    });
}

// The experience needed for the next level; 0 at the maximum.
int64_t NeededExp(const Equip& piece) {
    // The maximum depends on the level the piece was created with, not on its strengthening. A
    // missing row also gives 0, so such a piece counts as finished.
    const auto level = Tables().GetEquipLvDataByLv(piece.InitLevel);
    const auto row = Tables().GetEquipStrengthenByLv(piece.StrengthenLevel);
    if (!level || !row || piece.StrengthenLevel >= level->StrengthenLvMax) return 0;
    // Levels count from 1 and the list from 0.
    return row->LevelUpExp.Get(piece.InitLevel - 1);
}

// The experience that a piece gives as material: its base value, and part of the experience invested in it.
double OwnExp(const Equip& piece) {
    const auto level = Tables().GetEquipLvDataByLv(piece.InitLevel);
    if (!level || level->EquipStrengthenExp.empty()) return 0;
    // The list is indexed by the initial number of secondary attributes. With three entries and
    // four attributes, the last entry is used.
    return level->EquipStrengthenExp[std::clamp(piece.InitDeputyNum, 0, level->EquipStrengthenExp.Count() - 1)];
}
double GatheredExp(const Equip& piece) {
    // Adds up the cost of the levels already gained and the progress towards the next. A piece at
    // level 2 with 30 experience, whose levels cost 100 and 150, yields 280.
    double exp = piece.StrengthenExp;
    for (int32_t at = 0; at < piece.StrengthenLevel; at++)
        if (const auto row = Tables().GetEquipStrengthenByLv(at)) exp += row->LevelUpExp.Get(piece.InitLevel - 1);
    return exp;
}

// The main attribute's bonus after this number of levels.
double MainBonus(const Equip& piece, config::Attribute attribute, int32_t strengthened) {
    // This is the total for all levels so far, not the gain of one level; RaiseLevel takes the
    // difference of two totals.
    const auto row = Tables().GetEquipAttrAddValByAttribute(attribute);
    const auto level = Tables().GetEquipLvDataByLv(piece.InitLevel);
    if (!row || !level || strengthened <= 0) return 0;
    return row->MainInitial * level->GrowingCurve.Get(row->MainInitialGrowingID, 1) *
           row->MainInitialStrengthen.ForStep(strengthened) * level->MainInitialStrengthenCoeff.ForStep(strengthened);
}

// Needs at least the main attribute; StrengthenEquip refuses pieces without any.
void RaiseLevel(Equip& piece) {
    EquipAttribute& main = piece.Attributes[0];
    const config::Attribute attribute{main.Type};
    // If the bonus is 12 after two levels and 15 after three, the third level adds 3.
    const double gain =
        MainBonus(piece, attribute, piece.StrengthenLevel + 1) - MainBonus(piece, attribute, piece.StrengthenLevel);
    main.FpRawValue += static_cast<int64_t>(gain * FixedPointOne);
    // Raised before the lookup, since the row of the new level decides about the secondary
    // attributes. The bonus above still needed the old level.
    piece.StrengthenLevel++;
    const auto row = Tables().GetEquipStrengthenByLv(piece.StrengthenLevel);
    if (!row || row->AttrsNum == 0) return;
    // At this level the piece should have AttrsNum secondary attributes. If it already has them, one is raised instead.
    const auto deputies = static_cast<int32_t>(piece.Attributes.size()) - 1;
    if (deputies < row->AttrsNum) return DrawDeputies(piece, 1);
    // Starts at 1 to leave out the main attribute.
    EquipAttribute& raised =
        piece.Attributes[static_cast<size_t>(DrawBetween(1, static_cast<int32_t>(piece.Attributes.size()) - 1))];
    // After n raises the value is n + 1 times the initial one, so this division recovers the
    // initial value and adds it once more. Starting from 10 and raised once, it is 20; 20 / 2 = 10
    // makes it 30. The count must therefore go up after the value.
    raised.FpRawValue += raised.FpRawValue / (raised.StrengthenCount + 1);
    raised.StrengthenCount++;
}

} // namespace

ANSWER(AttachEquip) {
    const Equip* equip = FindEquip(account, request.Uid);
    if (!equip || !FindHero(account, request.HeroId)) return Code::EquipmentIdErr;
    const int32_t part = equip->Part;
    // A piece can be worn by one hero at a time, so it is first taken off whoever wears it.
    // Without this, two heroes would refer to the same uid.
    for (Hero& hero : account.Change<StuffCollection>().Hero.Make().OwnList)
        if (hero.AttachedEquips.GetOr(part) == request.Uid) hero.AttachedEquips.Remove(part);
    // Overwrites the slot, so a piece worn there before becomes free without a separate detach.
    ChangeHero(account, request.HeroId).AttachedEquips[part] = request.Uid;
    Happened(account, config::QuestOccasion::WearEquip);
    return Code::Success;
}

ANSWER(DetachEquip) {
    const Equip* equip = FindEquip(account, request.Uid);
    const Hero* hero = FindHero(account, request.HeroId);
    // The hero must wear exactly this piece; a different one in the same slot is left in place.
    if (!equip || !hero || hero->AttachedEquips.GetOr(equip->Part) != request.Uid) return Code::EquipmentIdErr;
    const int32_t part = equip->Part;
    ChangeHero(account, request.HeroId).AttachedEquips.Remove(part);
    return Code::Success;
}

ANSWER(LockEquip) {
    if (!FindEquip(account, request.Uid)) return Code::EquipmentIdErr;
    EquipData& equips = account.Change<StuffCollection>().Equip.Make();
    // The map holds locked pieces only: unlocking removes the entry, and a missing entry reads as
    // not locked.
    if (request.IsLocked)
        equips.Locked[request.Uid] = true;
    else
        equips.Locked.Remove(request.Uid);
    return Code::Success;
}

ANSWER(StrengthenEquip) {
    const auto global = config::Global::Define();
    if (!FindEquip(account, request.Uid)) return Code::EquipmentIdErr;
    // Works on a copy, because using up materials changes the collection that FindEquip points
    // into. The copy is written back at the end.
    Equip piece = *FindEquip(account, request.Uid);
    if (NeededExp(piece) <= 0 || piece.Attributes.empty()) return Code::EquipmentStrengthenLvMaxErr;

    double exp = 0;
    double worth = 0; // the price in gold depends on the base values only
    for (const Stuff& material : request.Fodders) {
        if (GoodsType{material.Type} == GoodsType::Fodder) {
            const auto fodder = Tables().GetFodderByID(material.Id);
            // The amount must be positive, because it is multiplied into the experience and the
            // price.
            if (!fodder || material.Num <= 0 || !global->EquipStrengthenFodderID.Contains(material.Id))
                return Code::EquipmentStrengthenFodderErr;
            // Taken entry by entry, so fodder listed twice is checked against what is left after
            // the first entry.
            if (!Take(account, GoodsType::Fodder, material.Id, material.Num))
                return Code::EquipmentStrengthenFodderNotEnough;
            exp += static_cast<double>(fodder->Exp) * material.Num;
            worth += static_cast<double>(fodder->Exp) * material.Num;
            continue;
        }
        const int64_t uid = material.Equip.OrEmpty().Uid;
        const Equip* other = FindEquip(account, uid); // null if it was listed twice
        if (!other || uid == request.Uid || IsWorn(account, uid)) return Code::CostEquipmentIdErr;
        if (other->Part != piece.Part) return Code::CostEquipmentPartErr;
        if (account.Get<StuffCollection>().Equip->Locked.GetOr(uid)) return Code::CostEquipmentLocked;
        // A base value of 100 with 280 gathered and a coefficient of 0.8 gives 324 experience,
        // while only the 100 count towards the price.
        exp += OwnExp(*other) + GatheredExp(*other) * global->EquipStrengthenExpInheritCoeff;
        worth += OwnExp(*other);
        account.Change<StuffCollection>().Equip.Make().Own.Remove(uid);
        Unmark(account, GoodsType::Equip, uid);
    }
    // Without new experience the request is accepted only if the stored experience already
    // suffices for a level.
    if (exp <= 0 && piece.StrengthenExp < NeededExp(piece)) return Code::EquipmentStrengthenFodderErr;
    // Rounds to the nearest whole number, with halves going down: 10.5 costs 10, and 10.6 costs
    // 11.
    const double gold = std::ceil(worth * global->EquipStrengthenExpConsumeGoldCoeff - 0.5);
    // The range is checked first, so an amount beyond 32 bits is refused before anything is taken.
    if (gold > INT32_MAX || !Take(account, GoodsType::Token, static_cast<int32_t>(Token::Gold), std::llround(gold)))
        return Code::EquipmentStrengthenCostGold;

    exp += piece.StrengthenExp;
    // The needed amount is read again after each level, since it changes with the level and
    // becomes 0 at the maximum, which ends the loop. With 300 experience and costs of 100 and 150,
    // two levels are gained and 50 remain.
    for (int64_t needed = NeededExp(piece); needed > 0 && exp >= static_cast<double>(needed);
         needed = NeededExp(piece)) {
        exp -= static_cast<double>(needed);
        RaiseLevel(piece);
    }
    // Fractions are cut off here, after all levels are paid. At the maximum the rest is dropped.
    piece.StrengthenExp = NeededExp(piece) > 0 ? static_cast<int32_t>(exp) : 0;
    EquipData& equips = account.Change<StuffCollection>().Equip.Make();
    equips.Own[request.Uid] = piece;
    equips.TotalStrengthenCount++;
    reply.Equip = piece;
    Happened(account, config::QuestOccasion::EquipmentStrengthen,
             {{config::QuestConditionType::EquipStrengthenLvAfter, piece.StrengthenLevel}});
    return Code::Success;
}

} // namespace sandbox
