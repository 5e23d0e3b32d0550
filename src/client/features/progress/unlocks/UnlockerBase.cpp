/*
 * Keeps a list of gates that were closed when an unlocker started, and runs each gate's action
 * when a report finds it open. Init listens first and then lets InitWithDefine fill the list
 * through Await or Flag.
 */
#include "client/features/progress/unlocks/UnlockerBase.h"

#include "client/features/progress/unlocks/UnlockManager.h"
#include "framework/mvc/BaseController.h"
#include "platform/loop/Loop.h"

namespace client {

void UnlockerBase::Init() {
    // A repeated Init starts afresh instead of listening twice.
    UnInit();
    Scope.Add(UnlockManager::RegisterUnlockConditionEvent(Bind(this, [this](const UnlockConditionData& data) {
        if (!RegisteredTypes.Contains(data.Type)) return;
        // Keeps the unlocker alive if an action unregisters it.
        const Ref<UnlockerBase> self(this);
        OnUnlockEventTrigger(data);
    })));
    InitWithDefine();
}

void UnlockerBase::UnInit() {
    OnUnInit();
    RegisteredTypes = {};
    awaited_.clear();
    Scope.End();
}

bool UnlockerBase::Await(const LockGate& gate, Action onOpen) {
    if (gate.IsOpen()) return true;
    RegisteredTypes.Add(gate.Conditions);
    awaited_.push_back({gate, std::move(onOpen)});
    return false;
}

void UnlockerBase::Flag(bool& flag, const LockGate& gate, Action onOpen) {
    // Keeps a reference to the flag, which must live as long as the awaited entry.
    flag = Await(gate, [&flag, onOpen] {
        flag = true;
        if (onOpen) onOpen();
    });
}

void UnlockerBase::Flag(bool& flag, const LockGate& gate, const framework::Command<>& command) {
    Flag(flag, gate, [command] { SendViewCmd(command); });
}

// By index, and without removing: an action may raise another report.
void UnlockerBase::OnUnlockEventTrigger(const UnlockConditionData&) {
    bool hasOpened = false;
    for (size_t i = 0; i < awaited_.size(); i++) {
        if (awaited_[i].isOpen || !awaited_[i].gate.IsOpen()) continue;
        awaited_[i].isOpen = hasOpened = true;
        // Calls a copy, since the action may await another gate and so move the elements of
        // awaited_.
        if (const Action onOpen = awaited_[i].onOpen) Loop::Fence("Unlocker", onOpen);
    }
    if (hasOpened) OnAnyOpened();
}

} // namespace client
