#include "client/features/shop/piggybank/views/PiggyBankActivePopView.h"

#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/hall/home/HallEntryListController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/shop/offers/views/CommodityUnlockView.h"
#include "client/features/shop/piggybank/PiggyBankController.h"
#include "client/features/shop/piggybank/views/PiggyBankMainView.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/PiggyBankDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/PiggyBank.h"

namespace client {

VIEW(PiggyBankActivePopView)

namespace {

// The bank flies to its entry in the hall.
void ShowPlaceInHall(const Ref<PiggyBankData>& bank, const Action& endCall) {
    const Action onFlown = [bank, endCall] {
        if (const auto gift = bank->TriggerGift()) gift->IsFirstTriggered = false;
        SendViewCmd(UICMD::RefreshHallViewEntryList);
        HallEntryListController::Instance().TriggerEntryUnlocked(config::HallSideEntryType::PiggyBankEntry);
        if (endCall) endCall();
    };
    CommodityUnlockView::Show(CommodityUnlockView::CtrlType::PiggyBank, onFlown);
}

} // namespace

void PiggyBankActivePopView::Show(PiggyBankData& piggyBankData, Action autoEjectEndCall) {
    UIManager::Instance().Show<PiggyBankActivePopView>(Ref<PiggyBankData>(&piggyBankData), std::move(autoEjectEndCall));
}

void PiggyBankActivePopView::OnBind(ui::Component& pane) {
    OfferView::OnBind(pane);
    pane.As<ui::PiggyBank::UI_PiggyBankActivePop>()->m_BtnCheck->OnClick().Set(
        Bind(this, [this] { OnBtnCheckCall(); }));
}

void PiggyBankActivePopView::OnShow() {
    bank_ = Param<Ref<PiggyBankData>>(0);
    ShowOffer(bank_->TriggerGift()->FirstCommodity().Get(), Param<Action>(1));
}

void PiggyBankActivePopView::RefreshOffer() {
    const auto main = ContentPanel()->As<ui::PiggyBank::UI_PiggyBankActivePop>();
    main->m_Loader->SetUrl(UiFormatExtension::IconUrl(bank_->Define.Picture));
    UiToolkitExtension::Refresh(main->m_TxtDesc, bank_->Name());
}

void PiggyBankActivePopView::OnBtnCheckCall() {
    const auto onAnswered = [this, bank = bank_] {
        const Action endCall = TakeEndCall();
        CloseSelf();
        AutoEjectManager::Instance().RecordAutoEjectTime(bank->AutoEjectName());
        const Action showBank = [bank, endCall] {
            bank->UpdateProcess();
            PiggyBankMainView::Show(*bank, [bank, endCall] { ShowPlaceInHall(bank, endCall); });
        };
        QuestController::Instance().RequestSyncQuest({bank->Define.Quest}, showBank, showBank);
    };
    PiggyBankController::Instance().RequestGetPiggyBankTask(bank_->Define.ID, Shown().Guard(onAnswered));
}

} // namespace client
