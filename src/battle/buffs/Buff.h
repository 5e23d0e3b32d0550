// A temporary state of a creature: burning, stunned, pushed, stronger. A buff changes its owner's properties and
// abilities, and reverts everything when it ends. BuffSubSystem creates buffs and applies their damage and healing.
//
//   GameSystemManager::SendMessage(GameEventDef::CreateBuff, chr, user, nullptr, buffID, seconds);
//
// A buff lasts for some seconds, for a number of battle rooms, or until it is removed.
#pragma once

#include "battle/buffs/BuffDataWrapper.h"
#include "battle/buffs/IBuffInfo.h"
#include "battle/combat/IAlterable.h"

namespace engine {
enum class ActorCollisionSolution : int32_t;
}

namespace battle {

class BattleTrigger;
enum class LogRecordType : int32_t;

class BuffArgument final : public SparkArgument {
public:
    Ref<BattleCreature> source; // the creature that applies it
    Ref<Skill> sourceSkill;     // the skill that applies it, or null
    FP duration;                // seconds; negative: number of battle rooms
    FPVector3 direction;        // direction of the push
};

class Buff final : public IBuffInfo, public IAlterable {
public:
    BuffDataWrapper data;
    Ref<BattleCreature> source; // the creature that applied it; for a permanent buff, its owner
    Ref<Skill> sourceSkill;
    int32_t lastRoomCount = -1; // battle rooms left; -1 if the buff isn't limited by rooms
    bool isCounted = false;     // included in BuffSubSystem's counts

    Buff();
    ~Buff() override;

    // For BuffSubSystem, which calls LateInit after adding the buff to its list.
    void Init(Ref<ISparkDoll> doll, const BuffData* data, const DisplayConfig* display, BattleCreature* owner,
              const Ref<BuffArgument>& param);
    void LateInit();
    void OnTick(FP deltaTime) override;
    void OnUninit() override;

    const BuffData& BuffConfig() const override { return *data.rawData; }
    FP Duration() const override { return duration_; }
    FP RemainingTime() const override;
    bool Alive() const override { return !destroyed && RemainingTime() > 0; }

    bool IsPermanent() const;
    void SetDuration(FP duration) { duration_ = duration; }
    void AddDuration(FP additionTime); // never ends it before the next frame
    void ResetDuration();              // restarts it

    // What the buff allows its owner to do.
    bool CanTransferToMove() const override;
    bool CanUseSkill(SkillType type) const;
    bool ImmuneToBuff(const BuffData& other) const; // returns true if it blocks the other buff
    bool CanBeOverridedByOtherIDBuff(const BuffData& other) const;

    bool ChangesProperties() const; // returns true if it changes the owner's properties

    void AddAlter(int32_t alterID) { data.AddAlter(alterID); }
    void AddTrigger(int32_t triggerCfgID); // adds a trigger to the owner until the buff ends
    void ReApplyIgnoringCollision();       // after the owner's body was replaced
    void ApplySpeed(const FPVector3& direction);

    // The slot of the skill that applied the buff, and of that skill's root skill.
    SkillSlot GetSkillSlot() const;
    SkillSlot GetRootSkillSlot() const;

    bool IsBuff() const override { return true; }
    int32_t DataID() const override { return data.DataID(); }
    std::string DataString() const override;
    FP TotalTime() const override { return duration_; }
    bool IsBasedOnTime() const override { return true; }
    bool DestroySelfOnOwnerDied() const override { return true; }
    bool CanCross(MoveCrossType type) const override { return data.Cross(type); }
    FP ComputeAdditiveValue(FP baseValue, FieldType fieldType, const AlterContext& context) const override {
        return data.ComputeAdditiveValue(baseValue, fieldType, context);
    }
    void SetMovement(bool resetStartPos, bool ignoreParentTransformation, bool inverseDir) override;

    std::span<const int32_t> AlterSkill() const override { return BuffConfig().alterSkill; }
    std::span<const int32_t> AlterEffect() const override { return BuffConfig().alterEffect; }
    std::span<const int32_t> NotAlterEffect() const override { return BuffConfig().notAlterEffect; }
    std::span<const int32_t> Alter() const override { return BuffConfig().alterList; }
    bool IsBindSkillAlterMatched(SkillSlot slot) const override;
    bool IsBuffMatched(int32_t buffID) const override;

private:
    void Record(LogRecordType type, FP lived) const;

    // The effects on the owner (BuffEffects.cpp).
    void ApplyEffects();
    void AnnulEffects();
    void ApplyControl();
    void ApplyIgnoringCollision();
    void AnnulIgnoringCollision();
    Maybe<PlayerCreature> Rescued() const; // the fallen player whom the owner helps with this buff

    FP duration_;
    bool hasAppliedAll_ = false; // all effects were applied and have to be reverted
    std::vector<WeakRef<BattleTrigger>> triggers_;
    std::vector<int32_t> earlyTriggerIDs_;        // added before the buff had an owner
    WeakRef<PhysicalLinearMovement> penetrating_; // the owner's movement when the buff started
    ActorCollisionSolution oldCollisionSolution_{};
};

} // namespace battle
