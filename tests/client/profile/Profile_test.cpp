/*
 * Plays through the player's profile by tapping named views, then compares what the screen shows
 * with what the controllers hold. Refusals are armed before the tap that sends the request, so a
 * change can be seen to wait for the server's consent. Request counts show which taps stayed on
 * the client.
 */
#include "client/features/progress/character/AvatarAndPortraitController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/social/profile/views/PlayerInfoView.h"
#include "client/features/social/profile/views/ProfileParts.h"
#include "client/support/GameTest.h"
#include "client/support/HastyFinger.h"
#include "platform/input/Devices.h"
#include "platform/system/Device.h"

namespace client {
namespace {

using ProfileTest = AdvancedTest;

TEST_F(ProfileTest, ANameIsCheckedThenSentAndShown) {
    game.Tap("HallView/ComPlayerIcon");
    game.Tap("PlayerInfoView/RenameBtn");
    const std::string before = CharacterController::Instance().Name();
    // Each of these must be turned down by the client itself: the view stays open and the request
    // count below is still 0.
    for (const auto* name : {"Bo", "has space", "Zoë99", "瞌睡虫AB"}) {
        game.Type("RenameView/Name", name);
        game.Tap("RenameView/sureBtn");
        EXPECT_TRUE(game.IsOpen("RenameView")) << name;
    }
    EXPECT_EQ(game.RequestCount("PlayerRename"), 0);
    game.Type("RenameView/Name", "一二三四五六七八");
    // Seven characters fit. The eighth is dropped on entry and not reported later.
    EXPECT_EQ(game.Text("RenameView/Name"), "一二三四五六七");

    // A pasted name counts as a typed one.
    game.Type("RenameView/Name", "");
    // The line break at the end must not become part of the name, which is shown as plain "Quilt7"
    // below.
    Device::SetClipboard("Quilt7\r\n");
    // Both keys go down in the first pass and up in the second, so V is pressed while Control is
    // still held.
    for (const bool isDown : {true, false}) {
        Devices::Press(Key::LeftControl, isDown);
        Devices::Press(Key::V, isDown);
    }
    game.RefuseNext("PlayerRename");
    // The refused request leaves the view open with the name in it, so the next tap can send it
    // again.
    game.Tap("RenameView/sureBtn");
    EXPECT_EQ(CharacterController::Instance().Name(), before);
    game.Tap("RenameView/sureBtn");
    EXPECT_FALSE(game.IsOpen("RenameView"));
    EXPECT_EQ(game.Text("PlayerInfoView/Name"), "Quilt7");
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ProfileTest, ANewPortraitAndNoFrameAreWornOnceTheServerAgrees) {
    const CharacterController& character = CharacterController::Instance();
    game.Command("give $player CharacterPortrait 2 1");
    game.Tap("HallView/ComPlayerIcon");
    // Finds the icon anew on each call, as other views open and close between the two readings.
    const auto hasDot = [&] {
        return game.Find("PlayerInfoView/CurPlayerIcon")
            ->As<ui::PlayerInfo::UI_PlayerIcon>()
            ->m_CtrlRedPoint->SelectedIndex();
    };
    EXPECT_EQ(hasDot(), 1);
    game.Tap("PlayerInfoView/CurPlayerIcon");
    game.Tap("AvatarSettingMainView/ListPart2/1/ListPlayerIcon/1");
    game.RefuseNext("ChangePortrait");
    game.Tap("AvatarSettingMainView/BtnUse");
    EXPECT_EQ(character.HeadID(), 1);
    // Two quick taps may send one request. With the refused one before, the count is 2, not 3.
    TapHastily(game, "AvatarSettingMainView/BtnUse", 2);
    game.Settle();
    EXPECT_EQ(game.RequestCount("ChangePortrait"), 2);
    EXPECT_EQ(character.HeadID(), 2);
    game.Tap("AvatarSettingMainView/ListPart2/0/ListPlayerIcon/1");
    game.Tap("AvatarSettingMainView/BtnUse");
    EXPECT_EQ(character.AvatarFrameID(), AvatarAndPortraitController::GetEmptyAvatarFrameID());
    game.PressBack();
    EXPECT_EQ(hasDot(), 0); // it was looked at
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ProfileTest, AnotherPlayersGearCanBeCompared) {
    game.Tap("HallView/ComPlayerIcon");
    const std::string own = game.Text("PlayerInfoView/PlayerID");
    EXPECT_EQ(game.Text("PlayerInfoView/ComLevelProgress/TxtRank"), "第 1 名");
    // Read before the rank view opens, to be compared with the player's own row there.
    const std::string progress = game.Text("PlayerInfoView/ComLevelProgress/TxtLevelProgress");
    game.Tap("PlayerInfoView/ComLevelProgress/BtnRank");
    game.Run(2);
    EXPECT_EQ(game.Text("PublicRankView/ComPlayerRank/TxtPoints2"), progress);
    game.Tap("PublicRankView/ListRanks/0");
    // The same view now shows somebody else, so renaming and the portrait settings must be out of
    // reach.
    ASSERT_TRUE(game.IsOpen("PlayerInfoView"));
    EXPECT_NE(game.Text("PlayerInfoView/PlayerID"), own);
    EXPECT_FALSE(game.Find("PlayerInfoView/RenameBtn"));
    game.Tap("PlayerInfoView/CurPlayerIcon");
    EXPECT_FALSE(game.IsOpen("AvatarSettingMainView"));
    game.Tap("PlayerInfoView/WeaponCom");
    game.Tap("GeneralSkillStonePopupView/BtnCompare");
    game.Run(1);
    // Being in the hall is not enough; the profile must be closed as well.
    ASSERT_TRUE(game.BackOutUntil([&] { return game.IsInHall() && !game.IsOpen("PlayerInfoView"); }));
}

} // namespace
} // namespace client
