#include "client/features/hall/newfeatures/views/FeatureFlightView.h"

#include "client/features/hall/newfeatures/UnlockFeatureShow.h"

namespace client {

void FeatureFlightView::Open(int32_t viewID, const UnlockFeatureShow& show, ShowEnd onPlayEnd) {
    const auto present = [&show](FlightView& window) {
        auto& view = dynamic_cast<FeatureFlightView&>(window);
        view.show_ = &show;
        view.Present(show);
    };
    FlightView::Open(viewID, present, std::move(onPlayEnd));
}

Vector2 FeatureFlightView::Target() const {
    return show_->GetPosition();
}

} // namespace client
