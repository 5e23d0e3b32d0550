// The developers' console of a run: text commands, the keys that stand for them, and the report to the server that they
// were used. Most commands are the battle core's (battle/shell/GameCommand.h); DeveloperCommands.h has the others.
//
//   ConsoleController::Instance().HandleAll("key.f2; addAdventureToken(100, 500)");
//
// Nothing here works while the developer aids are off, and nothing changes a playback or a run of several players.
#pragma once

#include "client/debug/DeveloperCommands.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"

#include <string>
#include <string_view>

namespace config {
enum class PlayMode : int32_t;
enum class RoomClearEvent : int32_t;
} // namespace config
namespace battle {
class IRoomInfo;
}

namespace client {

class ConsoleController final : public BaseController<ConsoleController> {
public:
    using Arguments = DeveloperCommand::Arguments;
    using Tips = DeveloperCommand::Tips;

    static bool CanChangeRun();
    // For commands that change the run: throws, so that the console reports them as failed, if that isn't possible.
    static void RequireOwnRun();

    // Runs a script: commands separated by line breaks or ";". The answers are shown as floating tips; returns true if
    // there are none.
    bool HandleAll(std::string_view content);
    // False if the battle core doesn't know the command, or the run may not be changed.
    bool HandleCommand(std::string_view cmd, Arguments opParams = {}, Tips* tips = nullptr);
    void ShowTips(Tips messages);

    // Tells the server once a run that commands were used in it.
    Task<> CheckIfSend(int32_t levelID, config::PlayMode mode);
    void Reset();

    // The feel of paged and scrolled lists. A value out of range changes nothing and adds its reason to `error`.
    static void OnSetPagingSensitive(Arguments opParams, Tips& error);
    static void OnSetPagingDuration(Arguments opParams, Tips& error);
    static void OnPageViewDragFeel(Arguments opParams, Tips& error);
    static void OnCustomScrollSensitive(Arguments opParams, Tips& error);
    static void OnSetScrollDampingRate(Arguments opParams, Tips& error);
    static void OnSetEaseType(Arguments opParams, Tips& error);
    // Reads the tables of skills, buffs and displays again, for the run that is on.
    void OnSaveSkillData();

    // --- keys: ConsoleKeys.cpp

    // Once a frame, while the aids are on.
    void HandleKeyInput();
    void F1();    // clears the room and goes to its gate
    void F2();    // kills all monsters
    void F3();    // fills the rage and uses the special skill
    void F7();    // to the last floor
    void CF1();   // back by one floor
    void CF7();   // to the floor before the last
    void AltF7(); // completes the level's quests, then to the last floor
    void EnterRiftFloor(int32_t enterRiftFloorIndex);
    void OnRoomCleaned(battle::IRoomInfo* room, bool passed, config::RoomClearEvent eventType, int32_t eventID);

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override { scope_.End(); }
    void Execute(std::string_view opCode, Arguments arguments, Tips& tips);
    Task<> ShowEach(Tips messages);

    void HandlePlainKeys();
    void HandleControlKeys();
    void HandleAltKeys();
    void KillPlayer(int32_t playerIndex);
    void GoToGate(bool endsEvent);

    bool useGM_ = false;   // a command was used in this run
    bool sentMsg_ = false; // and the server has answered the report
    bool awaitExterminating_ = false;
    OwnerScope scope_;
    Requests requests_;
};

} // namespace client
