// The lobby between runs. An interrupted run is resumed at once, or offered when the lobby has loaded.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "framework/stage/StageManager.h"

namespace client {

struct ResumeResult;

class HallStage final : public StageBase {
public:
    void OnEnter() override;
    void OnExit() override;

private:
    Task<> Enter();
    static Task<ResumeResult> CheckBreakPoint();
    static bool ShouldResumeAutomatically(const ResumeResult& run);
    static Task<bool> ResumeFightAutomatically(ResumeResult run);
    static Task<> AcceptResume(ResumeResult run);
    void OfferResume(const ResumeResult& run);
    Task<> LoadStage(ResumeResult run);
    static void ShowRestIsMissing();

    OwnerScope visit_;
};

} // namespace client
