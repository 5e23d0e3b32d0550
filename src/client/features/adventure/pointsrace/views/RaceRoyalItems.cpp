/*
 * Draws the rows, slots and cards that make up the points race's windows. Each Refresh or Init
 * copies data from the race's model and the config tables into an element and sets its click
 * handlers, which open another window or hand a change to PointsRaceController. Most elements keep
 * little or no state. The exceptions are the player's own ranking row, which runs a countdown and
 * then polls for the day's award, and the relic card, which keeps its own level and redraws itself
 * before it reports a change.
 */
#include "client/features/adventure/pointsrace/views/RaceRoyalItems.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/pointsrace/PointsRaceEvents.h"
#include "client/features/adventure/pointsrace/views/DailyClearViews.h"
#include "client/features/adventure/pointsrace/views/FightSlotSelectionPopupView.h"
#include "client/features/heroes/collection/CardRelicController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/social/profile/views/PlayerInfoView.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/enums/InfluenceType.h"
#include "config/enums/Token.h"
#include "config/records/ChallengeInfluence.h"
#include "config/records/LevelChallengeDefine.h"
#include "config/records/RacingTrophyGroupsDefine.h"
#include "config/records/RelicDefine.h"
#include "config/records/TrophyScoreChallengeDefine.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Completion.h"

#include <algorithm>
#include <cmath>
#include <ranges>

namespace client {

using UiToolkitExtension::RefreshValue;

// The first PlayerRelic influence wins, and 0 means that the challenge carries no relic.
int32_t RelicOf(const config::LevelChallengeDefine& challenge) {
    for (const config::ChallengeInfluence& influence : challenge.Influence)
        if (influence.Type == config::InfluenceType::PlayerRelic) return static_cast<int32_t>(influence.Param1);
    return 0;
}

// --- amounts

void RewardItemDecorator::OnInitializeComponent() {
    m_CtrlRewardType = GetController("CtrlRewardType");
    m_CtrlNumType = GetController("CtrlNumType");
    // One text for each way of writing the amount. RefreshNum fills all four, so switching the
    // CtrlNumType page needs no new text.
    texts_ = {GetComponent<ui::TextField>("TxtRewardNum_plus"), GetComponent<ui::TextField>("TxtRewardNum_minus"),
              GetComponent<ui::TextField>("TxtRewardNum_mul"), GetComponent<ui::TextField>("TxtRewardNum_none")};
}

void RewardItemDecorator::Refresh(RewardItemType rewardType, int32_t num) {
    m_CtrlRewardType->SetSelectedIndex(static_cast<int>(rewardType));
    // Zero counts as a gain.
    m_CtrlNumType->SetSelectedIndex(static_cast<int>(num < 0 ? NumForm::Loss : NumForm::Gain));
    RefreshNum(num);
}

void RewardItemDecorator::RefreshAsTotal(RewardItemType rewardType, int32_t num) {
    Refresh(rewardType, num);
    // Must follow Refresh, which has just set the page for a gain or a loss.
    m_CtrlNumType->SetSelectedIndex(static_cast<int>(NumForm::Plain));
}

void RewardItemDecorator::RefreshNum(int32_t num) {
    // The sign is left to the page: -5 is written as 5 on the Loss page.
    for (const auto& text : texts_) RefreshValue(text, "num", std::abs(num));
}

} // namespace client

namespace platform::ui::RaceRoyal {

using namespace client;
using UiToolkitExtension::RefreshValue;
using UiToolkitExtension::Set;

COMPONENT(UI_ComPlayerInfo)
COMPONENT(UI_ComRankItem1)
COMPONENT(UI_ComRankItem3)
COMPONENT(UI_ComRankingChangeItem1)
COMPONENT(UI_ComRankingChangeItem2)
COMPONENT(UI_ComGroup)
COMPONENT(UI_ComHeroItem)
COMPONENT(UI_ComFightSlot)
COMPONENT(UI_ComCardItem)

namespace {

// The first three places have a page each and all later ones share page 3. Index 1 gives page 1,
// while index 10 is cut down to 3.
constexpr int FirstWithoutMedal = 3;

} // namespace

// --- rankings

void UI_ComPlayerInfo::Refresh(const GroupMemberInfo& info) {
    m_LoaderPortrait->SetUrl(info.HeadIcon());
    // A fake member gets an empty URL, so a frame left from an earlier member doesn't stay.
    m_LoaderAvatarFrame->SetUrl(info.IsFake ? std::string()
                                            : ItemUtility::GetPlayerAvatarFrameIconURL(info.AvatarFrameID));
    Set(m_TxtLevel, info.CharacterLv());
}

// The index counts from 0, the place shown and the bonus lookup from 1. Returns true only for the
// player's own row, the one with the coins, the countdown and the daily award button.
bool UI_ComRankItem1::Refresh(int index, const GroupMemberInfo& info) {
    const bool isOwn = info.UID == PlayerController::Instance().PlayerID;
    m_CtrlRank->SetSelectedIndex(std::min(index, FirstWithoutMedal));
    m_CtrlPlayerType->SetSelectedIndex(isOwn);
    RefreshValue(m_TxtRankNum, "num", index + 1);
    Set(m_TxtScore, info.Score);
    m_PlayerInfo->Refresh(info);
    m_TxtPlayerName->SetText(info.Name());
    m_TxtServerName->SetText(info.ServerName());
    if (!isOwn) {
        // This element may have shown the player before, and its timers would go on changing a row
        // that now belongs to someone else.
        StopTimers();
        // Copies the two values it needs, since the info reference may not outlive this call.
        OnClick().Set([isFake = info.IsFake, uid = info.UID] {
            if (isFake) return MessageBoxView::ShowTips(config::MessageType::FakeUserInRaceRoyalRank);
            PlayerInfoView::ShowBattleDeployInfo(uid);
        });
        return false;
    }
    const PointsRaceModel& race = PointsRaceController::Instance().Model();
    m_LoaderReward->SetUrl(ItemUtility::GetMiniIconByToken(config::Token::CompeteCoin));
    RefreshValue(m_TxtRewardNum, "num",
                 PointsRaceController::GetDailyBonusNum(race.CurGroupType(), race.CurGroupClass(), index + 1));
    RefreshDailyReward();
    OnClick().Set([] { DailyClearIntroMainView::Show(); });
    m_BtnDailyReward->OnClick().Set([](EventContext& context) {
        // Otherwise the click would also reach the row and open the intro window on top.
        context.StopPropagation();
        DailyClearMainView::ShowWithCloseBtn();
    });
    return true;
}

// Chooses among three states. A waiting award ends the timers and can be collected, running polls
// leave the Fetching page as it is, and otherwise a countdown starts whose end begins the polling.
void UI_ComRankItem1::RefreshDailyReward() {
    enum StatusPage { CountingDown, Fetching, Collectable };
    if (PointsRaceController::Instance().HasDailyBonusAward()) {
        StopTimers();
        return m_CtrlDailyRewardStatus->SetSelectedIndex(Collectable);
    }
    if (pollsLeft_ > 0) return; // the coins are due any moment
    const int64_t seconds = PointsRaceController::Instance().GetCurrentGroupDailyBonusRemainTime();
    m_CtrlDailyRewardStatus->SetSelectedIndex(CountingDown);
    const auto fetch = [this] {
        constexpr int Polls = 15;
        m_CtrlDailyRewardStatus->SetSelectedIndex(Fetching);
        pollsLeft_ = Polls;
        poll_ = framework::TimeEventController::Every(2, Bind<&UI_ComRankItem1::AskForReward>(this));
    };
    // The controller gives the seconds that remain, but the countdown wants a point in time, so
    // the game time is added.
    countdown_ = Countdown::Run(m_TxtRewardRemainTime, framework::TimeUtility::GetGameTime() + seconds,
                                {.onEnd = Bind(this, fetch)});
}

// Repeats the request until the server has recorded today's settlement, but for half a minute at most.
void UI_ComRankItem1::AskForReward() {
    // The timers must stop first: with pollsLeft_ still above 0, RefreshDailyReward would return
    // early and the row would stay on Fetching.
    const auto stop = [this] {
        StopTimers();
        RefreshDailyReward();
    };
    // Counts before asking, so of the 15 ticks the last one only gives up, and at most 14 requests
    // go out.
    if (--pollsLeft_ == 0) return stop();
    PointsRaceController::Instance().RequestPlayerRewardRecord(Bind(this, [stop] {
        const PointsRaceModel& race = PointsRaceController::Instance().Model();
        const int64_t today = race.GetTodayGroupDailyBonusTimestamp();
        // Looks for today's record whether or not it has been collected. An older award doesn't
        // end the polling, and RefreshDailyReward then picks the page.
        if (std::ranges::find(race.GroupDailyRewardList, today, &DailyAward::AwardTimestamp) !=
            race.GroupDailyRewardList.end())
            stop();
    }));
}

void UI_ComRankItem1::StopTimers() {
    countdown_.Cancel();
    poll_.Cancel();
    // Without this reset, the next RefreshDailyReward would take the polling to be still running.
    pollsLeft_ = 0;
}

void UI_ComRankItem1::Dispose() {
    // The timers call back into this element, so they have to end before the base class takes it
    // down.
    StopTimers();
    UI_ComRankItem1Base::Dispose();
}

void UI_ComRankItem3::Refresh(int index, const GroupMemberInfo& info, int32_t groupMemberNum) {
    m_CtrlPlayerType->SetSelectedIndex(info.UID == PlayerController::Instance().PlayerID);
    m_CtrlRank->SetSelectedIndex(std::min(index, FirstWithoutMedal));
    RefreshValue(m_TxtRankNum, "num", index + 1);
    m_PlayerInfo->Refresh(info);
    m_TxtPlayerName->SetText(info.Name());
    Set(m_TxtScore, info.Score);
    m_TxtServerName->SetText(info.ServerName());
    const PointsRaceModel& race = PointsRaceController::Instance().Model();
    // Unlike the daily coins, the trophies also depend on the number of members and can be
    // negative.
    const int32_t trophies =
        PointsRaceController::GetGroupTrophyNum(race.CurGroupType(), race.CurGroupClass(), index + 1, groupMemberNum);
    // A negative number brings its own sign, so only the others get a plus: 20 becomes "+20", -20
    // stays "-20", and 0 becomes "+0".
    RefreshValue(m_TxtRewardNum, "num", Format(trophies < 0 ? "{0}" : "+{0}", trophies));
}

void UI_ComRankingChangeItem1::Refresh(int32_t ranking, const GroupMemberInfo& info) {
    m_ComInfo->m_TxtName->SetText(info.Name());
    // The ranking counts from 1 here, so place 1 has page 0 and place 4 is the first on the shared
    // page.
    m_ComInfo->m_CtrlRank->SetSelectedIndex(std::min(FirstWithoutMedal, ranking - 1));
    m_ComInfo->m_ComIcon->Refresh(info);
    Set(m_ComInfo->m_TxtScore, info.Score);
    Set(m_ComInfo->m_Ranking, ranking);
}

void UI_ComRankingChangeItem2::Refresh(int32_t ranking, int32_t score, const GroupMemberInfo& info) {
    m_TxtName->SetText(info.Name());
    m_ComIcon->Refresh(info);
    ShowPlace(ranking, score);
}

// Kept apart from Refresh so that place and score can change without setting the name and portrait
// again.
void UI_ComRankingChangeItem2::ShowPlace(int32_t ranking, int32_t score) {
    m_CtrlRank->SetSelectedIndex(std::min(FirstWithoutMedal, ranking - 1));
    Set(m_Ranking, ranking);
    Set(m_TxtScore, score);
}

// --- groups

void UI_ComGroup::Refresh(config::GroupType groupType) {
    const PointsRaceModel& race = PointsRaceController::Instance().Model();
    const bool isOwn = groupType == race.CurGroupType();
    m_LoaderIcon->SetUrl(PointsRaceHelper::GetRankIconUrl(groupType));
    m_TxtGroupName->SetText(PointsRaceHelper::TypeText(groupType));
    m_TxtGroupName2->SetText(PointsRaceHelper::TypeText(groupType));
    m_CtrlSelect->SetSelectedIndex(isOwn);

    std::vector<const config::RacingTrophyGroupsDefine*> rows;
    for (const config::RacingTrophyGroupsDefine& row : battle::ConfigData().RacingTrophyGroups)
        if (row.GroupType == groupType) rows.push_back(&row);
    // Lowest requirement first, so the front row holds what it takes to enter the group, and the
    // class items below run in ascending order.
    std::ranges::stable_sort(rows, {}, &config::RacingTrophyGroupsDefine::GroupNeedTrophy);
    if (rows.empty()) return;
    RefreshValue(m_TxtTrophyReqNum, "num", rows.front()->GroupNeedTrophy);

    const std::array items{m_ClassItem1.Get(), m_ClassItem2.Get(), m_ClassItem3.Get()};
    // There are only three class items. Further rows are dropped with a warning, as the loop below
    // would index past the array. After the sorting, these are the ones with the highest
    // requirements.
    if (rows.size() > items.size()) {
        GAME_WARNING("段位配置已超出UI配置数量");
        rows.resize(items.size());
    }
    int ownPlace = 0;
    for (size_t i = 0; i < rows.size(); i++) {
        const bool isOwnClass = isOwn && rows[i]->GroupClass == race.CurGroupClass();
        items[i]->m_CtrlClass->SetSelectedIndex(static_cast<int>(rows[i]->GroupClass));
        items[i]->m_CtrlSelect->SetSelectedIndex(isOwnClass);
        RefreshValue(items[i]->m_TxtTrophyReqNum, "num", rows[i]->GroupNeedTrophy);
        if (isOwnClass) ownPlace = static_cast<int>(i);
    }
    // Page 0 stands for one class, so three rows give page 2. The early return on an empty list
    // keeps this from becoming -1.
    m_CtrlClassNum->SetSelectedIndex(static_cast<int>(rows.size()) - 1);
    // Stays 0 when none of the listed classes is the player's own.
    m_CtrlClassSelect->SetSelectedIndex(ownPlace);
}

// --- heroes

void UI_ComHeroItem::Refresh(int32_t heroID) {
    heroID_ = heroID;
    const auto hero = HeroController::Instance().GetHeroData(heroID);
    m_LoaderHeroIcon->SetUrl(hero ? hero->Icon(IconType::MiniIcon) : std::string());
    RefreshValue(m_TxtLv, "value", hero ? hero->Level : 0);
    // Page 0 is kept for a hero without a slot, so each slot's page is its enum value plus one.
    int page = 0;
    for (const auto& [slot, id] : PointsRaceController::Instance().Model().HeroFightConfigDic)
        if (id == heroID) page = static_cast<int>(slot) + 1;
    m_CtrlIsFightHero->SetSelectedIndex(page == static_cast<int>(FightSlot::Default) + 1);
    m_CtrlSlotType->SetSelectedIndex(page);
}

namespace {

// The Default slot isn't tied to a feature, so it gets a plain gate. Refresh and OnSlotClicked
// both ask here, which keeps the lock shown and the lock applied the same.
LockGate GateOf(FightSlot slot) {
    return slot == FightSlot::Default ? LockGate()
                                      : LockGate::Of(slot == FightSlot::Backup ? Feature::TeamSet2 : Feature::TeamSet3);
}

} // namespace

void UI_ComFightSlot::Refresh(FightSlot slotType, Action onClickCall) {
    // Checked before anything is set, so a bad value leaves the element unchanged.
    if (slotType != FightSlot::Default && slotType != FightSlot::Backup && slotType != FightSlot::Boss)
        throw ArgumentOutOfRangeException("slotType");
    curFightSlotType_ = slotType;
    OnClick().Set(Bind(this, [this, onClickCall] { OnSlotClicked(onClickCall); }));
    m_BtnCancel->OnClick().Set([slotType](EventContext& context) {
        // The button lies within the slot, and without this the same click would also open the
        // hero selection. Hero 0 then empties the slot.
        context.StopPropagation();
        PointsRaceController::Instance().SetFightSlotHero(slotType, 0);
    });
    const int32_t heroID = PointsRaceController::Instance().Model().HeroFightConfigDic.GetOr(slotType);
    m_CtrlIsFightHero->SetSelectedIndex(slotType == FightSlot::Default);
    m_CtrlSlotType->SetSelectedIndex(static_cast<int>(slotType));
    m_CtrlUnlock->SetSelectedIndex(GateOf(slotType).IsOpen());
    m_CtrlHaveHero->SetSelectedIndex(heroID != 0);
    m_LoaderHeroIcon->SetUrl(heroID != 0 ? PointsRaceHelper::GetHeroVerticalDrawingIcon(heroID) : std::string());
}

void UI_ComFightSlot::OnSlotClicked(const Action& onClickCall) const {
    // The gate is asked again at the click, not taken from the page that Refresh set. If it
    // doesn't let the player pass, neither the selection nor the callback runs.
    if (!GateOf(curFightSlotType_).TryPass()) return;
    FightSlotSelectionPopupView::ShowSelection(curFightSlotType_);
    if (onClickCall) onClickCall();
}

// --- relic cards

void UI_ComCardItem::Init(const config::LevelChallengeDefine& define, int32_t levelChallengeMaxLv) {
    challengeMaxLv_ = levelChallengeMaxLv;
    levelChallengeID_ = define.ID;
    relicID_ = RelicOf(define);
    const bool isUnlocked = levelChallengeMaxLv > 0;
    challengeLv_ = isUnlocked ? PointsRaceController::Instance().Model().GetChallengeLv(define.ID) : 0;

    const auto relic = RelicDefine();
    const auto card = relic ? CardRelicController::Instance().GetRelicCardByID(relic->CardID) : nullptr;
    m_BtnCardIcon->m_LoaderIcon->SetUrl(card ? card->Icon(IconType::MediumIcon) : std::string());
    m_TxtName->SetText(card ? card->Name() : std::string());
    m_CtrlUnlock->SetSelectedIndex(isUnlocked);
    SetGreyed(!isUnlocked);
    m_BtnCardIcon->OnClick().Set(Bind(this, [this] {
        framework::SendViewCmd(UICMD::BattleDeployMainCheckRelicInfo, levelChallengeID_, challengeMaxLv_);
    }));
    m_BtnIncrease->OnClick().Set(Bind<&UI_ComCardItem::OnBtnIncreaseClicked>(this));
    m_BtnDecrease->OnClick().Set(Bind<&UI_ComCardItem::OnBtnDecreaseClicked>(this));
    Refresh();
}

Maybe<const config::RelicDefine> UI_ComCardItem::RelicDefine() const {
    return battle::ConfigData().GetRelicByID(relicID_);
}

// The whole cost of a level, not the step from the one below. Level 0, anything lower and a level
// without a config row cost 0, so callers can subtract neighbouring levels without checking.
int32_t UI_ComCardItem::PointsAt(int32_t level) const {
    const auto row = level > 0 ? battle::ConfigData().GetLevelChallenge1(levelChallengeID_, level) : nullptr;
    return row ? row->PP : 0;
}

void UI_ComCardItem::Refresh() {
    const bool isTaken = challengeLv_ != 0;
    // Also true for a locked card, where both levels are 0.
    const bool isMax = challengeLv_ >= challengeMaxLv_;
    m_CtrlIsTaken->SetSelectedIndex(isTaken);
    RefreshCardRelicLv();
    m_BtnIncrease->m_CtrlType->SetSelectedIndex(isTaken);
    m_BtnIncrease->m_CtrlMax->SetSelectedIndex(isMax);
    // The button shows the difference to the next level: if level 1 costs 10 and level 2 costs 25,
    // it reads 15. At the maximum there is no next level to price.
    if (!isMax)
        RefreshValue(m_BtnIncrease->m_TxtSpanValue, "value", PointsAt(challengeLv_ + 1) - PointsAt(challengeLv_));
    m_BtnDecrease->SetVisible(isTaken);
    RefreshValue(m_BtnDecrease->m_TxtSpanValue, "value", PointsAt(challengeLv_) - PointsAt(challengeLv_ - 1));
}

// Each level has a relic of its own, whose quality gives the number of stars. At level 0, or
// without a config row, the list is emptied and relicID_ keeps its last value.
void UI_ComCardItem::RefreshCardRelicLv() {
    int stars = 0;
    if (const auto challenge =
            challengeLv_ > 0 ? battle::ConfigData().GetLevelChallenge1(levelChallengeID_, challengeLv_) : nullptr) {
        // Read before relicID_ changes, as RelicDefine looks up whatever ID is set at the moment.
        const auto before = RelicDefine();
        relicID_ = RelicOf(*challenge);
        const auto relic = RelicDefine();
        if (relic) stars = static_cast<int>(relic->Quality);
        // Init set the card's icon and name once for all levels, so a relic of another card would
        // appear under the wrong ones. This is only logged, and the new relic stays in use.
        if (relic && before && relic->CardID != before->CardID)
            base::EngineLog::Error(
                Format("奖杯赛调节圣物等级时出现调节前后圣物卡牌ID不一致错误，与业务不符，请检查Relic"
                       "表的ID:{0}的CardID",
                       relicID_));
    }
    FillList(m_ListStars, std::views::iota(0, stars), [](Element&, int) {});
}

void UI_ComCardItem::OnBtnIncreaseClicked() {
    if (challengeLv_ >= challengeMaxLv_) return;
    const PointsRaceModel& race = PointsRaceController::Instance().Model();
    const auto budget = PointsRaceModel::GetCurrentTrophyScoreChallengeDefine();
    // The sum already includes this card at its present level, so that cost is taken out before
    // the next level's goes in. With a sum of 80 and a step from 10 to 25 the result is 95.
    // Reaching PPmax exactly is allowed.
    const int32_t sum = race.GetCurrentAllChallengePPSum() - PointsAt(challengeLv_) + PointsAt(challengeLv_ + 1);
    // Without a budget row the increase is refused with the same tip.
    if (!budget || sum > budget->PPmax) return MessageBoxView::ShowTips(config::MessageType::CardRelicCostPPNotEnough);
    // The level is raised only after the check, which needs the old one. The card redraws itself
    // first and then passes the new level to the controller.
    challengeLv_++;
    Refresh();
    PointsRaceController::Instance().RefreshLevelChallenge(levelChallengeID_, challengeLv_);
}

// Needs no budget check. Going from level 1 to 0 gives the relic up, and Refresh then hides this
// button.
void UI_ComCardItem::OnBtnDecreaseClicked() {
    if (challengeLv_ <= 0) return;
    challengeLv_--;
    Refresh();
    PointsRaceController::Instance().RefreshLevelChallenge(levelChallengeID_, challengeLv_);
}

} // namespace platform::ui::RaceRoyal
