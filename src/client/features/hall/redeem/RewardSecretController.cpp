#include "client/features/hall/redeem/RewardSecretController.h"

#include "base/Logger.h"
#include "client/features/hall/home/HallFlowEvents.h"
#include "client/features/hall/redeem/views/RewardSecretResultView.h"
#include "client/features/items/rewards/views/GeneralRewardView.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/mvc/UIManager.h"

namespace client {

class SecretKeyView;

CONTROLLER(RewardSecretController)

using config::MessageType;
using protocol::RewardSecretOrderStatus;

namespace {

constexpr std::string_view LOG_TAG = "RewardSecretController";

// A code is worth its reward, so the log has only its first letters.
std::string Masked(const std::string& code) {
    return code.substr(0, std::min<size_t>(2, code.size() / 2)) + "***";
}

void LogRefusal(const RewardSecretResultData& result) {
    GAME_WARNING("密令兑换失败,密令状态:{0},密令名称:{1}", result.Status, Masked(result.SecretKey));
}

// Calls back at once for a code that brought nothing.
void ShowRewardView(const RewardSecretResultData& result, Action onClosed) {
    if (result.StuffDataList.empty()) return onClosed();
    GeneralRewardView::ShowWithContent(config::GeneralRewardWnd::RewardSecret, result.StuffDataList, result.SecretKey,
                                       std::move(onClosed));
}

} // namespace

void RewardSecretController::RewardSecret(std::vector<std::string> codes) {
    requests_.Run(Redeem(std::move(codes)));
}

Task<> RewardSecretController::Redeem(std::vector<std::string> codes) {
    GAME_LOG_T(LOG_TAG, "向服务器发送请求,一共发送{0}个密令", codes.size());
    const protocol::RewardSecretOrderC2S request{.Keys = codes};
    model_->RefreshInputSecretKey(std::move(codes));
    const auto reply = co_await requests_.Ask<protocol::MessageID::RewardSecretOrder>(request);
    if (reply.IsDuplicate) co_return;
    if (!reply) {
        GAME_LOG_T(LOG_TAG, "服务器返回错误或返回消息为空");
        MessageBoxView::ShowTips(MessageType::UnknownError, static_cast<int32_t>(reply.Code));
        co_return;
    }
    model_->ClearResult();
    for (const protocol::RewardSecretResult& result : reply->Result) model_->AddResult(ToSecretKeyData(result));
    for (const RewardSecretResultData& result : SuccessList())
        SettlementController::Instance().AddStuffs(result.StuffDataList, config::ItemChangeReason::Other);
    DisposalShow();
}

void RewardSecretController::DisposalShow() {
    if (TotalList().size() == 1) return ShowSingle(TotalList().front());
    if (TotalList().empty()) return;
    for (const RewardSecretResultData& result : TotalList())
        if (result.Status != RewardSecretOrderStatus::SecretOrderSuccess) LogRefusal(result);
    ShowRewardsFrom(0);
}

void RewardSecretController::ShowSingle(const RewardSecretResultData& result) {
    switch (result.Status) {
    case RewardSecretOrderStatus::SecretOrderSuccess:
        UIManager::Instance().Close<SecretKeyView>();
        return ShowRewardView(result, [] { SendViewCmd(UICMD::CheckHallViewAddFlow); });
    case RewardSecretOrderStatus::SecretOrderRewardRepeat:
        MessageBoxView::ShowTips(MessageType::RewardSecretKeyReapetWarning);
        break;
    case RewardSecretOrderStatus::SecretOrderError:
        MessageBoxView::ShowTips(MessageType::RewardSecretKeyErrorWarning);
        break;
    case RewardSecretOrderStatus::SecretOrderDailyMax:
        MessageBoxView::ShowTips(MessageType::RewardSecretKeyReachDailyMax);
        break;
    case RewardSecretOrderStatus::SecretOrderRewardLimit:
        MessageBoxView::ShowTips(MessageType::RewardSecretLimitWarning);
        break;
    default: break;
    }
    LogRefusal(result);
}

void RewardSecretController::ShowRewardsFrom(size_t index) {
    const RewardSecretModel::Results successes = SuccessList();
    if (index >= successes.size()) return RewardSecretResultView::Show();
    ShowRewardView(successes[index], Bind(this, [this, index] { ShowRewardsFrom(index + 1); }));
}

} // namespace client
