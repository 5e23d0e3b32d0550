// The redeem codes in a text that the player typed or pasted, one a line. Blanks are ignored.
#pragma once

#include "protocol/Types.h"

#include <string>
#include <string_view>
#include <vector>

namespace client::RewardSecretUtility {

std::vector<std::string> String2List(std::string_view secretKeyStr);
// Each code once, in order of first appearance.
std::vector<std::string> String2Set(std::string_view secretKeyStr);
// Counts repeated codes too.
int32_t GetCount(std::string_view secretKeyStr);
// The page of a result row.
int32_t ResultStatus2ControllerIndex(protocol::RewardSecretOrderStatus status);

} // namespace client::RewardSecretUtility
