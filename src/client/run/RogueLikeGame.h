// Drives a run, from the request in the hall to its settlement:
//
//   RogueLikeGame::Instance().RequestStartFight({.level = 1});
//
// RunStart.cpp reads from that request to the first room; from then on the game mode produces the logic frames.
// RequestQuit settles the run with the server, and Quit tears it down (RunEnd.cpp). CurrentRun knows which run it is
// and how far it has come. The driver is released when the battle stage is left, so each run has a new one.
#pragma once

#include "base/Delegate.h"
#include "base/OwnerScope.h"
#include "base/Task.h"
#include "client/Names.h"
#include "client/run/CurrentRun.h"
#include "client/run/FightRequest.h"
#include "client/run/IRogueLikeGameMode.h"
#include "client/run/RunOptions.h"
#include "config/enums/PlayMode.h"
#include "engine/core/Singleton.h"

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace battle {
class BreakPoint;
class IGameShows;
class Mode;
class RGData;
class RGPlayer;
struct HeroProto;
} // namespace battle
namespace protocol {
struct MultiBattleLoadingS2C;
struct RGData;
struct StartFightS2C;
struct StopFightC2S;
struct StopFightS2C;
} // namespace protocol

namespace client {

class DPTaskEventHandler;
class GameEventHandler;
class QuestData;
struct DPTaskArchive;

// A run to boot: a new one, a saved one, a record or that of a multi-player room.
struct BootRequest {
    BootGameOption option{};
    std::string fightID;
    int32_t level = 0;
    Ref<battle::Mode> mode;
    std::shared_ptr<const protocol::RGData> data; // the server's; a saved run and a record bring their own
    int32_t partners = 0;                         // computer players in a new run
    BootQuitOption quitOption{};
};

class RogueLikeGame final : public engine::Singleton<RogueLikeGame, engine::InClient> {
public:
    // Replaces the presentation, for tests. If unset, runs use GameShows.
    static inline std::function<Ref<battle::IGameShows>()> MakeShows;

    RogueLikeGame();
    ~RogueLikeGame() override;

    // --- starting

    // Asks the server for a single-player run, and boots it when the reply arrives.
    void RequestStartFight(FightRequest request);
    // If the cost is too high or a bag is full, tells the player and returns false.
    static bool CheckCanStartFight(const StuffData* costStuff);
    // Creates the game mode, launches the core and loads the level. The battle stage then ticks the run. If that fails,
    // the player is told, and is or returns in the hall.
    void BootGame(BootRequest request);
    void SetupMultiGame(const protocol::MultiBattleLoadingS2C& s2c); // connects to the battle server, then boots

    // --- while it runs

    void Tick();
    // Runs a mode's logic frame. A failure is logged; after many in one room the run is left for the hall.
    void RunFrame(const std::function<void()>& frame);
    // Ignored in multi-player runs.
    void Pause(PauseReason reason);
    void Continue(PauseReason reason);
    void ShowBattleUI(bool showJoystick, bool showSpecialButton, bool showOtherUI);

    void HandleInput(battle::GameInputType inputType, const battle::InputArguments& arguments);
    bool IsInputPending(battle::GameInputType inputType) const;
    void BattleReady(bool hasBossPerformance, battle::IRoomInfo* room, bool hasDoneWaves);
    void SyncFrame(const SyncFrameData& frame);
    void HandleEnterDoor(battle::IRoomInfo* room, bool passed, bool hasDoneWaves,
                         const battle::RoomTopologyLocation& nextLocation);
    void FinishEnterDoor();
    // If the room can't be loaded, the run is left for the hall.
    void EnterFloor(const battle::RoomTopologyLocation& location, bool hasDoneWaves);
    void AllPlayerReady();
    Task<> AwaitingStartGame();
    bool NeedSave() const { return gameMode_ && gameMode_->NeedSave(); }
    bool IsTimeShowsSupported() const;
    std::pair<uint64_t, uint64_t> GetFrame() const;
    std::vector<int32_t> GetPlayedHeroIDList() const;

    // --- in-run quests. Only single-player runs have them; otherwise these return null, 0 or an empty list.

    std::shared_ptr<const DPTaskArchive> GenerateDpTaskArchive() const;
    std::vector<Ref<QuestData>> GetDpQuestList() const;
    std::vector<Ref<QuestData>> GetDpCurRoomTypeQuestList();
    std::vector<Ref<QuestData>> GetDpQuestOfLevel(int32_t levelID) const;
    int32_t GetHeroHurtTimes() const;
    void CheckAndRefreshDpQuestProgressCounter();
    void CleanDpTaskDirty();

    // --- ending

    // Reports the run to the server, settles the reply unless saveQuitResult is set, and quits. After a refused request
    // the player chooses between retrying and LeaveUnsettled.
    void RequestQuit(QuitReason reason, bool saveQuitResult);
    bool IsQuitting() const { return run_.Phase() == RunPhase::Settling; }
    QuitReason GetQuitReason() const;
    // Tears the run down. forceQuit: at once, nothing is saved or cleared, and the caller changes the stage.
    // quitDirectly: to the hall instead of the result stage.
    void Quit(bool forceQuit, bool quitDirectly);
    // Returns to the hall in the next frame. The run stays saved, and is resumed after the next login.
    void LeaveUnsettled();

    // Fills the seats after seat 0, which holds the local player.
    static void GenerateAIPlayers(int32_t playerArrLen, std::vector<Ref<battle::RGPlayer>>& players);
    static Ref<battle::HeroProto> GenAIHeroProto(int32_t heroID, int32_t heroLevel, int32_t weaponID);

    // --- state: CurrentRun has all of it

    static bool IsRunning() { return CurrentRun::Instance().IsRunning(); }
    static bool IsStartedWithOption(BootGameOption option) {
        return CurrentRun::Instance().IsStartedWithOption(option);
    }
    static bool IsStartedForSinglePlayerMode() { return CurrentRun::Instance().IsStartedForSinglePlayerMode(); }
    static bool IsLastGameStartedWithOption(BootGameOption option) { return CurrentRun::Instance().Option() == option; }

    bool IsGamePaused() const { return !pauseReasonSet_.empty(); }
    bool IsBattleUIShowing() const { return isBattleUIShowing_; }

private:
    void OnInitialize() override;
    void OnUninitialize() override;

    // RunStartChecks.cpp
    static bool IsSavedRunWaiting(const FightRequest& request);
    static void AskToSendLastResult();
    static void AskToReplaceSavedRun(FightRequest request);

    // RunStart.cpp, in the order of the calls
    Task<> StartFight(FightRequest request);
    void TakeNewRun(const protocol::StartFightS2C& reply, const FightRequest& request, Ref<battle::Mode> mode);
    Task<> Boot(BootRequest request);
    void CreateGameMode();
    Ref<battle::RGData> MakeRunData(const BootRequest& request, const battle::BreakPoint* snapshot);
    Task<> PrepareSinglePlayerRun(const battle::BreakPoint* snapshot);
    bool ShouldPlayStoryInFirstFloor(const battle::BreakPoint* snapshot) const;
    void EnterGame(const std::string& fightID, const Ref<battle::BreakPoint>& snapshot);
    Task<> LoadGame(Ref<battle::BreakPoint> snapshot);
    void PreloadBeatBGM() const;
    void ShowBattleViews();
    void ShowAddedChallenges() const;
    Task<> OrGiveUp(Task<> steps);
    void GiveUpStart();
    void OnBattleServerConnected();

    // RogueLikeGame.cpp
    // Infinite for an endless run, otherwise the level's play mode.
    config::PlayMode RunPlayMode() const;
    static void StopHallShows();
    void EndPauses();

    // RunQuests.cpp
    DPTaskEventHandler* QuestHandler() const;
    Task<bool> CheckSyncDpProgress();

    // RunEnd.cpp
    Task<> Settle(bool saveQuitResult);
    protocol::StopFightC2S MakeStopFightRequest() const;
    Task<bool> SendStopFight(bool saveQuitResult);
    void ReceiveQuit(const protocol::StopFightS2C& reply, bool saveQuitResult);
    void Abandon();
    void Suspend() const;
    Task<> LeaveInNextFrame();
    void WriteResultForStages() const;
    void EndSinglePlayerRun(bool quitDirectly) const;
    Task<> FinishQuit(bool quitDirectly);
    void CloseAndRelease();

    CurrentRun& run_ = CurrentRun::Instance(); // created first, so it outlives the driver
    BootQuitOption quitOption_ = BootQuitOption::None;
    QuitReason quitReason_ = QuitReason::None;
    std::optional<BootRequest> roomRun_; // a multi-player run that waits for the battle server
    std::unique_ptr<IRogueLikeGameMode> gameMode_;
    Ref<GameEventHandler> eventHandler_;
    Ref<battle::RGData> data_; // what the battle core plays; null unless a run is booted
    std::set<PauseReason> pauseReasonSet_;
    bool isBattleUIShowing_ = true;
    int32_t failedFrames_ = 0; // in this room
    OwnerScope scope_;         // ends with the run
};

} // namespace client
