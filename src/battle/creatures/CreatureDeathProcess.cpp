/*
 * Moves through a small sequence of stages on each Tick: start, first animation, second animation,
 * done. The end of an animation is computed from its clip's length, not observed on the doll.
 * Completion calls back at most once, while the abort callback runs only on request.
 */
#include "battle/creatures/CreatureDeathProcess.h"

#include "battle/config/CharacterConfig.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/shell/ICharacterDoll.h"
#include "config/records/RoleDefine.h"

#include <utility>

namespace battle {

CreatureDeathProcess::CreatureDeathProcess(BattleCreature& creature, Clip first, Clip second, Action onComplete,
                                           Action onBreakAnim)
    : creature_(creature),
      first_(first),
      second_(second),
      onComplete_(std::move(onComplete)),
      onBreakAnim_(std::move(onBreakAnim)) {}

void CreatureDeathProcess::Tick(FP deltaTime) {
    if (stage_ == Stage::s3) return;
    const RoleDefine* role = creature_.externalCfg;
    if (stage_ == Stage::s0) {
        // Without a first animation the second is skipped too.
        if (!role || role->DieAnimation1.empty()) return Complete();
        creature_.doll->AnimSetDefaultState();
        Play(role->DieAnimation1, first_, Stage::s1, creature_.internalCfg->intervalDeathAnim1AndAnim2);
        return;
    }
    timer_ += deltaTime;
    if (timer_ <= duration_) return;
    if (stage_ == Stage::s1 && !role->DieAnimation2.empty())
        Play(role->DieAnimation2, second_, Stage::s2, 0);
    else
        Complete();
}

void CreatureDeathProcess::Play(std::string_view animation, const Clip& clip, Stage stage, FP pause) {
    creature_.doll->AnimPlayAction(animation, clip.speed, 0);
    stage_ = stage;
    timer_ = 0;
    // A length of 2 at speed 2 with a pause of 0.5 lasts 1.5. A speed of 0 or less uses the plain
    // length, which avoids a division by zero.
    duration_ = (clip.speed > 0 ? clip.length / clip.speed : clip.length) + pause;
}

void CreatureDeathProcess::InvokeAndRemoveCallback() {
    // Emptied before the call, so it can't run twice even if the callback comes back here.
    if (const Action call = std::exchange(onBreakAnim_, {})) call();
}

void CreatureDeathProcess::Complete() {
    // Set first, so that the callback already sees a completed process.
    stage_ = Stage::s3;
    if (onComplete_) onComplete_();
}

} // namespace battle
