// A mutable value that is passed by reference.
//
//   Ref<ObjectValue<FP>> damage = Make<ObjectValue<FP>>(total);
//   input.Set(TriggerInputParam::DamageValue, damage);
//   total = damage->Value;
#pragma once

#include "base/Object.h"

#include <utility>

namespace battle {

template <class T>
class ObjectValue final : public base::Object {
public:
    T Value{};

    ObjectValue() = default;
    explicit ObjectValue(T value) : Value(std::move(value)) {}
};

} // namespace battle
