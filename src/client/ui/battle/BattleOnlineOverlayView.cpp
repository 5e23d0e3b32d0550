#include "client/ui/battle/BattleOnlineOverlayView.h"

#include "base/NotBuilt.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(BattleOnlineOverlayView)

void BattleOnlineOverlayView::Show() {
    UIManager::Instance().Show(UIID::BattleOnlineOverlayView);
}

void BattleOnlineOverlayView::OnBind(ui::Component& pane) {
    FGUIBase::OnBind(pane);
    pane.GetChild("btnRevive")->OnClick().Set(Bind<&BattleOnlineOverlayView::OnReviveClick>(this));
}

void BattleOnlineOverlayView::OnReviveClick() {
    NotBuilt("ResurgenceController.OnPlayerHeroDead"); // the local player's creature, the controller's current Define
}

} // namespace client
