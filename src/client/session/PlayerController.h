// The player's session: the way in through the entry and login servers, what the servers keep him up to date with while
// he plays, and the way out.
//
//   const std::optional<protocol::EntryRsp> entry = co_await players.CheckEntry();
//   if (!co_await players.LoginUser()) co_return;
//   const std::string session = co_await players.RequestLoginPlayer(players.CurrentLogicServerID());
//
// Whoever gets a "no" needn't tell the player: he was told, and has a way on.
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
    // Of the platform's account.
    Task<bool> LoginUser();
    // The id of the game's session, which is a secret. Empty when it failed: a refusal leaves the player where he was,
    // anything else begins anew once he has read it.
    Task<std::string> RequestLoginPlayer(int32_t logicServerID);
    // Of a ban. Nothing when the server didn't take it.
    Task<std::optional<protocol::LoginRsp>> RequestAppeal();

    const std::vector<LogicServerData>& AllLogicServerList() const { return logicServerList_; }
    // The last one played on, or the newest; 0 without any.
    int32_t CurrentLogicServerID() const;
    Maybe<const LogicServerData> CurrentLogicServerData() const;

    int64_t PlayerID = 0; // 0 before the login
    std::string AccountId;
    int64_t RegisterTime = 0;      // in seconds of game time
    bool IsNewPlayer = false;      // made by this login
    bool IsFirstTimeLogin = false; // the device knows an earlier player of this id
    bool IsRestart = false;        // the client began anew, and nobody has logged in since
    int32_t ServerID = 0;
    std::string ServerName = "Single";
    protocol::EnvType ServerEnv{};
    std::string RegisterChannel() const;
    int32_t ABTestGroup() const;
    std::string GameVersion() const;
    // With the device's id: who this is in the statistics.
    static std::string GetSDKDistinctID();

    int64_t AppealBanTime = 0; // 0: no appeal yet
    bool IsCheatDetermined = false;
    bool HasAppealBan() const { return AppealBanTime != 0; }

    // --- while he plays

    void OnKeepHeartbeat() { heartbeat_.Send(); }
    // Asked for by anybody; goes out once a frame (network/GameDataRefresh.h).
    void RequestRefreshGameData(protocol::GameDataRefreshType types, network::RefreshOptions options = {}) {
        refresh_.Ask(types, std::move(options));
    }
    void RefreshGameTime(const protocol::GameTime& time);
    void InitByGlobalData(const protocol::GlobalData& global);
    // Since the account was made, in seconds; 0 before the server told.
    int64_t GetAccPlaySeconds() const;

    int32_t AccOnlineDays = 0;
    int32_t AccPlaySeconds = 0; // at the login
    int32_t AccCreateFightCount = 0;
    int32_t AccEnergyConsumeNum = 0;

    // What the models keep on the device.
    static void LoadArchive();
    static void SaveArchive();

    // Purchases that the store hasn't finished yet.
    bool FindProcessingSKU(const std::string& sku) const;
    void AddProcessingSku(const std::string& sku, int32_t commodityID);
    void RemoveProcessingSku(const std::string& sku);
    const std::map<std::string, int32_t>& GetAllProcessingSku() const;

    // The reward for an account that is no guest's any more.
    void RequestRewardPlayerBind();

    void OnDevSyncStuffs(const protocol::DevSyncStuffsS2C& stuffs);
    void OnDevSyncGameData();

    // --- limits of age, and the way out

    KidGameLimit KidLimit;

    void Logout(const protocol::LogoutS2C& push);
    // The platform's account left.
    void ReqLogout();
    void LogoutUser();
    // Restart.h has what there is to do beside it.
    void EndSession();

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;

    bool AcceptUser(const protocol::LoginUserResult& result);
    void AcceptPlayer(const protocol::LoginPlayerResult& result);
    Task<std::string> LoginPlayer(int32_t logicServerID);
    static void OpenArchive();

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
    OwnerScope session_; // ends when the client begins anew
    Task<> leaving_;     // ends with the next session at the earliest: it is what begins anew
};

} // namespace client
