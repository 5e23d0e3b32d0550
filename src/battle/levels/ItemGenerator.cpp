/*
 * Generates weapons with random affixes and relics with a random attribute, and draws weighted
 * offers of relics from a player's cards. For an offer, the cards are narrowed to a map by id,
 * adjusted to the relics that the player carries, and put into a weight pool; a drawn card then
 * becomes one of its relics. The maps point into the caller's card list, which must not be
 * reallocated meanwhile. Weights raised for an offer remain in that list until ResetWeight is
 * called. Draws share one generator, so their order affects the result.
 */
#include "battle/levels/ItemGenerator.h"

#include "base/Context.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/EquipmentBar.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/Relic.h"
#include "battle/levels/TableLimit.h"
#include "battle/rundata/GoodsProto.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/RandomWeightPool.h"
#include "config/records/AffixesConflictDefine.h"
#include "config/records/CardRelicDefine.h"
#include "config/records/CardRelicLimitDefine.h"
#include "config/records/CardRelicsConflictDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RelicDefine.h"
#include "config/records/RoomRelicChangeDefine.h"
#include "config/records/RoomRelicShopDefine.h"
#include "config/records/SkillCollectionDefine.h"

#include <map>

namespace battle {

namespace {

using config::List;
using Pool = RandomWeightPool<int32_t>;
using Cards = ItemGenerator::Cards;
using Goods = ItemGenerator::Goods;
using CardMap = std::map<int32_t, CardDataRaw*>; // by id
using Relics = std::vector<const RelicDefine*>;

template <class... Args>
void Log(std::string_view text, const Args&... args) {
    GAME_LOG(text, args...);
}
template <class... Args>
void Warn(std::string_view text, const Args&... args) {
    GAME_WARNING(text, args...);
}

// Cache of the relics of each card, for one configuration.
struct RelicsByCard {
    const config::Config* of = nullptr;
    std::map<int32_t, Relics> relics;
};

// Relics keep the order of the configuration, on which the weights by position in DrawShopRelic
// depend. A card without relics logs an error and gives a shared empty list, so callers can
// iterate over the result without a check.
const Relics& GetRelicListByCardID(int32_t cardID) {
    RelicsByCard& cache = Context::Local<RelicsByCard>();
    // The index is tied to the configuration's address and is rebuilt when another configuration
    // is in use. References returned earlier are invalid after that.
    if (cache.of != &ConfigData()) {
        cache = {&ConfigData(), {}};
        for (const RelicDefine& relic : ConfigData().Relic) cache.relics[relic.CardID].push_back(&relic);
    }
    const auto found = cache.relics.find(cardID);
    if (found != cache.relics.end()) return found->second;
    GAME_ERROR("Cannot find cardID!!! {0}", cardID);
    static const Relics none;
    return none;
}

// Restricts the cards that a level may offer.
class LimitCards {
public:
    explicit LimitCards(int32_t levelID) {
        const auto level = ConfigData().GetLevelByID(levelID);
        if (!level || level->CardRelicLimitID == 0) return;
        // Set before the lookup: a level without a limit id allows every card, but one whose limit
        // has no record allows none.
        isLimited_ = true;
        if (const auto limit = ConfigData().GetCardRelicLimitByID(level->CardRelicLimitID)) cards_ = limit->CardRelicID;
    }
    bool Allows(int32_t cardID) const { return !isLimited_ || cards_.Contains(cardID); }

private:
    bool isLimited_ = false;
    List<int32_t> cards_;
};

// Returns the player's cards that are in the list, each as often as it is listed.
template <class Accept>
CardMap IncludedCards(Cards& cards, const List<int32_t>& include, Accept accept) {
    CardMap map;
    // Each match uses up one entry. With {5, 5} listed and three cards of id 5, the first two
    // match, and the map keeps the second because it has one entry per id.
    std::vector<int32_t> open(include.begin(), include.end());
    for (CardDataRaw& card : cards) {
        if (!accept(card.CardID)) continue;
        const auto found = std::ranges::find(open, card.CardID);
        if (found == open.end()) continue;
        open.erase(found);
        map[card.CardID] = &card;
    }
    return map;
}

// Only the carried card's own record counts; an exclusion that is noted just at the other card has
// no effect here.
void RemoveExcluded(CardMap& map, int32_t carried) {
    const auto conflict = ConfigData().GetCardRelicsConflictByID(carried);
    if (!conflict) return;
    for (const int32_t excluded : conflict->Exclude)
        if (map.erase(excluded)) Log("移除掉 {0} 所排斥的圣物 {1}", carried, excluded);
}

// Bonuses from several carried cards add up. A card with raw weight 100 and factor 1 that two of
// them favour by 0.5 each reaches factor 2 and weight 200.
void Favour(CardMap& map, int32_t carried) {
    const auto conflict = ConfigData().GetCardRelicsConflictByID(carried);
    if (!conflict) return;
    // Avail and Weighting belong together by index.
    for (int32_t i = 0; i < conflict->Avail.Count(); i++) {
        const auto found = map.find(conflict->Avail[i]);
        if (found == map.end()) continue;
        found->second->Weight(conflict->Weighting.Get(i));
        Log("因为{0}增加{1}的权重, weight: {2}", carried, found->first, found->second->VariableCardWeight);
    }
}

// Removes cards that require another card which the player doesn't have.
void RemoveWithoutPrecondition(CardMap& map, const std::vector<int32_t>& carried, bool logs = true) {
    std::erase_if(map, [&](const auto& entry) {
        const auto conflict = ConfigData().GetCardRelicsConflictByID(entry.first);
        if (!conflict || conflict->Precondition.empty()) return false;
        // One carried card from the list is enough, and zeros are ignored: {0, 12} requires card
        // 12. A list of nothing but zeros can't be met, so its card is removed.
        const bool isMet = std::ranges::any_of(conflict->Precondition, [&](int32_t card) {
            return card != 0 && std::ranges::find(carried, card) != carried.end();
        });
        if (!isMet && logs) Log("因为前置而被移除, id: {0}", entry.first);
        return !isMet;
    });
}

// Takes the weights as they are now, so Favour has to run first. The map is sorted by id, which
// makes the pool's order independent of the order of the player's cards.
Pool MakePool(const CardMap& map, Random& random) {
    Pool pool(random);
    for (const auto& [id, card] : map) pool.Add(card->VariableCardWeight, id);
    return pool;
}

// Called after a card is drawn, so that cards which rule each other out don't appear in the same
// offer.
void RemoveMutex(Pool& pool, int32_t drawnCard) {
    const auto conflict = ConfigData().GetCardRelicsConflictByID(drawnCard);
    if (!conflict) return;
    for (const int32_t other : conflict->Mutex)
        if (pool.DeleteOne(other)) Log("remove card relic id: {0} due to mutex id: {1}", other, drawnCard);
}

std::vector<int32_t> CardsOf(const std::vector<Ref<RelicProto>>& relics) {
    std::vector<int32_t> cards;
    for (const Ref<RelicProto>& relic : relics)
        if (relic->Cfg()) cards.push_back(relic->Cfg()->CardID);
    return cards;
}

// Returns false if the player has no equipment.
bool GetCarriedCards(const PlayerCreature* player, std::vector<int32_t>& cards) {
    if (!player || !player->equipmentBar) {
        GAME_ERROR("equipRelicList为空, CreatureSubSystem is NULL? {0}", !GameSystemManager::Get<CreatureSubSystem>());
        return false;
    }
    for (const Ref<Relic>& relic : player->equipmentBar->relics)
        if (relic->proto->Cfg()) cards.push_back(relic->proto->Cfg()->CardID);
    // An equipment bar without relics is no failure: the list just stays empty.
    return true;
}

// Returns the cards that shops and altars can draw, depending on the cards that the player has and gives up.
CardMap GenerateShowcaseRelicList(int32_t levelID, Cards& cards, const std::vector<int32_t>& carried,
                                  const std::vector<int32_t>& forChanging, const List<int32_t>& include) {
    const LimitCards limit(levelID);
    const auto allows = [&](int32_t card) { return limit.Allows(card); };
    CardMap map;
    // A null list means no restriction, whereas an empty one admits no card.
    if (include.IsNull()) {
        for (CardDataRaw& card : cards)
            if (allows(card.CardID)) map[card.CardID] = &card;
    } else {
        map = IncludedCards(cards, include, allows);
    }
    // Cards that are given up can't come back as their own replacement.
    for (const int32_t card : forChanging) map.erase(card);
    for (const int32_t card : carried) {
        RemoveExcluded(map, card);
        Favour(map, card);
    }
    RemoveWithoutPrecondition(map, carried);
    return map;
}

void LogPool(const Pool& pool) {
    // Skips building the text when there is no logger to take it.
    if (!Logger::Inst) return;
    std::string text = "--------Relic Weight--------\nRelicCardID\tWeight\n";
    pool.WriteLogDesc(text);
    GAME_LOG("{0}", text);
}

// Draws a relic of the card, with the shop's price.
Ref<GoodsProto> DrawShopRelic(const RoomRelicShopDefine& shop, int32_t card, Random& random) {
    const Relics& relics = GetRelicListByCardID(card);
    GAME_ASSERT(
        relics.size() == shop.CardWeight.size(),
        Format("RoomRelicShop表中的卡牌权重个数和实际圣物数量不匹配. {0}/{1}", shop.CardWeight.size(), relics.size()));
    // Weights and relics are matched by position. If their numbers differ and the assertion lets
    // the program go on, only the common part is used: with weights {70, 30} and three relics, the
    // third can't be drawn.
    RandomWeightPool<const RelicDefine*> pool(random);
    for (size_t i = 0; i < std::min(relics.size(), shop.CardWeight.size()); i++)
        pool.Add(shop.CardWeight[static_cast<int64_t>(i)], relics[i]);
    const RelicDefine* relic = nullptr;
    if (!pool.SelectOne(relic)) return nullptr;
    const Ref<GoodsProto> goods = Make<GoodsProto>();
    goods->RelicProto = ItemGenerator::GenerateRelic(relic->ID, shop.RelicLevel, random);
    // The rate is a plain factor: 200 gold at a rate of 2 gives 400.
    goods->OriginPrice = FP(relic->GoldPrice) * FP(shop.PriceRate);
    return goods;
}

// Leaves the removal to the caller, because the candidates are first in a vector and later in a
// pool.
void RemoveAffixConflicts(int32_t affix, auto&& remove) {
    const auto conflict = ConfigData().GetAffixesConflictByID(affix);
    if (!conflict) return;
    for (const int32_t other : conflict->Mutex) remove(other);
}

} // namespace

// Changes the factor by the given amount and derives the weight from the raw weight again, so
// rounding doesn't build up. With raw weight 40 and factor 1, adding 0.5 gives 60. Adding -2 then
// stops at factor 0 and weight 0, and a further 0.5 gives 20, since the part below zero is
// forgotten.
void CardDataRaw::Weight(FP weighing) {
    cardWeightProp_ = std::max(FP(0), cardWeightProp_ + weighing);
    VariableCardWeight = (FP(cardRawWeight_) * cardWeightProp_).ToInt();
}

// Takes back all bonuses at once, which is needed before the same list serves an offer for other
// carried relics.
void CardDataRaw::ResetWeight() {
    cardWeightProp_ = 1;
    VariableCardWeight = cardRawWeight_;
}

std::string ToText(const CardDataRaw& card) {
    return Format("CardID:{0} CardLevel:{1} Weight:{2} GoodsType:{3}", card.CardID, card.CardLevel,
                  card.VariableCardWeight, card.GoodsType);
}

// Single items.

Ref<SkillProto> ItemGenerator::GenerateWeapon(int32_t skillCollectionID, Random& random) {
    const auto cfg = ConfigData().GetSkillCollectionByID(skillCollectionID);
    // The count of 0 for an unknown id is never used, because the other overload reports the error
    // and returns null.
    return GenerateWeapon(skillCollectionID, {}, cfg ? cfg->AffixNum : 0, random);
}

Ref<SkillProto> ItemGenerator::GenerateWeapon(int32_t skillCollectionID, std::vector<int32_t> affixes,
                                              int32_t desiredAffixeCount, Random& random) {
    const auto cfg = ConfigData().GetSkillCollectionByID(skillCollectionID);
    if (!cfg) {
        GAME_ERROR("skillCollectionID null with {0}", skillCollectionID);
        return nullptr;
    }
    // Starts with the record's affixes, without those already given and those that conflict with
    // them. The given ones themselves are kept unchecked.
    std::vector<int32_t> open(cfg->Affix.begin(), cfg->Affix.end());
    for (const int32_t affix : affixes) {
        std::erase(open, affix);
        RemoveAffixConflicts(affix, [&](int32_t other) { std::erase(open, other); });
    }
    Pool pool(random);
    // Looks the weight up through the affix's position in the record, because the erasures have
    // shifted the positions in the open list.
    for (const int32_t affix : open) pool.Add(cfg->Weight.Get(cfg->Affix.IndexOf(affix)), affix);
    // The given affixes count too: with two given and three desired, one is drawn. If conflicts
    // empty the pool first, the weapon has fewer affixes than desired.
    while (static_cast<int32_t>(affixes.size()) < desiredAffixeCount && !pool.Empty()) {
        int32_t affix = 0;
        if (!pool.SelectOne(affix)) {
            GAME_ERROR("skillCollectionID random null with {0}", skillCollectionID);
            break;
        }
        // Drawn affixes leave the pool at once, so the weapon can't get the same one twice.
        pool.DeleteOne(affix);
        affixes.push_back(affix);
        RemoveAffixConflicts(affix, [&](int32_t other) {
            if (pool.DeleteOne(other)) Log("remove affix id:{0} due to mutex id:{1}", other, affix);
        });
    }
    const Ref<SkillProto> weapon = Make<SkillProto>();
    weapon->Cfg = cfg.Get();
    weapon->Affixs = std::move(affixes);
    // The first match decides, so a record with both Smash and Special values goes into the Smash
    // slot.
    weapon->Slot = !cfg->Attack.IsNull() ? SkillSlot::Attack
                   : cfg->Smash > 0      ? SkillSlot::Smash
                   : cfg->Special > 0    ? SkillSlot::Special
                                         : SkillSlot::None;
    return weapon;
}

Ref<RelicProto> ItemGenerator::GenerateRelic(int32_t cfgID, int32_t level, Random& random) {
    const auto cfg = ConfigData().GetRelicByID(cfgID);
    if (!cfg) {
        Log("relicCfgID null with {0}", cfgID);
        return nullptr;
    }
    const Ref<RelicProto> relic = Make<RelicProto>();
    relic->SetCfg(cfg.Get());
    relic->Level = level;
    // A relic without random attributes takes nothing from the generator, so the draws after it
    // aren't shifted.
    if (!cfg->RandomAttribute.empty()) {
        const int32_t index = random.Next(0, cfg->RandomAttribute.Count());
        const int32_t min = cfg->LevelAttributeMinValue.Get(index);
        // Keeps the range valid if the record's maximum is below its minimum.
        const int32_t max = std::max(min, cfg->LevelAttributeMaxValue.Get(index));
        relic->Attribute = cfg->RandomAttribute[index];
        int32_t sum = 0;
        // The upper bound of Next is exclusive, hence the + 1, and the cap keeps that addition
        // from overflowing. Each round adds one roll: three rounds between 2 and 4 give a sum from
        // 6 to 12.
        for (int32_t i = 0; i < Limited(level); i++) sum += random.Next(min, std::min(max, INT32_MAX - 1) + 1);
        relic->AttributeParam = sum;
    }
    GameCoreProcessRecorder::RecordAction(LogRecordType::GenRelicProto, -1, {relic->UniqueID(), cfgID, level});
    return relic;
}

ItemGenerator::Cards ItemGenerator::GetRelicDataList(const RGPlayer& player) {
    Cards cards;
    // Owned cards without a record are left out. The others start at level 1 with their shop
    // weight.
    for (const int32_t id : player.OwnCards)
        if (const auto card = ConfigData().GetCardRelicByID(id))
            cards.emplace_back(GoodsType::CardRelic, id, 1, card->AdventureShopWeight);
    if (Logger::Inst) {
        std::string text = "玩家携带的卡牌";
        for (const CardDataRaw& card : cards)
            text += Format("\nCardID:{0} Level:{1} Weight:{2}", card.CardID, card.CardLevel, card.VariableCardWeight);
        GAME_LOG("{0}", text);
    }
    return cards;
}

// Offers.

ItemGenerator::Goods ItemGenerator::GenerateShowcaseRelicListForRelicShop(int32_t levelID, const PlayerCreature* player,
                                                                          Cards& cards, int32_t roomRelicShopID,
                                                                          int32_t randomSeed) {
    Goods list;
    const auto shop = ConfigData().GetRoomRelicShopByID(roomRelicShopID);
    std::vector<int32_t> carried;
    if (!shop || !GetCarriedCards(player, carried)) return list;
    // The generator belongs to this call, so the same seed with the same cards, weights and
    // carried relics gives the same offer.
    Random random(randomSeed);
    const CardMap map = GenerateShowcaseRelicList(levelID, cards, carried, {}, shop->IncludeRelicCard);
    Pool pool = MakePool(map, random);
    LogPool(pool);
    while (static_cast<int32_t>(list.size()) < ShowcaseSize && !pool.Empty()) {
        int32_t card = 0;
        if (!pool.SelectOne(card)) break;
        // Removed before the relic is drawn, so a card that yields no relic isn't tried again and
        // the loop comes to an end.
        pool.DeleteOne(card);
        if (Ref<GoodsProto> goods = DrawShopRelic(*shop, card, random)) list.push_back(std::move(goods));
        RemoveMutex(pool, card);
    }
    return list;
}

Ref<GoodsProto> ItemGenerator::RegenerateShowcaseRelic(int32_t levelID, const PlayerCreature* player, Cards& cards,
                                                       int32_t roomRelicShopID, Random& random, const Goods& existList,
                                                       int32_t index) {
    const auto shop = ConfigData().GetRoomRelicShopByID(roomRelicShopID);
    if (!shop || index < 0 || index >= static_cast<int32_t>(existList.size())) return nullptr;
    const LimitCards limit(levelID);
    const int32_t current = existList[static_cast<size_t>(index)]->RelicProto->Cfg()->CardID;
    CardMap map = IncludedCards(cards, shop->IncludeRelicCard, [&](int32_t card) { return limit.Allows(card); });
    // The cards in the other places are blocked, so the new relic can't repeat one of them. The
    // current card stays for now and is sorted out after the draw.
    for (int32_t i = 0; i < static_cast<int32_t>(existList.size()); i++)
        if (i != index) map.erase(existList[static_cast<size_t>(i)]->RelicProto->Cfg()->CardID);

    std::vector<int32_t> carried;
    if (!GetCarriedCards(player, carried)) return nullptr;
    for (const int32_t card : carried) {
        // Unlike GenerateShowcaseRelicList, this drops the carried cards themselves as well.
        if (map.erase(card)) Log("移除玩家身上已有的圣物ID: {0}", card);
        Favour(map, card);
    }
    RemoveWithoutPrecondition(map, carried);

    Pool pool = MakePool(map, random);
    while (!pool.Empty()) {
        int32_t card = 0;
        if (!pool.SelectOne(card)) {
            Warn("重新生成圣物卡牌失败, cardID: {0}, pool.Count: {1}", card, pool.Count());
            return nullptr;
        }
        // With the current card A and the candidates B and C, drawing A deletes it and the loop
        // draws again from B and C. The first other card decides the result, even if no relic
        // comes of it.
        if (card != current) {
            const Ref<GoodsProto> goods = DrawShopRelic(*shop, card, random);
            if (!goods) Warn("重新生成圣物失败, relicPool.Count: {0}", 0); // only fails if the pool is empty
            return goods;
        }
        Warn("因为和当前圣物一样被移除, cardID: {0}, pool.Count: {1}", card, pool.Count());
        pool.DeleteOne(card);
    }
    Warn("重新生成圣物卡牌失败");
    return nullptr;
}

ItemGenerator::Goods ItemGenerator::GenerateRelicChangingResult(int32_t levelID, Cards& cards,
                                                                const std::vector<Ref<RelicProto>>& carryingRelics,
                                                                const std::vector<Ref<RelicProto>>& forChangingRelics,
                                                                int32_t relicChangeID, Random& random) {
    Goods list;
    const auto change = ConfigData().GetRoomRelicChangeByID(relicChangeID);
    if (!change) return list;
    if (Logger::Inst) {
        std::string text;
        for (const Ref<RelicProto>& relic : forChangingRelics)
            text += Format("待交换的圣物 id:{0} cardID:{1} quality:{2}\n", relic->Cfg()->ID, relic->Cfg()->CardID,
                           relic->Quality());
        GAME_LOG("{0}", std::exchange(text, {}));
        for (const CardDataRaw& card : cards) text += Format("最初始卡池 cardID:{0}\n", card.CardID);
        GAME_LOG("{0}", text);
    }
    // Relics that are given away no longer count as carried, so they neither exclude nor favour
    // cards, nor meet a precondition.
    std::vector<Ref<RelicProto>> kept = carryingRelics;
    std::erase_if(kept, [&](const Ref<RelicProto>& relic) {
        return std::ranges::find(forChangingRelics, relic) != forChangingRelics.end();
    });
    const CardMap map =
        GenerateShowcaseRelicList(levelID, cards, CardsOf(kept), CardsOf(forChangingRelics), change->IncludeRelicCard);
    Pool pool = MakePool(map, random);
    LogPool(pool);
    if (Logger::Inst) {
        std::string text;
        for (const auto& [id, card] : map) text += Format("缩小后随机池 cardID:{0}\n", id);
        GAME_LOG("{0}", text);
        for (const auto& entry : pool) {
            text = Format("权重大于0随机池 cardID:{0}\n", entry.DataContent);
            for (const RelicDefine* relic : GetRelicListByCardID(entry.DataContent))
                text += Format("圣物 id:{0} quality:{1}\n", relic->ID, relic->Quality);
            GAME_LOG("{0}", text);
        }
    }

    // Bounds the loop, because a card without a fitting relic stays in the pool and could be drawn
    // forever. Four cards allow at most 12 draws, after which the offer may be shorter than the
    // list of relics given away.
    const int32_t budget = 3 * pool.Count();
    for (int32_t attempts = 0; attempts < budget && !pool.Empty(); attempts++) {
        const size_t index = list.size(); // index of the replaced relic
        if (index >= forChangingRelics.size() || static_cast<int32_t>(index) >= ShowcaseSize) break;
        const RelicProto& given = *forChangingRelics[index];
        int32_t card = 0;
        if (!pool.SelectOne(card)) continue;
        const Relics& relics = GetRelicListByCardID(card);
        // The replacement has the same quality as the relic given away. If the card has several of
        // that quality, the first is taken.
        const auto found = std::ranges::find(relics, given.Quality(), &RelicDefine::Quality);
        // The card isn't deleted, since it may still fit a later relic of another quality. The
        // next draw tries the same place again.
        if (found == relics.end()) continue;
        const Ref<GoodsProto> goods = Make<GoodsProto>();
        // The level builds on that of the relic given away: level 2 with an increase of 1 gives 3.
        goods->RelicProto = GenerateRelic((*found)->ID, given.Level + change->RelicIncreaseLevel, random);
        list.push_back(goods);
        pool.DeleteOne(card);
        RemoveMutex(pool, card);
    }
    return list;
}

ItemGenerator::Goods ItemGenerator::GenerateRelic(const PlayerCreature* player, Cards& cards,
                                                  const List<int32_t>& includeRelicCard,
                                                  const List<int32_t>& cardWeight, int32_t relicLevel, Random& random,
                                                  int32_t fixedWeight) {
    if (Logger::Inst) {
        std::string text = Format("GenerateRelic relicLevel:{0}", relicLevel);
        for (const int32_t card : includeRelicCard) text += Format("\nIncludeRelicCard:{0}", card);
        GAME_LOG("{0}", text);
    }
    std::vector<int32_t> carried;
    if (!GetCarriedCards(player, carried)) return {};
    // Accepts every listed card that the player owns, as the level's limit doesn't apply here.
    CardMap map = IncludedCards(cards, includeRelicCard, [](int32_t) { return true; });
    for (const int32_t card : carried) {
        RemoveExcluded(map, card);
        Favour(map, card);
    }
    RemoveWithoutPrecondition(map, carried, false);

    Log("-------------随机池-------------");
    Pool pool(random);
    // A fixed weight other than -1 makes the cards equally likely, so the bonuses from Favour then
    // don't influence this draw.
    for (const auto& [id, card] : map) pool.Add(fixedWeight == -1 ? card->VariableCardWeight : fixedWeight, id);
    int32_t card = 0;
    if (!pool.SelectOne(card)) return {};

    const Relics& relics = GetRelicListByCardID(card);
    RandomWeightPool<const RelicDefine*> relicPool(random);
    // Weights repeat if there are more relics than weights: {5, 1} with three relics gives 5, 1
    // and 5. Without any weights the pool stays empty, which also avoids a division by zero, and
    // the result is an empty list.
    for (size_t i = 0; i < relics.size() && !cardWeight.empty(); i++)
        relicPool.Add(cardWeight[static_cast<int64_t>(i % cardWeight.size())], relics[i]);
    const RelicDefine* relic = nullptr;
    if (!relicPool.SelectOne(relic)) return {};
    // Only the relic is set; the price keeps its default, unlike in DrawShopRelic.
    const Ref<GoodsProto> goods = Make<GoodsProto>();
    goods->RelicProto = GenerateRelic(relic->ID, relicLevel, random);
    return {goods};
}

} // namespace battle
