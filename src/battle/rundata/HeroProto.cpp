#include "battle/rundata/HeroProto.h"

#include "base/Text.h"
#include "base/math/FP.h"
#include "battle/config/ConfigData.h"
#include "config/records/HeroDefine.h"
#include "config/records/MorphDefine.h"
#include "config/records/SkillCollectionDefine.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/WeaponDefine.h"

namespace battle {

namespace {

Maybe<const StoneProto> FindStone(const std::vector<StoneProto>& stones, int64_t id) {
    const auto found = std::ranges::find(stones, id, &StoneProto::StoneID);
    return found == stones.end() ? nullptr : &*found;
}

int64_t EquipStone(std::vector<StoneProto>& stones, int32_t id) {
    if (!FindStone(stones, id)) stones.emplace_back().StoneID = id;
    return id;
}

} // namespace

Maybe<const WeaponProto> HeroProto::GetWeaponProto(int32_t weaponID) const {
    const auto found = std::ranges::find(Weapons, weaponID, &WeaponProto::WeaponID);
    return found == Weapons.end() ? nullptr : &*found;
}
Maybe<const StoneProto> HeroProto::GetSmashStoneProto(int64_t stoneID) const {
    return FindStone(SmashStones, stoneID);
}
Maybe<const StoneProto> HeroProto::GetSpecialStoneProto(int64_t stoneID) const {
    return FindStone(SpecialStones, stoneID);
}
Maybe<const StoneProto> HeroProto::GetAmuletProto(int64_t stoneID) const {
    return FindStone(AmuletStones, stoneID);
}

bool HeroProto::EquipMainWeapon(int32_t mainWeaponID) {
    if (!GetWeaponProto(mainWeaponID)) {
        const Maybe<const WeaponProto> current = GetWeaponProto(EquipedMainWeaponID);
        WeaponProto weapon = current ? *current : WeaponProto();
        weapon.WeaponID = mainWeaponID;
        Weapons.push_back(weapon);
    }
    EquipedMainWeaponID = mainWeaponID;
    return true;
}
bool HeroProto::EquipSmashStoneByID(int32_t id) {
    EquipedSmashStoneID = EquipStone(SmashStones, id);
    return true;
}
bool HeroProto::EquipSpecialStoneByID(int32_t id) {
    EquipedSpecialStoneID = EquipStone(SpecialStones, id);
    return true;
}
bool HeroProto::EquipAmuletStoneByID(int32_t id) {
    EquipedAmuletStoneID = EquipStone(AmuletStones, id);
    return true;
}

void HeroProto::DetachMainWeapon() {
    EquipedMainWeaponID = 0;
    Skills.erase(SkillSlot::Attack);
}
void HeroProto::DetachSmashStone() {
    EquipedSmashStoneID = 0;
    Skills.erase(SkillSlot::Smash);
}
void HeroProto::DetachSpecialStone() {
    EquipedSpecialStoneID = 0;
    Skills.erase(SkillSlot::Special);
}

void HeroProto::BuildSkillsWithEquipment() {
    const Maybe<const HeroDefine> hero = ConfigData().GetHeroByID(HeroID);
    if (!hero) return;
    BuildWeaponSkills(*hero);
    BuildStoneSkill(SkillSlot::Smash, EquipedSmashStoneID, SmashStones);
    BuildStoneSkill(SkillSlot::Special, EquipedSpecialStoneID, SpecialStones);
    Skills.erase(SkillSlot::Amulet);
    SetSkill(SkillSlot::Dodge, hero->DodgeID);
}

void HeroProto::BuildWeaponSkills(const HeroDefine& hero) {
    Skills.erase(SkillSlot::Attack);
    const Maybe<const WeaponDefine> weapon = ConfigData().GetWeaponByID(EquipedMainWeaponID);
    const Maybe<const WeaponProto> own = GetWeaponProto(EquipedMainWeaponID);
    if (!weapon || !own) return;
    if (weapon->MorphID != 0 && own->MorphLv > 0) {
        SetMorphSkill(SkillSlot::Attack, weapon->MorphID);
        return;
    }
    if (hero.WearWeaponType.empty()) return;
    // A hero has its own attack for its own weapon types, and a shield.
    const int32_t index = hero.WearWeaponType.IndexOf(weapon->WeaponType);
    const int32_t attack = hero.AttackID.Get(index, weapon->AttackID);
    SetSkill(SkillSlot::Attack, attack);
    if (index >= 0) SetSkill(SkillSlot::Shield, attack);
}

void HeroProto::BuildStoneSkill(SkillSlot slot, int64_t equipedID, const std::vector<StoneProto>& stones) {
    Skills.erase(slot);
    const Maybe<const StoneProto> stone = FindStone(stones, equipedID);
    if (equipedID == 0 || !stone) return;
    const Maybe<const SkillStoneDefine> define = ConfigData().GetSkillStoneByID(stone->StoneID);
    if (!define) return;
    if (stone->MorphLv > 0)
        SetMorphSkill(slot, define->MorphID);
    else
        SetSkill(slot, define->SkillCollectionID);
}

void HeroProto::SetMorphSkill(SkillSlot slot, int32_t morphID) {
    if (morphID == 0) return;
    if (const Maybe<const MorphDefine> morph = ConfigData().GetMorphByID(morphID))
        SetSkill(slot, morph->SkillCollectionID);
}

void HeroProto::SetSkill(SkillSlot slot, int32_t skillCollectionID) {
    const SkillCollectionDefine* cfg =
        skillCollectionID == 0 ? nullptr : ConfigData().GetSkillCollectionByID(skillCollectionID);
    if (!cfg || (slot == SkillSlot::Shield && cfg->Shield == 0)) {
        Skills.erase(slot);
        return;
    }
    Ref<SkillProto>& skill = Skills[slot];
    if (!skill) skill = Make<SkillProto>();
    skill->Slot = slot;
    skill->Cfg = cfg;
}

void HeroProto::SetSkill(Ref<SkillProto> skill) {
    if (skill->Cfg)
        Skills[skill->Slot] = skill;
    else
        Skills.erase(skill->Slot);
}

Ref<SkillProto> HeroProto::GetSkill(SkillSlot slot) const {
    const auto found = Skills.find(slot);
    return found == Skills.end() ? nullptr : found->second;
}

bool HeroProto::IsSkillAvailable(SkillSlot slot) const {
    const Ref<SkillProto> skill = GetSkill(slot);
    return skill && skill->Cfg;
}

void HeroProto::ExtendsSkillAffixes(const HeroProto* target) {
    if (!target || target == this) return;
    for (const auto& [slot, skill] : Skills)
        if (const Ref<SkillProto> other = target->GetSkill(slot)) skill->Affixs = other->Affixs;
}

std::string ToText(const HeroProto& hero) {
    std::string skills;
    for (const auto& [slot, skill] : hero.Skills) skills += Format("  {0}\n", *skill);
    const HeroBattleData& data = hero.BattleData;
    return Format(
        "HeroProto::\n HeroID:{0} Level:{1} MainWeaponID:{2} Status:{3}\n CurHP:{4} MaxHP:{5} Power:{6} "
        "Anger:{7}\nSkills:\n{8}",
        hero.HeroID, hero.Level, hero.EquipedMainWeaponID, hero.Status, FP::FromRaw(data.CurHP),
        FP::FromRaw(data.MaxHP), FP::FromRaw(data.Power), FP::FromRaw(data.Anger), skills);
}

} // namespace battle
