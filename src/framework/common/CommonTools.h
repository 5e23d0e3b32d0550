// General helpers for lists, texts, enumerations and scene objects.
#pragma once

#include "base/Enum.h"
#include "base/Exceptions.h"
#include "base/Text.h"
#include "engine/core/Table.h"
#include "platform/time/Random.h"

#include <string>
#include <string_view>
#include <vector>

namespace platform {
class SceneObject;
class Transform;
} // namespace platform

namespace framework {

// Throws for an empty list.
template <class T>
const T& RandomPick(const std::vector<T>& list) {
    if (list.empty()) throw base::ArgumentOutOfRangeException("List为空");
    return list[static_cast<size_t>(platform::Random::Range(0, static_cast<int>(list.size())))];
}

// Returns false and sets the type's default if there is no value of exactly this type.
template <class T>
bool TryGetValue(const engine::Table& table, const std::string& key, T& value) {
    return table[key].TryGet(value);
}

// Joins the texts of the values with the separator between them. Leading empty texts get none.
template <class Values, class Handle>
std::string ContactString(const Values& values, std::string_view separator, Handle handler) {
    std::string text;
    for (const auto& value : values) {
        if (!text.empty()) text += separator;
        text += handler(value);
    }
    return text;
}
template <class Values>
std::string ContactString(const Values& values, std::string_view separator) {
    return ContactString(values, separator, [](const auto& value) { return base::TextOf(value); });
}
// Converts an enumeration value to its description (base/Enum.h), or its name if it has none, and back.
template <base::NamedEnum T>
std::string_view GetDescription(T value) {
    for (const base::EnumValue& one : base::ValuesOf<T>())
        if (one.value == static_cast<int64_t>(value)) return one.description.empty() ? one.name : one.description;
    throw base::KeyNotFoundException("the enumeration has no such value");
}
template <base::NamedEnum T>
bool GetEnum(std::string_view description, T& value) {
    for (const base::EnumValue& one : base::ValuesOf<T>()) {
        if ((one.description.empty() ? one.name : one.description) != description) continue;
        value = static_cast<T>(one.value);
        return true;
    }
    value = T();
    return false;
}

// Applies to the object and all its active descendants.
void SetLayer(platform::SceneObject& object, int layer);
// Finds the layer by name; an unknown name has no effect.
void SetLayer(platform::SceneObject& object, std::string_view layerName);
void SetDefaultTransformation(platform::Transform& transform);

} // namespace framework
