/*
 * Checks the windows for joining a room by its number, for searching a match and for choosing a
 * number of sweeps. Each test opens its window directly, without the way through the hall, and
 * looks at what reaches the controller, the server or the callback it passed in.
 */
#include "client/features/adventure/map/views/MatchingView.h"
#include "client/features/adventure/map/views/MopUpView.h"
#include "client/features/adventure/map/views/MultiFightViews.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/run/MultiFightController.h"
#include "client/session/SessionEvents.h"
#include "client/support/GameTest.h"
#include "framework/mvc/BaseController.h"
#include "platform/ui/Root.h"

namespace client {
namespace {

using PartyWindowsTest = AdvancedTest;

TEST_F(PartyWindowsTest, TheRoomsNumberIsFoundInWhatWasTyped) {
    MultiFightWaitingView::Show(MultiFightViewType::PVE, MultiFightWaitingViewType::Join, 0);
    int requests = 0;
    // The digits are found amid other text and in full width. 18446744073709551616 is 2 to the
    // power of 64, one more than 64 bits can hold, and counts as no number, like "abc".
    for (const auto& [text, room] :
         {std::pair("", 0), {"abc", 0}, {"18446744073709551616", 0}, {" Room 76!", 76}, {"７７", 77}}) {
        game.Type("input_roomid", text);
        for (int i = 0; i < 2; i++) ui::Root::Inst().PressKey(Key::Return); // the first request's mask stops the second
        EXPECT_EQ(MultiFightController::Instance().RoomID, room) << text;
        game.Settle();
        EXPECT_EQ(game.RequestCount("JoinMultiBattle"), ++requests) << text; // a text without a number is answered, too
        game.Run(3);
    }
    game.Tap("btnJoin");
    EXPECT_EQ(game.RequestCount("JoinMultiBattle"), requests + 1);
    EXPECT_TRUE(game.IsOpen("MultiFightWaitingView")); // there is no such room
}

TEST_F(PartyWindowsTest, ACancelledMatchNeverSucceeds) {
    int matches = 0;
    MatchingView::Show([&] { matches++; });
    game.Run(3.5);
    game.PressBack();
    // 3.5 and 6 make 9.5 seconds, more than the 8.5 in which the second search succeeds, so a
    // match that had outlived its cancelling would have shown by now.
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
    // The variable sent is not reset between the rows, so the one that expects 0 has to come
    // first. With 100 energy, for example, a cost of 33 pays for 3 sweeps (99) but not for 4
    // (132).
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
