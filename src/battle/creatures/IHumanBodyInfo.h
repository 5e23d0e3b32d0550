// A creature's body, for the client.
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
    // Returns the main body if there is no such part.
    virtual Maybe<IRigidbodyInfo> GetPartInfo(int32_t index) const = 0;
};

} // namespace battle
