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

const Json* Find(const Json& json, std::string_view name) {
    const Json* found = nullptr;
    for (const auto& [key, value] : json.AsObject()) {
        if (key == name) return &value;
        if (!found && IsSameWord(key, name)) found = &value;
    }
    return found;
}

void ReadFields(void* record, const TypeInfo& type, const Json& json) {
    if (!json.IsObject()) throw FormatException("it is no object");
    for (const FieldInfo& field : type.fields()) {
        const Json* member = Find(json, field.name);
        if (!member) continue;
        const Kind kind = field.type().kind;
        if (member->IsNull() && kind != Kind::String && kind != Kind::List)
            throw FormatException("there is no value for " + std::string(field.name));
        ReadJson(field.In(record), field.type(), *member);
    }
}

} // namespace

bool Read(void* record, const TypeInfo& type, const std::string& json) {
    if (json.empty()) return false;
    try {
        ReadFields(record, type, Json::Parse(json));
        return true;
    } catch (const Exception& error) {
        if (Logger::Inst) Logger::Inst->Error("Unpack json error:{0}", error.what());
        return false;
    }
}

} // namespace battle::TriggerParam
