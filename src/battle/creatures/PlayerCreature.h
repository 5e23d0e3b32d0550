// The hero of a player. It is created from the player's data in the run, and replaced when another hero or the ghost
// takes over. Its state is saved in the run.
#pragma once

#include "base/math/FPVector2.h"
#include "battle/creatures/IPlayerCreatureInfo.h"

#include <vector>

namespace config {
enum class ObstacleType : int32_t;
enum class RangeType : int32_t;
enum class WeaponType : int32_t;
struct GameplayLifeDefine;
} // namespace config

namespace battle {

class Anger;
class Attendant;
class EquipmentBar;
class Exhibition;
class IDPTaskEventHandler;
class Knockdown;
class PlayerSkill;
class Retinue;
class SkillDataWrapper;
enum class ExecuteState : int32_t;
enum class HeroHandOffType : int32_t;
enum class TrophyHeroType : int32_t;
enum class TrophySwitchType : int32_t;
struct BattleTriggerState;
struct SparkTarget;

class PlayerCreature final : public IPlayerCreatureInfo {
public:
    int32_t heroID = 0;
    Ref<RGPlayer> client; // null in previews

    // Its components, set in Init. There is only a retinue if the level allows one.
    Maybe<EquipmentBar> equipmentBar;
    Maybe<Anger> anger;
    Maybe<PlayerSkill> playerSkill;
    Maybe<Exhibition> exhibition;
    Maybe<Attendant> attendant;
    Maybe<Retinue> retinue;
    Maybe<Knockdown> knockdown;

    Multicast<SkillSlot, bool> onWeaponChanged; // the slot, and whether to update its icon

    // Skill ids by slot; 0 for none.
    int32_t RollSkillID = 0;
    int32_t CycleSkillID = 0;
    int32_t SmashID() const { return smashID_; }
    void SetSmashID(int32_t id);
    int32_t SpecialID() const override { return specialID_; }
    void SetSpecialID(int32_t id);
    int32_t ShieldSkillID() const { return shieldSkillID_; }
    void SetShieldSkillID(int32_t id);

    PlayerCreature();
    ~PlayerCreature() override;

    // The client's interface.
    Maybe<RGPlayer> Client() const override;
    PlayerDeadReason DeadReason() const override { return deadReason_; }
    FP SavedCurHP() const override { return savedCurHP_; }
    void SetSavedCurHP(FP curHP) override { savedCurHP_ = curHP; }
    bool IsGhost() const override;
    bool IsPartner() const; // see RGPlayer
    // The quests to which this hero's deeds count; null for a partner's.
    IDPTaskEventHandler* TaskEvent() const;
    ElementType MainWeaponElementType() const override;
    DisplayType MainWeaponDisplayType() const override;
    void AddWeaponChangeListener(WeaponChangeListener listener) override;
    void RemoveWeaponChangeListener(const WeaponChangeListener& listener) override;

    // Overrides of BattleCreature.
    void Init(const Ref<ICharacterDoll>& doll, const CharacterConfig* internal, const RoleDefine* external,
              const Ref<GeneralProperty>& baseProperty, CharacterGroup group) override;
    CreatureType GetCreatureType() const override { return CreatureType::Player; }
    int32_t RelicCount() const override;
    void ResetNickName() override;
    void GetPropertyEffects(std::vector<PropertyEffect>& effects, SkillSlot bind) const override;
    bool GetDamage(FP baseDamage, FP electriDamage, const FPVector3& fromPosition, int32_t damageAttributes,
                   bool playDeathEffect, const HurtingReason& reason) override;
    void SetCurRage(FP curRage) override;
    bool ContainsSkill(int32_t skillID) const override;
    Maybe<HeroSkill> GetAttachedSkill(SkillSlot slot) const override;
    void OnDie(const FPVector3& fromDir, bool deadShows, const HurtingReason& reason,
               int32_t damageAttributes) override;
    void StartAppearing(bool playPerformance) override;
    bool UpdateAppearing(FP deltaTime) override;
    void SetBorn(FP fadeTime) override;
    void SetBattle(FP fadeTime) override;
    void OnMoving(TryMoveResult moveResult) override;
    void OnStopMoving(bool enableBehaviour) override;
    bool DoesWeaponAcceptMove() override;
    void RecordBuffAdded(const Buff& buff) override;
    bool IsPartOfAttacks(const SkillData& skill) const override;
    void FillUpSkillList(std::vector<int32_t>& skills) const override;
    std::string GetWeaponName(SkillSlot slot) const override;

    // Skills and weapons.
    void ResetPlayerSkills(); // to those stored in the run
    // -1 and null keep the current skills.
    void ChangeSkills(const std::vector<int32_t>* attacks, int32_t cycleAttack, int32_t smash, int32_t ultimate,
                      int32_t dodge, int32_t shield);
    int32_t GetDefaultAttackSkillID() const;
    bool GetMainWeaponType(WeaponType& type) const;
    std::optional<ObstacleType> GetMainWeaponObstacleType() const; // the obstacles that it can shoot over
    bool GetStoneRangeType(SkillSlot slot, RangeType& range) const;
    static TriggerSourceType GetSourceType(SkillSlot slot);
    std::vector<int32_t> GetWeaponOrStoneAffixes(SkillSlot slot) const;
    void UpdateWeaponOrStoneEffects(SkillSlot slot);
    void ReloadAI();

    // Input.
    bool AcceptInput() const;
    bool IsAcceptingMovingInput() const; // there was a joystick input in this or the last frame
    void JoystickInput(FPVector2 vector);
    void RollInput(const FPVector3& direction);
    void Navigate(const SparkTarget& target, FP arrivedDistance,
                  Delegate<void(BattleCreature*, ExecuteState)> onStateChanged);
    void StopNavigate();

    // Death and resurrection.
    void PlayerDeadProcess(const FPVector3& fromDir, bool deadShows, const HurtingReason& reason,
                           int32_t damageAttributes);
    void OnPlayDieAnimDone();
    void TriggerPlayerResurgenceDialogEvent(const GameplayLifeDefine* lifeDef, bool playAnimDone);
    void ConfirmRechallengeFinalBossRoom(bool rechallenge);
    void Resurgence(float lifeRate);
    void End();
    void DieAndEndGame();
    // Dead, but a relay or revival may follow. False while the final boss can be challenged again.
    bool IsReturnOffered() const { return IsDead() && finalBossOffer_ != Offer::Open && HasChanceToReturn(); }
    // After the run was interrupted during such an offer: it is made again.
    void FallAgain();
    void InitiativelyDie(const FPVector3& fromDir, bool deadShows, const HurtingReason& reason);
    bool FreeSwitch(TrophyHeroType type, TrophySwitchType switchType, HeroHandOffType handOffType);
    void OnUnloadRoom();

    // Joining the run, and exchanging state with it (PlayerCreatureRun.cpp).
    void SetClient(Ref<RGPlayer> player);
    void InitClient(const Ref<RGPlayer>& player);
    void TriggerSpawnedEvent();
    void TriggerClientInitEvent(bool firstCreate, bool triggerEnterNewRoom);
    void RecoverTriggerStates(const std::vector<BattleTriggerState>& triggerStates);
    // Lets the triggers act in the order of their states.
    void RecoverTriggerOrder(const std::vector<BattleTriggerState>& triggerStates);
    void SetOutOfBattle(bool outOfBattle) { outOfBattle_ = outOfBattle; } // if true, it takes no damage
    void TriggerWeaponChanged(SkillSlot slot, bool updateIcon);
    void UpdateHeroStatus();  // stores the hero's state in the run
    void RestoreBattleData(); // restores it from the run

private:
    enum class AppearingStage : int32_t { Stopped, Step1, Step2 };

    void GhostAI();

    // The possible outcomes of a death (PlayerCreatureDeath.cpp). Each returns true if it applies.
    bool TryTrophyTakeOver();
    bool TryKnockdown();
    bool TryRechallenge();
    bool TryReturn();
    bool TrophyTakeOver();
    void ToTheBench();
    bool HasChanceToReturn() const;
    void BeDying();
    void BecomeGhost();
    void Halt();
    void LeaveGame();
    void PlayLastPose();

    int32_t smashID_ = 0;
    int32_t specialID_ = 0;
    int32_t shieldSkillID_ = 0;
    PlayerDeadReason deadReason_ = PlayerDeadReason::GetDamage;
    FP savedCurHP_;
    bool outOfBattle_ = false;
    AppearingStage appearingStage_ = AppearingStage::Stopped;
    FP appearingTimer_;
    int32_t moveingInputFrame_ = 0;
    enum class Offer { NotMade, Open, Declined } finalBossOffer_ = Offer::NotMade; // to challenge the boss again
    OrderedMap<SkillSlot, std::vector<int32_t>> extraAffixes_;                     // from the weapon and stones
};

} // namespace battle
