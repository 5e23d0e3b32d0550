// Where the player enters redeem codes, one a line.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::SecretKey {
class UI_SecretKeyMain;
}

namespace client {

class SecretKeyView final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    void CheckSecretKeyNumber();
    void PasteClipboard();
    void SubmitSecretKey();
    void ShowCooldown();

    Maybe<ui::SecretKey::UI_SecretKeyMain> main_;
    int32_t maxSecretKeyNumber_ = 0;
    int64_t lastTimeClickReward_ = 0; // game time
    Subscription cooldown_;
};

} // namespace client
