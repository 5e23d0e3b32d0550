#include "client/features/shop/giftbags/views/GiftBagHeroView.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/heroes/roster/HeroPreviewData.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/shop/giftbags/views/IndicatorCom.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/HeroDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(GiftBagHeroView)

namespace {

// The hero that an item is, or whose dreams it is.
Ref<HeroPreviewData> HeroOf(const StuffData& stuff) {
    for (const config::HeroDefine& hero : battle::ConfigData().Hero)
        if ((stuff.Type == config::GoodsType::Hero && stuff.ID == hero.ID) ||
            (stuff.Type == config::GoodsType::Fodder && stuff.ID == hero.ActivationFodderID))
            return StuffFactory::Generate<HeroPreviewData>(config::GoodsType::Hero, hero.ID, 0);
    return nullptr;
}

} // namespace

void GiftBagHeroView::Show(Commodity& commodity, Action autoEjectEndCall) {
    Open<GiftBagHeroView>(commodity, std::move(autoEjectEndCall));
}

void GiftBagHeroView::Show(int32_t heroID) {
    UIManager::Instance().Close<GiftBagHeroView>();
    UIManager::Instance().Show<GiftBagHeroView>(heroID);
}

void GiftBagHeroView::OnBind(ui::Component& pane) {
    OfferView::OnBind(pane);
    main_ = pane.As<ui::GiftBagHero::UI_GiftBagHeroWnd>();
    main_->m_BtnBuy1->OnClick().Set(Bind(this, [this] { Buy(0); }));
    main_->m_BtnBuy2->OnClick().Set(Bind(this, [this] { Buy(1); }));
    main_->m_BtnPre->OnClick().Set(Bind(this, [this] { Step(-1); }));
    main_->m_BtnNext->OnClick().Set(Bind(this, [this] { Step(1); }));
}

void GiftBagHeroView::OnShow() {
    Ref<Commodity> offer;
    const bool isPreview = !TryGetParam(0, offer);
    SelectPage(main_->m_CtrlPreview, isPreview);
    if (isPreview) {
        const auto hero = StuffFactory::Generate<HeroPreviewData>(config::GoodsType::Hero, Param<int32_t>(0), 0);
        main_->m_TxtName->SetText(hero->Name());
        if (TopBar()) TopBar()->SetVisible(false);
        return InitVideo(*hero);
    }
    OfferView::OnShow();
    for (const Ref<StuffData>& stuff : Offer().GetDisplayStuffs())
        if (const Ref<HeroPreviewData> hero = HeroOf(*stuff)) return InitVideo(*hero);
    GAME_ERROR("商品奖励中找不到英雄奖励物品, 商品ID: {0}", Offer().ID);
    CloseSelf();
}

void GiftBagHeroView::OnHide() {
    OfferView::OnHide();
    videos_.clear();
}

void GiftBagHeroView::RefreshOffer() {
    const Commodity& commodity = Offer();
    const bool hasTwoPrices = commodity.Prices().Count() > 1;
    SelectPage(main_->m_CtrlPurchaseWay, hasTwoPrices);
    card_.Show(commodity, {.name = {main_->m_TxtName},
                           .prices = {main_->m_BtnBuy1, hasTwoPrices ? main_->m_BtnBuy2.Get() : nullptr},
                           .isSoldOut = main_->m_CtrlPurchaseState,
                           .hasValue = main_->m_CtrlSuperValue,
                           .value = {main_->m_TxtSuperValue, "Value"}});
    using Row = ui::GiftBagHero::UI_RewardItem;
    FillList<Row>(main_->m_ListStuff, OfferCard::HeroContentsOf(commodity), [](Row& row, const Ref<StuffData>& stuff) {
        row.m_Loader->SetUrl(GeneralStuffShow::GetRewardComponentURL());
        GeneralStuffShow::RefreshAsReward(row.m_Loader->Component(), stuff);
        row.m_TxtName->SetText(stuff->Name());
    });
}

// --- the videos

// All are loaded before the first one plays, so that stepping doesn't wait.
void GiftBagHeroView::InitVideo(const HeroPreviewData& hero) {
    const config::HeroDefine& define = *hero.HeroDefine();
    main_->m_CtrlHeroID->TrySetSelectedIndex(hero.ID - 1);
    GAME_ASSERT(define.ShopVideo.Count() == define.ShopVideoDesc.Count(),
                "Hero表ShopVideo字段个数和ShopVideoDesc不匹配");
    videos_.clear();
    for (int i = 0; i < define.ShopVideo.Count(); i++) {
        auto& video = *videos_.emplace_back(std::make_unique<Video>());
        video.clip.Load(std::string(define.ShopVideo[i]), true, {}, {});
        video.clip.SetSoundEnable(false);
        video.desc = LocalizedStr(define.ShopVideoDesc.Get(i));
    }
    const bool canStep = videos_.size() > 1;
    main_->m_IndicateCom->SetVisible(canStep);
    if (canStep) main_->m_IndicateCom->Init(static_cast<int>(videos_.size()));
    main_->m_BtnPre->SetVisible(canStep);
    main_->m_BtnNext->SetVisible(canStep);
    main_->m_TxtDetail->SetText("");
    currentIdx_ = 0;
    if (videos_.empty())
        main_->m_LoaderVideo->SetUrl(hero.Icon(IconType::MediumIcon));
    else
        PlayVideo(0);
}

void GiftBagHeroView::PlayVideo(int index) {
    videos_[static_cast<size_t>(currentIdx_)]->clip.PauseToReset();
    currentIdx_ = index;
    Video& video = *videos_[static_cast<size_t>(index)];
    video.clip.PlayOnLoader(*main_->m_LoaderVideo);
    main_->m_TxtDetail->SetText(video.desc);
    if (videos_.size() > 1) main_->m_IndicateCom->Switch(index);
}

void GiftBagHeroView::Step(int by) {
    const int count = static_cast<int>(videos_.size());
    if (count > 0) PlayVideo((currentIdx_ + by + count) % count);
}

} // namespace client
