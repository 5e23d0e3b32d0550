// Reads vectors, colours and enumerations from template data.
#pragma once

#include "base/Enum.h"
#include "base/Exceptions.h"
#include "base/Json.h"
#include "platform/math/Color.h"
#include "platform/math/Vector3.h"

namespace platform::JsonValues {

inline float Number(const base::Json& json, float usual) {
    return static_cast<float>(json.AsDouble(usual));
}
// Reads up to three numbers, or one for all three.
Vector3 Vector(const base::Json& json, Vector3 usual = {});
// "#RRGGBB", "#RRGGBBAA" or the number 0xRRGGBB. Throws FormatException for other texts.
Color Colour(const base::Json& json, Color usual = {});

// Throws FormatException for an unknown name.
template <class E>
E Named(const base::Json& json, E usual) {
    if (json.IsNull()) return usual;
    const auto value = base::ParseEnum<E>(json.AsString());
    if (!value || !base::IsNamed(*value)) throw base::FormatException("unknown name " + json.Write());
    return *value;
}

} // namespace platform::JsonValues
