/*
 * Keeps a button's percentage up to date from DownloadState events and opens the download window
 * on a tap. Init subscribes and UnInit unsubscribes, so every Init needs its UnInit before the
 * button goes away.
 */
#include "client/ui/common/kit/BtnDownload.h"

#include "client/session/SplitPackageManager.h"
#include "client/ui/boot/ResDownloadView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

COMPONENT(UI_BtnDownload)

void UI_BtnDownload::Init() {
    using client::SplitPackageManager;
    // Gives "0%" until the first event arrives.
    ShowProgress(false, 0);
    OnClick().Set(Bind<&UI_BtnDownload::OnBtnDownloadCall>(this));
    downloading_ = framework::EventDispatcher::Listen<SplitPackageManager::DownloadState>(
        [this](const SplitPackageManager::DownloadState& state) {
            ShowProgress(state.IsDone, state.DisplayProgress());
        });
}

void UI_BtnDownload::UnInit() {
    // Ends the listening; the handler holds a bare this and must not outlive the button.
    downloading_ = {};
}

void UI_BtnDownload::ShowProgress(bool isDone, int32_t displayProgress) {
    if (!isDone) client::UiToolkitExtension::Set(m_TxtProgress, std::to_string(displayProgress) + "%");
}

void UI_BtnDownload::OnBtnDownloadCall() {
    client::ResDownloadView::Show();
}

} // namespace platform::ui::General
