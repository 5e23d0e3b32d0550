#include "base/behaviour/Tree.h"

#include "base/EngineLog.h"
#include "base/behaviour/Workspace.h"

#include <cstring>

namespace base::behaviour {

int32_t Node::ChildCount() const {
    return static_cast<int32_t>(run_->GetEntry(index_).children.size());
}

Status Node::RunChild(int32_t child) {
    return run_->Run(run_->GetEntry(index_).children.at(static_cast<size_t>(child)));
}

const Workspace& Node::Services() const {
    return run_->GetWorkspace();
}

std::vector<Property> detail::JoinProperties(const NodeType& parent, std::vector<Property> own) {
    own.insert(own.begin(), parent.properties.begin(), parent.properties.end());
    return own;
}

Status Comparison::Test(Agent& agent) const {
    const Value answer = left.Read(agent);
    if (op == Operator::None) {
        if (const bool* isTrue = answer.As<bool>()) return *isTrue;
        const Status* status = answer.As<Status>();
        return status ? *status : Status::Success;
    }
    const auto order = left.member->type->compare(answer, right.member ? right.Read(agent) : right.constant);
    switch (op) {
    case Operator::Equal: return order == 0;
    case Operator::NotEqual: return order != 0;
    case Operator::Less: return order < 0;
    case Operator::LessOrEqual: return order <= 0;
    case Operator::Greater: return order > 0;
    default: return order >= 0;
    }
}

TreeRun::TreeRun(std::shared_ptr<const Tree> tree, Agent& agent, const Workspace& workspace)
    : tree_(std::move(tree)),
      agent_(agent),
      workspace_(workspace),
      memory_(new std::byte[tree_->memory]),
      isRunning_(tree_->nodes.size()) {
    nodes_.reserve(tree_->nodes.size());
    for (const Tree::Entry& entry : tree_->nodes) {
        Node* node = entry.type->create(memory_.get() + entry.offset, agent);
        node->run_ = this;
        node->index_ = static_cast<uint16_t>(nodes_.size());
        nodes_.push_back(node);
    }
}

TreeRun::~TreeRun() {
    for (size_t i = nodes_.size(); i > 0; i--) nodes_[i - 1]->~Node();
}

Status TreeRun::Run(uint16_t index) {
    if (isInterrupted_) return Status::Running;
    Node& node = *nodes_[index];
    if (!isRunning_[index]) Enter(index, node);
    if (isInterrupted_) return Status::Running;
    const Status status = node.Update();
    if (status == Status::Running) return status;

    // Abort children that are still running when their parent ends.
    const uint16_t end = GetEntry(index).end;
    if (end > index + 1) Abort(index + 1, end);
    Exit(index, status);
    return isInterrupted_ ? Status::Running : status;
}

void TreeRun::Enter(uint16_t index, Node& node) {
    isRunning_[index] = true;
    for (const Tree::Binding& binding : GetEntry(index).bindings) {
        const Operand& value = binding.value;
        if (value.member)
            binding.property->set(node, value.Read(agent_));
        else
            binding.property->set(node, value.constant);
    }
    if (workspace_.OnNode) workspace_.OnNode(agent_, GetEntry(index).type->name, true);
    node.Enter();
}

void TreeRun::Exit(uint16_t index, Status status) {
    isRunning_[index] = false;
    if (workspace_.OnNode) workspace_.OnNode(agent_, GetEntry(index).type->name, false);
    nodes_[index]->Exit(status);
}

void TreeRun::Abort(uint16_t from, uint16_t to) {
    for (uint16_t index = to; index > from; index--) {
        if (!isRunning_[index - 1]) continue;
        try {
            Exit(index - 1, Status::Invalid);
        } catch (...) {
            EngineLog::CurrentException("The tree " + tree_->name + " ends");
        }
    }
}

} // namespace base::behaviour
