// Reads settings from an element's custom data: "speed = 1.5, loop=true". Lines that begin with "#" are comments.
#pragma once

#include "base/EngineLog.h"
#include "client/Names.h"
#include "platform/ui/Component.h"

#include <string>
#include <string_view>

namespace client::FGUIUtility {

inline constexpr char PARAM_SEPARATOR = ',';
inline constexpr char KV_SEPARATOR = '=';

// Returns false and an empty value if there is no such setting.
bool GetParamValueString(const ui::Element& object, std::string_view param, std::string& value);
// Returns the default if the setting is missing or unreadable.
float GetFloatParam(const ui::Element& object, std::string_view param, float defaultValue = 0);
int32_t GetIntParam(const ui::Element& object, std::string_view param, int32_t defaultValue = 0);
bool GetBoolParam(const ui::Element& object, std::string_view param, bool defaultValue = false);

// Logs an error and returns null for a component of another class.
template <class T>
Maybe<T> Cast(ui::Component* component) {
    T* typed = dynamic_cast<T*>(component);
    if (component && !typed)
        EngineLog::Error(std::string(component->ClassName()) + " is fail to TypeCast " + std::string(TypeName<T>()) +
                         "，请检查类型");
    return typed;
}

} // namespace client::FGUIUtility
