/*
 * Decides which guide runs and moves guides between unfinished, in progress and finished.
 * InitGuideData builds lines and triggers from the tables and sorts the triggers into a current
 * and a finished list, for which GuideController must already know the finished guides. After
 * BeginTrigger, TriggerOccasion runs passes: the current guide's triggers get the first chance,
 * then all current ones. SetGuideState moves triggers between the lists and reports the change to
 * GuideController. Reset drops everything for the next session.
 */
#include "client/features/progress/guide/GuideManager.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/app/Stages.h"
#include "client/features/progress/guide/GuideController.h"
#include "client/features/progress/guide/GuideTrigger.h"
#include "client/run/CurrentRun.h"
#include "client/services/NamedSteps.h"
#include "client/session/SessionEvents.h"
#include "framework/event/EventDispatcher.h"
#include "platform/time/Time.h"

#include <algorithm>
#include <utility>

namespace client {

NAMED_STEP_WITH(GuideManager, InitGuideData, protocol::InitGameGuideDataS2C) {
    GuideManager::Instance().InitGuideData();
}

GuideManager::GuideManager() = default;
GuideManager::~GuideManager() = default;

// --- the session

void GuideManager::InitGuideData() {
    currentGuideTriggerList_.clear();
    finishedGuideTriggerList_.clear();
    guideLines_.clear();
    for (const config::GuideTriggerDefine& row : battle::ConfigData().GuideTrigger) {
        const auto isLineOfRow = [&](const Ref<GuideLine>& line) { return line->ID == row.Guide; };
        auto line = std::ranges::find_if(guideLines_, isLineOfRow);
        // Rows with the same guide share one line: guides 5, 5 and 7 give two lines, with two
        // triggers and one. The insertion can move the vector's storage, so the iterator is taken
        // from its result.
        if (line == guideLines_.end()) line = guideLines_.insert(line, Make<GuideLine>(row.Guide));
        const auto trigger = Make<GuideTrigger>(row, **line);
        (*line)->TriggerList.push_back(trigger);
        const bool isFinished = GuideController::Instance().IsGuideFinished(row.Guide);
        (isFinished ? finishedGuideTriggerList_ : currentGuideTriggerList_).push_back(trigger);
    }
    // The rows come in table order, but the searches below take the first trigger that acts, so
    // the list must be in order of priority.
    SortCurrentTriggers();
}

void GuideManager::BeginTrigger() {
    // Until this is set, TriggerOccasion returns without doing anything.
    IsBeginTrigger = true;
    pauseListener_ =
        EventDispatcher::Listen(EventDef::OnApplicationPause, Bind<&GuideManager::OnApplicationPause>(this));
}

// The triggers refer to the tables, which are loaded anew for the next session.
void GuideManager::Reset() {
    pauseListener_.Cancel();
    currentGuide_ = nullptr;
    lastInprogress_ = nullptr;
    currentGuideTriggerList_.clear();
    finishedGuideTriggerList_.clear();
    guideLines_.clear();
    IsBeginTrigger = false;
    IsAdventureFailed = false;
    WillResumeFight = false;
    needReTrigger_ = false;
    interrupt_ = false;
    needResetCurrent_ = false;
    reTriggerOccasion_ = {};
}

void GuideManager::OnApplicationPause(bool isPaused) {
    // The return to the app is treated like a change of the UI, so waiting triggers are checked
    // again.
    if (!isPaused) Trigger(GuideOccasion::UIChanged);
}

// --- a pass

void GuideManager::TriggerOccasion(GuideOccasion occasion) {
    const CurrentRun& run = CurrentRun::Instance();
    if (!IsBeginTrigger || (run.IsBooted() && !run.IsStartedForSinglePlayerMode())) return;
    for (;;) {
        currentTriggerID_ = -1;
        // This only drops the remembered guide. FindGuideInProgress can select it again if its
        // state is still Inprogress.
        if (needResetCurrent_) currentGuide_ = nullptr;
        FindGuideInProgress();
        // Triggers of other guides are tried only if none of the current guide acted. One that
        // acts then takes over as the current guide.
        if (!TriggerCurrentGuide(occasion)) TriggerAnyGuide(occasion);

        // If another pass was requested, marking the guide as in progress is left to that pass.
        if (!needReTrigger_ && currentGuide_) {
            if (interrupt_) {
                currentGuide_ = nullptr;
            } else {
                // The guide that ran before must go back to Unfinished first, so that two guides
                // aren't in progress at once.
                TryRecoverLastInprogressGuide(currentGuide_->ID);
                currentGuide_->State = GuideState::Inprogress;
                lastInprogress_ = currentGuide_;
            }
        }
        // Must run before the flag is read below, since it ends a loop by clearing that flag.
        CheckInfiniteLoop();
        // The flag is cleared as it is read, so each further pass has to be requested anew.
        if (!std::exchange(needReTrigger_, false)) return;
        GAME_LOG_T("引导", "需要重新触发引导，引导时机：{0}", reTriggerOccasion_);
        occasion = reTriggerOccasion_;
    }
}

void GuideManager::FindGuideInProgress() {
    const auto running = std::ranges::find(currentGuideTriggerList_, GuideState::Inprogress,
                                           [](const Ref<GuideTrigger>& trigger) { return trigger->GuideState(); });
    // A running guide for the other stage, battle or not, is left alone, and currentGuide_ keeps
    // its value.
    if (running == currentGuideTriggerList_.end() || (*running)->InBattle() != IsInBattleStage()) return;
    currentGuide_ = (*running)->BelongGuide();
    currentTriggerID_ = (*running)->ID();
}

bool GuideManager::TriggerCurrentGuide(GuideOccasion occasion) {
    // The copy keeps the line and its trigger list alive even if a trigger changes currentGuide_
    // while it acts.
    const Ref<GuideLine> guide = currentGuide_;
    if (!guide) return false;
    for (const Ref<GuideTrigger>& trigger : guide->TriggerList) {
        if (!trigger->Trigger(occasion)) continue;
        currentTriggerID_ = trigger->ID();
        GAME_LOG_T("引导", "存在进行中的引导，当前触发的引导为：{0}, TriggerID: {1}, (所属引导：{2}）", guide->ID,
                   trigger->ID(), trigger->GuideID());
        return true;
    }
    return false;
}

// A trigger that acts may change the list, so the search ends there.
bool GuideManager::TriggerAnyGuide(GuideOccasion occasion) {
    for (size_t i = 0; i < currentGuideTriggerList_.size(); ++i) {
        // The trigger is still needed after it has acted, when its place in the list may hold
        // another one, hence the copy.
        const Ref<GuideTrigger> trigger = currentGuideTriggerList_[i];
        if (!trigger->Trigger(occasion)) continue;
        currentGuide_ = trigger->BelongGuide();
        currentTriggerID_ = trigger->ID();
        GAME_LOG_T("引导", "之前没有引导，当前触发的引导为：{0} - {1}", trigger->GuideID(), trigger->ID());
        return true;
    }
    return false;
}

void GuideManager::TryRecoverLastInprogressGuide(int32_t guideID) {
    // A guide that has meanwhile finished or been stopped keeps its state. Only one that is still
    // in progress is set back.
    if (!lastInprogress_ || lastInprogress_->ID == guideID || lastInprogress_->State != GuideState::Inprogress) return;
    GAME_LOG_T("引导", "打断进行中的引导：{0}", lastInprogress_->ID);
    lastInprogress_->State = GuideState::Unfinished;
    lastInprogress_ = nullptr;
}

// Guides that start one another for ever end after about ten passes in a frame.
void GuideManager::CheckInfiniteLoop() {
    // The first pass of a frame only resets the counters and isn't counted itself.
    if (std::exchange(triggerFrame_, Time::FrameCount()) != Time::FrameCount()) {
        triggerCountThisFrame_ = 0;
        triggerIDList_.clear();
        return;
    }
    ++triggerCountThisFrame_;
    if (currentTriggerID_ != -1) triggerIDList_.push_back(currentTriggerID_);
    // The count exceeds 10 at the twelfth pass of a frame at the earliest. The loop ends there
    // only if the same trigger was already recorded in this frame. A pass without a trigger has
    // the ID -1, which is never recorded and so never ends the loop.
    if (triggerCountThisFrame_ > 10 && std::ranges::count(triggerIDList_, currentTriggerID_) >= 2)
        needReTrigger_ = false;
}

// --- the state of guides

bool GuideManager::FindGuideID(int32_t guideID) const {
    // Finished guides have their triggers in the other list, so they aren't found.
    return std::ranges::any_of(currentGuideTriggerList_,
                               [&](const Ref<GuideTrigger>& trigger) { return trigger->GuideID() == guideID; });
}

void GuideManager::SetNeedReTrigger(bool needReTrigger, bool interrupt, GuideOccasion reTriggerOccasion,
                                    bool needResetCurrent) {
    // Each call replaces all four values, so the last one in a pass decides. The interrupt and
    // reset flags stay as they are until the next call or Reset.
    needReTrigger_ = needReTrigger;
    interrupt_ = interrupt;
    reTriggerOccasion_ = reTriggerOccasion;
    needResetCurrent_ = needResetCurrent;
}

void GuideManager::StopGuidesInProgress() {
    // lastInprogress_ may still point to such a line. TryRecoverLastInprogressGuide ignores it,
    // because its state is no longer Inprogress.
    for (const Ref<GuideLine>& line : guideLines_)
        if (line->State == GuideState::Inprogress) line->State = GuideState::Unfinished;
}

bool GuideManager::SetGuideState(int32_t guideID, GuideState state, GuideOccasion& occasion) {
    occasion = GuideOccasion::Ignore;
    const auto trigger = std::ranges::find(currentGuideTriggerList_, guideID,
                                           [](const Ref<GuideTrigger>& one) { return one->GuideID(); });
    // Only current triggers are searched, so a guide whose triggers are in the finished list
    // counts as unchanged here.
    const bool isChanged = trigger != currentGuideTriggerList_.end() && (*trigger)->GuideState() != state;
    if (isChanged) {
        const Ref<GuideLine> line((*trigger)->BelongGuide());
        if (state == GuideState::Inprogress) {
            TryRecoverLastInprogressGuide(guideID);
            lastInprogress_ = line;
        }
        line->State = state;
    }

    // Moves the triggers that meet the condition to the other list.
    const auto move = [](auto& from, auto& to, const auto& isMoved) {
        // Copies before erasing, since the erased entries are gone afterwards. The growth of the
        // target tells whether anything was moved.
        const size_t before = to.size();
        std::ranges::copy_if(from, std::back_inserter(to), isMoved);
        std::erase_if(from, isMoved);
        return to.size() > before;
    };
    switch (state) {
    case GuideState::Inprogress: return true;
    case GuideState::Unfinished:
        // The guide was merely in progress, so its triggers are in the right list and the server
        // needn't be told.
        if (isChanged) return true;
        if (!move(finishedGuideTriggerList_, currentGuideTriggerList_,
                  [&](const Ref<GuideTrigger>& one) { return one->GuideID() == guideID; }))
            return false;
        for (const Ref<GuideLine>& line : guideLines_)
            if (line->ID == guideID) line->State = GuideState::Unfinished;
        // The returned triggers were appended at the end and have to be put in order of priority.
        SortCurrentTriggers();
        GuideController::Instance().RequestUnsetGuideProgress(guideID);
        return true;
    case GuideState::Finished:
        // Selects by state rather than by ID, so it relies on the line's state having been set
        // above. For a guide that was moved earlier nothing is left to move, and no second request
        // is queued.
        if (!move(currentGuideTriggerList_, finishedGuideTriggerList_,
                  [](const Ref<GuideTrigger>& one) { return one->GuideState() == GuideState::Finished; }))
            return false;
        GuideController::Instance().RequestSetGuideProgress(guideID);
        // Finishing a guide can make room for the next, so the caller gets an occasion to trigger
        // instead of Ignore.
        occasion = GuideOccasion::UIChanged;
        return true;
    }
    GAME_WARNING("未处理引导状态, GuideState: {0}", static_cast<int32_t>(state));
    return false;
}

void GuideManager::SortCurrentTriggers() {
    // Lower values come first and equal ones keep their order: priorities 20, 10, 10 become the
    // two tens in their old order, then 20.
    std::ranges::stable_sort(currentGuideTriggerList_, {},
                             [](const Ref<GuideTrigger>& trigger) { return trigger->Priority(); });
}

} // namespace client
