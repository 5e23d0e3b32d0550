/*
 * Shows the guide and daily quests on two pages, along with the account level, its experience bar
 * and the rewards for new levels. Each page copies its quests from QuestGuideController and fills
 * a virtual list with them. A claim begins in a row and raises the busy count; while that is above
 * zero the mask is on and Refresh does nothing, and the last hold to be given back refreshes both
 * pages. Rewards with experience come in through OnCmd and start a show that fills the bar and, on
 * a new level, claims its reward.
 */
#include "client/features/progress/quests/views/QuestGuideView.h"

#include "battle/config/ConfigData.h"
#include "client/features/hall/home/HallFlowEvents.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/guide/GuideEvents.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestEvents.h"
#include "client/features/progress/quests/QuestGuideController.h"
#include "client/features/progress/quests/views/QuestItems.h"
#include "client/features/progress/quests/views/RewardWnd.h"
#include "client/features/shop/monthcards/SubscriptionEvents.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/FGUIHelper.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/ShowSteps.h"
#include "client/ui/common/SwitchManager.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/Global.h"
#include "config/enums/MessageType.h"
#include "config/records/CharacterGrowDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/WorldGrowDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeUtility.h"
#include "platform/time/Waits.h"

#include <algorithm>

namespace client {

// The name alone is enough for UIManager to open that window.
class AdventureLvNewView;

using namespace UiToolkitExtension;

VIEW(QuestGuideView, UICMD::StartPlayQuestRewardShow, UICMD::DailyQuestUnlockStateChange,
     UICMD::PlayQuestGuideViewAnimReward, UICMD::OnQuestGuideUpdated, UICMD::StartPlayQuestGuideViewFlyCharacterExpShow,
     UICMD::OnDailyQuestUpdated, UICMD::PrivilegeOutOfDate)

namespace {

// Callers ask for the current level and the one after it, and must cope with a missing row.
Maybe<const config::CharacterGrowDefine> GrowthRow(int32_t level) {
    return battle::ConfigData().GetCharacterGrowByID(level);
}

} // namespace

// The three flags are read back by position through Param: 0 asks for the daily page, 1 closes the
// window once level rewards have been claimed, 2 lets the window claim the first complete quest by
// itself. OnShow and ClaimOnShow rely on this order, so all three Show methods must keep to it.
void QuestGuideView::Show(bool switchDaily) {
    UIManager::Instance().Show<QuestGuideView>(switchDaily, false, false);
}

void QuestGuideView::ShowFromEntry() {
    UIManager::Instance().Show<QuestGuideView>(false, false, true);
}

void QuestGuideView::ShowLevelRewards() {
    UIManager::Instance().Show<QuestGuideView>(false, true, false);
}

void QuestGuideView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::QuestGuideView::UI_QuestGuideView>();
    PageOf(QuestType::Guide) = {main_->m_questGuideList, main_->m_ctrlShowGu1deTips, {}, {}};
    PageOf(QuestType::Daily) = {main_->m_questDailyList, main_->m_CtrlShowDailyTips, {}, {}};
    main_->m_BtnClose->OnClick().Set(Bind<&QuestGuideView::CloseSelf>(this));
    main_->m_BtnType1->OnClick().Set(Bind(this, [this] { SwitchTo(QuestType::Guide); }));
    main_->m_BtnType2->OnClick().Set(Bind(this, [this] { SwitchTo(QuestType::Daily); }));
    main_->m_BtnLevelPreview->OnClick().Set([] { UIManager::Instance().Show<AdventureLvNewView>(); });
    // Plays on each change of the page, also when SwitchTo makes it.
    main_->m_ctrlType->OnChanged().Add(Bind(this, [this] { main_->m_Change->Play(); }));
    // ShowExperience plays `m_out` once the bar is full; at its "Change" mark the head turns to
    // the numbers of the new level.
    main_->m_ComExpBar->m_out->SetHook("Change", Bind<&QuestGuideView::RefreshHead>(this));
}

void QuestGuideView::OnShow() {
    QuestGuideController::Instance().EnterQuestUI();
    Shown().Add(EventDispatcher::Listen(GuideEventDef::GuideQuestGuideCtrl, Bind<&QuestGuideView::PointAtQuest>(this)));
    Shown().Add(
        SwitchManager::Instance().Add(main_->m_ComNextLevelLoot, Bind<&QuestGuideView::ShowNextLevelReward>(this)));
    Shown().Add(EventDispatcher::Listen(EventDef::QuestUpdate, [this] { synced_.Request(); }));
    main_->m_CtrlMask->SetSelectedIndex(0);
    main_->m_CtrlPlayLevelUpAnimation->SetSelectedIndex(0);
    ShowNextLevelReward(false);
    RefreshHead();
    RefreshUnlockList();
    RefreshPreviewButton();
    RefreshValue(main_->m_TxtAutoConvert, "num", config::Global::Define()->CharacterExpToGold_Coef);
    for (const QuestType type : {QuestType::Guide, QuestType::Daily}) {
        // Emptied before the refresh, so at each opening every quest counts as new and its row
        // plays `m_Anim_New` once.
        PageOf(type).known.clear();
        Refresh(type);
    }
    // Bools serve as controller indexes in this class: false selects page 0, true page 1.
    main_->m_CtrlShowPagController->SetSelectedIndex(QuestGuideController::IsUnlockDailyQuest());
    SwitchTo(FirstPage(Param<bool>(0)));
    // Comes last, because ClaimOnShow may claim from the page that SwitchTo has just chosen.
    Shown().Run(ClaimOnShow());
}

void QuestGuideView::OnHide() {
    synced_.Cancel();
    // Gives back the hold of a claim that is still unanswered; otherwise `busy_` would stay above
    // zero and go on blocking Refresh and the escape button.
    claim_.Cancel();
    refreshTime_.Cancel();
    rewardFx_.Clear();
    QuestGuideController::Instance().LeaveQuestUI();
    QuestGuideController::Instance().SendCmd(UICMD::CheckHallViewAddFlow);
}

void QuestGuideView::OnResume() {
    Refresh(ShownType());
    RefreshPreviewButton();
}

bool QuestGuideView::OnEscapeButtonDown() {
    // Escape must not close the window in the middle of a claim or a show.
    if (!IsBusy()) CloseSelf();
    return false;
}

void QuestGuideView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::OnQuestGuideUpdated) {
        Refresh(QuestType::Guide);
    } else if (cmd.Cmd == UICMD::OnDailyQuestUpdated || cmd.Cmd == UICMD::PrivilegeOutOfDate) {
        Refresh(QuestType::Daily);
    } else if (cmd.Cmd == UICMD::DailyQuestUnlockStateChange) {
        main_->m_CtrlShowPagController->SetSelectedIndex(QuestGuideController::IsUnlockDailyQuest());
        main_->m_BtnType2->m_CtrlRedDot->SetSelectedIndex(QuestGuideController::Instance().HasUnRewardedDailyQuest());
    } else if (cmd.Cmd == UICMD::PlayQuestGuideViewAnimReward) {
        // The sender passes the row's item as the argument; one that isn't an IQuestItem starts no
        // show.
        if (auto* item = dynamic_cast<IQuestItem*>(cmd.Arg(UICMD::PlayQuestGuideViewAnimReward).Get()))
            PlayRewardShow(*item, cmd.Arg<1>(UICMD::PlayQuestGuideViewAnimReward));
    } else if (cmd.Cmd == UICMD::StartPlayQuestGuideViewFlyCharacterExpShow) {
        // The level that ShowExperience compares with the current one, so it must arrive before
        // the "fx" mark of the reward animation.
        oldLv_ = cmd.Arg(UICMD::StartPlayQuestGuideViewFlyCharacterExpShow);
    }
}

// --- the two pages

QuestType QuestGuideView::ShownType() const {
    // The controller's index isn't the enum's value: 0 is the guide page here, while
    // QuestType::Daily is the enum's 0.
    return main_->m_ctrlType->SelectedIndex() == 0 ? QuestType::Guide : QuestType::Daily;
}

QuestType QuestGuideView::FirstPage(bool switchDaily) const {
    QuestGuideController& quests = QuestGuideController::Instance();
    const bool canShowDaily = QuestGuideController::IsUnlockDailyQuest();
    // The first three reasons win even over a guide reward that waits to be claimed; the last
    // applies only without one. With a guide quest in progress, nothing to claim and two daily
    // quests listed, the last test opens the daily page.
    const bool prefersDaily = switchDaily || quests.ClearQuestGuide() || quests.HasUnRewardedDailyQuest() ||
                              (!quests.HasQuestGuideReward() && !quests.GetAllDailyQuestDataList().empty());
    return canShowDaily && prefersDaily ? QuestType::Daily : QuestType::Guide;
}

// The tabs have selected the page already; a page that the player can't see yet is left again.
void QuestGuideView::SwitchTo(QuestType type) {
    QuestGuideController& quests = QuestGuideController::Instance();
    const bool isDailyOpen = QuestGuideController::IsUnlockDailyQuest();
    // At most one of the pages is refused: Daily only while daily quests are locked, Guide only
    // while they are open. So there is a page to fall back on, and with daily quests locked even a
    // cleared guide page can be opened.
    std::optional<config::MessageType> refusal;
    if (type == QuestType::Daily && !isDailyOpen)
        refusal = config::MessageType::UnlockDailyQuestViewCondition;
    else if (type == QuestType::Guide && isDailyOpen && CharacterController::Instance().IsMaxLv() &&
             quests.ClearQuestGuide())
        refusal = config::MessageType::QuestGuideClear;
    // A refusal flips the choice to the other page. Daily while locked gives true != true, which
    // is false and so the guide page; a refused Guide gives false != true and so the daily page.
    const bool showsDaily = (type == QuestType::Daily) != refusal.has_value();
    main_->m_ctrlType->SetSelectedIndex(showsDaily);
    RefreshTabDots();
    if (refusal) return MessageBoxView::ShowTips(*refusal);
    Refresh(type);
    if (showsDaily)
        quests.AddDailyQuestTimes();
    else
        quests.AddQuestGuideTimes();
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

void QuestGuideView::Refresh(QuestType type) {
    if (IsBusy()) return; // all is refreshed at the end of the show
    QuestGuideController& quests = QuestGuideController::Instance();
    Page& page = PageOf(type);
    page.quests.clear();
    if (type == QuestType::Daily) {
        page.quests = quests.GetAllDailyQuestDataList();
        const auto show = [this](int64_t seconds) {
            for (const Maybe<ui::TextField>& label : {main_->m_time, main_->m_time1})
                RefreshValue(label, "time", TimeFormulateHelper::TimeFormulate1(seconds));
        };
        // The refresh time is in logic time but the countdown runs on game time, so only the
        // difference is carried over: a refresh at 5000 with logic time at 4400 ends the countdown
        // 600 seconds from the present game time.
        const int64_t left = quests.NextDailyQuestRefreshTime() - TimeUtility::GetLogicGameTime();
        refreshTime_ = Countdown::Run(TimeController::Instance().GetGameTime() + left, show);
    } else {
        for (const QuestGuideData& guide : quests.GetAllQuestGuideDataList())
            page.quests.emplace_back(guide.GetQuestData());
    }
    FillPage(type);
}

// A quest may be done elsewhere, such as in a window above this one.
void QuestGuideView::OnQuestsSynced() {
    // The other page can wait, as SwitchTo refreshes a page when it opens it.
    Refresh(ShownType());
    RefreshTabDots();
}

// The dots are for the page that isn't shown.
void QuestGuideView::RefreshTabDots() {
    const QuestGuideController& quests = QuestGuideController::Instance();
    const bool showsDaily = ShownType() == QuestType::Daily;
    main_->m_BtnType1->m_CtrlRedDot->SetSelectedIndex(showsDaily && quests.HasQuestGuideReward());
    main_->m_BtnType2->m_CtrlRedDot->SetSelectedIndex(!showsDaily && quests.HasUnRewardedDailyQuest());
}

void QuestGuideView::FillPage(QuestType type) {
    Page& page = PageOf(type);
    // A virtual list reuses its rows for other quests while it scrolls, so FillItem has to set up
    // the whole row each time.
    FillVirtualList(page.list, page.quests,
                    [this, type](ui::Element& row, const Ref<QuestData>& quest, int) { FillItem(type, row, *quest); });
    page.emptyTips->SetSelectedIndex(page.quests.empty());
}

void QuestGuideView::FillItem(QuestType type, ui::Element& row, QuestData& quest) {
    // A claim takes its hold when it starts and gives it back when it fails or, after the list has
    // been refilled, when it is rewarded. The mask therefore stays on while the server is asked.
    const QuestItemEvents events{
        .onStart = Bind(this, [this] { claim_ = Busy(); }),
        .onFailed = Bind(this, [this] { claim_.Cancel(); }),
        .onRewarded = Bind(this, [this, type] { OnItemRewarded(type); }),
    };
    // `insert` reports true only for an id that isn't in `known` yet, so a row that is filled
    // again by scrolling or a refresh doesn't play `m_Anim_New` twice.
    const bool isNew = PageOf(type).known.insert(quest.ID).second;
    // Generic because the two row classes share the names of their members but are separate types.
    const auto fill = [&](auto& item) {
        // Filling the row now would disturb the reward animation that it is still playing.
        if (item.m_Anim_GetReward->IsPlaying()) return;
        // Undoes what an earlier animation has left on a reused row.
        item.m_Anim_GetReward->RecoverStateFromRestoreTargetState();
        item.InitQuestItem(quest, events);
        if (isNew) item.m_Anim_New->Play();
    };
    if (type == QuestType::Daily)
        fill(*row.As<ui::QuestGuideView::UI_DailyQuestItem>());
    else
        fill(*row.As<ui::QuestGuideView::UI_GuideQuestItem>());
}

// The tutorial's pointer follows the quest's row.
void QuestGuideView::PointAtQuest(int32_t questID, int32_t page) {
    main_->m_CtrlGuideGetReward->SetSelectedIndex(page);
    const Page& shown = PageOf(ShownType());
    const auto quest = std::ranges::find(shown.quests, questID, [](const auto& one) { return one->ID; });
    const auto index = static_cast<int>(quest - shown.quests.begin());
    // A quest that isn't on the shown page leaves the pointer where it is.
    if (quest == shown.quests.end() || !shown.list->ScrollToView(index)) return;
    // A virtual list has elements only for the rows around its visible part, hence the scrolling
    // first.
    const Maybe<ui::Element> row = shown.list->GetItem(index);
    const Maybe<ui::Component> finger = main_->m_guidecharacterLvList;
    // With the middle of the row at 500 and a pointer 100 high, Y becomes 410.
    if (row && finger) finger->SetY(main_->RootToLocal(row->GetMiddlePos()).y - 0.9f * finger->Height());
}

// --- the account level

void QuestGuideView::RefreshHead() {
    const CharacterController& character = CharacterController::Instance();
    const int32_t level = character.CharacterLv();
    const auto row = GrowthRow(level);
    // 0 for a level without a row; ShowExperience checks for such a maximum before it divides by
    // it.
    const int32_t needed = row ? row->Exp : 0;
    Set(main_->m_TxtLevel, level);
    Set(main_->m_ComMaxLv->m_TxtLevel, level);
    main_->m_ComExpBar->SetMax(needed);
    main_->m_ComExpBar->SetValue(character.CharacterExp());
    RefreshValues(main_->m_TxtExp, {{"cur", character.CharacterExp()}, {"max", needed}});
    // Takes the number of rows as the highest level: with 60 rows only level 60 can pass.
    const bool isMax = character.IsMaxLv() && level == battle::ConfigData().CharacterGrow.Count();
    main_->m_CtrlMaxLevel->SetSelectedIndex(isMax);
    main_->m_BtnType1->m_CtrlClear->SetSelectedIndex(isMax && QuestGuideController::Instance().ClearQuestGuide());
}

void QuestGuideView::RefreshUnlockList() {
    const int32_t next = CharacterController::Instance().CharacterLv() + 1;
    const auto world = battle::ConfigData().GetWorldGrowByID(CharacterController::GetWorldLvByCharacterLv(next));
    std::vector<std::pair<std::string, std::string>> entries; // title, icon
    // Holds just when the next level is the one that opens a world level. If UnlockNeedCharacterLv
    // is 20, these entries show at account level 19; at 20 the next level is 21 and they are gone.
    if (world && world->UnlockNeedCharacterLv == next) {
        if (world->UnlockTitle1.ID != 0) entries.emplace_back(LocalizedStr(world->UnlockTitle1), world->UnlockIcon1);
        if (world->UnlockTitle2.ID != 0) entries.emplace_back(LocalizedStr(world->UnlockTitle2), world->UnlockIcon2);
    }
    main_->m_CtrlHasNextLevelUnlockItem->SetSelectedIndex(!entries.empty());
    FillList<ui::QuestGuideView::UI_ComUnlockItem>(main_->m_ListUnlockItem, entries,
                                                   [](ui::QuestGuideView::UI_ComUnlockItem& item, const auto& entry) {
                                                       item.Refresh(entry.first,
                                                                    ItemUtility::GetWorldGrowUnlockIcon(entry.second));
                                                   },
                                                   {.resize = true});
}

void QuestGuideView::RefreshPreviewButton() {
    const NewFeatureUnlockController& shows = NewFeatureUnlockController::Instance();
    // The dot can show from level 2 on and goes once UnlockState holds this index.
    const bool isNew = CharacterController::Instance().CharacterLv() > 1 &&
                       !shows.UnlockState().contains(NewFeatureUnlockController::GetFirstTimeCharacterLevelUpIndex());
    main_->m_BtnLevelPreview->m_CtrlRedPoint->SetSelectedIndex(isNew);
}

void QuestGuideView::ShowNextLevelReward(bool isShown) {
    const auto row = GrowthRow(CharacterController::Instance().CharacterLv() + 1);
    const Maybe<QuestData> quest = row ? QuestController::Instance().GetQuestData(row->QuestID) : nullptr;
    // Without a row or a quest for the next level the panel stays hidden, whatever `isShown` says.
    main_->m_CtrlShowNextLevelReward->SetSelectedIndex(isShown && quest);
    if (isShown && quest) main_->m_ComNextLevelReward->As<ui::QuestGuideView::UI_ComNextLevelReward>()->Refresh(*quest);
}

// --- claims and shows

Subscription QuestGuideView::Busy() {
    // Holds are counted because a claim and the show that it starts overlap. The claim makes it 1
    // and the show 2; the end of the claim brings it back to 1, and only the end of the show, at
    // 0, takes the mask off and refreshes the pages.
    ++busy_;
    main_->m_CtrlMask->SetSelectedIndex(1);
    // The hold may outlive the view, for example in a coroutine, so it keeps only a weak
    // reference.
    return Subscription([self = WeakRef<QuestGuideView>(this)] {
        if (!self || --self->busy_ > 0) return;
        self->main_->m_CtrlMask->SetSelectedIndex(0);
        // A hidden window needs its mask taken off but no new lists, as OnShow fills them again.
        if (!self->IsActive()) return;
        self->Refresh(QuestType::Guide);
        self->Refresh(QuestType::Daily);
    });
}

void QuestGuideView::PlayRewardShow(IQuestItem& item, bool fliesExp) {
    const auto fly = [this] {
        rewardFx_.Play(main_->m_fx_reward, "UEF_Quest_00", 1.7f);
        // The hold moves into the coroutine as its parameter and lives as long as that does, so
        // the window stays masked for the whole show.
        Shown().Run(ShowExperience(Busy()));
    };
    // One animation serves all rows, so its hooks are set anew for each claim. Without experience
    // the empty action replaces the hook that an earlier claim may have left.
    main_->m_Anim_Reward->SetHook("fx", fliesExp ? Bind(this, fly) : Action());
    main_->m_Anim_Reward->SetHook("anim", Bind(this, [&item] { item.PlayAnimGetReward(); }));
    main_->m_Anim_Reward->Play();
}

void QuestGuideView::OnItemRewarded(QuestType type) {
    Page& page = PageOf(type);
    // The quest is taken out of the page's own copy, as Refresh does nothing while the claim has
    // its hold.
    std::erase_if(page.quests, [](const auto& quest) { return quest->State() == config::QuestState::Rewarded; });
    FillPage(type);
    // Last, because this may refresh both pages; if the experience show is running, its own hold
    // puts that off until it ends.
    claim_.Cancel();
}

// The experience flies to the bar and fills it. A new level is celebrated and brings its reward.
Task<> QuestGuideView::ShowExperience([[maybe_unused]] Subscription busy) {
    co_await Seconds(0.85f, TimeKind::Unscaled);
    const CharacterController& character = CharacterController::Instance();
    const float duration = ARPGBasicConfig::Instance().AdventureLvViewExpBarDuration;
    ui::QuestGuideView::UI_LvBar& bar = *main_->m_ComExpBar;
    // The bar still has the maximum of the old level here, since RefreshHead waits for the
    // "Change" mark or the end of this show.
    if (character.CharacterLv() > oldLv_) {
        // The share of the bar that is still empty: at 750 of 1000 it is 0.25, and the filling
        // takes a quarter of the full duration.
        const double left = bar.Max() > 0 ? (bar.Max() - bar.Value()) / bar.Max() : 0;
        co_await FillExpBar(bar.Max(), duration * static_cast<float>(left));
        bar.m_out->Play();
        Set(main_->m_ComLv->m_TxtLevel, character.CharacterLv());
        main_->m_CtrlPlayLevelUpAnimation->SetSelectedIndex(1);
        main_->m_ComLv->m_LevelUp->Play();
        main_->m_Anim_Upgrade->Play();
        // The reward window must not open over the level-up animation.
        co_await ShowSteps::UntilStopped(main_->m_Anim_Upgrade);
        // The bar fills once even if several levels were gained; this claim covers the rewards of
        // all of them.
        co_await ClaimLevelRewards();
        main_->m_Anim_Upgrade->RecoverStateFromRestoreTargetState();
        main_->m_CtrlPlayLevelUpAnimation->SetSelectedIndex(0);
        RefreshUnlockList();
        RefreshPreviewButton();
    } else {
        co_await FillExpBar(character.CharacterExp(), duration);
    }
    // FillExpBar changes only the "cur" part of the text; this brings the level, the maximum and
    // the experience left in the new level into line.
    RefreshHead();
    TokenController::Instance().ClearFlyData();
}

Task<> QuestGuideView::FillExpBar(double value, float seconds) {
    // The text follows the bar in whole numbers, cut and not rounded: 99.7 shows as 99.
    const auto step = [this](double shown) { RefreshValue(main_->m_TxtExp, "cur", static_cast<int32_t>(shown)); };
    main_->m_ComExpBar->TweenValue(value, seconds, Bind(this, step));
    // Waits for the length of the tween rather than for the tween itself, so both must use the
    // same `seconds`.
    co_await Seconds(seconds, TimeKind::Unscaled);
}

Task<> QuestGuideView::ClaimOnShow() {
    constexpr float TutorialSeconds = 0.2f; // until it has noticed that the rewards are closed
    const bool isClaimed = co_await ClaimLevelRewards();
    // If the window was opened for level rewards but none was granted, it stays open.
    const bool onlyForLevels = isClaimed && Param<bool>(1);
    if (!onlyForLevels && !Param<bool>(2)) co_return;
    co_await Seconds(TutorialSeconds, TimeKind::Unscaled);
    // The player may have tapped a quest or a tutorial step may have begun during the waits;
    // either one calls off the automatic step.
    if (IsBusy() || IsGuided()) co_return;
    onlyForLevels ? CloseSelf() : ClaimQuests();
}

// As a tap on the first complete quest does.
void QuestGuideView::ClaimQuests() {
    const Page& page = PageOf(ShownType());
    const auto complete = std::ranges::find(page.quests, config::QuestState::Complete, &QuestData::State);
    const auto index = static_cast<int>(complete - page.quests.begin());
    if (complete == page.quests.end() || !page.list->ScrollToView(index)) return;
    // Goes through the row's click, so that the claim takes the same path, with the same
    // QuestItemEvents, as one made by hand.
    if (const Maybe<ui::Element> row = page.list->GetItem(index)) row->FireClick();
}

bool QuestGuideView::IsGuided() const {
    // A tutorial step counts as active when a controller that belongs to the guide has left index
    // 0.
    return std::ranges::any_of(ContentPanel()->Controllers(), [](const Ref<ui::Controller>& controller) {
        return controller->SelectedIndex() > 0 && FGUIHelper::BelongsToGuide(controller->Name());
    });
}

Task<bool> QuestGuideView::ClaimLevelRewards() {
    if (!QuestGuideController::CheckCharacterLvQuest()) co_return false;
    // Lives until the function returns, so the mask stays on through the request and until the
    // reward window is closed, and comes off on the early return too.
    const Subscription busy = Busy();
    co_await Seconds(0.4f, TimeKind::Unscaled); // the player sees the window first
    const StuffData::Stuffs rewards = co_await QuestGuideController::Instance().ClaimLevelQuests();
    // A refusal by the server also ends here, as it gives an empty list.
    if (rewards.empty()) co_return false;
    main_->m_ComNextLevelLoot->m_Open->Play();
    RewardWnd::Show(rewards, {});
    // Callers go on only after the player has closed the rewards, so ClaimOnShow doesn't close
    // this window beneath them.
    co_await ShowSteps::UntilClosed<RewardWnd>();
    main_->m_ComNextLevelLoot->m_In->Play();
    co_return true;
}

} // namespace client
