/*
 * Shows the download state of SplitPackageManager by polling it: OnShow draws it once, then a
 * repeating timer calls Refresh. The buttons pass pause and resume on to the manager, which owns
 * the state. Closing is refused while the manager reports a forced update.
 */
#include "client/ui/boot/ResDownloadView.h"

#include "client/services/BuiltInTexts.h"
#include "client/session/SplitPackageManager.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeEventController.h"
#include "platform/system/Device.h"
#include "ui/ResDownload.h"

namespace client {

VIEW(ResDownloadView)

void ResDownloadView::Show() {
    UIManager::Instance().Show<ResDownloadView>();
}

void ResDownloadView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ResDownload::UI_ResDownloadWnd>();
    main_->m_BtnConfirm->OnClick().Set(Bind<&ResDownloadView::CloseSelf>(this));
    main_->m_BtnPause->OnClick().Set(Bind(this, [this] { SetPaused(true); }));
    main_->m_BtnContinue->OnClick().Set(Bind(this, [this] { SetPaused(false); }));
}

void ResDownloadView::OnShow() {
    Refresh();
    Shown().Add(TimeEventController::Every(1, Bind<&ResDownloadView::Refresh>(this)));
}

void ResDownloadView::Refresh() {
    using namespace UiToolkitExtension;
    const SplitPackageManager::DownloadState& state = SplitPackageManager::Instance().State();
    RefreshValues(main_->m_TxtDownloading,
                  {{"current", state.CurrentDownloadSize()}, {"total", state.TotalDownloadSize()}});
    RefreshValue(main_->m_TxtSpeed, "speed", state.DisplaySpeed());
    RefreshValue(main_->m_TxtLeftTime, "time", state.LeftTime());
    main_->m_Progress->SetValue(state.DisplayProgress());
    Set(main_->m_Progress->m_TxtProgress, std::to_string(state.DisplayProgress()) + "%");
    // The bool serves as the page index: 0 while downloading, 1 while paused.
    main_->m_CtrlDownloading->SetSelectedIndex(state.IsPaused);
    // Page 0 is for carrier data, page 1 for every other reachability.
    main_->m_CtrlNetState->SetSelectedIndex(Device::GetReachability() != Reachability::CarrierData);
}

void ResDownloadView::SetPaused(bool isPaused) {
    SplitPackageManager::Instance().SetPaused(isPaused);
    // Switches the page at once, so that the player does not wait for the next Refresh to see the
    // tap take effect.
    main_->m_CtrlDownloading->SetSelectedIndex(isPaused);
}

void ResDownloadView::CloseSelf() {
    // The confirm button also ends up here, so during a forced update it only brings up the tip
    // and the window stays.
    if (SplitPackageManager::Instance().IsForceUpdate())
        return MessageBoxView::ShowTips(TextOf(BuiltInText::DownloadNeeded));
    FGUIBase::CloseSelf();
}

} // namespace client
