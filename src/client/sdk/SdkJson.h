// The JSON texts that are exchanged with the platform.
#pragma once

#include "base/Json.h"
#include "base/Value.h"

#include <string>

namespace client::SdkJson {

// The object's text, as an argument of a platform call.
base::Value Argument(base::Json::Object members);
// Returns null if the text isn't JSON.
base::Json ParseOrNull(const std::string& text);
// The names of a reply's members. Logs show these instead of the reply, which may hold tokens.
std::string MemberNames(const std::string& text);
// These throw FormatException if the member is missing or has another type.
const base::Json& NeededObject(const base::Json& reply, std::string_view member);
const std::string& NeededText(const base::Json& reply, std::string_view member);
double NeededNumber(const base::Json& reply, std::string_view member);
// Truncates and saturates; NaN gives 0.
int32_t ToInt32(double number);

} // namespace client::SdkJson
