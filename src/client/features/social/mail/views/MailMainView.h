// The mail box, with a page for the producer's mails.
#pragma once

#include "client/features/social/mail/MailModel.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Mail {
class UI_MailMain;
}

namespace client {

class MailMainView final : public FGUIBase {
public:
    static void Show();
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnResume() override;
    void OnCmd(const ViewCmd& cmd) override;
    void OnModelChangedEvent(const ModelEventArgs& args) override;

    void Refresh();
    void RefreshOnExpiry();
    // Static, so that the row handlers need to hold the mail but not the view.
    static void OnClickMail(const Ref<MailData>& mail);
    void ClaimAll();
    void DeleteAll();

    Maybe<ui::Mail::UI_MailMain> main_;
    // Replaced as a whole by Refresh, so don't keep references into it.
    MailModel::Mails mailList_;
    // Hold the red dot bindings made in OnBind for as long as the view object exists.
    Subscription normalDot_;
    Subscription importantDot_;
};

} // namespace client
