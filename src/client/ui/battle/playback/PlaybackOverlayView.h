// The controls of a playback: slower, faster and pause. A death or a cleared room returns to normal speed.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::BattleInside {
class UI_PlaybackControl;
}

namespace client {

class PlaybackOverlayView final : public FGUIBase {
public:
    static void Show();

    // The battle view behind it pauses.
    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    void SetPlaybackTimeScale(float scale);
    static Task<> UpdatePlaybackTimeScale();

    Maybe<ui::BattleInside::UI_PlaybackControl> control_;
};

} // namespace client
