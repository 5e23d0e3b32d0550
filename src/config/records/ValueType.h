// A number of a table that may stand for a member of an enumeration.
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
    Text EnumType; // the enumeration's name, or none for a plain number
    double Value = 0;

    float GetFloatValue() const { return static_cast<float>(Value); }
    int32_t GetIntValue() const; // towards zero
    // The member of E; throws when the value names another enumeration or no member.
    template <base::NamedEnum E>
    E GetEnumValue() const {
        return static_cast<E>(GetEnumValue(base::TypeName<E>()));
    }

    static std::span<const base::FieldInfo> DescribeFields();

private:
    int32_t GetEnumValue(std::string_view wanted) const;
};

} // namespace config
