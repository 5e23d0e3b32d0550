// Gift bags pop up, are bought once, and their goods arrive.
#include "client/features/giftbags/GiftBagAscendController.h"
#include "client/features/shop/ShopController.h"
#include "client/support/GameTest.h"
#include "framework/mvc/UIID.h"
#include "platform/ui/Element.h"
#include "protocol/Types.h"

namespace client {
namespace {

struct Bag {
    int32_t offer;
    int32_t commodity;
    int32_t view;
    std::string button;
};

struct GiftBagsTest : AdvancedTest {
    void Open(const Bag& bag) {
        game.Command(Format("offer $player {0}", bag.offer));
        EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen(bag.view); })) << bag.button;
    }
    int32_t BoughtTimes(const Bag& bag) const {
        return ShopController::Instance().GetCommodity(bag.commodity)->PurchaseCount;
    }
    const Bag progress{1, 81, UIID::GiftBagProgressView, "GiftBagProgressView/BtnBuy"};
    const Bag cultivation{2, 82, UIID::GiftBagHeroCultivationView, "GiftBagHeroCultivationView/BtnBuy"};
    const Bag stones{3, 83, UIID::GiftBagSkillStoneView, "GiftBagSkillStoneView/BtnBuy"};
    const Bag ascend{6, 86, UIID::GiftBagAscend1View, "GiftBagAscend1View/BtnBuy"};
};

TEST_F(GiftBagsTest, EachKindIsBoughtOnceFromItsPopup) {
    for (const Bag& bag : {progress, cultivation, stones, ascend}) {
        Open(bag);
        const int requests = game.RequestCount("Purchase");
        game.RefuseNext("Purchase");
        game.Tap(bag.button);
        EXPECT_EQ(BoughtTimes(bag), 0) << bag.button;
        EXPECT_TRUE(game.IsOpen(bag.view)) << bag.button;

        for (int tap = 0; tap < 2; tap++) game.Find(bag.button)->FireClick();
        game.Settle();
        EXPECT_EQ(game.RequestCount("Purchase"), requests + 2) << bag.button;
        EXPECT_EQ(BoughtTimes(bag), 1) << bag.button;
        game.ReturnToHall();
        game.Run(4); // the new offer's entry
    }
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
