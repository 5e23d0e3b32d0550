// A purely visual effect: an effect that follows a creature, or an animation of the creature.
#pragma once

#include "battle/sparks/Spark.h"

namespace battle {

class DisplayArgument final : public SparkArgument {
public:
    FP duration; // seconds; negative: until it is removed
};

class Display final : public Spark {
public:
    void Init(Ref<ISparkDoll> doll, const DisplayConfig* display, BattleCreature* owner,
              const Ref<DisplayArgument>& param);

    int32_t DataID() const override;
    std::string DataString() const override;
    FP TotalTime() const override { return totalTime_; }
    bool CanTransferToMove() const override { return true; }
    FP ComputeAdditiveValue(FP baseValue, FieldType, const AlterContext&) const override { return baseValue; }
    void SetMovement(bool resetStartPos, bool ignoreParentTransformation, bool inverseDir) override;
    void OnUninit() override;

private:
    FP totalTime_;
};

} // namespace battle
