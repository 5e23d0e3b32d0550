/*
 * Orders items for display and merges equal ones into one cell. The comparisons pack the fields
 * that matter into a tuple or pair, most important first, and turn its ordering into -1, 0 or 1,
 * where -1 puts the first argument in front. GeneralSortList sorts by ComparisonByStuff.
 * OverlayStuffDataList doesn't sort: it returns the items that never merge in their given order,
 * followed by the merged ones.
 */
#include "client/features/items/cells/GeneralStuffShow.h"

#include "base/OrderedMap.h"
#include "client/features/heroes/equipment/EquipData.h"
#include "client/features/items/cells/StuffLooks.h"
#include "client/features/items/stuff/GiftPack.h"
#include "client/features/items/stuff/ItemChange.h"
#include "client/features/items/stuff/StuffFactory.h"

#include <algorithm>
#include <compare>
#include <tuple>

namespace client {
namespace {

int32_t SignOf(std::strong_ordering order) {
    return (order > 0) - (order < 0);
}

auto EquipOrder(const EquipData& piece) {
    // Negated fields sort from high to low: StrengthenLv 5 becomes -5 and precedes 3, which
    // becomes -3. The list size must be signed here. With an unsigned size an empty list would
    // stay 0 and sort ahead of longer ones instead of behind them.
    return std::tuple(-piece.StrengthenLv, -piece.Lv, piece.SuitID, piece.PartType,
                      -std::ssize(piece.ValueAttributeList));
}

int32_t QualityOrder(const StuffData& stuff) {
    const bool counts = stuff.Type == config::GoodsType::Fodder || stuff.Type == config::GoodsType::Weapon;
    // Items without a quality order get 0, so within one sort value their ID decides.
    return counts && stuff.IsConfigured() ? -static_cast<int32_t>(stuff.Quality()) : 0;
}

bool MergesInDisplay(const StuffData& stuff) {
    using enum config::GoodsType;
    return std::ranges::count(std::array{Token, Fodder, HeroExp, Hero, GiftPack, JackpotPreviewData::PreviewGoodsType},
                              stuff.Type) > 0;
}

} // namespace

int32_t GeneralStuffShow::GetStuffSortVal(config::GoodsType type) {
    return StuffLooks::Of(type).sortValue;
}

int32_t GeneralStuffShow::GetGoodsTypeSortVal1(config::GoodsType type) {
    return StuffLooks::Of(type).sortValue1;
}

int32_t GeneralStuffShow::ComparisonByStuff(const StuffData& a, const StuffData& b) {
    const auto* pieceA = dynamic_cast<const EquipData*>(&a);
    const auto* pieceB = dynamic_cast<const EquipData*>(&b);
    // The equipment order applies only if both are equipment. A mixed pair is compared by sort
    // value, quality and ID.
    if (pieceA && pieceB) return SignOf(EquipOrder(*pieceA) <=> EquipOrder(*pieceB));
    return SignOf(std::tuple(GetStuffSortVal(a.Type), QualityOrder(a), a.ID) <=>
                  std::tuple(GetStuffSortVal(b.Type), QualityOrder(b), b.ID));
}

int32_t GeneralStuffShow::StuffComparison1(const StuffData& a, const StuffData& b) {
    return SignOf(std::pair(GetGoodsTypeSortVal1(a.Type), a.ID) <=> std::pair(GetGoodsTypeSortVal1(b.Type), b.ID));
}

StuffData::Stuffs GeneralStuffShow::GeneralSortList(Stuffs stuffs) {
    // Nulls go first, because the comparison dereferences both sides.
    std::erase_if(stuffs, [](const Ref<StuffData>& stuff) { return !stuff; });
    // Items that compare as equal keep the order they came in.
    std::ranges::stable_sort(
        stuffs, [](const Ref<StuffData>& a, const Ref<StuffData>& b) { return ComparisonByStuff(*a, *b) < 0; });
    return stuffs;
}

StuffData::Stuffs GeneralStuffShow::OverlayStuffDataList(const Stuffs& stuffs) {
    struct Sum {
        Ref<StuffData> first;
        int64_t num = 0;
    };
    Stuffs merged;
    OrderedMap<config::GoodsType, OrderedMap<int32_t, Sum>> sums;
    for (const Ref<StuffData>& stuff : stuffs) {
        if (!stuff) continue;
        if (!MergesInDisplay(*stuff)) {
            merged.push_back(stuff);
            continue;
        }
        // The first lookup creates an empty entry, which takes this item as its representative.
        // Summing in 64 bits keeps two stacks of 2,000,000,000 from overflowing before the count
        // is clamped.
        Sum& sum = sums[stuff->Type][stuff->ID];
        if (!sum.first) sum.first = stuff;
        sum.num += stuff->Num;
    }
    for (const auto& [type, ofType] : sums)
        for (const auto& [id, sum] : ofType) {
            // Counts of 3 and 4 add up to 7, which differs from the first item's 3, so a copy
            // carries the 7 and the caller's item stays at 3. An item that occurs once is returned
            // itself, not copied. If no copy can be made, the first item stands in with its own
            // count.
            const Ref<StuffData> copy = sum.num != sum.first->Num ? StuffFactory::Generate(*sum.first, true) : nullptr;
            if (copy) {
                copy->Num = ClampItemCount(sum.num);
                copy->OriginData = sum.first->OriginData;
            }
            merged.push_back(copy ? copy : sum.first);
        }
    return merged;
}

} // namespace client
