// Plays a video again and again until the player closes it.
#pragma once

#include "client/services/VideoResource.h"
#include "client/ui/common/FGUIBase.h"

namespace client {

class PlayVideoView final : public FGUIBase {
public:
    // `closeCall` runs when the player closes the window.
    static void Show(std::string videoName, Action closeCall = {});
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    VideoResource video_;
    Action closeCall_;
};

} // namespace client
