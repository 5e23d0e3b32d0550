/*
 * Gives the keeper a circle on the ground plane around its main rigidbody, 0.2 wider than the
 * body, and turns its rigidbody off when a battle is set.
 */
#include "battle/creatures/ShopKeeperCreature.h"

#include "battle/creatures/HumanBody.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"

namespace battle {

Circle ShopKeeperCreature::TriggerCircle() const {
    constexpr FP reach = 0.2f;
    const Maybe<Rigidbody> body = humanBody->MainRigidbody();
    return {XZToVector2(body->transform->Position()), body->Radius() + reach};
}

void ShopKeeperCreature::SetBattle(FP fadeTime) {
    NPCCreature::SetBattle(fadeTime);
    humanBody->EnableRigidbody(false);
}

} // namespace battle
