/*
 * Shows a single button and passes its click to ResurgenceController, which does the rest; the
 * view keeps no state of its own.
 */
#include "client/ui/battle/BattleOnlineOverlayView.h"

#include "battle/shell/GameCoreFacade.h"
#include "client/ui/battle/revive/ResurgenceController.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(BattleOnlineOverlayView)

void BattleOnlineOverlayView::Show() {
    UIManager::Instance().Show<BattleOnlineOverlayView>();
}

void BattleOnlineOverlayView::OnBind(ui::Component& pane) {
    const auto button = pane.GetChild<ui::Component>("btnRevive");
    button->OnClick().Set(Bind<&BattleOnlineOverlayView::OnReviveClick>(this));
    // The price is shown by the choice that the button opens.
    button->GetChild("LoaderFodderIcon")->SetVisible(false);
    button->GetChild("TxtNum")->SetVisible(false);
}

void BattleOnlineOverlayView::OnReviveClick() {
    ResurgenceController& resurgence = ResurgenceController::Instance();
    // The click takes the entry meant for the hero's death, with the Define the controller already
    // holds, so the choice opens for the same creature and settings.
    resurgence.OnPlayerHeroDead(battle::GameCoreFacade::Creature.GetPlayerCreatureInfo(), resurgence.Define);
}

} // namespace client
