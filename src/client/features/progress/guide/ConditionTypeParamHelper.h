// Facts that screens publish for the tutorial's conditions: the latest value under each condition type.
#pragma once

#include "base/Value.h"
#include "client/Names.h"
#include "config/enums/GuideConditionType.h"

#include <string_view>
#include <type_traits>

namespace client {

class ConditionTypeParamHelper {
public:
    // Separates several component names in one UIComponentShow value.
    static constexpr std::string_view UIComponentShowValueSplitter = "-";

    static void SetValue(config::GuideConditionType type, Value value);
    static void RemoveValue(config::GuideConditionType type);
    static void Clear();

    // Returns false, with T's default, if there is no entry. An enumeration and its integer read as one another, and a
    // stored null reads as an empty text, list or reference. Any other mismatch throws InvalidCastException.
    template <class T>
    static bool TryGet(config::GuideConditionType type, T& value) {
        const Value* stored = Find(type);
        const bool isEmpty = !stored || (stored->IsNull() && std::is_class_v<T>);
        value = isEmpty ? T() : stored->Unbox<T>();
        return stored != nullptr;
    }

private:
    static const Value* Find(config::GuideConditionType type);
};

} // namespace client
