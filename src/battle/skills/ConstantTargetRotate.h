// Turns a creature towards what its tree aims at, and tells the tree how far that is.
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
    // Degrees a second, and beside the target. With useRealtimePosition it looks where the target is by now.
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
