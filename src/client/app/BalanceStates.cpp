#include "client/app/BalanceStates.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/app/BattleBalanceStage.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/pointsrace/views/RankingChangeView.h"
#include "client/features/items/rewards/views/GeneralRewardView.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/shop/piggybank/PiggyBankController.h"
#include "client/features/shop/piggybank/views/BattleBalancePiggyBankView.h"
#include "client/run/FightSettlement.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/SettlementModel.h"
#include "client/session/PlayerController.h"
#include "client/ui/battle/results/LevelRewardView.h"
#include "client/ui/battle/results/RankingChange.h"
#include "client/ui/battle/results/ScoreBalanceView.h"
#include "config/enums/ItemChangeReason.h"
#include "config/records/LevelDefine.h"

#include <algorithm>

namespace client {

namespace {

bool HasRewardsToList(const SettlementModel& results) {
    const auto isListed = [](const Ref<StuffData>& item) { return item->Type != config::GoodsType::HeroExp; };
    return results.HasLevelReward() || results.HasDPReward() || std::ranges::any_of(results.Trophies, isListed);
}

// A trophy run is paid at its start. Other runs are charged less at their end instead.
void RefundTrophyRun(const StuffData::Stuffs& returned, int32_t levelID) {
    if (std::ranges::none_of(returned, [](const Ref<StuffData>& item) { return item->Num > 0; })) return;
    for (const Ref<StuffData>& item : returned) {
        SettlementController::Instance().AddStuff(*item, config::ItemChangeReason::LevelBase, {levelID});
        if (ItemUtility::IsToken(item, config::Token::Energy))
            PlayerController::Instance().AccEnergyConsumeNum -= item->Num;
    }
    TokenController::Instance().RefreshTokenUI();
}

} // namespace

void ScoreBalanceState::OnEnter() {
    BalanceState::OnEnter();
    const auto level = AdventureController::Instance().GetLevelData(GetFsm().GetData<BalanceContext>().LevelId);
    if (level && level->IsHeroTestLevel()) { // practice has no results
        GetFsm().Stop();
        return ScoreBalanceView::Skip();
    }
    if (!ScoreBalanceView::Show(GetFsm().GetData<BalanceContext>(), GoOnTo<LevelRewardState>())) GetFsm().Stop();
}

void LevelRewardState::OnEnter() {
    BalanceState::OnEnter();
    const config::PlayMode playMode = GetFsm().GetData<BalanceContext>().PlayMode;
    if (playMode == config::PlayMode::Catch || !HasRewardsToList(FightSettlement::Instance().Model()))
        return GetFsm().ChangeState<EnergyReturnState>();
    LevelRewardView::Show(playMode == config::PlayMode::AfkCombat, GoOnTo<EnergyReturnState>());
}

void EnergyReturnState::OnEnter() {
    BalanceState::OnEnter();
    SettlementModel& results = FightSettlement::Instance().Model();
    if (RogueLikeGame::IsLastGameStartedWithOption(BootGameOption::Playback) || !results.HasReturnEnergy())
        return GetFsm().ChangeState<RankingChangeState>();

    const BalanceContext context = GetFsm().GetData<BalanceContext>();
    const StuffData::Stuffs returned = std::exchange(results.ReturnTickets, {});
    GeneralRewardView::Show(config::GeneralRewardWnd::EnergyReturn, returned, GoOnTo<RankingChangeState>(),
                            {returned.front()->Name()});
    if (context.PlayMode == config::PlayMode::Trophy) RefundTrophyRun(returned, context.LevelId);
}

void RankingChangeState::OnEnter() {
    BalanceState::OnEnter();
    const auto level = battle::ConfigData().GetLevelByID(GetFsm().GetData<BalanceContext>().LevelId);
    if (!level || level->PlayMode != config::PlayMode::Trophy) return GetFsm().ChangeState<PiggyBankProgressState>();

    GAME_LOG_T("奖杯赛", "开始检查是否有排名变动");
    const auto& before = FightSettlement::Instance().Model().ScoreChangedBeforeInfoList;
    const auto& after = PointsRaceController::Instance().GetGroupMemberInfoSetOrderByScore();
    if (const auto change = FindRankingRise(PlayerController::Instance().PlayerID, before, after)) {
        GAME_LOG_T("奖杯赛", "有排名增长，curRanking = {0},preRanking = {1},transcendPlayerCount = {2}",
                   change->CurRanking, change->PreRanking, change->TranscendPlayers.size());
        return RankingChangeView::Show(*change, GoOnTo<PiggyBankProgressState>());
    }
    GAME_LOG_T("奖杯赛", "{0}", before.empty() ? "之前没进榜排名无变动" : "之前进榜了，但是排名无变动");
    GetFsm().ChangeState<PiggyBankProgressState>();
}

void PiggyBankProgressState::OnEnter() {
    BalanceState::OnEnter();
    const config::PlayMode playMode = GetFsm().GetData<BalanceContext>().PlayMode;
    if (playMode == config::PlayMode::AfkCombat && GetFsm().GetData<BalanceContext>().IsPassed) {
        GetFsm().Stop();
        return ScoreBalanceView::Leave(); // the fight took seconds, and its rewards have just been seen
    }
    const auto piggyBank = PiggyBankController::Instance().GetActivePiggyBank();
    if (piggyBank && playMode != config::PlayMode::Beat && playMode != config::PlayMode::Catch)
        BattleBalancePiggyBankView::Show(*piggyBank);
    GetFsm().Stop();
}

} // namespace client
