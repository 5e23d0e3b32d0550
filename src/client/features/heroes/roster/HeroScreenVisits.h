// Counts for the log what the player looks at during one visit of a hero screen. Nothing leaves the client.
#pragma once

#include <cstdint>
#include <optional>

namespace client {

class HeroScreenVisits {
public:
    void TrackEnterHeroUI() {}
    void TrackViewHero();
    void TrackLeaveHeroUI() { viewHeroCount_ = 0; }

    void TrackEnterAttributeUI(int32_t /*newHeroID*/, int32_t /*heroLv*/) {
        attributeTabPopups_ = attributeTabPopups_.value_or(0);
    }
    void ViewAttributePopupViewInAttributeUI();
    void TrackLeaveAttributeUI() { attributeTabPopups_.reset(); }

    void TrackEnterHeroImproveUI(int32_t /*newHeroID*/, int32_t /*heroLv*/) {
        improveTabPopups_ = improveTabPopups_.value_or(0);
    }
    void ViewAttributePopupViewInImproveUI();
    void TrackLeaveHeroImproveUI(int32_t /*heroLv*/) { improveTabPopups_.reset(); }
    void TrackEnterExpPurchaseUI() {}

    void TrackEnterHeroAwakenUI() {}
    void AddViewAwakenInfoCount();
    void TrackLeaveHeroAwakenUI() { viewAwakenInfoCount_ = 0; }

private:
    int32_t viewHeroCount_ = 0;
    std::optional<int32_t> attributeTabPopups_; // set while the tab is shown
    std::optional<int32_t> improveTabPopups_;
    int32_t viewAwakenInfoCount_ = 0;
};

} // namespace client
