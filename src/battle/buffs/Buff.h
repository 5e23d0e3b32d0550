// What a creature is under for a while: burning, stunned, pushed, stronger. A buff changes what its owner is and may
// do, and takes all of that back when it ends. Buffs come from BuffSubSystem, which also lets them hurt and heal.
//
//   GameSystemManager::SendMessage(GameEventDef::CreateBuff, chr, user, nullptr, buffID, seconds);
//
// One lasts for some seconds, for a number of battle rooms, or until something removes it.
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
    Ref<BattleCreature> source; // who gives it
    Ref<Skill> sourceSkill;     // with what, or none
    FP duration;                // seconds; below 0 as many battle rooms
    FPVector3 direction;        // in which it pushes
};

class Buff final : public IBuffInfo, public IAlterable {
public:
    BuffDataWrapper data;
    Ref<BattleCreature> source; // who gave it; its owner, where it stays for ever
    Ref<Skill> sourceSkill;
    int32_t lastRoomCount = -1; // battle rooms that it still lasts; -1 when it doesn't count them
    bool isCounted = false;     // among those of its kind, by BuffSubSystem

    Buff();
    ~Buff() override;

    // For BuffSubSystem: the second one when the buff is listed.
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
    void AddDuration(FP additionTime); // it may end with the next frame, and not before
    void ResetDuration();              // it begins again

    // What it lets its owner do.
    bool CanTransferToMove() const override;
    bool CanUseSkill(SkillType type) const;
    bool ImmuneToBuff(const BuffData& other) const; // whether it keeps the other one off
    bool CanBeOverridedByOtherIDBuff(const BuffData& other) const;

    bool ChangesProperties() const; // of its owner

    void AddAlter(int32_t alterID) { data.AddAlter(alterID); }
    void AddTrigger(int32_t triggerCfgID); // to its owner, until it ends
    void ReApplyIgnoringCollision();       // to a new body
    void ApplySpeed(const FPVector3& direction);

    // Of the skill that it came with, and of the one that this one came from.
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

    // What it does to its owner (BuffEffects.cpp).
    void ApplyEffects();
    void AnnulEffects();
    void ApplyControl();
    void ApplyIgnoringCollision();
    void AnnulIgnoringCollision();
    Maybe<PlayerCreature> Rescuer() const; // who comes to the owner's rescue with this buff

    FP duration_;
    bool hasAppliedAll_ = false; // there is all to take back
    std::vector<WeakRef<BattleTrigger>> triggers_;
    std::vector<int32_t> earlyTriggers_;          // given before it had an owner
    WeakRef<PhysicalLinearMovement> penetrating_; // of the owner, since the buff came
    ActorCollisionSolution oldCollisionSolution_{};
};

} // namespace battle
