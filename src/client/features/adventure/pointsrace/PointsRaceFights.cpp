#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/archive/Archive.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/pointsrace/PointsRaceEvents.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/run/FightSettlement.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/SettlementModel.h"
#include "client/services/BuiltInTexts.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/GameDefEnumExtension.h"
#include "config/Global.h"
#include "config/RaceRewards.h"
#include "config/enums/PlayMode.h"
#include "config/enums/QuestOccasion.h"
#include "config/enums/Token.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/TrophyScoreChallengeDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/ModelEvent.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

using config::ItemChangeReason;
using protocol::Code;
using protocol::MessageID;

namespace {

constexpr int32_t ScoreTries = 3; // until the hall is entered again
constexpr std::string_view UnsentScoreLabel = "UnsentScore";

} // namespace

// --- the level

void PointsRaceController::UnlockLevel(int32_t levelID) {
    GAME_LOG_T(PointsRaceHelper::LogTag, "新的积分赛关卡LevelID:{0}解锁了，现在进行的LevelID:{1}", levelID,
               model_->CurAdventureLevelID());
    model_->SetCurAdventureLevelID(levelID);
}

bool PointsRaceController::IsLevelUnlock(int32_t levelID) {
    const auto level = battle::ConfigData().GetLevelByID(levelID);
    if (level && level->PlayMode == config::PlayMode::Trophy) return LockGate::Of(*level).IsOpen();
    GAME_WARNING("在积分赛中没有判断其他模式的关卡是否已解锁");
    return false;
}

// --- heroes and relics

void PointsRaceController::SetFightSlotHero(FightSlot slot, int32_t heroID) {
    auto& slots = model_->HeroFightConfigDic;
    const int32_t replaced = slots.GetOr(slot);
    const auto previous = std::ranges::find_if(slots, [=](const auto& entry) { return entry.second == heroID; });
    if (heroID == 0 ? slot == FightSlot::Default
                    : previous != slots.end() && previous->first == FightSlot::Default && replaced == 0)
        return;
    if (heroID != 0 && previous != slots.end()) previous->second = replaced;
    slots[slot] = heroID;
    SendCmd(UICMD::RaceRoyalHeroFightConfigChanged);
    RequestUpdateGroupHeroTeam();
}

// A refused team is sent again later, so that the player's choice isn't lost with the next login.
void PointsRaceController::RequestUpdateGroupHeroTeam() {
    protocol::UpdateGroupHeroTeamC2S request;
    for (const auto& [slot, hero] : model_->HeroFightConfigDic) request.HeroTeam[static_cast<int32_t>(slot)] = hero;
    const auto apply = [this](const Response<MessageID::UpdateGroupHeroTeam>& reply) {
        reply ? teamRetry_.Stop() : teamRetry_.Plan();
    };
    // A team that is set back is no duplicate: others were sent in between.
    requests_.Ask<MessageID::UpdateGroupHeroTeam>(
        request, apply,
        {.failureLog = "更新英雄战术配置失败！错误码{0}", .guard = RequestGuard::None, .timeoutSeconds = 0});
}

void PointsRaceController::RefreshLevelChallenge(int32_t levelChallengeID, int32_t level) {
    model_->RefreshLevelChallenge(levelChallengeID, level);
    SendCmd(UICMD::RaceRoyalCardRelicChanged, levelChallengeID);
}

// --- a run

void PointsRaceController::RequestStartFight(int32_t costNum) {
    requests_.Run(StartFightAsync(costNum));
}

Task<> PointsRaceController::StartFightAsync(int32_t costNum) {
    const protocol::SetCompetitionChallengeLevelC2S request{.ChallengeInfo = model_->GetLevelChallenges()};
    const auto reply = co_await requests_.Ask<MessageID::SetCompetitionChallengeLevel>(
        request,
        {.failureLog = "奖杯赛开始战斗前同步风物卡战术（LevelChallenge）到服务器，返回错误码{0}", .timeoutSeconds = 0});
    if (!reply) co_return;

    const int32_t levelID = model_->CurAdventureLevelID();
    const int32_t modeID = model_->GetCurAdventureModeID();
    const auto level = battle::ConfigData().GetLevelByID(levelID);
    if (!level || modeID == 0) co_return;
    AdventureController::Instance().GetLevelData(levelID)->CurrentModeID = modeID;
    RogueLikeGame::Instance().RequestStartFight({.level = levelID,
                                                 .mode = modeID,
                                                 .cost = StuffFactory::GenerateToken(level->EnergyType, costNum),
                                                 .onStarted = Bind(this, [=, this] { StartFightSuccess(costNum); })});
}

// The server has taken the energy already.
void PointsRaceController::StartFightSuccess(int32_t energyCost) {
    const int32_t levelID = model_->CurAdventureLevelID();
    if (const auto level = battle::ConfigData().GetLevelByID(levelID); level && energyCost > 0)
        TokenController::Instance().UseToken(level->EnergyType, energyCost, ItemChangeReason::LevelSettleConsume,
                                             {levelID});
    PlayerController::Instance().AccEnergyConsumeNum += energyCost;
    SendCmd(UICMD::StartFightSuccess);
    GuideManager::Trigger(GuideOccasion::StartBattle);
}

void PointsRaceController::UpdateLevelUsedRecord(int32_t levelID, int32_t modeID) {
    model_->UpdateLevelModeUseRecord(levelID, modeID);
    FightSettlement::Instance().Model().ScoreChangedBeforeInfoList = model_->GroupMemberInfos;
}

void PointsRaceController::OnPrepareData() {
    Archive::LoadObject(unsentScore_, ArchiveTableName::PointsRaceModel, UnsentScoreLabel, ArchiveType::Player);
}

void PointsRaceController::SetUnsentScore(UnsentScore score) {
    unsentScore_ = score;
    Archive::SaveObject(score, ArchiveTableName::PointsRaceModel, UnsentScoreLabel, ArchiveType::Player, true);
}

void PointsRaceController::RequestUpdateGroupScore(int32_t score) {
    KeepScore(score);
    SendKeptScore();
}

void PointsRaceController::KeepScore(int32_t score) {
    scoreTries_ = 0; // the server refuses it until its run is settled
    const int32_t unsent = unsentScore_.Round == model_->Round ? unsentScore_.Score : 0;
    if (score > std::max(model_->CurGroupTopScore(), unsent)) SetUnsentScore({model_->Round, score});
}

void PointsRaceController::SendKeptScore() {
    scoreTries_ = ScoreTries;
    ResendScore();
}

void PointsRaceController::ResendScore() {
    const bool isSending = requests_.IsInFlight(MessageID::UpdateGroupScore);
    const bool isRoundKnown = model_->Round != 0;
    if (unsentScore_.Score == 0 || scoreTries_ <= 0 || isSending || !isRoundKnown) return;
    if (unsentScore_.Round != model_->Round) { // a score only counts in its own round
        MessageBoxView::ShowTips(TextOf(BuiltInText::RaceScoreTooLate));
        SetUnsentScore({});
    } else if (unsentScore_.Score > model_->CurGroupTopScore()) {
        SendScore();
    } else {
        SetUnsentScore({});
    }
}

void PointsRaceController::SendScore() {
    scoreTries_--;
    const auto& slots = model_->HeroFightConfigDic;
    const auto budget = PointsRaceModel::GetCurrentTrophyScoreChallengeDefine();
    const protocol::UpdateGroupScoreC2S request{.Round = unsentScore_.Round,
                                                .GroupId = model_->CurGroupID,
                                                .Score = unsentScore_.Score,
                                                .ChallengeLevel = model_->GetLevelChallenges(),
                                                .MaxDeployPoint = budget ? budget->PPmax : 0,
                                                .DefaultHeroId = slots.GetOr(FightSlot::Default),
                                                .BackupHeroId = slots.GetOr(FightSlot::Backup),
                                                .BossHeroId = slots.GetOr(FightSlot::Boss)};
    const auto forget = [=, this] { // unless a better one has followed
        if (unsentScore_.Score == request.Score) SetUnsentScore({});
    };
    const auto apply = [=, this](const Response<MessageID::UpdateGroupScore>& reply) {
        if (!reply) {
            GAME_WARNING("更新分组竞技分数失败,UpdateGroupScoreC2S.Round={0},GroupID={1},错误码{2}", request.Round,
                         request.GroupId, reply.Code);
            // The round that the run began in is over.
            const bool isLate = reply.Code == Code::NotInFightDuration || reply.Code == Code::RoundNotMatch ||
                                reply.Code == Code::UpdateScoreFail;
            if (!isLate) return;
            MessageBoxView::ShowTips(TextOf(BuiltInText::RaceScoreTooLate));
            return forget();
        }
        forget();
        model_->RefreshGroupDataWithRsp(reply->Data.Get());
        GAME_LOG_T(PointsRaceHelper::LogTag, "UpdateGroupScore消息修改了Round={0},GroupID={1}",
                   reply->Data.OrEmpty().Round, reply->Data.OrEmpty().GroupId);
        model_->UpdateGroupScore(request.Score);
        RegTimestampEvent();
        SendCmd(UICMD::RaceRoyalGroupDataChanged);
    };
    requests_.Ask<MessageID::UpdateGroupScore>(request, apply, {.timeoutSeconds = 0});
}

// --- rewards

int32_t PointsRaceController::GetGroupTrophyNum(config::GroupType type, config::GroupClass groupClass, int32_t rank,
                                                int32_t members) {
    const auto group = battle::ConfigData().GetRacingTrophyGroups1(type, groupClass);
    if (!group) return 0;
    if (members > group->RankingListNumberLimit) {
        GAME_WARNING("积分赛组内人数超过了上限，赛段{0}{1}上限{2},现在{3}", PointsRaceHelper::TypeText(type),
                     PointsRaceHelper::ClassText(groupClass), group->RankingListNumberLimit, members);
        return 0;
    }
    if (rank < 0 || rank > members) GAME_WARNING("组内排名有问题,{0}/{1}", rank, members);
    return config::RaceRewards::Trophies(*group, rank, members);
}

int32_t PointsRaceController::GetDailyBonusNum(config::GroupType type, config::GroupClass groupClass, int32_t rank) {
    const auto group = battle::ConfigData().GetRacingTrophyGroups1(type, groupClass);
    if (!group) return 0;
    if (rank > group->RankingListNumberLimit)
        GAME_WARNING("积分赛组内人数超过了上限，赛段{0}{1}上限{2},现在{3}", PointsRaceHelper::TypeText(type),
                     PointsRaceHelper::ClassText(groupClass), group->RankingListNumberLimit, rank);
    return config::RaceRewards::Coins(*group, rank);
}

int32_t PointsRaceController::GetDailyRewardNum() const {
    int32_t coins = 0;
    for (const DailyAward& award : model_->GroupDailyRewardList)
        if (!award.IsRewarded) coins += GetDailyBonusNum(award.Type, award.Class, award.Rank);
    return coins;
}

void PointsRaceController::RequestGetDailyReward(Delegate<void(int32_t coins)> callback, Action onRefused) {
    const auto refuse = [onRefused] {
        if (onRefused) onRefused();
    };
    if (!HasDailyBonusAward()) return refuse();
    const int32_t most = config::Global::Define()->CompeteCoinMaxNum;
    const int64_t total =
        int64_t{TokenController::Instance().GetToken(config::Token::CompeteCoin)} + GetDailyRewardNum();
    if (total > most) {
        MessageBoxView::ShowTips(config::MessageType::CompeteCoinMaximum,
                                 LocalizedStr(config::GameDefEnumExtension::Text(config::Token::CompeteCoin)), most);
        return refuse();
    }
    const auto apply = [=, this](const Response<MessageID::ReqGetCompetitionDailyReward>& reply) {
        if (!reply) return refuse();
        int32_t coins = 0;
        for (const protocol::CompetitionDailyReward& day : reply->DailyReward) coins += day.CoinNum;
        TokenController::Instance().AddToken(config::Token::CompeteCoin, coins, ItemChangeReason::Other);
        model_->ReceiveDailyReward();
        OnRewardClaimed();
        if (callback) callback(coins);
    };
    requests_.Ask<MessageID::ReqGetCompetitionDailyReward>(
        {.Round = model_->Round}, apply, {.failureLog = "领取每日结算奖励失败!错误码{0}", .timeoutSeconds = 0});
}

void PointsRaceController::RequestGetGroupReward(Action callback, Action onRefused) {
    const auto refuse = [onRefused] {
        if (onRefused) onRefused();
    };
    if (!HasSeasonClearingAward()) return refuse();
    const auto apply = [=, this](const Response<MessageID::ReqGetCompetitionReward>& reply) {
        if (!reply) return refuse();
        model_->ReceiveGroupReward(*reply);
        OnRewardClaimed();
        UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::RacingTrophyNeed);
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::TrophyNumChange);
        SendCmd(UICMD::RaceRoyalRewardInfoChanged);
        if (callback) callback();
    };
    requests_.Ask<MessageID::ReqGetCompetitionReward>(
        {.Round = model_->GroupAward->Round}, apply,
        {.failureLog = "领取赛季结算奖励失败！错误码{0}", .timeoutSeconds = 0});
}

void PointsRaceController::OnRewardClaimed() {
    if (model_->IsSeasonRewardAllCleared()) {
        model_->ClearSeason();
        RequestRefreshModel();
    }
    EventDispatcher::TriggerEvent(EventDef::OnRaceRoyalAwardChanged);
    model_->SendEvent(ModelEvent::OnPointsRaceModelChanged);
}

void PointsRaceController::CheckSeasonAwardAllGot() {
    if (!model_->IsSeasonRewardAllCleared()) return;
    model_->GroupAward.reset();
    RequestCompetitionActivityInfo();
}

} // namespace client
