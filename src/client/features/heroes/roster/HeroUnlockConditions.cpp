// What unlock conditions ask about heroes and what they wear.
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/progress/unlocks/UnlockConditions.h"
#include "config/enums/SkillStoneType.h"
#include "config/records/UnlockCondition.h"

#include <algorithm>
#include <optional>

namespace client {

namespace {

using Stone = config::SkillStoneType;

// What the conditions ask of the fight hero's weapon or skill stone.
struct FightGear {
    int32_t ascendID;
    config::Quality originQuality;
};

// Turns an empty item into nullopt, so the checks below treat no hero, no weapon and no stone
// alike.
template <class Item>
std::optional<FightGear> GearOf(const Item& item) {
    return item ? std::optional(FightGear{item->AscendID, item->OriginQuality()}) : std::nullopt;
}

std::optional<FightGear> FightWeapon() {
    const Maybe<HeroData> hero = HeroController::Instance().GetFightHeroData();
    return hero ? GearOf(hero->CurEquippedWeapon()) : std::nullopt;
}

template <config::SkillStoneType Type>
std::optional<FightGear> FightStone() {
    const Maybe<HeroData> hero = HeroController::Instance().GetFightHeroData();
    return hero ? GearOf(hero->GetEquippedSkillStoneByType(Type)) : std::nullopt;
}

// The getter is a template argument, so one check serves the weapon and the stone types.
template <auto GetGear>
bool UsesAscendedGear(const config::UnlockCondition& c) {
    const std::optional<FightGear> gear = GetGear();
    // TrueORNo is compared last, so a condition with TrueORNo false also holds when there is no
    // gear. With AscendID 3, gear at 4 matches if MoreAscendID is set, and otherwise only 3
    // matches.
    return (gear && (c.MoreAscendID ? gear->ascendID >= c.AscendID : gear->ascendID == c.AscendID)) == c.TrueORNo;
}

template <auto GetGear>
bool UsesSGradeGear(const config::UnlockCondition& c) {
    const std::optional<FightGear> gear = GetGear();
    // Strictly above Rare, so gear that began as Rare does not count. Missing gear gives false,
    // which meets a condition with TrueORNo false.
    return (gear && gear->originQuality > config::Quality::Rare) == c.TrueORNo;
}

} // namespace

UNLOCK_CONDITION(ReachHeroLv) {
    // One hero at or above the level is enough. Activation is not checked here, unlike in OwnHero.
    return std::ranges::any_of(HeroController::Instance().HeroIDToDataDic(),
                               [&](const auto& entry) { return entry.second->Level >= c.HeroLv; });
}
UNLOCK_CONDITION(OwnHero) {
    const Maybe<HeroData> hero = HeroController::Instance().GetHeroData(c.HeroID);
    // An entry for the hero is not enough; it must be activated too.
    return hero && hero->IsActivated();
}
UNLOCK_CONDITION(FightHeroUseWeapon) {
    return UsesAscendedGear<FightWeapon>(c);
}
UNLOCK_CONDITION(FightHeroUseSmashSkillStone) {
    return UsesAscendedGear<FightStone<Stone::Smash>>(c);
}
// Science in the condition's name stands for the stone type Special.
UNLOCK_CONDITION(FightHeroUseScienceSkillStone) {
    return UsesAscendedGear<FightStone<Stone::Special>>(c);
}
UNLOCK_CONDITION(FightHeroUseAmuletSkillStone) {
    return UsesAscendedGear<FightStone<Stone::Amulet>>(c);
}
UNLOCK_CONDITION(FightHeroUseWeapon_S) {
    return UsesSGradeGear<FightWeapon>(c);
}
UNLOCK_CONDITION(FightHeroUseSmashSkillStone_S) {
    return UsesSGradeGear<FightStone<Stone::Smash>>(c);
}
UNLOCK_CONDITION(FightHeroUseScienceSkillStone_S) {
    return UsesSGradeGear<FightStone<Stone::Special>>(c);
}
UNLOCK_CONDITION(FightHeroUseAmuletSkillStone_S) {
    return UsesSGradeGear<FightStone<Stone::Amulet>>(c);
}

} // namespace client
