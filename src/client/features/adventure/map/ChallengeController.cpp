/*
 * Tracks which challenge types are open, as one flag per type in ChallengeModel. Init takes the
 * flags from the feature lock gates without announcing anything, and Refresh later opens and
 * announces the types whose gate has opened since. Init therefore has to come first: otherwise
 * Refresh would present features that were open all along as new.
 */
#include "client/features/adventure/map/ChallengeController.h"
#include "client/features/adventure/map/MapUnlockShows.h"

#include "base/Logger.h"
#include "client/features/adventure/challenge/ChallengeEvents.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/services/NamedSteps.h"
#include "framework/event/EventDispatcher.h"

namespace client {

MODEL(ChallengeModel)
CONTROLLER(ChallengeController)

NAMED_STEP(ChallengeController, Init) {
    ChallengeController::Instance().Init();
}

namespace {

// Init and Refresh walk this list, so a type that isn't in it gets no flag and GetChallengeState
// answers false for it.
constexpr ChallengeType AllChallengeTypes[] = {ChallengeType::Racing,        ChallengeType::BossRush,
                                               ChallengeType::ElementRegion, ChallengeType::RaceRoyal,
                                               ChallengeType::BranchLevel,   ChallengeType::PlotLevel};

bool MeetsChallengeConditions(ChallengeType type) {
    // Without a default case, compilers can warn when an enumerator is not handled.
    switch (type) {
    case ChallengeType::Racing: return LockGate::Of(Feature::Racing).IsOpen();
    case ChallengeType::BossRush: return LockGate::Of(Feature::BossRush).IsOpen();
    case ChallengeType::RaceRoyal: return LockGate::Of(Feature::Trophy).IsOpen();
    case ChallengeType::BranchLevel: return LockGate::Of(Feature::BranchRegion).IsOpen();
    case ChallengeType::PlotLevel: return LockGate::Of(Feature::PlotRegion).IsOpen();
    // Has no gate here, so Refresh doesn't open it.
    case ChallengeType::ElementRegion: return false;
    }
    GAME_ERROR("未处理类型: {0}", type);
    return false;
}

} // namespace

void ChallengeController::OnModuleInitialize() {
    model_ = GetModel<ChallengeModel>();
}

void ChallengeController::Init() {
    for (const ChallengeType type : AllChallengeTypes) model_->ChallengeStateDic[type] = MeetsChallengeConditions(type);
}

void ChallengeController::Refresh() {
    // Open types are skipped, so each is announced once and Refresh doesn't close one again.
    for (const ChallengeType type : AllChallengeTypes)
        if (!model_->ChallengeStateDic[type]) TryUnlockChallenge(type);
    SendCmd(UICMD::RefreshChallengeBtnRedDot);
}

void ChallengeController::TryUnlockChallenge(ChallengeType type) {
    if (!MeetsChallengeConditions(type)) return;
    ShowSysManager::Instance().TryAddSys<ChallengeUnlockShow>().Data.insert(type);
    // Set before the event, so that a listener asking GetChallengeState already finds the type
    // open.
    model_->ChallengeStateDic[type] = true;
    EventDispatcher::TriggerEvent(EventDef::ChallengeSlotUnlock);
}

bool ChallengeController::GetChallengeState(ChallengeType challengeType) const {
    // Uses find because operator[] would insert a flag for an unknown type and can't be called on
    // a const map.
    const auto state = model_->ChallengeStateDic.find(challengeType);
    if (state != model_->ChallengeStateDic.end()) return state->second;
    GAME_LOG_T("Challenge", "怎么在查找没有的ChallengeType");
    return false;
}

} // namespace client
