/*
 * Draws the reward and accelerate buttons, the tips on rates and events, and the walking team,
 * from the current state of AfkController and AfkEventController. The refreshes read that state
 * anew, so a change shows after the next refresh, apart from the countdown that runs while there
 * are no rewards. In the scene, RefreshList fills the roles first; then an event either arrives
 * through a chain of transitions or goes straight to its loops. Both ways end in the same loops
 * and restart the roles through EventSetAnimRoleStatus.
 */
#include "client/features/daily/idle/views/MainCells.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/adventure/racing/views/ZoneItems.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/daily/idle/AfkEvent.h"
#include "client/features/daily/idle/views/AfkEventViews.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/MessageType.h"
#include "config/enums/Privilege.h"
#include "config/records/AfkAutoCombatEventDefine.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Transition.h"

#include <algorithm>

namespace client {
class AfkAccelerateView;
}

namespace platform::ui::AfkSystem {

COMPONENT(UI_BtnGainReward)
COMPONENT(UI_BtnAccelerate)
COMPONENT(UI_AnimCom)

using client::AfkController;
using client::AfkEventController;
using namespace client::UiToolkitExtension;

// --- buttons

void UI_BtnGainReward::Refresh() {
    const AfkController& idle = AfkController::Instance();
    // Dropped before the state is looked at, so that a refresh that finds rewards leaves no
    // earlier countdown writing to m_TxtCD. A new one starts just in the empty case.
    countdown_ = {};
    const bool isEmpty = idle.Rewards().empty();
    m_CtrlCanGain->SetSelectedIndex(isEmpty);
    m_ctrlRedPoint->SetSelectedIndex(!isEmpty && idle.HasAnyFullReward());
    if (isEmpty) countdown_ = client::Countdown::Run(m_TxtCD, idle.NextRoundProductionTimestamp());
}

void UI_BtnAccelerate::Refresh() {
    const AfkController& idle = AfkController::Instance();
    const bool isLeft = idle.LeftTokenTimes() > 0 || idle.LeftFreeTimes() > 0;
    m_CtrlCanAccelerate->SetSelectedIndex(!isLeft);
    m_CtrlShowRed->SetSelectedIndex(isLeft && idle.ShowAdAccelerateNotice());
    // The handler keeps the isLeft of this refresh. When the remaining uses change, the click
    // follows after another Refresh.
    OnClick().Set([isLeft] {
        if (isLeft)
            framework::UIManager::Instance().Show<client::AfkAccelerateView>();
        else
            client::MessageBoxView::ShowTips(config::MessageType::AccelerateUseUp);
    });
    client::ShowPrivilegeLine(m_CtrlShowPrivilegeAddRate, m_TxtPrivilegeAddRate, config::Privilege::AFKRewardIncrease);
}

// --- tips

std::string PercentText(double rate) {
    // At most two decimals, without trailing zeros: 0.125 gives "12.5", 0.1 gives "10" and 0.12346
    // gives "12.35".
    return base::Format("{0:0.##}", rate * 100);
}

std::string SignedPercentText(double rate) {
    // A negative number brings its own sign and zero gets none: 0.055 gives "+5.5", -0.02 gives
    // "-2" and 0 gives "0".
    return (rate > 0 ? "+" : "") + PercentText(rate);
}

void RefreshRateTips(UI_RateTips& tips) {
    const AfkController& idle = AfkController::Instance();
    const auto show = [](Controller* state, TextField* text, double rate) {
        state->SetSelectedIndex(rate != 0);
        RefreshValue(text, "Rate", PercentText(rate));
    };
    show(tips.m_CtrlHasPrivilegeRate, tips.m_MonthCardRate, idle.GetPrivilegeAddRate());
    show(tips.m_CtrlHasTeamRate, tips.m_TeamRate, idle.GetAllTeamAddRate());
}

// The last row of the table isn't counted.
void RefreshEventTip(UI_ComAFKEventTip& tip) {
    const auto event = AfkEventController::Instance().Data();
    const auto& rows = battle::ConfigData().AfkAutoCombatEvent;
    if (!event || rows.empty()) return;
    const int32_t first = rows[0].ID;
    // With 10 rows this is index 8, the ninth row. With one or two rows the index is 0, so both
    // ends of the bar get the same ID.
    const int32_t last = rows[std::max(0, rows.Count() - 2)].ID;
    UI_ComAfkEventProgress& progress = *tip.m_ComAfkEventPorgress;
    RefreshValue(progress.m_TxtMin, "num", first);
    RefreshValue(progress.m_TxtMax, "num", last);
    UI_ProgressBar& bar = *progress.m_BarProgress;
    bar.SetMin(first);
    bar.SetMax(last);
    bar.SetValue(event->EventID);
    bar.m_LoaderIcon->SetUrl(
        client::ItemUtility::GetPlayerPortraitIconURL(client::CharacterController::Instance().HeadID()));
    RefreshValue(bar.m_TxtValue, "num", event->EventID);
    // The portrait marks the place, with the number beside it where there is room.
    constexpr float Gap = 6;
    Element& mark = *bar.m_LoaderIcon;
    Element& number = *bar.m_TxtValue;
    // The portrait travels over the bar's width less its own, so it stays inside at both ends.
    // With a bar of 300, a portrait of 40 and a share of 0.25 it stands at 65, and the number to
    // its right at 65 + 40 + 6 = 111. Past the middle the number changes to the left side. Share()
    // depends on the range and value set above.
    mark.SetX(static_cast<float>(bar.Share()) * (bar.Width() - mark.Width()));
    number.SetX(bar.Share() <= 0.5 ? mark.X() + mark.Width() + Gap : mark.X() - number.Width() - Gap);
}

// --- the scene

void UI_AnimCom::OnBind() {
    m_boss->SetHookOnAll("fx", base::Bind(this, [this] { effect_.Play(m_fx_atk, "UEF_AFKEffect_01", 0.4f); }));
}

void UI_AnimCom::Refresh(bool firstTime) {
    const AfkEventController& events = AfkEventController::Instance();
    const bool hasEvent = events.HasAfkEvent() && events.HasShowedAfkEvent();
    // Has to come before the animations below: it puts the roles in the list that
    // EventSetAnimRoleStatus goes through.
    RefreshList();
    m_CtrlTriggerEvent->SetSelectedIndex(hasEvent);
    // Without an event the scene keeps no click handler, so one left from an earlier event has to
    // go.
    OnClick().Clear();
    if (hasEvent) {
        OnClick().Set([] { client::AfkEventView::Show(); });
        firstTime ? TriggerAFKEvent() : SetAllAnimLoop();
    }
    m_ComAfkEventClikTip->m_CtrlRedPoint->SetSelectedIndex(events.HasAfkEventRedPoint());
}

void UI_AnimCom::TriggerAFKEvent() {
    m_EventStart->Play();
    m_ComAfkEvent->m_show->Play(base::Bind(this, [this] { m_ComAfkEvent->m_loop->PlayLoop(); }));
    // The hooks are in place before m_EventShow plays, so that a label near its start isn't
    // missed. The roles react at their label, not when the event begins.
    m_EventShow->SetHook("ChangeRoleStatus", base::Bind<&UI_AnimCom::EventSetAnimRoleStatus>(this));
    m_EventShow->SetHook("BossLoop", base::Bind(this, [this] { m_BossLoop->PlayLoop(); }));
    m_EventShow->SetHook("ArrowLoop", base::Bind(this, [this] { m_ArrowLoop->PlayLoop(); }));
    m_EventShow->Play();
}

// Reaches the state in which TriggerAFKEvent ends, without playing m_EventStart, m_EventShow or
// the entrance of m_ComAfkEvent.
void UI_AnimCom::SetAllAnimLoop() {
    m_ComAfkEvent->m_loop->PlayLoop();
    EventSetAnimRoleStatus();
    m_BossLoop->PlayLoop();
    m_ArrowLoop->PlayLoop();
}

// Enters the page afresh, so that what it plays starts again.
void UI_AnimCom::EventSetAnimRoleStatus() {
    const auto restart = [](UI_Anim_Role& role) {
        // RefreshList may have left the role on page 1 already, and selecting the current page
        // again would change nothing. The detour through page 0 makes it a change.
        role.m_CtrlTriggerEvent->SetSelectedIndex(0);
        role.m_CtrlTriggerEvent->SetSelectedIndex(1);
    };
    restart(*m_ComLeader);
    for (const Ref<Element>& child : m_ListRole->Children())
        if (const auto role = child->As<UI_Anim_Role>()) restart(*role);
}

void UI_AnimCom::RefreshList() {
    const AfkEventController& events = AfkEventController::Instance();
    const bool hasEvent = events.HasAfkEvent() && events.HasShowedAfkEvent();
    const auto fill = [hasEvent](UI_Anim_Role& role, int32_t heroID, bool isLeader) {
        role.m_CtrlLeader->SetSelectedIndex(isLeader);
        role.SetScale(1, 1);
        // Pages are looked up by name, the hero's ID as text: hero 1001 needs a page "1001". If it
        // is missing, the error is logged and the rest of the role is still filled.
        if (!role.m_CtrlHeroID->TrySetSelectedPage(std::to_string(heroID)))
            GAME_ERROR("挂机萌萌的小人找不到对应的控制器页面，赶紧配置，HeroID: {0}", heroID);
        const auto hero = client::HeroController::Instance().TryGetHeroData(heroID);
        const auto face = role.GetChild<Loader>("face");
        if (hero && face) face->SetUrl(hero->Icon(client::IconType::MiniIcon));
        role.m_CtrlTriggerEvent->SetSelectedIndex(hasEvent);
    };
    m_ListRole->RemoveChildrenToPool();
    const auto& slots = AfkController::Instance().GetAfkSlots();
    // Runs from the last slot to the first, testing i before it is lowered, so the unsigned index
    // doesn't wrap. With slots 0 to 3 occupied the list receives 3, 2, 1, and slot 0 goes to
    // m_ComLeader, outside the list.
    for (size_t i = slots.size(); i-- > 0;) {
        if (slots[i]->IsEmpty()) continue;
        if (i == 0)
            fill(*m_ComLeader, slots[i]->HeroId(), true);
        else if (const auto role = m_ListRole->AddItemFromPool())
            fill(*role->As<UI_Anim_Role>(), slots[i]->HeroId(), false);
    }
    m_CtrlRoleNum0->SetSelectedIndex(1);
}

} // namespace platform::ui::AfkSystem
