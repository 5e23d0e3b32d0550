#include "client/app/HallStage.h"

#include "base/Logger.h"
#include "client/app/EntryStage.h"
#include "client/app/Main.h"
#include "client/app/Restart.h"
#include "client/debug/LogTag.h"
#include "client/features/adventure/BattleBreakPointController.h"
#include "client/features/announcements/AnnounceController.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikeRecordUploader.h"
#include "client/sdk/PlatformUtil.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/BuiltInTexts.h"
#include "client/services/CrashReportHelper.h"
#include "client/services/NamedSteps.h"
#include "client/services/SceneLoadManager.h"
#include "client/session/InitDataProtoManager.h"
#include "client/ui/boot/PreLoadingView.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "client/ui/common/LoadingView.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/DataTableManager.h"
#include "config/DefineExtensions.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelDefine.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/TimeScale.h"
#include "platform/time/Waits.h"
#include "protocol/Request.h"

namespace client {

using config::MessageType;
using config::PlayMode;

namespace {

bool IsPassed(int32_t levelID) {
    const auto play = InitDataProtoManager::Instance().Data<protocol::InitGamePlayDataS2C>();
    const auto* level = play ? play->Level.OrEmpty().Levels.Find(levelID) : nullptr;
    return level && level->IsPassed;
}

} // namespace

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

void HallStage::OnExit() {
    StageBase::OnExit();
    visit_.End();
    SceneLoadManager::Instance().UnloadScene(SceneLoadManager::HallScene);
}

Task<> HallStage::Enter() {
    const Interrupted run = co_await CheckBreakPoint();
    if (run.levelID > 0) {
        const bool isResumed = co_await ResumeFightAutomatically(run);
        if (isResumed) co_return;
    }
    co_await LoadStage(run);
}

// --- an interrupted run

Task<HallStage::Interrupted> HallStage::CheckBreakPoint() {
    if (!RogueLikeGame::MakeShows) co_return Interrupted(); // nobody would see it
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    const BattleBreakPointModel& model = breakPoints.Model();
    PlayMode playMode{};
    int32_t levelID = 0;
    RequestAchirveType archive = RequestAchirveType::Normal;
    if (model.AwaitingResumePrivilege) {
        levelID = model.LevelID;
        const auto level = config::DataTableManager::Instance().ConfigData()->GetLevelByID(levelID);
        playMode = model.InfiniteModeID() >= 1 ? PlayMode::Infinite : level ? level->PlayMode : PlayMode::Others;
        archive = RequestAchirveType::Privilege;
    } else if (!breakPoints.HasResumeBreakPoint(playMode, levelID)) {
        co_return Interrupted();
    }
    const TaskSource<Interrupted> answer;
    breakPoints.RequestResumeFight(
        BootQuitOption::None, playMode, levelID, archive,
        [answer](BootQuitOption option, int32_t level, int32_t resumeCount, const std::string& fightID) {
            answer.Complete({option, level, resumeCount, fightID});
        });
    const Interrupted run = co_await answer.GetTask();
    if (run.levelID < 1) breakPoints.RequestDropFight(levelID, playMode);
    co_return run;
}

// There is nothing to decide where the run is all but over, or where the player knows nothing else yet.
Task<bool> HallStage::ResumeFightAutomatically(Interrupted run) {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    const BattleBreakPointModel& model = breakPoints.Model();
    if (model.AwaitingResumePrivilege) {
        co_await breakPoints.RequestDecreaseFinalBossRoomRechallengeCount(run.levelID);
    } else {
        const auto mode = model.Mode ? model.Mode->ModeDefine() : nullptr;
        const bool isLastFloor =
            mode && config::ModeDefineExtension::GetTotalFloorCount(*mode) == breakPoints.PassedFloorIndex() + 1;
        const bool isDead = model.Breakpoint && model.Breakpoint->Basic.IsDead;
        if (!isLastFloor && !isDead && (run.levelID != 1 || IsPassed(1))) co_return false;
    }
    breakPoints.ResumeFight(BootQuitOption::None, run.levelID, run.fightID);
    co_return true;
}

void HallStage::OfferResume(const Interrupted& run) {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    const BattleBreakPointModel& model = breakPoints.Model();
    const bool canRechallenge =
        model.Breakpoint && model.Breakpoint->Basic.IsDead && model.FinalRoomRechallengeCount > 0;
    const Action no = [run] {
        BattleBreakPointController::Instance().ResumeFight(BootQuitOption::Drop, run.levelID, run.fightID);
    };
    const Action yes = [run] {
        BattleBreakPointController& controller = BattleBreakPointController::Instance();
        controller.RequestIncreaseResumeCount(run.levelID);
        controller.ResumeFight(run.option, run.levelID, run.fightID);
    };
    if (canRechallenge || model.IsPrivilegeArchive)
        return MessageBoxView::Show(MessageType::AskIfRechallengeFinalRoom, yes, no, model.FinalRoomRechallengeCount);
    const bool isLastTime = run.resumeCount >= config::Global::Define()->ArchiveDataReadsMaxNum;
    if (UIManager::Instance().Show(UIID::LoadGameWnd, run.levelID, run.resumeCount, isLastTime ? no : yes, no)) return;
    MessageBoxView::Show(MessageType::ResumeFight, isLastTime ? no : yes, no);
}

// --- the hall itself

Task<> HallStage::LoadStage(Interrupted run) {
    TimeScale::Reset();
    co_await SceneLoadManager::Instance().LoadSceneAsync(SceneLoadManager::HallScene);
    const auto hall = UIManager::Instance().Show(UIID::HallView, true, 2);
    const bool hasHall = static_cast<bool>(hall);
    co_await Seconds(1, TimeKind::Unscaled);
    co_await LoadingView::Close();
    if (run.levelID > 0)
        OfferResume(run);
    else if (!hasHall)
        ShowRestIsMissing();
}

void HallStage::ShowRestIsMissing() {
    PreLoadingView::Show();
    PreMessageBoxView::DirectShow({.title = TextOf(BuiltInText::GameName),
                                   .content = TextOf(BuiltInText::HallIsMissing),
                                   .onYes = [] { PlatformUtil::Instance().Logout(); },
                                   .yes = TextOf(BuiltInText::LogOut),
                                   .onNo = &Main::Quit,
                                   .no = TextOf(BuiltInText::Quit)});
}

} // namespace client
