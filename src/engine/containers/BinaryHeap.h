// A binary min-heap that tells its elements their index, so that an element whose priority changed can be updated.
//
//   struct Node {
//       int cost;
//       int CompareTo(const Node& other) const;
//       void SetKey(int32_t index);             called whenever the heap moves the element
//   };
//   BinaryHeap<Node*> heap(64);
//   heap.Update(node->key);
//
// Elements are values, or pointers to such objects. The order of equal elements is part of the results: paths depend on
// it.
#pragma once

#include "base/Exceptions.h"
#include "engine/containers/Compare.h"

#include <cstdint>
#include <utility>
#include <vector>

namespace engine {

struct TellElement {
    template <class T>
    void operator()(T& item, int32_t index) const {
        if constexpr (requires { item.SetKey(index); })
            item.SetKey(index);
        else
            item->SetKey(index);
    }
};

// `Place` is called as place(element, index) whenever an element moves.
template <class T, class Place = TellElement>
class BinaryHeap {
public:
    // Reserves memory for `capacity` elements; the heap can still grow.
    explicit BinaryHeap(int32_t capacity, Place place = {}) : place_(std::move(place)) {
        items_.reserve(static_cast<size_t>(capacity));
    }

    int32_t Count() const { return static_cast<int32_t>(items_.size()); }
    bool IsEmpty() const { return items_.empty(); }

    void Add(T item) {
        items_.emplace_back();
        Rise(items_.size() - 1, std::move(item));
    }
    T Pop() {
        ThrowIfEmpty();
        T first = std::move(items_.front());
        T last = std::move(items_.back());
        items_.pop_back();
        if (!items_.empty()) Fall(0, std::move(last));
        return first;
    }
    const T& Peek() const {
        ThrowIfEmpty();
        return items_.front();
    }

    const T& Get(int32_t index) const { return items_[static_cast<size_t>(index)]; }
    // Replaces the element at an index. Call Update afterwards to restore the order.
    void Set(int32_t index, T item) { Put(static_cast<size_t>(index), std::move(item)); }
    void Update(int32_t index) {
        const auto gap = static_cast<size_t>(index);
        T item = std::move(items_[gap]);
        if (gap > 0 && CompareElements(items_[Parent(gap)], item) > 0)
            Rise(gap, std::move(item));
        else
            Fall(gap, std::move(item));
    }
    void Clear() { items_.clear(); }

private:
    static size_t Parent(size_t index) { return (index - 1) / 2; }

    void Put(size_t index, T&& item) {
        items_[index] = std::move(item);
        place_(items_[index], static_cast<int32_t>(index));
    }

    void Rise(size_t gap, T item) { RiseBelow(0, gap, std::move(item), 1); }

    // Moves the gap up, at most to `top`, past all parents whose comparison with the item gives at least `least`.
    void RiseBelow(size_t top, size_t gap, T&& item, int least) {
        while (gap > top && CompareElements(items_[Parent(gap)], item) >= least) {
            Put(gap, std::move(items_[Parent(gap)]));
            gap = Parent(gap);
        }
        Put(gap, std::move(item));
    }

    // Moves the item down below its smaller children (the left one if equal). Most items end up near the bottom, so the
    // gap first moves all the way down and the item then rises: the same result with half the comparisons.
    void Fall(size_t gap, T item) {
        const size_t top = gap;
        const size_t count = items_.size();
        for (size_t child; (child = 2 * gap + 1) < count; gap = child) {
            if (child + 1 < count) child += CompareElements(items_[child], items_[child + 1]) > 0;
            Put(gap, std::move(items_[child]));
        }
        RiseBelow(top, gap, std::move(item), 0);
    }

    void ThrowIfEmpty() const {
        if (items_.empty()) throw base::InvalidOperationException("Heap is empty!");
    }

    std::vector<T> items_;
    [[no_unique_address]] Place place_;
};

} // namespace engine
