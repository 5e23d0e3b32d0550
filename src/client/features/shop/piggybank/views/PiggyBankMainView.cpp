#include "client/features/shop/piggybank/views/PiggyBankMainView.h"

#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/piggybank/PiggyBankController.h"
#include "client/features/shop/piggybank/views/GemProgress.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/PiggyBankDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

#include <cmath>

namespace client {

VIEW(PiggyBankMainView)

void PiggyBankMainView::Show(PiggyBankData& piggyBankData, Action autoEjectEndCall) {
    const auto gift = piggyBankData.TriggerGift();
    if (!gift || !gift->FirstCommodity()) {
        if (autoEjectEndCall) autoEjectEndCall();
        return;
    }
    UIManager::Instance().Close<PiggyBankMainView>(); // an open one would keep its bank
    UIManager::Instance().Show<PiggyBankMainView>(Ref<PiggyBankData>(&piggyBankData), std::move(autoEjectEndCall));
}

void PiggyBankMainView::Show(int32_t bankID, Action autoEjectEndCall) {
    if (const auto bank = PiggyBankController::Instance().GetPiggyBankData(bankID))
        Show(*bank, std::move(autoEjectEndCall));
    else if (autoEjectEndCall)
        autoEjectEndCall();
}

void PiggyBankMainView::OnBind(ui::Component& pane) {
    OfferView::OnBind(pane);
    main_ = pane.As<ui::PiggyBank::UI_PiggyBankWnd>();
    main_->m_BtnBuy->OnClick().Set(Bind(this, [this] { OnBtnBuyCall(); }));
}

void PiggyBankMainView::OnShow() {
    bank_ = Param<Ref<PiggyBankData>>(0);
    const Ref<TriggerGift> gift = bank_->TriggerGift().Get();
    ShowOffer(gift->FirstCommodity().Get(), Param<Action>(1));
    if (!bank_->IsCompleted() || bank_->IsTriggered()) return;
    // A full bank is on sale for a while.
    TriggerGiftController::Instance().RequestTriggerGiftBeginTimer(gift->ID, Shown().Guard([this] {
        RefreshOffer();
        SendViewCmd(UICMD::RefreshHallViewEntryList);
    }));
}

void PiggyBankMainView::RefreshOffer() {
    UiToolkitExtension::Set(main_->m_TxtName, bank_->Name());
    main_->m_Loader->SetUrl(UiFormatExtension::IconUrl(bank_->Define.Picture));
    main_->m_LoaderBG->SetUrl(UiFormatExtension::IconUrl(bank_->Define.BgImage));
    bank_->UpdateProcess();
    main_->m_GemProgress->Init(*bank_);
    UiToolkitExtension::RefreshValue(main_->m_SuperValuable->m_txtValue, "value",
                                     std::floor(100 * (2 + 2 * bank_->Rate())));
    main_->m_BtnBuy->SetGreyed(!bank_->IsCompleted());
    card_.Show(Offer(),
               {.prices = {main_->m_BtnBuy}, .hasTime = main_->m_CtrlIsTriggered, .time = {main_->m_TxtDuration}});
}

void PiggyBankMainView::OnBtnBuyCall() {
    if (!bank_->IsCompleted()) return MessageBoxView::ShowTips(config::MessageType::PiggyBankNeedFull);
    Buy();
}

} // namespace client
