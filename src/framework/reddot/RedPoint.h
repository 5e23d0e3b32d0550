// A node of the red-dot tree (RedPointManager.h). Its dot is shown while the node is unlocked and it or one of its
// descendants is active.
#pragma once

#include "base/Multicast.h"

#include <string>
#include <string_view>
#include <vector>

namespace framework {

// The interface of a node that listeners receive.
class IRedPoint {
public:
    virtual ~IRedPoint() = default;
    virtual const std::string& Name() const = 0;
    virtual bool Active() const = 0;
};

class RedPoint final : public base::Object, public IRedPoint {
public:
    using ChangeAction = base::Multicast<IRedPoint*>::Handler;

    explicit RedPoint(std::string name, RedPoint* parent = nullptr) : name_(std::move(name)), parent_(parent) {}
    ~RedPoint() override;

    const std::string& Name() const override { return name_; }
    RedPoint* Parent() const { return parent_; }
    const std::vector<base::Ref<RedPoint>>& Children() const { return children_; }

    bool Active() const override { return active_; }
    void SetActive(bool isOn) { Set(selfActive_, isOn); }
    bool Unlock() const { return unlock_; }
    void SetUnlock(bool isUnlocked) { Set(unlock_, isUnlocked); }

    bool Contains(std::string_view name) const { return Find(name) != nullptr; }
    RedPoint* Find(std::string_view name) const;
    bool TryGetChild(std::string_view name, RedPoint*& child) const { return (child = Find(name)) != nullptr; }
    RedPoint* GetOrAddChild(std::string_view name);
    RedPoint* AddChild(std::string_view name);
    // Returns false if a child of that name exists.
    bool InsertChild(std::string_view name);
    bool RemoveChild(std::string_view name);
    void Clear();
    void RemoveChildren() { Clear(); }

    // Called with the node whenever its dot appears or disappears.
    void Subscribe(ChangeAction action) { changed_.Add(std::move(action)); }
    void UnSubscribe(const ChangeAction& action) { changed_.Remove(action); }

private:
    void Set(bool& flag, bool value);
    void CheckActiveChange();
    void OnChildChanged(const RedPoint& child);
    void Orphan();

    base::Multicast<IRedPoint*> changed_;
    bool unlock_ = true;
    bool selfActive_ = false;
    bool active_ = false;
    std::vector<base::Ref<RedPoint>> children_;
    std::vector<RedPoint*> activeChildren_;
    std::string name_;
    RedPoint* parent_;
};

} // namespace framework
