// A handle to a loaded asset. The asset may be unloaded after its last handle is released.
#pragma once

#include "base/Object.h"

namespace framework {

class IRes : public base::Object {
public:
    // Null if loading failed.
    virtual base::Object* Asset() const = 0;
    // Returns another handle to the same asset.
    virtual base::Ref<IRes> Copy() const = 0;
};

} // namespace framework
