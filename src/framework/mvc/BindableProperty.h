// A value that notifies its binders when it changes.
//
//   BindableProperty<int32_t> Level;
//   Level.AddBinder(label);       immediately notified with the current value
//   Level.SetValue(12);
#pragma once

#include "base/Value.h"

#include <cstddef>
#include <vector>

namespace framework {

class BindablePropertyBase;

class IBinder {
public:
    virtual ~IBinder() = default;
    virtual void OnValueChange(BindablePropertyBase& property, const base::Value& newValue) = 0;
};

class BindablePropertyBase {
public:
    const std::vector<IBinder*>& Binders() const { return binders_; }
    void RemoveBinder(const IBinder* binder);

protected:
    // A failing binder is logged, and the others are still notified, including binders added meanwhile.
    void TellBinders(base::Value (*read)(const BindablePropertyBase&));

    std::vector<IBinder*> binders_;
};

template <class T>
class BindableProperty final : public BindablePropertyBase {
public:
    explicit BindableProperty(T value = T()) : value_(std::move(value)) {}

    const T& Value() const { return value_; }
    void SetValue(T value) {
        if (!IsNone(value_) && value_ == value) return;
        value_ = std::move(value);
        TellBinders([](const BindablePropertyBase& self) {
            return base::Value(static_cast<const BindableProperty&>(self).value_);
        });
    }
    void AddBinder(IBinder* binder) {
        binders_.push_back(binder);
        binder->OnValueChange(*this, base::Value(value_));
    }

private:
    static bool IsNone(const T& value) {
        if constexpr (base::detail::Optional<T> || std::same_as<T, base::Value>)
            return !value;
        else if constexpr (requires { value == nullptr; })
            return value == nullptr;
        else
            return false;
    }

    T value_;
};

} // namespace framework
