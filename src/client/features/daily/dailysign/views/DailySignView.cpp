/*
 * Draws the cycle of daily rewards as one slot per configured day and passes a tap on to the
 * controller. The window keeps no sign-in state: each Refresh reads the controller's data and the
 * config again and rebuilds the slots, so a claim shows up here once the refresh command arrives.
 * The only thing it owns is the caller's close callback, which it takes in OnShow and gives up in
 * OnHide.
 */
#include "client/features/daily/dailysign/views/DailySignView.h"

#include "client/features/daily/dailysign/DailySignController.h"
#include "client/features/daily/dailysign/DailySignEvents.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/DailySignDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"
#include "ui/DailySign.h"

namespace platform::ui::DailySign {

// One day. A tap claims what waits, or tells what the day brings.
class UI_Slot : public UI_SlotBase {
public:
    void Refresh(const base::Ref<client::StuffData>& stuff, bool canReward, bool isRewarded) {
        // The order must match the pages of m_ctrlReward, as the enum value is used as the page
        // index.
        enum RewardPage { ToCome, Claimable, Claimed };
        m_icon->SetUrl(stuff->Icon(client::IconType::MediumIcon));
        client::UiToolkitExtension::Set(m_num, stuff->Num);
        m_ctrlReward->SetSelectedIndexSilently(isRewarded ? Claimed : canReward ? Claimable : ToCome);
        // Set replaces the handler of the previous fill. The lambda copies the item reference and
        // both flags, so a tap acts on the state last drawn.
        OnClick().Set([=] {
            if (canReward && !isRewarded)
                client::DailySignController::Instance().ClaimRewards();
            else
                client::GeneralStuffShow::GeneralClickCallBack(stuff);
        });
    }
};
COMPONENT(UI_Slot)

} // namespace platform::ui::DailySign

namespace client {

VIEW(DailySignView, UICMD::RefreshDailySignView)

void DailySignView::Show(Action onClose) {
    UIManager::Instance().Close<DailySignView>(); // an open one would keep its own
    UIManager::Instance().Show<DailySignView>(std::move(onClose));
}

void DailySignView::OnBind(ui::Component& pane) {
    pane.As<ui::DailySign::UI_DailySignView>()->m_BtnClose->OnClick().Set(Bind<&DailySignView::CloseSelf>(this));
}

void DailySignView::OnShow() {
    // Taken before Refresh, which may close the window at once; OnHide must already have the
    // callback by then.
    onClose_ = Param<Action>(0);
    DailySignController::Instance().RefreshDailySign(); // an earlier attempt may have failed
    Refresh();
}

void DailySignView::OnHide() {
    // The member is emptied before the call, so the callback runs once at most, and a new one set
    // while it runs isn't wiped afterwards.
    if (const Action onClose = std::exchange(onClose_, {})) onClose();
}

void DailySignView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::RefreshDailySignView) Refresh();
}

void DailySignView::Refresh() {
    const Ref<DailySignClientData> data = DailySignController::Instance().Data();
    if (!data) return CloseSelf();
    const config::DailySignDefine& define = DailySignController::Define();
    const auto main = ContentPanel()->As<ui::DailySign::UI_DailySignView>();
    main->m_title->SetText(LocalizedStr(define.NameText));
    FillList<ui::DailySign::UI_Slot>(
        main->m_ListSlot, StuffFactory::GenerateList(define.GetGoodsType, define.GetGoodsID, define.GetGoodsNum),
        [&](ui::DailySign::UI_Slot& slot, const Ref<StuffData>& stuff, int32_t index) {
            // Days count from 0: with SignTimes 3 and days 0 and 1 claimed, slot 2 can be claimed
            // and slot 3 is still to come.
            slot.Refresh(stuff, index < data->SignTimes, data->RewardState.contains(index));
        });
}

} // namespace client
