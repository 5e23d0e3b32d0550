#include "client/features/adventure/map/views/MopUpView.h"

#include "base/EngineLog.h"
#include "client/features/adventure/racing/BaseRacingController.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"
#include "ui/Challenge.h"

#include <algorithm>

namespace client {

VIEW(MopUpView)

void MopUpView::Show(config::PlayMode playMode, Ref<StuffData> energyCostPer, SendRequest sendReqMethod) {
    UIManager::Instance().Show<MopUpView>(playMode, energyCostPer, std::move(sendReqMethod));
}

void MopUpView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Challenge::UI_MopUpView>();
    main_->m_BtnMopUp->OnClick().Set(Bind<&MopUpView::OnMopUpClicked>(this));
    main_->m_BtnMax->OnClick().Set(Bind(this, [this] { SetMopUpCount(mopUpMaxCount_); }));
    const auto bindStep = [this](ui::Element* button, int64_t step) {
        const Action change = Bind(this, [this, step] { SetMopUpCount(mopUpCount_ + step); });
        const auto press = Make<ui::LongPress>(button, ui::LongPress::Settings{.trigger = 0.5f, .interval = 0.1f});
        press->OnStep = change;
        button->OnClick().Set(change);
        return press;
    };
    addLongPress_ = bindStep(main_->m_ComMopUpCount->m_BtnAdd, 1);
    minusLongPress_ = bindStep(main_->m_ComMopUpCount->m_BtnMinus, -1);
}

void MopUpView::OnUnbind() {
    addLongPress_ = minusLongPress_ = nullptr;
}

void MopUpView::OnShow() {
    playMode_ = Param<config::PlayMode>(0);
    InitCostStuff();
    RfsMaxMopUpCount();
    SetMopUpCount(1);
}

void MopUpView::OnResume() {
    RfsMaxMopUpCount();
    SetMopUpCount(mopUpCount_);
}

void MopUpView::InitCostStuff() {
    const auto global = config::Global::Define();
    main_->m_CtrlPlayMode->SetSelectedIndex(playMode_ == config::PlayMode::BossRush);
    costPerSweep_.clear();
    if (playMode_ == config::PlayMode::BossRush)
        costPerSweep_ = StuffFactory::GenerateList(global->BossRushMopUpCostType, global->BossRushMopUpCostID,
                                                   global->BossRushMopUpCostNum);
    else if (playMode_ == config::PlayMode::Racing)
        costPerSweep_ = StuffFactory::GenerateList(global->RacingMopUpCostType, global->RacingMopUpCostID,
                                                   global->RacingMopUpCostNum);
    else
        EngineLog::Error("没有对应玩法扫荡的处理");
    if (const auto energy = Param<Ref<StuffData>>(1)) costPerSweep_.insert(costPerSweep_.begin(), energy);
}

int32_t MopUpView::FreeMopUpRemaining() const {
    const auto race = BaseRacingController::Find(playMode_);
    return race ? race->FreeMopUpRemaining() : 0;
}

bool MopUpView::RedNotice() const {
    RedPointController& dots = RedPointController::Instance();
    if (playMode_ == config::PlayMode::BossRush) return dots.IsActive(RPath::HallChallengeBtn_BossRushSlot_MopUp);
    return playMode_ == config::PlayMode::Racing && dots.IsActive(RPath::HallChallengeBtn_RacingSlot_MopUp);
}

void MopUpView::RfsMaxMopUpCount() {
    mopUpMaxCount_ = FreeMopUpRemaining();
    if (mopUpMaxCount_ > 0) return;
    mopUpMaxCount_ = 1000; // the server refuses more at once
    for (const auto& cost : costPerSweep_)
        if (cost->Num != 0)
            mopUpMaxCount_ = std::clamp(SettlementController::Instance().GetNum(*cost) / cost->Num, 1, mopUpMaxCount_);
}

void MopUpView::SetMopUpCount(int64_t count) {
    mopUpCount_ = static_cast<int32_t>(std::clamp<int64_t>(count, 1, mopUpMaxCount_));
    if (mopUpCount_ == mopUpMaxCount_) addLongPress_->Cancel();
    if (mopUpCount_ == 1) minusLongPress_->Cancel();
    RfsMopUpCount();
    RfsBtn();
}

// Empty while sweeps are free.
StuffData::Stuffs MopUpView::TotalCost() const {
    return FreeMopUpRemaining() > 0 ? StuffData::Stuffs() : ListUtility::MultiplyTo(costPerSweep_, mopUpCount_);
}

void MopUpView::RfsMopUpCount() {
    main_->m_CtrlHasFreeTimes->SetSelectedIndex(FreeMopUpRemaining() > 0);
    UiToolkitExtension::RefreshValue(main_->m_TxtFreeTimes, "times", FreeMopUpRemaining());
    main_->m_ListCost->RemoveChildrenToPool();
    for (const auto& cost : TotalCost())
        GeneralStuffShow::RefreshAsGeneral(main_->m_ListCost->AddItemFromPool(GeneralStuffShow::GetComponentURL(*cost)),
                                           cost.Get(),
                                           {.defaultClick = true, .showOwn = true, .showEnoughState = true});
    main_->m_BtnMopUp->m_CtrlShowRedNotice->SetSelectedIndex(RedNotice());
}

void MopUpView::RfsBtn() {
    ui::Challenge::UI_NumPicker& picker = *main_->m_ComMopUpCount;
    picker.m_BtnAdd->SetEnabled(mopUpCount_ < mopUpMaxCount_);
    main_->m_BtnMax->SetEnabled(mopUpCount_ < mopUpMaxCount_);
    picker.m_BtnMinus->SetEnabled(mopUpCount_ > 1);
    UiToolkitExtension::RefreshValues(picker.m_TxtNum, {{"cur", mopUpCount_}, {"max", mopUpMaxCount_}});
}

void MopUpView::OnMopUpClicked() {
    RfsMaxMopUpCount(); // a new day may have brought free sweeps, of which there are fewer
    if (mopUpCount_ > mopUpMaxCount_) return SetMopUpCount(mopUpCount_);
    for (const auto& cost : TotalCost())
        if (!SettlementController::Instance().IsEnough(*cost))
            return MessageBoxView::ShowTips(config::MessageType::MopUpCostNotEnough, cost->Name());
    if (const auto send = Param<SendRequest>(2)) send(mopUpCount_);
    CloseSelf();
}

} // namespace client
