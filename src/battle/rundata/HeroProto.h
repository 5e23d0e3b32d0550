// A hero that takes part in a run, with all that it has on.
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

// Substitution: it has fought, or was revived, and waits.
enum class HeroStatus : int32_t { NotAppeared, Battle, Substitution, Dead };
BASE_ENUM(HeroStatus, NotAppeared, Battle, Substitution, Dead)

// How a hero left the fight: the raw numbers of FPs.
struct HeroBattleData {
    static const HeroBattleData Nothing; // is recorded: the hero comes as a fresh one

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
    int32_t HeroTrialID = 0; // 0: the player's own hero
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

    // None when the hero has no such thing. They hold until the next one is added.
    Maybe<const WeaponProto> GetWeaponProto(int32_t weaponID) const;
    Maybe<const StoneProto> GetSmashStoneProto(int64_t stoneID) const;
    Maybe<const StoneProto> GetSpecialStoneProto(int64_t stoneID) const;
    Maybe<const StoneProto> GetAmuletProto(int64_t stoneID) const;

    // What the hero doesn't have yet it gets: a weapon with the levels of the one before it, a new stone. The skills
    // stay as they are until BuildSkillsWithEquipment.
    bool EquipMainWeapon(int32_t mainWeaponID);
    bool EquipSmashStoneByID(int32_t id);
    bool EquipSpecialStoneByID(int32_t id);
    bool EquipAmuletStoneByID(int32_t id);
    void DetachMainWeapon();
    void DetachSmashStone();
    void DetachSpecialStone();

    // Anew, from what the hero has equipped. Shield and dodge keep their affixes and counts.
    void BuildSkillsWithEquipment();
    void SetSkill(Ref<SkillProto> skill);
    Ref<SkillProto> GetSkill(SkillSlot slot) const;
    bool IsSkillAvailable(SkillSlot slot) const;
    // Takes over the affixes of the other hero's skills, slot by slot.
    void ExtendsSkillAffixes(const HeroProto* target);

private:
    void SetSkill(SkillSlot slot, int32_t skillCollectionID);
    void SetMorphSkill(SkillSlot slot, int32_t morphID);
    void BuildWeaponSkills(const HeroDefine& hero);
    void BuildStoneSkill(SkillSlot slot, int64_t equipedID, const std::vector<StoneProto>& stones);
};
std::string ToText(const HeroProto& hero);

} // namespace battle
