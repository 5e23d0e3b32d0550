// The body of a creature as the client sees it.
#pragma once

#include "base/Object.h"
#include "base/math/FP.h"
#include "battle/Names.h"

namespace engine {
class IRigidbodyInfo;
}

namespace battle {

class IHumanBodyInfo {
public:
    virtual ~IHumanBodyInfo() = default;
    virtual FP Radius() const = 0;
    virtual FP Height() const = 0;
    // The whole body for a part that isn't there.
    virtual Maybe<IRigidbodyInfo> GetPartInfo(int32_t index) const = 0;
};

} // namespace battle
