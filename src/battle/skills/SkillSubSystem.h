// All skills and effects of a battle: who may use which, what they aim at, what ends them, and which of them touch one
// another.
//
//   Maybe<SkillSubSystem> skills = GameSystemManager::Get<SkillSubSystem>();
//   if (skills->UseSkill(skillID, SkillGroupType::Skill, monster, argument)) Follow(skills->lastUsedSkill);
//   skills->AbortAllMoves(monster, 0, true, false, false);
//
// In each frame every skill looks for what it touches: those collected first come first, and of equal ones the
// youngest.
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

    Ref<Skill> lastUsedSkill; // the latest that was built

    SkillSubSystem();
    ~SkillSubSystem() override;
    void Initialize() override;
    void OnTick(FP deltaTime) override;
    void ClearAll(bool roomUnloading) override;
    void RemoveEntities(int32_t chrID) override; // its moves; effects go on

    // False when there is no such skill, or a running one doesn't give way. Without an argument it aims by itself.
    bool UseSkill(int32_t skillID, SkillGroupType groupType, BattleCreature* owner, const Ref<SkillArgument>& arg,
                  const Action& beforeSkillConstruct = {});
    bool CanUseSkill(BattleCreature* ch, const SkillData& skill);
    // Effects that nobody seems to use: an unseen creature of that role does, and is gone.
    void UseSkillsByRoleID(int32_t roleID, const std::vector<int32_t>& effectList);
    // Those that are due after so many seconds, and aren't flagged as done. Whether any is still to come.
    bool UseSkillsByRoleID(int32_t roleID, const std::vector<RoomEffectData>& effectList, std::set<int32_t>& flags,
                           FP timer);
    // Whom a skill aims at that chooses for itself; nobody when there is none. Of one who taunts it is this part.
    static SparkTarget SearchTarget(const RandomSource& source, BattleCreature& owner, const FPVector3& from,
                                    LocateTarget locate, int32_t tauntingPart);

    // What a creature does.
    void AbortAllMoves(BattleCreature* ch, int32_t byWhatSkill, bool stopAttack, bool abortSubEffects,
                       bool roomUnloading);
    void AbortShield(BattleCreature* ch);
    TryMoveResult TryMove(BattleCreature* ch);
    Maybe<Skill> GetUsingSkill(const BattleCreature* ch) const;
    void OnJoystickInput(PlayerCreature* player, FPVector2 vector);

    // Effects (SkillEffects.cpp). Without any in reach it is the first one.
    Maybe<Skill> FindEffect(const RandomSource& source, const BattleCreature* creature, const FPVector3& selfPos,
                            Target target, int32_t effectID, SkillTargetPosType posType,
                            const std::function<bool(Skill*)>& filter, float maxDistance) const;
    // Of any owner when that is below 1, and aimed at anybody when that is 0.
    Maybe<Skill> FindEffect(int32_t effectID, int32_t ownerID, int32_t targetCreatureID) const;
    // A count below 0 leaves so many, the youngest.
    void DestroyEffect(int32_t effectID, int32_t ownerID, int32_t targetCreatureID, int32_t count);

    static Maybe<const SkillData> GetDataConfigWithDataID(int32_t id, SkillGroupType groupType);
    static battle::LocateTarget GetLocateType(SkillGroupType groupType, int32_t skillID); // Extends without a record
    FP GetSkillDistance(const BattleCreature* owner, int32_t skillID) const;
    bool IsDistanceAvaibleByRadius(const BattleCreature* owner, int32_t skillID, const FPVector3& startPos,
                                   const FPVector3& targetPos, FP radius) const;

    // Adds the skills that these begin in turn, and sorts them.
    void GetSkillsDependencies(std::vector<int32_t>& skills) const;
    void GetSkillDependencies(int32_t skillID, std::set<int32_t>& known) const;
    // The timeline of a skill; empty when it isn't shown.
    std::span<const FrameData* const> GetSkillAllFramesWithDataID(int32_t id, int32_t& displayID,
                                                                  std::string& animName) const;

    // Adds the skills that a collider touches, those collected last first.
    void DetectCollisions(const SkillCollider& collider, std::vector<Skill*>& results);
    template <class Call>
    void ForEachInGraph(Call call) {
        if (!graph_) return;
        RefileMoved();
        graph_->ForEach(call);
    }

    // For developers. They append lines.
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
    std::vector<Ref<Skill>> moved_;           // since they were filed there
    std::vector<Skill*> candidates_;
};

} // namespace battle
