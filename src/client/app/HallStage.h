// The hall between runs. An interrupted run is resumed at once, or offered when the hall has loaded.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "framework/stage/StageManager.h"

namespace client {

struct ResumeResult;

class HallStage final : public StageBase {
public:
    void OnInit(Fsm<StageManager>& stages) override;
    void OnEnter() override;
    void OnLogicUpdate() override;
    void OnExit() override;
    std::string Name() const override;

    // Starts the shows that follow a run: level unlocks, token flights and level-ups.
    void BeginCheckHallViewFlow();
    bool IsRunningFlow() const { return flowFsm_->IsStarted(); }

private:
    Task<> Enter();
    static Task<ResumeResult> CheckBreakPoint();
    static bool ShouldResumeAutomatically(const ResumeResult& run);
    static Task<bool> ResumeFightAutomatically(ResumeResult run);
    static Task<> AcceptResume(ResumeResult run);
    void OfferResume(const ResumeResult& run);
    Task<> LoadStage(ResumeResult run);

    std::unique_ptr<Fsm<HallStage>> flowFsm_;
    OwnerScope visit_;
};

} // namespace client
