#include "base/behaviour/Operand.h"

#include "base/math/FP.h"

#include <algorithm>
#include <charconv>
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
bool ParseNumber(std::string_view text, void* value) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), *static_cast<T*>(value));
    return error == std::errc() && end == text.data() + text.size();
}

template <class T>
bool ParseInteger(std::string_view text, const TypeInfo& type, void* value) {
    if (!type.enumeration) return ParseNumber<T>(text, value);
    const auto named = ParseEnum(type.enumeration(), text);
    if (!named || !std::in_range<T>(*named)) return false;
    *static_cast<T*>(value) = static_cast<T>(*named);
    return true;
}

} // namespace

bool detail::ParseValue(std::string_view text, const TypeInfo& type, void* value) {
    if (&type == &TypeOf<FP>()) {
        double number = 0;
        if (!ParseNumber<double>(text, &number)) return false;
        *static_cast<FP*>(value) = number;
        return true;
    }
    switch (type.kind) {
    case Kind::Bool: *static_cast<bool*>(value) = text == "true"; return text == "true" || text == "false";
    case Kind::Int8: return ParseInteger<int8_t>(text, type, value);
    case Kind::UInt8: return ParseInteger<uint8_t>(text, type, value);
    case Kind::Int16: return ParseInteger<int16_t>(text, type, value);
    case Kind::UInt16: return ParseInteger<uint16_t>(text, type, value);
    case Kind::Int32: return ParseInteger<int32_t>(text, type, value);
    case Kind::UInt32: return ParseInteger<uint32_t>(text, type, value);
    case Kind::Int64: return ParseInteger<int64_t>(text, type, value);
    case Kind::UInt64: return ParseInteger<uint64_t>(text, type, value);
    case Kind::Float: return ParseNumber<float>(text, value);
    case Kind::Double: return ParseNumber<double>(text, value);
    case Kind::String: *static_cast<std::string*>(value) = text; return true;
    case Kind::Custom: return type.custom->read(value, text);
    default: return false;
    }
}

} // namespace base::behaviour
