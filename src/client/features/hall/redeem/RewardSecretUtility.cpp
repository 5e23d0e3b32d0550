#include "client/features/hall/redeem/RewardSecretUtility.h"

#include <algorithm>

namespace client::RewardSecretUtility {

std::vector<std::string> String2List(std::string_view secretKeyStr) {
    std::vector<std::string> codes;
    std::string code;
    for (const char letter : secretKeyStr) {
        if (letter == '\r' || letter == '\n') {
            if (!code.empty()) codes.push_back(std::exchange(code, {}));
        } else if (letter != ' ') {
            code += letter;
        }
    }
    if (!code.empty()) codes.push_back(code);
    return codes;
}

std::vector<std::string> String2Set(std::string_view secretKeyStr) {
    std::vector<std::string> distinct;
    for (std::string& code : String2List(secretKeyStr))
        if (std::ranges::find(distinct, code) == distinct.end()) distinct.push_back(std::move(code));
    return distinct;
}

int32_t GetCount(std::string_view secretKeyStr) {
    return static_cast<int32_t>(String2List(secretKeyStr).size());
}

int32_t ResultStatus2ControllerIndex(protocol::RewardSecretOrderStatus status) {
    const auto value = static_cast<int32_t>(status);
    return value >= 1 && value <= 5 ? value : 0;
}

} // namespace client::RewardSecretUtility
