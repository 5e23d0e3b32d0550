/*
 * Ties the hall's pages, navigation bar, entry columns, quest box and top bar together. OnBind
 * builds these parts and OnUnbind takes them down; OnShow and OnHide run once per opening in
 * between. A page change has two steps: SetNextItem marks the target in nextItem_ as soon as it is
 * known, and OnPageChanged moves curItem_ there once the list has arrived, telling the pages that
 * left and the one that entered. Taps and swipes both end in OnPageChanged. OnResume picks up
 * after other windows close, and queues pop-ups unless something else takes the screen first.
 */
#include "client/features/hall/home/views/HallView.h"

#include "base/Logger.h"
#include "client/app/Restart.h"
#include "client/app/Stages.h"
#include "client/features/adventure/challenge/ChallengeEvents.h"
#include "client/features/adventure/map/ChallengeController.h"
#include "client/features/adventure/map/views/RegionMainView.h"
#include "client/features/daily/activities/challenge/LocalActivityController_Challenge.h"
#include "client/features/daily/activities/sign/LocalActivityController_Sign.h"
#include "client/features/daily/activities/theme/ThemeActivityController.h"
#include "client/features/daily/activities/views/ThemeActivityEntry.h"
#include "client/features/daily/dailysign/DailySignController.h"
#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/hall/home/HallEvents.h"
#include "client/features/hall/home/HallFlowEvents.h"
#include "client/features/hall/home/views/EntryList.h"
#include "client/features/hall/home/views/HallNavBar.h"
#include "client/features/hall/home/views/HallPages.h"
#include "client/features/hall/home/views/HallQuestBox.h"
#include "client/features/hall/home/views/RedDotBinding.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "client/features/heroes/roster/views/HeroPage.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/features/items/topbar/views/TopBar.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "client/features/progress/guide/GuideEvents.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/quests/views/QuestGuideView.h"
#include "client/features/shop/offers/views/OfferView.h"
#include "client/features/shop/store/views/ShopMainView.h"
#include "client/features/social/mail/views/MailMainView.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/sdk/PlatformUtil.h"
#include "client/services/AudioManager.h"
#include "client/services/TriggerPoint.h"
#include "client/session/PlayerController.h"
#include "client/session/SessionEvents.h"
#include "client/ui/common/FGUIHelper.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UIFeelConfig.h"
#include "config/Global.h"
#include "config/records/SoundDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"
#include "platform/time/Waits.h"
#include "platform/ui/Root.h"
#include "platform/ui/ScrollPane.h"
#include "ui/Hall.h"

#include <algorithm>
#include <cmath>

namespace client {

// These two serve here just as template arguments of UIManager, so a declaration is enough.
class RacingMainView;
class TerritoryView;

// Defined here because destroying a std::unique_ptr needs the complete type of what it owns, which
// the includes above provide.
HallView::HallView() = default;
HallView::~HallView() = default;

Maybe<HallView> HallView::Show(bool tryShowLevelView, HallNavItem jumpTo) {
    // OnShow reads these by position: Param 0 is tryShowLevelView, Param 1 is jumpTo.
    UIManager::Instance().Show<HallView>(tryShowLevelView, jumpTo);
    return Current();
}

Maybe<HallView> HallView::Current() {
    auto* hall = UIManager::Instance().GetUI<HallView>().Get();
    // main_ is set from OnBind to OnUnbind. Outside that span the window may exist but has no
    // parts to use, so callers get null.
    return hall && hall->main_ ? hall : nullptr;
}

// --- life cycle

void HallView::OnBind(ui::Component& pane) {
    using enum HallNavItem;
    main_ = pane.As<ui::Hall::UI_Main>();
    ui::List& list = *main_->m_list;
    list.ScrollPane()->SetSensitivity(UIFeelConfig::HCustomScrollSensitive(), UIFeelConfig::VCustomScrollSensitive());
    pages_ = std::make_unique<HallPages>(list);
    pages_->ForEach({Shop, Hero, Adventure, Challenge, PublicTalent}, &HallPage::Init);
    // The list moves to the current page before the scroll handlers are attached, because those
    // handlers use navBar_, which does not exist yet.
    list.ScrollPane()->SetCurrentPageX(static_cast<int>(curItem_));
    list.OnScroll().Set(Bind<&HallView::OnPageScrolling>(this));
    list.OnScrollEnd().Set(Bind<&HallView::OnScrollEnd>(this));

    navBar_ = std::make_unique<HallNavBar>(pane, [this](HallNavItem item) { OnNavItemClickedCheck(item); });
    navBar_->Select(curItem_);
    questBox_ = std::make_unique<HallQuestBox>(*main_->m_ComQuest);
    // The last argument is the initial fold state: the left column starts unfolded, the right one
    // folded.
    leftEntries_ = std::make_unique<EntryList>(*main_->m_entryListLeft, config::LeftOrRightType::Left, true);
    rightEntries_ = std::make_unique<EntryList>(*main_->m_entryListRight, config::LeftOrRightType::Right, false);

    main_->m_BtnMail->OnClick().Set(&MailMainView::Show);
    mailDot_ = BindRedDot(RPath::Mail, main_->m_BtnMail->m_CtrlNew);
    main_->m_BtnTerritoryEntry->OnClick().Set([] { UIManager::Instance().Show<TerritoryView>(); });
    territoryDot_ = BindRedDot(RPath::HallBtnTerritory, main_->m_BtnTerritoryEntry->m_ctrlRedPoint);
    festivalShopDot_ = BindRedDot(RPath::FestivalShop, main_->m_BtnFestivalShop->m_CtrlRedPoint);

    GetTopBar()->Init(true);
    RecoverTopBar();
}

void HallView::OnUnbind() {
    using enum HallNavItem;
    refreshUnlockables_.Cancel();
    territoryDot_.Cancel();
    leftEntries_.reset();
    rightEntries_.reset();
    questBox_.reset();
    navBar_.reset();
    // The pages are told before main_ is cleared, while their components are still in place. The
    // check covers a hall whose pages were never built.
    if (pages_) pages_->ForEach({PublicTalent, Adventure, Hero, Challenge, Shop}, &HallPage::UnInit);
    if (const auto bar = GetTopBar()) bar->UnInit();
    // This comes last, because GetTopBar above finds the bar through main_.
    main_ = nullptr;
}

// The pages get OnShow before the hall refreshes its own parts, and the switch to the requested
// page comes last, without animation. That switch is skipped if both the requested and the current
// page are the adventure page, so OnPageChanged does not run then.
void HallView::OnShow() {
    using enum HallNavItem;
    if (ui::Controller* guide = pages_->ComponentOf(Adventure).GetController("CtrlGuideLevelInfo"))
        guide->SetSelectedIndex(0);
    main_->m_ctrlPlayGachaAnim->SetSelectedIndex(0);
    showLevelView_ = Param<bool>(0);
    // Zero forgets the level that TryShowLevelQuest last handled, so a waiting reward can open the
    // window again in this showing.
    rewardedLevel_ = 0;
    AudioManager::Instance().PlayBgMusic(config::Global::Sound()->HallMusic);

    pages_->ForEach({Shop, Adventure, Challenge, Hero, PublicTalent}, &HallPage::OnShow);
    EventDispatcher::TriggerEvent(EventDef::RequestDelegateTriggerPoint, TriggerPoint::EnterHomeUI);
    Shown().Add(
        EventDispatcher::Listen(GuideEventDef::GuideHallNewHeroCtrl, Bind<&HallView::TriggerNewHeroController>(this)));
    MsgWatcherManager::Instance().AddWatcher(questBox_.get());

    ChallengeController::Instance().Refresh();
    (*pages_)[Challenge].OnCmd({std::string(UICMD::RefreshChallengeBtnRedDot), {}}); // commands don't arrive yet
    RefreshUnlockables();
    RefreshBtnFestivalShop();
    RefreshBtnBattlePass();
    RecoverTopBar();
    // A hall that is shown again within seconds still stands on the page that it was closed on.
    if (const auto target = Param<HallNavItem>(1); target != Adventure || curItem_ != Adventure)
        SwitchToPage(target, false);
}

void HallView::OnHide() {
    using enum HallNavItem;
    // Asking HasInstance first keeps a late OnHide from reaching for a manager that is already
    // gone.
    if (MsgWatcherManager::HasInstance()) MsgWatcherManager::Instance().RemoveWatcher(questBox_.get());
    refreshUnlockables_.Cancel();
    pages_->ForEach({Shop, PublicTalent, Adventure, Hero, Challenge}, &HallPage::OnHide);
}

void HallView::Resume() {
    FGUIBase::Resume();
    // The base call may leave the view inactive, and then no check is scheduled.
    if (!IsActive()) return;
    resumeCheck_ = CallLater(0.1f, [] {
        // IsRestart is read when the delay ends, as a restart may begin within that tenth of a
        // second.
        if (!PlayerController::Instance().IsRestart) SendViewCmd(UICMD::CheckHallViewAddFlow);
    });
}

void HallView::OnResume() {
    // A restart or a run that can be resumed takes over from here, so neither the pages nor the
    // pop-ups are started.
    if (PlayerController::Instance().IsRestart || HasResumeBreakPoint()) return;
    // The current page hears of the resume even when one of the checks below ends this method
    // early.
    pages_->ForEach({curItem_}, &HallPage::OnHallResume);
    // The region map may follow at once. The rest waits until that closes.
    if (std::exchange(justFlashResume_, false) || RegionMainView::IsOpening() || TryShowLevelQuest()) return;
    // Reached when nothing else claims the screen. TryShowLevelQuest is the last of the checks
    // above because it opens a window itself.
    AddAutoEject();
    questBox_->UpdateQuestGuideBox();
    RefreshBtnLv();
    RefreshBtnTerritory();
    GetTopBar()->RefreshIcon();
    TopBar()->RefreshToken();
    EventDispatcher::TriggerEvent(EventDef::EnteredHallView, curItem_);
}

void HallView::OnGetFocus() {
    BeginCheckHallViewFlow();
}

void HallView::OnLoseFocus() {
    (*pages_)[curItem_].OnHallLoseFocus();
}

bool HallView::OnEscapeButtonDown() {
    MessageBoxView::Show(config::MessageType::BackToLogin, &Restart);
    return false;
}

bool HallView::HasResumeBreakPoint() {
    // The call needs both out parameters, but only its yes or no matters here.
    config::PlayMode playMode{};
    int32_t levelID = 0;
    return BattleBreakPointController::Instance().HasResumeBreakPoint(playMode, levelID);
}

// Opens the quest window if the reward of an account level waits there.
bool HallView::TryShowLevelQuest() {
    const int32_t level = CharacterController::Instance().CharacterLv();
    // One opening per level: after level 12 was handled, later resumes return here until the level
    // becomes 13 or OnShow resets rewardedLevel_.
    if (rewardedLevel_ == level || !QuestGuideController::CheckCharacterLvQuest()) return false;
    QuestGuideView::ShowLevelRewards();
    // The level is noted only if the window really is showing; otherwise the next resume tries
    // again.
    if (!UIManager::Instance().IsShowing<QuestGuideView>()) return false;
    rewardedLevel_ = level;
    return true;
}

void HallView::CheckBindAccountReward() {
    if (!CharacterController::Instance().IsRewardBindAccount() && PlatformUtil::Instance().GetAccountType() != "Guest")
        PlayerController::Instance().RequestRewardPlayerBind();
}

// --- pages

void HallView::OnNavItemClickedCheck(HallNavItem item) {
    // The hero page is reset when it is entered from another page. A second tap on its button
    // leaves it as the player set it.
    if (item == HallNavItem::Hero && curItem_ != item) FGUIHelper::ResetControllerOnShow(pages_->ComponentOf(item));
    SwitchToPage(item, true);
    // SwitchToPage returns before it sets nextItem_ if the page is locked, so this comparison
    // tells whether the tap was accepted.
    if (nextItem_ == item) HallNavBar::OnOpenedByPlayer(item);
}

void HallView::SetNextItem(HallNavItem item) {
    // The bar and the entry columns are redrawn on a real change of target only. OnScrollEnd can
    // thus repeat the target that a tap has already set.
    if (std::exchange(nextItem_, item) == item) return;
    navBar_->Select(item);
    RefreshHallEntryList();
}

// Goes to a page by enum value times view width: with a view 750 wide, page 3 lies at 2250. The
// lock is not asked for the current page, so a refused swipe can return to it without a second
// tip.
void HallView::SwitchToPage(HallNavItem item, bool animated) {
    if (item != curItem_ && !HallNavBar::TryPass(item)) return;
    SetNextItem(item);
    ui::ScrollPane& scroll = *main_->m_list->ScrollPane();
    const float place = static_cast<float>(item) * scroll.ViewWidth();
    // An animated move ends in OnScrollEnd, which calls OnPageChanged. A list that already stands
    // at the place would not scroll, so that case runs on to the direct call.
    if (animated && scroll.PosX() != place) return scroll.SetPosX(place, true);
    scroll.SetPosX(place);
    OnPageChanged();
}

// Tells pages that they come into view, once per move. At position 1125 with a view 750 wide,
// place is 1.5, so pages 1 and 2 are in view; at exactly 2.0 both edges name page 2, and
// comingPages_ drops the repeat.
void HallView::OnPageScrolling() {
    ui::ScrollPane& scroll = *main_->m_list->ScrollPane();
    // The mouse wheel moves the list by a few units and never ends the scroll.
    if (!scroll.IsDragged() && !scroll.IsGliding()) scroll.SetCurrentPageX(static_cast<int>(nextItem_));
    // Up to two pages are in view.
    const float place = std::clamp(scroll.PosX() / scroll.ViewWidth(), 0.0f, 4.0f);
    for (const float edge : {std::floor(place), std::ceil(place)}) {
        const auto page = static_cast<HallNavItem>(edge);
        if (page != curItem_ && comingPages_.insert(page).second) (*pages_)[page].OnPageComing();
    }
}

// A swipe may have ended on any page.
void HallView::OnScrollEnd() {
    const auto page = static_cast<HallNavItem>(main_->m_list->ScrollPane()->CurrentPageX());
    // A swipe is not checked until it ends. On a locked page TryPass shows the tip and the list
    // glides back to the current page; when it arrives, OnPageChanged tells the pages that came
    // into view that they left.
    if (page != curItem_ && !HallNavBar::TryPass(page)) return SwitchToPage(curItem_, true);
    // This must be read before SetNextItem overwrites nextItem_. After a tap the two are already
    // equal, and OnNavItemClickedCheck has reported the opening.
    const bool isSwipe = page != nextItem_;
    SetNextItem(page);
    if (isSwipe) HallNavBar::OnOpenedByPlayer(page);
    OnPageChanged();
}

// Completes a move, and also runs when the same page is selected again. A tap from Shop to
// Adventure passes Hero: Shop and Hero get OnPageLeft, then Adventure gets OnPageEntered with Shop
// as the previous page.
void HallView::OnPageChanged() {
    ui::Root::Inst().HidePopup();
    EventDispatcher::TriggerEvent(EventDef::RequestDelegateTriggerPoint, TriggerPoint::OnPageChanged);
    const HallNavItem previous = std::exchange(curItem_, nextItem_);
    const bool hasChanged = previous != curItem_;
    main_->m_CtrlPage->SetSelectedIndex(static_cast<int>(curItem_));

    // The previous page is not in comingPages_, since OnPageScrolling leaves out curItem_, so it
    // is not told twice.
    if (hasChanged) pages_->ForEach({previous}, &HallPage::OnPageLeft);
    // The exchange empties the set before the calls, so the next move starts afresh.
    for (const HallNavItem passed : std::exchange(comingPages_, {}))
        if (passed != curItem_) pages_->ForEach({passed}, &HallPage::OnPageLeft);
    // The bar is restored before OnPageEntered, so what the entering page sets on it is kept.
    if (hasChanged && (previous == HallNavItem::Hero || previous == HallNavItem::PublicTalent)) RecoverTopBar();
    pages_->ForEach({curItem_}, [previous](HallPage& page) { page.OnPageEntered(previous); });
    if (curItem_ == HallNavItem::Adventure) {
        // The level button is redrawn on a repeated selection as well, while the flow check needs
        // a real change.
        questBox_->Refresh();
        if (hasChanged) BeginCheckHallViewFlow();
    }
    if (hasChanged) TriggerGuideAndUnlockFeature();
}

// --- the top bar

Maybe<ui::General::UI_TopBar> HallView::GetTopBar() const {
    // Null once the hall is unbound. Callers that use the result without a check rely on a bound
    // hall.
    return main_ ? main_->GetChild<ui::General::UI_TopBar>("topBar") : nullptr;
}

void HallView::RecoverTopBar() {
    using config::Token;
    GetTopBar()->InitBar({Token::Energy, Token::Gem, Token::Gold}, true);
    GetTopBar()->SetResetVisible(false);
    GetTopBar()->SetSettingVisible(true);
}

Maybe<ui::General::UI_FodderBar> HallView::GetFodderBar(config::GoodsType type, int32_t id) const {
    // This bar is compared by the item it holds at the moment, which may be none. Type and ID must
    // both match; otherwise the search goes on in the common top bar.
    const auto premium = GetTopBar()->m_VorlaCoinBar;
    const StuffData* coin = premium->Stuff();
    return coin && coin->Type == type && coin->ID == id ? premium : TopBar()->GetFodder(type, id);
}

// --- the tutorial and the pop-ups

bool HallView::IsOnTop() const {
    return FGUIHelper::GetTopUI(*this, false, false).Get() == this && !RegionMainView::IsOpening();
}

void HallView::SetGuideConditionValue() {
    // Returning here leaves IsAdventureFailed set, so its guide can still start on a later call.
    if (!IsOnTop() || showLevelView_ || UIManager::Instance().IsShowing<RacingMainView>()) return;
    const std::string page = HallPages::GuideName(curItem_);
    ConditionTypeParamHelper::SetValue(config::GuideConditionType::UIShow, page);
    // For the adventure page the two values are "Adventure/Main" and "Hall/Main-Adventure/Main".
    ConditionTypeParamHelper::SetValue(config::GuideConditionType::UIComponentShow, "Hall/Main-" + page);
    // Reading the flag also clears it, so one failed run triggers the guide once.
    if (std::exchange(GuideManager::Instance().IsAdventureFailed, false))
        GuideManager::Trigger(GuideOccasion::AdventureFailedBackToHall);
}

void HallView::TriggerGuideAndUnlockFeature() {
    if (FGUIHelper::GetTopUI(*this, true, false).Get() != this) return;
    // The condition values are written before the trigger, so that they name the current page when
    // UIChanged is raised.
    SetGuideConditionValue();
    GuideManager::Trigger(GuideOccasion::UIChanged);
    QueueUnlockShows();
}

void HallView::TriggerNewHeroController(int32_t heroID, int32_t ctrlIdx) {
    main_->m_CtrlGuideNewHero->SetSelectedIndex(ctrlIdx);
    if (const auto page = pages_->ComponentOf(HallNavItem::Hero).As<ui::Hero::UI_HeroMain>())
        page->PinAboveHero(main_->m_GuideNewHero, heroID);
}

// Shared by AddAutoEject on a resume and by TriggerGuideAndUnlockFeature on a page change.
void HallView::QueueUnlockShows() {
    AutoEjectManager::Instance().AddAutoEject(&NewFeatureUnlockController::Instance(), true);
}

void HallView::AddAutoEject() {
    // Pop-ups deferred earlier are called before new ones are added, and the unlock shows are
    // added ahead of the activities and the daily sign-in.
    DeferredEjectHandler::CallDeferredEject();
    QueueUnlockShows();
    AutoEjectManager::Instance().AddAutoEject(&LocalActivityController_Sign::Instance(), true);
    AutoEjectManager::Instance().AddAutoEject(&LocalActivityController_Challenge::Instance(), true);
    AutoEjectManager::Instance().AddAutoEject(&ThemeActivityController::Instance(), true);
    AutoEjectManager::Instance().AddAutoEject(&DailySignController::Instance(), true);
}

// --- places

bool HallView::IsHallEntryListShow() const {
    const auto pages = main_->m_entryListLeft->DisplayPages();
    // The left column's display pages answer for both columns. A column without such a list counts
    // as not shown.
    return pages && std::ranges::count(*pages, main_->m_CtrlPage->SelectedIndex()) > 0;
}

Vector2 HallView::GetNavButtonPosition(HallNavItem page) const {
    return navBar_->PositionOf(page);
}

Vector2 HallView::GetBtnTerritoryPosition() const {
    return main_->m_BtnTerritoryEntry->GetMiddlePos();
}

Vector2 HallView::GetBtnLvPosition() const {
    return main_->m_ComQuest->m_BtnLv->m_txtLevel->GetMiddlePos();
}

Vector2 HallView::PositionOnAdventurePage(std::string_view child) const {
    const ui::Element* found = pages_->ComponentOf(HallNavItem::Adventure).GetChild(child);
    // An unknown child gives the zero vector rather than an error.
    return found ? found->GetMiddlePos() : Vector2();
}

Vector2 HallView::GetBtnWishInShop(int32_t shopID) const {
    const auto shop = pages_->ComponentOf(HallNavItem::Shop).As<ui::ShopView::UI_ShopMain>();
    // One test covers two cases, a page of another class and a shop without this button. Both log
    // an error and return the zero vector.
    if (const auto button = shop ? shop->GetBtnWishInShop(shopID) : nullptr) return button->GetMiddlePos();
    GAME_ERROR("没有找到对应商店ID的BtnWish");
    return {};
}

} // namespace client
