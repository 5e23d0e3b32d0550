#include "framework/stage/StageManager.h"

#include "base/NotBuilt.h"

namespace framework {

void StageManager::OnUpdate() {
    base::NotBuilt("GameTime.UpdateFPS");
    fsm_->OnLogicUpdate();
}

void StageManager::Trace(std::string_view step) {
    if (const FsmStateBase* current = fsm_->CurrentState())
        DebugStageChain += "[" + current->Name() + ":" + std::string(step) + "]-";
}

} // namespace framework
