// The common rules of weapons, skill stones and retinues: they are owned individually, equipped, ascended, and used as
// material.
//
//   template <class Kind> ... Kind::Piece* piece = FindPiece<Kind>(account, uid);
//
// Pointers to pieces are valid until a piece is added or removed.
#pragma once

#include "config/AscendLadder.h"
#include "config/enums/AffixesType.h"
#include "config/records/RetinueAscendDefine.h"
#include "config/records/RetinueDefine.h"
#include "config/records/SkillStoneAscendDefine.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/SkillStoneGrowDefine.h"
#include "config/records/WeaponAscendDefine.h"
#include "config/records/WeaponDefine.h"
#include "config/records/WeaponGrowDefine.h"
#include "sandbox/rules/Collection.h"
#include "sandbox/rules/Inventory.h"

#include <algorithm>
#include <cstdint>
#include <type_traits>

namespace sandbox {

// Materials for the next ascension: other pieces with a certain ascension, or fodder instead.
struct AscensionNeeds {
    int32_t ascension;
    int32_t num;
    bool sameKind;
    int32_t fodder;
};

struct Weapons {
    using Piece = Weapon;
    static constexpr GoodsType Type = GoodsType::Weapon;
    static auto& Own(StuffCollection& own) { return own.Weapon.Make().Own; }
    static const auto& Own(const StuffCollection& own) { return own.Weapon.OrEmpty().Own; }
    static base::Maybe<const config::WeaponDefine> Config(const Weapon& piece) {
        return Tables().GetWeaponByID(piece.Id);
    }
    static const auto& Rows() { return Tables().WeaponAscend; }
    static auto& Ascension(auto& piece) { return piece.AscendLv; }
    static AscensionNeeds Needs(const Weapon&, const config::WeaponAscendDefine& row) {
        return {row.NeedWeaponAscendID, row.NeedNum, row.NeedSameWeaponID, row.GeneralNeedFodderID};
    }
    static bool AreAlike(const Weapon&, const Weapon&) { return true; }
    static auto& Locked(auto& piece) { return piece.Locked; }
    static bool IsLocked(const Weapon& piece) { return piece.Locked; }
    static void ForgetGrowth(Weapon& piece) { piece.StrengthenLv = 1, piece.MorphLv = 0; }
    static bool IsWorn(const StuffCollection& own, int64_t uid) {
        return std::ranges::any_of(own.Hero.OrEmpty().OwnList,
                                   [&](const Hero& hero) { return hero.Weapon == uid || hero.SecondWeapon == uid; });
    }
    static base::Maybe<const config::WeaponGrowDefine> Grow(int32_t level) {
        return Tables().GetWeaponGrowByLevel(level);
    }
    static Stuff ToStuff(const Weapon& piece) {
        return {.Type = static_cast<int32_t>(Type), .Id = piece.Id, .Num = 1, .Weapon = piece};
    }
};

struct Stones {
    using Piece = SkillStone;
    static constexpr GoodsType Type = GoodsType::SkillStone;
    static auto& Own(StuffCollection& own) { return own.SkillStone.Make().Own; }
    static const auto& Own(const StuffCollection& own) { return own.SkillStone.OrEmpty().Own; }
    static base::Maybe<const config::SkillStoneDefine> Config(const SkillStone& piece) {
        return Tables().GetSkillStoneByID(piece.Id);
    }
    static const auto& Rows() { return Tables().SkillStoneAscend; }
    static auto& Ascension(auto& piece) { return piece.AscendId; }
    static AscensionNeeds Needs(const SkillStone& piece, const config::SkillStoneAscendDefine& row) {
        const auto config = Config(piece);
        const int32_t fodders[] = {row.GeneralNeedFodderID_0, row.GeneralNeedFodderID_1, row.GeneralNeedFodderID_2};
        const size_t type = config ? static_cast<size_t>(config->Type) : std::size(fodders);
        return {row.NeedSkillStoneAscendID, row.NeedNum, row.NeedSameSkillStoneID,
                type < std::size(fodders) ? fodders[type] : 0};
    }
    static bool AreAlike(const SkillStone& a, const SkillStone& b) {
        return Config(a) && Config(b) && Config(a)->Type == Config(b)->Type;
    }
    static auto& Locked(auto& piece) { return piece.Lock; }
    static bool IsLocked(const SkillStone& piece) { return piece.Lock; }
    static void ForgetGrowth(SkillStone& piece) { piece.StrengthenLv = 1, piece.MorphLv = 0; }
    static bool IsWorn(const StuffCollection& own, int64_t uid) {
        return std::ranges::any_of(own.Hero.OrEmpty().OwnList, [&](const Hero& hero) {
            return std::ranges::any_of(hero.Stone, [&](const auto& slot) { return slot.second == uid; });
        });
    }
    static base::Maybe<const config::SkillStoneGrowDefine> Grow(int32_t level) {
        return Tables().GetSkillStoneGrowByLevel(level);
    }
    static Stuff ToStuff(const SkillStone& piece) {
        return {.Type = static_cast<int32_t>(Type), .Id = piece.Id, .Num = 1, .SkillStone = piece};
    }
};

struct Retinues {
    using Piece = Retinue;
    static constexpr GoodsType Type = GoodsType::Retinue;
    static auto& Own(StuffCollection& own) { return own.Retinue.Make().Own; }
    static const auto& Own(const StuffCollection& own) { return own.Retinue.OrEmpty().Own; }
    static base::Maybe<const config::RetinueDefine> Config(const Retinue& piece) {
        return Tables().GetRetinueByID(piece.Id);
    }
    static const auto& Rows() { return Tables().RetinueAscend; }
    static auto& Ascension(auto& piece) { return piece.AscendLv; }
    static AscensionNeeds Needs(const Retinue&, const config::RetinueAscendDefine& row) {
        return {row.NeedRetinueAscendID, row.NeedNum, row.NeedSameRetinueID, row.GeneralNeedFodderID};
    }
    static bool AreAlike(const Retinue& a, const Retinue& b) {
        return Config(a) && Config(b) && Config(a)->RetinueType == Config(b)->RetinueType;
    }
    static bool IsLocked(const Retinue&) { return false; }
    static void ForgetGrowth(Retinue&) {} // they have no levels
    // The fighting retinue; supporting ones can be used as material.
    static bool IsWorn(const StuffCollection& own, int64_t uid) {
        return own.Retinue.OrEmpty().Retinue.GetOr(0) == uid;
    }
    static Stuff ToStuff(const Retinue& piece) {
        return {.Type = static_cast<int32_t>(Type), .Id = piece.Id, .Num = 1, .Retinue = piece};
    }
};

template <class Kind>
auto LadderOf() {
    return config::AscendLadder(Kind::Rows());
}
template <class Kind>
const typename Kind::Piece* FindPiece(Account& account, int64_t uid) {
    return Kind::Own(account.Get<StuffCollection>()).Find(uid);
}
// Throws if the player doesn't own the piece, so check with FindPiece first.
template <class Kind>
typename Kind::Piece& ChangePiece(Account& account, int64_t uid) {
    return Kind::Own(account.Change<StuffCollection>()).At(uid);
}
// Removes the slot's entry, because the client expects a piece for every entry.
inline void Vacate(base::OrderedMap<int32_t, int64_t>& slots, int64_t uid) {
    for (const auto& [slot, held] : base::OrderedMap<int32_t, int64_t>(slots))
        if (held == uid) slots.Remove(slot);
}
template <class Kind>
void RemovePiece(Account& account, int64_t uid) {
    Kind::Own(account.Change<StuffCollection>()).Remove(uid);
    if constexpr (std::is_same_v<Kind, Retinues>) Vacate(account.Change<StuffCollection>().Retinue.Make().Retinue, uid);
    Unmark(account, Kind::Type, uid);
}

// The total cost of a piece's levels.
template <class Kind>
GoodsList StrengtheningOf(const typename Kind::Piece& piece) {
    Goods gold = Of(Token::Gold, 0);
    Goods fodder{GoodsType::Fodder, Kind::Config(piece) ? Kind::Config(piece)->GrowCostFodderID : 0, 0};
    for (int32_t level = 1; level < piece.StrengthenLv; level++)
        if (const auto grow = Kind::Grow(level)) gold.Num += grow->CostGoldNum, fodder.Num += grow->CostFodderNum;
    return {gold, fodder};
}
// Goods refer to weapons and stones by a base, which has their kind and ascension. These convert between base and kind;
// they return 0 if there is none.
int32_t KindOf(GoodsType type, int32_t base);
int32_t BaseOf(GoodsType type, int32_t kind);

bool CanWear(int32_t hero, const config::WeaponDefine& weapon);
bool CanWear(int32_t hero, const config::SkillStoneDefine& stone);

// Adds random affixes to the stone's active slots that have none yet.
void RollAffixes(SkillStone& stone);
// For a piece that takes the place of another one: a reset gives back what was paid for the old one's ascensions.
void MovePayments(Account& account, int64_t from, int64_t to);
// The total cost of a piece's morph levels.
GoodsList MorphingOf(int32_t morph, int32_t level);

} // namespace sandbox
