// The base class of all creatures except players' heroes. It gets its skills and behaviour tree from its role, may have
// a limited lifetime, and plays a spawn sequence.
#pragma once

#include "battle/creatures/BattleCreature.h"

namespace battle {

class NPCCreature : public BattleCreature {
public:
    Ref<BattleCreature> summoner; // null unless it was summoned
    SpawnReason spawnReason = SpawnReason::Normal;
    Multicast<FP> onCountdownChanged; // remaining seconds, raised in each frame

    ~NPCCreature() override;

    void Init(const Ref<ICharacterDoll>& doll, const CharacterConfig* internal, const RoleDefine* external,
              const Ref<GeneralProperty>& baseProperty, CharacterGroup group) override;
    void OnTick(FP deltaTime) override;
    void StartAppearing(bool playPerformance) override;
    bool UpdateAppearing(FP deltaTime) override;
    void SetBorn(FP fadeTime) override;
    void SetBattle(FP fadeTime) override;

    void SetCountdown(FP seconds) { countdown_ = seconds; }
    void AddCountdown(FP seconds); // only has an effect with a limited lifetime

protected:
    NPCCreature();

private:
    enum class AppearingStage : int32_t {
        Stopped,
        Step0, // waits for its performance
        Step1,
        Step2, // invisible
        Step3, // visible, but not fighting yet
    };

    void NPCAI();
    void Hide();

    FP countdown_;
    FP timeLimit_; // 0: unlimited
    AppearingStage appearingStage_ = AppearingStage::Stopped;
    FP appearingTimer_;
};

} // namespace battle
