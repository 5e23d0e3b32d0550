// A change of one attribute, with its position in the formula.
#pragma once

#include "base/math/FP.h"
#include "battle/Names.h"
#include "config/enums/Attribute.h"
#include "config/enums/Correction.h"

#include <cstdint>
#include <span>
#include <string>

namespace battle {

enum class BuffPropertyFormulaPos : int32_t { BaseAdd, AdditionRate, PlusAfterMultiply, LastMultiply };
BASE_ENUM(BuffPropertyFormulaPos, BaseAdd, AdditionRate, PlusAfterMultiply, LastMultiply)

// Both enumerations have the same values.
constexpr Correction CorrectionOf(BuffPropertyFormulaPos pos) {
    return static_cast<Correction>(pos);
}

struct PropertyEffect {
    Attribute Type{};
    BuffPropertyFormulaPos Pos{};
    FP FormulaParam;
    bool operator==(const PropertyEffect&) const = default;
    static std::span<const FieldInfo> DescribeFields();
};
std::string ToText(const PropertyEffect& effect);

namespace Config {
// The same, as stored in tables.
struct PropertyEffect {
    Attribute Type{};
    BuffPropertyFormulaPos Pos{};
    float FormulaParam = 0;
    operator battle::PropertyEffect() const { return {Type, Pos, FormulaParam}; }
    static std::span<const FieldInfo> DescribeFields();
};
std::string ToText(const PropertyEffect& effect);
} // namespace Config

} // namespace battle
