#include "client/app/HallStage.h"

#include "base/Exceptions.h"
#include "base/Logger.h"
#include "battle/levels/Mode.h"
#include "client/app/EntryStage.h"
#include "client/app/HallFlow.h"
#include "client/app/Restart.h"
#include "client/debug/LogTag.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/views/LoadGameWnd.h"
#include "client/features/adventure/map/views/MultiFightViews.h"
#include "client/features/daily/idle/AfkEvent.h"
#include "client/features/hall/announcements/AnnounceController.h"
#include "client/features/hall/home/HallEvents.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/run/BattleArchive.h"
#include "client/run/CurrentRun.h"
#include "client/run/MultiFightController.h"
#include "client/run/RetryPrompt.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikeRecordUploader.h"
#include "client/run/UnsettledResults.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/sdk/PlatformUtil.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/BuiltInTexts.h"
#include "client/services/CrashReportHelper.h"
#include "client/services/NamedSteps.h"
#include "client/services/SceneLoadManager.h"
#include "client/ui/common/LoadingView.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/DataTableManager.h"
#include "config/DefineExtensions.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelDefine.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/TimeScale.h"
#include "platform/time/Waits.h"
#include "protocol/Request.h"

#include <malloc.h>

namespace client {

using config::MessageType;
using config::PlayMode;

void HallStage::OnInit(Fsm<StageManager>& stages) {
    StageBase::OnInit(stages);
    flowFsm_ = Fsm<HallStage>::Create(*this);
    HallFlow::RegisterStates(*flowFsm_);
}

std::string HallStage::Name() const {
    if (!flowFsm_) return StageBase::Name();
    const FsmStateBase* current = flowFsm_->CurrentState();
    return "HallStage (" + (current ? current->Name() : "No flow") + ")";
}

void HallStage::OnEnter() {
    StageBase::OnEnter();
    RoguelikeRecordUploader::CreateInstance();
    CrashReportHelper::SetScene(6);
    GAME_LOG_T(LogTag::HallFlow, "HallStage OnEnter");
    visit_.Run(OrRestart(Enter()));
    PlatformUtil::Instance().InitPurchaseModule();
    AnnounceController::Instance().ReopenMaintainPlan();
    if (StageManager::Instance().IsPreviousStage<EntryStage>())
        RunSteps({"WeaponController.RequestWeaponStuffNewState", "SkillStoneController.RequestSkillStoneStuffNewState",
                  "EquipmentController.RequestEquipStuffNewState", "RetinueController.RequestRetinueStuffNewState"});
    GAME_LOG("[ExtendedHash]{0}", BuildInfoUtility::GetExtendedHash());
}

void HallStage::OnLogicUpdate() {
    StageBase::OnLogicUpdate();
    flowFsm_->OnLogicUpdate();
}

void HallStage::OnExit() {
    StageBase::OnExit();
    visit_.End();
    if (IsRunningFlow()) flowFsm_->Stop(true);
    SceneLoadManager& scenes = SceneLoadManager::Instance();
    if (scenes.IsLoaded(SceneLoadManager::HallScene)) scenes.UnloadScene(SceneLoadManager::HallScene);
}

void HallStage::BeginCheckHallViewFlow() {
    if (IsExiting() || IsRunningFlow()) return;
    GAME_LOG_T(LogTag::HallFlow, "开始CheckFlowState");
    HallFlow::Start(*flowFsm_);
}

Task<> HallStage::Enter() {
    ResumeResult run = co_await CheckBreakPoint();
    if (run.IsLoaded() && ShouldResumeAutomatically(run)) {
        const bool isResumed = co_await ResumeFightAutomatically(run);
        if (isResumed) co_return;
        run = {};
    }
    co_await LoadStage(run);
}

// --- an interrupted run

Task<ResumeResult> HallStage::CheckBreakPoint() {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    BattleBreakPointModel& saved = breakPoints.Model();
    PlayMode playMode{};
    int32_t levelID = 0;
    RequestAchirveType archive = RequestAchirveType::NormalAndCheckPrivilege;
    if (saved.AwaitingResumePrivilege) {
        const CurrentRun& last = CurrentRun::Instance();
        levelID = last.LevelID;
        const auto level = config::DataTableManager::Instance().ConfigData()->GetLevelByID(levelID);
        playMode = last.InfiniteModeID() >= 1 ? PlayMode::Infinite : level ? level->PlayMode : PlayMode::Others;
        archive = RequestAchirveType::Privilege;
    } else if (!breakPoints.HasResumeBreakPoint(playMode, levelID) || playMode == PlayMode::Infinite) {
        co_return ResumeResult();
    }
    ResumeResult run = co_await breakPoints.RequestResumeFight(playMode, levelID, archive);
    // Another attempt at a boss ends with this visit, because the defeat is settled with the next login.
    while (saved.AwaitingResumePrivilege && run.outcome == ResumeResult::Outcome::Unavailable) {
        const bool retries = co_await AskToRetryRunRequest(BuiltInText::NewAttemptRefused);
        if (!retries) break;
        run = co_await breakPoints.RequestResumeFight(playMode, levelID, archive);
    }
    if (!run.IsLoaded()) saved.AwaitingResumePrivilege = false;
    // The server may have a newer run, from another device.
    if (run.outcome == ResumeResult::Outcome::Unreadable) BattleArchive::Remove(levelID, playMode);
    co_return run;
}

// The player isn't asked when the run is all but over, or is the very first one.
bool HallStage::ShouldResumeAutomatically(const ResumeResult& run) {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    const CurrentRun& loaded = CurrentRun::Instance();
    if (breakPoints.Model().AwaitingResumePrivilege) return true;
    if (loaded.IsPrivilegeArchive) return false; // it costs a re-challenge
    const auto mode = loaded.Mode->ModeDefine();
    const bool isLastFloor =
        mode && config::ModeDefineExtension::GetTotalFloorCount(*mode) == breakPoints.PassedFloorIndex() + 1;
    const bool isFirstRun = run.levelID == 1 && !AdventureController::Instance().IsLevelPassed(1);
    return isLastFloor || breakPoints.IsPlayerDead() || isFirstRun;
}

Task<bool> HallStage::ResumeFightAutomatically(ResumeResult run) {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    const bool isRechallenge = std::exchange(breakPoints.Model().AwaitingResumePrivilege, false);
    GuideManager::Instance().WillResumeFight = !isRechallenge;
    if (isRechallenge) {
        while (!co_await breakPoints.RequestDecreaseFinalBossRoomRechallengeCount(run.levelID)) {
            const bool retries = co_await AskToRetryRunRequest(BuiltInText::NewAttemptRefused);
            if (!retries) co_return false;
        }
    }
    breakPoints.ResumeFight(BootQuitOption::None, run.levelID, run.fightID);
    co_return true;
}

Task<> HallStage::AcceptResume(ResumeResult run) {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    if (CurrentRun::Instance().IsPrivilegeArchive) {
        const bool isSpent = co_await breakPoints.RequestDecreaseFinalBossRoomRechallengeCount(run.levelID);
        if (!isSpent) co_return MessageBoxView::ShowTips(MessageType::StartFightFailed);
    }
    breakPoints.RequestIncreaseResumeCount(run.levelID);
    breakPoints.ResumeFight(BootQuitOption::None, run.levelID, run.fightID);
}

void HallStage::OfferResume(const ResumeResult& run) {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    const CurrentRun& loaded = CurrentRun::Instance();
    if (loaded.PlayMode == PlayMode::AfkCombat) {
        const auto event = AfkEventController::Instance().Data();
        if (!event || event->Status != AfkEventData::Running || event->LevelID() != run.levelID) return;
    }
    const Action no = visit_.Guard(
        [run] { BattleBreakPointController::Instance().ResumeFight(BootQuitOption::Drop, run.levelID, run.fightID); });
    const Action yes = visit_.Guard([this, run] { visit_.Run(AcceptResume(run)); });
    const bool isUsedUp = run.resumeCount >= config::Global::Define()->ArchiveDataReadsMaxNum;
    if (breakPoints.CanRechallengeFinalBossRoom() || (loaded.IsPrivilegeArchive && !isUsedUp))
        return MessageBoxView::Show(MessageType::AskIfRechallengeFinalRoom, yes, no, loaded.FinalRoomRechallengeCount);
    LoadGameWnd::Show(run.levelID, run.resumeCount, isUsedUp ? no : yes, no);
}

// --- the hall itself

Task<> HallStage::LoadStage(ResumeResult run) {
    TimeScale::Reset();
    co_await SceneLoadManager::Instance().LoadSceneAsync(SceneLoadManager::HallScene);
    malloc_trim(0); // a run leaves up to 20 MB of free memory in the heap
    if (!HallView::Show(true, HallNavItem::Adventure)) throw Exception("The hall can't be opened.");
    co_await Seconds(1, TimeKind::Unscaled);
    co_await LoadingView::Close();
    // Below the region map, it resumes when that closes; it would open its own windows over the map's rewards.
    if (HallView* hall = HallView::Current(); hall && hall->IsOnTop()) hall->Resume();
    co_await UnsettledResults::ShowRewards();
    const bool isLogin = StageManager::Instance().IsPreviousStage<EntryStage>();
    if (run.IsLoaded()) {
        OfferResume(run);
    } else {
        MultiFightController& rooms = MultiFightController::Instance();
        const bool returns = isLogin && co_await rooms.OfferReturn();
        // The run may be over, and a new one with the same number still wait for players.
        if (returns)
            MultiFightWaitingView::Show(MultiFightViewType::PVE, MultiFightWaitingViewType::Create, rooms.RoomID);
        else
            BeginCheckHallViewFlow();
    }
    if (isLogin) SendViewCmd(UICMD::UpdateQuestGuideBox);
}

} // namespace client
