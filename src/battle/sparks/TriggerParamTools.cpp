/*
 * Gives access to trigger parameters when the record class is known only at run time. GetClass
 * maps the trigger type to a type description, and Record uses that to create, fill, write and
 * destroy an object of the class. The functions below each build a temporary Record, so no state
 * is kept between calls. Text goes in, is converted by the record's fields, and comes out as JSON.
 */
#include "battle/sparks/TriggerParamTools.h"

#include "base/Exceptions.h"
#include "battle/config/FrameData.h"
#include "battle/sparks/TriggerParam.h"

namespace battle::TriggerParam {

const TypeInfo* GetClass(TriggerType type) {
    switch (type) {
// Joins each name with Cls, so Shake selects the description of ShakeCls. A type that isn't in the
// list ends at the default.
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

// A trigger parameter record whose class is selected by the trigger type.
class Record {
public:
    // type_ has to stay declared before value_, because members are initialised in that order and
    // value_ takes create and destroy from type_.
    explicit Record(TriggerType type) : type_(ClassOf(type)), value_(type_.create(), type_.destroy) {}

    bool TryFill(const std::string& json) { return Read(value_.get(), type_, json); }
    // Empty text and a JSON null leave the record as it is. Other invalid text throws, where
    // TryFill would log it and return false.
    void Fill(const std::string& json) {
        if (!json.empty() && !Json::Parse(json).IsNull()) Parse(value_.get(), type_, json);
    }
    Json Fields() const { return WriteJson(value_.get(), type_); }

private:
    static const TypeInfo& ClassOf(TriggerType type) {
        const TypeInfo* const record = GetClass(type);
        if (!record) throw ArgumentException("triggers of type " + EnumName(type) + " have no parameters");
        return *record;
    }

    const TypeInfo& type_;
    const std::unique_ptr<void, void (*)(void*)> value_;
};

// The added names match no field of the two collider records, so ReadFields ignores them when the
// text is read again. They are computed afresh from the size and offset fields.
void AddDerived(Json& members) {
    ColliderPoseCls pose;
    ReadJson(pose, members);
    const auto write = [](const auto& value) { return Json::Parse(ToJson(value)); };
    members.Set("size", write(pose.Size()));
    members.Set("position", write(pose.Position()));
    members.Set("radius", write(pose.Radius()));
    members.Set("inRadius", write(pose.InRadius()));
    members.Set("angle", write(pose.Angle()));
}

} // namespace

Json Unpack(TriggerType type, const std::string& json) {
    Record record(type);
    return record.TryFill(json) ? record.Fields() : Json();
}

Json GetFieldValue(TriggerType type, const std::string& json, std::string_view fieldName) {
    Record record(type);
    record.Fill(json);
    const Json members = record.Fields();
    return members.Has(fieldName) ? members[fieldName] : Json();
}

std::string SetFieldValue(TriggerType type, const std::string& json, std::string_view fieldName, const Json& value) {
    Record record(type);
    record.Fill(json);
    // An unknown name skips the change, but the text is still written anew with all fields of the
    // record.
    if (Json changed = record.Fields(); changed.Has(fieldName)) {
        changed.Set(fieldName, value);
        record.Fill(changed.Write()); // converts the value to the field's type
    }
    Json members = record.Fields();
    if (type == TriggerType::BeginDamageDetection || type == TriggerType::ColliderPose) AddDerived(members);
    return members.Write();
}

} // namespace battle::TriggerParam
