// JSON encoding: names in lowerCamelCase, 64-bit integers as strings, defaults omitted. Used by logs, and by stores to
// save requests.
#include "protocol/Schema.h"

#include "base/Json.h"
#include "base/ParseNumber.h"

#include <charconv>
#include <cmath>

namespace protocol {

namespace {

using base::FormatException;
using base::Json;

// Declared ahead because WriteValue and WriteMessage call each other for nested messages.
Json WriteMessage(const MessageType& type, const void* message, Secrets secrets);

// Writes the shortest number that is read back as the same float.
Json WriteFloat(float value) {
    // JSON has no number literals for these values, so they become texts, which ReadFloat accepts
    // again.
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    // Going through the shortest decimal text keeps 0.1f as 0.1. Converting the float to double
    // directly would give 0.10000000149011612.
    char text[32];
    const char* end = std::to_chars(text, text + sizeof text, value).ptr;
    double number = 0;
    std::from_chars(text, end, number);
    return number;
}

Json WriteValue(Kind kind, const Field& field, const void* value, Secrets secrets) {
    switch (kind) {
    case Kind::Int32: return Load<int32_t>(value);
    case Kind::UInt32: return Load<uint32_t>(value);
    // Many JSON readers hold numbers as doubles, which are exact only up to 2^53; a text keeps all
    // digits.
    case Kind::Int64: return std::to_string(Load<int64_t>(value));
    case Kind::UInt64: return std::to_string(Load<uint64_t>(value));
    case Kind::Bool: return Load<bool>(value);
    case Kind::Float: return WriteFloat(Load<float>(value));
    case Kind::String: return *static_cast<const std::string*>(value);
    case Kind::Message: return WriteMessage(*field.message, value, secrets);
    case Kind::Enum: break;
    }
    // Only enums get here. A value without a name is written as its number, so it isn't lost;
    // ReadValue accepts both forms.
    const int32_t number = Load<int32_t>(value);
    for (const base::EnumValue& one : field.names())
        if (one.value == number) return one.name;
    return number;
}

// Member names in JSON must be texts. A key that is already a text is used without quotes, and an
// Int32 key 7 becomes "7", which ReadMap converts back.
std::string KeyText(const Field& field, const void* key) {
    const Json json = WriteValue(field.keyKind, field, key, Secrets::Shown);
    return json.IsString() ? json.AsString() : json.Write();
}

// Returns a null Json for a field that is to be omitted, and WriteMessage then skips it. Only the
// field as a whole is omitted: the list [0, 5] keeps its zero, because dropping it would shift the
// other elements.
Json WriteField(const Field& field, const void* value, Secrets secrets) {
    if (field.list) {
        Json::Array list;
        auto* element = static_cast<const std::byte*>(field.list->first(value));
        // The element type is unknown here, so the pointer advances by the stride in bytes.
        for (size_t i = field.list->count(value); i > 0; i--, element += field.list->stride)
            list.push_back(WriteValue(field.kind, field, element, secrets));
        return list.empty() ? Json() : Json(std::move(list));
    }
    if (field.map) {
        Json::Object map;
        EachPair(*field.map, value, [&](const void* key, const void* one) {
            map.emplace_back(KeyText(field, key), WriteValue(field.kind, field, one, secrets));
        });
        return map.empty() ? Json() : Json(std::move(map));
    }
    if (field.kind == Kind::Message) {
        // The presence of a part matters, not its content: a part with only default values is
        // still written, as an empty object.
        const void* part = PartIn(value);
        return part ? WriteMessage(*field.message, part, secrets) : Json();
    }
    return IsDefault(field.kind, value) ? Json() : WriteValue(field.kind, field, value, secrets);
}

Json WriteMessage(const MessageType& type, const void* message, Secrets secrets) {
    Json::Object members;
    for (const Field& field : type.fields) {
        Json value = WriteField(field, field.In(message), secrets);
        if (value.IsNull()) continue;
        // Runs after the null test, so an unset secret stays omitted instead of looking set. The
        // mask replaces the whole value, including lists and nested parts, so text written with
        // Secrets::Hidden can't restore the message.
        if (field.isSecret && secrets == Secrets::Hidden) value = "***";
        members.emplace_back(std::string(field.jsonName), std::move(value));
    }
    return members;
}

[[noreturn]] void Unreadable(const Field& field) {
    throw FormatException("the field " + std::string(field.name) + " has a value of another kind");
}

template <class T>
T ReadInteger(const Field& field, const Json& json) {
    // A number that doesn't fit T is never truncated: 3000000000 for an Int32 field fails both
    // range tests, has no text to parse and ends in Unreadable.
    if (json.IsInteger() && !json.IsAboveInt64() && std::in_range<T>(json.AsInt())) return static_cast<T>(json.AsInt());
    // Values above the int64 range need AsUInt, and only uint64_t can hold them.
    if (json.IsAboveInt64() && std::in_range<T>(json.AsUInt())) return static_cast<T>(json.AsUInt());
    const auto value = base::ParseNumber<T>(json.AsString()); // empty unless it is a text
    if (!value) Unreadable(field);
    return *value;
}

float ReadFloat(const Field& field, const Json& json) {
    if (json.IsNumber()) return static_cast<float>(json.AsDouble());
    const auto value = base::ParseNumber<float>(json.AsString()); // also NaN and Infinity
    if (!value) Unreadable(field);
    return *value;
}

void ReadMessage(const MessageType& type, void* message, const Json& json);

void ReadValue(Kind kind, const Field& field, void* value, const Json& json) {
    switch (kind) {
    case Kind::Int32: Store(value, ReadInteger<int32_t>(field, json)); break;
    case Kind::UInt32: Store(value, ReadInteger<uint32_t>(field, json)); break;
    case Kind::Int64: Store(value, ReadInteger<int64_t>(field, json)); break;
    case Kind::UInt64: Store(value, ReadInteger<uint64_t>(field, json)); break;
    case Kind::Float: Store(value, ReadFloat(field, json)); break;
    case Kind::Message: ReadMessage(*field.message, value, json); break;
    case Kind::Bool:
        if (!json.IsBool()) Unreadable(field);
        Store(value, json.AsBool());
        break;
    case Kind::String:
        if (!json.IsString()) Unreadable(field);
        *static_cast<std::string*>(value) = json.AsString();
        break;
    case Kind::Enum:
        // Tries the name first. A text that is no known name may still be a number, such as "5";
        // otherwise ReadInteger throws.
        if (const auto named = json.IsString() ? base::ParseEnum(field.names(), json.AsString()) : std::nullopt)
            Store(value, static_cast<int32_t>(*named));
        else
            Store(value, ReadInteger<int32_t>(field, json));
    }
}

void ReadMap(const Field& field, void* map, const Json& json) {
    if (!json.IsObject()) Unreadable(field);
    for (const auto& [name, value] : json.AsObject()) {
        std::string text;
        // Scratch space for a key that isn't a text, large and aligned enough for a 64-bit number.
        // A string key needs a constructed std::string instead, hence the two variables.
        alignas(8) std::byte number[8] = {};
        void* key = field.keyKind == Kind::String ? static_cast<void*>(&text) : number;
        // The member name is passed as a JSON text, so a numeric key such as "7" takes the text
        // path of ReadInteger.
        ReadValue(field.keyKind, field, key, name);
        ReadValue(field.kind, field, field.map->put(map, key), value);
    }
}

// Unknown members are ignored, because they come from another version.
void ReadMessage(const MessageType& type, void* message, const Json& json) {
    if (!json.IsObject()) throw FormatException("a message of type " + std::string(type.name) + " is no object");
    for (const Field& field : type.fields) {
        // Accepts the schema name as well as the lowerCamelCase one. If both are there, the latter
        // wins, even if it is null.
        const Json& value = json.Has(field.jsonName) ? json[field.jsonName] : json[field.name];
        // A null or missing member leaves the field as it was, so it can't clear a value that is
        // already in the message.
        if (value.IsNull()) continue;
        void* to = field.In(message);
        if (field.map) {
            ReadMap(field, to, value);
        } else if (field.list) {
            if (!value.IsArray()) Unreadable(field);
            // Elements are appended, so reading into a message that already has a list extends
            // that list.
            for (const Json& one : value.AsArray()) ReadValue(field.kind, field, field.list->append(to), one);
        } else {
            // A single message field holds an optional part, which has to exist before it can be
            // filled. An empty object therefore still makes the part present.
            ReadValue(field.kind, field, field.kind == Kind::Message ? MakePart(*field.message, to) : to, value);
        }
    }
}

} // namespace

// Only the fields of the schema are written. The bytes kept in UnknownFields are left out, so they
// don't survive a round trip through JSON.
std::string ToJson(const MessageType& type, const void* message, Secrets secrets) {
    return WriteMessage(type, message, secrets).Write();
}

// Reads on top of the current content of the message. If a field turns out to be unreadable, the
// exception leaves the fields before it already changed.
void FromJson(const MessageType& type, void* into, std::string_view text) {
    ReadMessage(type, into, Json::Parse(text));
}

} // namespace protocol
