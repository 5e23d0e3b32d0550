// The hall's shop page, the canteen and the small purchase windows, by touch.
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/GiftPack.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/shop/offers/views/OfferCard.h"
#include "client/features/shop/purchase/CommodityHelper.h"
#include "client/features/shop/purchase/views/GiftPackPopupView.h"
#include "client/features/shop/purchase/views/QuickPurchaseView.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/features/shop/store/StoreEvents.h"
#include "client/features/shop/store/views/CanteenView.h"
#include "client/features/shop/store/views/CommodityDecorators.h"
#include "client/features/shop/store/views/ShopPages.h"
#include "client/support/GameTest.h"
#include "platform/ui/Element.h"
#include "platform/ui/List.h"
#include "platform/ui/Loader.h"
#include "platform/ui/Package.h"
#include "platform/ui/ScrollPane.h"

namespace client {
namespace {

// Reads the count anew at each call, so a test keeps the number from before an action and compares
// it with a second call afterwards.
int32_t Held(config::Token token) {
    return TokenController::Instance().GetToken(token);
}

// The page's first label: a line with the countdown, then the cells of the commodities 1, 2 and 3, and two that change.
struct ShopPageTest : AdvancedTest {
    // Tests built on this fixture start on the shop page. Those of ShopWindowsTest start without
    // it and open their windows themselves.
    ShopPageTest() {
        game.Tap("BtnShopView");
        game.Run(1); // until the page stands still
    }

    // The first two entries of the list are no commodities, hence the 2: Cell(0, "txtFree") gives
    // "ListShopType/2/txtFree", and Cell(3) gives "ListShopType/5", the first that changes.
    std::string Cell(int index, std::string_view member = {}) {
        return "ListShopType/" + std::to_string(index + 2) + (member.empty() ? "" : "/" + std::string(member));
    }
};

TEST_F(ShopPageTest, AFreeGiftIsReceivedOnceAndThenSoldOut) {
    const int32_t gold = Held(config::Token::Gold);
    EXPECT_TRUE(game.Find(Cell(0, "txtFree")));
    game.Tap(Cell(0));
    game.Tap("yesBtn");
    EXPECT_EQ(Held(config::Token::Gold), gold + 1000);
    EXPECT_TRUE(game.Find(Cell(0, "txtPurchased")));
    // Taken after the gift was received, so the tap on the sold-out cell must leave this number as
    // it is.
    const int purchases = game.RequestCount("Purchase");
    game.Tap(Cell(0));
    EXPECT_FALSE(game.IsOpen("GeneralPurchasePopupView"));
    EXPECT_EQ(game.RequestCount("Purchase"), purchases);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// A new day may bring the same goods to this cell, and then the window may stay open. So the test
// lets up to 20 days pass until the offer is gone, and requires the same title as long as the
// window is open.
TEST_F(ShopPageTest, AnOfferClosesWhenItsGoodsAreGone) {
    const std::string changing = Cell(3);
    for (int day = 0; day < 20; day++) {
        // Taps in the first round only, since later rounds are reached with the window still open.
        if (!game.IsOpen("GeneralPurchasePopupView")) game.Tap(changing);
        const std::string name = game.Text("GeneralPurchasePopupView/txtTitle");
        game.PassServerTime(86400);
        game.Run(1);
        if (!game.IsOpen("GeneralPurchasePopupView")) {
            // The player has to be told that this commodity has been taken off the shelves, and
            // not just lose the window.
            EXPECT_TRUE(game.Shows("这件商品已经下架"));
            return;
        }
        ASSERT_TRUE(game.Text("GeneralPurchasePopupView/txtTitle") == name) << "the offer has become another";
    }
    FAIL() << "an offer of yesterday is still open";
}

TEST_F(ShopPageTest, ADoubleTapBuysOnceAndALostConnectionLosesNothing) {
    const int32_t gems = Held(config::Token::Gem);
    game.Tap(Cell(2));
    // Both clicks are fired before the game settles, so the second arrives while the first
    // purchase is still under way. One purchase costs 10 gems, and a second would show as 20 and
    // as 2/2 in the limit.
    for (int tap = 0; tap < 2; tap++) game.Find("btnPurchase")->FireClick();
    game.Settle();
    game.Tap("yesBtn");
    EXPECT_EQ(Held(config::Token::Gem), gems - 10);
    EXPECT_NE(game.Text(Cell(2, "limitNum")).find("1/2"), std::string::npos);

    game.Tap(Cell(2));
    game.Find("btnPurchase")->FireClick();
    // The line is cut right after the click. Whether this purchase went through is left open, as
    // the check is that no difference in the holdings remains.
    game.Command("cut");
    game.Run(5);
    game.Settle();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ShopPageTest, ADoubleTapPaysOnceWithMoneyAndWithAnAdvert) {
    // Looks the element up once and clicks it twice with nothing in between, so that the second
    // click can't be stopped by a window the first has had time to open.
    const auto tapTwice = [&](const std::string& path) {
        ui::Element& cell = *game.Find(path);
        for (int tap = 0; tap < 2; tap++) cell.FireClick();
        game.Settle();
    };
    const int32_t milk = FodderController::Instance().GetCount(1);
    tapTwice(Cell(1));
    // Up to two adverts are watched to the end, so that a second one, if the double tap started
    // it, would pay out too and break the milk + 100 below.
    for (int advert = 0; advert < 2 && game.IsOpen("AdvertisingView"); advert++) {
        game.Run(5.5);
        game.Tap("AdvertisingView/BtnClose");
        game.Run(0.5);
    }
    game.ReturnToHall();
    EXPECT_EQ(FodderController::Instance().GetCount(1), milk + 100);

    game.Tap("listTypeLabel/1");
    const int32_t gems = Held(config::Token::Gem);
    tapTwice("ListCommodity/0");
    // Confirms a second order as well if there is one, so that paying twice would show in the gems
    // and not stay hidden behind an open question.
    for (int order = 0; order < 2 && game.IsOpen("PreMessageBoxView"); order++) {
        game.Tap("PreMessageBoxView/btnYes");
        game.Run(2);
    }
    game.ReturnToHall();
    EXPECT_EQ(Held(config::Token::Gem), gems + 120); // twice as many the first time
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ShopPageTest, GemsBringNewGoodsAfterAQuestion) {
    const int32_t gems = Held(config::Token::Gem);
    // Reads the ids of shop 1 from the controller at every call, in their order, so the same goods
    // in another order also count as new.
    const auto changing = [] {
        std::vector<int32_t> ids;
        for (const Ref<Commodity>& commodity : ShopController::Instance().GetShop(1)->Commodities)
            ids.push_back(commodity->ID);
        return ids;
    };
    std::vector<int32_t> seen = changing();
    // The costs are totals measured from the gems at the start, so the second refresh is compared
    // with gems - 30.
    for (const int32_t cost : {10, 30}) { // 10, and then 20 more
        game.Tap("BtnRefreshManually");
        game.Tap("btnYes");
        EXPECT_EQ(Held(config::Token::Gem), gems - cost);
        // Compares the goods now on sale with those of the round before, and stores the new ones
        // in seen for the next round.
        EXPECT_NE(changing(), std::exchange(seen, changing()));
    }
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ShopPageTest, MoneyBuysAtOnceAndATapOnAPacksContentsOnlyExplainsThem) {
    game.Tap("listTypeLabel/1");
    const int32_t gems = Held(config::Token::Gem);
    game.Tap("ListCommodity/0");
    game.Tap("PreMessageBoxView/btnYes");
    // The reward arrives some time after the confirmation, and the tap on yesBtn needs its window,
    // so the test stops here if it doesn't come.
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GeneralRewardView"); }));
    game.Tap("yesBtn");
    // At least 60, because a first purchase may bring double, as in the test of the double tap,
    // where it is 120.
    EXPECT_GE(Held(config::Token::Gem), gems + 60);

    const int requests = game.RequestCount("Purchase");
    game.Tap("ShopType2/ListCommodity/0/ListStuff/0");
    // Closes whatever the tap has opened until the page with its arrow can be found again. The
    // count of purchases then shows that nothing was bought.
    EXPECT_TRUE(game.BackOutUntil([&] { return game.Find("ShopType2/BtnNext") != nullptr; }));
    EXPECT_EQ(game.RequestCount("Purchase"), requests);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ShopPageTest, ItOnlyShowsWhatItWasAskedFor) {
    game.Tap("BtnAdventure");
    // Sent while the shop page is not on screen, so the request has to be kept until the page
    // opens.
    SendViewCmd(UICMD::ShopMainJumpTo, 2, 3);
    game.Tap("BtnShopView");
    game.Run(1);
    EXPECT_TRUE(game.Find("ShopType2"));
    // Looks the list up at each call, because the page is left and entered again between the
    // readings.
    const auto page = [&] {
        return dynamic_cast<ui::List&>(*game.Find("ShopType2/ListCommodity")).ScrollPane()->CurrentPageX();
    };
    const int first = page();
    EXPECT_GT(first, 0) << "it opens at the offer with a red dot";
    game.Tap("ShopType2/BtnPre");
    game.Run(1);
    // A refresh must leave the player on the page just turned to, first - 1, while a new visit
    // through the label below starts at first again.
    SendViewCmd(UICMD::RefreshShop);
    game.Run(1);
    EXPECT_EQ(page(), first - 1);
    game.Tap("listTypeLabel/0");
    EXPECT_FALSE(game.Find("ShopType2"));
    game.Tap("listTypeLabel/1");
    EXPECT_EQ(page(), first);
    game.Tap("listTypeLabel/0");
    // An unknown label must be ignored, so the cells of the first label are still there.
    SendViewCmd(UICMD::RefreshShopLabel, 99); // there is no such label
    EXPECT_TRUE(game.Find(Cell(0)));
}

// A reused cell shows nothing of the pack before.
TEST_F(ShopPageTest, CellsShowWhatAPackHolds) {
    constexpr int32_t Parcel = 31, Hero = 121, WithoutFixedContents = 86;
    const auto commodity = [](int32_t id) { return ShopController::Instance().GetCommodity(id).Get(); };
    const auto iconOf = [](const ui::Component& reward) { return reward.GetChild<ui::Loader>("LoaderIcon")->Url(); };

    const Ref<ui::Component> heroCell = ui::Package::Create("ShopView", "Commodity3");
    CommodityDecoratorFactory::Generate(3, heroCell)->SetCommodity(commodity(Hero));
    const auto rewards = heroCell->GetChild<ui::List>("ListStuff");
    // The next line takes the second of these rewards, so a wrong number has to stop the test
    // here.
    ASSERT_EQ(rewards->NumItems(), 4);
    EXPECT_NE(iconOf(*rewards->GetChildAt(1)->AsComponent()).find("Token_Gold"), std::string::npos);

    const Ref<ui::Component> parcelCell = ui::Package::Create("ShopView", "PackageShopCommodity");
    const auto parcel = ComponentDecorator::Create<PackageCommodityDecorator>(parcelCell);
    // The same cell is filled twice. Pack 86 comes last and must show its own icon, where the
    // parcel's first reward would remain if the cell kept it.
    for (const int32_t id : {Parcel, WithoutFixedContents}) parcel->SetCommodity(commodity(id));
    EXPECT_EQ(iconOf(*parcelCell->GetChild<ui::Component>("ComPack")->GetChild<ui::Component>("ComReward1")),
              commodity(WithoutFixedContents)->StuffData->Icon(IconType::MediumIcon));
}

using ShopWindowsTest = AdvancedTest;

TEST_F(ShopWindowsTest, TheCanteenTakesItsOwnCurrency) {
    CanteenView::Show();
    const int32_t coins = Held(config::Token{3});
    game.Tap("CanteenView/ListShopType/1");
    game.Tap("btnPurchase");
    game.Tap("yesBtn");
    EXPECT_EQ(Held(config::Token{3}), coins - 80);
    // Leads from the canteen to the other shops, so the first press of back must return to the
    // canteen and the second must close it.
    CanteenView::JumpTo(config::ShopType::Shop, 1, 1);
    game.PressBack();
    EXPECT_TRUE(game.IsOpen("CanteenView")); // back from the other shops
    game.PressBack();
    EXPECT_FALSE(game.IsOpen("CanteenView"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ShopWindowsTest, AQuickPurchaseTellsItsCallerAndSkipsUnknownCommodities) {
    int bought = 0;
    // Commodity 987654 is unknown and gets no row, which leaves List/0 alone in the window.
    QuickPurchaseView::Show({3, 987654}, [&](int32_t id, const StuffData::Stuffs& items) {
        EXPECT_EQ(id, 3);
        // Adds the number of entries and not their amounts, so one kind of goods counts as 1
        // however many were bought.
        bought += static_cast<int>(items.size());
    });
    EXPECT_FALSE(game.Find("QuickPurchaseView/List/1"));
    // After a refusal the caller must not be told of a purchase, and the row must stay there to be
    // tapped again.
    game.RefuseNext("Purchase");
    game.Tap("List/0/BtnBuy");
    EXPECT_EQ(bought, 0);
    game.Tap("List/0/BtnBuy");
    EXPECT_EQ(bought, 1);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ShopWindowsTest, AGiftPackListsItsContentsInTheirOrder) {
    Commodity& pack = *ShopController::Instance().GetCommodity(32);
    const Ref<StuffData> weapon = StuffFactory::Generate(config::GoodsType::Weapon, 11, 1);
    // Added straight to the pack's contents as the fifth entry, which the window must show at
    // index 4, counted from zero.
    pack.StuffData->Contents.push_back(weapon); // after four things that can be added up
    GiftPackPopupView::Show(pack);
    EXPECT_EQ(game.Text("GiftPackPopupView/listGoods/4/TxtName"), weapon->Name());
}

TEST_F(ShopWindowsTest, AGiftPackIsPaidForAndItsWindowClosesWithTheLastOne) {
    // Goes through the helper for clicks, so the test also covers that a pack gets the gift pack
    // window.
    CommodityHelper::OnCommodityClicked(*ShopController::Instance().GetCommodity(31));
    ASSERT_TRUE(game.IsOpen("GiftPackPopupView"));
    // A refused purchase leaves the window open for another try, and the granted one closes it.
    game.RefuseNext("Purchase");
    game.Tap("btnPurchase");
    EXPECT_TRUE(game.IsOpen("GiftPackPopupView"));
    game.Tap("btnPurchase");
    game.Tap("yesBtn");
    EXPECT_FALSE(game.IsOpen("GiftPackPopupView"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// All but packs that are drawn or chosen from later, and what only a full piggy bank or real money buys.
TEST_F(ShopWindowsTest, EveryCommodityGivesWhatItsWindowShows) {
    using Items = std::map<std::pair<config::GoodsType, int32_t>, int32_t>;
    // Adds up amounts by type and id, so neither order nor division matters: entries of 2 and 3 of
    // one thing equal a single entry of 5.
    const auto sum = [](const StuffData::Stuffs& stuffs) {
        Items items;
        for (const Ref<StuffData>& stuff : stuffs) items[{stuff->Type, stuff->ID}] += stuff->Num;
        return items;
    };
    for (const int offer : {1, 2, 3, 11, 12, 13, 14, 15, 21, 22})
        game.Command("offer $player " + std::to_string(offer));
    for (const char* money : {"Token 1 9999", "Token 2 99999", "Token 7 999", "Token 94 999", "Fodder 201 999"})
        game.Command(std::string("give $player ") + money);
    game.LogInAgain();
    game.ReturnToHall();
    // The ids are gathered before anything is bought, so the loop below doesn't walk through the
    // controller's lists while purchases may change them, and each commodity is looked up again in
    // its turn.
    std::vector<int32_t> ids;
    for (const auto& [id, shop] : ShopController::Instance().GetAllShop())
        for (const Ref<Commodity>& commodity : shop->Commodities) ids.push_back(commodity->ID);
    int bought = 0;
    for (const int32_t id : ids) {
        const Ref<Commodity> commodity = ShopController::Instance().GetCommodity(id).Get();
        const auto* pack = dynamic_cast<const GiftPack*>(commodity->StuffData.Get());
        if (commodity->StuffNum() == 0 || (pack && (pack->HasJackpot() || !pack->ChoiceStuff().empty()))) continue;
        // Taken before the purchase, as it is what the player is promised.
        const Items shown = sum(OfferCard::ContentsOf(*commodity));
        // Where the first price is an advert, the second one is used, so no advert has to be
        // watched here.
        const int32_t price = commodity->IsAdIncentives(0) ? 1 : 0;
        ShopController::Instance().Purchase(*commodity, price, [&](const StuffData::Stuffs& items) {
            EXPECT_EQ(sum(items), shown) << id << " " << commodity->Name();
            bought++;
        });
        // The callback refers to shown and id of this round, so it has to be done before the next
        // one begins.
        game.Settle();
        game.ReturnToHall();
    }
    // The contents are compared inside the callback, which a purchase that fails may never reach.
    // Without this count the test could pass with nothing compared.
    EXPECT_GT(bought, 40);
}

// A purchase fills the page again.
TEST_F(ShopPageTest, ABlockWithTwoShopsKeepsTheChosenOne) {
    const Ref<ui::Element> block = ui::Package::Create("ShopView", "ShopType2");
    const auto shops = ComponentDecorator::Create<ShopTypeBDecorator>(block.Get());
    // The first round starts at shop 3, the first one added, and changes to 7 by the label. After
    // Hide the same two shops are added again, and the block must now start at 7.
    for (int time = 0; time < 2; time++) {
        for (const int32_t shop : {3, 7}) shops->AddShopID(shop);
        EXPECT_EQ(shops->ShopId(), time == 0 ? 3 : 7);
        block->AsComponent()->GetChild("ShopLabel2")->FireClick();
        EXPECT_EQ(shops->ShopId(), 7);
        shops->Hide();
    }
}

} // namespace
} // namespace client
