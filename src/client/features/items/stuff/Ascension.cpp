/*
 * Decides which items can be used up for an ascension step and whether the player owns enough of
 * them. AscensionNeeds judges one target and material at a time, while AscensionIndex answers for
 * the whole stock from counts and a sorted set of ranks. The index stores copies of the keys, so
 * an item whose id, group or step changes must be added again. CanAscend also lets general fodder
 * from FodderController fill the gap; CanQuickAscend doesn't.
 */
#include "client/features/items/stuff/Ascension.h"

#include "client/features/items/stuff/FodderController.h"

namespace client {

namespace {

// Doesn't compare unique ids, so a target whose own step equals needs.AscendID matches itself.
// Callers have to leave it out.
bool IsOfNeededKind(const AscensionNeeds& needs, const AscensionKey& target, const AscensionKey& material) {
    return material.Group == target.Group && material.AscendID == needs.AscendID &&
           (!needs.SameID || material.ID == target.ID);
}

} // namespace

bool AscensionNeeds::Accepts(const AscensionKey& target, const AscensionKey& material) const {
    return material.UID != target.UID && IsOfNeededKind(*this, target, material);
}

bool AscensionNeeds::AcceptsByHand(const AscensionKey& target, const AscensionKey& material) const {
    // This way in ignores SameID. With AscendID 1, an item of the group at step 2 passes and one
    // at step 0 fails.
    const bool isBetter = material.Group == target.Group && material.AscendID > AscendID;
    return Accepts(target, material) || (Num > 0 && isBetter && material.UID != target.UID);
}

// Negative when there is fodder to spare: Num 3 with 5 units held gives -2, which even a count of
// 0 meets.
int64_t AscensionNeeds::MissingAfterFodder() const {
    return int64_t{Num} - (FodderID == 0 ? 0 : FodderController::Instance().GetCount(FodderID));
}

void AscensionIndex::Add(const AscensionKey& item) {
    // Adding an owned item again replaces it. Without this, emplace would keep the old key while
    // both counts went up.
    Remove(item.UID);
    keys_.emplace(item.UID, item);
    countByID_[{item.ID, item.AscendID}]++;
    countByGroup_[{item.Group, item.AscendID}]++;
    ranks_.insert(RankOf(item));
}

void AscensionIndex::Remove(int64_t uid) {
    // The stored key is used to undo the counts and the rank, so they match what Add put in even
    // if the item has changed since. An unknown id changes nothing.
    const auto node = keys_.extract(uid);
    if (!node) return;
    const AscensionKey& item = node.mapped();
    countByID_[{item.ID, item.AscendID}]--;
    countByGroup_[{item.Group, item.AscendID}]--;
    ranks_.erase(RankOf(item));
}

void AscensionIndex::Clear() {
    *this = {};
}

bool AscensionIndex::IsOwnedMaterial(int64_t uid, AscensionKey target, const AscensionNeeds& needs) const {
    const auto item = keys_.find(uid);
    return item != keys_.end() && IsOfNeededKind(needs, target, item->second);
}

// Looks up one count instead of walking the items. The count by id doesn't check the group, so
// items of one id must share a group.
int32_t AscensionIndex::CountMaterials(const AscensionKey& target, const AscensionNeeds& needs) const {
    const auto& counts = needs.SameID ? countByID_ : countByGroup_;
    const auto count = counts.find({needs.SameID ? target.ID : target.Group, needs.AscendID});
    if (count == counts.end()) return 0;
    // The target can't feed itself. With three matching items owned, the target among them, the
    // answer is 2; a target that isn't owned takes nothing off.
    return count->second - (IsOwnedMaterial(target.UID, target, needs) ? 1 : 0);
}

bool AscensionIndex::CanAscend(const AscensionKey& target, const AscensionNeeds& needs) const {
    return CountMaterials(target, needs) >= needs.MissingAfterFodder();
}

bool AscensionIndex::CanQuickAscend(const AscensionKey& target, AscensionNeeds needs,
                                    std::span<const int64_t> wornUIDs) const {
    needs.SameID = true;
    int32_t count = CountMaterials(target, needs);
    // Takes off worn materials until too few remain: a count of 3 with Num 2 and two worn matches
    // falls to 1, so the answer is false. The target is skipped because CountMaterials already
    // left it out. A worn id must not be listed twice, or it would be taken off twice.
    for (size_t i = 0; i < wornUIDs.size() && count >= needs.Num; i++)
        if (wornUIDs[i] != target.UID && IsOwnedMaterial(wornUIDs[i], target, needs)) count--;
    return count >= needs.Num;
}

bool AscensionIndex::IsFirstHighest(const AscensionKey& item) const {
    // Steps are negated in a rank, so step 3 sorts before step 1 and the group's first entry is
    // its highest step with the smallest unique id. If the group has no entry, this finds a later
    // group or the end, and the answer is true.
    const auto best = ranks_.lower_bound({item.Group, INT64_MIN, INT64_MIN});
    return best == ranks_.end() || *best >= RankOf(item);
}

} // namespace client
