/*
 * Checks how items are made, merged, displayed and translated from server records, and how gift
 * packs, monsters and drops derive their values. Most tests build items through StuffFactory and
 * compare whole lists as text, so order and counts are checked together. Some add rows to the
 * sample tables for cases the sample lacks.
 */
#include "ItemTest.h"

#include "client/features/items/stuff/DropController.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/GiftPack.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/Monster.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/run/RunRecords.h"
#include "config/Sample.h"
#include "protocol/Types.h"

namespace client {
namespace {

using ItemValueTest = BeginnerTest;

// Passes the type on unchecked, so a test can send a value outside the enum. Weapon and Origin
// stay unset for the test to fill in.
protocol::Stuff Record(GoodsType type, int32_t id, int32_t num) {
    return {.Type = static_cast<int32_t>(type), .Id = id, .Num = num};
}

TEST_F(ItemValueTest, EveryKindAnswersTheCommonQuestions) {
    using enum config::GoodsType;
    const std::pair<GoodsType, int32_t> kinds[] = {{Token, 2},
                                                   {Fodder, 1},
                                                   {HeroExp, 1},
                                                   {Weapon, 11},
                                                   {SkillStone, 1},
                                                   {Monster, 1},
                                                   {GiftPack, 3},
                                                   {CharacterPortrait, 1},
                                                   {CharacterAvatarframe, 1}};
    for (const auto& [type, id] : kinds) {
        SCOPED_TRACE(EnumName(type));
        const Ref<StuffData> item = Item(type, id, 4);
        ASSERT_TRUE(item && item->IsConfigured());
        EXPECT_EQ(item->Num, 4);
        EXPECT_NE(item->Name(), "");
        EXPECT_EQ(item->ToString().find("^_^"), std::string::npos);
        EXPECT_NE(item->Icon(IconType::MediumIcon), "");
        // With false the copy doesn't take over the count of 4: it starts at 0, or at 1 for a
        // weapon. It must be a new object that still counts as similar.
        const Ref<StuffData> copy = StuffFactory::Generate(*item, false);
        EXPECT_TRUE(copy != item && copy->IsSimilar(*item));
        EXPECT_EQ(copy->Num, type == Weapon ? 1 : 0);
    }
    // Money is turned into a token when it is made, so it is listed under the Token type.
    EXPECT_EQ(Listed({Item(Money, 0, 50)}), "Token 99 x50");
    EXPECT_FALSE(Item(Relic, 5));
    // Asking for a class that doesn't fit the type throws, whereas a kind that can't be made gives
    // null.
    EXPECT_THROW(StuffFactory::Generate<client::Fodder>(Token, 1, 5), InvalidCastException);
    // Shortening depends on the token: 25000 of token 2 become 25K, while token 1 is written out.
    EXPECT_EQ(Item(Token, 2, 25000)->DisplayNum(), "25K");
    EXPECT_EQ(Item(Token, 1, 25000)->DisplayNum(), "25000");
}

TEST_F(ItemValueTest, BadEntriesOfAListAreSkippedAndTheRestIsKept) {
    using enum config::GoodsType;
    const std::vector types{Token, Fodder, GoodsType{77}, Weapon, SkillStone, GiftPack, Token, Fodder, Token};
    // One id fewer than there are types, so the last Token has none and is skipped. Of the other
    // eight, only the first and the last name an existing item.
    const std::vector ids{2, 9999, 1, 9999, 9999, 9999, 9999, 1};
    EXPECT_EQ(Listed(StuffFactory::GenerateList(types, ids, std::vector(9, 3))), "Token 2 x3, Fodder 1 x3");

    std::vector records{Record(Token, 2, -5), Record(Fodder, 1, 0),    Record(GoodsType{-1}, 1, 1),
                        Record(Weapon, 1, 1), Record(Fodder, 9999, 1), Record(Fodder, 101, 10)};
    // The weapon's AscendLv of 99 has no configuration, so the whole record is dropped although
    // its ID is valid.
    records[3].Weapon = protocol::Weapon{.Uid = 5, .Id = 1, .StrengthenLv = 1, .AscendLv = 99};
    records[5].Origin = Record(Token, 1, 7);
    // Negative counts, unknown types and unknown IDs are dropped. A count of 0 is kept here but
    // dropped when translating rewards, which leaves the last record with its Origin.
    EXPECT_EQ(Listed(StuffTranslator::ToGamePlay(records)), "Fodder 1 x0, Fodder 101 x10");
    const StuffData::Stuffs rewards = StuffTranslator::ToGamePlay(records, true);
    ASSERT_EQ(rewards.size(), 1u);
    EXPECT_EQ(Listed({rewards[0]->OriginData}), "Token 1 x7");

    // The sum of tokens stays at the largest 32-bit value instead of wrapping. Weapons are split
    // into single entries, so one with such a count is left out rather than expanded.
    EXPECT_EQ(
        Listed(StuffFactory::CombineNew({Item(Weapon, 1, INT32_MAX), Item(Token, 2, INT32_MAX)}, {Item(Token, 2, 5)})),
        "Token 2 x2147483647");
}

TEST_F(ItemValueTest, EachMergeHasItsOrderAndLeavesTheGivenItemsAlone) {
    using enum config::GoodsType;
    const StuffData::Stuffs given{Item(Fodder, 2, 1), Item(Token, 1, 10), Item(Weapon, 1, 2), Item(Token, 1, 5),
                                  Item(Fodder, 1, 3)};
    const std::string before = Listed(given);
    // The fodder adds up to 1 + 4 and the tokens to 10 + 5, while the two weapons become separate
    // entries of one.
    EXPECT_EQ(Listed(StuffFactory::CombineNew(given, {Item(Fodder, 2, 4)})),
              "Fodder 2 x5, Fodder 1 x3, Token 1 x15, Weapon 1 x1, Weapon 1 x1");
    EXPECT_EQ(Listed(ItemUtility::OverlayStuffDataList(given)), "Weapon 1 x2, Fodder 2 x1, Token 1 x15, Fodder 1 x3");
    // Copies the list but shares its items. A merge must put a new item in place of one whose
    // count changes, or the given list would change too.
    StuffData::Stuffs merged = given;
    StuffFactory::CombineInPlace(merged, {Item(Fodder, 1, 1), Item(Token, 2, 9)});
    // Entries keep their first position and new ones go to the end. The weapon had nothing to
    // merge with, so it is still the same object.
    EXPECT_EQ(Listed(merged), "Fodder 2 x1, Token 1 x15, Weapon 1 x2, Fodder 1 x4, Token 2 x9");
    EXPECT_EQ(merged[2], given[2]);
    EXPECT_EQ(Listed(ListUtility::MultiplyTo({given[1]}, INT32_MAX)), "Token 1 x2147483647");
    EXPECT_EQ(Listed(given), before);
}

TEST_F(ItemValueTest, RewardsTakeThePreviewsOrderAlsoWhenSomeAreEqual) {
    const auto a = [] { return Item(GoodsType::Token, 1); };
    const auto b = [] { return Item(GoodsType::Token, 2); };
    // The two equal items must take the preview's first two places, turning a, b, a into a, a, b.
    StuffData::Stuffs received{a(), b(), a()};
    const StuffData::Stuffs previewed{a(), a(), b()};
    ItemUtility::SortByExist(received, previewed);
    EXPECT_EQ(Listed(received), Listed(previewed));
}

TEST_F(ItemValueTest, GiftPacksListTheirContentsAndMayNotContainThemselves) {
    const auto choice = Make<GiftPack>(2, 1);
    EXPECT_EQ(Listed(choice->FixedStuff()), "Token 2 x5000");
    EXPECT_EQ(choice->ChoiceStuff().size(), 3u);
    EXPECT_FALSE(choice->JackpotPreview());

    Ref<GiftPack> random = Make<GiftPack>(3, 2);
    // The random part is listed as one entry of type -1 with the pack's ID and count.
    // NoRandomFixedStuff leaves it out.
    EXPECT_EQ(Listed(random->FixedStuff()), "-1 3 x2");
    EXPECT_TRUE(random->NoRandomFixedStuff().empty());
    const Ref<StuffData> preview = random->JackpotPreview().Get();
    const WeakRef<GiftPack> watched = random;
    // Drops the last strong reference while the preview lives on. The preview's OriginData must
    // therefore be an item of its own and not the pack.
    random = nullptr;
    EXPECT_FALSE(watched) << "the pack and its preview keep each other alive";
    EXPECT_EQ(Listed({preview->OriginData}), "GiftPack 3 x2");
    EXPECT_EQ(StuffFactory::Generate(*preview, true)->Name(), preview->Name());

    // Each of the two packs contains the other. Listing must stop at the direct contents, or it
    // would never end.
    config::UseSampleWith({{"GiftPackBasics", R"({"ID": 9001, "GoodsType": [103], "GoodsId": [9002], "GoodsNum": [1]},
                                                 {"ID": 9002, "GoodsType": [103], "GoodsId": [9001], "GoodsNum": [1]})"}});
    EXPECT_EQ(Listed(Make<GiftPack>(9001, 1)->FixedStuff()), "GiftPack 9002 x1");
}

TEST_F(ItemValueTest, MonstersScaleInDecimalsAndTheirPowerExceeds32Bits) {
    config::UseSampleWith({{"CatchMonsterManual", R"({"ID": 90, "StandardAtk": 100, "StandardHP": 1000},
                                                     {"ID": 91, "StandardAtk": 100000, "StandardHP": 100000})"},
                           {"CatchMonsterItem", R"({"ID": 90, "CatchMonsterManualID": 90, "PointScale": 2},
                                                   {"ID": 91, "CatchMonsterManualID": 90, "PointScale": 1.21},
                                                   {"ID": 92, "CatchMonsterManualID": 91, "PointScale": 0.8})"}});
    // Power is attack times health times PointScale, and each of the two grows by the scale's
    // square root, rounded up. Scale 2 gives 141.4 and 1414.2, so 142 and 1415. Scale 1.21 must
    // give exactly 110, which a tiny binary error would round up to 111. An unknown ID gives
    // zeros.
    const std::tuple<int32_t, int32_t, int32_t, int64_t> cases[] = {
        {90, 142, 1415, 200000}, {91, 110, 1100, 121000}, {92, 89443, 89443, 8000000000}, {9999, 0, 0, 0}};
    for (const auto& [id, attack, health, power] : cases) {
        const auto monster = Make<Monster>(id, 1);
        EXPECT_EQ(std::tuple(monster->ATK, monster->HP, monster->Power()), std::tuple(attack, health, power)) << id;
    }
}

TEST_F(ItemValueTest, DropsAreNumberedWithoutGapsAndSurviveARecording) {
    using enum config::GoodsType;
    std::vector<protocol::FloorDrops> floors(2);
    floors[0].RoomDrops = {{.Stuffs = {Record(Fodder, 22, 3), Record(Fodder, 9999, 1)}}, {}};
    floors[1].RoomDrops = {{.Stuffs = {Record(Weapon, 11, 1), Record(GiftPack, 2, 1)}}};
    DropController& drops = DropController::Instance();
    const auto records = drops.InitDropList(floors);

    using config::Quality;
    using Room = DropController::RoomDrops;
    // Numbers start at 1 and run on across rooms and floors. The unknown fodder keeps number 2 and
    // its record, with the lowest quality seen here, but has no item behind it.
    EXPECT_EQ(records[0][0], (Room{{1, Fodder, 22, 3, Quality::Epic}, {2, Fodder, 9999, 1, Quality::Poor}}));
    EXPECT_EQ(records[0][1], Room());
    EXPECT_EQ(records[1][0], (Room{{3, Weapon, 11, 1, Quality::Epic}, {4, GiftPack, 2, 1, Quality::Poor}}));
    EXPECT_FALSE(drops.GetStuffData(2));

    const DropSet recorded = drops.ToDropSet();
    // Empties the controller, so what is found afterwards can only come from the recording. The
    // numbers in the earlier records must still lead to the same items.
    drops.InitDropList({});
    EXPECT_FALSE(drops.GetStuffData(1));
    drops.InitWithDropSet(recorded);
    EXPECT_EQ(Listed(drops.GetStuffDataList(records[1][0])), "Weapon 11 x1, GiftPack 2 x1");
}

} // namespace
} // namespace client
