/*
 * Parses and writes JSON text, converts between JSON value types, and copies C++ values to and
 * from JSON by following their TypeInfo. Parsing feeds RapidJSON's events to a builder that keeps
 * a stack of open containers; writing walks the finished tree recursively. The accessors don't
 * throw on a wrong type but return a fallback, and ReadJson relies on this to keep the current
 * number when the JSON has no usable one. WriteJson and ReadJson switch on the same kinds and
 * recurse into fields, elements and pointees, so a change to one usually needs its counterpart in
 * the other.
 */
#include "base/Json.h"

#include "base/Exceptions.h"
#include "base/ParseNumber.h"

#include <rapidjson/error/en.h>
#include <rapidjson/reader.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace base {

namespace {

// The accessors return references to these shared empty values, so lookups can be chained through
// missing members. Has also recognizes a missing member by the address of this one.
const Json nothing;
const std::string noText;
const Json::Array noArray;
const Json::Object noObject;

// Builds the tree from the parser's events.
class Builder {
public:
    Json root;

    bool Null() { return Put(nullptr); }
    bool Bool(bool value) { return Put(value); }
    bool Int(int value) { return Put(value); }
    // Widened because the upper half of the unsigned range doesn't fit an int.
    bool Uint(unsigned value) { return Put(static_cast<int64_t>(value)); }
    bool Int64(int64_t value) { return Put(value); }
    bool Uint64(uint64_t value) { return Put(value); }
    bool Double(double value) { return Put(value); }
    // RapidJSON calls this only when asked to deliver numbers as strings, which Parse doesn't do.
    bool RawNumber(const char*, rapidjson::SizeType, bool) { return false; }
    bool String(const char* text, rapidjson::SizeType length, bool) { return Put(std::string(text, length)); }
    bool Key(const char* text, rapidjson::SizeType length, bool) {
        // Kept in the open level until the value arrives, which may be a whole container later.
        open_.back().key.assign(text, length);
        return true;
    }
    bool StartObject() { return Open(true); }
    bool StartArray() { return Open(false); }
    bool EndObject(rapidjson::SizeType) { return Close(); }
    bool EndArray(rapidjson::SizeType) { return Close(); }

private:
    // A container whose end hasn't been read yet. Only the member that matches isObject is filled.
    struct Level {
        bool isObject;
        std::string key;
        Json::Object object;
        Json::Array array;
    };

    // Attaches a complete value to the innermost open level, or makes it the root if none is open.
    // For {"a":[1]}, the 1 joins the array, closing the array puts it under "a", and closing the
    // object sets the root. Repeated keys are all kept.
    bool Put(Json value) {
        if (open_.empty())
            root = std::move(value);
        else if (open_.back().isObject)
            open_.back().object.emplace_back(std::move(open_.back().key), std::move(value));
        else
            open_.back().array.push_back(std::move(value));
        return true;
    }
    bool Open(bool isObject) {
        // Returning false stops the parser with a termination error, which Parse reports as
        // nesting that is too deep.
        if (open_.size() >= Json::DeepestNesting) return false;
        open_.push_back({isObject, {}, {}, {}});
        return true;
    }
    bool Close() {
        // Taken off the stack first, so that Put sees the parent as the innermost level.
        Level level = std::move(open_.back());
        open_.pop_back();
        return level.isObject ? Put(std::move(level.object)) : Put(std::move(level.array));
    }

    std::vector<Level> open_;
};

void AppendText(std::string& out, std::string_view text) {
    out += '"';
    // Text before the first character that needs escaping is copied in one piece; the loop handles
    // only the rest.
    const auto firstEscaped = std::ranges::find_if(
        text, [](char c) { return c == '"' || c == '\\' || static_cast<unsigned char>(c) < 0x20; });
    out.append(text.begin(), firstEscaped);
    for (const char c : std::string_view(firstEscaped, text.end())) {
        switch (c) {
        case '"': out += "\\\""; break;
        case '\\': out += "\\\\"; break;
        case '\n': out += "\\n"; break;
        case '\r': out += "\\r"; break;
        case '\t': out += "\\t"; break;
        default:
            if (static_cast<unsigned char>(c) < 0x20) {
                constexpr char digits[] = "0123456789abcdef";
                out += "\\u00";
                out += digits[c >> 4];
                out += digits[c & 15];
            } else {
                out += c;
            }
        }
    }
    out += '"';
}

template <class T>
void AppendNumber(std::string& out, T value) {
    // Enough for any 64-bit integer and for the shortest form of a double, which to_chars writes
    // without regard to the locale.
    char text[32];
    out.append(text, std::to_chars(text, text + sizeof text, value).ptr);
}

// The indent is the current depth, or -1 for compact output, which stays -1 at all depths. Written
// with indent 0, [1] puts the 1 on its own line after two spaces and the closing bracket at the
// margin.
void Append(std::string& out, const Json& json, int indent) {
    const auto newLine = [&](int depth) {
        if (indent < 0) return;
        out += '\n';
        out.append(static_cast<size_t>(depth) * 2, ' ');
    };
    const int inner = indent < 0 ? -1 : indent + 1;
    if (json.IsObject() || json.IsArray()) {
        const bool isObject = json.IsObject();
        out += isObject ? '{' : '[';
        for (size_t i = 0; i < json.Size(); i++) {
            if (i > 0) out += ',';
            newLine(inner);
            if (isObject) {
                const auto& [key, value] = json.AsObject()[i];
                AppendText(out, key);
                out += indent < 0 ? ":" : ": ";
                Append(out, value, inner);
            } else {
                Append(out, json.AsArray()[i], inner);
            }
        }
        // Empty containers stay on one line, as [] or {}.
        if (json.Size() > 0) newLine(indent);
        out += isObject ? '}' : ']';
    } else if (json.IsString()) {
        AppendText(out, json.AsString());
    } else if (json.IsBool()) {
        out += json.AsBool() ? "true" : "false";
    } else if (json.IsNull()) {
        out += "null";
    } else if (json.IsInteger()) {
        // Such a value would come out negative through AsInt.
        if (json.IsAboveInt64())
            AppendNumber(out, json.AsUInt());
        else
            AppendNumber(out, json.AsInt());
    } else if (const double number = json.AsDouble(); std::isfinite(number)) {
        AppendNumber(out, number);
    } else {
        // JSON has no literals for these, so they are written as strings that AsDouble turns back
        // into numbers.
        AppendText(out, std::isnan(number) ? "NaN" : number > 0 ? "Infinity" : "-Infinity");
    }
}

} // namespace

Json Json::Parse(std::string_view text) {
    // Bounded by the size, so the text needn't end with a zero byte.
    rapidjson::MemoryStream stream(text.data(), text.size());
    rapidjson::Reader reader;
    Builder builder;
    // Iterative parsing keeps deep input off the call stack, full precision rounds doubles
    // correctly, and encoding validation rejects malformed UTF-8.
    constexpr unsigned flags =
        rapidjson::kParseFullPrecisionFlag | rapidjson::kParseIterativeFlag | rapidjson::kParseValidateEncodingFlag;
    if (reader.Parse<flags>(stream, builder).IsError()) {
        const auto code = reader.GetParseErrorCode();
        const std::string why =
            code == rapidjson::kParseErrorTermination ? "It is nested too deeply." : rapidjson::GetParseError_En(code);
        throw FormatException("not JSON at byte " + std::to_string(reader.GetErrorOffset()) + ": " + why);
    }
    return std::move(builder.root);
}

std::string Json::Write(bool isIndented) const {
    std::string out;
    Append(out, *this, isIndented ? 0 : -1);
    return out;
}

bool Json::AsBool(bool none) const {
    if (const bool* value = std::get_if<bool>(&value_)) return *value;
    // Works above the int64_t range too: the cast in AsInt keeps the bits, so a nonzero value
    // stays nonzero.
    if (IsInteger()) return AsInt() != 0;
    return none;
}

int64_t Json::AsInt(int64_t none) const {
    if (const auto* value = std::get_if<int64_t>(&value_)) return *value;
    if (const auto* value = std::get_if<uint64_t>(&value_)) return static_cast<int64_t>(*value);
    // Fractions are cut toward zero: 2.9 gives 2. The bound lies just below 2^63, about 9.22e18,
    // because casting a double beyond the range is undefined. NaN fails the comparison and gives
    // the fallback.
    if (const auto* value = std::get_if<double>(&value_))
        return std::fabs(*value) < 9.2e18 ? static_cast<int64_t>(*value) : none;
    if (const auto* value = std::get_if<bool>(&value_)) return *value;
    if (const auto* value = std::get_if<std::string>(&value_)) return ParseNumber<int64_t>(*value).value_or(none);
    return none;
}

uint64_t Json::AsUInt(uint64_t none) const {
    if (const auto* value = std::get_if<uint64_t>(&value_)) return *value;
    if (const auto* value = std::get_if<std::string>(&value_)) return ParseNumber<uint64_t>(*value).value_or(none);
    // The fallback passes through the signed type and back without losing bits. A negative number
    // wraps: -1 becomes 18446744073709551615.
    return static_cast<uint64_t>(AsInt(static_cast<int64_t>(none)));
}

double Json::AsDouble(double none) const {
    if (const auto* value = std::get_if<double>(&value_)) return *value;
    if (const auto* value = std::get_if<uint64_t>(&value_)) return static_cast<double>(*value);
    if (const auto* value = std::get_if<int64_t>(&value_)) return static_cast<double>(*value);
    if (const auto* value = std::get_if<std::string>(&value_)) {
        if (*value == "NaN") return std::nan("");
        if (*value == "Infinity") return INFINITY;
        if (*value == "-Infinity") return -INFINITY;
        return ParseNumber<double>(*value).value_or(none);
    }
    return none;
}

const std::string& Json::AsString() const {
    const auto* value = std::get_if<std::string>(&value_);
    return value ? *value : noText;
}

const Json::Array& Json::AsArray() const {
    const auto* value = std::get_if<Array>(&value_);
    return value ? *value : noArray;
}

const Json::Object& Json::AsObject() const {
    const auto* value = std::get_if<Object>(&value_);
    return value ? *value : noObject;
}

const Json& Json::operator[](size_t index) const {
    const Array& array = AsArray();
    // An index past the end, or a value that isn't an array, gives a null value.
    return index < array.size() ? array[index] : nothing;
}

const Json& Json::operator[](std::string_view key) const {
    // A linear search in which the first of several equal keys wins.
    for (const auto& [name, value] : AsObject())
        if (name == key) return value;
    return nothing;
}

bool Json::Has(std::string_view key) const {
    // Compares addresses, not values, so a member that is present but null still counts.
    return &(*this)[key] != &nothing;
}

Json& Json::Set(std::string_view key, Json value) {
    // Any other kind of value is discarded and replaced by an empty object.
    if (!IsObject()) value_ = Object();
    auto& members = std::get<Object>(value_);
    for (auto& [name, old] : members)
        if (name == key) return old = std::move(value);
    // The reference may dangle once a later Set adds another member.
    return members.emplace_back(std::string(key), std::move(value)).second;
}

Json& Json::Add(Json value) {
    if (!IsArray()) value_ = Array();
    return std::get<Array>(value_).emplace_back(std::move(value));
}

namespace {

// Calls the visitor with a zero of the C++ type that matches the kind; only its type matters.
// Returns false for other kinds, which tells the caller to go on to its own switch.
template <class F>
bool VisitNumber(Kind kind, F&& visit) {
    switch (kind) {
    case Kind::Int8: visit(int8_t()); return true;
    case Kind::UInt8: visit(uint8_t()); return true;
    case Kind::Int16: visit(int16_t()); return true;
    case Kind::UInt16: visit(uint16_t()); return true;
    case Kind::Int32: visit(int32_t()); return true;
    case Kind::UInt32: visit(uint32_t()); return true;
    case Kind::Int64: visit(int64_t()); return true;
    case Kind::UInt64: visit(uint64_t()); return true;
    case Kind::Float: visit(float()); return true;
    case Kind::Double: visit(double()); return true;
    default: return false;
    }
}

// Writes the shortest digits that identify the float, not those of its value as a double.
Json FloatToJson(float value) {
    // As a double, 0.1f is 0.10000000149011612. Printing the float gives "0.1", and parsing that
    // as a double gives a number that is written as 0.1 again.
    char text[32];
    const auto end = std::to_chars(text, text + sizeof text, value).ptr;
    double shortest = value;
    std::from_chars(text, end, shortest);
    return shortest;
}

// JSON member names must be text: an enumeration key becomes its name, a string stays as it is,
// and anything else becomes compact JSON, such as "5" for 5.
std::string KeyText(const void* key, const TypeInfo& type) {
    const Json json = WriteJson(key, type);
    if (type.enumeration) return EnumName(type.enumeration(), json.AsInt());
    return json.IsString() ? json.AsString() : json.Write();
}

bool IsKey(const std::string& name, const TypeInfo& type) {
    // Stays true for kinds that aren't numbers, as the visitor is then not called.
    bool isKey = true;
    VisitNumber(type.kind, [&](auto number) {
        isKey = type.enumeration ? ParseEnum(type.enumeration(), name).has_value()
                                 : ParseNumber<decltype(number)>(name).has_value();
    });
    return isKey;
}

} // namespace

// For the log, enumerations appear by name and secret fields are masked. Otherwise enumerations
// are written as numbers and secrets in full.
Json WriteJson(const void* value, const TypeInfo& type, bool forLog) {
    Json json;
    if (VisitNumber(type.kind, [&](auto one) {
            // The zero that carried the type is overwritten with the actual value.
            one = *static_cast<const decltype(one)*>(value);
            if (forLog && type.enumeration)
                json = EnumName(type.enumeration(), static_cast<int64_t>(one));
            else if constexpr (std::is_same_v<decltype(one), float>)
                json = FloatToJson(one);
            else
                json = Json(one);
        }))
        return json;

    switch (type.kind) {
    case Kind::Bool: return *static_cast<const bool*>(value);
    case Kind::String: return *static_cast<const std::string*>(value);
    case Kind::Custom: return type.custom->write(value);
    case Kind::Record: {
        Json::Object members;
        members.reserve(type.fields().size());
        // A secret field is masked before its value is visited, so nothing nested in it reaches
        // the log either.
        for (const FieldInfo& field : type.fields())
            members.emplace_back(
                field.name, forLog && field.isSecret ? Json("***") : WriteJson(field.In(value), field.type(), forLog));
        return members;
    }
    case Kind::List: {
        Json::Array elements;
        const size_t count = type.count(value);
        elements.reserve(count);
        if (type.each) { // a set, which has no cheap access by index
            // The callback captures nothing, so the vector reaches it through the context pointer.
            // The pointers are used only while the set is unchanged.
            std::vector<const void*> members;
            type.each(value, &members, [](void* context, const void* member, const void*) {
                static_cast<std::vector<const void*>*>(context)->push_back(member);
            });
            for (const void* member : members) elements.push_back(WriteJson(member, type.element(), forLog));
            return elements;
        }
        for (size_t i = 0; i < count; i++) elements.push_back(WriteJson(type.at(value, i), type.element(), forLog));
        return elements;
    }
    case Kind::Map: {
        // Carries through the context pointer what the callback can't capture.
        struct Visitor {
            const TypeInfo& type;
            bool forLog;
            Json::Object members;
        } visitor{type, forLog, {}};
        type.each(value, &visitor, [](void* context, const void* key, const void* element) {
            auto& visitor = *static_cast<Visitor*>(context);
            visitor.members.emplace_back(KeyText(key, visitor.type.key()),
                                         WriteJson(element, visitor.type.element(), visitor.forLog));
        });
        // A member of a local isn't moved implicitly on return, so without the move the whole list
        // would be copied.
        return std::move(visitor.members);
    }
    // A pointer leaves no trace in the JSON: it is written as the value it points to, or as null
    // when it is empty.
    case Kind::Pointer: return type.count(value) ? WriteJson(type.at(value, 0), type.element(), forLog) : Json();
    default: return json;
    }
}

// Updates a value in place. Numbers and booleans keep their current value if the JSON can't be
// converted, whereas strings and containers are reset.
void ReadJson(void* value, const TypeInfo& type, const Json& json) {
    if (VisitNumber(type.kind, [&](auto one) {
            using Number = decltype(one);
            auto& target = *static_cast<Number*>(value);
            if constexpr (std::is_floating_point_v<Number>) {
                // The current value is passed as the fallback.
                target = static_cast<Number>(json.AsDouble(target));
            } else {
                // Accepts a listed name or a number in text; any other text leaves the target
                // unchanged.
                if (type.enumeration && json.IsString()) {
                    if (const auto named = ParseEnum(type.enumeration(), json.AsString()))
                        target = static_cast<Number>(*named);
                    // Leaves only the visitor. VisitNumber still returns true, so the switch below
                    // is skipped.
                    return;
                }
                target = std::is_signed_v<Number> ? static_cast<Number>(json.AsInt(static_cast<int64_t>(target)))
                                                  : static_cast<Number>(json.AsUInt(static_cast<uint64_t>(target)));
            }
        }))
        return;

    switch (type.kind) {
    case Kind::Bool: *static_cast<bool*>(value) = json.AsBool(*static_cast<bool*>(value)); break;
    case Kind::String:
        // Numbers and booleans are accepted as text, so 12 becomes "12". Null, arrays and objects
        // give an empty string.
        if (json.IsNumber() || json.IsBool())
            *static_cast<std::string*>(value) = json.Write();
        else
            *static_cast<std::string*>(value) = json.AsString();
        break;
    case Kind::Custom:
        // Custom types read text: a string's content, or the compact JSON of anything else. Null
        // leaves the value alone.
        if (!json.IsNull()) type.custom->read(value, json.IsString() ? json.AsString() : json.Write());
        break;
    case Kind::Record:
        // Members that the text doesn't contain keep their values.
        for (const auto& [name, member] : json.AsObject()) {
            for (const FieldInfo& field : type.fields()) {
                // Names without a matching field are ignored. A repeated name is read again each
                // time, in the order of the text.
                if (field.name != name) continue;
                ReadJson(field.In(value), field.type(), member);
                break;
            }
        }
        break;
    case Kind::List:
        // Clears the list even if the JSON isn't an array, since AsArray is then empty.
        type.clear(value);
        for (const Json& element : json.AsArray()) {
            // Where append exists, the element is read directly into the place it returns.
            if (type.append) {
                ReadJson(type.append(value), type.element(), element);
                continue;
            }
            // Set elements are immutable, so each one is parsed before it is inserted.
            const std::unique_ptr<void, void (*)(void*)> member(type.element().create(), type.element().destroy);
            ReadJson(member.get(), type.element(), element);
            type.put(value, member.get());
        }
        break;
    case Kind::Map: {
        type.clear(value);
        const TypeInfo& keyType = type.key();
        void* key = keyType.create();
        for (const auto& [name, element] : json.AsObject()) {
            // Without this check, a name that isn't a number would leave the reused key at its
            // previous value, and the element would overwrite the wrong entry.
            if (!IsKey(name, keyType)) continue;
            // The name is passed as a JSON string, which the number branch parses: "5" fills an
            // integer key with 5.
            ReadJson(key, keyType, name);
            ReadJson(type.put(value, key), type.element(), element);
        }
        keyType.destroy(key);
        break;
    }
    case Kind::Pointer:
        type.clear(value);
        // Null leaves the pointer cleared. Otherwise append supplies the object that the JSON is
        // read into.
        if (!json.IsNull()) ReadJson(type.append(value), type.element(), json);
        break;
    default: break;
    }
}

} // namespace base
