// Completes the data of a new run before anything uses it. It only depends on the run, the configuration and the
// battle's random numbers, so the result is the same on every machine and in playbacks.
#include "base/Logger.h"
#include "base/math/FPMath.h"
#include "battle/combat/HeroExternelSystemCalc.h"
#include "battle/config/ConfigData.h"
#include "battle/rundata/RGData.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/RandomExtensions.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroTrialDefine.h"
#include "config/records/InfiniteModeDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/SkillStoneBaseDefine.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/WeaponBaseDefine.h"

#include <algorithm>

namespace battle {

namespace {

// Trial heroes.

Maybe<const HeroTrialDefine> TrialOf(const LevelDefine* level, const RGPlayer& player) {
    // The level's trial hero takes precedence over the player's own choice. An id without a
    // definition is passed over, so the second one still gets its chance.
    for (const int32_t id : {level ? level->HeroTrialID : 0, player.ConstData.InitTrialHeroID}) {
        if (id == 0) continue;
        if (const Maybe<const HeroTrialDefine> trial = ConfigData().GetHeroTrialByID(id)) return trial;
    }
    return nullptr;
}

int32_t RoleOf(const HeroProto& hero) {
    const Maybe<const HeroDefine> define = ConfigData().GetHeroByID(hero.HeroID);
    return define ? define->RoleID : 0;
}

std::vector<StoneAffixe> TrialStoneAffixes(const SkillStoneBaseDefine& base) {
    const Maybe<const SkillStoneDefine> stone = ConfigData().GetSkillStoneByID(base.SkillStoneID);
    if (!stone) return {};
    // Use the stone's own affix of each kind, or else the first possible random one.
    const auto choose = [](int32_t own, const List<int32_t>& rolled) { return own != 0 ? own : rolled.Get(0); };
    // The list has one entry for each of the five kinds. If the stone's own id is 7, 7 is used; if
    // it is 0 and the random ones are 31 and 32, 31 is used. Nothing is drawn at random here.
    return {
        {StoneAffixeType::Addition, choose(base.AdditionalAffixesID, stone->RandAdditionalAffixes)},
        {StoneAffixeType::Core, choose(base.CoreAffixesID, stone->RandCoreAffixes)},
        {StoneAffixeType::Advanced, choose(base.AdvancedAffixesID, stone->RandAdvancedAffixes)},
        {StoneAffixeType::Legend, choose(base.LegendAffixesID, stone->RandLegendAffixes)},
        {StoneAffixeType::Ancient, choose(base.AncientAffixesID, stone->RandAncientAffixes)},
    };
}

// Returns whether a stone was added, which tells the caller that the list has a first element to
// equip. An id of 0 means no stone.
bool AddTrialStone(std::vector<StoneProto>& stones, int32_t stoneBaseID) {
    const Maybe<const SkillStoneBaseDefine> base =
        stoneBaseID == 0 ? nullptr : ConfigData().GetSkillStoneBaseByID(stoneBaseID);
    if (!base) return false;
    stones.push_back(
        {.StoneID = base->SkillStoneID, .AscendLv = base->AscendID, .AffixeList = TrialStoneAffixes(*base)});
    return true;
}

Ref<HeroProto> MakeTrialHero(const HeroTrialDefine& trial, const HeroDefine& define) {
    Ref<HeroProto> hero = Make<HeroProto>();
    hero->HeroID = trial.HeroID;
    hero->HeroTrialID = trial.ID;
    hero->BattleData = HeroBattleData::Nothing;
    if (const Maybe<const WeaponBaseDefine> weapon = ConfigData().GetWeaponBaseByID(define.InitialWearWeaponID)) {
        // The weapon has to be among the hero's own before it is equipped by its id.
        hero->Weapons.push_back({.WeaponID = weapon->WeaponID,
                                 .StrengthenLv = define.InitialWeaponLv,
                                 .AscendLv = weapon->AscendID,
                                 .Type = WeaponEquipType::Main});
        hero->EquipMainWeapon(weapon->WeaponID);
    }
    if (AddTrialStone(hero->SmashStones, define.InitialType0SkillStoneBaseID))
        hero->EquipSmashStoneByID(hero->SmashStones[0].StoneID);
    if (AddTrialStone(hero->SpecialStones, define.InitialType1SkillStoneBaseID))
        hero->EquipSpecialStoneByID(hero->SpecialStones[0].StoneID);
    hero->EquipedSkinID = define.CanUseSkin.Get(0);
    // Comes last, since the skills depend on the weapon and stones equipped above.
    hero->BuildSkillsWithEquipment();
    return hero;
}

// Inherited levels.

void GrowBasicAttribute(EquipmentProto& equipment, int32_t level) {
    // Only the first basic attribute grows; equipment without one is left alone.
    const auto basic = std::ranges::find(equipment.Attributes, true, &EquipAttribute::IsBasic);
    if (basic == equipment.Attributes.end()) return;
    if (const auto growth = HeroExternelSystemCalc::GetBasicAttributeGrowth(equipment, *basic, level))
        basic->FpRawValue += growth->raw;
}

void RaiseLevels(auto& records, const auto& equiped) {
    // With nothing equipped, the minimum is level 1. If the starting hero's weapon is at 40,
    // weapons at 10 and 55 end up at 40 and 55.
    const int32_t level = equiped ? equiped->StrengthenLv : 1;
    for (auto& record : records) record.StrengthenLv = std::max(level, record.StrengthenLv);
}

// Levels are only ever raised. Records are compared with what the starting hero has equipped, not
// with everything it owns.
void InheritLevels(HeroProto& hero, const HeroProto& first) {
    hero.Level = std::max(first.Level, hero.Level);
    RaiseLevels(hero.Weapons, first.GetWeaponProto(first.EquipedMainWeaponID));
    for (EquipmentProto& equipment : hero.Equips) {
        const auto same = std::ranges::find(first.Equips, equipment.Part, &EquipmentProto::Part);
        // Where the starting hero has nothing for this part, 0 makes the equipment keep its own
        // level.
        const int32_t level = std::max(same == first.Equips.end() ? 0 : same->StrengthenLv, equipment.StrengthenLv);
        // Must run before the new level is stored, because the growth is computed from equipment
        // that still has its old level.
        GrowBasicAttribute(equipment, level);
        equipment.StrengthenLv = level;
    }
    RaiseLevels(hero.SmashStones, first.GetSmashStoneProto(first.EquipedSmashStoneID));
    RaiseLevels(hero.SpecialStones, first.GetSpecialStoneProto(first.EquipedSpecialStoneID));
    RaiseLevels(hero.AmuletStones, first.GetAmuletProto(first.EquipedAmuletStoneID));
}

void AddChallenges(std::vector<ChallengeProto>& challenges, const List<int32_t>& ids, const List<int32_t>& levels) {
    // Ids and levels are paired by position, and the shorter list sets the end: three ids with two
    // levels give two challenges.
    for (int32_t i = 0; i < std::min(ids.Count(), levels.Count()); i++) challenges.push_back({ids[i], levels[i]});
}

} // namespace

// The order matters. Trial heroes come first, as they change both the hero list and InitHeroID.
// The split into team members needs that final list, and the inheritance of levels needs the final
// starting hero.
void RGData::BuildData() {
    if (GameEnvironment::Mode() != GameMode::Game) return;
    BuildTrialHeroData();
    BuildChallengeData();
    BuildAfkCombatFakeMultiPlayerData();
    BuildHeroData();
}

void RGData::BuildTrialHeroData() {
    for (const Ref<RGPlayer>& player : Players) {
        if (!player) continue;
        const Maybe<const HeroTrialDefine> trial = TrialOf(GetLevelConfig(), *player);
        if (!trial) continue;
        const Maybe<const HeroDefine> define = ConfigData().GetHeroByID(trial->HeroID);
        if (!define) {
            GAME_ERROR("HeroTrial表中ID{0}的HeroID{1}没有对应配置", trial->ID, trial->HeroID);
            return;
        }
        // The trial hero replaces the player's own one.
        const auto own = std::ranges::find_if(
            player->Heros, [&](const Ref<HeroProto>& hero) { return RoleOf(*hero) == define->RoleID; });
        // The match is by role, not by id, so a different hero of the same role is replaced too.
        // Without a match the trial hero simply joins the others.
        if (own != player->Heros.end()) player->Heros.erase(own);

        const Ref<HeroProto> hero = MakeTrialHero(*trial, *define);
        if (hero->EquipedSkinID != 0) player->OwnSkins.push_back(hero->EquipedSkinID);
        player->Heros.push_back(hero);
        // BuildHeroData later takes this hero as the source of inherited levels.
        player->ConstData.InitHeroID = hero->HeroID;
        player->HeroID = 0; // the player's own hero may have the same id
        // If the replaced hero was the current one, CurrentHero still holds it here, so SwitchHero
        // hands it to the trial hero as the previous hero.
        player->SwitchHero(hero->HeroID, false);
        player->GlobalTalent.clear();
    }
}

void RGData::BuildChallengeData() {
    if (InfiniteModeID() == 0) return;
    const Maybe<const InfiniteModeDefine> mode = ConfigData().GetInfiniteModeByID(InfiniteModeID());
    const LevelDefine* level = GetLevelConfig();
    if (!mode || !level) return;

    std::vector<ChallengeProto> pool;
    // A level's own list replaces the pool of the mode and isn't merged with it.
    if (level->LevelChallengeID.empty())
        AddChallenges(pool, mode->RandomLoopChallengeID, mode->RandomLoopChallengeMaxLv);
    else
        AddChallenges(pool, level->LevelChallengeID, level->LevelChallengeIDMaxLv);
    InitChallengesPool(std::move(pool));
    // The fixed challenges of the mode and then of the level start the list anew. Duplicates are
    // not filtered out, and each counts towards the total.
    Challenges.clear();
    AddChallenges(Challenges, mode->ContainChallengeID, mode->ContainChallengeLv);
    AddChallenges(Challenges, level->ContainChallengeID, level->ContainChallengeLevel);

    // Adding 0.5 rounds to the nearest number once ToInt drops the fraction: a PPmax of 20 gives
    // 3.83 and so 3, and 22 gives 4.17 and so 4.
    const int32_t wanted = (FP(level->PPmax) / 6 + 0.5).ToInt();
    InitAddedChallenges.clear();
    // The count is fixed before the loop, as the pool shrinks with each draw, and it can't exceed
    // the pool's size. With 5 challenges and 3 wanted, the draws are made from 5, 4 and 3, and 2
    // remain.
    for (int32_t i = std::min(wanted, static_cast<int32_t>(ChallengesPool.size())); i > 0; i--) {
        const int32_t drawn = RandomExtensions::Range({-1, RandomSourceType::InfiniteInitChallenge}, 0,
                                                      static_cast<int32_t>(ChallengesPool.size()));
        InitAddedChallenges.push_back(ChallengesPool[static_cast<size_t>(drawn)]);
        // Removing the challenge prevents a second draw of it and leaves in the pool just what can
        // still be added.
        ChallengesPool.erase(ChallengesPool.begin() + drawn);
    }
    Challenges.insert(Challenges.end(), InitAddedChallenges.begin(), InitAddedChallenges.end());
    // Has to follow the last change to Challenges.
    UpdateSumChallengeValue();
}

void RGData::BuildAfkCombatFakeMultiPlayerData() {
    // A single hero needs no team. The test for an empty list has to come before the first player
    // is read.
    if (GetPlayMode() != PlayMode::AfkCombat || Players.empty() || Players[0]->Heros.size() < 2) return;
    // Holds its own Ref, because the list is resized and grows below.
    const Ref<RGPlayer> first = Players[0];
    // Drops any other players, so each new one lands at the position that equals its PlayerIndex.
    Players.resize(1);
    // Hero 0 stays with the first player. The others also remain in its list, so both players
    // share those hero records.
    for (size_t i = 1; i < first->Heros.size(); i++) {
        const Ref<RGPlayer> player = Make<RGPlayer>();
        player->InitHeros({first->Heros[i]});
        player->PlayerIndex = static_cast<int32_t>(i);
        player->ControlByAI = true;
        player->IsTeamMember = true;
        // The copy includes PlayerID. LocateMyOwnPlayer still finds the first player, because it
        // stops at the first match.
        player->ConstData = first->ConstData;
        player->GlobalTalent = first->GlobalTalent;
        // Copies the list but not the relics, which the whole team shares.
        player->Relics = first->Relics;
        player->CommonExternalPropertyAdditions = first->CommonExternalPropertyAdditions;
        player->SwitchHero(first->Heros[i]->HeroID, false);
        Players.push_back(player);
    }
    IsAfkCombatFakeMultiPlayerMode = true;
}

void RGData::BuildHeroData() {
    // Here the heroes fight as a team, each with its own levels.
    if (GetPlayMode() == PlayMode::AfkCombat) return;
    for (const Ref<RGPlayer>& player : Players) {
        if (!player) continue;
        const auto first = std::ranges::find(player->Heros, player->ConstData.InitHeroID,
                                             [](const Ref<HeroProto>& hero) { return hero->HeroID; });
        // Without the starting hero in the list there is nothing to inherit from, and the heroes
        // keep their levels.
        if (first == player->Heros.end()) continue;
        // The starting hero itself is skipped and stays unchanged, so the order of the others
        // makes no difference.
        for (const Ref<HeroProto>& hero : player->Heros)
            if (hero->HeroID != (*first)->HeroID) InheritLevels(*hero, **first);
    }
}

} // namespace battle
