/*
 * Checks how the client's stores of tokens, fodder, weapons, skill stones, gift packs and wishes
 * take in, spend, list and announce what they hold. The controllers are shared singletons, so
 * tests read a count first and compare against that baseline, or overwrite the store before they
 * look. Changes come in through direct controller calls or through game.Command, and listeners
 * record the events. The wish tests at the end also cover what a refused request leaves behind.
 */
#include "ItemTest.h"

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/hall/bag/KnapsackController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/stuff/CostEvents.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffEvents.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "client/features/shop/wishes/WishController.h"
#include "protocol/Types.h"

namespace client {
namespace {

using StoresTest = BeginnerTest;

// Throws while it is being stored.
struct BrokenItem final : IconStuff {
    BrokenItem() : IconStuff(GoodsType::Fodder, 1, 1) {}
    std::string Name() const override { return {}; }
    std::string Describe() const override { return {}; }
    config::Quality Quality() const override { return {}; }
    std::string PreviewSourceName() const override { return {}; }
    bool IsConfigured() const override { throw InvalidOperationException("broken"); }
};

// Five rewards go in and two are stored. The broken item throws, fodder 9999 is unknown and the
// weapon is a mere preview, yet the fodder behind them in the list still arrives.
TEST_F(StoresTest, ARewardListSurvivesItemsThatCannotBeStored) {
    const int32_t gold = Held(Token::Gold);
    const int32_t fodder = HeldFodder(2);
    const int32_t weapons = WeaponController::Instance().Owned().Count();
    StuffData::Stuffs gained;
    StuffData::Stuffs stored;
    const Subscription onGain = EventDispatcher::Listen(
        EventDef::GainStuff, [&](StuffData* stuff, ItemChangeReason) { gained.push_back(stuff); });
    const Subscription onStore =
        EventDispatcher::Listen(EventDef::NewStuff, [&](StuffData* stuff) { stored.push_back(stuff); });

    const StuffData::Stuffs rewards{Item(GoodsType::Token, 2, 100), Make<BrokenItem>(), Item(GoodsType::Weapon, 1),
                                    Item(GoodsType::Fodder, 9999), Item(GoodsType::Fodder, 2, 3)};
    SettlementController::Instance().AddStuffs(rewards, ItemChangeReason::Mail);

    EXPECT_EQ(game.TakeExceptions().size(), 1u);
    // Gains are announced for the whole list, in order, even for what is not stored. NewStuff
    // covers just the stored part.
    EXPECT_EQ(gained, rewards);
    EXPECT_EQ(Listed(stored), "Token 2 x100, Fodder 2 x3");
    EXPECT_EQ(Held(Token::Gold), gold + 100);
    EXPECT_EQ(HeldFodder(2), fodder + 3);
    EXPECT_EQ(WeaponController::Instance().Owned().Count(), weapons) << "a preview was stored";
}

TEST(ItemChange, ArgumentsAreJoinedWithBars) {
    EXPECT_EQ(JoinChangeArgs({7, "A", Token::Gold}), "7|A|Gold");
    EXPECT_EQ(JoinChangeArgs({}), "");
}

TEST_F(StoresTest, CountsNeitherWrapNorGoBelowZero) {
    SettlementController& settlement = SettlementController::Instance();
    for (const GoodsType type : {GoodsType::Token, GoodsType::Fodder}) {
        const Ref<StuffData> huge = Item(type, 2, INT32_MAX);
        settlement.AddStuffs({huge, huge, huge}, ItemChangeReason::Other);
        EXPECT_EQ(settlement.GetNum(*huge), INT32_MAX);
        EXPECT_TRUE(settlement.IsEnough(*huge));
        // The second argument multiplies the need. Twice INT32_MAX is -2 in wrapped 32-bit
        // arithmetic, which would look affordable.
        EXPECT_FALSE(settlement.IsEnough(*huge, 2));

        // INT32_MAX less INT32_MAX - 30 leaves 30, the cost of -5 changes nothing, and the cost of
        // 50 exceeds the 30 left.
        settlement.CostStuffs({Item(type, 2, INT32_MAX - 30), Item(type, 2, -5), Item(type, 2, 50)}, {});
        // A token is spent as far as it goes, fodder only in full.
        EXPECT_EQ(settlement.GetNum(*huge), type == GoodsType::Token ? 0 : 30);
    }
}

TEST_F(StoresTest, SpendingATokenAnnouncesWhatIsLeft) {
    TokenController::Instance().SetToken(Token::Gold, 80);
    std::string events;
    OwnerScope scope;
    scope.Add(EventDispatcher::Listen(EventDef::OnTokenSetup, [&] { events += "setup, "; }));
    scope.Add(EventDispatcher::Listen(EventDef::OnTokenChanged, [&] { events += "changed, "; }));
    scope.Add(EventDispatcher::Listen(EventDef::CostStuff, [&](StuffData* left) { events += Listed({left}); }));
    // Spending 0 is silent. Spending 50 of 80 gives one entry of each event, and CostStuff carries
    // the remaining 30, not the 50 paid.
    for (const int32_t num : {0, 50})
        SettlementController::Instance().CostStuff(*Item(GoodsType::Token, 2, num), ItemChangeReason::Other);
    EXPECT_EQ(events, "setup, changed, Token 2 x30");
}

TEST_F(StoresTest, TheServersBadEntriesAreSkipped) {
    const int32_t gems = Held(Token::Gem);
    // Pushed counts replace the held ones, so gold becomes 77 whatever it was. The negative gem
    // count and the unknown token 555 are dropped without losing the valid entries beside them.
    game.Command(R"(push $player DevSyncStuffs {"token": {"own": {"1": -4, "555": 1, "2": 77}},)"
                 R"( "fodder": {"own": {"9999": 1, "2": 5}}})");
    EXPECT_EQ(Held(Token::Gem), gems);
    EXPECT_EQ(Held(Token{555}), 0);
    EXPECT_EQ(Held(Token::Gold), 77);
    EXPECT_EQ(HeldFodder(2), 5);

    protocol::WeaponData weapons;
    // Entry 1 has an unknown id, entry 2 an impossible level and entry 3 a uid of 0. Entry 4 is
    // kept although its morph level is far too high, and it opens six affixes.
    weapons.Own[1] = {.Uid = 1, .Id = 9999, .StrengthenLv = 1, .AscendLv = 1};
    weapons.Own[2] = {.Uid = 2, .Id = 1, .StrengthenLv = INT32_MAX, .AscendLv = 1};
    weapons.Own[3] = {.Uid = 0, .Id = 1, .StrengthenLv = 1, .AscendLv = 1};
    weapons.Own[4] = {.Uid = 4, .Id = 11, .StrengthenLv = 1, .AscendLv = 8, .MorphLv = INT32_MAX};
    WeaponController::Instance().InitByWeaponData(weapons);
    ASSERT_EQ(WeaponController::Instance().Owned().Count(), 1);
    EXPECT_EQ(WeaponController::Instance().GetWeaponByUid(4)->ActiveAffixesIDs().size(), 6u);
}

TEST_F(StoresTest, BagPagesAreOrderedByTypeQualityAndID) {
    protocol::FodderData fodder;
    // Zeroes whatever fodder the account starts with, so that none of it turns up on the pages
    // below.
    for (const Ref<Fodder>& held : FodderController::Instance().GetFodders()) fodder.Own[held->ID] = 0;
    for (const int32_t id : {2, 22, 1, 12, 11}) fodder.Own[id] = 5;
    FodderController::Instance().InitByFodderData(fodder);
    const KnapsackController& bag = KnapsackController::Instance();
    EXPECT_EQ(Listed(bag.GetStuffByBagType(config::BagType::Prop)), "Fodder 22 x5, Fodder 1 x5, Fodder 2 x5");
    const StuffData::Stuffs tokens = bag.GetStuffByBagType(config::BagType::Token);
    EXPECT_EQ(tokens.front()->Type, GoodsType::Token);
    EXPECT_EQ(Listed({tokens.back()}), "Fodder 12 x5");
    EXPECT_TRUE(bag.GetStuffByBagType(config::BagType::None).empty());
}

TEST_F(StoresTest, FullBagsAreReportedOnceWithWeaponsFirst) {
    const KnapsackController& bag = KnapsackController::Instance();
    EXPECT_TRUE(bag.GetFullBagTypes().empty());
    game.Command("give $player SkillStone 1 200");
    // Tops the weapons up to 199, counting those already owned, so the bag stays one short of full
    // until the next single weapon.
    game.Command(Format("give $player Weapon 1 {0}", 199 - WeaponController::Instance().Owned().Count()));
    EXPECT_EQ(bag.GetFullBagTypes(), std::vector{GoodsType::SkillStone});
    game.Command("give $player Weapon 1 1");
    const StuffData::Stuffs mail{Item(GoodsType::SkillStone, 1), Item(GoodsType::Weapon, 1), Item(GoodsType::Fodder, 1),
                                 Item(GoodsType::Weapon, 2)};
    // The mail names the skill stone first and weapons twice, yet each full type is listed once
    // and weapons lead. Fodder is not reported.
    EXPECT_EQ(bag.GetFullBagTypes(mail), (std::vector{GoodsType::Weapon, GoodsType::SkillStone}));
    EXPECT_LE(game.RequestCount("GetPointNew"), 6) << "each item of a new id asked for the first unique ids";
}

// Nothing can use them up.
TEST_F(StoresTest, ABagFullOfItemsAtTheTopStopsNoRun) {
    game.Command("give $player SkillStone 101 200");
    EXPECT_TRUE(KnapsackController::Instance().IsBagFull(GoodsType::SkillStone)) << "others can still ascend";
    game.Command("top $player");
    game.LogInAgain();
    game.ReturnToHall();
    // The same 200 stones no longer count as a full bag once they are at the top, so the fight may
    // start.
    EXPECT_FALSE(KnapsackController::Instance().IsBagFull(GoodsType::SkillStone));
    AdventureController::Instance().RequestStartFight(1);
    game.Settle();
    EXPECT_TRUE(game.IsInBattle());
}

TEST_F(StoresTest, AGiftPackStaysNewUntilItIsSeen) {
    const auto isNew = [](GoodsType type) { return KnapsackController::Instance().IsNew(*Item(type, 2)); };
    game.Command("give $player GiftPack 2 1");
    game.Command("give $player Fodder 2 1");
    game.LogInAgain();
    EXPECT_TRUE(isNew(GoodsType::GiftPack));
    EXPECT_FALSE(isNew(GoodsType::Fodder));
    KnapsackController::Instance().RemoveNew(*Item(GoodsType::GiftPack, 2));
    // A second login tells a mark that was saved as removed from one cleared just in memory.
    game.LogInAgain();
    EXPECT_FALSE(isNew(GoodsType::GiftPack));
}

using WishTest = AdvancedTest;

TEST_F(WishTest, ARefusedListGoesBackToTheLastSavedOne) {
    WishController& wishes = WishController::Instance();
    int saves = 0;
    const auto save = [&](size_t slot, int32_t weaponID) {
        // Edits the controller's own list in place before the request is sent, so a refusal has
        // something to undo.
        wishes.GetWishDataListByID(1).at(slot).Set(GoodsType::Weapon, weaponID);
        wishes.RequestSetWishSlots(1, [&] { saves++; });
        game.Settle();
    };
    EXPECT_FALSE(wishes.HasRedDot(1));
    save(1, 11);
    const std::vector<WishData> saved = wishes.GetWishDataListByID(1);
    EXPECT_TRUE(saved[1].IsSSR());
    // Slot 1 was saved with weapon 11 and must return to it, not become empty. None of the three
    // refusals runs the callback, so saves stays at 1.
    for (const size_t slot : {0, 1, 2}) {
        game.RefuseNext("SetWishSlots");
        save(slot, 12);
        EXPECT_EQ(wishes.GetWishDataListByID(1), saved);
    }
    EXPECT_EQ(saves, 1);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(WishTest, ShortListsArePaddedAndUnknownItemsLeaveTheirSlotEmpty) {
    WishController& wishes = WishController::Instance();
    // The unknown id 9999 empties its slot but the 4 luck points stay, and the missing third slot
    // is filled in.
    wishes.RefreshWishData({{1, {.Slots = {{.Type = 7, .Id = 9999, .LuckPoint = 4}, {.Type = 8, .Id = 1}}}}});
    EXPECT_EQ(wishes.GetWishDataListByID(1), (std::vector<WishData>{{{}, {}, 4}, {GoodsType::SkillStone, 1}, {}}));
    wishes.RefreshWishData({});
    EXPECT_EQ(wishes.GetWishDataListByID(1), std::vector<WishData>(3));
    EXPECT_TRUE(wishes.GetWishDataListByID(9999).empty());
}

} // namespace
} // namespace client
