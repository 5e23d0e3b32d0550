// The login through the entry server and the login server.
#include "client/session/PlayerController.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/Text.h"
#include "client/analytics/SDKManager.h"
#include "client/app/Main.h"
#include "client/app/Restart.h"
#include "client/archive/PlayerArchive.h"
#include "client/debug/LogTag.h"
#include "client/features/hall/announcements/NewPlayerController.h"
#include "client/sdk/LoginStageEventArgs.h"
#include "client/sdk/PlatformUtil.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/BuiltInTexts.h"
#include "client/services/CrashReportHelper.h"
#include "client/services/Prefs.h"
#include "client/services/UpdateStageEventArgs.h"
#include "client/session/LaunchEvents.h"
#include "client/session/LogicServerData.h"
#include "client/session/PlayerModel.h"
#include "client/ui/boot/BlacklistView.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/utility/Utility.h"
#include "config/DataTableManager.h"
#include "config/records/MessageDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeController.h"
#include "network/NetManager.h"
#include "network/ServerEntry.h"

namespace client {

using network::ServerEntry;
using protocol::Code;
using Stage = LoginStageEventArgs::Stage;

namespace {

// The count includes the first attempt: two failures are followed by another try, and the third
// ends in the restart dialog.
constexpr int32_t TryLoginMaxTimes = 3;

// The result of an HTTP request: a message, or the reason for its absence.
template <class M>
struct Answer {
    // Set as soon as a reply can be decoded, even if its Code is a refusal. Its presence means
    // that the server answered, not that it agreed.
    std::optional<M> message;
    int32_t httpStatus = 0; // 0 if no server answered or the answer wasn't this message
    // Tells why there is neither a message nor a status: the reply couldn't be read, or none came.
    std::string error;

    bool IsGranted() const { return message && message->Code == Code::Success; }
    int32_t RefusalCode() const { return message ? static_cast<int32_t>(message->Code) : 0; }
    // The prefix of the error code shown to players: "g_" a refusal, "h_" an HTTP status, "e_" no answer.
    std::string_view Prefix() const { return message ? "g_" : httpStatus > 0 ? "h_" : "e_"; }
    // Tests the same conditions in the same order as Prefix, so that the two halves of the code
    // belong together. A status of 502 gives "h_" and "502"; an unreadable page gives "e_" and
    // "connectFailure", and its details stay in error.
    std::string Reason() const {
        return message ? std::to_string(RefusalCode()) : httpStatus > 0 ? std::to_string(httpStatus) : "connectFailure";
    }
};

// Turns every outcome of a POST into an Answer, so that callers can retry without handling a
// decoding exception. The url and the request are taken by value, because they must live in the
// coroutine while it waits.
template <class M>
Task<Answer<M>> Ask(std::string url, protocol::AnyMessage request, double timeoutSeconds) {
    const network::HttpOptions options{.timeoutSeconds = timeoutSeconds};
    const network::HttpRsp rsp = co_await network::NetManager::PostMessage(url, request, options);
    Answer<M> answer;
    if (rsp) {
        try {
            // A portal or proxy may answer with an empty page, which would read as a success that grants nothing. Only
            // an appeal needs no more than that.
            if (rsp.RspContent.empty() && !std::is_same_v<M, protocol::LoginRsp>)
                throw FormatException("the reply is empty");
            answer.message = protocol::Decode<M>(rsp.RspContent);
            GAME_LOG(Tag::Network, "{0}: {1}", TypeName<M>(), *answer.message);
        } catch (const FormatException& error) {
            // Both message and httpStatus stay unset here, so an unreadable reply is treated like
            // a lost connection, and the logins may try again.
            answer.error = error.what();
        }
    } else if (rsp.ErrorCode == network::HttpRsp::NotSent || rsp.ErrorCode == network::HttpRsp::TimedOut) {
        // These two codes aren't HTTP statuses, so they must be sorted out before the last branch,
        // which takes any other code as one.
        answer.error = rsp.ErrorMsg.empty() ? "connectFailure" : rsp.ErrorMsg;
    } else {
        answer.httpStatus = rsp.ErrorCode;
    }
    co_return answer;
}

// Marks a request as pending, so that only one runs at a time. Also ends when the task is dropped.
class InFlight {
public:
    // Sets the flag without looking at it. The caller must have checked it first, or the inner
    // guard would clear it while the outer request is still running.
    explicit InFlight(bool& flag) : flag_(flag) { flag_ = true; }
    ~InFlight() { flag_ = false; }
    InFlight(const InFlight&) = delete;

private:
    bool& flag_;
};

// Reports one attempt. A failure is described by the status, the refusal code or the error text,
// depending on how far the request got.
template <class M>
void TellResult(Stage stage, int32_t attempt, const Answer<M>& answer) {
    EventDispatcher::TriggerEvent(LoginStageEventArgs(stage, answer.IsGranted(), attempt, answer.httpStatus,
                                                      answer.RefusalCode(), answer.error, std::string()));
}

// Called when the attempts are used up, so the failures before a retry are told by events and not
// by this log.
void LogFailure(std::string_view who, const Answer<protocol::LoginS2C>& answer) {
    if (answer.message)
        EngineLog::Error(Format("请求登录返回失败, gameErrorCode: {0}", answer.RefusalCode()));
    else if (answer.httpStatus > 0)
        EngineLog::Error(
            Format("请求登录{0}失败, url: {1} http_code: {2}", who, ServerEntry::LoginUrl(), answer.httpStatus));
    else
        EngineLog::Error(Format("请求登录{0}失败, url: {1} {2}", who, ServerEntry::LoginUrl(), answer.error));
}

// The dialog isn't awaited: the login task ends right after this, and Restart runs from the
// dialog's callback.
void OfferRestart(const Answer<protocol::LoginS2C>& answer) {
    MessageBoxView::Show(config::MessageType::CheckEntryFailed, &Restart, {}, std::string(answer.Prefix()),
                         answer.Reason());
}

// Built anew for each attempt, so that a retry sends the platform's current token and codes. The
// login server takes three actions in the same message type, each with a parameter block of its
// own.
protocol::AnyMessage UserLogin() {
    PlatformUtil& platform = PlatformUtil::Instance();
    protocol::LoginC2S login{.Action = protocol::LoginAction::LoginUserAction};
    protocol::LoginUserParam& user = login.UserParam.Make();
    user.Type = PlatformUtil::GetLoginChannel();
    user.AccessToken = platform.GetAccessToken();
    user.UserId = platform.GetUserID();
    user.AuthCode = platform.GetAuthCode();
    user.NvOtherChannel = platform.GetAssemblyChannelName();
    user.DistinctId = PlayerController::GetSDKDistinctID();
    user.App = BuildInfoUtility::GetAppInfoForServer();
    user.Device = BuildInfoUtility::GetDeviceInfoForServer();
    user.EnvType = ServerEntry::EnvType();
    user.Language = EnumName(Prefs::UILanguage());
    return login;
}

// If the message isn't in the tables, the name of its type is shown instead, so that the player
// still learns of the ban. An endTime of -1 is passed on for a ban without end.
void ShowBan(int64_t endTime, config::MessageType type, int64_t playerID) {
    const auto message = config::DataTableManager::Instance().ConfigData()->GetMessageByType(type);
    const std::string text = message ? LocalizedStr(message->Content) : EnumName(type);
    BlacklistView::Show({.EndTime = endTime, .Content = text, .PlayerID = playerID});
}

} // namespace

// Empty only if both the prefix and the device id are. During LoginUser the error shows player 0,
// because PlayerID has been cleared by then.
std::string PlayerController::GetSDKDistinctID() {
    const std::string id = BuildInfoUtility::GetBuildInfo().ConfigInfo.SDKPrefix + UserUtility::PublicDeviceId();
    if (id.empty()) EngineLog::Error(Format("SDKDistinctID为空！{0}", Instance().PlayerID));
    return id;
}

// --- the entry server

Task<std::optional<protocol::EntryRsp>> PlayerController::CheckEntry() {
    const protocol::AnyMessage request(protocol::EntryReq{.AppInfo = BuildInfoUtility::GetAppInfoForServer(),
                                                          .Device = BuildInfoUtility::GetDeviceInfoForServer(),
                                                          .NeedLegal = Prefs::Data().IsFirstOpenGame});
    const std::string url = ServerEntry::EntryUrl();
    // There is a single attempt, with a longer timeout than the logins have. Any failure goes
    // straight to the dialog.
    Answer<protocol::EntryRsp> answer = co_await Ask<protocol::EntryRsp>(url, request, 30);
    if (answer.IsGranted()) co_return std::move(answer.message);

    if (answer.message)
        EngineLog::Error(Format("访问Entry返回失败, code: {0}, entryUrl: {1}", answer.RefusalCode(), url));
    else if (answer.httpStatus > 0)
        EngineLog::Error(Format("访问Entry失败, httpStatusCode: {0}, entryUrl: {1}", answer.httpStatus, url));
    else
        EngineLog::Error("访问Entry错误, error: " + answer.error + ", entryUrl: " + url);
    // Sent for failures only; a success has already returned to the caller above.
    EventDispatcher::TriggerEvent(UpdateStageEventArgs(UpdateStageEventArgs::Stage::UpdateStageCheckEntryResult, false,
                                                       answer.httpStatus, answer.RefusalCode(), answer.error));
    PreMessageBoxView::Show(config::MessageType::CheckEntryFailed, &Restart, {}, std::string(answer.Prefix()),
                            answer.Reason());
    co_return std::nullopt;
}

// --- the account

Task<bool> PlayerController::LoginUser() {
    EventDispatcher::TriggerEvent(LaunchEventDef::LoginUser);
    // A second call doesn't join the first one: it gets false at once, and the running login goes
    // on undisturbed.
    if (isLoggingInUser_) {
        EngineLog::Error(Format("登录消息还没有返回就再次触发了登录, 尝试登录次数：{0}", tryLoginUserTimes_));
        co_return false;
    }
    // Keeps the controller alive across the waits. It is declared before the guard, so it is
    // released after the guard has cleared the flag in it.
    const Ref<PlayerController> self(this);
    const InFlight inFlight(isLoggingInUser_);
    for (;;) {
        const int32_t attempt = ++tryLoginUserTimes_;
        IsRestart = false;
        // Cleared before the request, so that a failed login doesn't leave the id of an earlier
        // player. AcceptPlayer sets it again.
        PlayerID = 0;
        registerChannel_.clear();
        EventDispatcher::TriggerEvent(LoginStageEventArgs(Stage::LoginStageLoginUser, attempt));
        const protocol::AnyMessage request = UserLogin();
        const Answer<protocol::LoginS2C> answer =
            co_await Ask<protocol::LoginS2C>(ServerEntry::LoginUrl(), request, 10);
        if (answer.IsGranted()) {
            // A ban comes inside a granted reply, so it is found here and not among the refusals.
            // It isn't retried, since its own view is already open.
            if (!AcceptUser(answer.message->UserResult.OrEmpty())) co_return false;
            TellResult(Stage::LoginStageLoginUserResult, attempt, answer);
            tryLoginUserTimes_ = 0;
            co_return true;
        }
        TellResult(Stage::LoginStageLoginUserResult, attempt, answer);
        // Refusals are repeated here just like lost connections, without a pause. The counter goes
        // back to 0 so that a later call has all its attempts again.
        if (attempt >= TryLoginMaxTimes) {
            tryLoginUserTimes_ = 0;
            LogFailure("User", answer);
            OfferRestart(answer);
            co_return false;
        }
        // The event at the top covers the first attempt. It is repeated only if the server
        // answered with a refusal, not after a failed connection.
        if (answer.message) EventDispatcher::TriggerEvent(LaunchEventDef::LoginUser);
    }
}

// Returns false for a banned user, after telling them.
bool PlayerController::AcceptUser(const protocol::LoginUserResult& result) {
    // Stored before the ban is checked, because a banned user needs it for RequestAppeal. An empty
    // token is only logged here; LoginPlayer and RequestAppeal send nothing without one.
    userLoginToken_ = result.UserLoginToken;
    EventDispatcher::TriggerEvent(LaunchEventDef::LoginUserDone, "");
    if (userLoginToken_.empty()) EngineLog::Error("服务器返回LoginToken为空");

    logicServerList_.clear();
    for (const protocol::LogicServerInfo& server : result.LogicServers)
        logicServerList_.push_back(LogicServerData::From(server));
    // A 0 makes CurrentLogicServerID choose from the list.
    currentLogicServerID_ = result.LatestLoginLsid;
    if (const auto& welcome = result.NewPlayerAnnouncerInfo) {
        NewPlayerController::Instance().NewPlayerAnnouncerOpenNum = welcome->OpenTimes;
        GAME_LOG_T("迎新公告", "【迎新】当前迎新公告打开次数:{0}", welcome->OpenTimes);
        if (welcome->Data) NewPlayerController::Instance().InitByNewPlayerAnnounceData(*welcome->Data);
    }

    if (result.BanInfo) {
        const protocol::BanInfo& ban = *result.BanInfo;
        // Set before the view opens, so that HasAppealBan already holds for this ban.
        AppealBanTime = ban.AppealBanTime;
        IsCheatDetermined = ban.IsCheatDetermined;
        // The value -1 means a ban without end. It needs its own test, because the one for a timed
        // ban accepts only positive times.
        if (ban.BanTime == -1) {
            ShowBan(-1, config::MessageType::BannedEternalTips, ban.PlayerId);
            return false;
        }
        // Compared in game time, not the device's. A ban until 1000 still holds at 999 and is over
        // at 1000, and then the login goes on.
        if (ban.BanTime > 0 && TimeController::Instance().GetGameTime() < ban.BanTime) {
            ShowBan(ban.BanTime, config::MessageType::BannedTips, ban.PlayerId);
            return false;
        }
    }
    ServerID = result.ServerId;
    return true;
}

// --- the player

int32_t PlayerController::CurrentLogicServerID() const {
    // Returned even if the list doesn't contain it; CurrentLogicServerData deals with that case.
    if (currentLogicServerID_ != 0) return currentLogicServerID_;
    // The newest server is the one with the highest ID: 3, 7 and 5 give 7. An empty list leaves 0.
    int32_t highest = 0;
    for (const LogicServerData& server : logicServerList_) highest = std::max(highest, server.ID);
    return highest;
}

// The result points into logicServerList_, so it mustn't be kept across another login, which
// refills the list.
Maybe<const LogicServerData> PlayerController::CurrentLogicServerData() const {
    if (logicServerList_.empty()) return nullptr;
    const int32_t current = CurrentLogicServerID();
    for (const LogicServerData& server : logicServerList_)
        if (server.ID == current) return &server;
    // The remembered server may be missing from the list. With the first one as a fallback, only
    // an empty list gives nothing.
    return &logicServerList_.front();
}

// Not a coroutine itself, so the event is sent during the call, even if the caller awaits the task
// later.
Task<std::string> PlayerController::RequestLoginPlayer(int32_t logicServerID) {
    Task<std::string> login = LoginPlayer(logicServerID);
    EventDispatcher::TriggerEvent(LaunchEventDef::LoginPlayer, logicServerID);
    return login;
}

Task<std::string> PlayerController::LoginPlayer(int32_t logicServerID) {
    // The token comes from AcceptUser, so LoginUser must have run before this.
    if (userLoginToken_.empty()) {
        EngineLog::Error("请求登录Player,UserLoginToken为空");
        co_return std::string();
    }
    if (isLoggingInPlayer_) co_return std::string();
    const Ref<PlayerController> self(this);
    const InFlight inFlight(isLoggingInPlayer_);
    // Allows one renewal of the user login per call. Without it, a server that keeps answering
    // VerifyUserFailed would keep this loop running forever.
    bool isUserRenewed = false;
    for (;;) {
        const int32_t attempt = ++tryLoginPlayerTimes_;
        EventDispatcher::TriggerEvent(
            LoginStageEventArgs(Stage::LoginStageLoginPlayer, attempt, std::string(), logicServerID));
        protocol::LoginC2S login{.Action = protocol::LoginAction::LoginPlayerAction};
        // Read again in each round, because a renewed user login replaces the token.
        login.PlayerParam.Make().UserLoginToken = userLoginToken_;
        login.PlayerParam->LogicServerId = logicServerID;
        const protocol::AnyMessage request(std::move(login));
        const Answer<protocol::LoginS2C> answer =
            co_await Ask<protocol::LoginS2C>(ServerEntry::LoginUrl(), request, 10);
        if (answer.message) {
            // Any decoded reply makes this the current server, even a refusal. A lost connection
            // leaves the choice as it was.
            currentLogicServerID_ = logicServerID;
            if (!answer.IsGranted()) {
                EngineLog::Error(Format("登录Player失败，Code:{0}", answer.message->Code));
                // The user has logged in on another device since, or was banned. A new login tells which.
                if (answer.message->Code == Code::VerifyUserFailed && !std::exchange(isUserRenewed, true)) {
                    // No dialog is added on failure, because LoginUser shows its own for a ban or
                    // for used-up attempts.
                    if (co_await LoginUser()) continue;
                    co_return std::string();
                }
                // Other refusals aren't retried, unlike in LoginUser.
                OfferRestart(answer);
                co_return std::string();
            }
            const protocol::LoginPlayerResult& player = answer.message->PlayerResult.OrEmpty();
            // Must come before the events and the return, so that listeners and the caller find
            // the player's id and the gateway already set.
            AcceptPlayer(player);
            EventDispatcher::TriggerEvent(LaunchEventDef::LoginPlayerDone, "");
            TellResult(Stage::LoginStageLoginPlayerResult, attempt, answer);
            tryLoginPlayerTimes_ = 0;
            co_return player.SessionId;
        }
        TellResult(Stage::LoginStageLoginPlayerResult, attempt, answer);
        // Only requests without a readable reply get here. The first two are repeated at once.
        if (attempt < TryLoginMaxTimes) continue;
        tryLoginPlayerTimes_ = 0;
        LogFailure("Player", answer);
        OfferRestart(answer);
        co_return std::string();
    }
}

// Takes over what the reply says about the player, then opens the archive and starts listening to
// the clock. Nothing here can refuse the login.
void PlayerController::AcceptPlayer(const protocol::LoginPlayerResult& result) {
    PlayerID = result.PlayerId;
    RegisterTime = result.PlayerRegTime;
    AccountId = result.AccountId;
    if (PlayerID > 0) CrashReportHelper::SetUser(PlayerID);
    if (result.Time) RefreshGameTime(*result.Time);
    ServerEntry::SetGateway(result.Gateway.OrEmpty(), result.SessionValidSeconds);
    registerChannel_ = result.RegisterChannel;
    IsNewPlayer = result.IsNew;
    // The reference is weak, so the model may be gone; the login works without it.
    if (model_) {
        model_->AbTestGroup = result.GroupId;
        model_->GameVersion = result.GameVersion;
    }
    SDKManager::Instance().Login(UserUtility::PublicId(AccountId));
    // Group 0 stands for the default tables.
    if (result.GroupId != 0) {
        EventDispatcher::TriggerEvent(LaunchEventDef::DataTableInit);
        GAME_LOG_T("AB测试", "当前的AB测试组为{0}", result.GroupId);
        const Profiler::Sample sample("读取AB测试分组");
        try {
            config::DataTableManager::Instance().SwitchGroup(result.GroupId);
        } catch (const std::exception& error) { // the default tables remain usable
            EngineLog::Error("The configuration of the player's group can't be loaded: " + std::string(error.what()));
            // The player continues with the default tables instead of losing the login.
            config::DataTableManager::Instance().SwitchGroup(0);
        }
    }
    OpenArchive();
    ListenToClock();
}

// The game goes on even if the device can't store anything.
void PlayerController::OpenArchive() {
    // An exception that got out of here would end LoginPlayer before it returns the session's id.
    try {
        ArchiveManager::Instance().Init(ArchiveType::Player, Make<PlayerSaver>(), Make<PlayerLoader>(),
                                        Bind<&PlayerController::LoadArchiveAgain>(this));
    } catch (const std::exception&) { // logged where it failed
    }
}

// Works for a banned user, since AcceptUser keeps the token in that case too. It tries once and
// shows no dialog, so telling the player is up to the caller.
Task<std::optional<protocol::LoginRsp>> PlayerController::RequestAppeal() {
    if (userLoginToken_.empty()) {
        EngineLog::Error("发起申诉，UserLoginToken为空");
        co_return std::nullopt;
    }
    protocol::LoginC2S appeal{.Action = protocol::LoginAction::AppealBanAction};
    appeal.AppealParam.Make().UserLoginToken = userLoginToken_;
    const protocol::AnyMessage request(std::move(appeal));
    Answer<protocol::LoginRsp> answer = co_await Ask<protocol::LoginRsp>(ServerEntry::LoginUrl(), request, 30);
    if (!answer.message)
        EngineLog::Error(Format("请求申诉失败, url: {0} http_code: {1}", ServerEntry::LoginUrl(), answer.httpStatus));
    // The reply is handed over as decoded, without a look at its contents. It is empty only if no
    // readable reply came.
    co_return std::move(answer.message);
}

} // namespace client
