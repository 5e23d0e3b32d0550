// A hero in a run, with its equipment.
#pragma once

#include "base/Enum.h"
#include "base/TypeInfo.h"
#include "battle/rundata/EquipmentProto.h"
#include "battle/rundata/SkillProto.h"
#include "battle/rundata/StoneProto.h"
#include "battle/rundata/WeaponProto.h"

#include <map>
#include <string>
#include <vector>

namespace battle {

enum class TrophyHeroType : int32_t { None, A, B, C };
BASE_ENUM(TrophyHeroType, None, A, B, C)

// Substitution: the hero has fought or was revived, and is waiting.
enum class HeroStatus : int32_t { NotAppeared, Battle, Substitution, Dead };
BASE_ENUM(HeroStatus, NotAppeared, Battle, Substitution, Dead)

// The state in which a hero left the fight, as raw FP values.
struct HeroBattleData {
    static const HeroBattleData Nothing; // no state is stored, so the hero starts fresh

    int64_t CurHP = 0;
    int64_t MaxHP = 0;
    int64_t Power = 0;
    int64_t Anger = 0;
    bool operator==(const HeroBattleData&) const = default;
    BASE_RECORD(HeroBattleData, CurHP, MaxHP, Power, Anger)
};

inline constexpr HeroBattleData HeroBattleData::Nothing{-1, 0, -1, 0};

struct HeroProto final : Object {
    int32_t HeroID = 0;
    int32_t HeroTrialID = 0; // 0: one of the player's own heroes
    int32_t Level = 0;
    int32_t EquipedSkinID = 0;
    int32_t EquipedMainWeaponID = 0;
    int64_t EquipedSmashStoneID = 0;
    int64_t EquipedSpecialStoneID = 0;
    int64_t EquipedAmuletStoneID = 0;
    battle::TrophyHeroType TrophyHeroType = battle::TrophyHeroType::None;
    HeroStatus Status = HeroStatus::NotAppeared;
    HeroBattleData BattleData;
    std::vector<int32_t> AwakenID;
    std::vector<int32_t> TalentID;
    std::vector<WeaponProto> Weapons;
    std::vector<StoneProto> SmashStones;
    std::vector<StoneProto> SpecialStones;
    std::vector<StoneProto> AmuletStones;
    std::vector<EquipmentProto> Equips;
    std::map<SkillSlot, Ref<SkillProto>> Skills;

    // Return null if the hero doesn't have the item. The pointers are valid until an item is added.
    Maybe<const WeaponProto> GetWeaponProto(int32_t weaponID) const;
    Maybe<const StoneProto> GetSmashStoneProto(int64_t stoneID) const;
    Maybe<const StoneProto> GetSpecialStoneProto(int64_t stoneID) const;
    Maybe<const StoneProto> GetAmuletProto(int64_t stoneID) const;

    // Add the item if the hero doesn't have it: a weapon inherits the levels of the previous one, a stone is new. The
    // skills don't change until BuildSkillsWithEquipment.
    bool EquipMainWeapon(int32_t mainWeaponID);
    bool EquipSmashStoneByID(int32_t id);
    bool EquipSpecialStoneByID(int32_t id);
    bool EquipAmuletStoneByID(int32_t id);
    void DetachMainWeapon();
    void DetachSmashStone();
    void DetachSpecialStone();

    // Rebuilds the skills from the equipment. Shield and dodge keep their affixes and counts.
    void BuildSkillsWithEquipment();
    void SetSkill(Ref<SkillProto> skill);
    Ref<SkillProto> GetSkill(SkillSlot slot) const;
    bool IsSkillAvailable(SkillSlot slot) const;
    // Copies the affixes of the other hero's skills by slot.
    void ExtendsSkillAffixes(const HeroProto* target);

private:
    void SetSkill(SkillSlot slot, int32_t skillCollectionID);
    void SetMorphSkill(SkillSlot slot, int32_t morphID);
    void BuildWeaponSkills(const HeroDefine& hero);
    void BuildStoneSkill(SkillSlot slot, int64_t equipedID, const std::vector<StoneProto>& stones);
};
std::string ToText(const HeroProto& hero);

} // namespace battle
