#include "client/features/character/CharacterController.h"
#include "client/features/profile/views/PlayerInfoView.h"
#include "client/support/GameTest.h"
#include "framework/mvc/UIID.h"

namespace client {
namespace {

using ProfileTest = AdvancedTest;

TEST_F(ProfileTest, ANameIsCheckedThenSentAndShown) {
    game.Tap("HallView/ComPlayerIcon");
    game.Tap("PlayerInfoView/RenameBtn");
    const std::string before = CharacterController::Instance().Name();
    for (const auto* name : {"Bo", "has space", "Zoë99", "睡客ABC"}) {
        game.Type("RenameView/Name", name);
        game.Tap("RenameView/sureBtn");
        EXPECT_TRUE(game.IsOpen(UIID::RenameView)) << name;
    }
    EXPECT_EQ(game.RequestCount("PlayerRename"), 0);
    game.Type("RenameView/Name", "一二三四五六七八");
    EXPECT_EQ(game.Text("RenameView/Name"), "一二三四五六七");

    game.RefuseNext("PlayerRename");
    game.Type("RenameView/Name", "Quilt7");
    game.Tap("RenameView/sureBtn");
    EXPECT_EQ(CharacterController::Instance().Name(), before);
    game.Tap("RenameView/sureBtn");
    EXPECT_FALSE(game.IsOpen(UIID::RenameView));
    EXPECT_EQ(game.Text("PlayerInfoView/Name"), "Quilt7");
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
