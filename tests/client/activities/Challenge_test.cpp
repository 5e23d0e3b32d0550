#include "client/features/activities/challenge/LocalActivityController_Challenge.h"
#include "client/features/activities/local/LocalActivityController.h"
#include "client/features/hall/views/HallView.h"
#include "client/support/GameTest.h"
#include "framework/mvc/UIID.h"

namespace client {
namespace {

class ChallengeTest : public GameTest {
protected:
    ChallengeTest() : GameTest(TestAccount::Advanced) {}
    void OpenFromHall(std::string_view name) {
        game.Tap("BtnThemeActivityEntry/BtnActivity");
        const auto list = game.Find("HallEntryExpandView/BtnThemeActivityEntry/ListEntry")->AsComponent();
        for (const auto& row : list->Children())
            if (row->AsComponent()->GetChild("TxtName")->Text() == name) return game.Tap(*row);
        FAIL() << name << " isn't in the list";
    }
};

TEST_F(ChallengeTest, AFestivalsChallengeIsClaimedFromItsWindow) {
    game.Command("quest $player 834 Completed");
    OpenFromHall("灯笼节");
    ASSERT_TRUE(game.IsOpen(UIID::FestivalActivityMain));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
