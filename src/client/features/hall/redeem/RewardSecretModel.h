// The codes that were redeemed last, and their results.
#pragma once

#include "client/Names.h"
#include "client/features/hall/redeem/RewardSecretResultData.h"
#include "framework/mvc/BaseModel.h"

#include <vector>

namespace client {

class RewardSecretModel final : public BaseModel {
public:
    using Results = std::vector<RewardSecretResultData>;

    void AddResult(RewardSecretResultData result);
    // In the order of arrival.
    Results GetResultList(protocol::RewardSecretOrderStatus status) const;
    Results SuccessResultDataList() const;
    // Successes first, then by reason.
    const Results& TotalResultDataList() const { return results_; }

    const std::vector<std::string>& InputSecretKeyList() const { return input_; }
    void RefreshInputSecretKey(std::vector<std::string> codes) { input_ = std::move(codes); }

    // Forgets the codes and the results.
    void ClearResult();
    void Reset() override { ClearResult(); }

private:
    Results results_;
    std::vector<std::string> input_;
};

} // namespace client
