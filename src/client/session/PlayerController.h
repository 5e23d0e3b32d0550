// The player's session: logging in through the entry and login servers, the refreshes and pushes during play, and
// logging out.
//
//   const std::optional<protocol::EntryRsp> entry = co_await players.CheckEntry();
//   if (!co_await players.LoginUser()) co_return;
//   const std::string session = co_await players.RequestLoginPlayer(players.CurrentLogicServerID());
//
// On failure, a dialog that offers a retry or a restart has already been shown.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/session/KidGameLimit.h"
#include "framework/mvc/BaseController.h"
#include "network/GameDataRefresh.h"
#include "network/Heartbeat.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace protocol {
struct DevSyncStuffsS2C;
struct EntryRsp;
struct GameTime;
struct GlobalData;
struct LoginPlayerResult;
struct LoginRsp;
struct LoginUserResult;
struct LogoutS2C;
} // namespace protocol

namespace client {

struct LogicServerData;
class PlayerModel;

class PlayerController final : public BaseController<PlayerController> {
public:
    PlayerController();
    ~PlayerController() override;

    // --- the way in: PlayerLogin.cpp

    Task<std::optional<protocol::EntryRsp>> CheckEntry();
    // Logs in with the platform's account.
    Task<bool> LoginUser();
    // Returns the game session's id, which is a secret, or an empty text on failure. After a refusal the player stays
    // on the screen; after any other failure the client restarts.
    Task<std::string> RequestLoginPlayer(int32_t logicServerID);
    // Appeals against a ban. Returns nothing if the server didn't accept the request.
    Task<std::optional<protocol::LoginRsp>> RequestAppeal();

    const std::vector<LogicServerData>& AllLogicServerList() const { return logicServerList_; }
    // The server last played on, or else the newest; 0 if there is none.
    int32_t CurrentLogicServerID() const;
    Maybe<const LogicServerData> CurrentLogicServerData() const;

    int64_t PlayerID = 0;          // 0 before the login
    std::string AccountId;         // may be all that a login needs: show and store only its UserUtility::PublicId
    int64_t RegisterTime = 0;      // in seconds of game time
    bool IsNewPlayer = false;      // made by this login
    bool IsFirstTimeLogin = false; // the device has data of an earlier player with this id
    bool IsRestart = false;        // the client has restarted, and nobody has logged in since
    int32_t ServerID = 0;
    std::string ServerName = "Single";
    protocol::EnvType ServerEnv{};
    std::string RegisterChannel() const;
    int32_t ABTestGroup() const;
    std::string GameVersion() const;
    // The id that analytics uses for this player on this device.
    static std::string GetSDKDistinctID();

    int64_t AppealBanTime = 0; // 0: no appeal yet
    bool IsCheatDetermined = false;
    bool HasAppealBan() const { return AppealBanTime != 0; }

    // --- during play

    void OnKeepHeartbeat() { heartbeat_.Send(); }
    // Requests of one frame are merged into one (network/GameDataRefresh.h).
    void RequestRefreshGameData(protocol::GameDataRefreshType types, network::RefreshOptions options = {}) {
        refresh_.Ask(types, std::move(options));
    }
    void RefreshGameTime(const protocol::GameTime& time);
    void InitByGlobalData(const protocol::GlobalData& global);
    // Seconds played since the account was created; 0 until the server has sent it.
    int64_t GetAccPlaySeconds() const;

    int32_t AccOnlineDays = 0;
    int32_t AccPlaySeconds = 0; // at the login
    int32_t AccCreateFightCount = 0;
    int32_t AccEnergyConsumeNum = 0;

    // Loads the models' archived fields.
    static void LoadArchive();
    static void SaveArchive();

    // Purchases that the store hasn't finished yet.
    bool FindProcessingSKU(const std::string& sku) const;
    void AddProcessingSku(const std::string& sku, int32_t commodityID);
    void RemoveProcessingSku(const std::string& sku);
    const std::map<std::string, int32_t>& GetAllProcessingSku() const;

    // Claims the reward for binding a guest account.
    void RequestRewardPlayerBind();

    void OnDevSyncStuffs(const protocol::DevSyncStuffsS2C& stuffs);
    void OnDevSyncGameData();

    // --- limits of age, and the way out

    KidGameLimit KidLimit;

    void Logout(const protocol::LogoutS2C& push);
    // Called when the platform's account has logged out.
    void ReqLogout();
    void LogoutUser();
    // The session's part of a restart; Restart.h has the rest.
    void EndSession();

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;

    bool AcceptUser(const protocol::LoginUserResult& result);
    void AcceptPlayer(const protocol::LoginPlayerResult& result);
    Task<std::string> LoginPlayer(int32_t logicServerID);
    void OpenArchive();
    void LoadArchiveAgain();

    void ListenToClock();
    void RefreshAll();
    void OnCustomOfTheClock();
    void TrackRetention() const;
    Task<> RewardPlayerBind();
    Task<> LeaveServer();

    WeakRef<PlayerModel> model_;
    std::vector<LogicServerData> logicServerList_;
    int32_t currentLogicServerID_ = 0;
    std::string registerChannel_;
    std::string userLoginToken_;
    int32_t tryLoginUserTimes_ = 0;
    int32_t tryLoginPlayerTimes_ = 0;
    bool isLoggingInUser_ = false;
    bool isLoggingInPlayer_ = false;

    network::Heartbeat heartbeat_;
    network::GameDataRefresh refresh_;
    std::optional<int64_t> startGameTime_;
    bool isRequestingRewardPlayerBind_ = false;
    OwnerScope session_; // ends when the client restarts
    Task<> leaving_;     // outlives the session, because it triggers the restart
};

} // namespace client
