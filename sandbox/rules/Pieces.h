// Weapons, skill stones and retinues, as far as they are alike: owned one by one, worn, ascended, used up for others.
//
//   template <class Kind> ... Kind::Piece* piece = FindPiece<Kind>(account, uid);
//
// Pointers to pieces hold until the next piece comes or goes.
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

// What a piece needs for its next ascension: others at a certain one, or fodder in their place.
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
    static bool IsLocked(const Weapon& piece) { return piece.Locked; }
    static bool IsWorn(const StuffCollection& own, int64_t uid) {
        return std::ranges::any_of(own.Hero.OrEmpty().OwnList,
                                   [&](const Hero& hero) { return hero.Weapon == uid || hero.SecondWeapon == uid; });
    }
    static base::Maybe<const config::WeaponGrowDefine> Grow(int32_t level) {
        return Tables().GetWeaponGrowByLevel(level);
    }
    static Stuff Tell(const Weapon& piece) {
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
    static bool IsLocked(const SkillStone& piece) { return piece.Lock; }
    static bool IsWorn(const StuffCollection& own, int64_t uid) {
        return std::ranges::any_of(own.Hero.OrEmpty().OwnList, [&](const Hero& hero) {
            return std::ranges::any_of(hero.Stone, [&](const auto& slot) { return slot.second == uid; });
        });
    }
    static base::Maybe<const config::SkillStoneGrowDefine> Grow(int32_t level) {
        return Tables().GetSkillStoneGrowByLevel(level);
    }
    static Stuff Tell(const SkillStone& piece) {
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
    // The one that fights; those that only help may be used up.
    static bool IsWorn(const StuffCollection& own, int64_t uid) {
        return own.Retinue.OrEmpty().Retinue.GetOr(0) == uid;
    }
    static Stuff Tell(const Retinue& piece) {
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
// Throws when there is none: look first.
template <class Kind>
typename Kind::Piece& ChangePiece(Account& account, int64_t uid) {
    return Kind::Own(account.Change<StuffCollection>()).At(uid);
}
// An empty slot has no entry: the client looks up the piece of each that it finds.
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

// What all levels of a piece cost so far.
template <class Kind>
GoodsList StrengtheningOf(const typename Kind::Piece& piece) {
    Goods gold = Of(Token::Gold, 0);
    Goods fodder{GoodsType::Fodder, Kind::Config(piece) ? Kind::Config(piece)->GrowCostFodderID : 0, 0};
    for (int32_t level = 1; level < piece.StrengthenLv; level++)
        if (const auto grow = Kind::Grow(level)) gold.Num += grow->CostGoldNum, fodder.Num += grow->CostFodderNum;
    return {gold, fodder};
}
// Goods of weapons and stones name a base, which says which they are and how far ascended. 0: there is none.
int32_t KindOf(GoodsType type, int32_t base);
int32_t BaseOf(GoodsType type, int32_t kind);

// A stone's new slots get affixes where it has none waiting for them.
void RollAffixes(SkillStone& stone);
// What its morph cost so far.
GoodsList MorphingOf(int32_t morph, int32_t level);

} // namespace sandbox
