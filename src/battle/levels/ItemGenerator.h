// Generates the goods of a run: weapons with affixes, relics, and the offers of shops, altars and healers.
//
//   Ref<RelicProto> relic = ItemGenerator::GenerateRelic(relicID, level, random);
//
// All randomness comes from the generator that is passed in, so equal inputs give equal goods on every machine. Offers
// first draw a weighted card, then one of its relics. The cards that a player already has can exclude, require or
// favour others.
#pragma once

#include "base/Object.h"
#include "base/math/FP.h"
#include "battle/Names.h"
#include "config/List.h"
#include "config/enums/GoodsType.h"

#include <string>
#include <vector>

namespace battle {

class Random;
struct GoodsProto;

// A relic card that can be offered to a player.
class CardDataRaw {
public:
    CardDataRaw(config::GoodsType type, int32_t cardID, int32_t cardLevel, int32_t cardWeight)
        : CardID(cardID),
          CardLevel(cardLevel),
          GoodsType(type),
          VariableCardWeight(cardWeight),
          cardRawWeight_(cardWeight) {}

    int32_t CardID;
    int32_t CardLevel;
    config::GoodsType GoodsType;
    int32_t VariableCardWeight; // weight for the next draw

    // Adds to the weight's factor, which starts at 1 and is never negative.
    void Weight(FP weighing);
    void ResetWeight();

private:
    int32_t cardRawWeight_;
    FP cardWeightProp_ = 1;
};
std::string ToText(const CardDataRaw& card);

class ItemGenerator {
public:
    using Cards = std::vector<CardDataRaw>;
    using Goods = std::vector<Ref<GoodsProto>>;
    static constexpr int32_t ShowcaseSize = 3;

    // Returns null if there is no such record.
    static Ref<SkillProto> GenerateWeapon(int32_t skillCollectionID, Random& random);
    // Adds affixes until there are `desiredAffixeCount`, or no compatible ones are left.
    static Ref<SkillProto> GenerateWeapon(int32_t skillCollectionID, std::vector<int32_t> affixes,
                                          int32_t desiredAffixeCount, Random& random);
    static Ref<RelicProto> GenerateRelic(int32_t cfgID, int32_t level, Random& random);

    // Returns the cards that the player has in this run.
    static Cards GetRelicDataList(const RGPlayer& player);

    // Generate a shop's showcase, or a new relic for one of its slots. Returns null if there is no other relic.
    static Goods GenerateShowcaseRelicListForRelicShop(int32_t levelID, const PlayerCreature* player, Cards& cards,
                                                       int32_t roomRelicShopID, int32_t randomSeed);
    static Ref<GoodsProto> RegenerateShowcaseRelic(int32_t levelID, const PlayerCreature* player, Cards& cards,
                                                   int32_t roomRelicShopID, Random& random, const Goods& existList,
                                                   int32_t index);
    // Returns the relics received in exchange: for each relic given, in order, one of the same quality.
    static Goods GenerateRelicChangingResult(int32_t levelID, Cards& cards,
                                             const std::vector<Ref<RelicProto>>& carryingRelics,
                                             const std::vector<Ref<RelicProto>>& forChangingRelics,
                                             int32_t relicChangeID, Random& random);
    // Returns a single relic or nothing. A fixedWeight of -1 uses the cards' own weights.
    static Goods GenerateRelic(const PlayerCreature* player, Cards& cards,
                               const config::List<int32_t>& includeRelicCard, const config::List<int32_t>& cardWeight,
                               int32_t relicLevel, Random& random, int32_t fixedWeight);
};

} // namespace battle
