// Records as JSON text, and copies of records by way of it.
//
//   std::string text = JsonUtils::ToJson(items);
//   auto copy = JsonUtils::FromJson<std::vector<ChallengeItemData>>(text);
//
// Empty text reads as a record with its defaults. Text that is no JSON throws FormatException.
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
    // A record of a type known at run time only; null when the text holds none.
    static std::shared_ptr<void> FromJson(std::string_view json, const base::TypeInfo& type);

    // What the text holds, or a copy of `obj` when it holds nothing.
    template <class T>
    static T FromJsonOverwrite(std::string_view json, const T& obj) {
        T result{};
        return Read(json, &result, base::TypeOf<T>()) ? result : obj;
    }

private:
    static bool Read(std::string_view json, void* obj, const base::TypeInfo& type);
};

} // namespace engine
