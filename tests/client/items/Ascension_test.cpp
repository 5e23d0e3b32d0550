/*
 * Compares AscensionIndex with a plain count over a map after each of 3000 random additions and
 * removals. The map is the reference: both get the same change, then answer the same three
 * questions about a random target, which need not be owned.
 */
#include "client/features/items/stuff/Ascension.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

namespace client {
namespace {

TEST(AscensionIndex, AgreesWithAWalkOverAllItemsThroughAnyChanges) {
    // A fixed seed, and a modulo in place of a library distribution, repeat the same run on any
    // platform.
    std::mt19937 random(1);
    const auto draw = [&](int32_t count) { return static_cast<int32_t>(random() % static_cast<uint32_t>(count)) + 1; };
    const auto drawItem = [&] {
        const int32_t id = draw(4);
        return AscensionKey{draw(30), id, id % 2, draw(3)};
    };
    AscensionIndex index;
    std::map<int64_t, AscensionKey> owned;
    const std::vector<int64_t> worn{1, 2, 3, 4, 5, 6};
    for (int round = 0; round < 3000; round++) {
        const AscensionKey changed = drawItem();
        if (draw(3) == 1) {
            index.Remove(changed.UID);
            owned.erase(changed.UID);
        } else {
            // With 30 UIDs, additions often meet one already owned, perhaps under another ID or
            // Group, and must replace it.
            index.Add(changed);
            owned[changed.UID] = changed;
        }

        const AscensionKey target = drawItem();
        const AscensionNeeds needs{draw(3), draw(3), draw(2) == 1};
        int32_t materials = 0;
        int32_t spares = 0;
        bool isBest = true;
        for (const auto& [uid, item] : owned) {
            materials += needs.Accepts(target, item);
            spares += needs.Accepts(target, item) && item.ID == target.ID && uid > worn.back();
            // At equal AscendID the lowest UID wins.
            if (item.Group == target.Group)
                isBest &= item.AscendID < target.AscendID || (item.AscendID == target.AscendID && uid >= target.UID);
        }
        ASSERT_EQ(index.CountMaterials(target, needs), materials) << round;
        ASSERT_EQ(index.CanQuickAscend(target, needs, worn), spares >= needs.Num) << round;
        ASSERT_EQ(index.IsFirstHighest(target), isBest) << round;
    }
}

} // namespace
} // namespace client
