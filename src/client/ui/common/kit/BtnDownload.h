// Shows the download's progress; a tap opens the download window.
#pragma once

#include "base/Subscription.h"
#include "ui/General.h"

namespace platform::ui::General {

class UI_BtnDownload : public UI_BtnDownloadBase {
public:
    // Listens while its window is open.
    void Init();
    void UnInit();
    // Keeps the last percentage when the download is done.
    void ShowProgress(bool isDone, int32_t displayProgress);

private:
    void OnBtnDownloadCall();

    base::Subscription downloading_;
};

} // namespace platform::ui::General
