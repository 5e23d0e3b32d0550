// A handle on a loaded asset. The asset may go when its last handle did.
#pragma once

#include "base/Object.h"

namespace framework {

class IRes : public base::Object {
public:
    // None when the load failed.
    virtual base::Object* Asset() const = 0;
    // A second handle on the same asset.
    virtual base::Ref<IRes> Copy() const = 0;
};

} // namespace framework
