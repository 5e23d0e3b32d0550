/*
 * Decides whether a row of the table acts, and carries out its results. Trigger checks the stage,
 * the occasion, the guide's state and the conditions before it calls Execute. Execute doesn't
 * start another pass itself: it gathers what SetGuideState reports and hands that to the manager
 * at the end.
 */
#include "client/features/progress/guide/GuideTrigger.h"

#include "base/Logger.h"
#include "base/Text.h"
#include "client/app/Stages.h"
#include "client/features/progress/guide/GuideResults.h"

namespace client {

GuideState GuideTrigger::GuideState() const {
    // The guide is held weakly; once it is gone, the trigger counts as unfinished.
    return belongTo_ ? belongTo_->State : GuideState::Unfinished;
}

std::string GuideTrigger::ToString() const {
    return Format("GuideID: {0}, \tTriggerID: {1}, \tState: {2}", guideID_, ID(), static_cast<int32_t>(GuideState()));
}

bool GuideTrigger::Trigger(GuideOccasion occasion) {
    // A row acts only in its own stage, and a hall row not while a fight is about to resume.
    // Merely asking such a row has an effect: if its guide is in progress, it falls back to
    // unfinished and can start over later.
    if (IsInBattleStage() != InBattle() || (!InBattle() && GuideManager::Instance().WillResumeFight)) {
        if (GuideState() == GuideState::Inprogress) {
            GAME_LOG_T("引导", "有非战斗引导还在进行中，中断掉。TriggerID: {0}", ID());
            belongTo_->State = GuideState::Unfinished;
        }
        return false;
    }
    if (!CheckOccasion(occasion) || GuideState() == GuideState::Finished || !CheckConditions()) return false;
    Execute();
    return true;
}

bool GuideTrigger::CheckOccasion(GuideOccasion occasion) const {
    if (config_.Occasion == occasion) return true;
    // Ignore matches rows of other occasions, too, but not these four, which need their exact
    // occasion.
    switch (config_.Occasion) {
    case GuideOccasion::StartBattle:
    case GuideOccasion::QuitBattle:
    case GuideOccasion::ActivateTalent:
    case GuideOccasion::AdventureFailedBackToHall: return false;
    default: return occasion == GuideOccasion::Ignore;
    }
}

void GuideTrigger::Execute() {
    using enum config::GuideResultEnum;
    GAME_LOG_T("引导", "\t执行引导，TriggerID: {0} GuideID: {1}", ID(), guideID_);
    GuideManager& manager = GuideManager::Instance();
    GuideOccasion next = GuideOccasion::Ignore;
    bool interrupt = false;
    bool resetCurrent = true;
    bool triggerAgain = false;
    for (const config::GuideResult& result : config_.Result) {
        const int32_t target = result.ResultParam1;
        switch (result.Result) {
        case GuideFinish:
            if (manager.SetGuideState(target, GuideState::Finished, next)) triggerAgain = true;
            GAME_LOG_T("引导", "\t\t标记引导{0}为完成", target);
            break;
        case GuideRestart:
            if (manager.SetGuideState(target, GuideState::Unfinished, next)) triggerAgain = true;
            GAME_LOG_T("引导", "\t\t标记引导{0}为重启", target);
            break;
        case GuideInterrupt:
            // Acts on the trigger's own guide; the result's number isn't used.
            if (manager.SetGuideState(guideID_, GuideState::Unfinished, next)) triggerAgain = true;
            interrupt = true;
            GAME_LOG_T("引导", "\t\t引导{0}被中断", guideID_);
            break;
        case GuideStart:
            // Has to come before the new guide is marked, or that one would be put back as well.
            manager.StopGuidesInProgress();
            if (manager.SetGuideState(target, GuideState::Inprogress, next)) {
                // The manager is told to keep the current guide only if a start was accepted;
                // otherwise resetCurrent stays true.
                resetCurrent = false;
                triggerAgain = true;
            }
            GAME_LOG_T("引导", "\t\t标记引导{0}为进行中", target);
            break;
        case SwitchControl:
            GAME_LOG_T("引导", "\t\t控制器触发：控制器索引: {0}, 控制器路径: {1}, 参数3：{2}", target,
                       result.ResultParam2, result.ResultParam3);
            ExecuteSwitchControl(result);
            break;
        case ExecuteBehavic: GAME_LOG_T("引导", "\t\t执行行为树：控制器索引: {0}", result.ResultParam2); break;
        case config::GuideResultEnum::OpenUI:
            GAME_LOG_T("引导", "\t\t打开界面：{0}", result.ResultParam2);
            GuideTrigger::OpenUI(result.ResultParam2);
            break;
        default:
            // Results registered with GUIDE_RESULT end up here. An unknown one only logs a
            // warning, and the results after it still run.
            if (!GuideResults::Run(result.Result, target))
                GAME_WARNING("未处理引导结果, guideResult.Result: {0}", result.Result);
        }
    }
    GAME_LOG_T("引导", "\t执行结束");
    manager.SetNeedReTrigger(triggerAgain, interrupt, next, resetCurrent);
}

} // namespace client
