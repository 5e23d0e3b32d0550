// Jump links: which are refused and with what tip, and where the others lead.
#include "client/features/adventure/map/RegionController.h"
#include "client/features/hall/help/views/HelpView.h"
#include "client/features/hall/home/HallEvents.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/progress/jump/UiJumper.h"
#include "client/features/shop/purchase/views/EnergyPurchaseWnd.h"
#include "client/features/shop/store/StoreEvents.h"
#include "client/kit/KitTest.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ViewCmd.h"

namespace client {
namespace {

using Wnd = config::UIJumpWndType;

// Follows jump links through UiJumper::Jump and looks at the result, the open windows and the
// hall's page. The locked cases use a beginner's account, the others the advanced one that KitTest
// takes by default. Tests that look at a page or view run the game for a while after the jump,
// while the results of Jump itself are checked at once.
struct LockedJumpTest : KitTest {
    LockedJumpTest() : KitTest(TestAccount::Beginner) {}
};

TEST_F(LockedJumpTest, ALockedTargetTellsWhyAndClosesNothing) {
    const struct {
        config::UIJumpWnd link;
        const char* tip;
    } cases[] = {{{.WndType = Wnd::RacingMain}, "Pass \"Deep in the Feathers\""},
                 {{.WndType = Wnd::BranchLevel}, "Pass \"Deep in the Feathers\""},
                 {{.WndType = Wnd::BossRushMain}, "Pass"},
                 {{.WndType = Wnd::RacingTrophyMain}, "Pass"},
                 {{.WndType = Wnd::LevelWnd, .LevelID = 4}, "Pass"},
                 {{.WndType = Wnd::RegionMain, .RegionID = 2}, "Pass"},
                 {{.WndType = Wnd::ShopView, .ShopID = 6}, "Pass \"Where the Woods Grow Blocks\""}};
    // Opened before the jumps, so that the last line can tell that no refused jump closed it.
    EnergyPurchaseWnd::Show();
    for (const auto& one : cases) {
        SCOPED_TRACE(EnumName(one.link.WndType));
        EXPECT_FALSE(UiJumper::Jump(one.link));
        game.Run(0.3);
        EXPECT_TRUE(game.Shows(one.tip)) << game.Text("TipsView/txtTips");
        // Several cases expect the same text, so a tip left over from one case could satisfy the
        // next. The wait keeps them apart.
        game.Run(5);
    }
    EXPECT_TRUE(game.IsOpen("EnergyPurchaseWnd"));
}

using JumpTest = KitTest;

TEST_F(JumpTest, ALinkToAMissingRecordOpensNothing) {
    // The same id goes into all four fields, so whichever one a type reads holds the missing id.
    // Zero, a negative and a large id are tried for each of the four types.
    for (const int32_t id : {0, -1, 987654})
        for (const Wnd type : {Wnd::ShopView, Wnd::LevelWnd, Wnd::RegionMain, Wnd::PurchasePopup})
            EXPECT_FALSE(
                UiJumper::Jump({.WndType = type, .CommodityID = id, .RegionID = id, .LevelID = id, .ShopID = id}))
                << EnumName(type) << id;
    EXPECT_FALSE(UiJumper::Jump({.WndType = Wnd::BranchLevel, .LevelID = 987654}));
    // A type without a case of its own throws, unlike a missing record, which gives false. The
    // cast is needed because no enumerator is named here.
    EXPECT_THROW(UiJumper::Jump({.WndType = static_cast<Wnd>(14)}), ArgumentOutOfRangeException);
}

TEST_F(JumpTest, AJumpClosesWhatCoversItsTarget) {
    // The order matters: the help opens after the energy window and so covers it. The jump then
    // finds its target already open and has to close just the help.
    EnergyPurchaseWnd::Show();
    HelpView::Show(config::HelpType::GameHelp);
    EXPECT_TRUE(UiJumper::Jump({.WndType = Wnd::PurchasedEnergyMain}));
    EXPECT_TRUE(game.IsOpen("EnergyPurchaseWnd"));
    EXPECT_FALSE(game.IsOpen("HelpView"));
}

TEST_F(JumpTest, ALinkToAPageOfTheHallLandsThereFromAnyOtherPage) {
    // The order of the rows is part of the test, as each jump starts from the page where the one
    // before ended. The last two rows both lead to the hero page: first from the shop, then from
    // the hero page itself, where no page has to change.
    const struct {
        config::UIJumpWnd link;
        HallNavItem page;
    } cases[] = {{{.WndType = Wnd::HeroMain, .HeroID = 2}, HallNavItem::Hero},
                 {{.WndType = Wnd::PublicTalent}, HallNavItem::PublicTalent},
                 {{.WndType = Wnd::ShopView, .ShopID = 3}, HallNavItem::Shop},
                 {{.WndType = Wnd::HeroMain}, HallNavItem::Hero},
                 {{.WndType = Wnd::HeroMain}, HallNavItem::Hero}};
    for (const auto& one : cases) {
        SCOPED_TRACE(EnumName(one.link.WndType));
        // Each jump closes this window, so it's opened anew to show that a link to a hall page
        // clears what lies over the hall.
        EnergyPurchaseWnd::Show();
        game.Run(0.3);
        EXPECT_TRUE(UiJumper::Jump(one.link));
        game.Run(2);
        EXPECT_FALSE(game.IsOpen("EnergyPurchaseWnd"));
        EXPECT_EQ(HallView::Current()->CurItem(), one.page);
    }
}

TEST_F(JumpTest, ALinkToTheCapsuleMachinesShowsThem) {
    EXPECT_TRUE(UiJumper::Jump({.WndType = Wnd::Gacha}));
    game.Run(2);
    EXPECT_TRUE(game.Shows("The Corner Machine"));
}

TEST_F(JumpTest, LinksOpenARegionAndALevelOrRefillTheOpenOnes) {
    const auto jump = [&](const config::UIJumpWnd& link) {
        EXPECT_TRUE(UiJumper::Jump(link));
        game.Run(2);
    };
    jump({.WndType = Wnd::RegionMain, .RegionID = 1});
    EXPECT_TRUE(game.IsOpen("RegionMainView"));
    // Level 3 opens the window and level 4 finds it already open. The title checked after the loop
    // shows that the window was refilled and didn't keep the first level.
    for (const int32_t levelID : {3, 4}) {
        jump({.WndType = Wnd::LevelWnd, .LevelID = levelID});
        ASSERT_TRUE(game.IsOpen("LevelWndView"));
    }
    EXPECT_TRUE(game.Shows("Deep in the Feathers"));
    // The region view is already there beneath the level window, so this jump has to uncover it.
    jump({.WndType = Wnd::RegionMain, .RegionID = 1});
    EXPECT_TRUE(game.IsOpen("RegionMainView"));
    EXPECT_FALSE(game.IsOpen("LevelWndView"));
}

TEST_F(JumpTest, ALinkToASidePathWorksWhicheverChapterIsSelected) {
    // Selects a chapter before the jump, so the link can't rely on the selection that the login
    // left behind.
    RegionController::Instance().SetSelectChapter(2, 1);
    EXPECT_TRUE(UiJumper::Jump({.WndType = Wnd::BranchLevel, .LevelID = 31}));
    game.Run(2);
    EXPECT_TRUE(game.IsOpen("BranchLevelView"));
}

TEST_F(JumpTest, AShopLinkSelectsTheShopAndThenItsPage) {
    // Both listeners append to this one string, so the comparison at the end covers the order of
    // the commands as well as their arguments. It's declared before the scope because locals are
    // destroyed in reverse: the listeners, which hold a reference to it, go first.
    std::string commands;
    OwnerScope scope;
    scope.Add(EventDispatcher::Listen(UICMD::ShopMainJumpTo, [&](const ViewCmd& cmd) {
        commands += Format("label {0}, shop {1}, ", cmd.Arg(UICMD::ShopMainJumpTo), cmd.Arg<1>(UICMD::ShopMainJumpTo));
    }));
    scope.Add(EventDispatcher::Listen(UICMD::SwitchToPage, [&](const ViewCmd& cmd) {
        commands += Format("page {0}", static_cast<int32_t>(cmd.Arg(UICMD::SwitchToPage)));
    }));
    EXPECT_TRUE(UiJumper::Jump({.WndType = Wnd::ShopView, .ShopID = 3}));
    // No frame is run after the jump, so both commands must have been sent by the time Jump
    // returns.
    EXPECT_EQ(commands, "label 2, shop 3, page 0");
}

} // namespace
} // namespace client
