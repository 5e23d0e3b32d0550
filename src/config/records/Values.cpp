/*
 * Lists the fields of three small record types for generic code, and converts the number of a
 * ValueType. An enumeration member is returned only after the type name, the enumeration and the
 * number have each been checked.
 */
#include "base/Exceptions.h"
#include "base/Text.h"
#include "config/Description.h"
#include "config/EnumNames.h"
#include "config/records/Fixed.h"
#include "config/records/I18n.h"
#include "config/records/ValueType.h"

namespace config {

std::span<const base::FieldInfo> Fixed::DescribeFields() {
    using Self = Fixed;
    // Built by the first call and kept, so the returned span stays valid.
    static const std::vector<base::FieldInfo> fields = {BASE_FOR_EACH(BASE_FIELD, S, I, F, N)};
    return fields;
}

std::span<const base::FieldInfo> I18n::DescribeFields() {
    using Self = I18n;
    static const std::vector<base::FieldInfo> fields = {BASE_FOR_EACH(BASE_FIELD, ID, Params)};
    return fields;
}

std::span<const base::FieldInfo> ValueType::DescribeFields() {
    using Self = ValueType;
    static const std::vector<base::FieldInfo> fields = {BASE_FOR_EACH(BASE_FIELD, EnumType, Value)};
    return fields;
}

// Both limits are exclusive because the cast cuts off the fraction: 2147483647.9 still gives
// 2147483647. A cast beyond the range would be undefined behaviour.
int32_t ValueType::GetIntValue() const {
    // Values out of range and NaN give the smallest integer.
    return Value > -2147483649.0 && Value < 2147483648.0 ? static_cast<int32_t>(Value) : INT32_MIN;
}

int32_t ValueType::GetEnumValue(std::string_view wanted) const {
    const std::string name(EnumType);
    if (name != wanted) throw base::ArgumentException("value is not enum type: GameDef." + name);
    const NamedValues* enumeration = FindEnum(name);
    if (!enumeration) throw base::ArgumentException("undefined enum type: GameDef." + name);
    // Members are compared with the truncated number, so 2.7 counts as 2, while the error message
    // shows the number as it was stored.
    const int32_t value = GetIntValue();
    for (const base::EnumValue& member : enumeration->values)
        if (member.value == value) return value;
    throw base::ArgumentException(base::Format("invalid enum value {0} of {1}", Value, name));
}

} // namespace config
