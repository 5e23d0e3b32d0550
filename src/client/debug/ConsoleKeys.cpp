// The keys of the developers' console. docs/developer-tools.md lists them.
#include "base/EngineLog.h"
#include "battle/creatures/ICreatureInfo.h"
#include "battle/shell/GameCoreDebug.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "client/app/Stages.h"
#include "client/debug/ConsoleController.h"
#include "client/debug/DeveloperKeys.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/run/InputDispacher.h"
#include "client/run/quests/RunQuestEvents.h"
#include "client/session/PlayerController.h"
#include "client/ui/battle/rooms/NPCDialogView.h"
#include "client/ui/battle/story/StoryNarrateView.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "platform/input/Input.h"
#include "platform/ui/Root.h"

namespace client {

// Turns the key presses of a frame into console commands and direct actions on a run.
// HandleKeyInput picks one group of keys by the held modifier, left Control before left Alt, and
// takes the plain keys only without left Shift. F1, the kills, the roll and the story view ask
// CanChangeRun first. Clearing a room can span frames: F1 starts it and sets awaitExterminating_,
// and OnRoomCleaned later takes the flag back and moves on to the gate. useGM_ records that a run
// was touched this way.
class BattleConsoleView;
class PrivacyView;

using battle::GameCoreDebug;
using battle::GameEnvironment;
using battle::GameStatus;

void ConsoleController::HandleKeyInput() {
    if (ui::Root::Inst().Focus()) return; // the keys are a text
    constexpr Key Digits[] = {Key::Digit1, Key::Digit2, Key::Digit3, Key::Digit4};
    const bool isControl = Input::IsKeyHeld(Key::LeftControl);
    const bool isAlt = Input::IsKeyHeld(Key::LeftAlt);
    // Digit1 to Digit4 stand for 0 to 3, so Digit3 sends "portal" with 2.0f; the commands take
    // numbers as float. The loop runs before the modifiers are looked at, so the digits act with
    // or without them.
    for (int32_t state = 0; state < 4; state++)
        if (Input::IsKeyDown(Digits[state]))
            HandleCommand("portal", std::vector<Value>{Value(static_cast<float>(state))});
    // With Control and Alt both held only the Control group runs, which looks at Alt and Shift
    // itself.
    if (isControl) return HandleControlKeys();
    if (isAlt) return HandleAltKeys();
    if (!Input::IsKeyHeld(Key::LeftShift)) HandlePlainKeys();
}

void ConsoleController::HandleControlKeys() {
    if (Input::IsKeyDown(Key::F1)) return CF1();
    if (Input::IsKeyDown(Key::F2)) return KillPlayer(0);
    if (Input::IsKeyDown(Key::F3)) return KillPlayer(1);
    if (Input::IsKeyDown(Key::F7)) return CF7();
    // Control is already held here, so all three modifiers together log the name of the touched
    // object, in each frame while they stay down.
    if (!Input::IsKeyHeld(Key::LeftAlt) || !Input::IsKeyHeld(Key::LeftShift)) return;
    if (const auto target = ui::Root::Inst().TouchTarget()) EngineLog::Error("检测点击对象: " + target->Name());
}

void ConsoleController::HandleAltKeys() {
    constexpr int32_t SampleQuest = 7012;
    if (Input::IsKeyDown(Key::Digit1)) {
        PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshAny,
                                                            {.isForce = true});
    } else if (Input::IsKeyDown(Key::Digit2)) {
        UIManager::Instance().Show<PrivacyView>();
    } else if (Input::IsKeyDown(Key::Digit4)) {
        // An unknown quest only skips the mark; the event goes out with the id either way. The
        // mark comes first, so that a listener that looks the quest up finds it failed.
        if (const auto quest = QuestController::Instance().GetQuestData(SampleQuest)) quest->IsFail = true;
        EventDispatcher::TriggerEvent(EventDef::DpTaskFail, SampleQuest);
    } else if (Input::IsKeyDown(Key::F7)) {
        AltF7();
    }
}

void ConsoleController::HandlePlainKeys() {
    // These are separate tests, unlike the other groups, so several keys pressed in one frame all
    // take effect.
    if (Input::IsKeyDown(Key::F1)) F1();
    if (Input::IsKeyDown(Key::F2)) F2();
    if (Input::IsKeyDown(Key::F3)) F3();
    if (Input::IsKeyDown(Key::F7)) F7();
    if (Input::IsKeyDown(Key::Return) && IsInBattleStage() && !UIManager::Instance().IsOpen<BattleConsoleView>())
        UIManager::Instance().Show<BattleConsoleView>();
    if (Input::IsKeyDown(Key::F10) && CanChangeRun()) StoryNarrateView::Show({12916, 12917, 12918, 12919});
    if (Input::IsKeyDown(Key::Space) && CanChangeRun()) InputDispacher::PlayerRoll({1, 0, 0});
}

void ConsoleController::KillPlayer(int32_t playerIndex) {
    // The index must lie within the current player list: with one player, KillPlayer(1) stops here
    // because 1 >= 1. std::ssize keeps the comparison signed.
    if (!CanChangeRun() || playerIndex >= std::ssize(battle::GameCoreFacade::Creature.GetPlayerList())) return;
    GameCoreDebug::PlayerDie(playerIndex);
    useGM_ = true;
}

void ConsoleController::F1() {
    if (!CanChangeRun()) return;
    // Set before the status is checked, so a press that then does nothing still counts.
    useGM_ = true;
    const GameStatus status = GameEnvironment::Status();
    // Both ends of the status range are allowed. A pending clearing blocks a second press, which
    // would otherwise start another before OnRoomCleaned has answered the first.
    if (awaitExterminating_ || status < GameStatus::StartEvent || status > GameStatus::Cleared) return;
    // True leaves the way to the gate to OnRoomCleaned; false means there is nothing to wait for,
    // so the players go there at once.
    awaitExterminating_ = GameCoreDebug::AutoExterminate();
    if (!awaitExterminating_) GoToGate(GameEnvironment::IsInEventState());
}

void ConsoleController::OnRoomCleaned(battle::IRoomInfo*, bool, config::RoomClearEvent, int32_t eventID) {
    // The run in which it was asked for may have been left for one of several players.
    if (!std::exchange(awaitExterminating_, false) || !CanChangeRun()) return;
    // A nonzero event id means that the room's event has to be ended before leaving, as F1 does by
    // asking for the event state.
    GoToGate(eventID != 0);
    useGM_ = true;
}

void ConsoleController::GoToGate(bool endsEvent) {
    if (endsEvent) InputDispacher::FinishPurchasing(-1);
    GameCoreDebug::SetPlayerCreatureInFrontOfGate();
}

void ConsoleController::F2() {
    HandleCommand("key.f2");
}
void ConsoleController::F3() {
    HandleCommand("key.f3");
}
void ConsoleController::F7() {
    NPCDialogView::Close();
    HandleCommand("key.f7");
}
void ConsoleController::CF1() {
    NPCDialogView::Close();
    HandleCommand("key.cf1");
}
void ConsoleController::CF7() {
    NPCDialogView::Close();
    HandleCommand("key.cf7");
}
void ConsoleController::AltF7() {
    NPCDialogView::Close();
    // The tasks are completed before F7 sends its command. Outside a changeable run this step is
    // skipped, but F7 still runs.
    if (CanChangeRun()) EventDispatcher::TriggerEvent(EventDef::GM_CompleteAllLevelDpTasks);
    F7();
}

void ConsoleController::EnterRiftFloor(int32_t enterRiftFloorIndex) {
    HandleCommand("jumpToRift", std::vector<Value>{Value(static_cast<float>(enterRiftFloorIndex))});
}

void DeveloperKeys::OnUpdate() {
    // The keys do nothing until a console exists.
    if (ConsoleController::HasInstance()) ConsoleController::Instance().HandleKeyInput();
}

} // namespace client
