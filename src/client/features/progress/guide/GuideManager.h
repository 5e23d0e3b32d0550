// Runs the tutorial. Report an occasion, after the facts that guides may ask about can be read:
//
//   GuideManager::Trigger(GuideOccasion::UIChanged);
//
// A guide is a group of rows of the table GuideTrigger. Of all rows that wait for the occasion and whose conditions
// hold, the first acts: it marks guides as started or finished, points at a button or opens a view. Before the player
// has entered the game, and in multi-player runs and playbacks, Trigger does nothing.
#pragma once

#include "base/Subscription.h"
#include "client/Names.h"
#include "config/enums/GuideOccasion.h"
#include "engine/core/Singleton.h"

#include <vector>

namespace client {

using config::GuideOccasion;

enum class GuideState : int32_t { Unfinished, Inprogress, Finished };

class GuideLine;
class GuideTrigger;

class GuideManager final : public engine::Singleton<GuideManager, engine::InClient> {
public:
    GuideManager();
    ~GuideManager() override;

    static void Trigger(GuideOccasion occasion) { Instance().TriggerOccasion(occasion); }

    // --- the session

    void InitGuideData();
    void BeginTrigger();
    void Reset();

    bool IsBeginTrigger = false;
    bool IsAdventureFailed = false; // the last adventure window showed a level that isn't passed
    bool WillResumeFight = false;   // the hall is only passed through; its guides don't start

    // --- for triggers and conditions

    // Whether the guide exists and isn't finished.
    bool FindGuideID(int32_t guideID) const;
    // Returns whether another pass is due, for `occasion`.
    bool SetGuideState(int32_t guideID, GuideState state, GuideOccasion& occasion);
    void SetNeedReTrigger(bool needReTrigger, bool interrupt, GuideOccasion reTriggerOccasion, bool needResetCurrent);
    // Puts guides that are in progress back to unfinished.
    void StopGuidesInProgress();

private:
    void TriggerOccasion(GuideOccasion occasion);
    // Each returns whether a trigger has acted.
    bool TriggerCurrentGuide(GuideOccasion occasion);
    bool TriggerAnyGuide(GuideOccasion occasion);
    void FindGuideInProgress();
    void TryRecoverLastInprogressGuide(int32_t guideID);
    void CheckInfiniteLoop();
    void SortCurrentTriggers();
    void OnApplicationPause(bool isPaused);

    std::vector<Ref<GuideLine>> guideLines_;
    std::vector<Ref<GuideTrigger>> currentGuideTriggerList_; // of guides that aren't finished, by priority
    std::vector<Ref<GuideTrigger>> finishedGuideTriggerList_;
    Ref<GuideLine> currentGuide_; // its triggers come first
    Ref<GuideLine> lastInprogress_;

    bool needReTrigger_ = false;
    bool interrupt_ = false;
    bool needResetCurrent_ = false;
    GuideOccasion reTriggerOccasion_{};

    int32_t currentTriggerID_ = -1;
    int64_t triggerFrame_ = 0;
    int32_t triggerCountThisFrame_ = 0;
    std::vector<int32_t> triggerIDList_; // that acted in this frame
    Subscription pauseListener_;
};

} // namespace client
