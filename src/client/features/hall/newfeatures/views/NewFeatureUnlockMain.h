// Presents a new feature's icon and name, and lets the icon fly on a tap.
#pragma once

#include "client/features/hall/newfeatures/views/FeatureFlightView.h"

namespace platform::ui::VFX {
class UI_NewFeatureMain;
}

namespace client {

class NewFeatureUnlockMain final : public FeatureFlightView {
public:
    static void Show(const UnlockFeatureShow& unlockShow, ShowEnd onPlayEnd);

private:
    void OnBind(ui::Component& pane) override;
    void Present(const UnlockFeatureShow& show) override;
    void OnBackgroundClicked();

    Maybe<ui::VFX::UI_NewFeatureMain> main_;
};

} // namespace client
