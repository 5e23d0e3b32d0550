/*
 * Answers the HTTP requests that a client makes before its gateway connection, and treats paths
 * that match nothing else as files. The entry reply names the login URL; a user login then returns
 * a token and the logic servers, and a player login trades that token for a player on one of them.
 * This last step opens the session id that Gateway's Connect expects. Bans, languages and the
 * latest servers are kept between calls, because the steps arrive as separate requests.
 */
#include "sandbox/Entry.h"

#include "sandbox/Clock.h"
#include "sandbox/Commands.h"
#include "sandbox/Pictures.h"
#include "sandbox/Rooms.h"
#include "sandbox/rules/Neighbours.h"

#include "base/Json.h"

#include <algorithm>

namespace sandbox {

namespace {
// The game's logic servers. An account has a separate player on each of them.
struct LogicServer {
    int32_t id;
    LogicServerStatus status;
    int32_t name; // a text id of the client
};
// LoginUser puts the first one's id into ServerId, so the order matters.
constexpr LogicServer LogicServers[] = {
    {1, LogicServerStatus::HotServer, 46107},
    {2, LogicServerStatus::NewServer, 46108},
};

// Returns a text in both languages of the sample world.
std::string Both(std::string_view chinese, std::string_view english) {
    using base::Json;
    return Json(Json::Object{{"Arguments", Json::Object{{"chs", chinese}, {"en", english}}}}).Write();
}

// -1 marks a ban without an end. Other values are times in seconds, and the ban is over once the
// clock reaches them.
bool IsInForce(const BanInfo& ban) {
    return ban.BanTime == -1 || ban.BanTime > Clock::Seconds();
}

// They open by themselves at each login, so they are in force only on the server's first two days.
AnnouncementRsp Announcements(int64_t opening) {
    // Counting starts with the opening day, not the opening moment: a server opened ten hours into
    // its day shows these for 48 - 10 = 38 hours.
    const int64_t created = Clock::StartOf(Clock::DayOf(opening));
    AnnouncementRsp reply{.Version = 1};
    for (const Announcement& one :
         {Announcement{.Id = "early-night",
         .Title = Both("今晚早点熄灯", "Lights Out Early"),
         .Content = Both("灯也困了。", "The lamps are tired, too."),
         .IsTop = true},
          {.Id = "secret-words",
          .Title = Both("梦话", "Talking in One's Sleep"),
          .Content = Both("有人梦里念叨：LULLABY、WARMMILK、ODDSOCK。说不定有用。",
                          "Somebody mumbled LULLABY, WARMMILK and ODDSOCK. It may be worth something.")}}) {
        Announcement dated = one;
        dated.CreatedTime = created;
        dated.ExpiredTime = created + 2 * 86400;
        reply.List.push_back(ToJson(dated));
    }
    return reply;
}
} // namespace

HttpAnswer Entry::OnCall(const HttpCall& call) {
    // A base::Exception from decoding or from a handler, including a failed command, becomes a 400
    // that carries its text.
    try {
        if (call.method == "POST" && (call.path == "/" || call.path == "/entry"))
            return {200, Encode(OnEntry(Decode<EntryReq>(call.body)))};
        if (call.method == "POST" && call.path == "/login") {
            const auto request = Decode<LoginC2S>(call.body);
            if (request.Action == LoginAction::AppealBanAction)
                return {200, Encode(Appeal(request.AppealParam.OrEmpty()))};
            return {200, Encode(OnLogin(request))};
        }
        if (call.method == "POST" && call.path == "/community")
            return {200, Encode(CommunityRsp{.Open = true, .Url = FileUrl("feedback")})};
        // The body becomes a command's arguments, so a payment gets the same Change and Deliver
        // steps as a typed command.
        if (call.method == "POST" && call.path == "/payment-notify") return {200, Commands::Run("pay " + call.body)};
        if (call.path == "/feedback") return {200, "Thank you! The owl reads all letters, when it wakes up."};
        if (call.path == "/announcement")
            return {200, Encode(Announcements(players_.CreatedAt(players_.All().front())))};
    } catch (const base::Exception& failure) {
        return {400, failure.what()};
    }
    // Records and logs uploaded by clients, and downloadable resources.
    const std::string name = call.path.substr(std::min<size_t>(1, call.path.size()));
    // Pictures come before stored files, whatever the method. A name that Find turns down gets
    // 403, and an accepted one with nothing to read gets 404; HEAD learns this without receiving
    // the content.
    if (std::string picture = PictureNamed(name); !picture.empty()) return {200, std::move(picture)};
    if (!files_.Find(name)) return {403, ""};
    if (call.method == "PUT") {
        files_.Write(name, call.body);
        return {};
    }
    const auto file = files_.Read(name);
    return file ? HttpAnswer{200, call.method == "HEAD" ? "" : *file} : HttpAnswer{404, ""};
}

EntryRsp Entry::OnEntry(const EntryReq& request) const {
    // Works on a copy, so that one client's versions don't stick to EntryReply and reach the next
    // client. Only blank fields are filled, which lets a version set by command win over the
    // client's own.
    EntryRsp reply = EntryReply;
    // Accept any client version, unless a command has set one.
    VersionInfo& version = reply.Version.Make();
    if (version.AppVersion.empty()) version.AppVersion = request.AppInfo.OrEmpty().Version;
    if (version.ResVersion == 0) version.ResVersion = request.AppInfo.OrEmpty().ResVersion;
    if (!reply.LoginServer)
        reply.LoginServer = Server{.Url = "http://127.0.0.1:" + std::to_string(httpPort_) + "/login"};
    return reply;
}

LoginS2C Entry::OnLogin(const LoginC2S& request) {
    LoginS2C reply{.Action = request.Action};
    // OnCall has already answered appeals, so any action but the user login is handled as a player
    // login.
    if (request.Action == LoginAction::LoginUserAction)
        reply.Code = LoginUser(request.UserParam.OrEmpty(), reply.UserResult.Make());
    else
        reply.Code = LoginPlayer(request.PlayerParam.OrEmpty(), reply.PlayerResult.Make());
    return reply;
}

// Stands in for the platform's login server: accepts any non-empty access token.
Code Entry::LoginUser(const LoginUserParam& param, LoginUserResult& result) {
    if (param.UserId.empty() || param.AccessToken.empty()) return Code::VerifyUserFailed;
    result.UserLoginToken = players_.LoginUser(param.UserId);
    languages_[param.UserId] = param.Language;
    result.ServerId = LogicServers[0].id;
    NewPlayerAnnouncerInfo& welcome = result.NewPlayerAnnouncerInfo.Make();
    welcome.Data =
        NewPlayerAnnouncerData{.Title = Both("欢迎来到瞌睡镇", "Welcome to Nodford"),
                               .Content = Both("床在乌龟背上，梦在被子里。点“睡觉”开始。",
                                               "The blanket is on the bed, the tortoise under it, the dream inside. "
                                               "Tap Sleep to begin.")};
    for (const LogicServer& one : LogicServers) {
        LogicServerInfo server{.Id = one.id, .Status = one.status, .Name = one.name};
        if (const auto player = players_.FindPlayer(param.UserId, one.id)) {
            const GlobalData& global = players_.Find(*player)->Get<GlobalData>();
            // The welcome is shown per user but counted per player, so the highest count wins.
            welcome.OpenTimes =
                std::max(welcome.OpenTimes, players_.Find(*player)->Get<GlobalExtraData>().NewPlayerAnnouncerOpenNum);
            server.Role = RoleInfo{.PlayerId = *player, .Lv = global.CharacterLv, .Nickname = global.PlayerName};
            // The first server with a player is the fallback, and the one used last overrides it.
            // With players on 1 and 2 and the latest login on 2, the value goes 0, 1, 2. After a
            // restart latestServers_ is empty, and it stays 1.
            if (result.LatestLoginLsid == 0 || latestServers_[param.UserId] == one.id) result.LatestLoginLsid = one.id;
        }
        result.LogicServers.push_back(server);
    }
    // A ban is reported but doesn't fail this step, so the user still gets the token that an
    // appeal requires. LoginPlayer is where the ban blocks.
    if (const auto ban = Banned.find(param.UserId); ban != Banned.end()) result.BanInfo = ban->second;
    return Code::Success;
}

Code Entry::LoginPlayer(const LoginPlayerParam& param, LoginPlayerResult& result) {
    const auto user = players_.UserOf(param.UserLoginToken);
    if (!user) return Code::VerifyUserFailed;
    if (const auto ban = Banned.find(*user); ban != Banned.end() && IsInForce(ban->second))
        return Code::VerifyUserFailed;
    // Checked first, so that an unknown server id reaches neither PlayerOf nor latestServers_.
    if (std::ranges::find(LogicServers, param.LogicServerId, &LogicServer::id) == std::end(LogicServers))
        return Code::ParamError;
    Account& account = players_.PlayerOf(*user, param.LogicServerId, result.IsNew);
    latestServers_[*user] = param.LogicServerId;
    if (const auto language = languages_.find(*user); language != languages_.end())
        players_.Change([&] {
            account.Change<LoginUserParam>().Language = language->second;
            NameNeighbours(language->second);
        });
    // This must come first: it detaches the old client from the player, so Deliver sends the
    // pushes caused by Quit to other players but not to the old device. The new session is opened
    // only after that.
    gateway_.LogOut(account.PlayerId, LogoutType::LoginOnOtherDevice);
    players_.Change([&] { Rooms::Instance().Quit(account); }); // the new program doesn't know where the last one waited
    gateway_.Deliver();
    result.PlayerId = account.PlayerId;
    result.AccountId = *user;
    result.PlayerRegTime = players_.CreatedAt(account.PlayerId);
    result.SessionId = players_.OpenSession(account.PlayerId);
    result.Time = GameTime{
        .TimestampMilliseconds = Clock::Milliseconds(), .Zone = Clock::Zone, .DayRefreshHour = Clock::DayRefreshHour};
    result.Gateway = Server{.Host = "127.0.0.1", .Port = gatewayPort_};
    result.SessionValidSeconds = Gateway::SessionValidSeconds;
    result.GameVersion = "sandbox";
    return Code::Success;
}

LoginRsp Entry::Appeal(const AppealBanParam& param) {
    const auto user = players_.UserOf(param.UserLoginToken);
    if (!user || !Banned.contains(*user)) return {.Code = Code::VerifyUserFailed};
    // Only the time of the appeal is recorded. BanTime is untouched, so the ban stays in force.
    Banned[*user].AppealBanTime = Clock::Seconds();
    return {};
}

} // namespace sandbox
