#include "client/ui/common/ConnectTipsView.h"

#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/General.h"

namespace client {

VIEW(ConnectTipsView)

void ConnectTipsView::Show(int32_t tryCount) {
    UIManager::Instance().Show<ConnectTipsView>(tryCount);
}

void ConnectTipsView::Close() {
    UIManager::Instance().Close<ConnectTipsView>();
}

void ConnectTipsView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::General::UI_ConnectTips>();
}

void ConnectTipsView::OnShow() {
    if (int32_t tryCount; TryGetParam(0, tryCount)) UiToolkitExtension::Refresh(main_->m_txtTips, tryCount);
}

} // namespace client
