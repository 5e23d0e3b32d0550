// The application's stages, from start-up to the hall and the battle. One is active at a time.
//
//   class HallStage : public StageBase { void OnEnter() override { StageBase::OnEnter(); ... } };
//   StageManager::Instance().Register<HallStage>();
//   StageManager::Instance().ChangeStage<HallStage>();
//
// Stages are created once and re-entered: fields keep their values between visits.
#pragma once

#include "framework/common/MonoSingleton.h"
#include "framework/stage/Fsm.h"

namespace framework {

class StageManager;
using StageBase = FsmState<StageManager>;

class StageManager final : public MonoSingleton<StageManager> {
public:
    template <std::derived_from<StageBase> T>
    void Register() {
        fsm_->template Register<T>();
    }
    template <std::derived_from<StageBase> T>
    void StartStage() {
        const bool isFirst = !fsm_->IsStarted();
        fsm_->template Start<T>();
        if (!isFirst) return;
        DebugStageChain.clear();
        Trace("Start");
    }
    template <std::derived_from<StageBase> T>
    void ChangeStage() {
        Trace("Exit");
        fsm_->template ChangeState<T>();
        Trace("Enter");
    }

    template <class T>
    bool IsCurrentStage() const {
        return CurrentStage<T>() != nullptr;
    }
    // Returns null if another stage is active.
    template <class T>
    T* CurrentStage() const {
        return dynamic_cast<T*>(fsm_->CurrentState());
    }
    template <class T>
    bool IsPreviousStage() const {
        return dynamic_cast<T*>(fsm_->PreviousState()) != nullptr;
    }
    bool HasPreviousStage() const { return fsm_->PreviousState() != nullptr; }

    // Keys are in framework/stage/StageDataKeyDef.h.
    void SetData(std::string_view key, base::Value data) { fsm_->SetData(key, std::move(data)); }
    // A disposable value is removed when it is read.
    template <class T>
    T GetData(std::string_view key, bool disposable = true) {
        T data = fsm_->template GetData<T>(key);
        if (disposable) fsm_->RemoveData(key);
        return data;
    }
    void RemoveData(std::string_view key) { fsm_->RemoveData(key); }

    std::string DebugStageChain; // the stages entered so far, for debugging

private:
    void OnInitialize() override { fsm_ = Fsm<StageManager>::Create(*this); }
    void OnUpdate() override;
    void OnFixedUpdate() override { fsm_->OnPhysicsUpdate(); }
    void Trace(std::string_view step);

    std::unique_ptr<Fsm<StageManager>> fsm_;
};

} // namespace framework
