// A short sorted list: the greatest element by CompareTo first, equal elements in order of insertion.
//
//   PriorityQueue<DelayedCall> calls;          a shorter delay compares greater, so it leaves first
//   calls.Add(call);
//   while (calls.Count() > 0 && calls.First().IsDue(now)) Run(calls.Dequeue());
#pragma once

#include "base/Exceptions.h"
#include "engine/containers/Compare.h"

#include <algorithm>
#include <cstdint>
#include <utility>
#include <vector>

namespace engine {

template <class T>
class PriorityQueue {
public:
    void Add(T item) {
        auto at = items_.begin();
        while (at != items_.end() && CompareElements(item, *at) <= 0) ++at;
        items_.insert(at, std::move(item));
    }
    void Enqueue(T item) { Add(std::move(item)); }
    // Returns a default value if the queue is empty.
    T Dequeue() {
        if (items_.empty()) return T();
        T first = std::move(items_.front());
        items_.erase(items_.begin());
        return first;
    }
    const T& First() const {
        if (items_.empty()) throw base::InvalidOperationException("The queue is empty.");
        return items_.front();
    }

    int32_t Count() const { return static_cast<int32_t>(items_.size()); }
    void Clear() { items_.clear(); }
    bool Contains(const T& item) const { return std::ranges::find(items_, item) != items_.end(); }
    // Removes the first equal element.
    bool Remove(const T& item) {
        const auto found = std::ranges::find(items_, item);
        if (found == items_.end()) return false;
        items_.erase(found);
        return true;
    }

    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }

private:
    std::vector<T> items_;
};

} // namespace engine
