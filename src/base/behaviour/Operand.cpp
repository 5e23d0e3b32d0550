#include "base/behaviour/Operand.h"

#include "base/ParseNumber.h"
#include "base/math/FP.h"

#include <algorithm>
#include <utility>

namespace base::behaviour {

const Member* AgentClass::Find(std::string_view member) const {
    for (const AgentClass* one = this; one; one = one->base) {
        const auto found = std::ranges::find(one->members, member, &Member::name);
        if (found != one->members.end()) return &*found;
    }
    return nullptr;
}

bool AgentClass::Is(const AgentClass& other) const {
    for (const AgentClass* one = this; one; one = one->base)
        if (one == &other) return true;
    return false;
}

namespace {

template <class T>
bool ReadNumber(std::string_view text, void* value) {
    const auto number = ParseNumber<T>(text);
    if (number) *static_cast<T*>(value) = *number;
    return number.has_value();
}

template <class T>
bool ReadInteger(std::string_view text, const TypeInfo& type, void* value) {
    if (!type.enumeration) return ReadNumber<T>(text, value);
    const auto named = ParseEnum(type.enumeration(), text);
    if (!named || !std::in_range<T>(*named)) return false;
    *static_cast<T*>(value) = static_cast<T>(*named);
    return true;
}

} // namespace

bool detail::ParseValue(std::string_view text, const TypeInfo& type, void* value) {
    if (&type == &TypeOf<FP>()) {
        const auto number = ParseNumber<double>(text);
        if (number) *static_cast<FP*>(value) = *number;
        return number.has_value();
    }
    switch (type.kind) {
    case Kind::Bool: *static_cast<bool*>(value) = text == "true"; return text == "true" || text == "false";
    case Kind::Int8: return ReadInteger<int8_t>(text, type, value);
    case Kind::UInt8: return ReadInteger<uint8_t>(text, type, value);
    case Kind::Int16: return ReadInteger<int16_t>(text, type, value);
    case Kind::UInt16: return ReadInteger<uint16_t>(text, type, value);
    case Kind::Int32: return ReadInteger<int32_t>(text, type, value);
    case Kind::UInt32: return ReadInteger<uint32_t>(text, type, value);
    case Kind::Int64: return ReadInteger<int64_t>(text, type, value);
    case Kind::UInt64: return ReadInteger<uint64_t>(text, type, value);
    case Kind::Float: return ReadNumber<float>(text, value);
    case Kind::Double: return ReadNumber<double>(text, value);
    case Kind::String: *static_cast<std::string*>(value) = text; return true;
    case Kind::Custom: return type.custom->read(value, text);
    default: return false;
    }
}

} // namespace base::behaviour
