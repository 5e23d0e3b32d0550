// A map with two keys, iterated in insertion order of the first key and then of the second.
//
//   MultiKeyDictionary<GoodsType, int32_t, int32_t> counts;
//   counts.Get(type, id)                  0 when there is none
//   counts.Set(type, id, 5);              counts.Add(type, id, 5) throws when the pair is there
//   for (const auto& [type, id, count] : counts) ...     iterates over a snapshot
//   for (auto& [id, count] : counts[type]) ...           the values of one first key
#pragma once

#include "base/OrderedMap.h"
#include "base/Text.h"

#include <iterator>
#include <memory>
#include <vector>

namespace framework {

template <class TKey1, class TKey2, class TValue>
struct MultiKeyValuePair {
    TKey1 Key1;
    TKey2 Key2;
    TValue Value;

    friend std::string ToText(const MultiKeyValuePair& pair) {
        return base::Format("Key1 = {0},Key2 = {1},Value = {2}", pair.Key1, pair.Key2, pair.Value);
    }
};

template <class TKey1, class TKey2, class TValue>
class MultiKeyDictionary {
public:
    using Inner = base::OrderedMap<TKey2, TValue>;
    using Pair = MultiKeyValuePair<TKey1, TKey2, TValue>;

    // Returns the inner map of a first key, creating it if needed. It stays valid until the key is removed.
    Inner& operator[](const TKey1& key1) {
        if (Inner* found = Find(key1)) return *found;
        return *outer_.Add(key1, std::make_shared<Inner>());
    }
    // Null when the first key isn't there.
    Inner* Find(const TKey1& key1) const {
        const auto* found = outer_.Find(key1);
        return found ? found->get() : nullptr;
    }
    bool ContainsKey(const TKey1& key1) const { return outer_.Contains(key1); }
    bool Remove(const TKey1& key1) { return outer_.Remove(key1); }
    // The inner maps, in order. They stay readable after their key is removed.
    std::vector<std::shared_ptr<Inner>> Values() const {
        std::vector<std::shared_ptr<Inner>> values;
        for (const auto& [key1, inner] : outer_) values.push_back(inner);
        return values;
    }
    // Throws if the first key exists.
    void Add(const TKey1& key1, Inner values) { outer_.Add(key1, std::make_shared<Inner>(std::move(values))); }

    // The value, or the type's default.
    TValue Get(const TKey1& key1, const TKey2& key2) const {
        const Inner* inner = Find(key1);
        return inner ? inner->GetOr(key2) : TValue();
    }
    void Set(const TKey1& key1, const TKey2& key2, TValue value) { (*this)[key1][key2] = std::move(value); }
    void Add(const TKey1& key1, const TKey2& key2, TValue value) { (*this)[key1].Add(key2, std::move(value)); }
    bool TryGetValue(const TKey1& key1, const TKey2& key2, TValue& value) const {
        const Inner* inner = Find(key1);
        const TValue* found = inner ? inner->Find(key2) : nullptr;
        value = found ? *found : TValue();
        return found != nullptr;
    }
    bool ContainsKey(const TKey1& key1, const TKey2& key2) const {
        const Inner* inner = Find(key1);
        return inner && inner->Contains(key2);
    }
    // Removing a first key's last value removes the key.
    bool Remove(const TKey1& key1, const TKey2& key2) {
        Inner* inner = Find(key1);
        if (!inner || !inner->Remove(key2)) return false;
        if (inner->empty()) outer_.Remove(key1);
        return true;
    }

    // The total number of values.
    int32_t Count() const {
        int32_t count = 0;
        for (const auto& [key1, inner] : outer_) count += inner->Count();
        return count;
    }
    void Clear() { outer_.Clear(); }
    void ClearData() { Clear(); }

    class Enumerator {
    public:
        using iterator_category = std::input_iterator_tag;
        using value_type = Pair;
        using difference_type = ptrdiff_t;
        using reference = const Pair&;
        using pointer = const Pair*;

        explicit Enumerator(std::vector<Pair> pairs) : pairs_(std::make_shared<std::vector<Pair>>(std::move(pairs))) {}
        const Pair& operator*() const { return (*pairs_)[index_]; }
        const Pair* operator->() const { return &**this; }
        Enumerator& operator++() {
            index_++;
            return *this;
        }
        void operator++(int) { index_++; }
        bool operator==(std::default_sentinel_t) const { return index_ >= pairs_->size(); }

    private:
        std::shared_ptr<std::vector<Pair>> pairs_;
        size_t index_ = 0;
    };
    Enumerator begin() const {
        std::vector<Pair> pairs;
        for (const auto& [key1, inner] : outer_)
            for (const auto& [key2, value] : *inner) pairs.push_back({key1, key2, value});
        return Enumerator(std::move(pairs));
    }
    std::default_sentinel_t end() const { return {}; }

private:
    base::OrderedMap<TKey1, std::shared_ptr<Inner>> outer_;
};

} // namespace framework
