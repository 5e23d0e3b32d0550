// The start-up screen: a progress bar and a line of text. Stages update it through LoadMessage.h; it reports taps and
// the back key to them.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::PreLoad {
class UI_PreLoadingMain;
}

namespace client {

class LoadMessage;

class PreLoadingView final : public FGUIBase {
public:
    static void Show();

    // `progress` is a percentage. With `anim` the bar takes `duration` seconds to get there.
    void SetProgress(int32_t progress, float duration, bool anim);
    void SetProgressVisible(bool visible);
    void SetTipVisible(bool visible);

    bool OnEscapeButtonDown() override;

private:
    void OnBind(platform::ui::Component& pane) override;
    void OnShow() override;

    void OnReceivedUpdateMessage(LoadMessage* message);
    void OnProgressAndTipsVisible(bool progressVisible, bool tipsVisible);
    void OnTipCall();
    void OnBtnClearArchiveClicked();
    void OnClickCall();

    Maybe<platform::ui::PreLoad::UI_PreLoadingMain> main_;
    bool clickedTips_ = false; // the same tap also reaches the whole view
};

} // namespace client
