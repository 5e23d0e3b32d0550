// The unique items of one kind that the player owns, in the order of their unique ids. `Item` has `UID`, `AscendID` and
// `AscensionKey Key() const`.
#pragma once

#include "base/Object.h"
#include "client/Names.h"
#include "client/features/items/stuff/Ascension.h"

#include <map>
#include <vector>

namespace client {

template <class Item>
class OwnedItems {
public:
    using List = std::vector<Ref<Item>>;

    const std::map<int64_t, Ref<Item>>& ByUID() const { return items_; }
    int32_t Count() const { return static_cast<int32_t>(items_.size()); }
    Maybe<Item> Find(int64_t uid) const {
        const auto found = items_.find(uid);
        return found == items_.end() ? nullptr : found->second.Get();
    }
    // A cached list, refilled by the first call after a change. Copy it before a walk that adds or removes items.
    const List& All() const {
        if (std::exchange(dirty_, false)) {
            list_.clear();
            for (const auto& [uid, item] : items_) list_.push_back(item);
        }
        return list_;
    }
    template <class Predicate>
    List Where(const Predicate& predicate) const {
        List found;
        for (const auto& [uid, item] : items_)
            if (predicate(*item)) found.push_back(item);
        return found;
    }
    const AscensionIndex& Index() const { return index_; }

    // Replaces an item with the same unique id.
    void Put(Item& item) {
        index_.Add(item.Key());
        items_[item.UID] = &item;
        dirty_ = true;
    }
    void Remove(int64_t uid) {
        index_.Remove(uid);
        items_.erase(uid);
        dirty_ = true;
    }
    // The step of an owned item changes only through this, which keeps the index right.
    void SetAscendID(Item& item, int32_t ascendID) {
        item.AscendID = ascendID;
        index_.Add(item.Key());
    }
    void Clear() { *this = {}; }

private:
    std::map<int64_t, Ref<Item>> items_;
    AscensionIndex index_;
    mutable List list_;
    mutable bool dirty_ = false;
};

} // namespace client
