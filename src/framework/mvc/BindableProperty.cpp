/*
 * Keeps the binder list of a property and passes value changes on to it, independently of the
 * value's type.
 */
#include "framework/mvc/BindableProperty.h"

#include "base/EngineLog.h"

#include <algorithm>

namespace framework {

// Removes one occurrence; a binder added twice needs two calls. An unknown binder is ignored.
void BindablePropertyBase::RemoveBinder(const IBinder* binder) {
    const auto found = std::ranges::find(binders_, binder);
    if (found != binders_.end()) binders_.erase(found);
}

void BindablePropertyBase::TellBinders(base::Value (*read)(const BindablePropertyBase&)) {
    // An index survives the reallocation when a binder adds another during its callback.
    for (size_t i = 0; i < binders_.size(); i++) {
        IBinder* binder = binders_[i];
        try {
            // Reads the value anew for each binder, so later ones see a change made by an earlier
            // one.
            binder->OnValueChange(*this, read(*this));
        } catch (...) {
            const std::string failure = base::EngineLog::DescribeCurrentException();
            base::EngineLog::Error("捕获到一个事件绑定异常：" + failure +
                                   "\tbinder:" + base::TypeName(typeid(*binder)));
        }
    }
}

} // namespace framework
