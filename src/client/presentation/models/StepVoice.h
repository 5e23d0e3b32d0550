// Plays a footstep whenever a clip of the model's animator raises the event "Step".
#pragma once

#include "base/Subscription.h"
#include "client/Names.h"
#include "platform/scene/SceneObject.h"

namespace client {

class StepVoice final : public Behaviour {
public:
    void Step() const;

private:
    void OnCreate() override;

    Subscription clipEvents_;
};

} // namespace client
