// All skills and effects of a battle: checks which skills can be used, selects targets, ends skills, and finds skills
// that touch each other.
//
//   Maybe<SkillSubSystem> skills = GameSystemManager::Get<SkillSubSystem>();
//   if (skills->UseSkill(skillID, SkillGroupType::Skill, monster, argument)) Follow(skills->lastUsedSkill);
//   skills->AbortAllMoves(monster, 0, true, false, false);
//
// In each frame, every skill runs its detection: those with the highest collectOrder first, and newer ones before older
// ones.
#pragma once

#include "battle/creatures/CreatureTypes.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/skills/Skill.h"
#include "battle/sparks/SparkManager.h"
#include "battle/util/GameUtils.h"
#include "engine/containers/PriorityQueue.h"
#include "engine/containers/QuadTree.h"

#include <functional>
#include <memory>
#include <set>
#include <span>
#include <string>
#include <vector>

namespace battle {

struct RoomEffectData;

extern template class SparkManager<Skill>;

class SkillSubSystem final : public SparkManager<Skill> {
public:
    static constexpr SubSytemType Type = SubSytemType::Skill;

    Ref<Skill> lastUsedSkill; // the most recently created one

    SkillSubSystem();
    ~SkillSubSystem() override;
    void Initialize() override;
    void OnTick(FP deltaTime) override;
    void ClearAll(bool roomUnloading) override;
    // Ends a creature's skills and the effects attached to it; its other effects continue.
    void RemoveEntities(int32_t chrID) override;

    // Returns false if there is no such skill or it can't interrupt a running one. Without `arg` it selects a target.
    bool UseSkill(int32_t skillID, SkillGroupType groupType, BattleCreature* owner, const Ref<SkillArgument>& arg,
                  const Action& beforeSkillConstruct = {});
    bool CanUseSkill(BattleCreature* ch, const SkillData& skill);
    // Uses effects without a visible owner: an invisible creature of this role uses them and is then removed.
    void UseSkillsByRoleID(int32_t roleID, const std::vector<int32_t>& effectList);
    // Uses the effects whose delay is over and that aren't in `flags`. Returns true if any are left.
    bool UseSkillsByRoleID(int32_t roleID, const std::vector<RoomEffectData>& effectList, std::set<int32_t>& flags,
                           FP timer);
    // Selects the target of a skill without an explicit one. If the owner is taunted, it is this part of the taunter.
    static SparkTarget SearchTarget(const RandomSource& source, BattleCreature& owner, const FPVector3& from,
                                    LocateTarget locate, int32_t tauntingPart);

    // Skills of a creature.
    void AbortAllMoves(BattleCreature* ch, int32_t byWhatSkill, bool stopAttack, bool abortSubEffects,
                       bool roomUnloading);
    void AbortShield(BattleCreature* ch);
    TryMoveResult TryMove(BattleCreature* ch);
    Maybe<Skill> GetUsingSkill(const BattleCreature* ch) const;
    void OnJoystickInput(PlayerCreature* player, FPVector2 vector);

    // Effects (SkillEffects.cpp). Returns the first one if none is within maxDistance.
    Maybe<Skill> FindEffect(const RandomSource& source, const BattleCreature* creature, const FPVector3& selfPos,
                            Target target, int32_t effectID, SkillTargetPosType posType,
                            const std::function<bool(Skill*)>& filter, float maxDistance) const;
    // An ownerID below 1 means any owner, a targetCreatureID of 0 any target.
    Maybe<Skill> FindEffect(int32_t effectID, int32_t ownerID, int32_t targetCreatureID) const;
    // A negative count keeps that many of the newest effects and destroys the others.
    void DestroyEffect(int32_t effectID, int32_t ownerID, int32_t targetCreatureID, int32_t count);

    static Maybe<const SkillData> GetDataConfigWithDataID(int32_t id, SkillGroupType groupType);
    static battle::LocateTarget GetLocateType(SkillGroupType groupType, int32_t skillID); // Extends if there is none
    FP GetSkillDistance(const BattleCreature* owner, int32_t skillID) const;
    bool IsDistanceAvaibleByRadius(const BattleCreature* owner, int32_t skillID, const FPVector3& startPos,
                                   const FPVector3& targetPos, FP radius) const;

    // Adds the skills that these can launch, and sorts the list.
    void GetSkillsDependencies(std::vector<int32_t>& skills) const;
    void GetSkillDependencies(int32_t skillID, std::set<int32_t>& known) const;
    // Returns the skill's timeline; empty if it has no display.
    std::span<const FrameData* const> GetSkillAllFramesWithDataID(int32_t id, int32_t& displayID,
                                                                  std::string& animName) const;

    // Adds the skills that a collider touches, in reverse order of processing.
    void DetectCollisions(const SkillCollider& collider, std::vector<Skill*>& results);
    template <class Call>
    void ForEachInGraph(Call call) {
        if (!graph_) return;
        RefileMoved();
        graph_->ForEach(call);
    }

    // Debug texts, appended to `text`.
    void GetDebugStr(std::string& text) const;
    void GetCountDebugStr(std::string& text) const;

private:
    void OnEntityAdded(Skill* skill) override;
    void OnEntityRemoved(Skill* skill) override;
    void OnUseSkill(int32_t skillID, SkillGroupType type, BattleCreature* ch, SkillArgument* param);
    void OnAnimFrameHit(int32_t skillID, int32_t frameIndex, int32_t triggerIndex, BattleCreature* ch);
    void OnRoomLoading(Room* room, bool hasDoneWaves, bool continueWithBP);
    void UpdateSkillInGraph(Skill* skill);
    void RefileMoved();

    void LocateTarget(BattleCreature& owner, SkillArgument& arg, const SkillData& skill);
    Maybe<MonsterCreature> CreateEmitter(int32_t roleID, int32_t firstEffectID);
    template <class Call>
    void ForEachEffect(int32_t effectID, int32_t ownerID, int32_t targetCreatureID, Call call) const;

    PriorityQueue<Ref<Skill>> collectionList_;
    std::unique_ptr<QuadTree<Skill*>> graph_; // of the room
    std::vector<Ref<Skill>> moved_;           // moved since the last update of graph_
    std::vector<Skill*> candidates_;
};

} // namespace battle
