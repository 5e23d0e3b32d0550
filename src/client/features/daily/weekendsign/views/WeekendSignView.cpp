/*
 * Runs the weekend page, which has two halves that are redrawn separately. RefreshWeekendSignView
 * rebuilds the rewards and the privilege list, while the exchange responses and model events
 * redraw only the exchange. RefreshWeaponChange copies the controller's model into left_ and
 * right_, and the click handlers work from those two. A pick therefore goes to the controller
 * first and reaches the slots through another refresh.
 */
#include "client/features/daily/weekendsign/views/WeekendSignView.h"

#include "client/features/daily/activities/increase/IncreaseActivityController.h"
#include "client/features/daily/weekendsign/WeekendSignController.h"
#include "client/features/daily/weekendsign/WeekendSignEvents.h"
#include "client/features/daily/weekendsign/views/WeaponChangeViews.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/weapons/WeaponEvents.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/services/BuiltInTexts.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/DailyWeeksSignDefine.h"
#include "config/records/IncreaseActivityDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Completion.h"
#include "ui/WeekendSign.h"

#include <cmath>

namespace platform::ui::WeekendSign {

class UI_ComReward : public UI_ComRewardBase {
public:
    // While the reward can be claimed, the tap belongs to the claim.
    void Refresh(client::StuffData* stuff, client::WeekendReward state) {
        client::GeneralStuffShow::RefreshAsReward1(m_GeneralRewardCom, stuff,
                                                   {.clickable = state != client::WeekendReward::Claimable});
        // The state's number is used as the page number, so the order of WeekendReward must match
        // the controller's pages.
        m_CtrlRewardedState->SetSelectedIndexSilently(static_cast<int>(state));
    }
};
COMPONENT(UI_ComReward)

} // namespace platform::ui::WeekendSign

namespace client {

using config::Week;
using UiToolkitExtension::RefreshValue;

// The commands named here are the ones OnCmd tells apart.
VIEW(WeekendSignView, UICMD::RefreshWeekendSignView, UICMD::OnRequestWeaponChangeReplaceResponsed,
     UICMD::OnRequestWeaponChangeRestoreResponsed)

void WeekendSignView::Show() {
    if (!WeekendSignController::Instance().IsActive())
        return MessageBoxView::ShowTips(config::MessageType::WeekenSignActivityFnished);
    UIManager::Instance().Show<WeekendSignView>();
}

void WeekendSignView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::WeekendSign::UI_WeekendSignMain>();
    main_->m_BtnClose->OnClick().Set(Bind<&WeekendSignView::CloseSelf>(this));
    const auto& change = main_->m_weaponChange;
    change->m_input1->OnClick().Set(Bind<&WeekendSignView::OnInput1Clicked>(this));
    change->m_input2->OnClick().Set(Bind<&WeekendSignView::OnInput2Clicked>(this));
    change->m_BtnReselect->OnClick().Set(Bind<&WeekendSignView::OnReselectClicked>(this));
    change->m_BtnChange->OnClick().Set(Bind<&WeekendSignView::OnWeaponChangeClicked>(this));
    change->m_BtnAnnul->OnClick().Set(Bind<&WeekendSignView::OnWeaponChangeAnnulClicked>(this));
}

void WeekendSignView::OnShow() {
    const Ref<WeekendSignData> benefit = WeekendSignController::Instance().WeekendSignData();
    // Without data the end is the present moment, which leaves no time to count. When the
    // countdown ends, the page closes itself.
    const int64_t end = TimeUtility::GetGameTime() + (benefit ? benefit->EndTime() : 0);
    Shown().Add(
        Countdown::Run(main_->m_TxtTime, end, {.variable = "time", .onEnd = Bind<&WeekendSignView::CloseSelf>(this)}));
    Shown().Add(SwitchManager::Instance().Add(
        main_->m_BtnDesc, Bind(this, [this](bool isOn) { main_->m_CtrlShowDesc->SetSelectedIndex(isOn); })));
    RefreshRewards();
    RefreshOtherPrivilegeText();
    // The slots are drawn at once from what the model holds, without waiting for an answer. Later
    // changes arrive through OnCmd or OnModelChangedEvent.
    WeekendSignController::Instance().RequestWeaponChangeInfo();
    RefreshWeaponChange();
}

void WeekendSignView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::RefreshWeekendSignView) {
        RefreshRewards();
        RefreshOtherPrivilegeText();
    } else {
        // This branch stands for both exchange responses. Another command added to VIEW would end
        // up here too, unless it gets its own test.
        RefreshWeaponChange();
    }
}

void WeekendSignView::OnModelChangedEvent(const ModelEventArgs&) {
    RefreshWeaponChange();
}

// --- the rewards

void WeekendSignView::RefreshRewards() {
    const config::DailyWeeksSignDefine& define = WeekendSignData::Define();
    FillRewards(
        *main_->m_ListSaturdayReward, Week::Saturday,
        StuffFactory::GenerateList(define.SaturdayGetGoodsType, define.SaturdayGetGoodsID, define.SaturdayGetGoodsNum));
    FillRewards(
        *main_->m_ListSundayReward, Week::Sunday,
        StuffFactory::GenerateList(define.SundayGetGoodsType, define.SundayGetGoodsID, define.SundayGetGoodsNum));
}

void WeekendSignView::FillRewards(ui::List& list, Week day, const StuffData::Stuffs& rewards) {
    // One state is read for the day and shown on each of its rewards. Tapping a reward asks for
    // the whole day, as RequestReward is given only the day.
    const WeekendReward state = WeekendSignController::Instance().GetRewardState(day);
    FillList<ui::WeekendSign::UI_ComReward>(&list, rewards, [=](auto& cell, const Ref<StuffData>& reward) {
        cell.Refresh(reward, state);
        cell.OnClick().Set([day] { WeekendSignController::Instance().RequestReward(day); });
    });
}

void WeekendSignView::RefreshOtherPrivilegeText() {
    constexpr auto Own = config::Privilege::WeekendSign;
    struct Benefit {
        std::string name;
        int32_t percent;
    };
    // Stays empty when no activity has the privilege, and FillList then gets an empty list.
    std::vector<Benefit> others;
    if (const auto source = IncreaseActivityController::Instance().GetDataByContainsPrivilege(Own)) {
        const config::IncreaseActivityDefine& define = source->Define;
        // The name, kind and value of a privilege share one index, and the weekend's own privilege
        // is left out. The value is a fraction, so 0.2 becomes 20. Rounding matters because 0.29 *
        // 100 in doubles falls just below 29, and a plain cast would give 28.
        for (int32_t i = 0; i < define.PrivilegeName.Count(); i++)
            if (define.Privilege.Get(i) != Own)
                others.push_back({LocalizedStr(define.PrivilegeName[i]),
                                  static_cast<int32_t>(std::lround(define.PrivilegeValue.Get(i) * 100))});
    }
    FillList<ui::WeekendSign::UI_ComPrivilegeText>(main_->m_ListOtherPrivilege, others,
                                                   [](auto& row, const Benefit& benefit, int32_t index) {
                                                       // Counts the rows shown, starting from 1, not the
                                                       // places in the config: leaving out an entry makes
                                                       // no gap.
                                                       RefreshValue(row.m_TxtIndex, "index", index + 1);
                                                       // The text has to be set before the rate, which is a
                                                       // variable of the same text field.
                                                       row.m_TxtOtherPrivilege->SetText(benefit.name);
                                                       RefreshValue(row.m_TxtOtherPrivilege, "rate", benefit.percent);
                                                   });
}

// --- the exchange

void WeekendSignView::RefreshWeaponChange() {
    // The values are the page numbers of m_CtrlState, so their order matters.
    enum StatePage { Empty, HasSource, HasBoth, Changed };
    const WeekendSignModel& model = WeekendSignController::Instance().Model();
    const auto& change = main_->m_weaponChange;
    if (model.HasChange()) {
        const WeaponExchange::Item owned = WeaponExchange::FindOwned(model.WeaponChangeTo.Get());
        // The player's own copy is preferred because it shows the item as it is now; the model's
        // copy stands in when it's no longer owned. right_ must be settled first, since left_ is
        // modelled on it.
        right_ = owned ? owned : model.WeaponChangeTo;
        left_ = WeaponExchange::MakeLike(*right_, model.WeaponChangeFrom->ID); // it would come back with this level
        // Only the level follows the received item. If that was raised from 30 to 40, the left
        // slot shows level 40 with the ascension the original had.
        left_->AscendID = model.WeaponChangeFrom->AscendID;
    } else {
        left_ = model.WeaponChangeWishFrom;
        right_ = model.WeaponChangeWishTo;
    }
    // Before the exchange the right item is masked, and after it the left one.
    FillInput(*change->m_input1, left_.Get(), model.HasChange());
    FillInput(*change->m_input2, right_.Get(), !model.HasChange());
    RefreshValue(change->m_TipsSetType, "type", WeaponExchange::KindName(left_.Get()));
    // The order of the tests matters: after an exchange both slots are filled as well, so Changed
    // comes first, and right_ is tested before left_ so that a full pair gives HasBoth.
    change->m_CtrlState->SetSelectedIndex(model.HasChange() ? Changed : right_ ? HasBoth : left_ ? HasSource : Empty);
}

// The mask is over what the player doesn't have.
void WeekendSignView::FillInput(ui::Loader& input, IMorphable* item, bool isMasked) {
    const auto cell = input.Content<ui::General::UI_CultivateCom>();
    cell->Refresh(item, CultivateType::WeaponGeneral, false);
    // An empty slot gets no mask, whatever the caller asks for.
    cell->m_CtrlMask->SetSelectedIndex(item && isMasked);
}

// Once an exchange is in effect the slot only shows details. Before that it opens the picker, or
// just a tip if the player has nothing to give.
void WeekendSignView::OnInput1Clicked() {
    WeekendSignController& controller = WeekendSignController::Instance();
    if (controller.Model().HasChange()) return WeaponExchange::ShowDetails(*left_);
    if (!WeaponExchange::HasAnyToGive()) return MessageBoxView::ShowTips(TextOf(BuiltInText::NothingToSwap));
    const auto onPicked = Bind(this, [this](const WeaponExchange::Item& picked) {
        WeekendSignController::Instance().SetWeaponChangeWishFrom(picked);
        RefreshWeaponChange();
    });
    // Null as the given item makes the picker list the player's own items, with the present choice
    // already selected.
    WeaponChangeInputView::Show(onPicked, nullptr, left_);
}

void WeekendSignView::OnInput2Clicked() {
    // What can be had depends on the item given, so the right slot does nothing until the left one
    // is filled.
    if (!left_) return;
    if (WeekendSignController::Instance().Model().HasChange()) return WeaponExchange::ShowDetails(*right_);
    const auto onPicked = Bind(this, [this](const WeaponExchange::Item& picked) {
        WeekendSignController::Instance().SetWeaponChangeWishTo(picked);
        RefreshWeaponChange();
    });
    WeaponChangeInputView::Show(onPicked, left_, right_);
}

// Sets only the item to give to null; the refresh then shows what the model holds for both slots.
void WeekendSignView::OnReselectClicked() {
    WeekendSignController::Instance().SetWeaponChangeWishFrom(nullptr);
    RefreshWeaponChange();
}

// Both slots must be filled, and nothing is sent until the dialog is confirmed. The request takes
// no items from here, so the controller works from its own state.
void WeekendSignView::OnWeaponChangeClicked() {
    if (left_ && right_)
        WeaponChangeDialogView::Show(left_, right_, false,
                                     [] { WeekendSignController::Instance().RequestWeaponChangeReplace(); });
}

// The pair keeps its sides: the left item comes back and the right one is given up.
void WeekendSignView::OnWeaponChangeAnnulClicked() {
    if (left_ && right_)
        WeaponChangeDialogView::Show(left_, right_, true,
                                     [] { WeekendSignController::Instance().RequestWeaponChangeRestore(); });
}

} // namespace client
