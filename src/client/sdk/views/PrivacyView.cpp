/*
 * Shows the notice and passes a clicked link to the platform as a function number, with an empty
 * string as the argument. The handler is a free function and uses no state of the view.
 */
#include "client/sdk/views/PrivacyView.h"

#include "base/EngineLog.h"
#include "base/ParseNumber.h"
#include "client/sdk/PlatformBridge.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/SDK.h"

namespace client {

VIEW(PrivacyView)

namespace {

// A link's target is the number of one of the platform's extension functions.
void OpenPrivacyLink(ui::EventContext& context) {
    std::string target;
    context.data.TryGet(target);
    // A target "12" calls function 12. Text that isn't a number is logged, and nothing is called.
    const auto function = base::ParseNumber<int32_t>(target);
    if (!function) return EngineLog::Error("解析url失败: " + target);
    PlatformBridge::CallJava("CallExtensionFunc", {Value(*function), Value(std::string())});
}

} // namespace

void PrivacyView::Show() {
    UIManager::Instance().Show<PrivacyView>();
}

void PrivacyView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::SDK::UI_PrivacyWnd>();
    main_->m_BtnClose->OnClick().Set(Bind<&PrivacyView::CloseSelf>(this));
    main_->m_PrivacyCom->m_ContentTxt->OnClickLink().Set(&OpenPrivacyLink);
}

} // namespace client
