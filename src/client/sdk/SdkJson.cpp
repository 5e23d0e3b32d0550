/*
 * Writes arguments for the platform as JSON and reads its replies, either leniently, with null for
 * bad text, or strictly, with an exception.
 */
#include "client/sdk/SdkJson.h"

#include "base/Exceptions.h"

#include <algorithm>
#include <cmath>

namespace client::SdkJson {

using base::FormatException;
using base::Json;

base::Value Argument(Json::Object members) {
    return base::Value(Json(std::move(members)).Write());
}

Json ParseOrNull(const std::string& text) {
    try {
        return Json::Parse(text);
    } catch (const FormatException&) {
        return {};
    }
}

std::string MemberNames(const std::string& text) {
    const Json reply = ParseOrNull(text);
    std::string names;
    // {"a":1,"b":2} gives "{a b}": names only, never values.
    for (const auto& [name, value] : reply.AsObject()) names += (names.empty() ? "" : " ") + name;
    return "{" + names + "}";
}

// The result refers into `reply`, which must outlive it; the same holds for NeededText.
const Json& NeededObject(const Json& reply, std::string_view member) {
    if (!reply[member].IsObject()) throw FormatException(std::string(member) + " is missing");
    return reply[member];
}

const std::string& NeededText(const Json& reply, std::string_view member) {
    if (!reply[member].IsString()) throw FormatException(std::string(member) + " is not a text");
    return reply[member].AsString();
}

double NeededNumber(const Json& reply, std::string_view member) {
    if (!reply[member].IsNumber()) throw FormatException(std::string(member) + " is not a number");
    return reply[member].AsDouble();
}

int32_t ToInt32(double number) {
    // NaN is caught first, since clamp would pass it on to an undefined cast. 3e9 gives
    // 2147483647, and -1.9 gives -1.
    return std::isnan(number) ? 0 : static_cast<int32_t>(std::clamp<double>(number, INT32_MIN, INT32_MAX));
}

} // namespace client::SdkJson
