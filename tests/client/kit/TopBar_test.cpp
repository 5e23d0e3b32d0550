// The resource bars, and the window that sells energy.
#include "client/features/items/topbar/views/TopBar.h"

#include "client/features/items/fly/FlyEffect.h"
#include "client/features/items/fly/FlyEvents.h"
#include "client/features/items/fly/FlyTokenDataManager.h"
#include "client/features/items/tokens/TokenModel.h"
#include "client/features/items/topbar/TopBarEvents.h"
#include "client/features/items/topbar/views/FodderTips.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/shop/purchase/views/ButtonPurchase.h"
#include "client/features/shop/purchase/views/EnergyPurchaseWnd.h"
#include "client/kit/KitTest.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelManager.h"
#include "framework/reddot/RPath.h"

namespace client {
namespace {

using ui::General::UI_FodderBar;
using ui::General::UI_TopBar;
using ui::General::UI_TopBarCom;

// Checks that the resource bars match what the player holds, through every way the amounts change:
// grants, costs, console commands, flights and pending gains. A row is placed on the root and
// given entries by RefreshView, after which its bars follow the holdings by themselves or on an
// event. Num gives a bar's amount and m_txtNum the text on show, which can lag behind while the
// bar counts up. The energy window's tests use the same fixture and also count the requests sent.
struct TopBarTest : KitTest {
    // "Type:id" of each bar, from the left.
    static std::string Order(const UI_TopBarCom& row) {
        std::string order;
        for (const auto& child : row.m_topBarListe->Children()) {
            const StuffData& stuff = *child->As<UI_FodderBar>()->Stuff();
            order += Format("{0}:{1} ", stuff.Type, stuff.ID);
        }
        return order;
    }
    static UI_FodderBar& Bar(const UI_TopBarCom& row, Token token) {
        // For tokens that the row has a bar for, as the result of the lookup is dereferenced at
        // once.
        return *row.GetFodder(GoodsType::Token, static_cast<int32_t>(token));
    }
    Ref<UI_TopBarCom> ShowBars(StuffData::Stuffs entries) {
        const auto row = Place<UI_TopBarCom>();
        row->RefreshView(std::move(entries));
        return row;
    }
};

TEST_F(TopBarTest, BarsFollowTheEntriesInOrderAndStayInsideTheRow) {
    const auto fodder = Item(GoodsType::Fodder, 1, 0);
    // Gold is listed twice but gets one bar, at its first place. The weapon gets none and leaves a
    // line in the log.
    const auto row = ShowBars({Item(Token::Gold, 0), fodder, Item(Token::Gold, 5), Item(GoodsType::Weapon, 1, 1)});
    EXPECT_EQ(Order(*row), "Token:2 Fodder:1 ");
    EXPECT_TRUE(game.HasLogged("未处理的类型"));
    row->RefreshView(
        {fodder, Item(Token::Energy, 0), Item(Token::Gem, 0), Item(Token::Gold, 0), Item(Token::CompeteCoin, 0)});
    EXPECT_EQ(Order(*row), "Fodder:1 Token:11 Token:1 Token:2 Token:3 ");
    // Takes the right edge of the last bar in root coordinates. With five bars they have to share
    // the row's width; the 1 allows for rounding.
    EXPECT_LE(Bar(*row, Token::CompeteCoin).LocalToRoot({Bar(*row, Token::CompeteCoin).Width(), 0}).x,
              row->Width() + 1);
    // An empty list changes nothing: the five bars stay.
    row->RefreshView(StuffData::Stuffs());
    EXPECT_EQ(row->m_topBarListe->NumChildren(), 5);

    // Fodder 1 has the id of the gems.
    row->RefreshToken();
    // A lookup by id alone would mix up the two bars, so the type has to count as well. The fodder
    // must show its own 500, not the gems.
    EXPECT_EQ(row->GetFodder(GoodsType::Fodder, 1)->Num(), 500);
    EXPECT_EQ(Bar(*row, Token::Energy).m_txtNum->ParsedText(), Format("{0}/100", Owned(Token::Energy)));
    EXPECT_EQ(row->GetFodder(GoodsType::Fodder, 1)->m_txtNum->ParsedText(), "500");
}

TEST_F(TopBarTest, ATapBesideTheBarsClosesAPopup) {
    EnergyPurchaseWnd::Show();
    game.Run(0.5);
    const Vector2 bar = game.Find("EnergyPurchaseWnd/topBarListe/0")->GetMiddlePos();
    // The point is level with the bar but to its left. The empty part of the row must let the tap
    // through to the background, while the bar itself keeps it.
    EXPECT_EQ(ui::Root::Inst().HitTest({100, bar.y})->Name(), "BlackBackground");
    EXPECT_NE(ui::Root::Inst().HitTest(bar)->Name(), "BlackBackground");
}

TEST_F(TopBarTest, BarsFollowTheHoldingsAlsoAfterBeingUnboundAndShownAgain) {
    const StuffData::Stuffs entries{Item(Token::Gem, 0), Item(GoodsType::Fodder, 1, 0), Item(Token::Energy, 0)};
    const auto row = ShowBars(entries);
    for (int round = 1; round <= 2; round++) {
        Grant({Item(Token::Gem, 5), Item(GoodsType::Fodder, 1, 7)});
        game.Run(0.1);
        EXPECT_EQ(Bar(*row, Token::Gem).Num(), Owned(Token::Gem));
        game.Command("give $player Fodder 1 2"); // redraws no other bar, as the gems did
        // Each round adds 7 by the grant and 2 by the command, so 509 and then 518. A bar that
        // kept its old listener or lost its new one after UnInit would show in the second round.
        EXPECT_EQ(row->GetFodder(GoodsType::Fodder, 1)->Num(), 500 + 9 * round);
        row->UnInit();
        row->RefreshView(entries);
    }
    game.Tap(*Bar(*row, Token::Energy).m_btnAdd);
    EXPECT_TRUE(game.IsOpen("EnergyPurchaseWnd"));
}

TEST_F(TopBarTest, AFlightHoldsTheBarsBackAndThenCountsThemUp) {
    const auto row = ShowBars({Item(Token::Gem, 0), Item(Token::Gold, 0)});
    // Read before the grant, since the bar has to keep showing this amount while the gold is in
    // the air.
    const int32_t gold = Owned(Token::Gold);
    Grant({Item(Token::Gold, 300), Item(Token::Gem, 4)});
    FlyEffect::PlayToken(Token::Gold, 300);
    game.Run(0.3);
    EXPECT_EQ(Bar(*row, Token::Gold).Num(), gold);
    ASSERT_TRUE(game.RunUntil([&] { return Bar(*row, Token::Gold).IsPlaying(); }, 5));
    // Num already gives the final amount when the count-up starts; just the text is still on its
    // way.
    EXPECT_EQ(Bar(*row, Token::Gold).Num(), gold + 300);
    game.Run(2);
    EXPECT_FALSE(Bar(*row, Token::Gold).IsPlaying());
    EXPECT_EQ(Bar(*row, Token::Gem).Num(), Owned(Token::Gem)) << "the gems didn't fly, but must not stay stale";
}

TEST_F(TopBarTest, OverlappingCountUpsContinueFromTheShownAmountAndNeverOvershoot) {
    const auto row = ShowBars({Item(Token::Energy, 0)});
    UI_FodderBar& bar = Bar(*row, Token::Energy);
    const int32_t owned = Owned(Token::Energy);
    // The bar is about to be set 80 below the holdings, which must not make it negative.
    ASSERT_GE(owned, 80);
    bar.SetNum(owned - 80);
    int32_t shown = owned - 80;
    // The two gains add up to 100, but the bar is just 80 short. It has to stop at the amount
    // owned and not add the gains blindly.
    for (const int32_t gain : {50, 50}) {
        // This row has no bar for gold, so the event must leave the energy bar alone.
        EventDispatcher::TriggerEvent(ViewEventDef::FlyEffect, Item(Token::Gold, 1).Get());
        EventDispatcher::TriggerEvent(ViewEventDef::FlyEffect, Item(Token::Energy, gain).Get());
        // Eight steps of 0.05 make 0.4 seconds before the next gain comes in.
        for (int i = 0; i < 8; i++) {
            game.Run(0.05);
            // The text reads like "45/100"; stoi stops at the slash and gives the 45.
            const int32_t now = std::stoi(bar.m_txtNum->ParsedText());
            // The number may stand still or rise by up to 11 in a step, but not fall. A second
            // count-up that started from anywhere but the shown amount would break one of the two
            // limits.
            EXPECT_TRUE(now >= shown && now < shown + 12) << shown << " -> " << now;
            shown = now;
        }
    }
    game.Run(1);
    EXPECT_EQ(std::stoi(bar.m_txtNum->ParsedText()), owned);
}

TEST_F(TopBarTest, GainsThatHaveYetToFlyAreLeftOutAndForgottenAtLogout) {
    const auto row = ShowBars({Item(Token::Gold, 0)});
    // The two entries, 20 + 30, add up to the 50 granted below, so the bar shows the holdings
    // without them.
    FlyTokenDataManager::Instance().AddData({GoodsType::Token, 2, 20});
    FlyTokenDataManager::Instance().AddData({GoodsType::Token, 2, 30});
    Grant({Item(Token::Gold, 50)});
    row->RefreshToken();
    game.Run(0.2);
    EXPECT_EQ(Bar(*row, Token::Gold).Num(), Owned(Token::Gold) - 50);
    row->Dispose();
    game.LogInAgain();
    // If pending entries outlived the logout, the next player's bar would be short by amounts that
    // never fly.
    EXPECT_FALSE(FlyTokenDataManager::Instance().Contains(GoodsType::Token, 2));
}

TEST_F(TopBarTest, TheWindowTopBarShowsPremiumCoinsOnlyWhileThePlayerHasSome) {
    TokenController::Instance().SetToken(Token::VorlaCoin, 0);
    const auto top = Place<UI_TopBar>();
    top->Init(true);
    top->SetSettingVisible(true);
    top->InitBar({Token::Gem}, true);
    EXPECT_FALSE(top->m_VorlaCoinBar->IsShown());
    Grant({Item(Token::VorlaCoin, 3)});
    // The coins' bar is brought up by this event after the grant. Spending the coins below hides
    // it again without one.
    EventDispatcher::TriggerEvent(EventDef::RefreshTopBar);
    EXPECT_TRUE(top->m_VorlaCoinBar->IsShown());
    EXPECT_EQ(top->m_VorlaCoinBar->Num(), 3);
    SettlementController::Instance().CostStuff(*Item(Token::VorlaCoin, 3), config::ItemChangeReason::ShopConsume);
    EXPECT_FALSE(top->m_VorlaCoinBar->IsShown());

    RedPointController::Instance().InActive(RPath::BtnSetting); // on while an announcement is unread
    for (const bool isOn : {true, false}) {
        // Switches the dot of the announcement button inside the settings, not that of the
        // settings button itself, which has to follow the one below it. The index is compared with
        // the bool as 1 or 0.
        RedPointController::Instance().Active(RPath::BtnSetting_BtnAnnouncer, isOn);
        EXPECT_EQ(top->m_BtnSetting->m_CtrlNew->SelectedIndex(), isOn);
    }
}

using EnergyWindowTest = TopBarTest;

TEST_F(EnergyWindowTest, EnergyIsBoughtRefusedAndSoldOut) {
    const int32_t energy = Owned(Token::Energy);
    const int32_t gems = Owned(Token::Gem);
    EnergyPurchaseWnd::Show();
    // The first purchase is turned down. It costs no gems and uses up none of the day's three, as
    // the first text in the loop shows.
    game.RefuseNext("PurchaseEnergy");
    game.Tap("BtnPay");
    EXPECT_EQ(Owned(Token::Gem), gems);
    game.BackOutUntil([&] { return !game.IsOpen("MessageBoxView"); });

    for (const char* left : {"3 left today", "2 left today", "1 left today"}) {
        EXPECT_EQ(game.Text("TxtPurchaseEnergyTimes"), left);
        game.Tap("BtnPay");
    }
    game.Tap("BtnPay");
    // Five taps but four requests: one refused, three that succeed, and a last one that the client
    // stops itself with a tip.
    EXPECT_EQ(game.RequestCount("PurchaseEnergy"), 4);
    EXPECT_TRUE(game.IsOpen("TipsView"));
    // Time for the energy to fly and the bar to count up before its text is read.
    game.Run(4);
    // The three purchases together bring 150 energy for 60 gems.
    EXPECT_EQ(game.Text("Topbar/txtNum"), Format("{0}/100", energy + 150));
    EXPECT_EQ(Owned(Token::Gem), gems - 60);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(EnergyWindowTest, AnAdvertGivesEnergyAndTheNextOneWaitsForItsCountdown) {
    // Worked out before the advert, as the holdings change once it has been watched.
    const int32_t energy = Owned(Token::Energy) + TokenController::Instance().EnergyAdvertisingRecoveryNumber();
    EnergyPurchaseWnd::Show();
    game.Tap("BtnADFree");
    game.Run(5.5);
    game.Tap("AdvertisingView/BtnClose");
    game.Run(4);
    EXPECT_EQ(game.Text("Topbar/txtNum"), Format("{0}/100", energy));
    EXPECT_FALSE(game.Find("EnergyPurchaseWnd/TxtCD")); // the day's only advert is used up
    EXPECT_EQ(game.HoldingsDifferences(), "");

    // Sets the client's count for the day back to 0, so an advert is on offer again. What then
    // holds it back is the countdown since the last one.
    ModelManager::Instance().GetModel<TokenModel>()->AdvertisingGainEnergyTimesToday = 0;
    game.Run(0.1);
    EnergyPurchaseWnd::Show();
    EXPECT_TRUE(game.RunUntil([&] { return game.Find("EnergyPurchaseWnd/TxtCD") != nullptr; }, 1));
    game.Tap("BtnADFree");
    EXPECT_FALSE(game.IsOpen("AdvertisingView"));
    // One second more than the countdown lasts, so that it has surely run out.
    game.PassServerTime(TokenController::Instance().AdsBonusCDTime() + 1);
    game.Run(2);
    EXPECT_FALSE(game.Find("EnergyPurchaseWnd/TxtCD"));
}

TEST_F(EnergyWindowTest, WithoutEnoughGemsNothingIsSent) {
    // Nine gems are too few for a purchase. The client has to notice this by itself and name what
    // is missing, without asking the server.
    TokenController::Instance().SetToken(Token::Gem, 9);
    EnergyPurchaseWnd::Show();
    game.Tap("BtnPay");
    game.Run(0.3);
    EXPECT_EQ(game.RequestCount("PurchaseEnergy"), 0);
    EXPECT_TRUE(game.Shows(Item(Token::Gem, 1)->Name()));
}

TEST_F(EnergyWindowTest, TheBarsTipOpensWithinTheScreenAndClosesOnATapElsewhere) {
    EnergyPurchaseWnd::Show();
    game.Tap("Topbar/descBtn");
    game.Run(0.5);
    const ui::Element* tip = game.Find("Topbar/tips");
    ASSERT_TRUE(tip);
    // The tip's right edge in root coordinates; it mustn't stick out of the screen, give or take
    // half a unit.
    EXPECT_LE(tip->LocalToRoot({tip->Width(), 0}).x, ui::Root::Inst().Width() + 0.5f);
    EXPECT_TRUE(game.Shows("Fully sleepy"));
    ModelManager::Instance().GetModel<TokenModel>()->SetToken(Token::Energy, 3); // without asking the server
    // The tip stays open while the energy drops, and has to change its text by itself within this
    // time.
    game.Run(1.2);
    EXPECT_TRUE(game.Shows("Next point in"));
    game.Tap("BtnADFree");
    game.Run(0.5);
    EXPECT_FALSE(game.Find("Topbar/tips"));
}

} // namespace
} // namespace client
