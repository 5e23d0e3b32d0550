/*
 * Fills the shop's wish button from its config row and wires a tap to open the wish view for that
 * row's ID.
 */
#include "client/features/shop/wishes/views/WishButton.h"

#include "client/features/items/cells/CellParts.h"
#include "client/features/shop/wishes/WishController.h"
#include "client/features/shop/wishes/views/WishView.h"
#include "config/records/WishDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Transition.h"
#include "ui/ShopView.h"

namespace client {

void ShowWishButton(platform::ui::ShopView::UI_BtnWish& button, const config::WishDefine& wish) {
    const bool hasWished = WishController::Instance().HasRedDot(wish.ID);
    SelectPage(button.m_CtrlRedDot, hasWished);
    SelectPage(button.m_CtrlIconShow, wish.Icontype);
    button.m_TxtTitle->SetText(LocalizedStr(wish.TitleText));
    button.OnClick().Set([id = wish.ID] { WishView::Show(id); });
    if (!hasWished) return button.m_shake->PlayLoop();
    // The button can be filled again, so a shake started earlier ends here. Stopping comes first,
    // or the running transition could move the button after its state was restored.
    button.m_shake->Stop();
    button.m_shake->RecoverStateFromRestoreTargetState();
}

} // namespace client
