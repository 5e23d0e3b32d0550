/*
 * Finds one "key=value" setting in an element's data and converts it to the type asked for.
 * GetParamValueString parses the whole text again on each call and the typed getters build on it,
 * so nothing is cached and a changed text takes effect at the next read.
 */
#include "client/ui/common/FGUIUtility.h"

#include "base/ParseNumber.h"
#include "base/Split.h"

#include <strings.h>

namespace client::FGUIUtility {

namespace {

template <class Number>
Number Read(const ui::Element& object, std::string_view param, Number defaultValue) {
    std::string text;
    if (!GetParamValueString(object, param, text)) return defaultValue;
    return base::ParseNumber<Number>(text).value_or(defaultValue);
}

} // namespace

bool GetParamValueString(const ui::Element& object, std::string_view param, std::string& value) {
    // A string in Data() replaces the custom data entirely, even when it is empty.
    const auto* data = object.Data().As<std::string>();
    std::string settings;
    for (const std::string_view line : Split(data ? *data : object.CustomData(), "\n"))
        if (!line.starts_with('#')) settings += line;
    std::erase_if(settings, [](char letter) { return letter == ' ' || letter == '\t' || letter == '\r'; });
    value.clear();
    for (const std::string_view setting : Split(settings, {&PARAM_SEPARATOR, 1})) {
        const size_t equals = setting.find(KV_SEPARATOR);
        if (equals == setting.npos || equals != setting.rfind(KV_SEPARATOR) || setting.substr(0, equals) != param)
            continue;
        // The first match wins, and "a=" counts as found with an empty value.
        value = setting.substr(equals + 1);
        return true;
    }
    return false;
}

float GetFloatParam(const ui::Element& object, std::string_view param, float defaultValue) {
    return static_cast<float>(Read<double>(object, param, defaultValue));
}

int32_t GetIntParam(const ui::Element& object, std::string_view param, int32_t defaultValue) {
    return static_cast<int32_t>(Read<int64_t>(object, param, defaultValue));
}

bool GetBoolParam(const ui::Element& object, std::string_view param, bool defaultValue) {
    std::string text;
    GetParamValueString(object, param, text);
    // A missing setting leaves the text empty. Anything but "true" or "false", such as "loop=1",
    // therefore gives the default.
    return strcasecmp(text.c_str(), "true") == 0 || (defaultValue && strcasecmp(text.c_str(), "false") != 0);
}

} // namespace client::FGUIUtility
