// Reads and writes single fields of trigger parameters, for editors that only know the type of a trigger.
//
//   TriggerParam::SetFieldValue(TriggerType::Shake, text, "shakeID", 3)
#pragma once

#include "base/Json.h"
#include "battle/Names.h"

namespace battle {

enum class TriggerType : int32_t;

namespace TriggerParam {

// Returns null for a type without parameters.
const TypeInfo* GetClass(TriggerType type);

// Returns all fields of a trigger's record, or a null value if the text is empty or invalid; the latter is logged.
Json Unpack(TriggerType type, const std::string& json);

// Throw if the type has no parameters or the text is invalid. An unknown field reads as null and can't be set. Derived
// fields, such as the radius of a fan, are updated in the new text.
Json GetFieldValue(TriggerType type, const std::string& json, std::string_view fieldName);
std::string SetFieldValue(TriggerType type, const std::string& json, std::string_view fieldName, const Json& value);

} // namespace TriggerParam

} // namespace battle
