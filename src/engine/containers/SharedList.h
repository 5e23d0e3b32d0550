// Growable lists that share one memory block for each element type, so that creating and passing one allocates nothing.
//
//   auto cells = SharedList<CellCoordinate>::Get(16);
//   cells.Add(cell);
//   for (const CellCoordinate& cell : cells) ...
//   cells.Release();                       the last owner's Release frees the memory
//
// A copy refers to the same elements but doesn't own them: to keep a copy, call Require, and Release when done. Every
// operation takes a lock, so lists are thread-safe, but too slow for hot paths.
#pragma once

#include "base/Context.h"
#include "base/Exceptions.h"
#include "base/OrderedMap.h"
#include "base/Text.h"
#include "engine/containers/MemoryBlocks.h"

#include <algorithm>
#include <cstdint>
#include <memory>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

namespace engine {

// The memory of all lists of one element type in a battle.
template <class T>
class SharedMemory {
public:
    static constexpr int32_t None = -1;

    explicit SharedMemory(int32_t initCapacity) : blocks_(initCapacity), space_(static_cast<size_t>(initCapacity)) {}

    // The instance of the current context; null until the first list is created.
    static std::shared_ptr<SharedMemory>& Current() { return base::Context::Local<std::shared_ptr<SharedMemory>>(); }
    static std::shared_ptr<SharedMemory> CurrentOrNew(int32_t initCapacity) {
        static std::mutex creating; // two threads of a battle may ask for its first list at the same time
        const std::lock_guard lock(creating);
        std::shared_ptr<SharedMemory>& memory = Current();
        if (!memory) memory = std::make_shared<SharedMemory>(initCapacity);
        return memory;
    }

    // Returns the id of a new list with one owner, or None if the length is below 1.
    int32_t CreateContainer(int32_t length) {
        const std::lock_guard lock(mutex_);
        if (length < 1) return None;
        containers_.Add(++lastId_, {0, length, Allocate(length), 1});
        return lastId_;
    }
    bool IsContainerAvailable(int32_t id) const {
        const std::lock_guard lock(mutex_);
        return containers_.Contains(id);
    }
    void Require(int32_t id) {
        const std::lock_guard lock(mutex_);
        if (Container* list = containers_.Find(id)) list->referenceCount++;
    }
    void Release(int32_t id) {
        const std::lock_guard lock(mutex_);
        Container* list = containers_.Find(id);
        if (list && --list->referenceCount <= 0) Destroy(id, *list);
    }
    // Ignores the reference count.
    void DestroyContainer(int32_t id) {
        const std::lock_guard lock(mutex_);
        if (const Container* list = containers_.Find(id)) Destroy(id, *list);
    }

    // Throws KeyNotFoundException if the list was destroyed.
    int32_t GetCount(int32_t id) const { return Read(id).count; }
    int32_t GetCapacity(int32_t id) const { return Read(id).capacity; }
    int32_t GetBaseAddress(int32_t id) const { return Read(id).baseAddress; }

    // The following operations do nothing if the list was destroyed.
    void Set(int32_t id, int32_t index, T item) {
        const std::lock_guard lock(mutex_);
        if (const Container* list = containers_.Find(id)) Slot(*list, index) = std::move(item);
    }
    T Get(int32_t id, int32_t index) {
        const std::lock_guard lock(mutex_);
        const Container* list = containers_.Find(id);
        return list ? Slot(*list, index) : T();
    }
    void Add(int32_t id, T item) {
        const std::lock_guard lock(mutex_);
        Container* list = containers_.Find(id);
        if (!list) return;
        if (list->count == list->capacity) Expand(*list);
        space_[static_cast<size_t>(list->baseAddress + list->count++)] = std::move(item);
    }
    void Remove(int32_t id, const T& item) {
        const std::lock_guard lock(mutex_);
        Container* list = containers_.Find(id);
        if (!list) return;
        const auto found = std::find(Begin(*list), End(*list), item);
        if (found != End(*list)) Take(*list, found);
    }
    T RemoveAt(int32_t id, int32_t index) {
        const std::lock_guard lock(mutex_);
        Container* list = containers_.Find(id);
        return list && index >= 0 && index < list->count ? Take(*list, Begin(*list) + index) : T();
    }
    void Reverse(int32_t id) {
        const std::lock_guard lock(mutex_);
        if (const Container* list = containers_.Find(id)) std::reverse(Begin(*list), End(*list));
    }
    void Clear(int32_t id) {
        const std::lock_guard lock(mutex_);
        if (Container* list = containers_.Find(id)) list->count = 0;
    }

    void GetDebugInfo(std::string& text) const {
        const std::lock_guard lock(mutex_);
        const int32_t length = blocks_.Length();
        text += base::Format("空闲块数量: {0}\n", blocks_.FreeCount());
        text += base::Format("已分配容器数量: {0}\n", containers_.Count());
        text += base::Format("线性空间大小: {0}\n", length);
        text += base::Format("利用率: {0}\n", static_cast<double>(length - blocks_.FreeLength()) / length);
    }

private:
    struct Container {
        int32_t count;
        int32_t capacity;
        int32_t baseAddress;
        int32_t referenceCount;
    };

    auto Begin(const Container& list) { return space_.begin() + list.baseAddress; }
    auto End(const Container& list) { return Begin(list) + list.count; }
    T& Slot(const Container& list, int32_t index) {
        if (index < 0 || index >= list.count)
            throw base::ArgumentOutOfRangeException("given index was out of the range");
        return Begin(list)[index];
    }
    Container Read(int32_t id) const {
        const std::lock_guard lock(mutex_);
        return containers_.At(id);
    }
    template <class Iterator>
    T Take(Container& list, Iterator at) {
        T taken = std::move(*at);
        std::move(at + 1, End(list), at);
        list.count--;
        return taken;
    }

    void Destroy(int32_t id, const Container& list) {
        blocks_.Free(list.baseAddress, list.capacity);
        containers_.Remove(id);
    }

    int32_t Allocate(int32_t length) {
        const int32_t found = blocks_.Allocate(length);
        if (found != MemoryBlocks::None) return found;
        blocks_.Grow(length);
        space_.resize(static_cast<size_t>(blocks_.Length()));
        return blocks_.Allocate(length);
    }
    // Doubles the capacity: in place if the memory behind is free, else by moving the list.
    void Expand(Container& list) {
        const Container old = list;
        list.capacity *= 2;
        if (blocks_.Extend(old.baseAddress, old.capacity, old.count)) return;
        list.baseAddress = Allocate(list.capacity);
        std::move(Begin(old), End(old), Begin(list));
        blocks_.Free(old.baseAddress, old.capacity);
    }

    mutable std::mutex mutex_;
    MemoryBlocks blocks_;
    std::vector<T> space_;
    base::OrderedMap<int32_t, Container> containers_;
    int32_t lastId_ = 0;
};

template <class T>
class SharedList {
    class Walk {
    public:
        using value_type = T;
        using difference_type = ptrdiff_t;
        Walk(const SharedList* list, int32_t position) : list_(list), position_(position) {}
        T operator*() const { return (*list_)[position_]; }
        Walk& operator++() {
            position_++;
            return *this;
        }
        // The end is read again in every step, so the list may change meanwhile.
        friend bool operator!=(const Walk& walk, std::nullptr_t) { return walk.position_ < walk.list_->Count(); }

    private:
        const SharedList* list_;
        int32_t position_;
    };

public:
    // A null list: always empty, and additions are ignored.
    SharedList() = default;

    static SharedList Get(int32_t initCapacity) {
        SharedList list;
        const int32_t capacity = std::max(initCapacity, 1);
        list.memory_ = SharedMemory<T>::CurrentOrNew(capacity);
        list.id_ = list.memory_->CreateContainer(capacity);
        return list;
    }

    bool IsAvailable() const { return memory_ && memory_->IsContainerAvailable(id_); }
    int32_t Count() const { return memory_ ? memory_->GetCount(id_) : 0; }
    int32_t Capacity() const { return memory_ ? memory_->GetCapacity(id_) : 0; }

    T operator[](int32_t index) const { return memory_ ? memory_->Get(id_, index) : T(); }
    void Set(int32_t index, T item) {
        if (memory_) memory_->Set(id_, index, std::move(item));
    }
    void Add(T item) {
        if (memory_) memory_->Add(id_, std::move(item));
    }
    // Removes the first equal element.
    void Remove(const T& item) {
        if (memory_) memory_->Remove(id_, item);
    }
    void RemoveAt(int32_t index) {
        if (memory_) memory_->RemoveAt(id_, index);
    }
    void Reverse() {
        if (memory_) memory_->Reverse(id_);
    }
    void Clear() {
        if (memory_) memory_->Clear(id_);
    }
    std::vector<T> ToArray() const {
        std::vector<T> items;
        for (const T& item : *this) items.push_back(item);
        return items;
    }

    void Require() {
        if (memory_) memory_->Require(id_);
    }
    void Release() {
        if (const auto memory = std::exchange(memory_, nullptr)) memory->Release(std::exchange(id_, 0));
    }

    Walk begin() const { return {this, 0}; }
    std::nullptr_t end() const { return nullptr; }

private:
    std::shared_ptr<SharedMemory<T>> memory_;
    int32_t id_ = 0;
};

struct SharedMemoryDebugInfo {
    template <class T>
    static void GetDebugInfo(std::string& text) {
        if (const auto& memory = SharedMemory<T>::Current()) memory->GetDebugInfo(text);
    }
};

} // namespace engine
