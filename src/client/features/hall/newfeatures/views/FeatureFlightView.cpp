#include "client/features/hall/newfeatures/views/FeatureFlightView.h"

#include "client/features/hall/newfeatures/UnlockFeatureShow.h"

namespace client {

void FeatureFlightView::Open(int32_t viewID, UnlockFeatureShows shows, ShowEnd onPlayEnd) {
    const auto present = [&shows](FlightView& window) {
        auto& view = dynamic_cast<FeatureFlightView&>(window);
        view.shows_ = std::move(shows);
        view.Present();
    };
    FlightView::Open(viewID, present, std::move(onPlayEnd));
}

Vector2 FeatureFlightView::Target() const {
    return shows_.front()->GetPosition();
}

} // namespace client
