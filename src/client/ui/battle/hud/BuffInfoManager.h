// Counts a creature's buffs by kind, in the order in which the kinds arrived.
#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

namespace client {

// A kind of buff as a bar sees it.
struct BuffIcon {
    int32_t TypeId = 0; // of its configuration
    std::string Icon;
};

class BuffInfoManager {
public:
    struct Entry {
        BuffIcon kind;
        int32_t count;
    };

    void AddBuff(const BuffIcon& kind, int32_t num) {
        if (Entry* entry = Find(entries_, kind.TypeId))
            entry->count += num;
        else
            entries_.push_back({kind, num});
    }
    void RemoveBuff(int32_t typeId, int32_t num) {
        if (Entry* entry = Find(entries_, typeId); entry && (entry->count -= num) < 1) RemoveType(typeId);
    }
    void RemoveType(int32_t typeId) {
        std::erase_if(entries_, [&](const Entry& entry) { return entry.kind.TypeId == typeId; });
    }
    void Clear() { entries_.clear(); }

    // 0 for a kind that isn't recorded.
    int32_t GetCount(int32_t typeId) const {
        const Entry* entry = Find(entries_, typeId);
        return entry ? entry->count : 0;
    }
    bool ContainsBuff(int32_t typeId) const { return GetCount(typeId) > 0; }
    const std::vector<Entry>& Entries() const { return entries_; }

private:
    template <class Entries>
    static auto Find(Entries& entries, int32_t typeId) -> decltype(entries.data()) {
        const auto found = std::ranges::find(entries, typeId, [](const Entry& entry) { return entry.kind.TypeId; });
        return found == entries.end() ? nullptr : &*found;
    }

    std::vector<Entry> entries_;
};

} // namespace client
