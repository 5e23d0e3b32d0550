#include "client/features/heroes/roster/views/HeroCostumeView.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/shop/purchase/CommodityHelper.h"
#include "client/features/shop/purchase/Tips.h"
#include "client/features/shop/purchase/views/GeneralExchangePopup.h"
#include "client/features/shop/purchase/views/GeneralPurchasePopupView.h"
#include "client/features/shop/purchase/views/GrowthRewardDecorators.h"
#include "client/features/shop/store/ShopController.h"
#include "client/support/GameTest.h"
#include "framework/mvc/UIManager.h"

namespace client {
namespace {

using PurchasesTest = AdvancedTest;

constexpr int32_t TwiceForGems = 3; // one fodder 11 for 30 gems

int32_t HeldGems() {
    return TokenController::Instance().GetToken(config::Token::Gem);
}

void TapOffer() {
    CommodityHelper::OnCommodityClicked(*ShopController::Instance().GetCommodity(TwiceForGems));
}

TEST_F(PurchasesTest, APurchaseIsCancelledRefusedConfirmedAndSoldOut) {
    const int32_t gems = HeldGems();
    const int32_t fodder = FodderController::Instance().GetCount(11);
    TapOffer();
    game.Tap("btnClose");
    EXPECT_FALSE(game.IsOpen("GeneralPurchasePopupView"));

    TapOffer();
    game.RefuseNext("Purchase");
    game.Tap("btnPurchase");
    EXPECT_EQ(HeldGems(), gems);
    game.Tap("btnPurchase");
    game.Tap("yesBtn");
    EXPECT_FALSE(game.IsOpen("GeneralPurchasePopupView"));

    GeneralPurchasePopupView::Show(TwiceForGems, false);
    game.Tap("btnPurchase");
    game.Tap("yesBtn");
    EXPECT_NE(game.Text("txtBuyTimes").find("0/2"), std::string::npos);
    game.PressBack();

    TapOffer();
    EXPECT_FALSE(game.IsOpen("GeneralPurchasePopupView"));
    EXPECT_EQ(HeldGems(), gems - 20);
    EXPECT_EQ(FodderController::Instance().GetCount(11), fodder + 2);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// It leaves the shop with its buyer, who knows why.
TEST_F(PurchasesTest, AnOutfitIsBoughtOnItsHerosPageWithoutATip) {
    game.Command("give $player Fodder 201 200");
    HeroCostumeView::Show(1);
    game.Run(1);
    game.Tap("ListPreview/3");
    game.Run(1);
    game.Tap("BtnWearSkin");
    EXPECT_TRUE(game.Find("GeneralPurchasePopupView/topBarCom")) << "says how many lanterns there are";
    game.RefuseNext("Purchase");
    game.Tap("btnPurchase");
    EXPECT_TRUE(game.IsOpen("GeneralPurchasePopupView"));
    game.Tap("btnPurchase");
    game.Run(0.3);
    EXPECT_FALSE(game.Shows("这件商品已经下架"));
    game.Tap("yesBtn");
    EXPECT_FALSE(game.IsOpen("GeneralPurchasePopupView"));
    game.Tap("BtnWearSkin");
    EXPECT_TRUE(game.Shows("正在穿着"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(PurchasesTest, AnAdvertPaysForItsCommodityAndThenCoolsDown) {
    constexpr int32_t MilkForAnAdvert = 2;
    const auto tapAndWatch = [&] {
        CommodityHelper::OnCommodityClicked(*ShopController::Instance().GetCommodity(MilkForAnAdvert));
        game.Run(5.5);
        game.Tap("AdvertisingView/BtnClose");
        game.Run(0.5);
    };
    const int32_t fodder = FodderController::Instance().GetCount(1);
    game.RefuseNext("Purchase");
    tapAndWatch();
    EXPECT_FALSE(game.IsOpen("GeneralRewardView"));
    tapAndWatch();
    game.Tap("yesBtn");
    EXPECT_EQ(FodderController::Instance().GetCount(1), fodder + 100);

    const int purchases = game.RequestCount("Purchase");
    CommodityHelper::OnCommodityClicked(*ShopController::Instance().GetCommodity(MilkForAnAdvert));
    game.Run(0.5);
    EXPECT_FALSE(game.IsOpen("AdvertisingView"));
    EXPECT_TRUE(game.Find("TipsView/txtTips"));
    EXPECT_EQ(game.RequestCount("Purchase"), purchases);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(PurchasesTest, MoneyBuysAtOnceOnATapAndAfterAQuestionInAnAutomaticOffer) {
    constexpr int32_t GemsForMoney = 21;
    const auto payAndCollect = [&] {
        const int32_t gems = HeldGems();
        game.Tap("PreMessageBoxView/btnYes");
        ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GeneralRewardView"); }));
        game.Tap("yesBtn");
        EXPECT_GE(HeldGems(), gems + 60);
    };
    CommodityHelper::OnCommodityClicked(*ShopController::Instance().GetCommodity(GemsForMoney));
    EXPECT_FALSE(game.IsOpen("GeneralPurchasePopupView"));
    payAndCollect();

    int ends = 0;
    CommodityHelper::ShowPopup(*ShopController::Instance().GetCommodity(GemsForMoney), [&] { ends++; });
    game.Tap("btnPurchase");
    game.Tap("PreMessageBoxView/btnNo");
    game.Tap("btnPurchase");
    EXPECT_EQ(ends, 0);
    payAndCollect();
    EXPECT_FALSE(game.IsOpen("GeneralPurchasePopupView"));
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(PurchasesTest, EveryReasonThatThePlayerCanMeetHasAFilledInTip) {
    using enum PurchaseFailedReason;
    for (const auto reason : {CannotAfford, Received, Purchased, CannotGetPrice, CommodityNotExist, InAdvertisingCD}) {
        SCOPED_TRACE(static_cast<int>(reason));
        Tips::ShowTips(reason, ShopController::Instance().GetCommodity(TwiceForGems), 0);
        game.Run(0.3);
        ASSERT_TRUE(game.Find("TipsView/txtTips"));
        EXPECT_EQ(game.Text("TipsView/txtTips").find('{'), std::string::npos);
        game.Run(5);
    }
}

TEST_F(PurchasesTest, AFullBagLeadsToTheWindowThatMakesRoom) {
    using enum PurchaseFailedReason;
    for (const auto& [reason, view] : {std::pair(WeaponBagFull, "AscendMainView"),
                                       {SkillStoneBagFull, "AscendMainView"},
                                       {RetinueBagFull, "AscendMainView"},
                                       {EquipBagFull, "EquipmentStrengthenView"}}) {
        SCOPED_TRACE(static_cast<int>(reason));
        Tips::ShowTips(reason, ShopController::Instance().GetCommodity(TwiceForGems), 0);
        game.Run(0.3);
        game.Tap("MessageBoxView/btnYes");
        EXPECT_TRUE(game.IsOpen(view));
        game.ReturnToHall();
    }
}

TEST_F(PurchasesTest, AnAutomaticOfferEndsOnceOnEveryPath) {
    int ends = 0;
    const auto onEnd = [&] { ends++; };
    GeneralPurchasePopupView::Show(TwiceForGems, true, onEnd);
    game.PressBack();
    EXPECT_EQ(ends, 1);
    GeneralPurchasePopupView::Show(987654, true, onEnd);
    EXPECT_EQ(ends, 2);
    GeneralPurchasePopupView::Show(TwiceForGems, true, onEnd);
    UIManager::Instance().CloseAllUiAboveHall();
    game.Run(0.5);
    EXPECT_EQ(ends, 3);
    CommodityHelper::ShowPopup(*ShopController::Instance().GetCommodity(51), onEnd); // a growth fund, never triggered
    game.Run(0.5);
    EXPECT_EQ(ends, 4);
}

TEST_F(PurchasesTest, AQuickPurchaseCallsBackOnlyIfItIsAffordable) {
    for (const int32_t missing : {0, 1}) {
        bool isBought = false;
        GeneralPurchasePopupView::Show(PurchasePopupType::Revive, StuffFactory::GenerateFodder(11, 1),
                                       StuffFactory::GenerateToken(config::Token::Gem, HeldGems() + missing),
                                       [&] { isBought = true; });
        game.Tap("btnPurchase");
        EXPECT_EQ(isBought, missing == 0);
        EXPECT_FALSE(game.IsOpen("GeneralPurchasePopupView"));
    }
}

TEST_F(PurchasesTest, TheExchangeCountStaysWithinItsLimit) {
    const StuffData::Stuffs price{StuffFactory::GenerateToken(config::Token::Gem, HeldGems() / 3)};
    EXPECT_EQ(GeneralExchangePopup::AffordableCount(price, 9), 3);
    EXPECT_EQ(GeneralExchangePopup::AffordableCount(price, 0), 1);

    int32_t chosen = 0;
    GeneralExchangePopup::Show(
        "BeatExchangePopup",
        {{StuffFactory::GenerateFodder(1, 2)}, price, 3, 0, [&](int32_t count) { chosen = count; }});
    for (const char* button : {"BtnReduce", "BtnMax", "BtnAdd", "BtnReduce"}) game.Tap(button);
    EXPECT_EQ(game.Text("consume"), std::to_string(2 * price[0]->Num));
    game.Tap("BtnExchange");
    EXPECT_EQ(chosen, 2);
    EXPECT_FALSE(game.IsOpen("GeneralExchangePopup"));

    GeneralExchangePopup::Show("", {});
    game.Run(0.2);
    EXPECT_FALSE(game.IsOpen("GeneralExchangePopup"));
}

TEST(GrowthFund, ScrollsToAClaimableRewardOfAnActiveGradeFirst) {
    std::vector<GrowthRewardRow> rows{
        {10, {{0, 1, false, true}}}, {20, {{1, 2, true, false}}}, {30, {{0, 3, true, true}}}};
    EXPECT_EQ(GrowthRewardComDecorator::RowToLocate(rows), 2);
    rows.pop_back();
    EXPECT_EQ(GrowthRewardComDecorator::RowToLocate(rows), 1);
    rows.pop_back();
    EXPECT_EQ(GrowthRewardComDecorator::RowToLocate(rows), std::nullopt);
}

} // namespace
} // namespace client
