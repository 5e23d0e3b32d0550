// All buffs of a battle: decides which can be applied and which they replace, applies their damage and healing over
// time, and sums up their effects on a creature.
//
//   Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>();
//   buffs->CreateBuff(monster, player, skill, buffID, 3);                    also by GameEventDef::CreateBuff
//   if (buffs->GetSameBuffCount(monster->ID, buffID) >= 5) ...
//   for (Buff* buff : buffs->GetBuffList(monster->ID)) ...
#pragma once

#include "base/OrderedMap.h"
#include "base/math/FPVector3.h"
#include "battle/shell/GameCoreDebug.h"
#include "battle/sparks/SparkManager.h"

#include <string>

namespace battle {

class DebuffSet;
enum class DamageSouceType : int32_t;
enum class SkillType : int32_t;
struct BattleBuffState;
struct BuffData;
struct PropertyEffect;

extern template class SparkManager<Buff>;

class BuffSubSystem final : public SparkManager<Buff> {
public:
    using GlobalBuffSide = GameCoreDebug::GlobalBuffSide;
    static constexpr SubSytemType Type = SubSytemType::Buff;
    static constexpr FP DMG_INTERNAL = 0.5; // seconds between two ticks of damage over time

    BuffSubSystem();
    ~BuffSubSystem() override;
    void Initialize() override;
    void OnTick(FP deltaTime) override;

    // Returns null if there is no such buff or the creature is immune. May return a buff that has already been ended by
    // its own triggers.
    Maybe<Buff> CreateBuff(BattleCreature* chr, BattleCreature* user, Skill* sourceSkill, int32_t buffID, FP duration,
                           const FPVector3& dir = {});
    // Rolls each buff's odds. `dirs` has one direction for each buff, or is empty.
    void CreateAListOfBuff(BattleCreature* chr, BattleCreature* user, Skill* sourceSkill,
                           const std::vector<UsingBuff>& buffs, const std::vector<FPVector3>& dirs);
    void RecoverBuffStates(BattleCreature* chr, const std::vector<BattleBuffState>& buffStates);
    // Applies a buff to all creatures of a side, including those that appear later.
    void AddGlobalBuff(int32_t buffCfgID, GlobalBuffSide side);
    void RemoveGlobalBuff(int32_t buffCfgID, GlobalBuffSide side);
    void CreateDebtDebuff(PlayerCreature* player, const std::vector<int32_t>& debuffList);
    void RemoveAllDebtDebuff(PlayerCreature* player);

    // A count below 1 removes all.
    void RemoveBuffWithBuffDataID(BattleCreature* chr, int32_t buffDataID, int32_t count, bool onlyMaxDuration);
    void RemoveEntities(int32_t chrID) override;
    void ModifyBuffDuration(BattleCreature* chr, int32_t buffDataID, FP addition);
    void SetVisible(int32_t chrID, bool visible);
    void ReApplyIgnoringCollision(BattleCreature* owner);

    bool HasBuff(const BattleCreature* chr, int32_t buffID) const;
    bool HasAny(int32_t chrID, const std::vector<int32_t>& buffList) const;
    int32_t GetSameBuffCount(int32_t chrID, int32_t buffDataID) const;
    int32_t GetBuffCount(int32_t chrID, int32_t buffDataID) const { return GetSameBuffCount(chrID, buffDataID); }
    const List& GetBuffList(int32_t chrID) const { return GetEntities(chrID); }

    // What a creature's buffs allow it to do.
    bool CanMove(const BattleCreature* chr) const;
    bool CanUseSkill(const BattleCreature* chr, SkillType skillType) const;
    bool CanControl(const BattleCreature* chr, int32_t controlFlag, SkillType skillType) const; // 1: move, 2: skill
    bool IsImmuneDamage(const BattleCreature* chr) const;
    bool HasCollisionIgnore(const BattleCreature* chr) const;

    // Sums over a creature's buffs. TryGet... appends, and returns false if the creature has no buffs.
    FP ComputeElectrificationDamage(const BattleCreature* targetCreature, DamageSouceType type, FP baseDamage) const;
    bool TryGetAllPropertyChanges(const BattleCreature* chr, std::vector<PropertyEffect>& changes) const;
    bool TryGetAllDebuffs(const BattleCreature* chr, DebuffSet& debuffTypes) const;

    // Debug texts (BuffDebug.cpp). They append lines; an empty filter includes everything.
    void GetDebugStr(std::string& text, const std::vector<int32_t>& filter, bool collapse) const;
    void GetDebugStr1(std::string& text, int32_t typeFilter, const std::vector<int32_t>& cidFilter, bool brief) const;
    void GetCreatureBuffStr(int32_t creatureID, std::string& text, bool brief) const;
    void GetCreatureBuffStr1(int32_t creatureID, std::string& text, bool brief) const;
    void GetCountDebugStr(std::string& text) const;

private:
    // The buffs of one kind on a creature, one of which is removed after each interval.
    struct DampingBuffGroup {
        FP dampingInternal;
        FP timer;
        std::vector<Ref<Buff>> buffs; // oldest first
    };
    struct Admission;
    struct OverTime;

    void OnEntityAdded(Buff* buff) override;
    void OnEntityRemoved(Buff* buff) override;

    void OnCreateBuff(BattleCreature* chr, BattleCreature* user, Skill* sourceSkill, int32_t buffID, FP duration);
    void OnRoomLoading(Room* room, bool hasDoneWaves, bool continueWithBP);
    void OnRoomLoaded(Room* room, bool hasDoneWaves, bool continueWithBP);
    void OnRoomCleaned(Room* room, bool passed, RoomClearEvent eventType, int32_t eventID);
    void OnPerformanceFinished();
    void OnBuffDestroyed(Buff* buff);
    void OnMonsterSpawned(MonsterCreature* monster);
    void OnPlayerRoleSwitch(PlayerCreature* player);

    bool CanUseBuff(BattleCreature* chr, BattleCreature* user, Skill* sourceSkill, const BuffData& data,
                    Admission& admission) const;
    void UpdateProg(Buff* buff);

    std::map<int32_t, int32_t>& GlobalBuffs(GlobalBuffSide side) {
        return side == GlobalBuffSide::Enemy ? monsterGlobalBuff_ : playerGlobalBuff_;
    }
    template <class Call>
    void ForEachOfSide(GlobalBuffSide side, Call call);
    void GiveGlobalBuffs(BattleCreature* chr, GlobalBuffSide side);

    // Damage and healing over time (BuffDamage.cpp).
    void ApplyDamageOverTime();
    void HurtOverTime(BattleCreature* target, const OverTime& sums);
    void UpdateDamping(FP deltaTime);

    FP damageTimer_;
    OrderedMap<int32_t, OrderedMap<int32_t, DampingBuffGroup>> dampingGroups_; // by creature, by buff
    OrderedMap<int32_t, OrderedMap<int32_t, int32_t>> cachedBuffCount_;        // by creature, by buff
    std::map<int32_t, int32_t> playerGlobalBuff_;                              // count by buff
    std::map<int32_t, int32_t> monsterGlobalBuff_;
    std::map<int32_t, std::vector<int32_t>> debtDebuff_; // by player index
};

} // namespace battle
