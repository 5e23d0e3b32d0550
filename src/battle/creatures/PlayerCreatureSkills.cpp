// The skills of a hero, and the effects of its weapon and skill stones.
#include "battle/combat/AffixeTable.h"
#include "battle/combat/CalculationUtility.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/combat/HeroExternelSystemCalc.h"
#include "battle/config/CharacterConfig.h"
#include "battle/config/ConfigData.h"
#include "battle/config/ConfigManager.h"
#include "battle/creatures/Anger.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/EquipmentBar.h"
#include "battle/creatures/HeroSkill.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/creatures/TriggerSourceType.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/skills/SkillDataWrapper.h"
#include "config/enums/DisplayType.h"
#include "config/enums/ElementType.h"
#include "config/enums/ObstacleType.h"
#include "config/enums/RangeType.h"
#include "config/enums/SkillSlot.h"
#include "config/enums/WeaponType.h"
#include "config/records/MorphDefine.h"
#include "config/records/SkillCollectionDefine.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/WeaponDefine.h"
#include "engine/shell/Settings.h"

#include <algorithm>

namespace battle {

namespace {

// Returns the morphed form of a weapon or stone, or null.
Maybe<const MorphDefine> MorphOf(int32_t morphID, int32_t morphLv) {
    // A morph needs both an ID and a level of at least 1: morph ID 7 at level 0 is still the plain
    // form.
    return morphID != 0 && morphLv >= 1 ? ConfigData().GetMorphByID(morphID) : nullptr;
}

// The main weapon of a hero.
struct MainWeapon {
    Maybe<const WeaponDefine> define;
    Maybe<const MorphDefine> morph;

    // Any missing link, from the player to the hero to the weapon's data, leaves both members
    // null. A morph is looked up only for a known weapon, so morph is never set without define.
    explicit MainWeapon(const RGPlayer* player) {
        const HeroProto* hero = player ? player->CurrentHero.Get() : nullptr;
        const Maybe<const WeaponProto> proto = hero ? hero->GetWeaponProto(hero->EquipedMainWeaponID) : nullptr;
        if (!proto) return;
        define = ConfigData().GetWeaponByID(proto->WeaponID);
        if (define) morph = MorphOf(define->MorphID, proto->MorphLv);
    }
};

} // namespace

// The ID is held here and in playerSkill, so changes must go through this setter to keep both the
// same.
void PlayerCreature::SetSmashID(int32_t id) {
    smashID_ = id;
    playerSkill->SetSmashSkill(id);
}
// The anger part and the listeners of the event have to learn of a new ultimate skill, which is
// why ChangeSkills doesn't assign specialID_ itself.
void PlayerCreature::SetSpecialID(int32_t id) {
    specialID_ = id;
    anger->OnUltimateSkillChanged(id);
    GameRisingEvent::RiseUltimateSkillChanged(id);
}
void PlayerCreature::SetShieldSkillID(int32_t id) {
    shieldSkillID_ = id;
    playerSkill->SetShieldSkill(id);
}

// Derives all skills from the client's slots. A hero that isn't in the tables keeps its present
// skills.
void PlayerCreature::ResetPlayerSkills() {
    if (!ConfigData().GetHeroByID(client->HeroID)) return;
    static const SkillCollectionDefine none{};
    // An empty slot, or a skill without config, yields the shared default record, so the calls
    // below need no null checks. It is static because references to it are returned.
    const auto skillsOf = [&](SkillSlot slot) -> const SkillCollectionDefine& {
        const Ref<SkillProto> skill = client->GetSkill(slot);
        return skill && skill->Cfg ? *skill->Cfg : none;
    };
    const SkillCollectionDefine& attack = skillsOf(SkillSlot::Attack);
    const std::vector<int32_t> attacks(attack.Attack.begin(), attack.Attack.end());
    // The address tells whether the Attack slot was really filled. If not, attackCfg is null and
    // ChangeSkills leaves the normal attacks as they are.
    attackCfg = &attack == &none ? nullptr : &attack;
    ChangeSkills(attackCfg ? &attacks : nullptr, attack.CycleAttack, skillsOf(SkillSlot::Smash).Smash,
                 skillsOf(SkillSlot::Special).Special, skillsOf(SkillSlot::Dodge).Dodge,
                 skillsOf(SkillSlot::Shield).Shield);
}

// Null for attacks or -1 for an ID means no change, while 0 is stored like any other ID. A call
// with nullptr, -1, 500, -1, -1, -1 replaces the smash skill alone. The animation events are bound
// again in each case.
void PlayerCreature::ChangeSkills(const std::vector<int32_t>* attacks, int32_t cycleAttack, int32_t smash,
                                  int32_t ultimate, int32_t dodge, int32_t shield) {
    constexpr int32_t keep = -1;
    if (attacks) normalAttacks = *attacks;
    if (cycleAttack != keep) CycleSkillID = cycleAttack;
    if (smash != keep) SetSmashID(smash);
    if (ultimate != keep) SetSpecialID(ultimate);
    if (dodge != keep) RollSkillID = dodge;
    if (shield != keep) SetShieldSkillID(shield);
    RebindAnimEvent(true);
    if (!attacks) return;
    // Auto attack and combo were built on the old list of attacks, so they start over when the
    // list is replaced. Changing other skills doesn't interrupt them.
    skillDevice->EndAutoAttack();
    skillDevice->ResetCombo();
    if (Settings::Instance().ControlMode() == ControllMode::Casual) ResetBehaviorTree();
}

// The first normal attack goes before the cycle attack: attacks 101 and 102 with cycle 201 give
// 101, and an empty list gives 201. Returns 0 when the hero has no attack config.
int32_t PlayerCreature::GetDefaultAttackSkillID() const {
    if (!attackCfg) return 0;
    return attackCfg->Attack.empty() ? attackCfg->CycleAttack : attackCfg->Attack[0];
}

bool PlayerCreature::ContainsSkill(int32_t skillID) const {
    if (skillID == RollSkillID || skillID == CycleSkillID || skillID == smashID_ || skillID == specialID_ ||
        skillID == shieldSkillID_)
        return true;
    // A preview also accepts the skills listed in the character's config, which the slots need not
    // contain.
    if (InPreviewMode() && std::ranges::find(internalCfg->skills, skillID) != internalCfg->skills.end()) return true;
    return BattleCreature::ContainsSkill(skillID);
}

void PlayerCreature::FillUpSkillList(std::vector<int32_t>& skills) const {
    BattleCreature::FillUpSkillList(skills);
    // Empty slots hold 0 and are left out. The IDs are appended without a check for duplicates, so
    // one that comes from two sources is listed twice.
    for (const int32_t skillID : {smashID_, specialID_, RollSkillID, CycleSkillID, shieldSkillID_})
        if (skillID != 0) skills.push_back(skillID);
    if (InPreviewMode()) skills.insert(skills.end(), internalCfg->skills.begin(), internalCfg->skills.end());
}

bool PlayerCreature::IsPartOfAttacks(const SkillData& skill) const {
    if (skill.type != SkillType::Normal) return false;
    // The config IDs are mapped by GetRealSkillID before the comparison, because skill.id is the
    // ID after a possible replacement. Comparing attackID directly would miss replaced attacks.
    const auto isIt = [&](int32_t attackID) { return GetRealSkillID(SkillGroupType::Skill, attackID) == skill.id; };
    return isIt(CycleSkillID) || std::ranges::any_of(normalAttacks, isIt);
}

// Judged by the default attack after replacement. A hero without an attack skill doesn't accept
// movement.
bool PlayerCreature::DoesWeaponAcceptMove() {
    const int32_t skillID = GetRealSkillID(SkillGroupType::Skill, GetDefaultAttackSkillID());
    const Maybe<const SkillData> skill = ConfigManager::Instance().GetSkillConfig(skillID);
    return skill && SkillDataWrapper(nullptr, this, skill).MoveInput();
}

// Null while the creature has no equipment bar.
Maybe<HeroSkill> PlayerCreature::GetAttachedSkill(SkillSlot slot) const {
    return equipmentBar ? equipmentBar->GetAttachedSkill(slot) : nullptr;
}

// Weapons and stones.

ElementType PlayerCreature::MainWeaponElementType() const {
    // A morph overrides the weapon's own element, as it does for the display and obstacle types
    // below. Without a weapon the result is None.
    const MainWeapon weapon(client);
    if (weapon.morph) return weapon.morph->ElementType;
    return weapon.define ? weapon.define->WeaponElementType : ElementType::None;
}
DisplayType PlayerCreature::MainWeaponDisplayType() const {
    const MainWeapon weapon(client);
    if (weapon.morph) return weapon.morph->WeaponDisplayType;
    return weapon.define ? weapon.define->WeaponDisplayType : DisplayType::None;
}

// The type comes from the weapon itself, since a morph isn't consulted here. When this returns
// false, type holds the zero value and means nothing.
bool PlayerCreature::GetMainWeaponType(WeaponType& type) const {
    const MainWeapon weapon(client);
    type = weapon.define ? weapon.define->WeaponType : WeaponType{};
    return weapon.define.Get() != nullptr;
}

// An empty result means that there is no weapon, which is different from any obstacle type that a
// weapon can have.
std::optional<ObstacleType> PlayerCreature::GetMainWeaponObstacleType() const {
    const MainWeapon weapon(client);
    if (weapon.morph) return weapon.morph->ObstacleType;
    return weapon.define ? std::optional(weapon.define->ObstacleType) : std::nullopt;
}

bool PlayerCreature::GetStoneRangeType(SkillSlot slot, RangeType& range) const {
    // Set before the checks, so the caller has a defined value even when the result is false.
    // Slots other than Smash and Special always return false.
    range = RangeType::ShortRange;
    const HeroProto* hero = client ? client->CurrentHero.Get() : nullptr;
    if (!hero || (slot != SkillSlot::Smash && slot != SkillSlot::Special)) return false;
    const Maybe<const StoneProto> stone = slot == SkillSlot::Smash
                                              ? hero->GetSmashStoneProto(hero->EquipedSmashStoneID)
                                              : hero->GetSpecialStoneProto(hero->EquipedSpecialStoneID);
    const Maybe<const SkillStoneDefine> define = stone ? ConfigData().GetSkillStoneByID(stone->StoneID) : nullptr;
    if (!define) return false;
    const Maybe<const MorphDefine> morph = MorphOf(define->MorphID, stone->MorphLv);
    range = morph ? morph->RangeType : define->RangeType;
    return true;
}

// Returns the name of the model for a slot, or an empty string outside of Game mode or when
// nothing is equipped. The Attack slot uses the main weapon; other slots ask the skill attached to
// the equipment bar.
std::string PlayerCreature::GetWeaponName(SkillSlot slot) const {
    if (GameEnvironment::Mode() != GameMode::Game) return {};
    if (slot != SkillSlot::Attack) {
        const Maybe<HeroSkill> skill = GetAttachedSkill(slot);
        return skill ? std::string(skill->EquipModelName()) : std::string();
    }
    const MainWeapon weapon(client);
    if (weapon.morph) return std::string(weapon.morph->WeaponModel);
    Maybe<const WeaponDefine> define = weapon.define;
    if (!define && client && client->CurrentHero) // the hero has no data for the equipped weapon
        define = ConfigData().GetWeaponByID(client->CurrentHero->EquipedMainWeaponID);
    return define ? std::string(define->WeaponModel) : std::string();
}

// Links a slot to the source under which its affixes are attached. UpdateWeaponOrStoneEffects uses
// it for both detaching and attaching, so the two always match.
TriggerSourceType PlayerCreature::GetSourceType(SkillSlot slot) {
    switch (slot) {
    case SkillSlot::Attack: return TriggerSourceType::Weapon;
    case SkillSlot::Smash: return TriggerSourceType::SmashStone;
    case SkillSlot::Special: return TriggerSourceType::SpecialStone;
    default: return TriggerSourceType::None;
    }
}

// Needs a client with a current hero. Only the list of affixes is requested; the null argument
// leaves out the other additions. An empty slot, or one without weapon or stones, gives an empty
// list.
std::vector<int32_t> PlayerCreature::GetWeaponOrStoneAffixes(SkillSlot slot) const {
    std::vector<int32_t> affixes;
    const HeroProto& hero = *client->CurrentHero;
    const auto addStone = [&](const Maybe<const StoneProto>& stone, int32_t level) {
        if (stone) HeroExternelSystemCalc::GetStoneAdditions(level, *stone, nullptr, &affixes);
    };
    if (slot == SkillSlot::Smash) {
        addStone(hero.GetSmashStoneProto(hero.EquipedSmashStoneID), client->GetCurrentHeroSmashStoneStrengthenLv());
    } else if (slot == SkillSlot::Special) {
        addStone(hero.GetSpecialStoneProto(hero.EquipedSpecialStoneID),
                 client->GetCurrentHeroSpecialStoneStrengthenLv());
    } else if (slot == SkillSlot::Attack) {
        const Maybe<const WeaponProto> weapon = hero.GetWeaponProto(hero.EquipedMainWeaponID);
        if (weapon)
            HeroExternelSystemCalc::GetWeaponAdditions(client->GetCurrentHeroWeaponStrengthenLv(), *weapon, nullptr,
                                                       &affixes);
    }
    return affixes;
}

void PlayerCreature::UpdateWeaponOrStoneEffects(SkillSlot slot) {
    const TriggerSourceType source = GetSourceType(slot);
    // Detaches what was attached last time, not what the present equipment would give, because the
    // equipment has already changed by now. The exchange empties the stored list, so nothing is
    // detached twice, even if the method returns early below.
    for (const int32_t affixe : std::exchange(extraAffixes_[slot], {})) affixeTable->DetachAffixe(source, 0, affixe);
    if (!client) return;
    const std::vector<int32_t> affixes = GetWeaponOrStoneAffixes(slot);
    // Remembered for the next change, which has to detach exactly these.
    extraAffixes_[slot] = affixes;
    for (const int32_t affixe : affixes) affixeTable->AttachAffixe(source, 0, affixe, true);

    // Life and rage are read before SetProperty, since the rebuilt property would otherwise
    // replace the values that are to be carried over.
    const FP lifeRate = LifeRate();
    const FP rage = BaseProperty()->CurAnger();
    std::vector<PropertyEffect> additions;
    std::vector<int32_t> external; // ignored, because they are already attached
    const Ref<GeneralProperty> rebuilt = CalculationUtility::GenInitProperty(*client, additions, external);
    if (!rebuilt) return; // a hero that isn't in the tables keeps its properties
    SetProperty(rebuilt);
    SetExtraPropertyEffects(std::move(additions));
    TriggerPropertyChanged(true);
    // Keeps the share of HP: at a life rate of 0.5, a new maximum of 1200 gives 600 HP. This has
    // to follow TriggerPropertyChanged, so that the maximum already includes the additions.
    SetCurHP(BaseProperty()->RealMaxHP() * lifeRate, false);
    anger->AddAnger(rage, false);
}

} // namespace battle
