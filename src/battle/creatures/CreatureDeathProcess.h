// Plays a creature's death animations one after the other, and calls back at the end.
#pragma once

#include "base/Delegate.h"
#include "base/math/FP.h"
#include "battle/Names.h"

namespace battle {

class CreatureDeathProcess {
public:
    struct Clip {
        FP length;
        FP speed = 1;
    };

    CreatureDeathProcess(BattleCreature& creature, Clip first, Clip second, Action onComplete, Action onBreakAnim);

    void Tick(FP deltaTime);
    bool IsCompleted() const { return stage_ == Stage::s3; }
    void Cancel() { stage_ = Stage::s3; } // without a callback
    void InvokeAndRemoveCallback();       // calls the abort callback

private:
    enum class Stage : int32_t { s0, s1, s2, s3 };

    void Play(std::string_view animation, const Clip& clip, Stage stage, FP pause);
    void Complete();

    BattleCreature& creature_;
    const Clip first_;
    const Clip second_;
    const Action onComplete_;
    Action onBreakAnim_;
    Stage stage_ = Stage::s0;
    FP timer_;
    FP duration_;
};

} // namespace battle
