/*
 * Shows the reason and the seconds of the latest Show call; it has no timer of its own, so the
 * number changes only when the caller passes a new one.
 */
#include "client/ui/battle/pause/ReadyCountdownView.h"

#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/BattleInside.h"

namespace client {

VIEW(ReadyCountdownView)

void ReadyCountdownView::Show(Reason reason, int32_t seconds) {
    UIManager& views = UIManager::Instance();
    // An open view is only updated, so the calls for further seconds don't show it anew.
    if (!views.IsOpen<ReadyCountdownView>()) views.Show<ReadyCountdownView>();
    if (const auto view = views.GetUI<ReadyCountdownView>()) view->SetCountdown(reason, seconds);
}

void ReadyCountdownView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_ReadyCountdown>();
    main_->SetTouchable(false);
}

void ReadyCountdownView::SetCountdown(Reason reason, int32_t seconds) {
    main_->m_CtrlReason->SetSelectedIndex(static_cast<int>(reason));
    UiToolkitExtension::RefreshValue(main_->m_text, "time", seconds);
}

} // namespace client
