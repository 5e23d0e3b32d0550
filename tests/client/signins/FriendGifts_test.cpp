#include "client/features/daily/activities/collection/FodderCollectionActivityController.h"
#include "client/features/daily/activities/views/GeneralActivityMain.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/support/GameTest.h"

namespace client {
namespace {

class FriendGiftsTest : public GameTest {
protected:
    FriendGiftsTest() : GameTest(TestAccount::Advanced) {
        Fetch();
        GeneralActivityMain::Show(Module());
        game.Settle();
    }

    static ActivityModuleFriendGiftsAndDemands& Module() {
        return *FodderCollectionActivityController::Instance()
                    .GetFodderCollectionDataByScheduleID(4)
                    ->FriendGiftsAndDemandsModule;
    }
    void Fetch() {
        game.Settle();
        FodderCollectionActivityController::Instance().RequestRefreshFriendGiftsAndDemandsData(Module());
        game.Settle();
    }
};

TEST_F(FriendGiftsTest, WhatAPlayerAsksForIsGivenAndCollected) {
    game.Tap("ComPlayerGiftsAndDemandItem/BtnGiftsOrDemand");
    game.Tap("ListDemandsGoods/1");
    ASSERT_TRUE(Module().SelfRequest);
    EXPECT_FALSE(Module().SelfRequest->IsComplete);
    Fetch();
    ASSERT_TRUE(Module().SelfRequest->IsComplete);
    game.Tap("ComPlayerGiftsAndDemandItem/BtnGiftsOrDemand");
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    EXPECT_FALSE(Module().SelfRequest);
    EXPECT_EQ(Module().DemandTimes, 1);
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(FriendGiftsTest, AGiftIsPaidOnceAndOnlyIfTheFriendStillNeedsIt) {
    const size_t requests = Module().FriendRequests.size();
    ASSERT_GT(requests, 0u);
    const StuffData& goods = Module().GoodsOf(Module().FriendRequests.front());
    const int32_t owned = SettlementController::Instance().GetNum(goods);
    ASSERT_GT(owned, 0);
    game.RefuseNext("GiftsDemandsGift", "GiftsDemandsHasBeenGift");
    game.Tap("ListFriendsGiftsAndDemandsItem/0/BtnGiftsOrDemand");
    EXPECT_EQ(SettlementController::Instance().GetNum(goods), owned);
    game.Tap("ListFriendsGiftsAndDemandsItem/0/BtnGiftsOrDemand");
    EXPECT_EQ(SettlementController::Instance().GetNum(goods), owned - 1);
    EXPECT_EQ(Module().FriendRequests.size(), requests - 1);
    EXPECT_EQ(Module().GiftTimes, 1);
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
