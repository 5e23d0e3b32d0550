// A number in a table that may stand for an enumeration member.
#pragma once

#include "base/Enum.h"
#include "base/TypeName.h"
#include "config/Text.h"

#include <span>

namespace base {
struct FieldInfo;
}

namespace config {

struct ValueType {
    Text EnumType; // the enumeration's name, or null for a plain number
    double Value = 0;

    float GetFloatValue() const { return static_cast<float>(Value); }
    int32_t GetIntValue() const; // truncated
    // Returns the member of E; throws if the value belongs to another enumeration or isn't a member.
    template <base::NamedEnum E>
    E GetEnumValue() const {
        return static_cast<E>(GetEnumValue(base::TypeName<E>()));
    }

    static std::span<const base::FieldInfo> DescribeFields();

private:
    int32_t GetEnumValue(std::string_view wanted) const;
};

} // namespace config
