// The base properties of each kind of creature, made from the tables. All come at full life. What is missing in the
// tables leaves the values that all creatures start from.
#pragma once

#include "battle/combat/GeneralProperty.h"
#include "config/AttributeColumns.h"

#include <vector>

namespace config {
struct HeroGrowDefine;
struct HeroTrialDefine;
struct MonsterGrowDefine;
} // namespace config

namespace battle {

struct RetinueProto;

class PlayerProperty final : public GeneralProperty {
public:
    PlayerProperty(const HeroDefine* heroDef, const RoleDefine* roleDef, const HeroGrowDefine* growDef);
};

// A hero on trial has the numbers of the trial, whatever its level.
class TrailHeroProperty final : public GeneralProperty {
public:
    TrailHeroProperty(const RoleDefine* roleDef, const HeroTrialDefine* trialDef);
};

// Monsters, friends, and whoever else takes nothing from a summoner. A floor makes its monsters stronger.
class NPCProperty final : public GeneralProperty {
public:
    NPCProperty(const RoleDefine* roleDef, const MonsterGrowDefine* growDef, const AttributeRecord& floorDef);
};

// A summoned creature: shares of what its summoner has just now.
class TokenProperty final : public GeneralProperty {
public:
    TokenProperty(const RoleDefine* roleDef, const GeneralProperty& summonerProp);
    void RebuildProperty(const RoleDefine* roleDef, const GeneralProperty& summonerProp);
};

// The retinue that fights. The others of the player, which only help, add to its shares.
class RetinueProperty final : public GeneralProperty {
public:
    RetinueProperty(const RetinueProto* retinueProto, const std::vector<Ref<RetinueProto>>& helpRetinues,
                    const RoleDefine* roleDef, const GeneralProperty& summonerProp);
    void RebuildProperty(const RetinueProto* retinueProto, const std::vector<Ref<RetinueProto>>& helpRetinues,
                         const RoleDefine* roleDef, const GeneralProperty& summonerProp);
};

} // namespace battle
