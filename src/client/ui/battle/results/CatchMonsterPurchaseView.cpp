#include "client/ui/battle/results/CatchMonsterPurchaseView.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/run/CurrentRun.h"
#include "client/run/InputDispacher.h"
#include "client/run/ScopedPause.h"
#include "client/sdk/PlatformUtil.h"
#include "client/session/RefusalTips.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/ItemChangeReason.h"
#include "config/enums/MessageType.h"
#include "config/records/CatchMonsterRegionDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/BattleInside.h"

namespace client {

VIEW(CatchMonsterPurchaseView)

void CatchMonsterPurchaseView::Show(const config::CatchMonsterRegionDefine& region, int32_t purchasedByAdvertiseCount) {
    if (!UIManager::Instance().Show<CatchMonsterPurchaseView>(region.ID, purchasedByAdvertiseCount))
        InputDispacher::PurchaseCatchMonsterItem(Answer::Forget);
}

void CatchMonsterPurchaseView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_CatchMonsterPurchaseWnd>();
    main_->m_BtnAd->OnClick().Set(Bind<&CatchMonsterPurchaseView::BuyWithAdvert>(this));
    main_->m_BtnFodder->OnClick().Set(Bind(this, [this] { Confirm(Answer::Fodder); }));
    main_->m_BtnGem->OnClick().Set(Bind<&CatchMonsterPurchaseView::BuyWithTokens>(this));
    main_->m_BtnClose->OnClick().Set(Bind<&CatchMonsterPurchaseView::CloseSelf>(this));
}

void CatchMonsterPurchaseView::OnShow() {
    answer_ = Answer::Forget;
    region_ = battle::ConfigData().GetCatchMonsterRegionByID(Param<int32_t>(0));
    Shown().Add(ScopedPause::Hold());
    Refresh(Param<int32_t>(1));
}

void CatchMonsterPurchaseView::OnHide() {
    if (!isConfirming_) InputDispacher::PurchaseCatchMonsterItem(answer_); // otherwise the reply answers
}

void CatchMonsterPurchaseView::Refresh(int32_t purchasedByAdvertiseCount) {
    using UiToolkitExtension::RefreshValue;
    const int32_t advertsLeft = std::max(0, region_->AdBuyBuffLimit - purchasedByAdvertiseCount);
    main_->m_BtnAd->SetEnabled(advertsLeft > 0);
    RefreshValue(main_->m_BtnAd->m_num, "count", advertsLeft);

    const int32_t tokens = TokenController::Instance().GetToken(region_->BuyBuffToken);
    const std::string tokenIcon = StuffFactory::GenerateToken(region_->BuyBuffToken, 0)->Icon(IconType::MediumIcon);
    main_->m_iconToken->SetUrl(tokenIcon);
    UiToolkitExtension::Set(main_->m_txtToken, tokens);

    const auto fodder = FodderController::Instance().GetFodderBy(region_->BuyBuffFodderID);
    const bool hasFodder = fodder && fodder->Num >= region_->FodderNum;
    main_->m_ctrlGem->SetSelectedIndex(hasFodder ? 0 : 1);
    main_->m_fodder->SetVisible(hasFodder);
    if (hasFodder) {
        main_->m_BtnFodder->m_fodder_icon->SetUrl(fodder->Icon(IconType::MediumIcon));
        main_->m_iconFodder->SetUrl(fodder->Icon(IconType::MediumIcon));
        RefreshValue(main_->m_BtnFodder->m_num, "num", region_->FodderNum);
        UiToolkitExtension::Set(main_->m_txtFodder, fodder->Num);
    } else {
        main_->m_BtnGem->m_token_icon->SetUrl(tokenIcon);
        RefreshValue(main_->m_BtnGem->m_num, "num", region_->ReviveTokenNum);
        main_->m_BtnGem->m_ctrlNum->SetSelectedIndex(tokens < region_->ReviveTokenNum ? 1 : 0);
    }
}

// An advert that is closed early doesn't call back, so the button stays usable.
void CatchMonsterPurchaseView::BuyWithAdvert() {
    if (isConfirming_) return;
    PlatformUtil::Instance().ShowRewardedVideo(Shown().Guard([this] { Confirm(Answer::Advertise); }), -1);
}

void CatchMonsterPurchaseView::BuyWithTokens() {
    if (TokenController::Instance().IsTokenEnough(region_->BuyBuffToken, region_->ReviveTokenNum))
        return Confirm(Answer::Gem);
    MessageBoxView::ShowTips(config::MessageType::ShopPurchaseTokenNotEnough,
                             StuffFactory::GenerateToken(region_->BuyBuffToken, 0)->Name());
}

void CatchMonsterPurchaseView::Confirm(Answer way) {
    if (std::exchange(isConfirming_, true)) return;
    const CurrentRun& run = CurrentRun::Instance();
    protocol::RaiseFightEventC2S request;
    request.PlayMode = static_cast<int32_t>(run.PlayMode);
    request.LevelId = run.LevelID;
    protocol::RaiseFightEventC2S_Item& item = request.Items.emplace_back();
    item.Event = protocol::FightEvent::PurchaseCatchMonsterItem;
    item.PurchaseCatchmonsterByAd = way == Answer::Advertise;
    requests_.Ask<protocol::MessageID::RaiseFightEvent>(request, [this, way](const auto& reply) {
        if (!reply && !reply.IsDuplicate) RefusalTips::Show(reply.Code);
        OnConfirmed(way, static_cast<bool>(reply));
    });
}

void CatchMonsterPurchaseView::OnConfirmed(Answer way, bool isAccepted) {
    isConfirming_ = false;
    if (isAccepted) {
        Charge(way);
        answer_ = way;
    } else {
        GAME_ERROR("purchasing catch item fail by {0}.", way == Answer::Advertise ? "ad"
                                                         : way == Answer::Fodder  ? "fodder"
                                                                                  : "gem");
    }
    if (!IsActive()) return InputDispacher::PurchaseCatchMonsterItem(answer_);
    if (isAccepted) CloseSelf();
}

void CatchMonsterPurchaseView::Charge(Answer way) const {
    constexpr auto Reason = config::ItemChangeReason::Other;
    if (way == Answer::Fodder) FodderController::Instance().Add(region_->BuyBuffFodderID, -region_->FodderNum, Reason);
    if (way == Answer::Gem)
        TokenController::Instance().UseToken(region_->BuyBuffToken, region_->ReviveTokenNum, Reason);
}

} // namespace client
