// Gift bags pop up, are bought once, and their goods arrive.
#include "client/features/heroes/morph/IMorphable.h"
#include "client/features/shop/giftbags/GiftBagAscendController.h"
#include "client/features/shop/store/ShopController.h"
#include "client/support/GameTest.h"
#include "platform/ui/Element.h"
#include "protocol/Types.h"

#include <regex>

namespace client {
namespace {

struct Bag {
    int32_t offer;
    int32_t commodity;
    NamedView view;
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
    const Bag progress{1, 81, "GiftBagProgressView", "GiftBagProgressView/BtnBuy"};
    const Bag cultivation{2, 82, "GiftBagHeroCultivationView", "GiftBagHeroCultivationView/BtnBuy"};
    const Bag stones{3, 83, "GiftBagSkillStoneView", "GiftBagSkillStoneView/BtnBuy"};
    const Bag ascend{6, 86, "GiftBagAscend1View", "GiftBagAscend1View/BtnBuy"};
    const Bag hero{21, 121, "GiftBagHeroView", "GiftBagHeroView/BtnBuy2"};
};

TEST_F(GiftBagsTest, EachKindIsBoughtOnceFromItsPopup) {
    for (const Bag& bag : {progress, cultivation, stones, ascend, hero}) {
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

TEST_F(GiftBagsTest, TheVideoOfSkillStonesIsRewardedOnce) {
    Open(stones);
    for (int view = 0; view < 2; view++) {
        game.Tap("GiftBagSkillStoneView/BtnPlayVideo");
        game.Run(1);
        game.Tap("PlayVideoView/BtnClose");
        game.Run(1);
        if (view == 0) game.PressBack(); // the reward
        EXPECT_EQ(game.RequestCount("ReqVideoReward"), 1);
    }
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(GiftBagsTest, AnAscendBagMakesTheNextStepsThatItsRewardsPayFor) {
    constexpr int32_t Weapon = 7, Stone = 8, Fodder = 4, Token = 0;
    const auto data = GiftBagAscendController::Instance().GetGiftBagAscendData(1);
    // The bag has 2 copies, or 2 fodder. Weapon step 3 costs 1 fodder, 4 costs 2; 1 and 5 need the same weapon.
    struct {
        int32_t item, step, reward, rewardID, target;
        size_t rewards;
    } cases[] = {
        {Weapon, 1, Weapon, 1, 2, 2},  {Weapon, 1, Fodder, 21, 1, 1}, {Weapon, 3, Fodder, 21, 4, 1},
        {Weapon, 4, Fodder, 21, 5, 1}, {Weapon, 99, Weapon, 1, 0, 0}, {Token, 1, Fodder, 21, 0, 0},
        {Stone, 1, Fodder, 23, 3, 1},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(Format("{0} at {1} with {2}", one.item, one.step, one.reward));
        data->SetGiftBagAscendRewards({{.StuffType = one.item,
                                        .StuffBaseId = 1,
                                        .AscendLv = one.step,
                                        .RewardType = one.reward,
                                        .RewardId = one.rewardID}});
        EXPECT_EQ(data->RewardStuffs.size(), one.rewards);
        const auto* target =
            data->TargetStuffs.empty() ? nullptr : dynamic_cast<IMorphable*>(data->TargetStuffs[0].Get());
        EXPECT_EQ(target ? target->AscendID : 0, one.target);
    }
}

TEST_F(GiftBagsTest, AnAscendBagIsOnlyForStepsThatItPaysFor) {
    const std::string own = game.Command("state $player StuffCollection");
    const auto offered = [&](int step) {
        const std::regex ascension("(\"ascend(Lv|Id)\"):\\d+");
        game.Command("state $player StuffCollection " + std::regex_replace(own, ascension, Format("$1:{0}", step)));
        GiftBagAscendController::Instance().ReqCustomizedCommodityReward(1, {});
        game.Settle();
        std::string items;
        for (const auto& one : GiftBagAscendController::Instance().GetGiftBagAscendData(1)->TargetStuffs)
            items += Format("{0} ", one->Type);
        return items;
    };
    EXPECT_EQ(offered(3), "Weapon SkillStone SkillStone ");
    EXPECT_EQ(offered(4), "Weapon ") << "stones need 3 fodder, and the bag has 2";
    EXPECT_EQ(offered(5), "") << "weapons need 4";
}

} // namespace
} // namespace client
