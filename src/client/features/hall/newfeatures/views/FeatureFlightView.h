// The base of the windows that announce new features.
#pragma once

#include "client/features/hall/newfeatures/views/FlightView.h"

namespace client {

struct UnlockFeatureShow;
using UnlockFeatureShows = std::vector<const UnlockFeatureShow*>;

class FeatureFlightView : public FlightView {
protected:
    // `onPlayEnd` runs once, however the window closes, and also if it can't be opened.
    template <class View>
    static void Open(UnlockFeatureShows shows, ShowEnd onPlayEnd) {
        Open(UIID::GetID<View>(), std::move(shows), std::move(onPlayEnd));
    }
    static void Open(int32_t viewID, UnlockFeatureShows shows, ShowEnd onPlayEnd);

    // Called by Open, with the window on the screen.
    virtual void Present() = 0;
    const UnlockFeatureShows& Shows() const { return shows_; }

private:
    Vector2 Target() const override;

    UnlockFeatureShows shows_;
};

} // namespace client
