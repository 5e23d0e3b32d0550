// The base of the windows that announce a new feature.
#pragma once

#include "client/features/hall/newfeatures/views/FlightView.h"

namespace client {

struct UnlockFeatureShow;

class FeatureFlightView : public FlightView {
protected:
    // `onPlayEnd` runs once, however the window closes, and also if it can't be opened.
    template <class View>
    static void Open(const UnlockFeatureShow& show, ShowEnd onPlayEnd) {
        Open(UIID::GetID<View>(), show, std::move(onPlayEnd));
    }
    static void Open(int32_t viewID, const UnlockFeatureShow& show, ShowEnd onPlayEnd);

    // Called by Open, with the window on the screen.
    virtual void Present(const UnlockFeatureShow& show) = 0;

private:
    Vector2 Target() const override;

    const UnlockFeatureShow* show_ = nullptr;
};

} // namespace client
