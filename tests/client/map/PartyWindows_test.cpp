#include "client/features/adventure/map/views/MatchingView.h"
#include "client/features/adventure/map/views/MopUpView.h"
#include "client/features/adventure/map/views/MultiFightViews.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/session/SessionEvents.h"
#include "client/support/GameTest.h"
#include "framework/mvc/BaseController.h"
#include "platform/ui/Root.h"

namespace client {
namespace {

using PartyWindowsTest = AdvancedTest;

TEST_F(PartyWindowsTest, OnlyAPlainNumberIsSentAsARoom) {
    MultiFightWaitingView::Show(MultiFightViewType::PVE, MultiFightWaitingViewType::Join, 0);
    for (const char* text : {"", "abc", "-5", "12x", "18446744073709551616", "77"}) {
        EXPECT_EQ(game.RequestCount("JoinMultiBattle"), 0) << "before " << text;
        game.Type("input_roomid", text);
        game.Tap("btnJoin");
    }
    EXPECT_EQ(game.RequestCount("JoinMultiBattle"), 1);
    EXPECT_TRUE(game.IsOpen("MultiFightWaitingView")); // there is no such room
    game.Run(3);
    game.Type("input_roomid", "78");
    for (int i = 0; i < 2; i++) ui::Root::Inst().PressKey(Key::Return); // the first request's mask stops the second
    game.Settle();
    EXPECT_EQ(game.RequestCount("JoinMultiBattle"), 2);
}

TEST_F(PartyWindowsTest, ACancelledMatchNeverSucceeds) {
    int matches = 0;
    MatchingView::Show([&] { matches++; });
    game.Run(3.5);
    game.PressBack();
    game.Run(6);
    EXPECT_EQ(matches, 0);
    MatchingView::Show([&] { matches++; });
    game.Run(8.5);
    EXPECT_EQ(matches, 1);
}

TEST_F(PartyWindowsTest, SweepsAreLimitedToWhatThePlayerCanPay) {
    const int32_t energy = TokenController::Instance().GetToken(config::Token::Energy);
    int32_t sent = 0;
    framework::SendViewCmd(UICMD::PassDay); // takes the free sweep away
    for (const auto& [cost, expected] : {std::pair{energy + 1, 0}, std::pair{energy / 3, 3}}) {
        MopUpView::Show(config::PlayMode::Racing, StuffFactory::GenerateToken(config::Token::Energy, cost),
                        [&](int32_t count) { sent = count; });
        if (expected > 0) game.Hold("MopUpView/BtnAdd", 1.5);
        game.Tap("BtnMopUp");
        EXPECT_EQ(sent, expected);
        game.ReturnToHall();
    }
}

} // namespace
} // namespace client
