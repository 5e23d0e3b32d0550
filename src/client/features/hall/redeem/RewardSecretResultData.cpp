#include "client/features/hall/redeem/RewardSecretResultData.h"

#include "client/features/items/stuff/StuffTranslator.h"

namespace client {

RewardSecretResultData ToSecretKeyData(const protocol::RewardSecretResult& result) {
    return {result.Key, StuffTranslator::ToGamePlay(result.StuffList), result.Status};
}

} // namespace client
