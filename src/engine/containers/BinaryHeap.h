// A heap whose elements know their place in it, so that one whose priority changed can be moved. The least comes first.
//
//   struct Node {
//       int cost;
//       int CompareTo(const Node& other) const;
//       void SetKey(int32_t index);             called whenever the heap places it
//   };
//
// Elements are values, or references to such objects. Which of two equal elements comes first is part of results: paths
// depend on it.
#pragma once

#include "base/Exceptions.h"
#include "engine/containers/Compare.h"

#include <cstdint>
#include <utility>
#include <vector>

namespace engine {

template <class T>
class BinaryHeap {
public:
    // Nothing is allocated until it holds more than `capacity` elements.
    explicit BinaryHeap(int32_t capacity) { items_.reserve(static_cast<size_t>(capacity)); }

    int32_t Count() const { return static_cast<int32_t>(items_.size()); }
    bool IsEmpty() const { return items_.empty(); }

    void Add(T item) {
        items_.push_back(std::move(item));
        Place(Count() - 1);
        Rise(Count() - 1);
    }
    T Pop() {
        ThrowIfEmpty();
        T first = std::move(items_.front());
        T last = std::move(items_.back());
        items_.pop_back();
        if (!items_.empty()) {
            Set(0, std::move(last));
            Fall(0);
        }
        return first;
    }
    const T& Peek() const {
        ThrowIfEmpty();
        return items_.front();
    }

    const T& Get(int32_t index) const { return items_[static_cast<size_t>(index)]; }
    // Replaces the element at a place; Update then moves it to where it belongs.
    void Set(int32_t index, T item) {
        items_[static_cast<size_t>(index)] = std::move(item);
        Place(index);
    }
    void Update(int32_t index) {
        if (index > 0 && IsAbove(Parent(index), index))
            Rise(index);
        else
            Fall(index);
    }
    void Clear() { items_.clear(); }

private:
    static int32_t Parent(int32_t index) { return (index - 1) >> 1; }
    bool IsAbove(int32_t a, int32_t b) const { return CompareElements(Get(a), Get(b)) > 0; }

    void Place(int32_t index) {
        T& item = items_[static_cast<size_t>(index)];
        if constexpr (requires { item.SetKey(index); })
            item.SetKey(index);
        else
            item->SetKey(index);
    }
    void Swap(int32_t a, int32_t b) {
        std::swap(items_[static_cast<size_t>(a)], items_[static_cast<size_t>(b)]);
        Place(a);
        Place(b);
    }
    void Rise(int32_t index) {
        for (int32_t parent; index > 0 && IsAbove(parent = Parent(index), index); index = parent) Swap(index, parent);
    }
    void Fall(int32_t index) {
        for (int32_t child; (child = 2 * index + 1) < Count(); index = child) {
            if (child + 1 < Count() && IsAbove(child, child + 1)) child++;
            if (!IsAbove(index, child)) return;
            Swap(index, child);
        }
    }
    void ThrowIfEmpty() const {
        if (items_.empty()) throw base::InvalidOperationException("Heap is empty!");
    }

    std::vector<T> items_;
};

} // namespace engine
