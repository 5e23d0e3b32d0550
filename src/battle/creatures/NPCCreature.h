// Every creature that isn't a player's hero: it takes its skills and its tree from its role, may have a limited time to
// live, and enters the battle in its own way.
#pragma once

#include "battle/creatures/BattleCreature.h"

namespace battle {

class NPCCreature : public BattleCreature {
public:
    Ref<BattleCreature> summoner; // one that has it is a token
    SpawnReason spawnReason = SpawnReason::Normal;
    Multicast<FP> onCountdownChanged; // the seconds it has left, in each frame

    ~NPCCreature() override;

    void Init(const Ref<ICharacterDoll>& doll, const CharacterConfig* internal, const RoleDefine* external,
              const Ref<GeneralProperty>& baseProperty, CharacterGroup group) override;
    void OnTick(FP deltaTime) override;
    void StartAppearing(bool playPerformance) override;
    bool UpdateAppearing(FP deltaTime) override;
    void SetBorn(FP fadeTime) override;
    void SetBattle(FP fadeTime) override;

    void SetCountdown(FP seconds) { countdown_ = seconds; }
    void AddCountdown(FP seconds); // for one whose time is limited

protected:
    NPCCreature();

private:
    enum class AppearingStage : int32_t {
        Stopped,
        Step0, // its performance holds its breath
        Step1,
        Step2, // nobody sees it
        Step3, // it is there, and doesn't fight yet
    };

    void NPCAI();
    void Hide();

    FP countdown_;
    FP timeLimit_; // 0: it lives until it is killed
    AppearingStage appearingStage_ = AppearingStage::Stopped;
    FP appearingTimer_;
};

} // namespace battle
