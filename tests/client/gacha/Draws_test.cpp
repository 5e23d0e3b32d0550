// Capsule machines and wish lists, by touch.
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/guide/GuideEvents.h"
#include "client/features/shop/gacha/GachaShow.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/shop/gacha/views/GachaHistoryView.h"
#include "client/features/shop/gacha/views/GachaPoolInfoWnd.h"
#include "client/features/shop/wishes/WishController.h"
#include "client/features/shop/wishes/views/WishView.h"
#include "client/services/SceneLoadManager.h"
#include "client/support/GameTest.h"
#include "config/enums/Token.h"
#include "config/records/GashaponDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "platform/scene/SceneObject.h"
#include "platform/ui/Component.h"
#include "platform/ui/Controller.h"

#include <utility>

namespace client {

class GachaMainView;

namespace {

constexpr int32_t Coin = 12, Corner = 1, Festive = 2, Stairs = 3;

int32_t Coins() {
    return FodderController::Instance().GetCount(Coin);
}
int32_t Gems() {
    return TokenController::Instance().GetToken(config::Token::Gem);
}
const GashaponPool& Pool(int32_t id) {
    return *GashaponController::Instance().GetGashaponPoolByID(id);
}
size_t Records() {
    return GashaponController::Instance().GetAllHistoriesByType(0, 100).size();
}

struct DrawsTest : AdvancedTest {
    DrawsTest() { OpenShop(); }

    void OpenShop() {
        game.Tap("BtnShopView");
        game.Run(1);
        game.Tap("listTypeLabel/2");
    }
    bool WaitForResults() {
        return game.RunUntil([&] { return game.Find("GachaResultView/BtnGacha") != nullptr; });
    }
    void Leave() {
        game.Run(1.5); // until the cards are turned
        game.Tap("GachaResultView/BtnClose");
        game.Run(1);
        EXPECT_TRUE(game.Find("ShopType3/BtnGachaMulti"));
    }
};

TEST_F(DrawsTest, TenTurnsArePaidOnceAndTheirShowCanBeSkipped) {
    const int32_t coins = Coins();
    for (int tap = 0; tap < 2; tap++) game.Find("ShopType3/BtnGachaMulti")->FireClick();
    game.Settle();
    EXPECT_EQ(game.RequestCount("Gashapon"), 1);
    EXPECT_EQ(Coins(), coins - 10);
    ASSERT_TRUE(game.RunUntil([&] { return game.Find("BtnSkipShow") != nullptr; }));
    EXPECT_TRUE(SceneObject::Find("Night"));
    game.PressBack();
    game.Tap("BtnSkipShow");
    ASSERT_TRUE(WaitForResults());
    EXPECT_TRUE(game.Find("GachaResultSlot10"));

    game.Run(1.5);
    game.Tap("GachaResultView/BtnGacha"); // ten more, in the same scene
    EXPECT_EQ(Coins(), coins - 20);
    ASSERT_TRUE(WaitForResults());
    EXPECT_EQ(Records(), 20u);
    EXPECT_EQ(Pool(Corner).LimitPullTimes, 20);
    Leave();
    EXPECT_EQ(game.HoldingsDifferences(), "");
    EXPECT_EQ(Pool(Corner).LimitPullTimes, 20);
}

TEST_F(DrawsTest, ARefusedOrInterruptedDrawLosesNothing) {
    const int32_t coins = Coins();
    game.RefuseNext("Gashapon");
    game.Tap("ShopType3/BtnGachaSingle");
    EXPECT_EQ(Coins(), coins);
    EXPECT_FALSE(game.IsOpen("GachaEffectMainView"));

    game.Find("ShopType3/BtnGachaSingle")->FireClick();
    game.Command("cut");
    game.Run(5);
    game.Settle();
    ASSERT_TRUE(WaitForResults());
    EXPECT_EQ(Coins(), coins - 1);
    Leave();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(DrawsTest, ADrawThatLacksMoonDropsLeadsToThem) {
    FodderController::Instance().Cost(Coin, Coins() - 3, config::ItemChangeReason::Other);
    TokenController::Instance().UseToken(config::Token::Gem, Gems() - 50, config::ItemChangeReason::Other);
    game.Tap("ShopType3/BtnGachaMulti");
    EXPECT_TRUE(game.Shows("你有 50 个"));
    game.Tap("btnYes");
    game.Tap("btnYes");
    EXPECT_TRUE(game.Find("listTypeLabel"));
    EXPECT_FALSE(game.Find("BtnGachaMulti"));
    EXPECT_FALSE(game.HasLogged("找不到商品"));
}

TEST_F(DrawsTest, ARestartDuringTheShowLeavesNothingBehind) {
    const auto drawUntil = [&](const std::function<bool()>& condition) {
        game.Tap("ShopType3/BtnGachaSingle");
        ASSERT_TRUE(game.RunUntil(condition));
        game.LogInAgain();
        EXPECT_FALSE(SceneLoadManager::Instance().IsLoaded(SceneLoadManager::GachaScene));
        EXPECT_FALSE(SceneObject::Find("Night"));
        EXPECT_FALSE(GashaponController::Instance().IsRequestGashapon());
        OpenShop();
    };
    drawUntil([] { return GashaponController::Instance().InGashaponResultView(); }); // the scene is being loaded
    drawUntil([&] { return game.IsOpen("GachaResultView"); });
    drawUntil([&] { return game.IsOpen("GachaEffectMainView"); });
    EXPECT_EQ(Records(), 3u);
}

TEST_F(DrawsTest, TheFestiveMachineIsCheaperByTheTenAndGoesWithItsActivity) {
    const int32_t gems = Gems();
    game.Tap("ShopType1/ListCommodity/0/BtnGachaMulti");
    EXPECT_EQ(Gems(), gems - 270);
    ASSERT_TRUE(WaitForResults());
    Leave();
    EXPECT_EQ(Pool(Corner).PullTimes_1, Pool(Festive).PullTimes_1); // they share the certain prize

    game.Command("festival 8 60");
    game.Settle();
    EXPECT_TRUE(Pool(Festive).IsShow());
    game.Tap("ShopType1/ListCommodity/0/BtnMachine");
    const auto isMarkedAsClosed = [&] {
        return game.Find("ListPoolTips/1")->AsComponent()->GetController("CtrlActive")->SelectedIndex() == 1;
    };
    EXPECT_FALSE(isMarkedAsClosed());
    game.PassServerTime(61);
    game.Run(2);
    EXPECT_FALSE(Pool(Festive).IsShow());
    EXPECT_TRUE(isMarkedAsClosed());
    game.PressBack();
    EXPECT_FALSE(game.Find("ShopType1/ListCommodity/1"));
    EXPECT_EQ(GashaponController::Instance().GetNearestCloseTime(), GashaponPool::NeverCloses);
}

TEST_F(DrawsTest, OnlyTheFirstFeaturedWeaponCanBeLookedAt) {
    const config::GashaponDefine& corner = Pool(Corner).GachaPoolDefine;
    auto& festive = const_cast<config::GashaponDefine&>(Pool(Festive).GachaPoolDefine);
    const auto types = std::exchange(festive.PreviewGoodsType, corner.PreviewGoodsType);
    const auto ids = std::exchange(festive.PreviewGoodsID, corner.PreviewGoodsID);
    game.Tap("ShopType1/ListCommodity/0/BtnMachine");
    EXPECT_TRUE(game.Find("ComWeaponPreview_1/ButtonDetail"));
    EXPECT_TRUE(game.Find("ComWeaponPreview_2"));
    EXPECT_FALSE(game.Find("ComWeaponPreview_2/ButtonDetail"));
    EXPECT_FALSE(game.Find("ComWeaponPreview_3"));
    festive.PreviewGoodsType = types;
    festive.PreviewGoodsID = ids;
}

TEST_F(DrawsTest, AnAdvertPaysForOneTurnADay) {
    const int32_t coins = Coins();
    game.Tap("ShopType1/ListCommodity/1/BtnAdvertising");
    game.Run(5.5);
    game.Tap("AdvertisingView/BtnClose");
    ASSERT_TRUE(WaitForResults());
    EXPECT_EQ(Coins(), coins);
    Leave();
    EXPECT_FALSE(game.Find("ShopType1/ListCommodity/1/BtnAdvertising"));
    EXPECT_TRUE(game.Find("ShopType1/ListCommodity/1/TxtCD"));
    EXPECT_FALSE(Pool(Stairs).CanAdGacha());
    game.PassServerTime(72000);
    EXPECT_TRUE(Pool(Stairs).CanAdGacha());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(DrawsTest, TheDailyLimitHoldsUntilTheNextDay) {
    for (int draw = 0; draw < 3; draw++) {
        game.Tap("ShopType1/ListCommodity/1/BtnGachaMulti");
        ASSERT_TRUE(WaitForResults());
        Leave();
    }
    const int requests = game.RequestCount("Gashapon");
    game.Tap("ShopType1/ListCommodity/1/BtnGachaSingle");
    EXPECT_EQ(game.RequestCount("Gashapon"), requests);
    game.PassServerTime(86400);
    EXPECT_EQ(Pool(Stairs).LimitPullTimes, 0);
}

TEST_F(DrawsTest, TheHistoryKeepsTheNewestAndTurnsItsPages) {
    for (int draw = 0; draw < 2; draw++) {
        game.Tap("ShopType3/BtnGachaMulti");
        ASSERT_TRUE(WaitForResults());
        Leave();
    }
    GachaHistoryView::Show(1);
    EXPECT_EQ(game.Text("TxtIndex"), "1");
    for (int tap = 0; tap < 3; tap++) game.Tap("BtnNext");
    EXPECT_EQ(game.Text("GachaHistoryView/TxtIndex"), "2");
    game.Tap("BtnHistoryType");
    game.Tap("ListFilterItem/1"); // the festive group
    EXPECT_FALSE(game.Find("GachaHistoryView/ListHistory/0"));
    EXPECT_EQ(game.Text("GachaHistoryView/TxtIndex"), "1");

    const auto newest = GashaponController::Instance().GetAllHistoriesByType(0, 5);
    const auto all = GashaponController::Instance().GetAllHistoriesByType(0, 100);
    ASSERT_EQ(newest.size(), 5u);
    for (size_t i = 0; i < newest.size(); i++) EXPECT_EQ(newest[i].Stuff, all[i].Stuff);
}

TEST_F(DrawsTest, ADrawIsShownIfTheMachinesPageClosesBeforeTheReply) {
    game.Tap("ShopType3/BtnMachine");
    game.Find("GachaMainView/BtnGachaSolo")->FireClick();
    ASSERT_TRUE(GashaponController::Instance().IsRequestGashapon());
    UIManager::Instance().CloseAndDestroyImmediately<GachaMainView>();
    ASSERT_TRUE(WaitForResults());
    Leave();
    EXPECT_FALSE(GashaponController::Instance().IsRequestGashapon());
}

TEST_F(DrawsTest, TheMachinesPageDrawsAndLeadsBackToTheShop) {
    const auto name = [&] { return game.Text("GachaMainView/TxtPoolName"); };
    game.Tap("ShopType3/BtnMachine");
    ASSERT_TRUE(game.IsOpen("GachaMainView"));
    EXPECT_EQ(name(), Pool(Corner).Name());
    game.Tap("ListPoolTips/0");
    EXPECT_EQ(name(), Pool(Stairs).Name()); // the highest priority
    game.Tap("ListPoolTips/2");
    EXPECT_EQ(name(), Pool(Corner).Name());
    EventDispatcher::TriggerEvent(GuideEventDef::GuideGachaPoolCtrl, Festive, 1);
    EXPECT_TRUE(game.Find("GuideListPoolTips"));

    const int32_t coins = Coins();
    for (int tap = 0; tap < 2; tap++) game.Find("GachaMainView/BtnGachaSolo")->FireClick();
    game.Settle();
    EXPECT_EQ(Coins(), coins - 1);
    game.PressBack(); // the machine can't be stopped
    ASSERT_TRUE(WaitForResults());
    Leave();

    game.Tap("ShopType3/BtnMachine");
    game.Tap("BtnHistoryEntry");
    EXPECT_TRUE(game.Find("GachaHistoryView/ListHistory/0"));
    game.PressBack();
    game.Tap("GachaMainView/BtnGachaSolo");
    UIManager::Instance().Close<GachaMainView>(); // the player is sent elsewhere
    ASSERT_TRUE(WaitForResults());
    Leave();

    game.Tap("ShopType3/BtnMachine");
    game.Tap("GachaMainView/BtnClose");
    EXPECT_TRUE(game.IsInHall());
    EXPECT_TRUE(game.Find("ShopType3/BtnMachine"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

using ShowTest = AdvancedTest;

TEST_F(ShowTest, EveryShowEndsWhateverWasDrawn) {
    for (const size_t count : {0, 1, 10, 12}) {
        StuffData::Stuffs results;
        for (size_t i = 0; i < count; i++)
            results.push_back(StuffFactory::Generate(config::GoodsType::Weapon, i == 0 ? 11 : 1, 1));
        const Ref<GachaShow> show = GachaShowManager::CreatGachaShow(results);
        int starts = 0, ends = 0;
        show->StartPlay([&] { starts++; }, [&] { ends++; });
        EXPECT_TRUE(game.RunUntil([&] { return ends == 1; }, 5)) << count;
        EXPECT_EQ(starts, 1);
        EXPECT_EQ(show->StuffList.size(), count);
    }
}

using PayingTest = BeginnerTest;

TEST_F(PayingTest, GemsMakeUpForMissingCoinsAfterAQuestion) {
    game.Command("give $player Fodder 12 7");
    game.Command("give $player Token 1 100");
    game.LogInAgain();
    const int32_t coins = Coins(), gems = Gems(), left = 10 - coins;
    ASSERT_TRUE(coins > 0 && left > 0 && gems >= left * 30);
    GashaponController& gacha = GashaponController::Instance();
    const auto draw = [&] {
        gacha.SetCurSelectedPool(*gacha.GetGashaponPoolByID(Corner));
        gacha.OnClickBtnGashapon(10, 0);
        game.Settle();
    };
    draw();
    game.Tap("btnNo");
    EXPECT_EQ(std::pair(Coins(), Gems()), std::pair(coins, gems));
    draw();
    game.Tap("btnYes");
    EXPECT_EQ(std::pair(Coins(), Gems()), std::pair(0, gems - left * 30));
    ASSERT_TRUE(game.RunUntil([&] { return game.Find("GachaResultView/BtnGacha") != nullptr; }));

    game.Run(1.5);
    game.Tap("GachaResultView/BtnGacha"); // neither coins nor gems are left for ten more
    game.Tap("btnYes");
    EXPECT_EQ(game.RequestCount("Gashapon"), 1);
    EXPECT_TRUE(game.Find("btnNo")); // offers to buy gems
    game.Tap("btnNo");
    game.Tap("GachaResultView/BtnClose");
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

using WishesTest = AdvancedTest;

TEST_F(WishesTest, OnlyAConfirmedListIsKept) {
    const auto wishes = [] { return WishController::Instance().GetWishDataListByID(1); };
    WishView::Show(1);
    game.Tap("WishView/ListSlot/0/LoaderIcon");
    game.Tap("WishView/ListSlot/1/LoaderIcon"); // a second weapon
    EXPECT_TRUE(game.Find("ListWishSlot/0/LoaderIcon"));
    EXPECT_FALSE(game.Find("ListWishSlot/1/LoaderIcon"));
    game.PressBack();
    EXPECT_FALSE(game.IsOpen("WishView"));
    EXPECT_TRUE(wishes()[0].IsNull());

    WishView::Show(1);
    game.Tap("WishView/ListSlot/1/LoaderIcon");
    game.Tap("WishView/ListSlot/3/LoaderIcon");
    game.RefuseNext("SetWishSlots");
    game.Tap("BtnYes");
    game.Tap("btnYes"); // one slot is still empty
    EXPECT_TRUE(game.IsOpen("WishView"));
    EXPECT_TRUE(wishes()[0].IsNull());
    game.Tap("BtnYes");
    game.Tap("btnYes");
    EXPECT_FALSE(game.IsOpen("WishView"));
    EXPECT_EQ(wishes()[0].Type, config::GoodsType::Weapon);
    EXPECT_EQ(wishes()[1].Type, config::GoodsType::SkillStone);
    game.LogInAgain();
    EXPECT_FALSE(wishes()[1].IsNull());
}

TEST_F(DrawsTest, ThePrizesAreListedAsTheyAreGiven) {
    GachaPoolInfoWnd::Show(*GashaponController::Instance().GetGashaponPoolByID(Corner));
    game.Run(1);
    game.Tap("GachaPoolInfoWnd/ListProbabilityInfo/2/ListGoods/0");
    EXPECT_EQ(game.Text("TxtQuality"), "史诗");
}

} // namespace
} // namespace client
