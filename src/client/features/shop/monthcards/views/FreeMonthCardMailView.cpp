/*
 * Opens the offer view for the first card and lets its one button buy that card; the layout is
 * fixed, so a refresh draws nothing.
 */
#include "client/features/shop/monthcards/views/FreeMonthCardMailView.h"

#include "framework/mvc/Registry.h"
#include "ui/Subscription.h"

namespace client {

VIEW(FreeMonthCardMailView)

void FreeMonthCardMailView::Show(Commodity& firstCard) {
    Open<FreeMonthCardMailView>(firstCard);
}

void FreeMonthCardMailView::OnBind(ui::Component& pane) {
    OfferView::OnBind(pane);
    pane.As<ui::Subscription::UI_FreeMonthCardMailWnd>()->m_BtnFreeGet->OnClick().Set(Bind(this, [this] { Buy(); }));
}

} // namespace client
