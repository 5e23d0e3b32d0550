// One drop, as the event CreateDrop carries it.
#pragma once

#include "base/Delegate.h"
#include "client/features/items/stuff/StuffData.h"
#include "platform/math/Vector3.h"

#include <limits>

namespace client {

struct CreateDropDesc {
    static constexpr float UntilGathered = std::numeric_limits<float>::max();

    int32_t num = 1;  // of pieces
    float radius = 3; // at which items land
    float dropProcessingHeight = 1.3f;
    float dropProcessingGravity = 1;
    float dropGatheringSpeed = 25.5f;  // units a second
    float gatherDelay = UntilGathered; // seconds before the pieces fly to the player by themselves
    StuffData::Stuffs resources;       // one item for each piece; none for coins
    platform::Vector3 worldPosition;
    platform::Vector3 direction;
    base::Action onGathered; // 0.3 s after a delayed gathering began
};

} // namespace client
