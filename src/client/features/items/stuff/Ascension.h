// The rule by which weapons, skill stones and retinues ascend: by using up others of their kind, or a general fodder.
#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <span>
#include <tuple>

namespace client {

// An owned item, as far as ascension cares.
struct AscensionKey {
    int64_t UID = 0;
    int32_t ID = 0;
    int32_t Group = 0; // only items of one group serve each other, such as stones of one type
    int32_t AscendID = 0;
};

// The price of one step.
struct AscensionNeeds {
    int32_t AscendID = 0; // of the materials
    int32_t Num = 0;
    bool SameID = false;
    int32_t FodderID = 0; // one unit replaces one material; 0: none does

    // Worn and locked items qualify.
    bool Accepts(const AscensionKey& target, const AscensionKey& material) const;
    // What the player may use up by hand: also any item of the group at a higher step. Otherwise nothing could use up
    // those at the top, which would fill the bag.
    bool AcceptsByHand(const AscensionKey& target, const AscensionKey& material) const;
    // Num, less the general fodder that the player holds.
    int64_t MissingAfterFodder() const;
};

// Counts the owned items by id, group and step, so that no question has to walk them.
class AscensionIndex {
public:
    void Add(const AscensionKey& item);
    void Remove(int64_t uid);
    void Clear();

    // The owned items that `needs` accepts. The target need not be owned.
    int32_t CountMaterials(const AscensionKey& target, const AscensionNeeds& needs) const;
    bool CanAscend(const AscensionKey& target, const AscensionNeeds& needs) const;
    // Quick ascension takes no fodder, and only items of the same id that nobody wears.
    bool CanQuickAscend(const AscensionKey& target, AscensionNeeds needs, std::span<const int64_t> wornUIDs) const;
    // True unless an item of its group is at a higher step, or at the same step with a smaller unique id.
    bool IsFirstHighest(const AscensionKey& item) const;

private:
    using Rank = std::tuple<int32_t, int64_t, int64_t>; // group, negated step, unique id
    static Rank RankOf(const AscensionKey& item) { return {item.Group, -int64_t{item.AscendID}, item.UID}; }
    bool IsOwnedMaterial(int64_t uid, AscensionKey target, const AscensionNeeds& needs) const;

    std::map<int64_t, AscensionKey> keys_;
    std::map<std::pair<int32_t, int32_t>, int32_t> countByID_;    // (id, step)
    std::map<std::pair<int32_t, int32_t>, int32_t> countByGroup_; // (group, step)
    std::set<Rank> ranks_;
};

} // namespace client
