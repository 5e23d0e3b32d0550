// Points as tables store them.
#pragma once

#include "base/math/FPVector3.h"
#include "battle/Names.h"

#include <span>

namespace battle {

struct Point2DF {
    float x = 0;
    float y = 0;
    // Tables hold plain floats; code that calculates with FP vectors gets its value through this
    // conversion.
    FPVector2 ToVector2() const { return {x, y}; }
    // Compares the floats exactly, without a tolerance; a point with a NaN coordinate is unequal
    // even to itself.
    bool operator==(const Point2DF&) const = default;
    static std::span<const FieldInfo> DescribeFields();
};

struct Point3DF {
    float x = 0;
    float y = 0;
    float z = 0;
    FPVector3 ToVector() const { return {x, y, z}; }
    bool operator==(const Point3DF&) const = default;
    static std::span<const FieldInfo> DescribeFields();
};

} // namespace battle
