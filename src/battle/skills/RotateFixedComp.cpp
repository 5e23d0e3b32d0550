/*
 * Splits the angle into steps and turns through them one after another, each starting from the
 * rotation where the last one ended. Another Go replaces what is left. The component listens for
 * the creature's death between OnInit and OnUninit, so the actor needs a BattleCreature.
 */
#include "battle/skills/RotateFixedComp.h"

#include "battle/creatures/BattleCreature.h"
#include "engine/core/Transform.h"
#include "engine/shell/GameTime.h"

namespace battle {

void RotateFixedComp::OnInit() {
    Component::OnInit();
    creature_ = actor->GetComponent<BattleCreature>();
    creature_->onDieEvent.Add(Bind<&RotateFixedComp::OnCreatureDied>(this));
}
void RotateFixedComp::OnUninit() {
    creature_->onDieEvent.Remove(Bind<&RotateFixedComp::OnCreatureDied>(this));
    Component::OnUninit();
}

void RotateFixedComp::Go(FP angle, FP angularSpeed) {
    constexpr FP largest = 179;
    angularSpeed_ = angularSpeed;
    orgRot_ = transform->Rotation();
    deltaRotList_.clear();
    const FP step = angle > 0 ? largest : -largest;
    // RotateTowards takes the shorter way, so a step of more than 180 would turn backwards. 400
    // degrees become 179, 179 and 42; -400 becomes -179, -179 and -42.
    for (; Abs(angle) >= 180; angle -= step) deltaRotList_.push_back(FPQuaternion::Euler(0, step, 0));
    deltaRotList_.push_back(FPQuaternion::Euler(0, angle, 0));
    SetEnabled(true);
}

void RotateFixedComp::OnTick(FP) {
    if (!Enabled()) return;
    if (deltaRotList_.empty()) return SetEnabled(false);
    const FPQuaternion goal = orgRot_ * deltaRotList_.front();
    const FP angle = Angle(goal, transform->Rotation());
    const FP largest = angularSpeed_ * GameTime::AIDeltaTime();
    if (angle >= 0.01 && angle >= largest)
        return transform->SetRotation(FPQuaternion::RotateTowards(transform->Rotation(), goal, largest), true);
    transform->SetRotation(goal, true);
    deltaRotList_.erase(deltaRotList_.begin());
    orgRot_ = transform->Rotation();
}

} // namespace battle
