/*
 * Fills in the mail address each time the window is shown, and reads it from the config again when
 * the player copies it, so the handler needs nothing from the view.
 */
#include "client/sdk/views/CustomerServiceView.h"

#include "client/services/BuiltInTexts.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/system/Device.h"
#include "ui/SDK.h"

namespace client {

VIEW(CustomerServiceView)

namespace {

std::string ServiceMailbox() {
    // Builds a string of its own, so the result doesn't depend on the config record's lifetime.
    return std::string(std::string_view(config::Global::Define()->CustomerServiceMailbox));
}

} // namespace

void CustomerServiceView::Show() {
    UIManager::Instance().Show<CustomerServiceView>();
}

void CustomerServiceView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::SDK::UI_CustomerServiceWnd>();
    main_->m_BtnClose->OnClick().Set(Bind<&CustomerServiceView::CloseSelf>(this));
    // Captures nothing, so unlike the close button it needs no binding to the view.
    main_->m_BtnCopy->OnClick().Set([] {
        MessageBoxView::ShowTips(TextOf(BuiltInText::MailboxCopied));
        Device::SetClipboard(ServiceMailbox());
    });
}

void CustomerServiceView::OnShow() {
    UiToolkitExtension::RefreshValue(main_->m_TxtMail, "mail", ServiceMailbox());
}

} // namespace client
