// Drives a run, from the request in the hall to its settlement:
//
//   RogueLikeGame::Instance().RequestStartFight({.level = 1});
//
// The server's reply boots the run (BootGame): the battle core is launched and the level loaded, and from then on the
// game mode produces the logic frames. RequestQuit settles the run with the server, and Quit tears it down. The driver
// is released when the battle stage is left, so each run has a new one.
#pragma once

#include "base/Delegate.h"
#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/run/FightRequest.h"
#include "client/run/IRogueLikeGameMode.h"
#include "client/run/RunOptions.h"
#include "config/enums/PlayMode.h"
#include "engine/core/Singleton.h"

#include <functional>
#include <memory>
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
    const protocol::RGData* data = nullptr; // the server's; a saved run and a record bring their own
    int32_t partners = 0;                   // computer players in a new run
    BootQuitOption quitOption{};
};

class RogueLikeGame final : public engine::Singleton<RogueLikeGame, engine::InClient> {
public:
    // Replaces the presentation, for tests. If unset, runs use GameShows.
    static inline std::function<Ref<battle::IGameShows>()> MakeShows;

    RogueLikeGame();
    ~RogueLikeGame() override;

    // --- starting

    // Asks the server for a single-player run, and boots it when the reply arrives. On failure the player has been
    // told.
    void RequestStartFight(FightRequest request);
    // If the cost is too high or a bag is full, tells the player and returns false.
    static bool CheckCanStartFight(const StuffData* costStuff);
    // Creates the game mode, launches the core and loads the level. The battle stage then ticks the run.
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
    bool IsQuitting() const { return isQuitting_; }
    QuitReason GetQuitReason() const;
    // Tears the run down. forceQuit: at once, nothing is saved or cleared, and the caller changes the stage.
    // quitDirectly: to the hall instead of the result stage.
    void Quit(bool forceQuit, bool quitDirectly);
    // Returns to the hall in the next frame. The run stays saved, and is resumed after the next login.
    void LeaveUnsettled();

    // Fills the seats after seat 0, which holds the local player.
    static void GenerateAIPlayers(int32_t playerArrLen, std::vector<Ref<battle::RGPlayer>>& players);
    static Ref<battle::HeroProto> GenAIHeroProto(int32_t heroID, int32_t heroLevel, int32_t weaponID);

    // --- state

    // From the boot to the start of the tear-down.
    static bool IsRunning() { return HasInstance() && Instance().run_ && !Instance().isTornDown_; }
    // From the start request to the end of the tear-down.
    bool IsBusy() const { return startFightFlag_ || run_; }
    static bool IsStartedWithOption(BootGameOption option) { return HasInstance() && Instance().option_ == option; }
    static bool IsStartedForSinglePlayerMode() {
        return IsStartedWithOption(BootGameOption::Single) || IsStartedWithOption(BootGameOption::SingleWithBreakPoint);
    }
    static bool IsLastGameStartedWithOption(BootGameOption option) { return lastOption_ == option; }

    int32_t MultiBattleLevelId = 0;
    Ref<battle::Mode> MultiBattleMode;
    std::shared_ptr<const protocol::RGData> MultiBattleRGData;
    config::PlayMode LastPlayedMode{}; // of the last boot; the hall reads that of FightSettlement
    BootQuitOption QuitOption = BootQuitOption::None;
    bool IsGamePaused = false;
    bool IsBattleUIShowing = true;
    bool IsAboutToBattle = false; // from a single-player start until it fails or the run is quit

private:
    void OnInitialize() override;
    void OnUninitialize() override;

    // RunStart.cpp
    Task<> StartFight(FightRequest request);
    void OnFightStarted(const protocol::StartFightS2C& reply, const FightRequest& request);
    void OnBattleServerConnected();

    // RogueLikeGame.cpp
    bool ShouldPlayStoryInFirstFloor() const;
    void Setup(BootGameOption option, const GameSetupComplete& callback = {});
    bool FillRunData(const BootRequest& request);
    Task<> PrepareSinglePlayerRun(std::string fightID, int32_t levelID);
    void EnterGame(const std::string& fightID);
    Task<> LoadGame();
    void PreloadBeatBGM() const;
    void ShowBattleViews();
    void ShowAddedChallenges() const;
    // Infinite for an endless run, otherwise the level's play mode.
    config::PlayMode RunPlayMode() const;
    static void StopHallShows();

    // RunQuests.cpp
    DPTaskEventHandler* QuestHandler() const;
    Task<bool> CheckSyncDpProgress();

    // RunEnd.cpp
    Task<> Settle();
    protocol::StopFightC2S MakeStopFightRequest() const;
    Task<bool> SendStopFight();
    void ReceiveQuit(const protocol::StopFightS2C& reply);
    void Abandon();
    Task<> LeaveInNextFrame();
    void WriteResultForStages() const;
    void EndSinglePlayerRun(bool quitDirectly) const;
    Task<> FinishQuit(bool quitDirectly);
    void CloseAndRelease();

    static inline BootGameOption lastOption_ = BootGameOption::Single;

    BootGameOption option_ = BootGameOption::Single;
    std::set<PauseReason> pauseReasonSet_;
    std::unique_ptr<IRogueLikeGameMode> gameMode_;
    Ref<GameEventHandler> eventHandler_;
    bool startFightFlag_ = false; // a start request is in flight
    QuitReason quitReason_ = QuitReason::None;
    bool saveQuitResult_ = false;
    bool isQuitting_ = false;  // RequestQuit was called
    bool isLeaving_ = false;   // LeaveUnsettled was called
    bool isTornDown_ = false;  // Quit was called
    int32_t failedFrames_ = 0; // in this room

    Ref<battle::Mode> mode_;
    Ref<battle::RGData> run_;
    Ref<battle::BreakPoint> snapshot_;
    OwnerScope scope_; // ends with the run
};

} // namespace client
