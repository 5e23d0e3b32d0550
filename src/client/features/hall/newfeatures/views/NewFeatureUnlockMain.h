// Presents the icons and names of new features, and lets the icons fly on a tap.
#pragma once

#include "client/features/hall/newfeatures/views/FeatureFlightView.h"

namespace platform::ui::VFX {
class UI_NewFeatureMain;
}

namespace client {

class NewFeatureUnlockMain final : public FeatureFlightView {
public:
    static void Show(UnlockFeatureShows shows, ShowEnd onPlayEnd);

private:
    void OnBind(ui::Component& pane) override;
    void Present() override;
    std::vector<Flight> Flights() const override;
    void OnBackgroundClicked();

    Maybe<ui::VFX::UI_NewFeatureMain> main_;
};

} // namespace client
