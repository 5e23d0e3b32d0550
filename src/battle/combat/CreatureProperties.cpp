/*
 * Builds the starting attributes of heroes, trial heroes, monsters, tokens and retinues. Each kind
 * begins with the defaults and ends by filling its life from the final MaxHP, so changes to MaxHP
 * belong before that step. Heroes and monsters take their values from config records, whereas
 * tokens and retinues take shares of their summoner's attributes. For retinues, the bonuses of the
 * helpers and of the fighter are summed first and then enlarge those shares.
 */
#include "battle/combat/CreatureProperties.h"

#include "base/Logger.h"
#include "battle/combat/PropertyUtility.h"
#include "battle/config/ConfigData.h"
#include "battle/rundata/RetinueProto.h"
#include "config/enums/Attribute.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroGrowDefine.h"
#include "config/records/HeroTrialDefine.h"
#include "config/records/MonsterGrowDefine.h"
#include "config/records/RetinueAscendDefine.h"
#include "config/records/RetinueDefine.h"
#include "config/records/RoleDefine.h"
#include "engine/shell/GameEnvironment.h"

#include <array>

namespace battle {

namespace {

// The life of preview creatures, which must never die.
constexpr FP EndlessLife = FP::FromRaw(INT64_MAX - 1);

using Additions = std::array<FP, GeneralProperty::AttributeCount>; // by Attribute

// Copies MaxHP as it is at this moment; a later change of the attribute doesn't reach the real
// maximum or the current life.
void FillLife(GeneralProperty& property) {
    property.SetRealMaxHP(property.Get(Attribute::MaxHP));
    property.SetCurHP(property.Get(Attribute::MaxHP));
}

// Sets fractions of the summoner's attributes: the role's, plus the additions. Other attributes are copied.
void ShareOf(const GeneralProperty& summonerProp, const RoleDefine* roleDef, const Additions& additions,
             GeneralProperty& property) {
    const AttributeRecord role = roleDef;
    for (const EnumValue& one : ValuesOf<Attribute>()) {
        const auto attribute = static_cast<Attribute>(one.value);
        const FP summoners = summonerProp.Get(attribute);
        const std::optional<float> share = role.Get(attribute);
        // A role share of 0.5 plus an addition of 0.1 turns a summoner's 200 into 120. Without a
        // share in the role, the full 200 is copied and the addition has no effect.
        property.Set(attribute, share ? (*share + additions[static_cast<size_t>(one.value)]) * summoners : summoners);
    }
    // Has to stand between the loop, which would overwrite it, and FillLife, which passes it on to
    // the current life.
    if (engine::GameEnvironment::Mode() == GameMode::RolePreview) property.Set(Attribute::MaxHP, EndlessLife);
    FillLife(property);
    if (!roleDef) return;
    // These two are absolute values of the role, not shares, so they replace what the loop has
    // set.
    property.Set(Attribute::RunSpeed, roleDef->RunSpeed);
    property.Set(Attribute::BeatBackRate, roleDef->BeatBackRate);
}

// Adds a retinue's values with this prefix, including its ascension.
void ComputeAttr(const RetinueProto& retinue, AttributePrefix prefix, Additions& additions) {
    const Maybe<const RetinueDefine> define = ConfigData().GetRetinueByID(retinue.RetinueID);
    const Maybe<const RetinueAscendDefine> ascend = ConfigData().GetRetinueAscendByID(retinue.AscendLv);
    // If either record is missing, this retinue adds nothing, and the values gathered from others
    // remain.
    if (!define || !ascend) {
        GAME_ERROR("The retinue {0} with the ascension {1} isn't in the tables.", retinue.RetinueID, retinue.AscendLv);
        return;
    }
    for (const EnumValue& one : ValuesOf<Attribute>()) {
        const auto attribute = static_cast<Attribute>(one.value);
        const std::optional<float> own = AttributeOf(*define, attribute, prefix);
        const std::optional<float> factor = AttributeOf(*ascend, attribute, AttributePrefix::Mul);
        // An attribute counts only if both records have it: 0.2 with an ascension factor of 1.5
        // adds 0.3. The enum value is the index, so attributes must stay within 0 and
        // AttributeCount - 1.
        if (own && factor) additions[static_cast<size_t>(one.value)] += FP(*own) * FP(*factor);
    }
}

} // namespace

PlayerProperty::PlayerProperty(const HeroDefine* heroDef, const RoleDefine* roleDef, const HeroGrowDefine* growDef) {
    PropertyUtility::InitDefaultProperty(*this);
    PropertyUtility::CopyPropertyFromDef(roleDef, growDef, nullptr, *this);
    const AttributeRecord hero = heroDef, role = roleDef, growth = growDef;
    for (const EnumValue& one : ValuesOf<Attribute>()) {
        const auto attribute = static_cast<Attribute>(one.value);
        const std::optional<float> own = hero.Get(attribute);
        const std::optional<float> grow = growth.Get(attribute);
        // Hero growth is limited to attributes that the role record lacks. It is added to the
        // value set so far: 10 with an own value of 5 and a growth of 1.2 becomes 16.
        if (own && grow && !role.Get(attribute)) Set(attribute, Get(attribute) + FP(*own) * FP(*grow));
    }
    FillLife(*this);
}

TrailHeroProperty::TrailHeroProperty(const RoleDefine* roleDef, const HeroTrialDefine* trialDef) {
    PropertyUtility::InitDefaultProperty(*this);
    PropertyUtility::ReplaceProperty(roleDef, trialDef, *this);
    FillLife(*this);
}

NPCProperty::NPCProperty(const RoleDefine* roleDef, const MonsterGrowDefine* growDef, const AttributeRecord& floorDef) {
    PropertyUtility::InitDefaultProperty(*this);
    PropertyUtility::CopyPropertyFromDef(roleDef, growDef, floorDef, *this);
    FillLife(*this);
}

TokenProperty::TokenProperty(const RoleDefine* roleDef, const GeneralProperty& summonerProp) {
    RebuildProperty(roleDef, summonerProp);
}

// Starts again from the defaults, so earlier changes to the attributes are lost, and the life is
// full again afterwards.
void TokenProperty::RebuildProperty(const RoleDefine* roleDef, const GeneralProperty& summonerProp) {
    PropertyUtility::InitDefaultProperty(*this);
    ShareOf(summonerProp, roleDef, {}, *this);
}

RetinueProperty::RetinueProperty(const RetinueProto* retinueProto, const std::vector<Ref<RetinueProto>>& helpRetinues,
                                 const RoleDefine* roleDef, const GeneralProperty& summonerProp) {
    RebuildProperty(retinueProto, helpRetinues, roleDef, summonerProp);
}

void RetinueProperty::RebuildProperty(const RetinueProto* retinueProto,
                                      const std::vector<Ref<RetinueProto>>& helpRetinues, const RoleDefine* roleDef,
                                      const GeneralProperty& summonerProp) {
    PropertyUtility::InitDefaultProperty(*this);
    Additions additions{};
    // Retinues marked as fighting are left out, so they don't also give their Help values. A help
    // of 0.05 and a fight value of 0.1 raise a role share of 0.5 to 0.65.
    for (const Ref<RetinueProto>& help : helpRetinues)
        if (!help->IsFight) ComputeAttr(*help, AttributePrefix::Help, additions);
    // Null is allowed and leaves just the helpers' additions.
    if (retinueProto) ComputeAttr(*retinueProto, AttributePrefix::Fight, additions);
    ShareOf(summonerProp, roleDef, additions, *this);
}

} // namespace battle
