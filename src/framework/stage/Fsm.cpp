/*
 * Runs one state at a time, looked up by its class, and keeps a set of named values beside the
 * states. A state must be added before Start or ChangeState can find it, and ChangeState needs a
 * started machine. The current state is set before its OnEnter runs, so that hook may change the
 * state again.
 */
#include "framework/stage/Fsm.h"

#include "base/EngineLog.h"
#include "base/Logger.h"

namespace framework {

using base::EngineLog;
using base::Format;
using base::FullTypeName;

// typeid on the object gives its actual class, so derived states get their own name without
// overriding this.
std::string FsmStateBase::Name() const {
    return base::TypeName(typeid(*this));
}

bool FsmBase::Add(base::Ref<FsmStateBase> state) {
    // The type is read before the reference is moved into the map. It stays usable for the error
    // message, as type_info objects last for the whole program.
    const FsmStateBase& added = *state;
    const std::type_info& type = typeid(added);
    if (states_.emplace(type, std::move(state)).second) return true;
    EngineLog::Error(Format("already has state: {0}", FullTypeName(type)));
    return false;
}

base::Ref<FsmStateBase> FsmBase::Find(const std::type_info& state) const {
    const auto found = states_.find(state);
    return found == states_.end() ? nullptr : found->second;
}

void FsmBase::Start(const std::type_info& state) {
    if (const FsmStateBase* running = current_) {
        EngineLog::Error(Format("FSM has already started: {0}", FullTypeName(typeid(*running))));
        return;
    }
    // An unknown state leaves this null, so the machine still counts as not started and Start can
    // be tried again.
    current_ = Find(state);
    if (current_)
        current_->OnEnter();
    else
        EngineLog::Error(Format("Cannot find state: {0}", FullTypeName(state)));
}

void FsmBase::ChangeState(const std::type_info& state) {
    if (!current_) {
        GAME_WARNING("FSM wasn't started");
        return;
    }
    // Looked up before leaving, so an unknown target doesn't disturb the running state.
    const base::Ref<FsmStateBase> next = Find(state);
    if (!next) {
        EngineLog::Error(Format("Cannot change state to: {0}", FullTypeName(state)));
        return;
    }
    Leave();
    // Going from A to B makes A the previous state and B the current one. Changing to the state
    // that is already active also runs its exit and enter hooks.
    previous_ = std::exchange(current_, next);
    current_->OnEnter();
}

void FsmBase::Stop(bool clearData) {
    if (!current_) {
        EngineLog::Error("FSM has already stopped");
        return;
    }
    Leave();
    // The previous state isn't reset, so PreviousState still answers after a stop.
    current_ = nullptr;
    if (clearData) ClearData();
}

// Catches exceptions, so that a failed clean-up doesn't prevent leaving the state.
void FsmBase::Leave() {
    try {
        current_->OnExit();
    } catch (...) {
        EngineLog::CurrentException("Leaving " + current_->Name() + " failed");
    }
}

void FsmBase::OnLogicUpdate() {
    // The local reference is needed because the hook may change the state or stop the machine,
    // which reassigns current_ during the call.
    if (const base::Ref<FsmStateBase> current = current_) current->OnLogicUpdate();
}
void FsmBase::OnPhysicsUpdate() {
    if (const base::Ref<FsmStateBase> current = current_) current->OnPhysicsUpdate();
}

void FsmBase::SetData(std::string_view key, base::Value data) {
    if (key.empty()) {
        EngineLog::Error("invalid key.");
        return;
    }
    // Stays true after ClearData; it only selects which error FindData logs.
    hasHeldData_ = true;
    data_[std::string(key)] = std::move(data);
}

const base::Value* FsmBase::FindData(std::string_view key) const {
    const base::Value* found = key.empty() ? nullptr : data_.Find(std::string(key));
    if (key.empty())
        EngineLog::Error("invalid key.");
    else if (!hasHeldData_)
        EngineLog::Error("_keyToDataDic is NULL");
    else if (!found)
        EngineLog::Error("no data for key: " + std::string(key));
    return found;
}

bool FsmBase::RemoveData(std::string_view key) {
    if (key.empty()) EngineLog::Error("invalid key.");
    return data_.Remove(std::string(key));
}

} // namespace framework
