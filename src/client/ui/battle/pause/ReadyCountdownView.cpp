#include "client/ui/battle/pause/ReadyCountdownView.h"

#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/BattleInside.h"

namespace client {

VIEW(ReadyCountdownView)

void ReadyCountdownView::ShowCountdown(bool show, int32_t countdown) {
    UIManager& views = UIManager::Instance();
    if (!show) return views.Close<ReadyCountdownView>();
    if (!views.IsOpen<ReadyCountdownView>()) views.Show<ReadyCountdownView>();
    if (const auto view = views.GetUI<ReadyCountdownView>()) view->SetCountdown(countdown);
}

void ReadyCountdownView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_ReadyCountdown>();
    main_->SetTouchable(false);
}

void ReadyCountdownView::SetCountdown(int32_t countdown) {
    main_->m_text->SetText(std::to_string(countdown));
}

} // namespace client
