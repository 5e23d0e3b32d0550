/*
 * Converts between the enumerations and layer masks that different parts of the battle use, and
 * answers a few questions about the current run and its creatures. The conversions depend only on
 * their arguments. The mode, weapon range and trophy functions read global managers, which must
 * therefore be set up before they are called.
 */
#include "battle/util/GameUtils.h"

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "battle/skills/SkillSubSystem.h"
#include "config/Global.h"
#include "config/enums/Gameplay.h"
#include "config/enums/ObstacleType.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/SkillCollectionDefine.h"

namespace battle {

namespace {

// Each layer number becomes one bit, so that masks can be joined with |.
constexpr int32_t PitMask = 1 << LayerDef::Pit;
constexpr int32_t ParapetMask = 1 << LayerDef::Parapet;
constexpr int32_t WallMask = 1 << LayerDef::Wall;

} // namespace

// The combined obstacle counts as a wall, the strictest of its three parts.
BlockType GameUtils::GetBlockType(MapObstacleType obstacle) {
    switch (obstacle) {
    case MapObstacleType::Pit: return BlockType::Pit;
    case MapObstacleType::Parapet: return BlockType::Parapet;
    case MapObstacleType::Wall:
    case MapObstacleType::Pit_Parapet_Wall: return BlockType::Wall;
    default: return BlockType::Nothing;
    }
}

// A single number can't express the combined obstacle, which ends at the default here.
// GetLayerMask handles it before it calls this method.
int32_t GameUtils::GetLayer(MapObstacleType obstacle) {
    switch (obstacle) {
    case MapObstacleType::Pit: return LayerDef::Pit;
    case MapObstacleType::Parapet: return LayerDef::Parapet;
    case MapObstacleType::Wall: return LayerDef::Wall;
    default: return LayerDef::Default;
    }
}

int32_t GameUtils::GetLayerMask(MapObstacleType obstacle) {
    if (obstacle == MapObstacleType::Pit_Parapet_Wall) return PitMask | ParapetMask | WallMask;
    return 1 << GetLayer(obstacle);
}

// Crossing types are cumulative: whoever crosses parapets also crosses pits. The fallback -1 has
// every bit set.
int32_t GameUtils::GetLayerMask(CrossType crossType) {
    switch (crossType) {
    case CrossType::Pit: return PitMask;
    case CrossType::Parapet: return PitMask | ParapetMask;
    case CrossType::Wall: return PitMask | ParapetMask | WallMask;
    default: return -1;
    }
}

// For pits, parapets and walls this is the rest of the three obstacle layers: Parapet crosses the
// pit and parapet layers, which leaves the wall layer. Ground is blocked by all three.
int32_t GameUtils::GetIgnoredLayerMask(CrossType crossType) {
    switch (crossType) {
    case CrossType::Ground: return PitMask | ParapetMask | WallMask;
    case CrossType::Pit: return ParapetMask | WallMask;
    case CrossType::Parapet: return WallMask;
    case CrossType::Wall: return 0;
    default: return -1;
    }
}

int32_t GameUtils::GetLayerMask(const BattleCreature* creature, CrossType crossType, bool weaponObstacleFirst) {
    // The cast gives null for a creature that is no player, and then the crossing type passed in
    // stays in force.
    const auto* player = weaponObstacleFirst ? dynamic_cast<const PlayerCreature*>(creature) : nullptr;
    const std::optional<ObstacleType> ofWeapon = player ? player->GetMainWeaponObstacleType() : std::nullopt;
    // The cast needs both enumerations to use the same numbers below Border. A weapon value from
    // Border upwards is ignored.
    if (ofWeapon && static_cast<int32_t>(*ofWeapon) < static_cast<int32_t>(CrossType::Border))
        crossType = static_cast<CrossType>(*ofWeapon);
    // The shift binds tighter than |, so this adds the creature layer. A mask of -1 already
    // contains it.
    return GetIgnoredLayerMask(crossType) | 1 << LayerDef::BattleActor;
}

SkillSlot GameUtils::GetSkillSlot(SpawnReason reason) {
    switch (reason) {
    case SpawnReason::Normal: return SkillSlot::Attack;
    case SpawnReason::Smash: return SkillSlot::Smash;
    case SpawnReason::Special: return SkillSlot::Special;
    default: return SkillSlot::None;
    }
}

SourceType GameUtils::GetSourceType(SkillType type) {
    // Relies on the skill types from Effect to Amulet having the same order as the source types,
    // each one number lower. A type inserted in only one of the two enumerations would shift the
    // results.
    const bool isSkill = type >= SkillType::Effect && type <= SkillType::Amulet;
    return isSkill ? static_cast<SourceType>(static_cast<int32_t>(type) + 1) : SourceType::None;
}

SkillTargetPosType GameUtils::LocateTargetToPosType(LocateTarget locateTarget) {
    switch (locateTarget) {
    case LocateTarget::Random: return SkillTargetPosType::Random;
    case LocateTarget::Farest: return SkillTargetPosType::Farest;
    default: return SkillTargetPosType::Nearest;
    }
}

SkillTargetPosType GameUtils::ToTargetPosType(FollowUpTrace followUpTrace) {
    switch (followUpTrace) {
    case FollowUpTrace::Random: return SkillTargetPosType::Random;
    case FollowUpTrace::Farest: return SkillTargetPosType::Farest;
    default: return SkillTargetPosType::Nearest;
    }
}

int32_t GameUtils::GetDamageAttributes(bool crit, bool dot, bool backstab, bool isProtectingTriggerred,
                                       bool fullLifeKilled, bool hasElectricDamage) {
    // The shifts must match the values of DamageAttribute. A critical backstab, for example, gives
    // 1 | 4 = 5.
    return crit | dot << 1 | backstab << 2 | isProtectingTriggerred << 3 | fullLifeKilled << 4 | hasElectricDamage << 5;
}

bool GameUtils::IsBeatMode() {
    // There may be no level config, which counts as not being in this mode.
    const LevelDefine* level = RGDataManager::Instance().RGData->GetLevelConfig();
    return level && level->GameplayType.Contains(Gameplay::Beat);
}

// The range comes from the owner's first normal attack, or from CycleAttack if that list is empty.
// The owner must not be null, and a distance of exactly 6 already counts as ranged.
bool GameUtils::IsRemoteWeapon(const BattleCreature* owner, const SkillProto* weaponProto) {
    if (!weaponProto) return false;
    const int32_t cycleAttack = owner->attackCfg ? owner->attackCfg->CycleAttack : 0;
    const int32_t attackID = owner->normalAttacks.empty() ? cycleAttack : owner->normalAttacks[0];
    return GameSystemManager::Get<SkillSubSystem>()->GetSkillDistance(owner, attackID) >= 6;
}

void GameUtils::PlayTrophyShows(TrophySwitchType type, int32_t playerIndex) {
    Shows::GameShows()->ComplexShows()->ShowTrophyUI(type);
    // The trophy UI appears for every type, but the display at the hero only for these three, and
    // only if the player has a creature.
    const bool isHeroShown =
        type == TrophySwitchType::救场 || type == TrophySwitchType::被迫回场 || type == TrophySwitchType::压轴补救;
    const Maybe<PlayerCreature> hero = GameSystemManager::Get<CreatureSubSystem>()->GetPlayerCreature(playerIndex);
    if (isHeroShown && hero)
        GameSystemManager::SendMessage(GameEventDef::CreateDisplay, hero, Global::Define()->TrophyDisplayID, 10);
}

} // namespace battle
