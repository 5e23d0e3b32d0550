// Rotates a creature by an angle, which may exceed a full turn. The component is disabled afterwards, and destroyed
// when the creature dies.
#pragma once

#include "base/math/FPQuaternion.h"
#include "battle/Names.h"
#include "engine/core/Actor.h"

#include <vector>

namespace battle {

class RotateFixedComp final : public Component {
public:
    static Maybe<RotateFixedComp> Get(Actor* actor) {
        const Maybe<RotateFixedComp> known = actor->GetComponent<RotateFixedComp>();
        return known ? known : actor->AddComponent<RotateFixedComp>();
    }
    void Go(FP angle, FP angularSpeed); // degrees, and degrees per second
    void Destroy() { actor->DestroyComponent(this); }

    void OnInit() override;
    void OnTick(FP deltaTime) override;
    void OnUninit() override;

private:
    void OnCreatureDied(BattleCreature*) { Destroy(); }

    BattleCreature* creature_ = nullptr;
    FP angularSpeed_;
    FPQuaternion orgRot_;                    // rotation at the start of the current step
    std::vector<FPQuaternion> deltaRotList_; // remaining steps, each less than half a turn
};

} // namespace battle
