// The card of another player, with what the player can do about them.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Social {
class UI_PlayerInfoPopup;
}

namespace client {

struct UserBaseInfo;

class PlayerInfoPopupView final : public FGUIBase {
public:
    static void Show(int64_t uid);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    // Shows a placeholder until the profile has arrived.
    void Refresh();
    void RefreshButtons(const Ref<UserBaseInfo>& user);
    void Block(const Ref<UserBaseInfo>& user);
    void Unblock(const Ref<UserBaseInfo>& user);
    void StartPrivateChat(const Ref<UserBaseInfo>& user);

    Maybe<ui::Social::UI_PlayerInfoPopup> main_;
    int64_t uid_ = 0;
};

} // namespace client
