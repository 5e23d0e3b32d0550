#include "client/features/progress/reddots/RedPointHandler.h"

#include "base/Logger.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "framework/mvc/ViewCmd.h"
#include "platform/loop/Loop.h"
#include "platform/time/Waits.h"

namespace client {

RedPointCheck& RedPointCheck::OnCommand(const framework::ViewCmdEvent& viewCommand) {
    return On(viewCommand);
}

RedPointCheck& RedPointCheck::LogDropped(std::string_view text) {
    droppedLog_ = text;
    return *this;
}

void RedPointCheck::Request() {
    if (mode_ == Recheck::AtOnce) return Evaluate();
    if (std::exchange(isPending_, true)) {
        if (!droppedLog_.empty()) GAME_LOG(droppedLog_);
        return;
    }
    if (mode_ == Recheck::LateUpdate)
        lateUpdate_.Request();
    else
        scope_.Run(EvaluateAtEndOfFrame());
}

Task<> RedPointCheck::EvaluateAtEndOfFrame() {
    co_await EndOfFrame();
    Evaluate();
}

void RedPointCheck::Evaluate() {
    Loop::Fence("RedPointCheck", evaluate_);
    isPending_ = false;
}

RedPointCheck& RedPointHandler::Dot(std::string_view path, Delegate<bool()> question, Recheck mode) {
    return Check([path, question] { RedPointController::Instance().Active(path, question()); }, mode);
}

RedPointCheck& RedPointHandler::Check(Action evaluate, Recheck mode) {
    return *checks_.emplace_back(std::make_unique<RedPointCheck>(std::move(evaluate), mode));
}

void RedPointHandler::LockUntil(std::string_view path, const LockGate& gate) {
    const Action unlock = scope_.Guard([path] { RedPointController::Instance().Unlock(path); });
    const UnlockCallback callback{Format("RedPointHandler.Unlock({0})", path), unlock};
    if (!UnlockManager::Instance().IsUnlocked(gate.Conditions, gate.Relation, callback, false))
        RedPointController::Instance().Lock(path);
}

void RedPointHandler::OnInitialize(Description describe) {
    Loop::Fence("RedPointHandler", [&] { describe(*this); });
    for (const std::unique_ptr<RedPointCheck>& check : checks_) check->Request();
}

} // namespace client
