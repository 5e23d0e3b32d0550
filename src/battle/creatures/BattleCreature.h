// The component that makes an actor a creature: the common base of heroes, monsters, followers and shopkeepers.
//
//   creature->GetDamage(damage, 0, from, attributes, true, HurtingReason(skill, distance));
//   creature->Trigger(TriggerOccasion::OpenGate);
//   if (creature->HasAttribute(CreatureFlag::Emitter)) ...
//   creature->Kill();
//
// CreatureSubSystem creates and removes creatures. A creature and its components share one lifetime, so they refer to
// each other by plain pointers. A removed creature stays readable while it is referenced.
#pragma once

#include "base/Multicast.h"
#include "base/OrderedMap.h"
#include "base/math/FPVector3.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/HurtingReason.h"
#include "battle/creatures/ICreatureInfo.h"
#include "battle/creatures/SkillLimits.h"

#include <memory>
#include <string>
#include <vector>

namespace base {
struct FPQuaternion;
}
namespace config {
enum class SkillSlot : int32_t;
enum class TriggerOccasion : int32_t;
} // namespace config
namespace engine {
class Animation;
class Animator;
class Navigator;
} // namespace engine

namespace battle {

class AffixeTable;
class BattleTrigger;
class BattleTriggerInput;
class BuffResistanceTable;
class CreatureBehaviorTree;
class CreatureDeathProcess;
class CreatureNavigator;
class CreatureSkill;
class GeneralProperty;
class HeroSkill;
class HumanBody;
class PropertyComponent;
class RoomChallenge;
enum class SkillGroupType : int32_t;
enum class SkillMask : int32_t;
enum class TriggerSourceType : int32_t;
struct AnimationClipInfo;
struct AnimationConfig;
struct PropertyEffect;
struct SkillData;
struct StuffProto;

// An additional drop from a room challenge.
struct ChallengeExtraDrop {
    WeakRef<RoomChallenge> challenge;
    int32_t silver = 0;
    bool available = false;
};

class BattleCreature : public ICreatureInfo {
public:
    // Identity.
    std::string actorNickName; // by which stories refer to it
    CharacterState state = CharacterState::Appearing;
    CharacterGroup group = CharacterGroup::OwnSide;
    int32_t subGroup = 0; // index of the owning player in PvP
    Maybe<const CharacterConfig> internalCfg;
    Maybe<const RoleDefine> externalCfg;
    Maybe<const AnimationConfig> animationCfg;
    Maybe<const SkillCollectionDefine> attackCfg; // of a player's weapon
    std::vector<int32_t> normalAttacks;           // the combo, in order
    Ref<ICharacterDoll> doll;

    // The creature's components, set in Init. Static creatures have no navigator, and some have no behaviour tree.
    Maybe<PropertyComponent> property;
    Maybe<HumanBody> humanBody;
    Maybe<engine::Animator> animator;
    Maybe<CreatureSkill> skillDevice;
    Maybe<AffixeTable> affixeTable;
    Maybe<Navigator> navigator;
    Maybe<CreatureBehaviorTree> behaviorTree;
    std::unique_ptr<BuffResistanceTable> resistanceTable;

    // State that other systems store here.
    std::vector<StuffProto> dropList;
    int32_t buffProgParam = 0;        // the buff shown in the progress bar, or 0
    int32_t bornWaveIndex = -1;       // index of the wave that spawned it
    int64_t blockMoveActionFrame = 0; // last frame in which it was prevented from moving
    WeakRef<BattleCreature> tauntCreature;

    // Raised in the order of registration.
    Multicast<BattleCreature*> onBattleReadyEvent;        // when it starts to fight
    Multicast<BattleCreature*> onDieEvent;                // before the death animation
    Multicast<FP, int32_t> onGetDamageEvent;              // the damage without electrification, and its attributes
    Multicast<BattleCreature*> onDieAnimationFinishEvent; // when the corpse can be removed
    Multicast<BattleCreature*> onPropertyChanged;
    Multicast<FP> onCurHPChanged;

    BattleCreature();
    ~BattleCreature() override;

    // The client's interface.
    int32_t CreatureID() const final { return ID; }
    const std::string& ActorName() const final;
    CharacterGroup Group() const final { return group; }
    Maybe<const CharacterConfig> InternalCfg() const final { return internalCfg; }
    Maybe<const RoleDefine> ExternalCfg() const final { return externalCfg; }
    Maybe<ICharacterDoll> Doll() const final;
    ITransformInfo* TransformInfo() const final;
    Maybe<IHumanBodyInfo> HumanBodyInfo() const final;
    Maybe<ICreaturePropertyInfo> BasicProperty() const final;
    Ref<ICreaturePropertyInfo> VarietyProperty() const final;
    bool IsState(CharacterState which) const final { return state == which; }
    bool IsDead() const final { return state >= CharacterState::DyingVoice; }
    void GetAffixeList(std::vector<int32_t>& list) const final;
    void GetAffixeListSorted(std::vector<int32_t>& list) const final;
    void AddDieAnimationFinishListener(Listener listener) final;
    void RemoveDieAnimationFinishListener(const Listener& listener) final;
    void SetAffixeChangedListener(Listener listener) final { onAffixeChanged_ = std::move(listener); }
    int32_t GetRelicTriggerCount(const RelicProto& relic) const final;

    // Overridden by the kinds of creatures. Overrides call the base version first.
    virtual void Init(const Ref<ICharacterDoll>& doll, const CharacterConfig* internal, const RoleDefine* external,
                      const Ref<GeneralProperty>& baseProperty, CharacterGroup group);
    virtual CreatureType GetCreatureType() const = 0;
    virtual int32_t RelicCount() const { return 0; }
    virtual void ResetNickName();
    // Appends the property changes that apply to a skill slot.
    virtual void GetPropertyEffects(std::vector<PropertyEffect>& effects, SkillSlot bind) const;
    virtual void StartAppearing(bool /*playPerformance*/) {}
    virtual bool UpdateAppearing(FP /*deltaTime*/) { return true; } // returns true when it has appeared
    virtual void SetBorn(FP /*fadeTime*/) {}
    virtual void SetBattle(FP fadeTime);
    virtual void OnMoving(TryMoveResult) {}
    virtual void OnStopMoving(bool /*enableBehaviour*/) {}
    virtual FPVector3 VelocityAdjust(const FPVector3& step) { return step; }
    virtual bool DoesWeaponAcceptMove() { return false; }
    virtual Maybe<HeroSkill> GetAttachedSkill(SkillSlot) const { return nullptr; }
    virtual bool ContainsSkill(int32_t skillID) const;
    virtual bool IsPartOfAttacks(const SkillData&) const { return false; }
    virtual void FillUpSkillList(std::vector<int32_t>& skills) const;
    virtual std::string GetWeaponName(SkillSlot) const { return {}; } // the node names of its model, separated by |
    virtual void RecordBuffAdded(const Buff& buff);

    void OnTick(FP deltaTime) override;
    void OnUninit() override;
    void Release(); // also releases its doll

    // For the code that creates the doll; call before Init.
    void SetProperty(const Ref<GeneralProperty>& baseProperty);
    void SetCfg(const RoleDefine* cfg) { externalCfg = cfg; }
    void SetDoll(const Ref<ICharacterDoll>& value);

    void InitOwnBuffs(); // the permanent buffs of its role
    bool InPreviewMode() const;
    Maybe<PlayerCreature> AsPlayer(); // null for other creatures
    Maybe<const PlayerCreature> AsPlayer() const;
    int32_t PlayerIndex() const; // -1 if it isn't a player's
    Maybe<GeneralProperty> BaseProperty() const;
    // The properties including all changes, for a skill slot or in general. Valid until the next property change.
    GeneralProperty& AffectedProperty(SkillSlot bind = {}) const;
    FP LifeRate() const;
    Maybe<CreatureNavigator> CNavigator() const;
    int32_t NextNormalAttack() const;

    // Flags. The skill types that can't hit the creature are stored separately.
    void AddAttribute(CreatureFlag flag) { attributes_ |= Bit(flag); }
    void RemoveAttribute(CreatureFlag flag) { attributes_ &= ~Bit(flag); }
    bool HasAttribute(CreatureFlag flag) const { return (attributes_ & Bit(flag)) != 0; }
    void AddAttributes(int32_t mask) { attributes_ |= mask; }
    bool HasAttributes(int32_t mask, FlagsRelation relation) const;
    void AddIgnoreCollectionFlags(int32_t mask) { ignoreCollectionFlags_ |= mask; }
    void RemoveIgnoreCollectionFlags(int32_t mask) { ignoreCollectionFlags_ &= ~mask; }
    bool HasIgnoreCollectionFlags(int32_t mask) const { return (ignoreCollectionFlags_ & mask) == mask; }
    void AddIgnoreCollectionFlag(SkillMask flag) { AddIgnoreCollectionFlags(static_cast<int32_t>(flag)); }
    void RemoveIgnoreCollectionFlag(SkillMask flag) { RemoveIgnoreCollectionFlags(static_cast<int32_t>(flag)); }
    bool HasIgnoreCollectionFlag(SkillMask flag) const { return HasIgnoreCollectionFlags(static_cast<int32_t>(flag)); }
    bool CollectionFlagsEqualTo(int32_t mask) const { return ignoreCollectionFlags_ == mask; }

    // Calls the listener immediately if the creature is already fighting.
    void AddOnBattleReadyListener(Delegate<void(BattleCreature*)> listener);
    void TriggerPropertyChanged(bool applylife);
    void TrigerAffixeChanged();
    // Property changes in addition to those of buffs, affixes and equipment.
    void SetExtraPropertyEffects(std::vector<PropertyEffect> effects);
    void AddExtraPropertyEffects(const std::vector<PropertyEffect>& effects);

    void ShowBody(bool show);
    void ShowWeapons(SkillSlot slot);
    void HideWeapons(SkillSlot slot);
    void ShowDefaultNodes(bool show);
    void EnableNodes(std::string_view names, bool enabled); // names separated by |
    void SetTauntCreature(BattleCreature* taunter);
    void SummonCreatureToken(int32_t roleID, SpawnReason reason, const FPVector3& position,
                             const FPQuaternion& rotation, bool notExtendProp);

    // Raises the summoning occasion for its triggers.
    void RaiseSummoned(BattleCreature* token, SpawnReason reason);

    // Damage, healing and death (CreatureLife.cpp).
    virtual bool GetDamage(FP baseDamage, FP electriDamage, const FPVector3& fromPosition, int32_t damageAttributes,
                           bool playDeathEffect, const HurtingReason& reason); // returns false if it can't be hurt
    void GetHeal(FP recovery, bool dot, int32_t healAttributes = 0, const HurtingReason& reason = {});
    void SetCurHP(FP curHP, bool dontUpdateHPBar);
    virtual void SetCurRage(FP curRage);
    void ApplyLife(); // updates the maximum life from its properties, keeping the life rate
    bool CanBeHurted() const {
        return !destroyed && (IsState(CharacterState::Fighting) || IsState(CharacterState::Knockdown));
    }
    bool CanBeFoundToAttack() const { return !destroyed && !IsDead() && !HasAttribute(CreatureFlag::ForbidFinding); }
    FP GetResistanceFactor(int32_t buffDataID, FP baseFactor) const;
    // A creature that is still appearing dies as soon as it starts to fight.
    virtual void OnDie(const FPVector3& fromDir, bool deadShows, const HurtingReason& reason, int32_t damageAttributes);
    void Kill(bool deadShows = true) { OnDie({}, deadShows, {}, 0); }
    void TriggerDieEvent() { onDieEvent.Raise(this); }
    void PlayDieAnim(Action onComplete, Action onBreak);
    void InvokeDieCallback(); // calls onBreak
    void CancelDieAnim();     // stops without a callback
    // The lowest float as costValue keeps the current one.
    void SetDrops(std::vector<StuffProto> drops, float costValue);
    void TransferDrops(std::vector<StuffProto>& drops, float& costValue);
    void SetChallengeExtraDrop(RoomChallenge* challenge, int32_t silver);

    // Movement (CreatureMovement.cpp). Velocities are in units per second.
    void Move(const FPVector3& velocity);      // the creature's own movement; it also turns
    void Translate(const FPVector3& velocity); // movement by an external force
    void StopMove();
    TryMoveResult TryMove();
    bool IsMoving() const { return velocity_ != FPVector3(); }
    void ResetStandTimer() { standTimer_ = 0; }
    void SetWalkAndRunAnimationScale(FP walkAnimationSpeed, FP runAnimationSpeed);
    FP GetRealTimeRunSpeed() const;
    // Where it may stand at the end of a movement: MoveCrossType.
    void SetMovementEndType(int32_t flags) { movementEndCrossFlag_ = flags; }
    void UnsetMovementEndType() { movementEndCrossFlag_ = 0; }
    int32_t GetMovementEndType() const final { return movementEndCrossFlag_; }

    // Behaviour tree and navigator (CreatureAI.cpp).
    void AssembleAI(std::string_view behavior);
    void EnableBehaviorTree(bool enabled);
    void ResetBehaviorTree();
    void RestartAI();           // according to the player's control mode
    void DestroyBehaviorTree(); // also destroys its navigator
    void DestroyNavigator();
    void SendBehaviorTreeEvent(CreatureEvent event);
    void ClearBehaviorTargetIfOutOfRange() {} // does nothing: the tree selects a new target itself
    void ReAssembleNavigator();

    // Animation, and the skill frames triggered by its events (CreatureAnimation.cpp).
    void RebindAnimEvent(bool resetAll);
    void BindSkills(std::vector<int32_t> skills);
    void BindExtraSkills(const std::vector<int32_t>& skills); // skills that it doesn't own
    bool BindEvent(const AnimationClipInfo& clip, FP time, int32_t skillID, int32_t frameIndex, int32_t triggerIndex);
    Maybe<Animation> GetAnimClip(const std::string& clipName) const;
    void PlayAction(std::string_view stateName, FP speed, FP transitionTime);
    void TransferAnim(std::string_view condition, bool value);
    bool IsInAnimState(std::string_view stateName) const;
    bool HasAttacked() const { return false; }      // not tracked by any kind
    int32_t GetSkillIDByIndex(int32_t index) const; // -1 if the index is out of range

    // Replaces one skill with another, reference-counted (CreatureSkillOverrides.cpp).
    void AddSkillOverride(SkillGroupType group, int32_t oldSkillID, int32_t newSkillID);
    void RemoveSkillOverride(SkillGroupType group, int32_t oldSkillID, int32_t newSkillID);
    bool CanOverride(SkillGroupType group, int32_t oldSkillID, int32_t newSkillID) const;
    int32_t GetRealSkillID(SkillGroupType group, int32_t skillID) const;

    // Triggers, in the order of their creation (CreatureTriggers.cpp).
    Maybe<BattleTrigger> AddTrigger(TriggerSourceType sourceType, int32_t sourceUniqueID, int32_t triggerCfgID,
                                    SkillLimits limits = {});
    bool RemoveTrigger(BattleTrigger* trigger);
    void RemoveAllTriggers();
    void EnableTriggers(bool enabled); // disabled triggers don't cool down or fire by themselves
    // Returns true if any trigger listens to this occasion. Check it before creating an input.
    bool HasTrigger(TriggerOccasion occasion) const {
        return (triggerOccasions_ >> static_cast<int32_t>(occasion) & 1) != 0;
    }
    // Raises an occasion for all triggers. Without resetTimerWhenCheckSuccessfully, the cooldown of triggers that fire
    // starts only when MakeTriggersResetTimerNeeded is called.
    void Trigger(TriggerOccasion occasion, BattleTriggerInput* input = nullptr,
                 bool resetTimerWhenCheckSuccessfully = true);
    void MakeTriggersResetTimerNeeded();
    const std::vector<BattleTrigger*>& GetTriggers() const { return triggers_; }
    // Lets these triggers swap places, so that they act in this order. The others keep theirs.
    void ArrangeTriggers(const std::vector<BattleTrigger*>& order);

protected:
    // False if the creature is dead or its death is already being processed.
    bool CanDie() const { return !IsDead() && !isAboutToDie_; }

private:
    struct SkillOverride {
        int32_t newSkillID = 0;
        int32_t count = 0; // number of active overrides
    };
    using SkillOverrides = OrderedMap<int32_t, SkillOverride>;

    static constexpr int32_t Bit(CreatureFlag flag) { return 1 << static_cast<int32_t>(flag); }

    FP CurHP() const;
    bool CanGetHurt() const;
    void CheckDeathFlag(FP deltaTime);
    void RecordDamage(FP total, const HurtingReason& reason) const;
    void UseDyingVoice();
    void DieCallback(bool deadShows);
    void RaiseDieAnimationFinish();
    void OnPlayDieAnimDone();
    void OnPlayDieAnimBreak();
    void RiseTaskEvent(const HurtingReason& reason, int32_t damageAttributes);
    void Drop();
    void UpdateMovement(FP deltaTime);
    void Step(FP deltaTime);
    const SkillOverrides& OverridesOf(SkillGroupType skillGroup) const;
    SkillOverrides& OverridesOf(SkillGroupType skillGroup);
    void ForgetRemovedTriggers();

    int32_t attributes_ = 0;            // CreatureFlag
    int32_t ignoreCollectionFlags_ = 0; // SkillMask
    Listener onAffixeChanged_;
    Multicast<ICreatureInfo*> onDieAnimationFinishEvent_Ext_; // for the client
    std::vector<PropertyEffect> extraPropertyEffects_;

    bool isAboutToDie_ = false;
    float costValue_ = 0; // value of its drops
    ChallengeExtraDrop challengeExtraDrop_;
    std::unique_ptr<CreatureDeathProcess> deathProcess_;

    FPVector3 velocity_;
    FPVector3 translateVelocity_;
    FP moveTimer_;
    FP standTimer_;
    FP runAnimationScale_ = 1;
    FP walkAnimationScale_ = 1;
    int32_t movementEndCrossFlag_ = 0;

    std::vector<int32_t> extraBindSkills_;
    std::vector<int32_t> bindedSkills_;
    SkillOverrides skillOverrides_;
    SkillOverrides effectOverrides_;

    std::vector<BattleTrigger*> triggers_;
    uint32_t triggerOccasions_ = 0;   // a bit for each occasion with a trigger
    int32_t triggersIterating_ = 0;   // number of nested iterations
    bool hasRemovedTriggers_ = false; // during an iteration
};

} // namespace battle
