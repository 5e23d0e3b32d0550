// The server's answer to one redeem code.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "protocol/Types.h"

#include <string>

namespace client {

struct RewardSecretResultData {
    std::string SecretKey;
    StuffData::Stuffs StuffDataList;
    protocol::RewardSecretOrderStatus Status{};
};

RewardSecretResultData ToSecretKeyData(const protocol::RewardSecretResult& result);

} // namespace client
