// Makes item values from the three numbers that tables and messages name an item by.
//
//   const auto rewards = StuffFactory::GenerateList(quest->GetGoodsType, quest->GetGoodsID, quest->GetGoodsNum);
//   const auto price = StuffFactory::GenerateToken(config::Token::Gem, 50);
//
// For the server's item records see StuffTranslator.h.
#pragma once

#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "config/List.h"
#include "config/enums/Token.h"

#include <span>

namespace client {

class Fodder;
class TokenData;

class StuffFactory {
public:
    using Stuffs = StuffData::Stuffs;

    // Logs and returns null for a goods type without items. Money becomes the premium token.
    static Ref<StuffData> Generate(config::GoodsType type, int32_t id, int32_t num);
    // Throws InvalidCastException if the item is no TStuff.
    template <class TStuff>
    static Ref<TStuff> Generate(config::GoodsType type, int32_t id, int32_t num) {
        Ref<TStuff> stuff = Cast<TStuff>(Generate(type, id, num));
        if (!stuff) ThrowWrongClass(type);
        return stuff;
    }
    static Ref<TokenData> GenerateToken(config::Token token, int32_t num);
    static Ref<Fodder> GenerateFodder(int32_t fodderId, int32_t num);

    // An independent copy. Weapons, stones and retinues keep their state; other items are made anew from type and id,
    // with a count of 0 unless `withNum` is set.
    static Ref<StuffData> Generate(const StuffData& origin, bool withNum);

    // Items from parallel lists. Never contains null: unknown items, and entries beyond the shortest list, are logged
    // and skipped.
    static Stuffs GenerateList(std::span<const config::GoodsType> types, std::span<const int32_t> ids,
                               std::span<const int32_t> nums);

    // New items, grouped by goods type in the order of first appearance. Unique items come one for each unit.
    static Stuffs CombineNew(const Stuffs& list1, const Stuffs& list2);
    static Stuffs CombineNew(const Stuffs& list1, StuffData& stuff);
    // Merges equal amounts of both lists into `baseList`. Changes the list but none of the item objects.
    static Stuffs& CombineInPlace(Stuffs& baseList, const Stuffs& list2);

    // The most units that one entry of a list is split into.
    static constexpr int32_t MaxUnits = 10000;

private:
    [[noreturn]] static void ThrowWrongClass(config::GoodsType type);
};

} // namespace client
