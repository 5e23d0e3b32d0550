// A short sorted list that views display directly: chat messages, mails, draws.
//
//   PriorityQueue<Ref<MailData>> mails([](const auto& a, const auto& b) { return ...; });   below 0: a comes first
//   mails.Enqueue(mail);                  after equal items
//   mails[0]                              the next one out
//   mails.OnChanged = Bind<&MailView::Refresh>(this);
//
// When the capacity is reached, the front items are dropped to make room.
#pragma once

#include "base/Delegate.h"
#include "base/Exceptions.h"

#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

namespace framework {

template <class T>
using Comparer = std::function<int(const T&, const T&)>;

template <class T>
int CompareNaturally(const T& a, const T& b) {
    return a < b ? -1 : b < a ? 1 : 0;
}

template <class T>
class PriorityQueue {
public:
    PriorityQueue() : comparer_(&CompareNaturally<T>) {}
    explicit PriorityQueue(Comparer<T> comparer) : comparer_(std::move(comparer)) {}
    PriorityQueue(int32_t capacity, Comparer<T> comparer) : Capacity(capacity), comparer_(std::move(comparer)) {}

    std::vector<T> InnerList; // front first
    int32_t Capacity = -1;    // below 1: unlimited
    base::Action OnChanged;

    int32_t Count() const { return static_cast<int32_t>(InnerList.size()); }
    const T& operator[](int32_t position) const {
        CheckPosition(position, Count());
        return InnerList[static_cast<size_t>(position)];
    }
    std::vector<T>& GetDatas() { return InnerList; }

    void Enqueue(T item) { Enqueue(std::vector<T>{std::move(item)}); }
    void Enqueue(std::vector<T> items) {
        const auto makeRoom = [this](int32_t coming) {
            while (Capacity > 0 && Count() > 0 && Count() + coming > Capacity) Dequeue();
        };
        makeRoom(static_cast<int32_t>(items.size()));
        InnerList.insert(InnerList.end(), std::move_iterator(items.begin()), std::move_iterator(items.end()));
        Sort();
        makeRoom(0);
        Notify();
    }

    // Returns the type's default if the queue is empty.
    T Dequeue() {
        if (InnerList.empty()) return T();
        T first = std::move(InnerList.front());
        InnerList.erase(InnerList.begin());
        Notify();
        return first;
    }
    std::vector<T> Dequeue(int32_t count) {
        if (count < 0) base::ThrowOutOfRange(count, InnerList.size());
        const auto end = InnerList.begin() + std::min(count, Count());
        std::vector<T> first(std::move_iterator(InnerList.begin()), std::move_iterator(end));
        InnerList.erase(InnerList.begin(), end);
        Notify();
        return first;
    }

    // Re-sorts after the items' keys have changed.
    void Sort() {
        if (!comparer_) throw base::ArgumentNullException("comparison");
        // Insertion sort: one pass for a sorted list. It also works with comparers that never return 0.
        for (size_t i = 1; i < InnerList.size(); i++)
            for (size_t at = i; at > 0 && comparer_(InnerList[at - 1], InnerList[at]) > 0; at--)
                std::swap(InnerList[at - 1], InnerList[at]);
    }
    void Clear() {
        InnerList.clear();
        Notify();
    }

private:
    static void CheckPosition(int32_t position, int32_t count) {
        if (position < 0 || position >= count) base::ThrowOutOfRange(position, static_cast<unsigned long long>(count));
    }
    void Notify() const {
        if (OnChanged) OnChanged();
    }

    Comparer<T> comparer_;
};

// A binary heap with the smallest item first. The order of equal items is undefined.
template <class T>
class HeapBasePriorityQueue {
public:
    HeapBasePriorityQueue() : comparer_(&CompareNaturally<T>) {}
    explicit HeapBasePriorityQueue(Comparer<T> comparer) : comparer_(std::move(comparer)) {}

    int32_t Count() const { return static_cast<int32_t>(items_.size()); }
    void Push(T item) {
        items_.push_back(std::move(item));
        for (size_t at = items_.size() - 1; at > 0 && CompareElements(at, (at - 1) / 2) < 0; at = (at - 1) / 2)
            SwapElements(at, (at - 1) / 2);
    }
    T Pop() {
        if (items_.empty()) base::ThrowOutOfRange(0, 0);
        SwapElements(0, items_.size() - 1);
        T first = std::move(items_.back());
        items_.pop_back();
        for (size_t at = 0;;) {
            size_t least = at;
            for (const size_t child : {2 * at + 1, 2 * at + 2})
                if (child < items_.size() && CompareElements(least, child) > 0) least = child;
            if (least == at) return first;
            SwapElements(std::exchange(at, least), least);
        }
    }
    void Clear() { items_.clear(); }

protected:
    void SwapElements(size_t i, size_t j) { std::swap(items_[i], items_[j]); }
    int CompareElements(size_t i, size_t j) const { return comparer_(items_[i], items_[j]); }

    std::vector<T> items_;
    Comparer<T> comparer_;
};

} // namespace framework
