/*
 * Fills a parameter record from JSON by walking the described fields of its type, so one routine
 * serves records of different shapes. Nested records go through the same walk, and JSON members
 * that match no field are ignored. Parse lets errors through, while Read wraps it and turns them
 * into a logged false.
 */
#include "battle/sparks/TriggerParam.h"

#include "base/Exceptions.h"
#include "base/Json.h"
#include "base/Logger.h"

#include <algorithm>

namespace battle::TriggerParam {

namespace {

bool IsSameWord(std::string_view a, std::string_view b) {
    const auto lower = [](char letter) {
        return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 32) : letter;
    };
    return std::ranges::equal(a, b, {}, lower, lower);
}

// An exact match wins even if a differently cased one comes first; among the latter, the first one
// counts.
const Json* Find(const Json& json, std::string_view name) {
    const Json* found = nullptr;
    for (const auto& [key, value] : json.AsObject()) {
        if (key == name) return &value;
        if (!found && IsSameWord(key, name)) found = &value;
    }
    return found;
}

// Converts the name of an enumeration member to its number.
Json Number(const EnumValues& values, const std::string& name) {
    const auto named = std::ranges::find_if(values, [&](const EnumValue& one) { return IsSameWord(one.name, name); });
    if (named == values.end()) throw FormatException("there is no " + name);
    return Json(named->value);
}

void ReadFields(void* record, const TypeInfo& type, const Json& json) {
    if (!json.IsObject()) throw FormatException("it is no object");
    for (const FieldInfo& field : type.fields()) {
        const Json* member = Find(json, field.name);
        if (!member) continue;
        const Kind kind = field.type().kind;
        // Unlike a missing member, a null doesn't keep the default here but fails the whole
        // record.
        if (member->IsNull() && kind != Kind::String && kind != Kind::List)
            throw FormatException("there is no value for " + std::string(field.name));
        if (kind == Kind::Record) {
            ReadFields(field.In(record), field.type(), *member);
            continue;
        }
        // An enumeration can be given by name or by number; only a name has to be converted.
        const bool isName = field.type().enumeration && member->IsString();
        ReadJson(field.In(record), field.type(),
                 isName ? Number(field.type().enumeration(), member->AsString()) : *member);
    }
}

} // namespace

float SkillCls::GetAngleOffset(int32_t triggerIndex) const {
    if (angleOffsets.empty()) return 0;
    const auto last = static_cast<int32_t>(angleOffsets.size()) - 1;
    // With offsets 10 and 20, index 5 gives 20 and index -1 gives 10.
    return angleOffsets[static_cast<size_t>(std::clamp(triggerIndex, 0, last))];
}

void Parse(void* record, const TypeInfo& type, const std::string& json) {
    ReadFields(record, type, Json::Parse(json));
}

// After a failure the record can be partly filled, because fields before the faulty one are
// already written. TryUnpack therefore drops it.
bool Read(void* record, const TypeInfo& type, const std::string& json) {
    if (json.empty()) return false;
    try {
        Parse(record, type, json);
        return true;
    } catch (const Exception& error) {
        GAME_ERROR("Unpack json error:{0}", error.what());
        return false;
    }
}

} // namespace battle::TriggerParam
