#include "client/app/BattleBalanceStage.h"

#include "base/Text.h"
#include "client/analytics/SDKManager.h"
#include "client/app/BalanceStates.h"
#include "client/app/HallStage.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/presentation/scene/SceneSkinManager.h"
#include "client/services/CrashReportHelper.h"
#include "client/services/SceneLoadManager.h"
#include "client/ui/common/LoadingView.h"
#include "framework/mvc/UIManager.h"
#include "framework/stage/StageDataKeyDef.h"

#include <algorithm>

namespace client {

class ScoreBalanceView;

void BattleBalanceStage::OnInit(Fsm<StageManager>& stages) {
    StageBase::OnInit(stages);
    balanceViews_ = Fsm<BattleBalanceStage>::Create(*this);
    balanceViews_->Register<ScoreBalanceState>();
    balanceViews_->Register<LevelRewardState>();
    balanceViews_->Register<EnergyReturnState>();
    balanceViews_->Register<RankingChangeState>();
    balanceViews_->Register<PiggyBankProgressState>();
}

std::string BattleBalanceStage::Name() const {
    if (!balanceViews_) return StageBase::Name();
    const FsmStateBase* current = balanceViews_->CurrentState();
    return "BattleBalanceStage (" + (current ? current->Name() : "No flow") + ")";
}

void BattleBalanceStage::OnEnter() {
    StageBase::OnEnter();
    CrashReportHelper::SetScene(8);
    StageManager& stages = StageManager::Instance();
    const BalanceContext result{
        .Floor = stages.GetData<int32_t>(StageDataKeyDef::FloorIndex),
        .LevelId = stages.GetData<int32_t>(StageDataKeyDef::LevelID),
        .IsPassed = stages.GetData<bool>(StageDataKeyDef::IsPassed),
        .PlayMode = stages.GetData<config::PlayMode>(StageDataKeyDef::PlayMode),
        .AllFloorNum = stages.GetData<int32_t>(StageDataKeyDef::AllFloorNum),
        .BeatBalance = stages.GetData<std::optional<BeatModeBalance>>(StageDataKeyDef::BeatBalance)};
    QuestController::Instance().RequestDPQuestReward(result.LevelId);
    visit_.Run(ShowBalanceView(result));
    if (result.IsPassed) TrackPassLevel(result.LevelId);
}

void BattleBalanceStage::OnExit() {
    StageBase::OnExit();
    visit_.End();
    if (balanceViews_->IsStarted()) balanceViews_->Stop(true);
    UIManager::Instance().CloseAllInStack(true);
}

Task<> BattleBalanceStage::ShowBalanceView(BalanceContext result) {
    SceneSkinManager::UnloadLoadedScene();
    co_await SceneLoadManager::Instance().LoadSceneAsync(SceneLoadManager::HallScene);
    balanceViews_->SetData(result);
    balanceViews_->Start<ScoreBalanceState>();
    co_await LoadingView::Close();
    AdventureController::Instance().EndRecordLevelDpNum(result.LevelId);
    // Without the score screen nothing would lead to the hall.
    if (!UIManager::Instance().IsOpen<ScoreBalanceView>()) StageManager::Instance().ChangeStage<HallStage>();
}

void BattleBalanceStage::TrackPassLevel(int32_t levelID) {
    constexpr int32_t Tracked[] = {1,    2,    3,    4,    101,  102,  103,  104,  1101, 1102, 1103, 1301,
                                   1302, 1303, 1306, 1316, 1322, 1344, 1363, 1364, 1382, 1383, 1401, 1404};
    if (std::ranges::find(Tracked, levelID) == std::end(Tracked)) return;
    SDKManager::Instance().LogEvent(SDKChannel::Attribution, Format("af_pass_level_{0}", levelID), {}, true);
    SDKManager::Instance().LogEvent(SDKChannel::AppAnalytics, Format("fire_pass_level_{0}", levelID), {}, true);
}

} // namespace client
