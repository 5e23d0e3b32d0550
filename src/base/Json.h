// JSON, as a tree and straight to and from records (base/TypeInfo.h).
//
//   std::string text = ToJson(bag);                  members in declaration order, 64-bit integers exact
//   Bag bag = FromJson<Bag>(text);                   unknown members are ignored, missing ones keep their defaults
//   Json::Parse(text)["Names"][0].AsString()         missing members read as null, and null as 0, "" or false
//
// Invalid JSON, or nesting deeper than 200, throws FormatException.
#pragma once

#include "base/TypeInfo.h"

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace base {

class Json {
public:
    using Array = std::vector<Json>;
    using Object = std::vector<std::pair<std::string, Json>>; // in the text's order
    static constexpr int DeepestNesting = 200;

    Json() = default;
    Json(std::nullptr_t) {}
    Json(bool value) : value_(value) {}
    template <std::signed_integral T>
    Json(T value) : value_(static_cast<int64_t>(value)) {}
    template <std::unsigned_integral T>
    requires(!std::same_as<T, bool>) Json(T value) {
        if (static_cast<uint64_t>(value) > INT64_MAX)
            value_ = static_cast<uint64_t>(value);
        else
            value_ = static_cast<int64_t>(value);
    }
    Json(double value) : value_(value) {}
    Json(std::string value) : value_(std::move(value)) {}
    Json(std::string_view value) : value_(std::string(value)) {}
    Json(const char* value) : value_(std::string(value)) {}
    Json(Array value) : value_(std::move(value)) {}
    Json(Object value) : value_(std::move(value)) {}

    static Json Parse(std::string_view text);
    std::string Write(bool isIndented = false) const;

    bool IsNull() const { return std::holds_alternative<std::monostate>(value_); }
    bool IsBool() const { return std::holds_alternative<bool>(value_); }
    bool IsNumber() const { return !IsNull() && !IsBool() && !IsString() && !IsArray() && !IsObject(); }
    bool IsInteger() const {
        return std::holds_alternative<int64_t>(value_) || std::holds_alternative<uint64_t>(value_);
    }
    bool IsAboveInt64() const { return std::holds_alternative<uint64_t>(value_); }
    bool IsString() const { return std::holds_alternative<std::string>(value_); }
    bool IsArray() const { return std::holds_alternative<Array>(value_); }
    bool IsObject() const { return std::holds_alternative<Object>(value_); }

    // A value of another type reads as the default; numbers and numeric strings convert to each other.
    bool AsBool(bool none = false) const;
    int64_t AsInt(int64_t none = 0) const;
    uint64_t AsUInt(uint64_t none = 0) const;
    double AsDouble(double none = 0) const;
    const std::string& AsString() const;
    const Array& AsArray() const;
    const Object& AsObject() const;

    size_t Size() const { return IsObject() ? AsObject().size() : AsArray().size(); }
    const Json& operator[](size_t index) const;
    const Json& operator[](std::string_view key) const;
    const Json& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    const Json& operator[](int index) const { return (*this)[static_cast<size_t>(index)]; }
    bool Has(std::string_view key) const;
    // Turns null into an object, and replaces an existing member.
    Json& Set(std::string_view key, Json value);
    Json& Add(Json value);

    bool operator==(const Json&) const = default;

private:
    std::variant<std::monostate, bool, int64_t, uint64_t, double, std::string, Array, Object> value_;
};

// The untyped forms: a value with its description. `forLog` writes as Dump does.
Json WriteJson(const void* value, const TypeInfo& type, bool forLog = false);
void ReadJson(void* value, const TypeInfo& type, const Json& json);

template <class T>
std::string ToJson(const T& value, bool isIndented = false) {
    return WriteJson(&value, TypeOf<T>()).Write(isIndented);
}
template <class T>
T FromJson(std::string_view text) {
    T value{};
    ReadJson(&value, TypeOf<T>(), Json::Parse(text));
    return value;
}
template <class T>
void ReadJson(T& value, const Json& json) {
    ReadJson(&value, TypeOf<T>(), json);
}

// For logs and dumps: fields marked secret print as "***", enumerations by name.
template <class T>
std::string Dump(const T& value) {
    return WriteJson(&value, TypeOf<T>(), true).Write();
}

} // namespace base
