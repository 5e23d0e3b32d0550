#include "sandbox/rules/Inventory.h"

#include "sandbox/Answers.h"
#include "sandbox/Clock.h"

#include "config/DataTableManager.h"
#include "config/Global.h"
#include "config/enums/AffixesType.h"
#include "config/enums/SkillStoneType.h"
#include "config/records/CardRelicDefine.h"
#include "config/records/EquipBaseDefine.h"
#include "config/records/EquipStaticBaseDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RetinueBaseDefine.h"
#include "config/records/SkillStoneBaseDefine.h"
#include "config/records/WeaponBaseDefine.h"

#include <algorithm>
#include <random>

namespace sandbox {

const config::Config& Tables() {
    return *config::DataTableManager::Instance().ConfigData();
}

namespace {

constexpr int32_t EnergyId = static_cast<int32_t>(Token::Energy);

// Energy comes back with time, up to its maximum.
void RestoreEnergy(Account& account) {
    const auto global = config::Global::Define();
    const int64_t now = Clock::Seconds();
    const EnergyRefreshInfo before = account.Get<EnergyRefreshInfo>();
    const int32_t held = Owned(account, GoodsType::Token, EnergyId);
    const int64_t steps =
        global->EnergyRecoveryTime > 0 ? (now - before.LatestEnergyRestoreTime) / global->EnergyRecoveryTime : 0;
    if (steps <= 0) return;
    EnergyRefreshInfo& energy = account.Change<EnergyRefreshInfo>();
    energy.LatestEnergyRestoreTime =
        held >= global->EnergyMax ? now : before.LatestEnergyRestoreTime + steps * global->EnergyRecoveryTime;
    const auto missing = static_cast<int64_t>(std::max(0, global->EnergyMax - held));
    Give(account, GoodsType::Token, EnergyId, static_cast<int32_t>(std::min(steps, missing)));
}

std::string EnergyCounter(bool isAd) {
    return (isAd ? "energy adverts, day " : "energy purchases, day ") + std::to_string(Clock::DayOf(Clock::Seconds()));
}

EnergyRefreshInfo EnergyOf(Account& account) {
    RestoreEnergy(account);
    EnergyRefreshInfo energy = account.Get<EnergyRefreshInfo>();
    energy.CurEnergyNum = Owned(account, GoodsType::Token, EnergyId);
    energy.DailyPurchaseRemainCount =
        config::Global::Define()->EnergyBuyMaxTimeDaily - static_cast<int32_t>(account.Count(EnergyCounter(false), 0));
    energy.DailyAdPurchasedCount = static_cast<int32_t>(account.Count(EnergyCounter(true), 0));
    return energy;
}

template <class Map>
int32_t CountIn(const Map& own, int32_t id) {
    const auto* found = own.Find(id);
    return found ? found->Num : 0;
}

// Things come as their base says: which they are, and how far ascended.

Weapon NewWeapon(int64_t uid, int32_t id) {
    const auto base = Tables().GetWeaponBaseByID(id);
    if (!base) return {.Uid = uid, .Id = id, .StrengthenLv = 1};
    return {.Uid = uid, .Id = base->WeaponID, .StrengthenLv = 1, .AscendLv = base->AscendID};
}

SkillStone NewStone(int64_t uid, int32_t id) {
    const auto base = Tables().GetSkillStoneBaseByID(id);
    if (!base) return {.Uid = uid, .Id = id, .StrengthenLv = 1};
    SkillStone stone{.Uid = uid, .Id = base->SkillStoneID, .AscendId = base->AscendID, .StrengthenLv = 1};
    using enum config::AffixesType;
    for (const auto& [type, affix] : {std::pair(Addition, base->AdditionalAffixesID),
                                      {Core, base->CoreAffixesID},
                                      {Advanced, base->AdvancedAffixesID},
                                      {Legend, base->LegendAffixesID},
                                      {Ancient, base->AncientAffixesID}})
        if (affix != 0) stone.InitAffixes[static_cast<int32_t>(type)] = affix;
    return stone;
}

Retinue NewRetinue(int64_t uid, int32_t id) {
    const auto base = Tables().GetRetinueBaseByID(id);
    return {.Uid = uid, .Id = base ? base->RetinueID : id, .AscendLv = base ? base->AscendID : 0};
}

template <class T>
T Draw(const config::List<T>& list, const config::List<int32_t>& weights) {
    static std::mt19937 random{std::random_device{}()};
    std::discrete_distribution<size_t> place(weights.begin(), weights.end());
    return list.Get(static_cast<int64_t>(place(random)));
}

Equip NewEquip(int64_t uid, int32_t id) {
    Equip piece{.Uid = uid, .GotTime = Clock::Seconds()};
    if (id >= config::Global::Define()->EquipStaticBaseMinID) {
        if (const auto base = Tables().GetEquipStaticBaseByID(id)) {
            piece.Part = static_cast<int32_t>(base->EquipType);
            piece.InitLevel = base->Lv;
            piece.SuitId = base->EquipSuitID;
        }
    } else if (const auto base = Tables().GetEquipBaseByID(id)) {
        piece.Part = static_cast<int32_t>(Draw(base->RandEquipType, base->RandEquipTypeWeight));
        piece.InitLevel = Draw(base->RandLv, base->RandLvWeight);
        piece.SuitId = Draw(base->RandEquipSuitID, base->RandEquipSuitIDWeight);
    }
    return piece;
}

} // namespace

void Give(Account& account, GoodsType type, int32_t id, int32_t num, std::vector<Stuff>& told) {
    if (num <= 0) return;
    StuffCollection& own = account.Change<StuffCollection>();
    Stuff stuff{.Type = static_cast<int32_t>(type), .Id = id, .Num = num};
    const auto eachPiece = [&](const auto& make) {
        for (int32_t i = 0; i < num; i++) {
            Stuff piece{.Type = stuff.Type, .Id = id, .Num = 1};
            make(piece, account.Count("uid"));
            told.push_back(std::move(piece));
        }
    };
    switch (type) {
    case GoodsType::Token: own.Token.Make().Own[id] += num; break;
    case GoodsType::Fodder:
    case GoodsType::HeroExp: own.Fodder.Make().Own[id] += num; break;
    case GoodsType::CardRelic: own.Relic.Make().Own[id] = true; break;
    case GoodsType::GiftPack: account.Change<GiftPackData>().GiftPack[id] += num; break;
    case GoodsType::CharacterPortrait: own.Character.Make().OwnPortrait[id] = {.Id = id, .Num = 1}; break;
    case GoodsType::CharacterAvatarframe: own.Character.Make().OwnAvatarFrame[id] = {.Id = id, .Num = 1}; break;
    case GoodsType::HeroSkin: own.Hero.Make().OwnSkin[id] = {.Id = id, .Num = 1}; break;
    case GoodsType::Monster: own.Monster.Make().Own[id] = {.Id = id, .Num = CountIn(own.Monster->Own, id) + num}; break;
    case GoodsType::Hero:
        if (!FindHero(account, id)) {
            const auto hero = Tables().GetHeroByID(id);
            own.Hero.Make().OwnList.push_back(
                {.Id = id, .Level = hero ? std::max(1, hero->InitialHeroLv) : 1, .AwakenIdx = -1});
        }
        break;
    case GoodsType::Weapon:
        return eachPiece([&](Stuff& piece, int64_t uid) {
            piece.Weapon = NewWeapon(uid, id);
            own.Weapon.Make().Own[uid] = *piece.Weapon;
        });
    case GoodsType::SkillStone:
        return eachPiece([&](Stuff& piece, int64_t uid) {
            piece.SkillStone = NewStone(uid, id);
            own.SkillStone.Make().Own[uid] = *piece.SkillStone;
        });
    case GoodsType::Retinue:
        return eachPiece([&](Stuff& piece, int64_t uid) {
            piece.Retinue = NewRetinue(uid, id);
            own.Retinue.Make().Own[uid] = *piece.Retinue;
        });
    case GoodsType::Equip:
        return eachPiece([&](Stuff& piece, int64_t uid) {
            piece.Equip = NewEquip(uid, id);
            own.Equip.Make().Own[uid] = *piece.Equip;
        });
    default: break; // runs and money have no store
    }
    told.push_back(std::move(stuff));
}

std::vector<Stuff> Give(Account& account, GoodsType type, int32_t id, int32_t num) {
    std::vector<Stuff> told;
    Give(account, type, id, num, told);
    return told;
}

int32_t Owned(Account& account, GoodsType type, int32_t id) {
    const StuffCollection& own = account.Get<StuffCollection>();
    return type == GoodsType::Token ? own.Token.OrEmpty().Own.GetOr(id) : own.Fodder.OrEmpty().Own.GetOr(id);
}

bool Take(Account& account, GoodsType type, int32_t id, int32_t num) {
    if (num < 0 || Owned(account, type, id) < num) return false;
    if (num == 0) return true;
    StuffCollection& own = account.Change<StuffCollection>();
    (type == GoodsType::Token ? own.Token.Make().Own : own.Fodder.Make().Own)[id] -= num;
    return true;
}

const Hero* FindHero(Account& account, int32_t id) {
    const auto& heroes = account.Get<StuffCollection>().Hero.OrEmpty().OwnList;
    const auto found = std::ranges::find(heroes, id, &Hero::Id);
    return found == heroes.end() ? nullptr : &*found;
}

Hero& ChangeHero(Account& account, int32_t id) {
    auto& heroes = account.Change<StuffCollection>().Hero.Make().OwnList;
    const auto found = std::ranges::find(heroes, id, &Hero::Id);
    if (found == heroes.end()) throw base::KeyNotFoundException("the player has no such hero");
    return *found;
}

NEW_PLAYER(Inventory) {
    const auto global = config::Global::Define();
    const auto hero = Tables().GetHeroByID(global->InitialHeroID);
    account.Change<EnergyRefreshInfo>().LatestEnergyRestoreTime = Clock::Seconds();
    Give(account, GoodsType::Token, EnergyId, global->EnergyMax);
    Give(account, GoodsType::Token, static_cast<int32_t>(Token::Gold), 1000);
    Give(account, GoodsType::Token, static_cast<int32_t>(Token::Gem), 100);
    Give(account, GoodsType::Hero, global->InitialHeroID, 1);
    const int64_t weapon = Give(account, GoodsType::Weapon, hero ? hero->InitialWearWeaponID : 1, 1).at(0).Weapon->Uid;
    ChangeHero(account, global->InitialHeroID).Weapon = weapon;
    if (hero)
        for (const auto& [type, stone] : {std::pair(config::SkillStoneType::Smash, hero->InitialType0SkillStoneBaseID),
                                          {config::SkillStoneType::Special, hero->InitialType1SkillStoneBaseID}})
            if (stone != 0)
                ChangeHero(account, hero->ID).Stone[static_cast<int32_t>(type)] =
                    Give(account, GoodsType::SkillStone, stone, 1).at(0).SkillStone->Uid;
    HeroData& heroes = account.Change<StuffCollection>().Hero.Make();
    heroes.Current = heroes.FirstHero = global->InitialHeroID;

    // The relics that no level has to show first.
    const auto isShown = [](int32_t card) {
        return std::ranges::any_of(Tables().Level, [&](const config::LevelDefine& level) {
            for (int32_t i = 0; i < level.GetGoodsID.Count(); i++)
                if (level.GetGoodsID[i] == card && level.GetGoodsType.Get(i) == GoodsType::CardRelic) return true;
            return false;
        });
    };
    for (const config::CardRelicDefine& card : Tables().CardRelic)
        if (!isShown(card.ID)) Give(account, GoodsType::CardRelic, card.ID, 1);
}

ANSWER(InitGameInventoryData) {
    reply.Energy = EnergyOf(account);
    reply.Stuff = account.Get<StuffCollection>();
    // The client reads all ten without looking whether they are there.
    StuffCollection& stuff = *reply.Stuff;
    stuff.Token.Make(), stuff.Fodder.Make(), stuff.Relic.Make(), stuff.Equip.Make(), stuff.Weapon.Make();
    stuff.SkillStone.Make(), stuff.Hero.Make(), stuff.Character.Make(), stuff.Retinue.Make(), stuff.Monster.Make();
    reply.AdvancedEnergy.Make();
    return Code::Success;
}

ANSWER(PurchaseEnergy) {
    const auto global = config::Global::Define();
    const auto before = static_cast<int32_t>(account.Count(EnergyCounter(request.IsAd))) - 1;
    if (before >= (request.IsAd ? global->EnergyAdvertisingTimeDaily : global->EnergyBuyMaxTimeDaily))
        return Code::TooManyRequest;
    const auto entry = [&](const config::List<int32_t>& list) {
        return list.empty() ? 0 : list[std::min(before, list.Count() - 1)];
    };
    if (request.IsAd) {
        Give(account, GoodsType::Token, EnergyId, entry(global->EnergyAdvertisingRecoveryNumber));
        account.Change<EnergyRefreshInfo>().LastDailyAdPurchaseTime = Clock::Seconds();
    } else {
        const int32_t price = entry(global->EnergyBuyTokenNum);
        if (!Take(account, GoodsType::Token, global->EnergyBuyTokenId, price)) return Code::DrawCostNotEnough;
        Give(account, GoodsType::Token, EnergyId, global->EnergyBuyRecoveryNum);
    }
    const EnergyRefreshInfo energy = EnergyOf(account);
    reply.CurEnergyNum = energy.CurEnergyNum;
    reply.DailyPurchaseRemainCount = energy.DailyPurchaseRemainCount;
    reply.DailyAdPurchaseRemainCount = global->EnergyAdvertisingTimeDaily - energy.DailyAdPurchasedCount;
    reply.LastDailyAdPurchaseTime = energy.LastDailyAdPurchaseTime;
    return Code::Success;
}

ANSWER(RefreshGameData) {
    reply.LatestZeroRefreshTime = Clock::Seconds();
    reply.EnergyInfo = EnergyOf(account);
    return Code::Success;
}

} // namespace sandbox
