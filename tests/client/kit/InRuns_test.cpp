// The kit while a run is on: pauses, gains that fly later, and refused jumps.
#include "client/features/items/fly/FlyStuffEffect.h"
#include "client/features/items/fly/FlyTokenDataManager.h"
#include "client/features/items/topbar/BarHelpers.h"
#include "client/features/progress/jump/UiJumper.h"
#include "client/kit/KitTest.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/ScopedPause.h"
#include "client/support/ShownRun.h"

namespace client {
namespace {

// Checks what the kit does while a run is on, which the ShownRun member provides from the start of
// each test until run.Leave(). One test stacks pause holds and drops them again. The other adds
// gains, reads them back as still pending, and has a jump refused before leaving the run.
struct InRunTest : KitTest {
    ShownRun run{game};
};

TEST_F(InRunTest, TheRunStaysPausedUntilTheLastHoldIsDropped) {
    Subscription first = ScopedPause::Hold();
    Subscription second = ScopedPause::Hold();
    first.Cancel();
    EXPECT_TRUE(RogueLikeGame::Instance().IsGamePaused());
    second.Cancel();
    EXPECT_FALSE(RogueLikeGame::Instance().IsGamePaused());

    first = ScopedPause::Hold();
    run.Leave();
    first.Cancel(); // a hold may outlive its run
    EXPECT_FALSE(RogueLikeGame::Instance().IsGamePaused());
}

TEST_F(InRunTest, GainsWaitForTheHallAndJumpsAreRefused) {
    Grant({Item(Token::Gold, 50), Item(Token::Gold, 30)});
    SettlementController::Instance().AddStuffs({Item(Token::Gold, 7)}, config::ItemChangeReason::ShopGain);
    FlyStuffEffect::Instance().PlayRewardEffect({Item(Token::Gem, 4), Item(Token::Gem, 5)});
    FlyTokenDataManager& pending = FlyTokenDataManager::Instance();
    // Gold has id 2, and 50 + 30 = 80. The 7 added as ShopGain don't count as pending.
    EXPECT_EQ(pending.MergeAndRemove(GoodsType::Token, 2).Number, 80);
    // Merge sums 4 + 5 but leaves the entries, so the last line can show that leaving the run
    // drops them.
    EXPECT_EQ(pending.Merge(GoodsType::Token, 1).Number, 9);
    const auto gold = Make<TokenBarHelper>(Token::Gold);
    // Reading has an effect here: the first read leaves out the 80, the next one gives the full
    // amount.
    EXPECT_EQ(gold->Num(), Owned(Token::Gold) - 80);
    EXPECT_EQ(gold->Num(), Owned(Token::Gold));

    EXPECT_FALSE(UiJumper::Jump({.WndType = config::UIJumpWndType::PurchasedEnergyMain}));
    EXPECT_FALSE(game.IsOpen("EnergyPurchaseWnd"));
    run.Leave();
    EXPECT_FALSE(pending.Contains(GoodsType::Token, 1));
}

} // namespace
} // namespace client
