#include "client/features/hall/redeem/RewardSecretModel.h"

#include <algorithm>

namespace client {

MODEL(RewardSecretModel)

using protocol::RewardSecretOrderStatus;

namespace {

ptrdiff_t Place(const RewardSecretResultData& result) {
    using enum RewardSecretOrderStatus;
    constexpr RewardSecretOrderStatus Order[] = {SecretOrderSuccess,     SecretOrderDailyMax, SecretOrderRewardRepeat,
                                                 SecretOrderRewardLimit, SecretOrderError,    SecretOrderSingleMax};
    return std::ranges::find(Order, result.Status) - std::begin(Order);
}

} // namespace

void RewardSecretModel::AddResult(RewardSecretResultData result) {
    results_.insert(std::ranges::upper_bound(results_, Place(result), {}, &Place), std::move(result));
}

RewardSecretModel::Results RewardSecretModel::GetResultList(RewardSecretOrderStatus status) const {
    Results results = results_;
    std::erase_if(results, [&](const RewardSecretResultData& result) { return result.Status != status; });
    return results;
}

RewardSecretModel::Results RewardSecretModel::SuccessResultDataList() const {
    return GetResultList(RewardSecretOrderStatus::SecretOrderSuccess);
}

void RewardSecretModel::ClearResult() {
    results_.clear();
    input_.clear();
}

} // namespace client
