// The text formats that data, logs and views use.
//
//   Format("{0} of {1:f2} at {2:X6}, {3:P1}, {4:00}", name, share, colour, rate, month)
//
// Format never throws on bad input: an invalid pattern is returned unchanged, with a warning in the engine log, and
// inserted texts are never parsed as patterns. To make a type printable, define `std::string ToText(const T&)` or, for
// numbers, `FormatArg DescribeArg(const T&)` in its namespace.
#pragma once

#include "base/Enum.h"
#include "base/TypeName.h"
#include "base/Value.h"

#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace base {

struct FormatArg {
    enum class Kind : uint8_t { Null, Integer, Float, Double, Text, Other };

    Kind kind = Kind::Null;
    uint8_t bytes = 8; // of an integer; in X, negative numbers print as two's complement
    int64_t integer = 0;
    bool isUnsigned = false;
    double number = 0;
    std::string_view text;
    const void* object = nullptr; // printed by `print`; an enumeration prints its name, and its number in D and X
    std::string (*print)(const void*) = nullptr;
};

template <class T>
FormatArg MakeArg(const T& value);

namespace detail {

template <class T>
concept HasToText = requires(const T& value) {
    { ToText(value) } -> std::convertible_to<std::string>;
};
// Matches the exact type only, because integers convert implicitly to other number types.
template <class T>
concept HasDescribeArg = std::is_class_v<T> && requires(const T& value) {
    { DescribeArg(value) } -> std::same_as<FormatArg>;
};

} // namespace detail

std::string FormatArgs(std::string_view pattern, std::span<const FormatArg> args);
// Returns false and writes nothing if the pattern is invalid.
bool TryFormatArgs(std::string& out, std::string_view pattern, std::span<const FormatArg> args);
void AppendArg(std::string& out, const FormatArg& arg, std::string_view spec = {});

template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
    const FormatArg list[sizeof...(Args) + 1] = {MakeArg(args)...};
    return FormatArgs(pattern, std::span(list, sizeof...(Args)));
}
std::string FormatValues(std::string_view pattern, std::span<const Value> args);

// A value as "{0}" prints it.
template <class T>
std::string TextOf(const T& value) {
    std::string text;
    AppendArg(text, MakeArg(value));
    return text;
}

template <class T>
FormatArg MakeArg(const T& value) {
    FormatArg arg;
    if constexpr (std::is_same_v<T, Value>) {
        return value.Arg();
    } else if constexpr (std::is_same_v<T, std::nullptr_t>) {
        return arg;
    } else if constexpr (detail::HasDescribeArg<T>) {
        return DescribeArg(value);
    } else if constexpr (std::is_same_v<T, bool>) {
        arg.kind = FormatArg::Kind::Text;
        arg.text = value ? "True" : "False";
    } else if constexpr (std::is_same_v<T, char>) {
        arg.kind = FormatArg::Kind::Text;
        arg.text = {&value, 1};
    } else if constexpr (std::is_integral_v<T>) {
        arg.kind = FormatArg::Kind::Integer;
        arg.integer = static_cast<int64_t>(value);
        arg.isUnsigned = std::is_unsigned_v<T>;
        arg.bytes = sizeof(T);
    } else if constexpr (std::is_floating_point_v<T>) {
        arg.kind = std::is_same_v<T, float> ? FormatArg::Kind::Float : FormatArg::Kind::Double;
        arg.number = static_cast<double>(value);
    } else if constexpr (std::is_enum_v<T>) {
        arg.kind = FormatArg::Kind::Integer;
        arg.integer = static_cast<int64_t>(value);
        arg.bytes = sizeof(T);
        if constexpr (NamedEnum<T>) {
            arg.object = &value;
            arg.print = [](const void* one) { return EnumName(*static_cast<const T*>(one)); };
        }
    } else if constexpr (std::is_convertible_v<const T&, std::string_view>) {
        arg.kind = FormatArg::Kind::Text;
        arg.text = value;
    } else if constexpr (detail::HasToText<T>) {
        arg.kind = FormatArg::Kind::Other;
        arg.object = &value;
        arg.print = [](const void* one) -> std::string { return ToText(*static_cast<const T*>(one)); };
    } else if constexpr (std::is_convertible_v<const T&, const Object*>) {
        arg.kind = FormatArg::Kind::Other;
        arg.object = static_cast<const Object*>(value);
        arg.print = [](const void* one) {
            const auto* object = static_cast<const Object*>(one);
            return object ? object->ToString() : std::string();
        };
    } else {
        arg.kind = FormatArg::Kind::Text;
        arg.text = TypeName<T>();
    }
    return arg;
}

} // namespace base
