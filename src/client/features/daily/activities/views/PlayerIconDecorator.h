// Shows a player's portrait in its frame, with a red dot.
#pragma once

#include "client/features/daily/activities/views/ActivityComponentDecorator.h"

namespace platform::ui {
class Loader;
}

namespace client {

class PlayerIconDecorator : public ActivityComponentDecorator {
public:
    // `redPointState` is asked on every refresh; without it the dot is hidden.
    void RfsIcon(int32_t portraitID, int32_t avatarFrameID, Delegate<bool()> redPointState = {});
    void Refresh() override;

protected:
    void OnInitializeComponent() override;

private:
    Maybe<ui::Controller> noFrame_;
    Maybe<ui::Controller> redPoint_;
    Maybe<ui::Loader> portrait_;
    Maybe<ui::Loader> frame_;
    int32_t portraitID_ = 0;
    int32_t avatarFrameID_ = 0;
    Delegate<bool()> redPointState_;
};

} // namespace client
