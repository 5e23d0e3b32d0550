#include "base/behaviour/Agent.h"

#include "base/Logger.h"
#include "base/behaviour/Tree.h"
#include "base/behaviour/Workspace.h"

namespace base::behaviour {

Agent::Agent() : workspace_(&Workspace::Current()) {
    workspace_->agents_.push_back(this);
}

Agent::~Agent() {
    if (workspace_) workspace_->Remove(this);
}

const AgentClass& Agent::Class() {
    static const AgentClass own = {"Agent", nullptr, {MakeMember<&Agent::LogMessage>("LogMessage")}};
    return own;
}

void Agent::LogMessage(const std::string& message) {
    GAME_LOG(Tag::BehaviourTree, message);
}

bool Agent::Load(const std::string& tree, bool force) {
    return workspace_ && workspace_->Load(tree, GetClass(), force);
}

bool Agent::SetCurrent(const std::string& tree) {
    auto next = workspace_ ? workspace_->Find(tree, GetClass()) : nullptr;
    const bool isLoaded = next != nullptr;
    Replace(std::move(next));
    return isLoaded;
}

void Agent::ResetCurrent() {
    if (run_ && !next_) Replace(run_->GetTree());
}

void Agent::Unload(const std::string& tree) {
    if (TreeName() == tree) Replace(nullptr);
}

void Agent::Destroy() {
    if (workspace_) workspace_->Remove(this);
    workspace_ = nullptr;
    Replace(nullptr);
}

const std::string& Agent::TreeName() const {
    static const std::string none;
    if (next_) return *next_ ? (*next_)->name : none;
    return run_ ? run_->GetTree()->name : none;
}

Status Agent::ExecuteTree() {
    if (!run_ || isBusy_) return Status::Invalid;
    const Ref<Agent> hold = this;
    Status status;
    isBusy_ = true;
    try {
        status = run_->Step();
    } catch (...) {
        // Restart the tree, because the failing node may have left it in an inconsistent state.
        run_->Abort();
        isBusy_ = false;
        if (next_) Replace(std::move(*next_));
        throw;
    }
    isBusy_ = false;
    if (next_) Replace(std::move(*next_));
    return status;
}

void Agent::Replace(std::shared_ptr<const Tree> next) {
    next_ = std::move(next);
    if (isBusy_) {
        run_->Interrupt();
        return;
    }
    const Ref<Agent> hold = this;
    isBusy_ = true;
    if (run_) run_->Abort();
    isBusy_ = false;
    const auto tree = std::move(*next_); // nodes may have changed it in their Exit
    next_ = std::nullopt;
    if (!tree)
        run_ = nullptr;
    else if (!run_ || run_->GetTree() != tree)
        run_ = std::make_unique<TreeRun>(tree, *this, *workspace_);
}

} // namespace base::behaviour
