#include "client/features/shop/giftbags/views/GiftBagProgressView.h"

#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/GiftBagProgress.h"

namespace client {

VIEW(GiftBagProgressView)

void GiftBagProgressView::Show(Commodity& commodity, int32_t ctrlIdx, Action autoEjectEndCall) {
    UIManager::Instance().Close<GiftBagProgressView>(); // an open one would keep its offer
    UIManager::Instance().Show<GiftBagProgressView>(Ref<Commodity>(&commodity), std::move(autoEjectEndCall), ctrlIdx);
}

void GiftBagProgressView::OnBind(ui::Component& pane) {
    OfferView::OnBind(pane);
    main_ = pane.As<ui::GiftBagProgress::UI_GiftBagProgressWnd>();
    main_->m_Loader->SetUrl(ui::GiftBagProgress::UI_ProgressLvGiftPack::URL);
    content_ = ComponentDecorator::Create<GiftBagProgressDecorator>(main_->m_Loader->Component());
}

void GiftBagProgressView::OnHide() {
    OfferView::OnHide();
    content_->UnInit();
}

void GiftBagProgressView::RefreshOffer() {
    content_->Init(Offer(), Param<int32_t>(2), Bind(this, [this] { Buy(); }));
    card_.Show(Offer(), {.hasTime = main_->m_CtrlShowCD, .time = {main_->m_TxtCD, "CD"}});
}

} // namespace client
