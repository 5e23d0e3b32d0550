// What makes an actor a creature of the battle: a hero, a monster, a follower, a keeper. All kinds share it.
//
//   creature->GetDamage(damage, 0, from, attributes, true, HurtingReason(skill, distance));
//   creature->Trigger(TriggerOccasion::OpenGate);
//   if (creature->HasAttribute(CreatureFlag::Emitter)) ...
//   creature->Kill();
//
// CreatureSubSystem creates and removes creatures. A creature and its components are one whole: they know each other by
// plain pointers. One that is gone stays readable for whoever refers to it.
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

// What a room challenge lets a creature drop beside the rest.
struct ChallengeExtraDrop {
    WeakRef<RoomChallenge> challenge;
    int32_t silver = 0;
    bool available = false;
};

class BattleCreature : public ICreatureInfo {
public:
    // What it is.
    std::string actorNickName; // by which stories find it
    CharacterState state = CharacterState::Appearing;
    CharacterGroup group = CharacterGroup::OwnSide;
    int32_t subGroup = 0; // the player it belongs to, where players fight each other
    Maybe<const CharacterConfig> internalCfg;
    Maybe<const RoleDefine> externalCfg;
    Maybe<const AnimationConfig> animationCfg;
    Maybe<const SkillCollectionDefine> attackCfg; // of a player's weapon
    std::vector<int32_t> normalAttacks;           // the chain, in order
    Ref<ICharacterDoll> doll;

    // Its components, there from Init on. A static body has no navigator, and some have no behaviour tree.
    Maybe<PropertyComponent> property;
    Maybe<HumanBody> humanBody;
    Maybe<engine::Animator> animator;
    Maybe<CreatureSkill> skillDevice;
    Maybe<AffixeTable> affixeTable;
    Maybe<Navigator> navigator;
    Maybe<CreatureBehaviorTree> behaviorTree;
    std::unique_ptr<BuffResistanceTable> resistanceTable;

    // What others note on it.
    std::vector<StuffProto> dropList;
    int32_t buffProgParam = 0;        // the buff that has the progress bar, or 0
    int32_t bornWaveIndex = -1;       // the wave that it came with
    int64_t blockMoveActionFrame = 0; // when it was last kept from moving
    WeakRef<BattleCreature> tauntCreature;

    // Raised in the order of registration.
    Multicast<BattleCreature*> onBattleReadyEvent;        // it enters the fight
    Multicast<BattleCreature*> onDieEvent;                // before its death is shown
    Multicast<FP, int32_t> onGetDamageEvent;              // the damage without its electric part, its attributes
    Multicast<BattleCreature*> onDieAnimationFinishEvent; // the body is done with
    Multicast<BattleCreature*> onPropertyChanged;
    Multicast<FP> onCurHPChanged;

    BattleCreature();
    ~BattleCreature() override;

    // What the client may ask.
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

    // What the kinds of creatures change. Each runs its base first.
    virtual void Init(const Ref<ICharacterDoll>& doll, const CharacterConfig* internal, const RoleDefine* external,
                      const Ref<GeneralProperty>& baseProperty, CharacterGroup group);
    virtual CreatureType GetCreatureType() const = 0;
    virtual int32_t RelicCount() const { return 0; }
    virtual void ResetNickName();
    // Appends what changes the properties for a skill slot.
    virtual void GetPropertyEffects(std::vector<PropertyEffect>& effects, SkillSlot bind) const;
    virtual void StartAppearing(bool /*playPerformance*/) {}
    virtual bool UpdateAppearing(FP /*deltaTime*/) { return true; } // whether it has appeared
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
    virtual std::string GetWeaponName(SkillSlot) const { return {}; } // the nodes of its model, | between them
    virtual void RecordBuffAdded(const Buff& buff);

    void OnTick(FP deltaTime) override;
    void OnUninit() override;
    void Release(); // with its doll

    // For the doll's maker, before Init.
    void SetProperty(const Ref<GeneralProperty>& baseProperty);
    void SetCfg(const RoleDefine* cfg) { externalCfg = cfg; }
    void SetDoll(const Ref<ICharacterDoll>& value);

    void InitOwnBuffs(); // of its role
    bool InPreviewMode() const;
    Maybe<PlayerCreature> AsPlayer(); // none for all other kinds
    Maybe<const PlayerCreature> AsPlayer() const;
    int32_t PlayerIndex() const; // -1 unless it is a player's
    Maybe<GeneralProperty> BaseProperty() const;
    // With all that changes it, for a skill slot or none. It holds until the next change of properties.
    GeneralProperty& AffectedProperty(SkillSlot bind = {}) const;
    FP LifeRate() const;
    Maybe<CreatureNavigator> CNavigator() const;
    int32_t NextNormalAttack() const;

    // Flags. The kinds of skill that can't collect the creature are a set of their own.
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

    // Runs at once for one that fights already.
    void AddOnBattleReadyListener(Delegate<void(BattleCreature*)> listener);
    void TriggerPropertyChanged(bool applylife);
    void TrigerAffixeChanged();
    // What changes its properties beside buffs, affixes and equipment.
    void SetExtraPropertyEffects(std::vector<PropertyEffect> effects);
    void AddExtraPropertyEffects(const std::vector<PropertyEffect>& effects);

    void ShowBody(bool show);
    void ShowWeapons(SkillSlot slot);
    void HideWeapons(SkillSlot slot);
    void ShowDefaultNodes(bool show);
    void EnableNodes(std::string_view names, bool enabled); // | between them
    void SetTauntCreature(BattleCreature* taunter);
    void SummonCreatureToken(int32_t roleID, SpawnReason reason, const FPVector3& position,
                             const FPQuaternion& rotation, bool notExtendProp);

    // Tells its triggers.
    void RaiseSummoned(BattleCreature* token, SpawnReason reason);

    // Damage, healing and death (CreatureLife.cpp).
    virtual bool GetDamage(FP baseDamage, FP electriDamage, const FPVector3& fromPosition, int32_t damageAttributes,
                           bool playDeathEffect, const HurtingReason& reason); // false when it can't be hurt
    void GetHeal(FP recovery, bool dot, int32_t healAttributes = 0, const HurtingReason& reason = {});
    void SetCurHP(FP curHP, bool dontUpdateHPBar);
    virtual void SetCurRage(FP curRage);
    void ApplyLife(); // the most life that its properties give, and the same share of it as before
    bool CanBeHurted() const {
        return !destroyed && (IsState(CharacterState::Fighting) || IsState(CharacterState::Knockdown));
    }
    bool CanBeFoundToAttack() const { return !destroyed && !IsDead() && !HasAttribute(CreatureFlag::ForbidFinding); }
    FP GetResistanceFactor(int32_t buffDataID, FP baseFactor) const;
    // One that still appears dies as soon as it fights.
    virtual void OnDie(const FPVector3& fromDir, bool deadShows, const HurtingReason& reason, int32_t damageAttributes);
    void Kill(bool deadShows = true) { OnDie({}, deadShows, {}, 0); }
    void TriggerDieEvent() { onDieEvent.Raise(this); }
    void PlayDieAnim(Action onComplete, Action onBreak);
    void InvokeDieCallback(); // its death animation is broken off,
    void CancelDieAnim();     // or ends without a word
    // A costValue of the lowest float leaves the one it has.
    void SetDrops(std::vector<StuffProto> drops, float costValue);
    void TransferDrops(std::vector<StuffProto>& drops, float& costValue);
    void SetChallengeExtraDrop(RoomChallenge* challenge, int32_t silver);

    // Movement (CreatureMovement.cpp). Velocities are in units a second.
    void Move(const FPVector3& velocity);      // as the creature wishes; it turns
    void Translate(const FPVector3& velocity); // it is moved
    void StopMove();
    TryMoveResult TryMove();
    bool IsMoving() const { return velocity_ != FPVector3(); }
    void ResetStandTimer() { standTimer_ = 0; }
    void SetWalkAndRunAnimationScale(FP walkAnimationSpeed, FP runAnimationSpeed);
    FP GetRealTimeRunSpeed() const;
    // What it may stand in at the end of a movement: MoveCrossType.
    void SetMovementEndType(int32_t flags) { movementEndCrossFlag_ = flags; }
    void UnsetMovementEndType() { movementEndCrossFlag_ = 0; }
    int32_t GetMovementEndType() const final { return movementEndCrossFlag_; }

    // Behaviour tree and navigator (CreatureAI.cpp).
    void AssembleAI(std::string_view behavior);
    void EnableBehaviorTree(bool enabled);
    void ResetBehaviorTree();
    void RestartAI();           // as the player's control mode has it
    void DestroyBehaviorTree(); // and its navigator
    void DestroyNavigator();
    void SendBehaviorTreeEvent(CreatureEvent event);
    void ClearBehaviorTargetIfOutOfRange() {} // it keeps its target: its tree looks for another one
    void ReAssembleNavigator();

    // Animation, and the frames of skills that it raises (CreatureAnimation.cpp).
    void RebindAnimEvent(bool resetAll);
    void BindSkills(std::vector<int32_t> skills);
    void BindExtraSkills(const std::vector<int32_t>& skills); // that it doesn't own
    bool BindEvent(const AnimationClipInfo& clip, FP time, int32_t skillID, int32_t frameIndex, int32_t triggerIndex);
    Maybe<Animation> GetAnimClip(const std::string& clipName) const;
    void PlayAction(std::string_view stateName, FP speed, FP transitionTime);
    void TransferAnim(std::string_view condition, bool value);
    bool IsInAnimState(std::string_view stateName) const;
    bool HasAttacked() const { return false; }      // no kind keeps track of it
    int32_t GetSkillIDByIndex(int32_t index) const; // -1 behind the last

    // While somebody asks for it, a skill stands for another (CreatureSkillOverrides.cpp).
    void AddSkillOverride(SkillGroupType group, int32_t oldSkillID, int32_t newSkillID);
    void RemoveSkillOverride(SkillGroupType group, int32_t oldSkillID, int32_t newSkillID);
    bool CanOverride(SkillGroupType group, int32_t oldSkillID, int32_t newSkillID) const;
    int32_t GetRealSkillID(SkillGroupType group, int32_t skillID) const;

    // Its triggers, in the order in which they came (CreatureTriggers.cpp).
    Maybe<BattleTrigger> AddTrigger(TriggerSourceType sourceType, int32_t sourceUniqueID, int32_t triggerCfgID,
                                    SkillLimits limits = {});
    bool RemoveTrigger(BattleTrigger* trigger);
    void RemoveAllTriggers();
    void EnableTriggers(bool enabled); // those that are off don't cool down, nor fire by themselves
    // Whether any would listen: an input needn't be made for none.
    bool HasTrigger(TriggerOccasion occasion) const {
        return (triggerOccasions_ >> static_cast<int32_t>(occasion) & 1) != 0;
    }
    // Offers an occasion to all of them. Without resetTimerWhenCheckSuccessfully those that fire begin to cool down
    // with MakeTriggersResetTimerNeeded.
    void Trigger(TriggerOccasion occasion, BattleTriggerInput* input = nullptr,
                 bool resetTimerWhenCheckSuccessfully = true);
    void MakeTriggersResetTimerNeeded();
    const std::vector<BattleTrigger*>& GetTriggers() const { return triggers_; }

protected:
    // Not again, nor by what its own death sets off before it counts as dead.
    bool CanDie() const { return !IsDead() && !isAboutToDie_; }

private:
    struct SkillOverride {
        int32_t newSkillID = 0;
        int32_t count = 0; // of those who ask for it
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
    float costValue_ = 0; // what its drops are worth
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
    uint32_t triggerOccasions_ = 0;   // a bit for each that one of them listens to
    int32_t triggersIterating_ = 0;   // walks within walks
    bool hasRemovedTriggers_ = false; // during them
};

} // namespace battle
