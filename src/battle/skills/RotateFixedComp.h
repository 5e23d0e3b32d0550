// Turns a creature by an angle, also all around and further. It is disabled when that is done, and ends with the
// creature's life.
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
    void Go(FP angle, FP angularSpeed); // degrees, and degrees a second
    void Destroy() { actor->DestroyComponent(this); }

    void OnInit() override;
    void OnTick(FP deltaTime) override;
    void OnUninit() override;

private:
    void OnCreatureDied(BattleCreature*) { Destroy(); }

    BattleCreature* creature_ = nullptr;
    FP angularSpeed_;
    FPQuaternion orgRot_;                    // where the current step began
    std::vector<FPQuaternion> deltaRotList_; // the steps to come, each less than half a turn
};

} // namespace battle
