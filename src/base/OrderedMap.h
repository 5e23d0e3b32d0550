// A map that iterates in insertion order. A removed key leaves a free slot, and the next new key takes the slot freed
// last. The battle core uses it for every map that it iterates, because the order affects the result.
//
//   OrderedMap<int32_t, Ref<Creature>> creatures;
//   for (auto& [id, creature] : creatures) ...
//
// The map may change during iteration, which proceeds by slot: removed keys are skipped, and new keys are visited if
// their slot comes later. References to values are valid until the next insertion.
#pragma once

#include "base/Exceptions.h"
#include "base/TypeInfo.h"

#include <bit>
#include <concepts>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace base {

template <class K, class V>
class OrderedMap {
    struct Slot {
        std::pair<K, V> pair{};
        int32_t nextFree = Taken;
    };
    static constexpr int32_t Taken = -2;
    static constexpr int32_t None = -1;

    template <bool IsConst>
    class Walk {
        using Map = std::conditional_t<IsConst, const OrderedMap, OrderedMap>;

    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = std::pair<K, V>;
        using difference_type = ptrdiff_t;
        using reference = std::conditional_t<IsConst, const value_type&, value_type&>;
        using pointer = std::conditional_t<IsConst, const value_type*, value_type*>;

        Walk() = default;
        Walk(Map* map, size_t slot) : map_(map), slot_(slot) { Skip(); }
        reference operator*() const { return map_->slots_[slot_].pair; }
        pointer operator->() const { return &map_->slots_[slot_].pair; }
        Walk& operator++() {
            slot_++;
            Skip();
            return *this;
        }
        Walk operator++(int) {
            Walk before = *this;
            ++*this;
            return before;
        }
        // Compares with the map's current end.
        friend bool operator==(const Walk& a, const Walk& b) {
            return a.slot_ == b.slot_ || (a.IsAtEnd() && b.IsAtEnd());
        }

    private:
        bool IsAtEnd() const { return !map_ || slot_ >= map_->slots_.size(); }
        void Skip() {
            while (!IsAtEnd() && map_->slots_[slot_].nextFree != Taken) slot_++;
        }
        Map* map_ = nullptr;
        size_t slot_ = 0;
    };

public:
    using key_type = K;
    using mapped_type = V;
    using value_type = std::pair<K, V>;
    using iterator = Walk<false>;
    using const_iterator = Walk<true>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<std::pair<K, V>> pairs) {
        for (const auto& [key, value] : pairs) (*this)[key] = value;
    }

    iterator begin() { return {this, 0}; }
    iterator end() { return {this, SIZE_MAX}; }
    const_iterator begin() const { return {this, 0}; }
    const_iterator end() const { return {this, SIZE_MAX}; }

    size_t size() const { return count_; }
    bool empty() const { return count_ == 0; }
    int32_t Count() const { return static_cast<int32_t>(count_); }

    // Returns the value of a key, or null.
    V* Find(const K& key) {
        const int32_t slot = SlotOf(key);
        return slot == None ? nullptr : &slots_[static_cast<size_t>(slot)].pair.second;
    }
    const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    bool Contains(const K& key) const { return SlotOf(key) != None; }
    // Returns the value of a key, or the default.
    V GetOr(const K& key, V none = V()) const {
        const V* found = Find(key);
        return found ? *found : none;
    }
    V& At(const K& key) {
        if (V* found = Find(key)) return *found;
        throw KeyNotFoundException("a key is not in the map");
    }
    const V& At(const K& key) const { return const_cast<OrderedMap*>(this)->At(key); }

    V& operator[](const K& key) {
        if (V* found = Find(key)) return *found;
        return Insert(key, V());
    }
    // Throws if the key exists.
    V& Add(const K& key, V value) {
        if (Contains(key)) throw ArgumentException("a key is already in the map");
        return Insert(key, std::move(value));
    }
    bool TryAdd(const K& key, V value) {
        if (Contains(key)) return false;
        Insert(key, std::move(value));
        return true;
    }

    bool Remove(const K& key) {
        const int32_t at = SlotOf(key);
        if (at == None) return false;
        Slot& slot = slots_[static_cast<size_t>(at)];
        Forget(at);
        // Destroy the value last: its destructor may use the map.
        [[maybe_unused]] const std::pair<K, V> gone = std::exchange(slot.pair, {});
        slot.nextFree = free_;
        free_ = at;
        count_--;
        return true;
    }
    void clear() {
        const auto gone = std::exchange(slots_, {});
        index_.clear();
        free_ = None;
        count_ = 0;
    }
    void Clear() { clear(); }

    friend bool operator==(const OrderedMap& a, const OrderedMap& b) {
        if (a.count_ != b.count_) return false;
        for (auto i = a.begin(), j = b.begin(); i != a.end(); ++i, ++j)
            if (!(*i == *j)) return false;
        return true;
    }

private:
    // Small maps are searched linearly; larger ones have a hash index, which doesn't affect the order.
    static constexpr size_t Few = 8;

    static size_t Hash(const K& key) {
        size_t hash;
        if constexpr (std::is_enum_v<K>)
            hash = static_cast<size_t>(key);
        else
            hash = std::hash<K>()(key);
        hash *= 0x9E3779B97F4A7C15ull;
        return hash ^ (hash >> 32);
    }

    int32_t SlotOf(const K& key) const {
        if (index_.empty()) {
            for (size_t i = 0; i < slots_.size(); i++)
                if (slots_[i].nextFree == Taken && slots_[i].pair.first == key) return static_cast<int32_t>(i);
            return None;
        }
        const size_t mask = index_.size() - 1;
        for (size_t at = Hash(key) & mask;; at = (at + 1) & mask) {
            const int32_t slot = index_[at];
            if (slot == None) return None;
            if (slots_[static_cast<size_t>(slot)].pair.first == key) return slot;
        }
    }

    V& Insert(const K& key, V value) {
        int32_t at = free_;
        if (at == None) {
            at = static_cast<int32_t>(slots_.size());
            slots_.emplace_back();
        } else {
            free_ = slots_[static_cast<size_t>(at)].nextFree;
        }
        Slot& slot = slots_[static_cast<size_t>(at)];
        slot.pair = {key, std::move(value)};
        slot.nextFree = Taken;
        count_++;
        if (count_ > Few && count_ * 2 > index_.size())
            Reindex();
        else if (!index_.empty())
            Remember(at);
        return slot.pair.second;
    }

    void Reindex() {
        index_.assign(std::bit_ceil(count_ * 4), None);
        for (size_t i = 0; i < slots_.size(); i++)
            if (slots_[i].nextFree == Taken) Remember(static_cast<int32_t>(i));
    }
    void Remember(int32_t slot) {
        const size_t mask = index_.size() - 1;
        size_t at = Hash(slots_[static_cast<size_t>(slot)].pair.first) & mask;
        while (index_[at] != None) at = (at + 1) & mask;
        index_[at] = slot;
    }
    // Closes the gap in the index, so that probing doesn't stop there.
    void Forget(int32_t slot) {
        if (index_.empty()) return;
        const size_t mask = index_.size() - 1;
        size_t gap = Hash(slots_[static_cast<size_t>(slot)].pair.first) & mask;
        while (index_[gap] != slot) gap = (gap + 1) & mask;
        for (size_t at = (gap + 1) & mask; index_[at] != None; at = (at + 1) & mask) {
            const size_t home = Hash(slots_[static_cast<size_t>(index_[at])].pair.first) & mask;
            if (((at - home) & mask) < ((at - gap) & mask)) continue;
            index_[gap] = index_[at];
            gap = at;
        }
        index_[gap] = None;
    }

    std::vector<Slot> slots_;
    std::vector<int32_t> index_;
    int32_t free_ = None;
    size_t count_ = 0;
};

template <class K, class V>
struct TypeDescription<OrderedMap<K, V>> {
    static TypeInfo Get() { return DescribeMap<OrderedMap<K, V>>(); }
};

} // namespace base
