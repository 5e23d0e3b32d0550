// What became of each of several redeem codes.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::SecretKey {
class UI_RewardSecretResultMain;
}

namespace client {

class RewardSecretResultView final : public FGUIBase {
public:
    static void Show();
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    Maybe<ui::SecretKey::UI_RewardSecretResultMain> main_;
};

} // namespace client
