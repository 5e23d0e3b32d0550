/*
 * Keeps each node's shown state in step with its subtree. A change of a flag or of the children
 * leads to CheckActiveChange, which recomputes active_, tells the listeners and then the parent.
 * The parent updates activeChildren_ and runs the same check, so a change climbs until it reaches
 * a node whose own state stays the same. children_ owns the nodes, while activeChildren_ and
 * parent_ are plain pointers that must be cleared before their targets go.
 */
#include "framework/reddot/RedPoint.h"

namespace framework {

RedPoint::~RedPoint() {
    for (const auto& child : children_) child->Orphan();
}

RedPoint* RedPoint::Find(std::string_view name) const {
    for (const auto& child : children_)
        if (child->name_ == name) return child.Get();
    return nullptr;
}

RedPoint* RedPoint::GetOrAddChild(std::string_view name) {
    RedPoint* found = Find(name);
    return found ? found : AddChild(name);
}

// Doesn't look for an existing child of that name; Find returns the earliest one.
RedPoint* RedPoint::AddChild(std::string_view name) {
    children_.push_back(base::Make<RedPoint>(std::string(name), this));
    return children_.back().Get();
}

bool RedPoint::InsertChild(std::string_view name) {
    if (Contains(name)) return false;
    AddChild(name);
    return true;
}

bool RedPoint::RemoveChild(std::string_view name) {
    const auto isNamed = [&](const auto& child) { return child->name_ == name; };
    // These plain pointers must go before children_ drops the references behind them.
    std::erase_if(activeChildren_, isNamed);
    for (const auto& child : children_)
        if (isNamed(child)) child->Orphan();
    if (std::erase_if(children_, isNamed) == 0) return false;
    CheckActiveChange();
    return true;
}

void RedPoint::Clear() {
    for (const auto& child : children_) child->Orphan();
    activeChildren_.clear();
    children_.clear();
    CheckActiveChange();
}

// Detaches a removed node, so that remaining references to it can't affect its former ancestors.
void RedPoint::Orphan() {
    parent_ = nullptr;
}

void RedPoint::Set(bool& flag, bool value) {
    if (flag == value) return;
    flag = value;
    CheckActiveChange();
}

void RedPoint::CheckActiveChange() {
    // A locked node keeps selfActive_, so a dot set while locked appears on unlocking.
    const bool active = unlock_ && (selfActive_ || !activeChildren_.empty());
    if (active_ == active) return;
    active_ = active;
    const base::Ref<RedPoint> self = this; // a listener may remove the node
    changed_.RaiseSafely(this);
    if (parent_) parent_->OnChildChanged(*this);
}

void RedPoint::OnChildChanged(const RedPoint& child) {
    const auto isNamed = [&](const RedPoint* one) { return one->name_ == child.name_; };
    if (!child.active_)
        std::erase_if(activeChildren_, isNamed);
    else if (std::ranges::none_of(activeChildren_, isNamed))
        activeChildren_.push_back(const_cast<RedPoint*>(&child));
    CheckActiveChange();
}

} // namespace framework
