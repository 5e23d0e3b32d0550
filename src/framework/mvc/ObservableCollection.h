// A map that reports additions and removals. To change a value, remove and add it.
#pragma once

#include "base/Delegate.h"
#include "base/EngineLog.h"
#include "base/OrderedMap.h"
#include "base/Text.h"

namespace framework {

template <class KeyType, class ValueType>
class ObservableCollection {
public:
    using VisitHandle = base::Delegate<bool(const KeyType&, ValueType&)>;

    base::Delegate<void(const KeyType&, const ValueType&)> OnItemAdded;
    base::Delegate<void(const KeyType&)> OnItemRemoved; // also for a missing key
    base::Action OnItemTotalChanged;                    // after Clear

    void Add(const KeyType& key, ValueType element) {
        if (!items_.TryAdd(key, element)) {
            base::EngineLog::Error("Trying to add a item with the key already exists:" + base::TextOf(key));
            return;
        }
        if (OnItemAdded) OnItemAdded(key, element);
    }
    void Remove(const KeyType& key) {
        items_.Remove(key);
        if (OnItemRemoved) OnItemRemoved(key);
    }
    ValueType Get(const KeyType& key) const { return items_.GetOr(key); }
    int32_t Count() const { return items_.Count(); }
    bool ContainsKey(const KeyType& key) const { return items_.Contains(key); }
    void Clear() {
        items_.Clear();
        if (OnItemTotalChanged) OnItemTotalChanged();
    }
    // Stops when the visitor returns false.
    void Visit(const VisitHandle& visitor) {
        for (auto& [key, value] : items_)
            if (!visitor(key, value)) return;
    }
    base::OrderedMap<KeyType, ValueType>& GetItems() { return items_; }
    // Clears the items and the callbacks, without notification.
    void Reset() {
        OnItemAdded = nullptr;
        OnItemRemoved = nullptr;
        OnItemTotalChanged = nullptr;
        Clear();
    }

private:
    base::OrderedMap<KeyType, ValueType> items_;
};

} // namespace framework
