// The rules that a play mode adds to a run.
#pragma once

#include "base/NotBuilt.h"
#include "battle/shell/GameSystemBase.h"

namespace config {
enum class BeatCommand : int32_t;
enum class Gameplay : int32_t;
struct GameplayLifeDefine;
} // namespace config

namespace battle {

enum class ForgetType : int32_t { Revive, Relay };

class RacingSubSystem final : public GameSystemBase {
public:
    static constexpr SubSytemType Type = SubSytemType::Race;

    // None where nobody comes back to life.
    Maybe<const GameplayLifeDefine> GetLifeDefine() const { return NotBuilt("RacingSubSystem.GetLifeDefine"); }
    bool IsFastMode(FP& /*multiple*/) const { return NotBuilt("RacingSubSystem.IsFastMode"); }
    bool IsGameplayOn(Gameplay) const { return NotBuilt("RacingSubSystem.IsGameplayOn"); }
    bool IsBossCharged() const { return NotBuilt("RacingSubSystem.IsBossCharged"); }
    void BeginReadyCountdown() { NotBuilt("RacingSubSystem.BeginReadyCountdown"); }
    // How a death may go on.
    bool HasRescueChance() const { return NotBuilt("RacingSubSystem.HasRescueChance"); }
    bool CanRechanllengeFinalBoss(int32_t& /*count*/) const {
        return NotBuilt("RacingSubSystem.CanRechanllengeFinalBoss");
    }
    bool HasChanceRevivingOrRelaying(const PlayerCreature* /*excludePlayer*/) const {
        return NotBuilt("RacingSubSystem.HasChanceRevivingOrRelaying");
    }
    // The more players, the more life monsters have.
    FP GetMonsterHPRatio() const {
        NotBuilt("RacingSubSystem.GetMonsterHPRatio");
        return 1;
    }
    void StartBeatLine() { NotBuilt("RacingSubSystem.StartBeatLine"); }
    bool IsAutoCombat() const { return NotBuilt("RacingSubSystem.IsAutoCombat"); }
    // For a creature that drops something of this quality; 0 for none.
    int32_t GetBuffID(int32_t /*quality*/) const { return NotBuilt("RacingSubSystem.GetBuffID"); }

    void OnEnemyDying(BattleCreature*, int32_t /*liveCount*/) { NotBuilt("RacingSubSystem.OnEnemyDying"); }
    void HandleBeatCommand(BeatCommand) { NotBuilt("RacingSubSystem.HandleBeatCommand"); }
    void BeginResurgenceDialogCountdown(PlayerCreature*) { NotBuilt("RacingSubSystem.BeginResurgenceDialogCountdown"); }
    void EndResurgenceDialogCountdown(PlayerCreature*) { NotBuilt("RacingSubSystem.EndResurgenceDialogCountdown"); }
    void CheckFailureCondition(ForgetType) { NotBuilt("RacingSubSystem.CheckFailureCondition"); }
};

} // namespace battle
