#include "client/features/shop/giftbags/views/GiftBagHeroCultivationView.h"

#include "base/EngineLog.h"
#include "client/features/shop/purchase/views/GiftBagDecorators.h"
#include "config/records/GiftBagTriggerDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/List.h"
#include "platform/ui/Loader.h"
#include "platform/ui/Package.h"
#include "platform/ui/ScrollPane.h"
#include "ui/GiftBagHeroCultivation.h"

#include <algorithm>

namespace client {

VIEW(GiftBagHeroCultivationView)

void GiftBagHeroCultivationView::Show(TriggerGift& gift, Action autoEjectEndCall) {
    const Ref<Commodity> first = gift.FirstCommodity().Get();
    if (!first) {
        if (autoEjectEndCall) autoEjectEndCall();
        return;
    }
    UIManager::Instance().Close<GiftBagHeroCultivationView>(); // an open one would keep its offer
    UIManager::Instance().Show<GiftBagHeroCultivationView>(first, std::move(autoEjectEndCall), Ref<TriggerGift>(&gift));
}

void GiftBagHeroCultivationView::OnBind(ui::Component& pane) {
    OfferView::OnBind(pane);
    main_ = pane.As<ui::GiftBagHeroCultivation::UI_GiftBagHeroCultivationWnd>();
}

void GiftBagHeroCultivationView::RefreshOffer() {
    constexpr float MostHeight = 940; // more packs scroll
    const auto gift = Param<Ref<TriggerGift>>(2);
    const int32_t heroID = gift->Define.AutoEjectValue;
    const std::string url = ui::Package::ItemUrl("GiftBagHeroCultivation", Format("GiftBagHeroCultivation{0}", heroID));
    if (url.empty()) {
        EngineLog::Error(
            Format("获取不到组件, name: GiftBagHeroCultivation{0}, GiftBagTrigger.ID: {1}", heroID, gift->ID));
        return CloseSelf();
    }
    main_->m_Loader->SetUrl(url);
    const Maybe<ui::Component> packs = main_->m_Loader->Component();
    ComponentDecorator::Create<GiftBagHeroCultivationDecorator>(packs)->Init(gift->ShopCommodities());
    const float needed = packs->GetChild<ui::List>("List")->ScrollPane()->ContentHeight();
    main_->m_Loader->SetHeight(std::min(needed, MostHeight));
}

} // namespace client
