// A plain pointer to somebody's interface. It turns null when he goes without saying so, if he is a base::Object.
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
    // Only to compare: he may be gone.
    const T* Address() const { return target_; }

private:
    T* target_ = nullptr;
    base::WeakRef<base::Object> object_;
    bool isObject_ = false;
};

} // namespace framework
