// Shows the download of the rest of the game. The player can pause it, but must wait here once the files are needed.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::ResDownload {
class UI_ResDownloadWnd;
}

namespace client {

class ResDownloadView final : public FGUIBase {
public:
    static void Show();

    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void Refresh();
    void SetPaused(bool isPaused);

    Maybe<ui::ResDownload::UI_ResDownloadWnd> main_;
};

} // namespace client
