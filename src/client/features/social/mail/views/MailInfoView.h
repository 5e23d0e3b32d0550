// One mail with its items.
#pragma once

#include "client/features/social/mail/MailData.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Mail {
// A declaration is enough for the member below; the source file includes the full type.
class UI_MailInfoView;
}

namespace client {

class MailInfoView final : public FGUIBase {
public:
    static void Show(const Ref<MailData>& mail);
    Maybe<MailData> Mail() const { return mail_.Get(); }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    void Refresh();
    void CloseOnExpiry();
    void Claim();
    void OnClaimed(const StuffData::Stuffs& gained);
    void Delete();

    Maybe<ui::Mail::UI_MailInfoView> main_;
    // Keeps the mail even after the model has replaced or removed it.
    Ref<MailData> mail_;
    // Prepared once per opening and used again by each Refresh.
    StuffData::Stuffs items_;
};

} // namespace client
