// A plain pointer to an interface. If the object is a base::Object, the pointer becomes null when it is destroyed.
#pragma once

#include "base/Object.h"

namespace framework {

template <class T>
class Watched {
public:
    Watched() = default;
    explicit Watched(T* target)
        : target_(target), object_(dynamic_cast<base::Object*>(target)), isObject_(object_ != nullptr) {}

    T* Get() const { return isObject_ && !object_ ? nullptr : target_; }
    // For comparison only: the object may be destroyed.
    const T* Address() const { return target_; }

private:
    T* target_ = nullptr;
    base::WeakRef<base::Object> object_;
    bool isObject_ = false;
};

} // namespace framework
