#include "client/features/hall/redeem/views/RewardSecretResultView.h"

#include "client/features/hall/home/HallFlowEvents.h"
#include "client/features/hall/redeem/RewardSecretController.h"
#include "client/features/hall/redeem/RewardSecretUtility.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/UIManager.h"
#include "ui/SecretKey.h"

namespace client {

VIEW(RewardSecretResultView)

void RewardSecretResultView::Show() {
    UIManager::Instance().Show<RewardSecretResultView>();
}

void RewardSecretResultView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::SecretKey::UI_RewardSecretResultMain>();
    main_->m_ButtonBack->OnClick().Set(Bind<&RewardSecretResultView::CloseSelf>(this));
}

void RewardSecretResultView::OnShow() {
    const RewardSecretController& controller = RewardSecretController::Instance();
    using ui::SecretKey::UI_RewardLine;
    FillList<UI_RewardLine>(
        main_->m_ListRewardResult, controller.TotalList(),
        [](UI_RewardLine& row, const RewardSecretResultData& result) {
            UiToolkitExtension::RefreshValue(row.m_TextName, "name", result.SecretKey);
            row.m_ResultController->SetSelectedIndex(RewardSecretUtility::ResultStatus2ControllerIndex(result.Status));
        });
    UiToolkitExtension::RefreshValues(main_->m_TextRewadResult, {{"totalCount", controller.TotalList().size()},
                                                                 {"successCount", controller.SuccessList().size()}});
}

void RewardSecretResultView::CloseSelf() {
    SendViewCmd(UICMD::CheckHallViewAddFlow);
    FGUIBase::CloseSelf();
}

} // namespace client
