// How far the rest of the game is downloaded; a tap opens the window with more about it.
#pragma once

#include "base/Subscription.h"
#include "ui/General.h"

namespace platform::ui::General {

class UI_BtnDownload : public UI_BtnDownloadBase {
public:
    // While its window is open.
    void Init();
    void UnInit();
    // The last percentage stays once all is there.
    void ShowProgress(bool isDone, int32_t displayProgress);

private:
    void OnBtnDownloadCall();

    base::Subscription downloading_;
};

} // namespace platform::ui::General
