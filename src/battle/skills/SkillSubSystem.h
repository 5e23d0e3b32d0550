// All skills and effects of a battle.
#pragma once

#include <functional>
#include "base/math/FPVector3.h"
#include "battle/config/FrameData.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/shell/GameSystemBase.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/skills/Skill.h"
#include "battle/util/GameUtils.h"

#include <string>
#include <vector>

namespace battle {

class SkillSubSystem final : public GameSystemBase {
public:
    static constexpr SubSytemType Type = SubSytemType::Skill;

    Ref<Skill> lastUsedSkill;

    bool UseSkill(int32_t, SkillGroupType, BattleCreature*, const Ref<SkillArgument>&, const Action& = {}) {
        return NotBuilt("SkillSubSystem.UseSkill");
    }
    void AbortAllMoves(BattleCreature*, int32_t /*byWhatSkill*/, bool /*stopAttack*/, bool /*abortSubEffects*/,
                       bool /*roomUnloading*/) {
        NotBuilt("SkillSubSystem.AbortAllMoves");
    }
    FP GetSkillDistance(const BattleCreature*, int32_t /*skillID*/) const {
        return NotBuilt("SkillSubSystem.GetSkillDistance");
    }
    void OnJoystickInput(PlayerCreature*, FPVector2) { NotBuilt("SkillSubSystem.OnJoystickInput"); }
    Maybe<Skill> FindEffect(const RandomSource&, BattleCreature*, const FPVector3& /*selfPos*/, Target,
                            int32_t /*effectID*/, SkillTargetPosType, const std::function<bool(Skill*)>& /*filter*/,
                            float /*maxDistance*/) const {
        return NotBuilt("SkillSubSystem.FindEffect");
    }
    // -1 for any.
    Maybe<Skill> FindEffect(int32_t /*effectID*/, int32_t /*ownerID*/, int32_t /*targetCreatureID*/) const {
        return NotBuilt("SkillSubSystem.FindEffect");
    }
    void AbortShield(BattleCreature*) { NotBuilt("SkillSubSystem.AbortShield"); }
    TryMoveResult TryMove(BattleCreature*) { return NotBuilt("SkillSubSystem.TryMove"); }
    Maybe<Skill> GetUsingSkill(BattleCreature*) const { return NotBuilt("SkillSubSystem.GetUsingSkill"); }
    bool IsDistanceAvaibleByRadius(BattleCreature*, int32_t /*skillID*/, const FPVector3& /*start*/,
                                   const FPVector3& /*target*/, FP /*radius*/) const {
        return NotBuilt("SkillSubSystem.IsDistanceAvaibleByRadius");
    }
    void DestroyEffect(int32_t, int32_t /*ownerID*/, int32_t /*targetCreatureID*/, int32_t /*count*/) {
        NotBuilt("SkillSubSystem.DestroyEffect");
    }
    // Adds those that they use in turn.
    void GetSkillsDependencies(std::vector<int32_t>&) const { NotBuilt("SkillSubSystem.GetSkillsDependencies"); }
    std::vector<FrameData> GetSkillAllFramesWithDataID(int32_t, int32_t& /*displayID*/,
                                                       std::string& /*animName*/) const {
        return NotBuilt("SkillSubSystem.GetSkillAllFramesWithDataID");
    }
};

} // namespace battle
