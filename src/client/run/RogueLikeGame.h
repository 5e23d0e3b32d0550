// Drives a run, from the request in the hall to its settlement:
//
//   RogueLikeGame::Instance().Setup(BootGameOption::Single, [](int32_t, int64_t seed) { ... RequestStartFight(...) });
//
// The server's answer boots it (BootGame): the battle core is launched, the level loaded, and from then on the run's
// mode makes its frames. RequestQuit settles it with the server, Quit takes it down. The next run has a new driver.
#pragma once

#include "base/Delegate.h"
#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/run/IRogueLikeGameMode.h"
#include "client/run/RunOptions.h"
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
namespace config {
enum class GoodsType : int32_t;
enum class PlayMode : int32_t;
} // namespace config
namespace engine {
enum class GameMode : int32_t;
}
namespace protocol {
struct MultiBattleLoadingS2C;
struct RGData;
struct StartFightS2C;
} // namespace protocol

namespace client {

class GameEventHandler;
class StuffData;

class RogueLikeGame final : public engine::Singleton<RogueLikeGame, engine::InClient> {
public:
    // Who shows battles. Without anybody they go on unseen.
    static inline std::function<Ref<battle::IGameShows>()> MakeShows;

    RogueLikeGame();
    ~RogueLikeGame() override;

    // --- starting

    void Setup(BootGameOption option, const GameSetupComplete& callback = {});
    // PlayMode::Others stands for the level's own; testFightHeroID 0 for none.
    void RequestStartFight(int32_t levelID, int32_t modeID, int64_t seed, Action startFightCall);
    void RequestStartFight(int32_t levelID, int32_t modeID, int64_t seed, const StuffData* costStuff,
                           Action startFightCall, config::PlayMode playMode, int32_t testFightHeroID);
    // Tells the player why not.
    static bool CheckCanStartFight(const StuffData* costStuff);
    void BootGame(engine::GameMode gameMode, const std::string& fightID, int32_t levelID, Ref<battle::Mode> mode,
                  const protocol::RGData* netRGData, BootGameOption option, BootQuitOption quitOption);
    void SetupMultiGame(const protocol::MultiBattleLoadingS2C& s2c);

    // --- while it runs

    void Tick();
    // A logic frame, for the modes. One that fails is logged; where they keep failing, the player goes back to the
    // hall.
    void RunFrame(const std::function<void()>& frame);
    // Nobody pauses the others.
    void Pause(PauseReason reason);
    void Continue(PauseReason reason);
    void ShowBattleUI(bool showJoystick, bool showSpecialButton, bool showOtherUI);

    void HandleInput(battle::GameInputType inputType, const battle::InputArguments& arguments);
    void BattleReady(bool hasBossPerformance, battle::IRoomInfo* room, bool hasDoneWaves);
    void SyncFrame(const SyncFrameData& frame);
    void HandleEnterDoor(battle::IRoomInfo* room, bool passed, bool hasDoneWaves,
                         const battle::RoomTopologyLocation& nextLocation);
    void FinishEnterDoor();
    // Where that room can't be loaded, the player goes back to the hall.
    void EnterFloor(const battle::RoomTopologyLocation& location, bool hasDoneWaves);
    void AllPlayerReady();
    Task<> AwaitingStartGame();
    bool NeedSave() const { return gameMode_ && gameMode_->NeedSave(); }
    bool IsTimeShowsSupported() const;
    std::pair<uint64_t, uint64_t> GetFrame() const;
    std::vector<int32_t> GetPlayedHeroIDList() const;

    // --- its end

    // Settles it with the server. With saveQuitResult the answer isn't shown.
    void RequestQuit(QuitReason reason, bool saveQuitResult);
    QuitReason GetQuitReason() const;
    // Without settling. Forced: at once, and the caller says where the player goes. Directly: back to the hall.
    void Quit(bool forceQuit, bool quitDirectly);

    // Seat 0 is the player's own.
    static void GenerateAIPlayers(int32_t playerArrLen, std::vector<Ref<battle::RGPlayer>>& players);
    static Ref<battle::HeroProto> GenAIHeroProto(int32_t heroID, int32_t heroLevel, int32_t weaponID);

    // --- about it

    static bool IsStartedWithOption(BootGameOption option) { return HasInstance() && Instance().option_ == option; }
    static bool IsStartedForSinglePlayerMode() {
        return IsStartedWithOption(BootGameOption::Single) || IsStartedWithOption(BootGameOption::SingleWithBreakPoint);
    }
    static bool IsLastGameStartedWithOption(BootGameOption option) { return lastOption_ == option; }

    int32_t MultiBattleLevelId = 0;
    Ref<battle::Mode> MultiBattleMode;
    std::shared_ptr<const protocol::RGData> MultiBattleRGData;
    config::PlayMode LastPlayedMode{};
    BootQuitOption QuitOption = BootQuitOption::None;
    bool IsGamePaused = false;
    bool IsBattleUIShowing = true;
    bool IsAboutToBattle = false;

private:
    void OnInitialize() override;
    void OnUninitialize() override;

    // RunStart.cpp
    Task<> StartFight(int32_t levelID, int32_t modeID, int64_t seed, int32_t ticketsCost, config::PlayMode playMode,
                      int32_t testFightHeroID);
    void OnFightStarted(const protocol::StartFightS2C& reply, int32_t levelID, int32_t modeID, int64_t seed,
                        config::PlayMode playMode);
    void OnBattleServerConnected();

    // RogueLikeGame.cpp
    bool ShouldPlayStoryInFirstFloor() const;
    bool FillRunData(const protocol::RGData* netRGData);
    void EnterGame(engine::GameMode gameMode, const std::string& fightID);
    Task<> LoadGame();
    void ShowBattleViews();

    // RunEnd.cpp
    Task<> StopFight();
    void Abandon();
    Task<> LeaveUnsettled();
    void CloseAndRelease();
    Task<> FinishQuit(bool quitDirectly);

    static inline BootGameOption lastOption_ = BootGameOption::Single;

    BootGameOption option_ = BootGameOption::Single;
    std::set<PauseReason> pauseReasonSet_;
    std::unique_ptr<IRogueLikeGameMode> gameMode_;
    Ref<GameEventHandler> eventHandler_;
    Action startFightCall_;
    bool startFightFlag_ = false; // a request is on its way
    QuitReason quitReason_ = QuitReason::None;
    bool saveQuitResult_ = false;
    bool isQuitting_ = false;
    int32_t failedFrames_ = 0; // in this room

    Ref<battle::Mode> mode_;
    Ref<battle::RGData> run_;
    Ref<battle::BreakPoint> snapshot_;
    Subscription connected_;
    OwnerScope scope_; // ends with the run
};

} // namespace client
