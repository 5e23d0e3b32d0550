// Plays an advertising video with the music silenced. The close button appears when the video has ended.
#pragma once

#include "client/services/VideoResource.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Advertising {
class UI_AdvertisingWnd;
}

namespace client {

class AdvertisingView final : public FGUIBase {
public:
    using FGUIBase::Show;
    // `onWatched` runs when the player closes the window after the video. With `onSkipped` there is a skip button too.
    static void Show(std::string videoName, Action onWatched, Action onSkipped = {});
    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnPrepareCompleted();
    void OnVideoFinished();
    void RefreshCD();
    void OnBtnSoundCall();
    void CloseWith(Action then);

    Maybe<ui::Advertising::UI_AdvertisingWnd> main_;
    VideoResource video_;
    Action onWatched_;
    Action onSkipped_;
};

} // namespace client
