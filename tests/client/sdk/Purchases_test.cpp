#include "SdkTest.h"
#include "client/app/Restart.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/shop/store/ShopController.h"
#include "client/sdk/purchase/PlatformPurchaseModule.h"
#include "client/sdk/purchase/PurchaseFlow.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/WaitingMaskView.h"
#include "config/enums/Token.h"

namespace client {
namespace {

constexpr int32_t FewDrops = 21; // 6 yuan
constexpr int32_t BagOfDrops = 22;
constexpr int32_t FirstFewDrops = 120; // 60, doubled the first time

struct PurchaseTest : SdkTest {
    static int32_t Drops() { return TokenController::Instance().GetToken(config::Token{1}); }
    static bool IsMasked() { return WaitingMaskView::HasKey(PurchaseFlow::IABPurchaseMaskTag); }
    static size_t Processing() { return PlayerController::Instance().GetAllProcessingSku().size(); }

    void Buy(int32_t commodity = FewDrops) {
        platform.PurchaseByMoney(commodity, [this](const StuffData::Stuffs&) { shipments++; });
        game.Settle();
    }
    void SilenceStore() {
        host.silent = {"IabRepository.iabPurchase", "IabRepository.queryPurchase", "IOS_PlatformPurchase"};
    }
    void UseStore(const std::string& name) {
        SdkSettings::Instance().PurchaseModule = name;
        platform.InitPurchaseModule();
        game.Settle();
    }

    const int32_t dropsBefore = Drops();
    int shipments = 0;
};

struct EveryStoreTest : PurchaseTest, testing::WithParamInterface<const char*> {
    EveryStoreTest() { UseStore(GetParam()); }
};
INSTANTIATE_TEST_SUITE_P(Stores, EveryStoreTest,
                         testing::Values("NVAssemblePurchase", "NVPurchase", "NVTWPurchase", "NVIOSPurchase",
                                         "NVIOSAbroadPurchase"));

TEST_P(EveryStoreTest, APaidOrderIsShippedOnceAndTracked) {
    EXPECT_TRUE(platform.GetDisplayPrice("moondrops_1").starts_with("¥6")) << platform.GetDisplayPrice("moondrops_1");
    ShopController& shop = ShopController::Instance();
    ASSERT_EQ(shop.Purchase(*shop.GetCommodity(FewDrops), 0, [this](const StuffData::Stuffs&) { shipments++; }),
              PurchaseFailedReason::None);
    game.Settle();
    EXPECT_TRUE(IsMasked());
    game.Tap("PreMessageBoxView/btnYes");
    ASSERT_TRUE(game.RunUntil([&] { return shipments > 0; }));

    const auto events = Events("event_c_order_payment_success");
    ASSERT_EQ(events.size(), 1u);
    EXPECT_EQ(events[0]["properties"]["currency_num"].AsInt(), 600);
    EXPECT_EQ(events[0]["properties"]["currency_type"].AsString(), "CNY");
    EXPECT_TRUE(events[0]["properties"]["is_first_pay"].AsBool());
    EXPECT_EQ(shipments, 1);
    EXPECT_EQ(Drops() - dropsBefore, FirstFewDrops);
    EXPECT_FALSE(IsMasked());
    EXPECT_EQ(Processing(), 0u);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_P(EveryStoreTest, NoMaskStaysAfterARefusalCancellationOrFailure) {
    for (int round = 0; round < 2; round++) {
        game.RefuseNext("CreateIabOrder");
        Buy();
        EXPECT_FALSE(IsMasked());
        Buy();
        game.Tap("PreMessageBoxView/btnNo");
        EXPECT_FALSE(IsMasked());
    }
    SilenceStore();
    Buy();
    Reply("OnIABPurchaseFailedCallback", "not JSON");
    EXPECT_FALSE(IsMasked());
    EXPECT_EQ(Processing(), 0u);
    EXPECT_EQ(shipments + Drops() - dropsBefore, 0);
}

TEST_F(PurchaseTest, TheStoreGetsTheOrderInFen) {
    Buy();
    const Json request = host.LastJson("IabRepository.iabPurchase");
    EXPECT_EQ(request.Size(), 17u);
    EXPECT_EQ(request["price"], Json("600"));
    EXPECT_EQ(request["cnyPrice"], Json(600));
    EXPECT_EQ(request["cpOrderId"].AsString(), platform.OrderId());
}

TEST_F(PurchaseTest, SilenceEndsInADialogThatRestarts) {
    SilenceStore();
    Buy();
    game.PassServerTime(170);
    EXPECT_FALSE(game.IsOpen("MessageBoxView"));
    game.PassServerTime(12);
    game.Tap("MessageBoxView/btnOnlyYes");
    EXPECT_FALSE(IsMasked());
    EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen("LoginView"); }));
}

TEST_F(PurchaseTest, AnOlderOrdersShipmentDoesNotEndTheCurrentPurchase) {
    SilenceStore();
    Buy();
    const std::string older = platform.OrderId();
    Reply("OnIABPurchaseCancelledCallback");
    Buy(BagOfDrops);
    game.Command("pay " + older);
    EXPECT_EQ(Drops() - dropsBefore, FirstFewDrops);
    EXPECT_EQ(shipments, 0);
    EXPECT_TRUE(IsMasked());
    game.Command("pay " + platform.OrderId());
    EXPECT_EQ(shipments, 1);
    EXPECT_FALSE(IsMasked());
}

enum class Shipment { BeforeLogin, DuringLogin, AfterLogin };
struct InterruptedPurchaseTest : PurchaseTest, testing::WithParamInterface<Shipment> {};
INSTANTIATE_TEST_SUITE_P(Shipped, InterruptedPurchaseTest,
                         testing::Values(Shipment::BeforeLogin, Shipment::DuringLogin, Shipment::AfterLogin));

TEST_P(InterruptedPurchaseTest, IsGrantedExactlyOnce) {
    SilenceStore();
    Buy();
    const std::string order = platform.OrderId();
    const auto pay = [&] { game.Command("pay " + order); };
    Reply("OnIABPurchaseSuccess");
    Restart();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("LoginView"); }));
    if (game.RunUntil([&] { return game.IsOpen("AnnouncerView"); }, 1)) game.Tap("AnnouncerView/ButtonClose");
    if (GetParam() == Shipment::BeforeLogin) pay();
    game.LogIn(GetParam() == Shipment::DuringLogin ? pay : std::function<void()>());
    if (GetParam() == Shipment::AfterLogin) pay();
    game.Run(2);
    EXPECT_EQ(Drops() - dropsBefore, FirstFewDrops);
    EXPECT_EQ(CharacterController::Instance().TotalChargeAmount(), 6);
    EXPECT_EQ(shipments, 0); // the callback belonged to the old session
    EXPECT_EQ(Processing(), 0u);
    EXPECT_FALSE(IsMasked());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// Two orders outlive their session. The first is shipped while somebody else plays here; the second never is, although
// the store keeps saying that it was paid.
TEST_F(PurchaseTest, AnOrderThatNeverComesDoesNotHoldUpThePlayer) {
    const int64_t buyer = game.PlayerID();
    UseStore("NVTWPurchase");
    SilenceStore();
    Buy();
    const std::string first = platform.OrderId();
    game.LogInAgain();
    Buy(BagOfDrops);

    game.ChangePlayer();
    ASSERT_NE(game.PlayerID(), buyer);
    game.Command("pay " + first);
    EXPECT_THROW(game.Command("pay " + first), std::exception);
    EXPECT_EQ(Processing(), 0u);
    game.ChangePlayer();
    ASSERT_EQ(game.PlayerID(), buyer);
    EXPECT_EQ(Drops() - dropsBefore, FirstFewDrops);

    for (int login = 1; login <= 2; login++) {
        EXPECT_EQ(PlayerController::Instance().GetAllProcessingSku(),
                  (std::map<std::string, int32_t>{{"moondrops_2", BagOfDrops}}));
        Reply("OnIABPurchaseSuccess", R"({"sku": "moondrops_2"})");
        EXPECT_TRUE(IsMasked());
        game.PassServerTime(11);
        EXPECT_TRUE(game.RunUntil([] { return !IsMasked(); }));
        game.PassServerTime(200);
        EXPECT_FALSE(game.IsOpen("MessageBoxView"));
        game.LogInAgain();
    }
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(PurchaseTest, APaymentReportedAfterARestartIsRecoveredOnlyForItsOwner) {
    const auto reportPaid = [this](std::string_view sku) {
        const Json extra(Json::Object{{"payStatus", 1}, {"sku", sku}});
        Reply("OnIABPurchaseSuccess", Json(Json::Object{{"extra", extra.Write()}}).Write());
    };
    UseStore("NVIOSPurchase");
    SilenceStore();
    Buy();
    game.LogInAgain();

    game.RefuseNext("CreateIabOrder");
    reportPaid("moondrops_1");
    EXPECT_FALSE(IsMasked());
    reportPaid("moondrops_1");
    EXPECT_TRUE(game.RunUntil([&] { return Drops() - dropsBefore == FirstFewDrops; }));
    EXPECT_EQ(Processing(), 0u);
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    game.ReturnToHall();

    reportPaid("moondrops_2");
    EXPECT_FALSE(IsMasked());
    const int orders = game.RequestCount("CreateIabOrder");
    Buy(BagOfDrops);
    EXPECT_EQ(game.RequestCount("CreateIabOrder"), orders);
    EXPECT_TRUE(game.IsOpen("MessageBoxView"));
}

struct PricedStore final : PlatformPurchaseModule {
    using PlatformPurchaseModule::PlatformPurchaseModule;
    std::string GetDisplayPrice(const std::string& sku) const override { return DetailOf(sku).Price; }
    bool IABPurchase(const OrderState&) override { return false; }
    void OnIABPurchaseSuccess(const Json&) override {}
    void OnIABPurchaseCancelledCallback(const Json&) override {}
};

TEST_F(PurchaseTest, APriceQueryEndsOnceWithItsLastReplyOfAnyKind) {
    PurchaseFlow& flow = platform.Purchases();
    EXPECT_FALSE(flow.TryGetPurchaseModule<PlatformPurchaseModule>());
    host.silent = {"IabRepository.querySkuDetails"};
    flow.InitPurchaseModule(std::make_unique<PricedStore>(flow));
    int answers = 0;
    platform.QuerySkuDetails([&] { answers++; });
    const size_t products = host.LastJson("IabRepository.querySkuDetails")["sku"].AsArray().size();
    ASSERT_GT(products, 1u);

    Reply("OnIABQuerySkuDetailSuccess", R"({"sku": "moondrops_1", "displayPrice": "$0.99"})");
    for (size_t i = 1; i < products; i++) {
        EXPECT_EQ(answers, 0);
        Reply(i % 2 ? "OnIABPurchaseFailedCallback" : "OnIABQuerySkuDetailFailed");
    }
    EXPECT_EQ(answers, 1);
    Reply("OnIABQuerySkuDetailFailed");
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(platform.GetDisplayPrice("moondrops_1"), "$0.99");
    EXPECT_EQ(platform.GetDisplayPrice("moondrops_2"), "");

    flow.TryGetPurchaseModule<PlatformPurchaseModule>()->TraversePurchases();
    EXPECT_EQ(host.lastArgs["CallExtensionFunc"].at(0).Unbox<int32_t>(), 8);
    Reply("OnTraversePurchasesSuccess", R"({"payExtra": {"note": 1}})");
}

TEST_F(PurchaseTest, TheChannelWithoutCancelRepliesUnmasksAfterFiveSeconds) {
    host.channel = "jiuyou";
    SilenceStore();
    Buy();
    EXPECT_TRUE(IsMasked());
    game.PassServerTime(6);
    EXPECT_FALSE(IsMasked());
    game.PassServerTime(180);
    EXPECT_FALSE(game.IsOpen("MessageBoxView")); // perhaps the player has cancelled
    game.Command("pay " + platform.OrderId());
    EXPECT_EQ(shipments, 1);
}

} // namespace
} // namespace client
