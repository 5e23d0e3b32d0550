// The goods that a run hands out: weapons with affixes, relics, and the offers of shops, altars and healers.
//
//   Ref<RelicProto> relic = ItemGenerator::GenerateRelic(relicID, level, random);
//
// All chance comes from the generator that is passed in: the same inputs give the same goods everywhere. Offers draw a
// card first, by its weight, and then one of the card's relics. Cards that a player carries can exclude, demand or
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

// A relic card that a player may be offered.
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
    int32_t VariableCardWeight; // in the next draw

    // Adds to the factor of the weight, which starts at 1 and never falls below 0.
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

    // None when there is no such record.
    static Ref<SkillProto> GenerateWeapon(int32_t skillCollectionID, Random& random);
    // Adds to the given affixes until there are so many, or none is left that goes with them.
    static Ref<SkillProto> GenerateWeapon(int32_t skillCollectionID, std::vector<int32_t> affixes,
                                          int32_t desiredAffixeCount, Random& random);
    static Ref<RelicProto> GenerateRelic(int32_t cfgID, int32_t level, Random& random);

    // The cards that a player has brought into the run.
    static Cards GetRelicDataList(const RGPlayer& player);

    // A shop's showcase, and another relic for one of its slots: none when there is no other.
    static Goods GenerateShowcaseRelicListForRelicShop(int32_t levelID, const PlayerCreature* player, Cards& cards,
                                                       int32_t roomRelicShopID, int32_t randomSeed);
    static Ref<GoodsProto> RegenerateShowcaseRelic(int32_t levelID, const PlayerCreature* player, Cards& cards,
                                                   int32_t roomRelicShopID, Random& random, const Goods& existList,
                                                   int32_t index);
    // What comes for relics that are given up: for each, in their order, one of the same quality.
    static Goods GenerateRelicChangingResult(int32_t levelID, Cards& cards,
                                             const std::vector<Ref<RelicProto>>& carryingRelics,
                                             const std::vector<Ref<RelicProto>>& forChangingRelics,
                                             int32_t relicChangeID, Random& random);
    // A single relic, or none. A fixedWeight of -1 leaves cards their own weights.
    static Goods GenerateRelic(const PlayerCreature* player, Cards& cards,
                               const config::List<int32_t>& includeRelicCard, const config::List<int32_t>& cardWeight,
                               int32_t relicLevel, Random& random, int32_t fixedWeight);
};

} // namespace battle
