/*
 * Exercises gift packs from the controller up to the bag's red point. Pack data is fed straight
 * into the controller in one test, while the others tap through the bag or hand out goods by
 * command and then read counts, texts and open views. Display checks that follow a change to the
 * red point first run the game for a moment, since the point is not read until it had time to
 * update.
 */
#include "client/features/hall/bag/views/KnapsackView.h"
#include "client/features/hall/bag/views/BagGeneral.h"
#include "client/features/hall/home/HallEntryListController.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/GiftPackController.h"
#include "client/support/GameTest.h"
#include "config/enums/HallSideEntryType.h"
#include "platform/ui/Component.h"
#include "platform/ui/Controller.h"
#include "protocol/Types.h"

namespace client {
namespace {

using config::HallSideEntryType;

constexpr int32_t SelfOpening = 1;
constexpr int32_t PickOne = 2;

// The advanced player holds three of each pack.
using KnapsackViewTest = AdvancedTest;

TEST_F(KnapsackViewTest, SelfOpeningPacksAreOpenedAtTheLogin) {
    GiftPackController& packs = GiftPackController::Instance();
    // Four entries go in and two packs are expected to remain, so an unknown id and a negative
    // count must not become packs.
    packs.InitByGiftPackData({.GiftPack = {{SelfOpening, 3}, {PickOne, 2}, {9999, 1}, {3, -1}}});
    game.Settle();
    EXPECT_EQ(game.RequestCount("UseGiftPack"), 1) << "one request for all three";
    EXPECT_EQ(packs.GetCountBy(SelfOpening), 3) << "the server knows of none";
    EXPECT_EQ(packs.GetAllGiftPacks().size(), 2u);
    // Removing 5 from a stock of 2 has to stop at 0 instead of going to -3.
    packs.Remove(PickOne, 5);
    EXPECT_EQ(packs.GetCountBy(PickOne), 0);
}

TEST_F(KnapsackViewTest, ThePlayerPicksOneThingForEachPack) {
    game.Tap("EntryKnapsack");
    game.Tap("BtnOpen");
    EXPECT_FALSE(game.Find("btnOpen")->IsEnabled());
    game.Tap("listReward/1/btnAdd");
    // One pick is already on entry 1, so with three packs the held button can add only two more
    // here, and 1 + 2 = 3 also disables the button of entry 2.
    game.Hold("listReward/0/btnAdd", 4);
    EXPECT_EQ(game.Text("listReward/0/txtNum"), "2") << "more picks than packs";
    EXPECT_FALSE(game.Find("listReward/2/btnAdd")->IsEnabled());
    game.Hold("listReward/0/btnMinus", 4);
    EXPECT_EQ(game.Text("listReward/0/txtNum"), "0");

    const int32_t weapons = WeaponController::Instance().Owned().Count();
    // The pick on entry 1 is still in place. The refused request must cost no pack, and the same
    // pick must work on the second tap without being made again: 3 packs become 2 and one weapon
    // is added.
    game.RefuseNext("UseGiftPack");
    game.Tap("btnOpen");
    EXPECT_EQ(GiftPackController::Instance().GetCountBy(PickOne), 3);
    game.Tap("btnOpen");
    EXPECT_EQ(GiftPackController::Instance().GetCountBy(PickOne), 2);
    EXPECT_EQ(WeaponController::Instance().Owned().Count(), weapons + 1);
    game.Tap("yesBtn");
    EXPECT_FALSE(game.IsOpen("ChoicePackRewardView"));
    EXPECT_TRUE(game.IsOpen("KnapsackView"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(KnapsackViewTest, ANewPackLightsTheBagUntilItIsLookedAt) {
    const auto bag = HallEntryListController::Instance().TryGetHallEntryComponent(HallSideEntryType::EntryKnapsack);
    // Reads the controller anew at each call, so one lambda serves before and after every change.
    const auto isLit = [&] { return bag->GetController("CtrlRedPoint")->SelectedIndex() == 1; };
    KnapsackView::Show();
    // Going to the second pack and back to the first selects both, which leaves nothing unseen to
    // light the point.
    game.Tap("PageConsumables/listStuffs/1");
    game.Tap("PageConsumables/listStuffs/0");
    game.Run(0.1);
    EXPECT_FALSE(isLit());
    game.Command("give $player GiftPack 2 1");
    game.Run(0.1);
    EXPECT_TRUE(isLit());
    game.Tap("PageConsumables/listStuffs/1");
    game.Tap("PageConsumables/listStuffs/0");
    game.Run(0.1);
    EXPECT_FALSE(isLit());

    KnapsackView::Close();
    game.Command("give $player GiftPack 2 1");
    KnapsackView::Show(); // the first pack's description opens by itself
    game.Run(0.1);
    EXPECT_FALSE(isLit());
}

TEST_F(KnapsackViewTest, AChangeOfTheStocksKeepsTheChosenPack) {
    KnapsackView::Show();
    // The second pack is chosen because the first one opens by itself, so a selection that fell
    // back to the start would show up as another name.
    game.Tap("PageConsumables/listStuffs/1");
    const std::string chosen = game.Text("PageConsumables/name");
    game.Command("give $player Fodder 1 5");
    EXPECT_EQ(game.Text("PageConsumables/name"), chosen);
    // Closing the view on the material tab must not be remembered: the next opening starts with
    // the consumables.
    game.Tap("tabMaterial");
    EXPECT_FALSE(game.Find("PageConsumables"));
    KnapsackView::Close();
    KnapsackView::Show();
    EXPECT_TRUE(game.Find("PageConsumables"));
}

} // namespace
} // namespace client
