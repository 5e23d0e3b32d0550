// The base properties of each kind of creature, created from the tables at full life. Attributes that the tables don't
// define keep the common defaults.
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

// A trial hero's properties are those of the trial, independent of its level.
class TrailHeroProperty final : public GeneralProperty {
public:
    TrailHeroProperty(const RoleDefine* roleDef, const HeroTrialDefine* trialDef);
};

// Monsters, friends and other creatures that don't depend on a summoner. A floor makes its monsters stronger.
class NPCProperty final : public GeneralProperty {
public:
    NPCProperty(const RoleDefine* roleDef, const MonsterGrowDefine* growDef, const AttributeRecord& floorDef);
};

// A summoned creature, whose properties are fractions of its summoner's current ones.
class TokenProperty final : public GeneralProperty {
public:
    TokenProperty(const RoleDefine* roleDef, const GeneralProperty& summonerProp);
    void RebuildProperty(const RoleDefine* roleDef, const GeneralProperty& summonerProp);
};

// The fighting retinue. The player's other retinues increase its fractions.
class RetinueProperty final : public GeneralProperty {
public:
    RetinueProperty(const RetinueProto* retinueProto, const std::vector<Ref<RetinueProto>>& helpRetinues,
                    const RoleDefine* roleDef, const GeneralProperty& summonerProp);
    void RebuildProperty(const RetinueProto* retinueProto, const std::vector<Ref<RetinueProto>>& helpRetinues,
                         const RoleDefine* roleDef, const GeneralProperty& summonerProp);
};

} // namespace battle
