// Only the flight of a new feature's icon, for shows that presented the feature in a window of its own.
#pragma once

#include "client/features/hall/newfeatures/views/FeatureFlightView.h"

namespace client {

class OnlyFlyMain final : public FeatureFlightView {
public:
    static void Show(const UnlockFeatureShow& show, ShowEnd onPlayEnd);

private:
    void Present() override;
};

} // namespace client
