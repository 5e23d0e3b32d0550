// Rotates a creature towards the target of its behaviour tree, and reports the state to the tree.
#pragma once

#include "base/behaviour/Status.h"
#include "battle/Names.h"
#include "engine/core/Actor.h"

namespace battle {

class ActorData;

class ConstantTargetRotate final : public Component {
public:
    behaviour::Status status{};

    static Maybe<ConstantTargetRotate> Get(Actor* actor) {
        const Maybe<ConstantTargetRotate> known = actor->GetComponent<ConstantTargetRotate>();
        return known ? known : actor->AddComponent<ConstantTargetRotate>();
    }
    ConstantTargetRotate();
    ~ConstantTargetRotate() override;
    // `speed` is in degrees per second; `offset` is added to the angle. useRealtimePosition follows a moving target.
    void Go(ActorData* actorData, FP speed, FP offset, bool useRealtimePosition);
    void Destroy() { actor->DestroyComponent(this); }

    void OnTick(FP deltaTime) override;

private:
    behaviour::Status Turn() const;

    Ref<ActorData> actorData_;
    FP speed_;
    FP offset_;
    bool useRealtimePosition_ = false;
};

} // namespace battle
