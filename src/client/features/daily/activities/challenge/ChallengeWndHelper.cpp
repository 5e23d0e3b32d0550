/*
 * Draws a challenge window: the row of days, the quests of the selected day and the row of bonus
 * quests, for both scheduled and local challenges. Fill draws everything from challenge_ and
 * selectedDay_, and clicks change the selection or claim a quest and then lead back to Refresh.
 * Claiming a day's quest sends tokens flying to the bonus counter; meanwhile shownPoints_ holds
 * the number on display and flying_ the flights under way. The two classes at the end supply the
 * texts, the time and the rules in which the kinds differ.
 */
#include "client/features/daily/activities/challenge/ChallengeWndHelper.h"

#include "client/features/daily/activities/ScheduleActivityData.h"
#include "client/features/daily/activities/challenge/ActivityModuleChallenge.h"
#include "client/features/daily/activities/challenge/LocalActivityController_Challenge.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/fly/views/FlyTokenRootView.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/progress/jump/UiJumper.h"
#include "client/features/progress/quests/QuestDisplay.h"
#include "client/ui/common/ChildRules.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/DefineExtensions.h"
#include "config/records/ActivityCollectionDefine.h"
#include "config/records/ActivityScheduleDefine.h"
#include "config/records/ChallengeActivityDefine.h"
#include "config/records/FlyEffectDefine.h"
#include "config/records/QuestDefine.h"
#include "framework/localization/LocalizationManager.h"

#include <algorithm>

namespace client {

using config::MessageType;
using config::QuestState;
using UiToolkitExtension::RefreshValue;
using UiToolkitExtension::Set;

// firstDay is -1 when no day is open yet, as the functions that choose it return OpenDays() - 1.
// It is raised to 0 so that an existing column is selected.
ChallengeWndHelper::ChallengeWndHelper(ui::Component& com, Object& shown, const ChallengeQuests& challenge,
                                       int32_t firstDay)
    : ActivityWndHelperBase(com, shown), challenge_(challenge), selectedDay_(std::max(0, firstDay)) {}

void ChallengeWndHelper::Fill() {
    FillChildren(Com(), {{"title", [this](ui::TextField& text) { Set(&text, Title()); }},
                         {"desc", [this](ui::TextField& text) { Set(&text, Desc()); }},
                         {"ListSelectDay", [this](ui::List& days) { FillDays(days); }},
                         {"Time", [this](ui::Component& time) { FillTime(time); }},
                         {"ComBonus", [this](ui::Component& bonus) { FillBonus(bonus); }},
                         {"ListQuest", [this](ui::List& quests) { FillQuests(quests); }}});
}

// --- the days

void ChallengeWndHelper::FillDays(ui::List& days) {
    // The list is filled from day indices rather than quests, because a button needs its number to
    // compare with today and with the selection.
    std::vector<int32_t> indices;
    for (int32_t day = 0; day < challenge_.MaxDay(); day++) indices.push_back(day);
    FillList<ui::Component>(&days, indices, [this](ui::Component& button, int32_t day) { FillDay(button, day); });
    days.ScrollToView(selectedDay_);
}

void ChallengeWndHelper::FillDay(ui::Component& button, int32_t day) {
    enum DayPage { Open, Selected, Claimable, Locked, Done };
    const auto has = [&](QuestState state) {
        return std::ranges::any_of(challenge_.GetQuestDataByDay(day),
                                   [state](const auto& quest) { return quest->State() == state; });
    };
    // Day() counts from 1 and day from 0: on day 3, indices 0 to 2 are open and 3 is the first
    // locked one.
    const bool isLocked = day >= challenge_.Day();
    // The order decides. The selected day shows as Selected whatever its quests are, and a locked
    // day stays Locked even if one of its quests is complete. Done means that no quest is complete
    // or in progress, which also holds for a day without quests.
    TrySelectPage(button, "CtrlState",
                  day == selectedDay_         ? Selected
                  : isLocked                  ? Locked
                  : has(QuestState::Complete) ? Claimable
                  : !has(QuestState::Process) ? Done
                                              : Open);
    // Page 1 marks the first day, 2 the last and 0 those between. If there is a single day, it
    // counts as the first.
    TrySelectPage(button, "CtrlPosition", day == 0 ? 1 : day == challenge_.MaxDay() - 1 ? 2 : 0);
    FillChildren(button, {{"TxtDay", [&](ui::TextField& text) {
                               // The same number goes in under both names: index 0 reads as day 1.
                               UiToolkitExtension::RefreshValues(&text, {{"day", day + 1}, {"num", day + 1}});
                           }}});
    button.OnClick().Set(Bind(this, [this, day] { SelectDay(day); }));
}

void ChallengeWndHelper::SelectDay(int32_t day) {
    // A locked day leaves the selection as it was. This is the same test as isLocked in FillDay,
    // and the two have to agree.
    if (day >= challenge_.Day()) return MessageBoxView::ShowTips(MessageType::ActivityChallengeSubLocked);
    // Must be set before Refresh, since FillDays and FillQuests read it.
    selectedDay_ = day;
    Refresh();
    const auto toStart = [](ui::List& list) { list.ScrollToView(0); };
    FillChildren(Com(), {{"ListQuest", toStart}});
    // The bonus row goes back to its start only for the kind of challenge that asks for it;
    // otherwise it keeps its scroll position.
    if (BonusStartsOver())
        FillChildren(Com(), {{"ComBonus", [&](ui::Component& bonus) {
                                  FillChildren(bonus, {{"ListBonus", toStart}});
                              }}});
}

// --- the quests of a day

void ChallengeWndHelper::FillQuests(ui::List& quests) {
    // A copy, because sorting in place would reorder the challenge's own column.
    ChallengeQuests::Quests sorted = challenge_.GetQuestDataByDay(selectedDay_);
    ActivityRefreshHelper::SortQuests(sorted);
    FillList<ui::Component>(&quests, sorted,
                            [this](ui::Component& row, const Ref<QuestData>& quest) { FillQuest(row, quest); });
}

void ChallengeWndHelper::FillQuest(ui::Component& row, const Ref<QuestData>& quest) {
    // Adds up all rewards in bonus tokens: rewards of 10 and 5 show as 15. They appear as this
    // number, while RewardOf picks the icon from the other rewards.
    int32_t tokens = 0;
    for (const auto& reward : quest->GetRewards())
        if (challenge_.IsBonusToken(*reward)) tokens += reward->Num;

    TrySelectPage(row, "CtrlCanJump", quest->CanJump());
    TrySelectPage(row, "CtrlQuestState", QuestDisplay::PageOf(quest->State()));
    const auto bar = [&](ui::ProgressBar& progress) { QuestDisplay::ShowProgress(progress, *quest); };
    const auto claim = [&](ui::Component& button) {
        // The row is held weakly, since it may be gone when the handler runs; the claim is then
        // dropped. The quest is held by a Ref, so its record stays alive with the handler.
        button.OnClick().Set(Bind(this, [this, row = WeakRef<ui::Component>(&row), quest] {
            if (row) ClaimDayQuest(*row.Get(), quest);
        }));
    };
    const auto jump = [&](ui::Component& button) {
        // Needs nothing of the helper, so it captures the quest alone. A quest without a target
        // does nothing.
        button.OnClick().Set([quest] {
            if (const auto target = quest->FirstUIJumpWnd()) UiJumper::Jump(*target);
        });
    };
    const auto coin = [&](ui::Loader& icon) {
        // Define() needs no check here: a row comes from a quest of a day, and the days are filled
        // only if the definition exists.
        icon.SetUrl(ItemUtility::GetMiniIconByToken(config::Token{challenge_.Define()->TokenID}));
    };
    FillChildren(row, {{"LoaderCoinIcon", coin},
                       {"TxtCoinNum", [&](ui::TextField& text) { RefreshValue(&text, "num", tokens); }},
                       {"TxtDesc", [&](ui::TextField& text) { Set(&text, quest->GetDesc(true)); }},
                       {"ComProgressBar", bar},
                       {"ComRewardIcon", [&](ui::Component& icon) { FillRewardIcon(icon, *quest); }},
                       {"BtnReward", claim},
                       {"BtnJump", jump}});
}

void ChallengeWndHelper::ClaimDayQuest(const ui::Component& row, const Ref<QuestData>& quest) {
    // Asks CanClaimDays, not IsActive as the bonus nodes do, so that a kind of challenge can set
    // its own rule for the days.
    if (!CanClaimDays()) return MessageBoxView::ShowTips(MessageType::ActivityChallengeRewardTimeout);
    const ui::Element* coin = row.GetChild("LoaderCoinIcon");
    // The position is taken before the claim and passed on by value, so the flight doesn't depend
    // on the row still being there. Without a coin icon the tokens start from the middle of the
    // row.
    const Vector2 start = coin ? coin->GetMiddlePos() : row.GetMiddlePos();
    // The predicate reads challenge_ through this, so it holds a Ref that keeps the helper alive
    // as long as it is kept itself.
    const auto isToken = [held = Ref<Object>(this), this](const StuffData& item) {
        return challenge_.IsBonusToken(item);
    };
    ActivityRefreshHelper::ClaimQuest(*quest, Bind(this, [this, start, quest] { FlyTokens(start, *quest); }), isToken);
}

// The counter goes up with each token that arrives.
void ChallengeWndHelper::FlyTokens(Vector2 start, const QuestData& quest) {
    const auto& rewards = quest.GetRewards();
    const auto token = std::ranges::find_if(rewards, [&](const auto& item) { return challenge_.IsBonusToken(*item); });
    const auto bonus = Com().GetChild<ui::Component>("ComBonus");
    const ui::Element* counter = bonus ? bonus->GetChild("LoaderCoinIcon").Get() : nullptr;
    // The timing is that of gold, whichever token the challenge uses.
    const auto timing = config::DefineHelper::GetFlyEffectDefineByTypeAndID(config::GoodsType::Token,
                                                                            static_cast<int32_t>(config::Token::Gold));
    // Without a token to fly, a counter to reach or a timing, the flight is skipped, but the
    // window still has to show the new state.
    if (token == rewards.end() || (*token)->Num < 1 || !counter || !timing) return Refresh();

    // The inner max keeps the upper bound at 1 or more, since clamp needs bounds in order. For 25
    // tokens and a MaxNum of 10, 10 icons fly.
    const int32_t icons = std::clamp((*token)->Num, 1, std::max(1, timing->MaxNum));
    Flight flight{.Timing = FlyTiming::Of(*timing), .StartPos = start, .EndPos = counter->GetMiddlePos()};
    for (int32_t i = 0; i < icons; i++)
        flight.Icons.push_back(
            Make<FlyEffectItem>((*token)->Type, (*token)->ID, *timing, FlyTokenRootView::Layer(), 0));
    // Kept as a fraction so that the steps add up to the whole reward: 25 tokens on 10 icons make
    // 2.5 each.
    const double step = static_cast<double>((*token)->Num) / icons;
    // The balance is taken to hold the reward already, so the count starts below it: 60 points
    // after a reward of 25 start at 35. A flight that begins while another is under way goes on
    // from the number shown, as resetting it would make the counter jump.
    if (flying_++ == 0) shownPoints_ = std::max(0, challenge_.BonusPoint() - (*token)->Num);
    ShowBonusPoint(shownPoints_);
    flight.OnEveryReach = Bind(this, [this, step] { ShowBonusPoint(shownPoints_ += step); });
    flight.OnLastReach = Bind(this, [this] {
        // Only the end of the last flight refreshes. The count has to drop first, because
        // FillBonus takes the real balance only when it is 0.
        if (--flying_ == 0) Refresh();
    });
    flights_.Launch(std::move(flight));
}

// --- the bonus row

void ChallengeWndHelper::FillBonus(ui::Component& bonus) {
    // During a flight a refill keeps the running number, or the counter would jump to the full
    // balance before the tokens arrive.
    if (flying_ == 0) shownPoints_ = challenge_.BonusPoint();
    const auto coin = [&](ui::Loader& icon) {
        if (challenge_.Define())
            icon.SetUrl(ItemUtility::GetMiniIconByToken(config::Token{challenge_.Define()->TokenID}));
    };
    const auto nodes = [&](ui::List& list) {
        FillList<ui::Component>(
            &list, challenge_.BonusQuest(),
            [this](ui::Component& node, const Ref<QuestData>& quest, int index) { FillBonusNode(node, quest, index); });
    };
    FillChildren(bonus, {{"LoaderCoinIcon", coin}, {"ListBonus", nodes}});
    ShowBonusPoint(shownPoints_);
}

// Looks the counter up from Com() each time, as it is also called from the flight's callbacks,
// long after FillBonus has returned.
void ChallengeWndHelper::ShowBonusPoint(double value) {
    // The cast cuts off decimals, so a sum that ends at 9.999999 would show 9. With this added it
    // shows 10, while 37.5 still shows 37.
    constexpr double Rounding = 0.001;
    const auto counter = [value](ui::TextField& text) { Set(&text, static_cast<int32_t>(value + Rounding)); };
    FillChildren(Com(), {{"ComBonus", [&](ui::Component& bonus) { FillChildren(bonus, {{"TxtNum", counter}}); }}});
}

void ChallengeWndHelper::FillBonusNode(ui::Component& node, const Ref<QuestData>& quest, int32_t index) {
    const QuestState state = quest->State();
    const auto bar = [&](ui::ProgressBar& progress) {
        // Two equal thresholds leave a span of 0; the bar then gets a maximum of 1 instead.
        progress.SetMax(std::max(1, challenge_.GetMaxBonusPointByIndex(index)));
        progress.SetValue(challenge_.GetCurBonusPointByIndex(index));
    };
    // The text shows the running total, but the bar covers just the stretch since the node before.
    // For thresholds 20 and 50, the second node says 50 and its bar runs to 30.
    const int32_t needed = quest->QuestCfg() ? quest->QuestCfg()->CompleteQuestCondition : 0;
    FillChildren(node, {{"TxtNum", [&](ui::TextField& text) { Set(&text, needed); }},
                        {"ComProgress", bar},
                        {"ComIcon", [&](ui::Component& icon) { FillRewardIcon(icon, *quest); }}});
    TrySelectPage(node, "CtrlRewardState", QuestDisplay::PageOf(state));
    if (const auto ready = node.GetTransition("Reward")) {
        // -1 repeats the transition without end, so a node whose quest is no longer complete has
        // to be stopped here.
        if (state == QuestState::Complete)
            ready->Play(-1, 0, {});
        else
            ready->Stop();
    }
    node.OnClick().Set(Bind(this, [this, quest] { OnBonusNodeClicked(quest); }));
}

void ChallengeWndHelper::OnBonusNodeClicked(const Ref<QuestData>& quest) {
    // A complete quest is claimed, provided that the challenge is still active. In other states
    // the click shows the reward, and for a quest in progress also the points it needs.
    if (quest->State() == QuestState::Complete) {
        if (!IsActive()) return MessageBoxView::ShowTips(MessageType::ActivityChallengeRewardTimeout);
        return ActivityRefreshHelper::ClaimQuest(*quest);
    }
    if (StuffData* reward = RewardOf(*quest)) GeneralStuffShow::GeneralClickCallBack(reward);
    if (quest->State() != QuestState::Process || !challenge_.Define()) return;
    // A single token is made just to get its name for the message.
    const auto token = StuffFactory::GenerateToken(config::Token{challenge_.Define()->TokenID}, 1);
    MessageBoxView::ShowTips(MessageType::ActivityControllerPointQuestUncomplete, token ? token->Name() : "",
                             quest->QuestCfg() ? quest->QuestCfg()->CompleteQuestCondition : 0);
}

// --- rewards

Maybe<StuffData> ChallengeWndHelper::RewardOf(const QuestData& quest) const {
    // Takes the first reward that isn't a bonus token, or null if there is none, so callers have
    // to check.
    for (const auto& reward : quest.GetRewards())
        if (!challenge_.IsBonusToken(*reward)) return reward.Get();
    return nullptr;
}

void ChallengeWndHelper::FillRewardIcon(ui::Component& icon, const QuestData& quest) const {
    const Maybe<StuffData> reward = RewardOf(quest);
    ActivityRefreshHelper::RefreshAsRewardCom(icon, reward);
    // Runs after the icon was filled, so that the blank replaces the number. A reward of 1 loses
    // its number where single rewards aren't counted; one of 2 or more keeps it.
    if (reward && reward->Num == 1 && !CountsSingleRewards())
        FillChildren(icon, {{"TxtNum", [](ui::TextField& text) { Set(&text, ""); }}});
    TrySelectPage(icon, "CtrlState", QuestDisplay::PageOf(quest.State()));
}

// --- the two kinds of challenges

namespace {

// The first open day with a quest in one of these states, or else the latest.
int32_t FirstDayWith(const ChallengeQuests& challenge, std::initializer_list<QuestState> states) {
    for (int32_t day = 0; day < challenge.OpenDays(); day++)
        for (const auto& quest : challenge.GetQuestDataByDay(day))
            if (std::ranges::count(states, quest->State()) > 0) return day;
    // Gives -1 if no day is open, which the constructor of ChallengeWndHelper raises to 0.
    return challenge.OpenDays() - 1;
}

// Today, as long as each day brings new quests.
int32_t FirstScheduledDay(const ChallengeQuests& challenge) {
    // On day 3 of 7 this is index 2. On day 9 of 7 there is no column for today, so the first day
    // with something to claim or do is chosen, or else index 6.
    return challenge.Day() <= challenge.MaxDay() ? challenge.Day() - 1
                                                 : FirstDayWith(challenge, {QuestState::Complete, QuestState::Process});
}

// What can be claimed comes before what can be done.
int32_t FirstLocalDay(const ChallengeQuests& challenge) {
    // The states are searched one after the other. If day 0 has a quest in progress and day 1 a
    // complete one, this opens day 1, whereas one search for both would stop at day 0. The check
    // comes first because FirstDayWith falls back to the latest day when it finds nothing.
    return challenge.HasOpenQuest(QuestState::Complete) ? FirstDayWith(challenge, {QuestState::Complete})
                                                        : FirstDayWith(challenge, {QuestState::Process});
}

// The challenge inside a scheduled activity. Its title comes from the parent's schedule, its text
// from the challenge's own definition.
class ScheduleChallengeActivityHelper final : public ChallengeWndHelper {
public:
    using Shown = ActivityModuleChallenge;
    // The base is built before module_, so its arguments have to use the parameter.
    ScheduleChallengeActivityHelper(ui::Component& com, Shown& module)
        : ChallengeWndHelper(com, module, module.Challenge, FirstScheduledDay(module.Challenge)), module_(module) {}

private:
    std::string Title() const override { return LocalizedStr(module_.Parent.ScheduleDefine.NameText); }
    std::string Desc() const override {
        // The definition is null if the tables don't know the challenge; the text is empty then.
        return module_.Challenge.Define() ? LocalizedStr(module_.Challenge.Define()->DescText) : std::string();
    }
    void FillTime(ui::Component& time) override { ActivityRefreshHelper::RefreshAsTime(time, module_, Filled()); }
    bool IsActive() const override { return module_.IsActive(); }
    bool BonusStartsOver() const override { return true; }

    const Shown& module_;
};

// The local kind, which takes its title, text and time from the activity's data rather than from a
// schedule.
class ChallengeActivityHelper final : public ChallengeWndHelper {
public:
    using Shown = ActivityData_Challenge;
    ChallengeActivityHelper(ui::Component& com, Shown& activity)
        : ChallengeWndHelper(com, activity, activity.Challenge, FirstLocalDay(activity.Challenge)),
          activity_(activity) {}

private:
    std::string Title() const override { return activity_.Name(); }
    std::string Desc() const override { return LocalizedStr(activity_.Define.DecText); }
    void FillTime(ui::Component& time) override { ActivityRefreshHelper::RefreshAsTime(time, activity_, Filled()); }
    bool IsActive() const override { return activity_.IsActive(); }
    // Ties the days to the same limit as the bonus quests: once the activity is over, neither can
    // be claimed.
    bool CanClaimDays() const override { return IsActive(); }
    // Makes FillRewardIcon blank the number of a single reward.
    bool CountsSingleRewards() const override { return false; }

    const Shown& activity_;
};

ACTIVITY_WND_HELPER(ScheduleChallengeActivityHelper)
ACTIVITY_WND_HELPER(ChallengeActivityHelper)

} // namespace

} // namespace client
