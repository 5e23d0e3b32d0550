// Reads and writes single fields of trigger parameters, for authoring tools that know a trigger only by its type.
//
//   TriggerParam::SetFieldValue(TriggerType::Shake, text, "shakeID", 3)
#pragma once

#include "base/Json.h"
#include "battle/Names.h"

namespace battle {

enum class TriggerType : int32_t;

namespace TriggerParam {

// None for a type without parameters.
const TypeInfo* GetClass(TriggerType type);

// All fields of a trigger's record. No value without a text, and for one that can't be read, which is logged.
Json Unpack(TriggerType type, const std::string& json);

// These throw for such a type, and for a text that can't be read. A field that isn't there has no value, and none is
// set. The new text also tells what follows from the fields, like the radius of a fan.
Json GetFieldValue(TriggerType type, const std::string& json, std::string_view fieldName);
std::string SetFieldValue(TriggerType type, const std::string& json, std::string_view fieldName, const Json& value);

} // namespace TriggerParam

} // namespace battle
