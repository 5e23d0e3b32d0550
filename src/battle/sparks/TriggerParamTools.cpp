#include "battle/sparks/TriggerParamTools.h"

#include "base/Exceptions.h"
#include "battle/config/FrameData.h"
#include "battle/sparks/TriggerParam.h"

namespace battle::TriggerParam {

const TypeInfo* GetClass(TriggerType type) {
    switch (type) {
#define RECORD(name) \
    case TriggerType::name: return &TypeOf<name##Cls>();
        BASE_FOR_EACH(RECORD, PlayEffect, BeginDamageDetection, EndDamageDetection, ColliderPose, Skill,
                      BeginOtherSkillInput, RotateOwenr, ShowWeapon, HideWeapon, BeginMoving, EndMoving, PlaySound,
                      BeginAccumulation, EndAccumulation, Shake, BuffSelf, Node, RemoveBuffSelf, BulletTime)
#undef RECORD
    default: return nullptr;
    }
}

namespace {

// The members of a trigger's record, with those that the text leaves out.
Json Members(TriggerType type, const std::string& json) {
    const TypeInfo* const record = GetClass(type);
    if (!record) throw ArgumentException("triggers of type " + EnumName(type) + " have no parameters");
    const std::unique_ptr<void, void (*)(void*)> value(record->create(), record->destroy);
    if (!json.empty()) Parse(value.get(), *record, json);
    return WriteJson(value.get(), *record);
}

} // namespace

Json GetFieldValue(TriggerType type, const std::string& json, std::string_view fieldName) {
    const Json members = Members(type, json);
    return members.Has(fieldName) ? members[fieldName] : Json();
}

std::string SetFieldValue(TriggerType type, const std::string& json, std::string_view fieldName, const Json& value) {
    Json members = Members(type, json);
    if (members.Has(fieldName)) members.Set(fieldName, value);
    return members.Write();
}

} // namespace battle::TriggerParam
