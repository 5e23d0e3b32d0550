// The opening story, once for each new player. A touch shows the button that skips it.
//
//   StoryVideoView::Show(1, [](bool isSkipped) { ... });
#pragma once

#include "client/services/VideoResource.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::General {
class UI_BtnDownload;
}
namespace platform::ui::GuideNewPlayer {
class UI_StoryVideoWnd;
}

namespace client {

class StoryVideoView final : public FGUIBase {
public:
    using CompleteCall = Delegate<void(bool)>;

    using FGUIBase::Show;
    // `completeCall` also runs if the story or its video is missing.
    static void Show(int32_t videoID, CompleteCall completeCall);
    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void PlayMusic(const std::string& sound);
    void ShowVoiceLine(const std::string& item);
    void OnVideoFinished(bool isSkipped);

    Maybe<ui::GuideNewPlayer::UI_StoryVideoWnd> main_;
    Maybe<ui::General::UI_BtnDownload> btnDownload_;
    VideoResource video_;
};

} // namespace client
