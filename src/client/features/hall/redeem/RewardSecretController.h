// Redeems codes: grants what they bring, and shows the rewards and the reasons of refusals.
#pragma once

#include "client/features/hall/redeem/RewardSecretModel.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"

namespace client {

class RewardSecretController final : public BaseController<RewardSecretController> {
public:
    // All in one request, as they are.
    void RewardSecret(std::vector<std::string> codes);

    const RewardSecretModel::Results& TotalList() const { return model_->TotalResultDataList(); }
    RewardSecretModel::Results SuccessList() const { return model_->SuccessResultDataList(); }
    // Until the reply arrives.
    const std::vector<std::string>& InputList() const { return model_->InputSecretKeyList(); }

private:
    void OnModuleInitialize() override { model_ = GetModel<RewardSecretModel>(); }
    void OnModuleUninitialize() override { requests_.Cancel(); }

    Task<> Redeem(std::vector<std::string> codes);
    void DisposalShow();
    void ShowSingle(const RewardSecretResultData& result);
    // One window after the other, then the list of all results.
    void ShowRewardsFrom(size_t index);

    Maybe<RewardSecretModel> model_;
    Requests requests_;
};

} // namespace client
