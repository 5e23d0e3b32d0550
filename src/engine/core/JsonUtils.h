// Converts records to and from JSON text, and copies records through JSON.
//
//   std::string text = JsonUtils::ToJson(items);
//   auto copy = JsonUtils::FromJson<std::vector<ChallengeItemData>>(text);
//
// Empty text gives a record with default values. Invalid JSON throws FormatException.
#pragma once

#include "base/Json.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

class JsonUtils {
public:
    template <class T>
    static std::string ToJson(const T& obj) {
        return base::ToJson(obj);
    }

    template <class T>
    static T FromJson(std::string_view json) {
        T obj{};
        Read(json, &obj, base::TypeOf<T>());
        return obj;
    }
    // For a type known only at run time. Returns null if the text is empty.
    static std::shared_ptr<void> FromJson(std::string_view json, const base::TypeInfo& type);

    // Returns the parsed record, or a copy of `obj` if the text is empty.
    template <class T>
    static T FromJsonOverwrite(std::string_view json, const T& obj) {
        T result{};
        return Read(json, &result, base::TypeOf<T>()) ? result : obj;
    }

private:
    static bool Read(std::string_view json, void* obj, const base::TypeInfo& type);
};

} // namespace engine
