#include "client/ui/battle/pause/ReadyCountdownView.h"

#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/BattleInside.h"

namespace client {

class RelaySelectionPopupView;
class ReviveSelectionPopupView;

VIEW(ReadyCountdownView)

namespace {
// Keepers open the same pop-ups for players who are well.
bool IsDecidingAfterFall() {
    const auto player = battle::GameCoreFacade::Creature.GetPlayerCreatureInfo();
    const UIManager& views = UIManager::Instance();
    return player && (player->IsDead() || player->IsGhost()) &&
           (views.IsOpen<RelaySelectionPopupView>() || views.IsOpen<ReviveSelectionPopupView>());
}
} // namespace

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
    main_->m_CtrlReason->SetSelectedIndex(IsDecidingAfterFall());
    UiToolkitExtension::RefreshValue(main_->m_text, "time", countdown);
}

} // namespace client
