#include "client/features/shop/gacha/views/GachaResultView.h"

#include "base/EngineLog.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/jump/UiJumper.h"
#include "client/features/shop/gacha/GachaEvents.h"
#include "client/features/shop/gacha/GachaShow.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/shop/gacha/views/BtnGacha.h"
#include "client/features/shop/gacha/views/GachaResultSlot.h"
#include "client/features/shop/store/ShopController.h"
#include "client/services/AudioManager.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Waits.h"
#include "platform/ui/Transition.h"
#include "ui/Gacha.h"

namespace client {

VIEW(GachaResultView, UICMD::CloseGachaView, UICMD::RefreshGachaResultView, UICMD::SwitchGachaViewStateToPlayShow,
     UICMD::SwitchGachaViewStateToResult, UICMD::SwitchGachaViewStateToPlayEnd)

namespace {

void PlayDrawSound(std::string_view one, std::string_view several) {
    AudioManager::Instance().PlaySound(GashaponController::Instance().CurrentGashaponTimes() == 1 ? one : several);
}

bool HasDrawnRare() {
    const auto show = GashaponController::Instance().CurrentShow();
    const auto isRare = [](const Ref<StuffData>& one) { return one->Quality() >= config::Quality::Epic; };
    return show && std::ranges::any_of(show->StuffList, isRare);
}

} // namespace

void GachaResultView::Show() {
    UIManager::Instance().Show<GachaResultView>();
}

void GachaResultView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Gacha::UI_GachaResultView>();
    for (const auto& slot :
         {main_->m_GachaResultSlot1, main_->m_GachaResultSlot2, main_->m_GachaResultSlot3, main_->m_GachaResultSlot4,
          main_->m_GachaResultSlot5, main_->m_GachaResultSlot6, main_->m_GachaResultSlot7, main_->m_GachaResultSlot8,
          main_->m_GachaResultSlot9, main_->m_GachaResultSlot10})
        slots_.push_back(slot);
    for (size_t i = 0; i < slots_.size(); i++)
        main_->m_Result_Ten->TrySetHook(Format("Card{0}", i + 1), Bind(this, [this, i] { slots_[i]->Flip(); }));
    main_->m_Result_One->TrySetHook("Card", Bind(this, [this] { main_->m_GachaResultSlot->Flip(); }));
    main_->m_BtnSkipShow->OnClick().Set([] { GashaponController::Instance().SkipGachaShow(); });
    main_->m_BtnGacha->OnClick().Set(Bind<&GachaResultView::DrawAgain>(this));
    main_->m_BtnClose->OnClick().Set(Bind<&GachaResultView::CloseGachaView>(this));
}

void GachaResultView::OnShow() {
    SetState(GachaState::PlayShow);
    PlayDrawSound(config::Global::Define()->GachaOneSFX_1, config::Global::Define()->GachaTenSFX_1);
}

void GachaResultView::OnHide() {
    skipWait_.Cancel();
    main_->m_GachaResultSlot->UnLoadEffect();
    for (auto* slot : slots_) slot->UnLoadEffect();
}

void GachaResultView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::CloseGachaView) CloseSelf();
    if (cmd.Cmd == UICMD::RefreshGachaResultView) Refresh();
    if (cmd.Cmd == UICMD::SwitchGachaViewStateToPlayShow) SetState(GachaState::PlayShow);
    if (cmd.Cmd == UICMD::SwitchGachaViewStateToPlayEnd) SetState(GachaState::PlayEnd);
    if (cmd.Cmd == UICMD::SwitchGachaViewStateToResult) {
        if (state_ != GachaState::ShowResult) {
            PlayDrawSound(config::Global::Define()->GachaOneSFX_2, config::Global::Define()->GachaTenSFX_2);
            if (HasDrawnRare()) AudioManager::Instance().PlaySound("RareDraw");
        }
        SetState(GachaState::ShowResult);
        Refresh();
    }
}

void GachaResultView::SetState(GachaState state) {
    state_ = state;
    SelectPage(main_->m_CtrlGachaType, state);
    skipWait_.Cancel();
    if (state == GachaState::PlayShow)
        skipWait_ = CallLater(static_cast<float>(config::Global::Define()->GashaponAniSkipTime),
                              [this] { SetState(GachaState::PlayShowWithSkipBtn); });
}

// --- the results

void GachaResultView::Refresh() {
    if (state_ != GachaState::ShowResult) return;
    if (const auto pool = GashaponController::Instance().CurSelectedPool()) {
        TopBar()->InitAsStuff(pool->CostStuffList());
        TopBar()->RefreshView();
        RefreshGachaBtn();
    }
    RefreshGachaResult();
}

void GachaResultView::RefreshGachaResult() {
    const auto show = GashaponController::Instance().CurrentShow();
    if (!show) return EngineLog::Error("展示抽卡结果时没有相关的数据和表现");
    const StuffData::Stuffs& results = show->StuffList;
    const bool isOne = results.size() == 1;
    SelectPage(main_->m_CtrlGachaTimes, !isOne);
    if (isOne) {
        main_->m_GachaResultSlot->Refresh(*results[0]);
        return main_->m_Result_One->Play();
    }
    if (results.size() > slots_.size())
        EngineLog::Error(Format("A draw gave {0} things, more than can be shown.", results.size()));
    for (size_t i = 0; i < slots_.size(); i++) {
        slots_[i]->SetVisible(i < results.size());
        if (i < results.size()) slots_[i]->Refresh(*results[i]);
    }
    main_->m_Result_Ten->Play();
}

bool GachaResultView::IsRevealing() const {
    return main_->m_Result_One->IsPlaying() || main_->m_Result_Ten->IsPlaying();
}

// --- once more

// Offers what the player can pay without gems, if there is any such price.
void GachaResultView::RefreshGachaBtn() {
    const GashaponController& gacha = GashaponController::Instance();
    const GashaponPool& pool = *gacha.CurSelectedPool();
    const int32_t times = gacha.CurrentGashaponTimes();
    if (pool.OnlyMultiCostByGem() && times > 1)
        return main_->m_BtnGacha->Refresh(*pool.MultiCostStuff(), times, pool.UndiscountedGems(times).Get());

    const StuffData::Stuffs prices = pool.CostStuffList();
    if (prices.empty()) return EngineLog::Error(Format("The pool {0} has no price.", pool.ID));
    const auto isPayable = [times](const Ref<StuffData>& price) {
        return !ItemUtility::IsToken(price, config::Token::Gem) && ItemUtility::IsEnough(*PriceOf(*price, times));
    };
    const auto found = std::ranges::find_if(prices, isPayable);
    const size_t other = times == 1 ? prices.size() - 1 : 0;
    const size_t index = found == prices.end() ? other : static_cast<size_t>(found - prices.begin());
    costIndex_ = static_cast<int32_t>(index);
    main_->m_BtnGacha->Refresh(*PriceOf(*prices[index], times), times);
}

void GachaResultView::DrawAgain() {
    if (IsRevealing()) return;
    GashaponController& gacha = GashaponController::Instance();
    const auto pool = gacha.CurSelectedPool();
    const int32_t times = gacha.CurrentGashaponTimes();
    if (pool && pool->OnlyMultiCostByGem() && times > 1)
        gacha.OnClickBtnMultiGashaponByGem(times);
    else
        gacha.OnClickBtnGashapon(times, costIndex_);
}

void GachaResultView::CloseGachaView() {
    if (IsRevealing()) return;
    GashaponController& gacha = GashaponController::Instance();
    gacha.UnloadGachaScene(true);
    CloseSelf();
    if (gacha.CurSelectedCommodityID == 0) return;
    const int32_t shopID = ShopController::Instance().GetShopIDByCommodityID(gacha.CurSelectedCommodityID);
    UiJumper::Jump({.WndType = config::UIJumpWndType::ShopView, .ShopID = shopID});
    gacha.CurSelectedCommodityID = 0;
}

} // namespace client
