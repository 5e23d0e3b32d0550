// The sparks of a creature, in order of creation. The list may grow during iteration. Ended sparks are only removed
// between frames, so check `destroyed`.
//
//   for (Buff* buff : buffs->GetEntities(creature->ID))
//       if (!buff->destroyed) ...
#pragma once

#include "base/Object.h"

#include <cstddef>
#include <vector>

namespace battle {

template <class T>
class SparkList {
public:
    class Walk {
    public:
        explicit Walk(const SparkList& list) : list_(&list) {}
        T* operator*() const { return (*list_)[at_]; }
        Walk& operator++() {
            at_++;
            return *this;
        }
        friend bool operator==(const Walk& walk, std::nullptr_t) { return walk.at_ >= walk.list_->size(); }

    private:
        const SparkList* list_;
        size_t at_ = 0;
    };
    Walk begin() const { return Walk(*this); }
    std::nullptr_t end() const { return nullptr; }

    T* operator[](size_t index) const { return sparks_[index].Get(); }
    size_t size() const { return sparks_.size(); }
    bool empty() const { return sparks_.empty(); }

    void Add(T* spark) { sparks_.emplace_back(spark); }
    void RemoveAt(size_t index) { sparks_.erase(sparks_.begin() + static_cast<ptrdiff_t>(index)); }
    void Clear() { sparks_.clear(); }

private:
    std::vector<base::Ref<T>> sparks_;
};

} // namespace battle
