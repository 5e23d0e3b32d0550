/*
 * Builds items from type, id and count by looking up the Make and Copy hooks of the goods type.
 * The list functions rest on the single-item ones, so a type that can't be made yields null there
 * and is left out of their results. Both ways of combining add counts in 64 bits and clamp the sum
 * before it is stored in an item. CombineNew builds new objects throughout, while CombineInPlace
 * passes unique items on as they are.
 */
#include "client/features/items/stuff/StuffFactory.h"

#include "base/OrderedMap.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/GiftPack.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/features/items/tokens/TokenData.h"

#include <map>

namespace client {

using config::GoodsType;

Ref<StuffData> StuffFactory::Generate(GoodsType type, int32_t id, int32_t num) {
    // The id is ignored for money: `num` units become that many VorlaCoin tokens.
    if (type == GoodsType::Money) return GenerateToken(config::Token::VorlaCoin, num);
    if (type == GoodsType::GiftPack) return Make<GiftPack>(id, num); // its jackpot preview takes the count
    if (type == JackpotPreviewData::PreviewGoodsType) {
        GAME_ERROR("type为-1的物品为奖池预览物品，依赖原始物品，请使用Generate(StuffData origin)方法");
        return nullptr;
    }
    // An unregistered type gets an entry with no hooks, so this one null test covers it as well as
    // a type without a Make hook.
    const auto make = StuffKinds::Of(type).Make;
    if (!make) {
        GAME_ERROR("{0}未实现", type);
        return nullptr;
    }
    // The hook is given the id alone, so the count is set afterwards. A Make hook has to return an
    // item, as the result is used at once.
    Ref<StuffData> stuff = make(id);
    stuff->Num = num;
    return stuff;
}

// The typed Generate throws rather than return null, so callers may dereference the result.
Ref<TokenData> StuffFactory::GenerateToken(config::Token token, int32_t num) {
    return Generate<TokenData>(GoodsType::Token, static_cast<int32_t>(token), num);
}

Ref<Fodder> StuffFactory::GenerateFodder(int32_t fodderId, int32_t num) {
    return Generate<Fodder>(GoodsType::Fodder, fodderId, num);
}

void StuffFactory::ThrowWrongClass(GoodsType type) {
    throw InvalidCastException(Format("GoodsType:{0}无法转换成类型{1}", type, "TStuff"));
}

Ref<StuffData> StuffFactory::Generate(const StuffData& origin, bool withNum) {
    const int32_t num = withNum ? origin.Num : 0;
    // Previews must be caught before the lookup by type, because Generate refuses their goods
    // type.
    if (const auto* preview = dynamic_cast<const JackpotPreviewData*>(&origin)) return preview->Copy(num);
    // The result of a Copy hook is returned as it is, so `withNum` has no influence on it. If the
    // hook returns null, the item is made anew below.
    if (const auto copy = StuffKinds::Of(origin.Type).Copy)
        if (Ref<StuffData> copied = copy(origin)) return copied;
    return Generate(origin.Type, origin.ID, num);
}

StuffData::Stuffs StuffFactory::GenerateList(std::span<const GoodsType> types, std::span<const int32_t> ids,
                                             std::span<const int32_t> nums) {
    // With 3 types, 3 ids and 2 counts, the mismatch is logged and the first two entries are used.
    const size_t count = std::min({types.size(), ids.size(), nums.size()});
    if (count != std::max({types.size(), ids.size(), nums.size()}))
        GAME_ERROR("Item lists differ in length: {0} types, {1} ids, {2} counts", types.size(), ids.size(),
                   nums.size());
    Stuffs stuffs;
    stuffs.reserve(count);
    for (size_t i = 0; i < count; i++)
        if (Ref<StuffData> stuff = Generate(types[i], ids[i], nums[i]); stuff && stuff->IsConfigured())
            stuffs.push_back(std::move(stuff));
    return stuffs;
}

StuffData::Stuffs StuffFactory::CombineNew(const Stuffs& list1, const Stuffs& list2) {
    // Tokens, fodder, then tokens again give one group of tokens followed by the fodder. The sums
    // are 64-bit, so large stacks can't wrap before they are clamped.
    OrderedMap<GoodsType, OrderedMap<int32_t, int64_t>> counts;
    for (const Stuffs* list : {&list1, &list2})
        for (const Ref<StuffData>& stuff : *list)
            if (stuff) counts[stuff->Type][StuffDataUtility::GetFactoryID(*stuff)] += stuff->Num;

    Stuffs combined;
    for (const auto& [type, countByID] : counts) {
        for (const auto& [id, count] : countByID) {
            Ref<StuffData> stuff = Generate(type, id, ClampItemCount(count));
            if (!stuff) continue;
            // The item made above joins the result if the type merges. For a unique type it just
            // proves that the type can be made: a count of 3 gives three new items of one unit
            // each, a count of 0 gives none, and a count above MaxUnits is logged and gives none.
            if (StuffKinds::IsMergeable(type))
                combined.push_back(std::move(stuff));
            else if (count > MaxUnits)
                GAME_ERROR("Too many unique items: {0} {1} x{2}", type, id, count);
            else
                for (int64_t i = 0; i < count; i++) combined.push_back(Generate(type, id, 1));
        }
    }
    return combined;
}

StuffData::Stuffs StuffFactory::CombineNew(const Stuffs& list1, StuffData& stuff) {
    return CombineNew(list1, Stuffs{&stuff});
}

// The result is built aside and assigned at the end, so `list2` may even be the same list as
// `baseList`.
StuffData::Stuffs& StuffFactory::CombineInPlace(Stuffs& baseList, const Stuffs& list2) {
    Stuffs combined;
    // Points at the copies that `combined` owns, so an entry stays valid while that list holds its
    // Ref.
    std::map<std::pair<GoodsType, int32_t>, StuffData*> sums;
    const auto add = [&](const Ref<StuffData>& stuff) {
        if (!stuff) return;
        // Unique items are shared with the input, not copied. Jackpot previews are merged although
        // IsMergeable doesn't list their type.
        if (!StuffKinds::IsMergeable(stuff->Type) && stuff->Type != JackpotPreviewData::PreviewGoodsType)
            return combined.push_back(stuff);
        if (const auto sum = sums.find({stuff->Type, stuff->ID}); sum != sums.end()) {
            sum->second->Num = ClampItemCount(int64_t{sum->second->Num} + stuff->Num);
            return;
        }
        // The given items may be cached or owned, so the sum goes into a copy.
        const Ref<StuffData> copy = Generate(*stuff, true);
        if (!copy) return;
        // Making an item from type, id and count would lose these two fields. Later items with the
        // same key add just their count, so the values of the first one stay.
        copy->JackpotID = stuff->JackpotID;
        copy->OriginData = stuff->OriginData;
        sums.emplace(std::pair(stuff->Type, stuff->ID), copy.Get());
        combined.push_back(copy);
    };
    for (const Ref<StuffData>& stuff : baseList) add(stuff);
    for (const Ref<StuffData>& stuff : list2) add(stuff);
    return baseList = std::move(combined);
}

} // namespace client
