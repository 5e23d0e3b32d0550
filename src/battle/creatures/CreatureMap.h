// Creatures ordered by id, which is the order of their creation. The map may change during iteration, which continues
// after the current creature.
//
//   for (BattleCreature* creature : monsters) creature->Kill();
#pragma once

#include "base/Object.h"
#include "battle/Names.h"

#include <cstddef>
#include <cstdint>
#include <vector>

namespace battle {

class CreatureMap {
    struct Entry {
        int32_t id;
        Ref<BattleCreature> creature;
    };

public:
    CreatureMap();
    ~CreatureMap();

    class Walk {
    public:
        explicit Walk(const std::vector<Entry>& entries) : entries_(&entries) { Note(); }
        BattleCreature* operator*() const { return (*entries_)[at_].creature.Get(); }
        Walk& operator++() {
            at_ = !IsAtEnd() && (*entries_)[at_].id == id_ ? at_ + 1 : PlaceOf(*entries_, id_ + 1);
            Note();
            return *this;
        }
        friend bool operator==(const Walk& walk, std::nullptr_t) { return walk.IsAtEnd(); }

    private:
        bool IsAtEnd() const { return at_ >= entries_->size(); }
        void Note() {
            if (!IsAtEnd()) id_ = (*entries_)[at_].id;
        }
        const std::vector<Entry>* entries_;
        size_t at_ = 0;
        int32_t id_ = 0; // of the current creature
    };
    Walk begin() const { return Walk(entries_); }
    std::nullptr_t end() const { return nullptr; }

    bool TryAdd(BattleCreature* creature); // returns false if it is already there
    bool Remove(int32_t creatureID);
    Maybe<BattleCreature> Find(int32_t creatureID) const;
    bool Contains(int32_t creatureID) const { return Find(creatureID).Get() != nullptr; }
    int32_t Count() const { return static_cast<int32_t>(entries_.size()); }
    bool empty() const { return entries_.empty(); }
    void Clear();

private:
    // Returns the index of an id, or where it would be inserted.
    static size_t PlaceOf(const std::vector<Entry>& entries, int32_t creatureID);

    std::vector<Entry> entries_;
};

} // namespace battle
