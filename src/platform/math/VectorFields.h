// Lets records have vectors as fields. In JSON: {"x": 0, "y": 1, "z": 2}.
#pragma once

#include "base/TypeInfo.h"
#include "platform/math/Vector2.h"
#include "platform/math/Vector3.h"

#include <cstddef>

namespace base {

// Describes the two vector types as records of floats by specializing TypeDescription. Get starts
// with the plain description of the type and adds a function that lists each component's name,
// type and byte offset.
template <>
struct TypeDescription<platform::Vector2> {
    static TypeInfo Get() {
        TypeInfo info = detail::Plain<platform::Vector2>(Kind::Record);
        info.fields = []() -> std::span<const FieldInfo> {
            // The span only points to the array, so the array must be static to outlive the call.
            static const FieldInfo fields[] = {{"x", &TypeOf<float>, offsetof(platform::Vector2, x)},
                                               {"y", &TypeOf<float>, offsetof(platform::Vector2, y)}};
            return fields;
        };
        return info;
    }
};
template <>
struct TypeDescription<platform::Vector3> {
    static TypeInfo Get() {
        TypeInfo info = detail::Plain<platform::Vector3>(Kind::Record);
        info.fields = []() -> std::span<const FieldInfo> {
            // The names are the keys in the data, so renaming one breaks existing files.
            static const FieldInfo fields[] = {{"x", &TypeOf<float>, offsetof(platform::Vector3, x)},
                                               {"y", &TypeOf<float>, offsetof(platform::Vector3, y)},
                                               {"z", &TypeOf<float>, offsetof(platform::Vector3, z)}};
            return fields;
        };
        return info;
    }
};

} // namespace base
