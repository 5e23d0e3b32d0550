/*
 * Drives the cheat panel and the controller behind it during a shown run. Changes go through
 * HackController, which keeps a percentage for each property, and the tests read the effect back
 * from the creature, the settings or the run's data and not just from the panel. The controller is
 * a single instance shared by all tests, so its percentages have to return to 0 when a run is
 * left. The developer aids must be on: without them the pause menu has no button and the
 * controller ignores changes.
 */
#include "battle/combat/ICreatureProperty.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/debug/DeveloperTest.h"
#include "client/debug/HackController.h"
#include "client/ui/battle/pause/PauseView.h"
#include "config/enums/Attribute.h"
#include "engine/shell/Settings.h"

namespace client {
namespace {

using PropertyType = HackController::PropertyType;
using UIController = HackController::UIController;

HackController& Hack() {
    return HackController::Instance();
}

// Reads the creature in the battle itself, so a percentage that was only noted in the controller
// would be found out. It needs a run with a player creature.
float AttackScale() {
    return battle::GameCoreFacade::Creature.GetPlayerCreatureInfo()
        ->VarietyProperty()
        ->Get(config::Attribute::AttackScale)
        .ToFloat();
}

using CheatPanelTest = DeveloperTest;

TEST_F(CheatPanelTest, PercentagesAreStacksOfBuffs) {
    ShownRun run(game);
    const float scale = AttackScale();
    const auto expect = [&](int32_t percent) {
        EXPECT_EQ(Hack().PlayerStateChange(PropertyType::Attack), percent);
        EXPECT_NEAR(AttackScale(), scale + static_cast<float>(percent) / 100, 0.001) << percent;
    };
    int32_t sum = 0;
    // The running sums are 3, -2, 1, 151, 0 and 20. They cross zero in both directions and end a
    // step exactly on it, so buffs have to be taken away as well as added.
    for (const int32_t by : {3, -5, 3, 150, -151, 20}) {
        Hack().IncreasePlayerProperty(PropertyType::Attack, by);
        expect(sum += by);
    }
    // From 20 this would lead to -480, but the percentage stops at -100.
    Hack().DecreasePlayerProperty(PropertyType::Attack, 500);
    EXPECT_EQ(Hack().PlayerStateChange(PropertyType::Attack), -100);
    run.Leave();
    EXPECT_EQ(Hack().PlayerStateChange(PropertyType::Attack), 0);
}

TEST_F(CheatPanelTest, ThePauseMenuOpensItAndItChangesTheRun) {
    // Starts without invulnerability, because the first privilege in the panel is expected to
    // bring it.
    ShownRun run(game, {.isInvulnerable = false});
    run.PlayUntil(ShownRun::IsFighting);
    PauseView::Show();
    game.Tap("PauseView/BtnGMCheat");
    game.Tap("HackView/ListUIController/3");
    EXPECT_TRUE(Hack().UIControllerState(UIController::Joystick));
    game.Tap("HackView/BtnControlAllUI"); // hides the others too
    EXPECT_TRUE(Hack().AreAllHidden());
    // The second tap shows everything again, also the joystick, which had been hidden on its own
    // before.
    game.Tap("HackView/BtnControlAllUI");
    EXPECT_FALSE(Hack().UIControllerState(UIController::Joystick));

    game.Tap("HackView/BtnData");
    game.Tap("HackView/ListPrivilege/0");
    EXPECT_TRUE(engine::Settings::Instance().PlayerNoHurt);
    game.Tap("HackView/EnemyAttackDecrease");
    EXPECT_EQ(game.Text("HackView/TxtEnemyAddAttack"), "-1%");
    // One tap is one percent, but holding the button repeats the step. From -1 to more than 5
    // takes at least seven steps within the three seconds.
    game.Hold("HackView/EnemyAttackIncrease", 3);
    EXPECT_GT(Hack().EnemyStateChange(PropertyType::Attack), 5);

    game.Tap("HackView/BtnRelic");
    game.Tap("HackView/ListRelic/0/BtnIncrease");
    EXPECT_EQ(game.Text("HackView/ListRelic/0/TxtNum"), "1");
    // The number in the list and the relics of the run have to agree, so both are checked.
    EXPECT_EQ(battle::RGDataManager::Instance().MyOwnPlayer()->Relics.size(), 1u);
    game.Tap("HackView/ListRelic/0/ComRelic/ldIcon");
    EXPECT_TRUE(game.IsOpen("RelicPopupInfoView"));
    game.PressBack();
    game.Tap("HackView/ListRelic/0/BtnDecrease");
    EXPECT_EQ(game.Text("HackView/ListRelic/0/TxtNum"), "0");
}

TEST_F(CheatPanelTest, ThePauseMenuOfAPlayerHasNoWayToIt) {
    // Switched off before the run starts. The missing button is only half of it: the call below
    // goes past the menu, and the controller has to refuse it too.
    DebuggerManager::DisableDebugger();
    const ShownRun run(game);
    PauseView::Show();
    game.Run(0.5);
    EXPECT_FALSE(game.Find("PauseView/BtnGMCheat"));
    Hack().IncreasePlayerProperty(PropertyType::Attack, 5);
    EXPECT_EQ(Hack().PlayerStateChange(PropertyType::Attack), 0);
}

} // namespace
} // namespace client
