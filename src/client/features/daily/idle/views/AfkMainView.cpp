/*
 * Runs the main screen of idle production: rates, times, product rows, waiting rewards, the
 * entries to treasures and team, and the scene of the current event. The figures come from the
 * controllers, and each command in OnCmd redraws only the parts it touches. While the view has
 * focus, one timer redraws the time every second and another requests new data at intervals; an
 * answer with new data redraws the whole view. An event is announced through TryTriggerEvent,
 * which may be called at several moments and acts only once the conditions are met.
 */
#include "client/features/daily/idle/views/AfkMainView.h"

#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "client/features/daily/idle/AfkController.h"
#include "client/features/daily/idle/AfkEvent.h"
#include "client/features/daily/idle/AfkEvents.h"
#include "client/features/daily/idle/AfkUnlockShows.h"
#include "client/features/daily/idle/AfkUnlockers.h"
#include "client/features/daily/idle/views/AfkEventViews.h"
#include "client/features/daily/idle/views/MainCells.h"
#include "client/features/daily/idle/views/ProductionCells.h"
#include "client/features/hall/bag/KnapsackController.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/topbar/views/TopBar.h"
#include "client/features/progress/guide/GuideController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/monthcards/SubscriptionEvents.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "client/ui/common/WindowEvents.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/Global.h"
#include "config/enums/MessageType.h"
#include "config/records/GlobalDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeEvents.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Transition.h"

#include <algorithm>

namespace client {

class AfkTeamView;
class AfkTreasureInfoView;
class BlurEffectView;

// Each command listed here has its branch in OnCmd.
VIEW(AfkMainView, UICMD::AfkRefreshSlot, UICMD::AfkRefreshProduction, UICMD::RefreshBlurWnd, UICMD::PrivilegeOutOfDate,
     UICMD::AfkProjectUpgrade, UICMD::AfkAccelerateSuccess, UICMD::AfkAdAccelerateReady, UICMD::AFKEventStateChange)

namespace {

// Plays the unlocking of an entry; `open` shows it open, in the middle of the animation.
void PlayEntryUnlock(ui::Transition& transition, Action open) {
    // The entry keeps its locked look until the transition reaches "change". The hook is set
    // before Play, so it can't be missed however early the label comes.
    transition.SetHook("change", std::move(open));
    transition.Play();
}

// The two configured lists run in parallel: type i belongs to ID i, and both must match. With
// types A, B and IDs 1, 2, a product of type A with ID 2 isn't on the list.
bool IsOnMainList(const AfkProduct& product) {
    const auto global = config::Global::Define();
    for (int32_t i = 0; i < global->AfkMainShowGoodsType.Count(); i++)
        if (global->AfkMainShowGoodsType[i] == product.RewardStuff->Type &&
            global->AfkMainShowGoodsID.Get(i) == product.RewardStuff->ID)
            return true;
    return false;
}

} // namespace

void AfkMainView::Show(bool triggerAfkEvent, Action callback) {
    // The callback runs after the call that shows the view, because ShowFromEntry passes one that
    // looks the view up with GetUI.
    AfkController::Instance().ReqAfkRefresh([triggerAfkEvent, callback](bool) {
        UIManager::Instance().Show<AfkMainView>(triggerAfkEvent);
        if (callback) callback();
    });
}

void AfkMainView::ShowFromEntry() {
    constexpr int32_t EventWaits = 7;
    const AfkController& idle = AfkController::Instance();
    // The entry says that all is full, so that is what the player comes for.
    const Action collect = [] {
        if (const auto view = UIManager::Instance().GetUI<AfkMainView>()) view->CollectRewards();
    };
    // The two arguments are decided separately. The first reaches OnShow as its parameter and
    // starts the announcement; the second claims the rewards once the view has been shown. An
    // empty Action stands for nothing to claim.
    Show(idle.GetBtnAfkCtrlIndex() == EventWaits, idle.HasAnyFullReward() ? collect : Action());
}

// Closing is refused while an event is being announced, either in its own window or in the scene.
// AfkEventAnimWnd needs this view open when it starts, and its final callback still works on this
// view.
void AfkMainView::CloseSelf() {
    const bool isEventShown =
        UIManager::Instance().IsOpen<AfkEventAnimWnd>() || main_->m_anmi->m_EventShow->IsPlaying();
    if (!isEventShown) FGUIBase::CloseSelf();
}

void AfkMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::AfkSystem::UI_AfkMainWnd>();
    main_->m_BtnCheckAfkIncome->OnClick().Set([] { UIManager::Instance().Show<AfkTreasureInfoView>(); });
    main_->m_BtnAfkTeamSetting->OnClick().Set([] { UIManager::Instance().Show<AfkTeamView>(); });
    main_->m_BtnGainReward->OnClick().Set(Bind<&AfkMainView::CollectRewards>(this));
    main_->m_anmi->OnBind();
}

void AfkMainView::OnUnbind() {
    main_->m_anmi->OnUnBind();
}

void AfkMainView::OnShow() {
    if (const auto topBar = main_->m_TopBar->As<ui::General::UI_TopBar>()) {
        topBar->Init(true);
        topBar->InitBar({config::Token::Energy, config::Token::Gem, config::Token::Gold}, true);
        topBar->SetResetVisible(false);
        topBar->SetSettingVisible(true);
    }
    const auto addSwitch = [this](ui::Element* button, Action change, ui::Controller* state) {
        // change runs before the controller turns its page, so a panel is filled by the time it
        // appears. Switching off only turns the page back.
        const auto toggle = [change, state](bool isOn) {
            if (isOn) change();
            state->SetSelectedIndex(isOn);
        };
        Shown().Add(SwitchManager::Instance().Add(button, Bind(this, toggle)));
    };
    addSwitch(
        main_->m_Rate, [this] { RefreshRateTips(*main_->m_RateTips); }, main_->m_CtrlShowTips);
    // Nothing to do on opening: RefreshEvent has already filled this tip and does so again
    // whenever the event changes.
    addSwitch(
        main_->m_BtnAfkEventLevel, [] {}, main_->m_CtrlShowEventTips);
    RefreshView();
    Shown().Add(EventDispatcher::Listen(EventDef::CustomOfTheClock, [this] { RefreshAccelerateButton(); }));
    // Has to come before the trigger below, which sets the same controller to 1; in the other
    // order the announcement would be switched off at once.
    main_->m_CtrlShowAFKEventAnim->SetSelectedIndex(0);
    if (Param<bool>(0)) TryTriggerEvent();
}

void AfkMainView::OnHide() {
    if (const auto topBar = main_->m_TopBar->As<ui::General::UI_TopBar>()) topBar->UnInit();
    main_->m_BtnGainReward->OnHide();
    // Hiding ends the timers of the focus as well, whether or not the focus was lost beforehand.
    OnLoseFocus();
}

// --- refreshes

void AfkMainView::OnGetFocus() {
    // Focus also returns when a covering window goes away, and no refresh was running in the
    // meantime. So one is requested at once, and ScheduleRefresh plans those that follow.
    RequestRefresh();
    RefreshAccelerateButton();
    focus_.Add(TimeEventController::Every(1, Bind<&AfkMainView::RefreshAfkTime>(this)));
    ScheduleRefresh();
}

void AfkMainView::OnLoseFocus() {
    focus_.End();
    nextRefresh_ = {};
}

void AfkMainView::RequestRefresh() {
    AfkController::Instance().ReqAfkRefresh(Shown().Guard([this](bool isUpdated) {
        // A request that brought nothing new leaves the view as it is.
        if (isUpdated) RefreshView();
    }));
}

// A refresh that was refused or not sent doesn't bring the next one forward.
void AfkMainView::ScheduleRefresh() {
    // The floor of 5 keeps a small or zero setting from sending requests back to back: 3 becomes
    // 5, while 60 stays 60.
    const int64_t interval = std::max(5, config::Global::Define()->AfkRefreshInterval);
    const int64_t last = AfkController::Instance().LastAfkRefreshTime();
    const int64_t now = TimeController::Instance().GetGameTime();
    // Normally one interval after the last refresh, or after now if that moment has passed. With
    // last 100 and interval 60, now 130 gives 160, but now 200 gives 260, since 160 would be due
    // immediately.
    const int64_t next = last + interval > now ? last + interval : now + interval;
    GAME_LOG_T(LogTag::AFK, "下次请求时间: {0}", TimeUtility::ToLocalDateTime(next));
    nextRefresh_ = TimeEventController::At(next, Bind(this, [this] {
                                               // The chain ends here once something is full,
                                               // because nothing plans the next request. OnGetFocus
                                               // starts it again.
                                               if (AfkController::Instance().HasAnyFullReward()) return;
                                               RequestRefresh();
                                               ScheduleRefresh();
                                           }));
}

void AfkMainView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::PrivilegeOutOfDate) {
        RefreshRate();
        // Redrawn even if the tips are closed, so that open ones don't keep showing the rate with
        // the expired privilege.
        RefreshRateTips(*main_->m_RateTips);
    } else if (cmd.Cmd == UICMD::AfkProjectUpgrade) {
        RefreshEntries();
        RefreshProductionList();
    } else if (cmd.Cmd == UICMD::AfkAccelerateSuccess || cmd.Cmd == UICMD::AfkAdAccelerateReady) {
        RefreshAccelerateButton();
    } else if (cmd.Cmd == UICMD::AfkRefreshProduction) {
        RefreshRewards();
    } else if (cmd.Cmd == UICMD::AFKEventStateChange) {
        RefreshEvent();
    } else if (cmd.Cmd == UICMD::RefreshBlurWnd) {
        UIManager::Instance().Close<BlurEffectView>();
        TryShowBlur();
    } else if (cmd.Cmd == UICMD::AfkRefreshSlot) {
        // A changed slot can change the total rate, which the product rows use too, so the list is
        // redrawn along with the rate.
        RefreshRate();
        RefreshEntries();
        RefreshProductionList();
        main_->m_anmi->Refresh(false);
    }
}

void AfkMainView::RefreshView() {
    RefreshRate();
    RefreshAfkTime();
    RefreshEntries();
    RefreshProductionList();
    RefreshRewards();
    RefreshAccelerateButton();
    RefreshEvent();
}

void AfkMainView::RefreshRate() {
    const double rate = AfkController::Instance().GetTotalAddRate();
    // Only a rate of exactly zero hides the display; a negative one is shown, with its sign.
    main_->m_CtrlShowRate->SetSelectedIndex(rate != 0);
    UiToolkitExtension::RefreshValue(main_->m_TxtRate, "Rate", ui::AfkSystem::SignedPercentText(rate));
}

// Called every second while the view has focus. One full reward is enough for the full page, which
// shows only the maximum; otherwise the elapsed time appears next to it.
void AfkMainView::RefreshAfkTime() {
    const AfkController& idle = AfkController::Instance();
    const bool isFull = idle.HasAnyFullReward();
    const std::string most = TimeFormulateHelper::TimeFormulate(config::Global::Define()->AfkRewardDurationMax);
    main_->m_CtrlState->SetSelectedIndex(isFull);
    if (isFull)
        UiToolkitExtension::Set(main_->m_TxtAfkMax, most);
    else
        UiToolkitExtension::RefreshValues(
            main_->m_TxtAfkTime,
            {{"time", TimeFormulateHelper::TimeFormulate(idle.GainTimeDuration())}, {"max", most}});
}

void AfkMainView::RefreshEntries() {
    // Page 3 shows both entries while their buttons are refreshed, since either call below may
    // start an unlock animation. The final page follows from what they return.
    main_->m_CtrlShowBtn->SetSelectedIndex(3);
    const bool hasTreasures = RefreshTreasureButton();
    const bool hasTeam = RefreshTeamButton();
    // The team counts 2 and the treasures 1: team alone gives page 2, treasures alone 1, both 3,
    // neither 0.
    main_->m_CtrlShowBtn->SetSelectedIndex(hasTeam * 2 + hasTreasures);
}

// Returns whether the entry is to be shown, which RefreshEntries turns into a page. The project
// with ID 1 decides: as long as it is missing or locked, so is the entry.
bool AfkMainView::RefreshTreasureButton() {
    AfkController& idle = AfkController::Instance();
    ui::AfkSystem::UI_BtnCheckAfkIncome& button = *main_->m_BtnCheckAfkIncome;
    const auto open = [&button] {
        button.m_CtrlUnlocked->SetSelectedIndex(1);
        button.m_CtrlState->SetSelectedIndex(AfkController::Instance().TreasureCanUpgrade());
    };
    const auto first = idle.GetAfkProject(1);
    if (!first || !first->IsUnlock()) {
        button.m_CtrlUnlocked->SetSelectedIndex(0);
        return false;
    }
    const auto show = ShowSysManager::Instance().TryGetSys<AfkIncomEntryUnlockShow>();
    // The animation plays if an unlock is waiting to be shown or if it has never been marked as
    // shown. Both reasons are used up right after starting it, so the next refresh doesn't play it
    // again.
    if ((show && show->Data) || !idle.IncomUnlockShowed()) {
        PlayEntryUnlock(*button.m_Unlock, Bind(&button, open));
        if (show) ShowSysManager::Instance().RemoveSys<AfkIncomEntryUnlockShow>();
        idle.SetIncomUnlockShowed(true);
    } else if (!button.m_Unlock->IsPlaying()) {
        open();
    }
    return true;
}

bool AfkMainView::RefreshTeamButton() {
    ui::AfkSystem::UI_BtnAfkTeamSetting& button = *main_->m_BtnAfkTeamSetting;
    const auto open = [&button] {
        const AfkController& idle = AfkController::Instance();
        button.m_CtrlUnlocked->SetSelectedIndex(1);
        button.m_CtrlRedPoint->SetSelectedIndex(idle.HasHigherRateCanDispatching() || idle.CanDispatch());
    };
    const auto show = ShowSysManager::Instance().TryGetSys<AfkTeamSettingEntryUnlockShow>();
    // A waiting unlock is enough by itself to show the entry; the unlocker is asked only when
    // there is none. Removing it keeps the animation from starting again at the next refresh.
    if (show && show->Data) {
        PlayEntryUnlock(*button.m_Unlock, Bind(&button, open));
        ShowSysManager::Instance().RemoveSys<AfkTeamSettingEntryUnlockShow>();
        return true;
    }
    const auto entry = UnlockManager::Instance().GetUnlocker<AfkTeamSettingEntryUnlocker>();
    const bool isUnlocked = entry && entry->IsUnlocked;
    if (!isUnlocked)
        button.m_CtrlUnlocked->SetSelectedIndex(0);
    else if (!button.m_Unlock->IsPlaying())
        open();
    return isUnlocked;
}

// Products of all projects go into groups by key, so a row stands for a group and not for a
// project. Products that the configuration doesn't name for this screen are left out before
// grouping.
void AfkMainView::RefreshProductionList() {
    ProductionGroupData::Groups groups;
    for (const Ref<AfkProject>& project : AfkController::Instance().GetAfkProjects())
        for (const AfkProduct& product : project->Products)
            if (IsOnMainList(product))
                ProductionGroupData::AddTo(groups, product, ProductionGroupData::RefreshType::Direct);
    std::vector<Ref<ProductionGroupData>> rows;
    for (const auto& [key, group] : groups) rows.push_back(group);
    const double rate = AfkController::Instance().GetTotalAddRate();
    FillList<ui::AfkSystem::UI_MainProductionItem>(main_->m_ListProduction, rows,
                                                   [rate](auto& row, const auto& group) { row.Refresh(*group, rate); });
}

void AfkMainView::RefreshRewards() {
    const StuffData::Stuffs& rewards = AfkController::Instance().Rewards();
    main_->m_CtrlHasReward->SetSelectedIndex(!rewards.empty());
    GeneralStuffShow::FillRewards(main_->m_ListReward,
                                  GeneralStuffShow::GeneralSortList(ItemUtility::OverlayStuffDataList(rewards)));
    main_->m_BtnGainReward->Refresh();
}

// Either source of accelerations is enough to show the button. It is refreshed only when shown.
void AfkMainView::RefreshAccelerateButton() {
    const bool isShown =
        AfkController::Instance().TotalTokenTimes() > 0 || GuideController::Instance().TotalAfkAccelerateTimes() > 0;
    main_->m_CtrlShowAccelerate->SetSelectedIndex(isShown);
    if (isShown) main_->m_BtnAccelerate->Refresh();
}

// --- events

void AfkMainView::RefreshEvent() {
    const auto unlocker = UnlockManager::Instance().GetUnlocker<FirstTimeUnlockAFKEvent>();
    const auto event = AfkEventController::Instance().Data();
    // Needs three things at once: the unlocker, its unlocked state and an event. The tip below is
    // filled whenever there is an event, even if this page stays off.
    main_->m_CtrlUnlockAFKEvent->SetSelectedIndex(unlocker && unlocker->AFKEventUnlockState && event);
    if (event) {
        main_->m_Tip->m_CtrlShowDetail->SetSelectedIndex(1);
        ui::AfkSystem::RefreshEventTip(*main_->m_Tip);
        UiToolkitExtension::RefreshValue(main_->m_BtnAfkEventLevel->m_TxtValue, "num", event->EventID);
    }
    // A state change can arrive while the event's transition is playing. The scene is then left
    // alone, so that the redraw doesn't interfere.
    if (!main_->m_anmi->m_EventShow->IsPlaying()) main_->m_anmi->Refresh(false);
}

// OnShow, OnResume and CollectRewards call this without checking anything. It returns if there is
// no event, if the event has already been shown, or if a window is just closing.
void AfkMainView::TryTriggerEvent() {
    const AfkEventController& events = AfkEventController::Instance();
    if (!events.HasAfkEvent() || events.HasShowedAfkEvent() || UIManager::Instance().ClosingUI()) return;
    GAME_LOG_T(LogTag::AFK, "触发挂机动效");
    main_->m_anmi->m_CtrlTriggerEvent->SetSelectedIndex(0);
    main_->m_CtrlShowAFKEventAnim->SetSelectedIndex(1);
    // The event counts as shown only when the animation has ended. One that never got that far is
    // announced again at the next occasion.
    AfkEventAnimWnd::Show(Shown().Guard([this] {
        AfkEventController::Instance().SetAfkDataShowed();
        main_->m_CtrlShowAFKEventAnim->SetSelectedIndex(0);
        main_->m_anmi->Refresh(true);
    }));
}

// --- rewards

void AfkMainView::CollectRewards() {
    AfkController& idle = AfkController::Instance();
    // With nothing to claim, the player gets a tip, and a waiting event may use the moment to
    // appear.
    if (idle.Rewards().empty()) {
        MessageBoxView::ShowTips(config::MessageType::NoAfkReward);
        return TryTriggerEvent();
    }
    // One full bag stops the whole claim; nothing is requested for the rewards that would still
    // fit.
    for (const Ref<StuffData>& reward : idle.Rewards())
        if (KnapsackController::Instance().IsBagFull(reward->Type, true)) return;
    // Only the redraw is tied to this showing of the view. RewardFlow is called outside the guard,
    // so the granted rewards are presented even if the view has been hidden before the answer.
    const Action refresh = Shown().Guard([this] { RefreshRewards(); });
    idle.ReqAfkReward([refresh](const StuffData::Stuffs& granted) {
        refresh();
        RewardFlow::Show(granted);
    });
}

} // namespace client
