#include "SdkTest.h"
#include "base/Database.h"
#include "base/Logger.h"
#include "client/analytics/BattleInsideRecord.h"
#include "client/analytics/BridgeRecorders.h"
#include "client/analytics/EventTracker.h"
#include "client/analytics/LogReporterManager.h"
#include "client/analytics/SDKManager.h"
#include "client/archive/EventTrackData.h"
#include "framework/common/PathUtils.h"
#include "network/SandboxServer.h"
#include "platform/http/HttpClient.h"

#include <gmock/gmock.h>

namespace client {
namespace {

using AnalyticsTest = SdkTest;

TEST_F(AnalyticsTest, TheFunnelIsReportedOnceAndLoginsEveryTime) {
    game.LogInAgain();
    for (const char* step : {"event_c_conv_init", "event_c_conv_res_update_75", "event_c_conv_connect_success",
                             "event_c_conv_init_game_data_rsp", "event_c_conv_finished_intro"})
        EXPECT_EQ(Events(step).size(), 1u) << step;
    for (const char* step : {"event_c_debug_login_stage_player_login_result", "event_c_init_game_boos_rush_data",
                             "event_c_debug_update_stage_check_entry_result"})
        EXPECT_EQ(Events(step).size(), 2u) << step;
    EXPECT_TRUE(Events("af_init").empty());
    EXPECT_TRUE(SDKManager::HasEventDataTracked("af_init"));
    EXPECT_EQ(Events("event_c_conv_init")[0]["properties"]["player_id_str"], Json(""));
}

TEST_F(AnalyticsTest, AnEventCarriesCommonAndOwnPropertiesAndItsDuration) {
    EventTracker::StartTrackCloseDoctorShop();
    EventTracker::TrackCloseDoctorShop(0.5f, 30, 12, 4);
    EventTracker::TrackCloseDoctorShop(0.5f, 30, 12, 4);
    EventTracker::TrackGetNewMail("a\"b\n");
    const auto events = Events("event_c_close_doctor_shop");
    ASSERT_EQ(events.size(), 2u);
    const Json& properties = events[0]["properties"];
    EXPECT_EQ(properties.Size(), 20u);
    EXPECT_EQ(properties["player_id"].AsInt(), game.PlayerID());
    EXPECT_EQ(properties["cost_coin_num"].AsInt(), 12);
    EXPECT_THAT(properties["game_time"].AsString(), testing::ContainsRegex("^[0-9-]{10} 06:13:[0-9]{2}\\.[0-9]{3}$"));
    EXPECT_TRUE(events[0].Has("duration"));
    EXPECT_FALSE(events[1].Has("duration"));
    EXPECT_EQ(Events("event_c_get_new_mail").back()["properties"]["mail_id"].AsString(), "a\"b\n");
}

TEST_F(AnalyticsTest, ScenesAndEarlierCrashesAreTrackedAutomatically) {
    EXPECT_EQ(Events("scene_loaded").size(), 2u); // login and hall
    const auto unloaded = Events("scene_unloaded");
    ASSERT_EQ(unloaded.size(), 1u);
    EXPECT_EQ(unloaded[0]["properties"]["scene_path"].AsString(), "Assets/Scenes/Login");

    PathUtils::SafeWriteAllText(PathUtils::TemporaryPath() / "crash.txt", "scene 6, signal 11\n");
    for (int start = 0; start < 2; start++) EventLogRecorder().Init();
    const auto crashes = Events("app_crash");
    ASSERT_EQ(crashes.size(), 1u);
    EXPECT_EQ(crashes[0]["properties"]["reason"].AsString(), "scene 6, signal 11");
}

TEST_F(AnalyticsTest, RecordersGetOnlyTheirChannel) {
    SDKManager& hub = SDKManager::Instance();
    hub.AddEventRecorder(std::make_shared<AttributionRecorder>());
    hub.AddEventRecorder(std::make_shared<AppAnalyticsRecorder>());
    hub.LogEvent(SDKChannel::Attribution, "af_pay_7", {}, true);
    EXPECT_EQ(host.LastJson("LogEvent"), Json::Parse(R"({"def_event": "af_pay_7"})"));
    EXPECT_TRUE(host.LastJson("CustomAnalyticsEvent").IsNull());
    host.lastArgs.clear();
    hub.LogEvent(SDKChannel::Attribution, "af_pay_7", {}, true);
    EventTracker::TrackClosePauseUI();
    EXPECT_TRUE(host.lastArgs.empty());
}

TEST_F(AnalyticsTest, ABattleRecordCanBeReadOutsideABattle) {
    const auto snapshot = BattleInsideRecord().GetRecordOnRoomLoaded();
    const std::map<std::string_view, std::string> values(snapshot.begin(), snapshot.end());
    EXPECT_EQ(values.at("left_hp_rate"), "0");
    EXPECT_EQ(values.at("silver_number"), "0");
}

TEST(AnalyticsAddresses, LoseTheirCredentials) {
    EXPECT_EQ(WithoutCredentials("https://me:secret@files.example/a@b.zip?sign=1#x"), "https://files.example/a@b.zip");
    EXPECT_EQ(WithoutCredentials("http://host/a@b"), "http://host/a@b");
    EXPECT_EQ(WithoutCredentials(""), "");
}

// The game's whole log, of every tag. The network's threads write to it too, which the fixture's capture can't take.
class LockedGameLog final : public ILogger {
public:
    void Assert(bool, const std::string& information) override { Log(information, {}); }
    void Log(const std::string& log, LogArgs args) override {
        const std::lock_guard lock(mutex_);
        text_ += FormatArgs(log, args) + "\n";
    }
    void LogT(const std::string&, const std::string& log, LogArgs args) override { Log(log, args); }
    void LogWarning(const std::string& log, LogArgs args) override { Log(log, args); }
    void LogError(const std::string& log, LogArgs args) override { Log(log, args); }
    bool Contains(std::string_view text) {
        const std::lock_guard lock(mutex_);
        return text_.find(text) != text_.npos;
    }

private:
    std::mutex mutex_;
    std::string text_;
};

TEST(AnalyticsSecrets, ReachNoLogOrEventDuringLoginPurchaseAndLogout) {
    TestGame game(TestAccount::Beginner);
    const auto log = std::make_shared<LockedGameLog>();
    Logger::InitLogger(log);
    EventTrackData::Instance().FirstTrackFlags.Clear();
    game.LogInAgain();
    std::vector<std::string> secrets{PlatformUtil::Instance().GetAccessToken()};
    Database server(game.Server().DataFolder() / "players.db");
    for (const auto& row : server.Query("select token from users where token != '' union select id from sessions"))
        secrets.emplace_back(row.Text(0));
    PlatformUtil::Instance().PurchaseByMoney(21, {});
    game.Tap("PreMessageBoxView/btnYes");
    PlatformUtil::Instance().Logout();
    EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen("LoginView"); }));
    Logger::UnInitLogger();

    const std::string events = ReadFile(EventLogRecorder::File()).value();
    ASSERT_TRUE(log->Contains("登录用户成功"));
    ASSERT_GE(secrets.size(), 3u);
    for (const std::string& secret : secrets) {
        ASSERT_FALSE(secret.empty());
        EXPECT_FALSE(game.HasLogged(secret) || log->Contains(secret));
        EXPECT_EQ(events.find(secret), std::string::npos);
    }
}

TEST_F(AnalyticsTest, CapturedLinesStayUntilTheirUploadSucceeds) {
    LogReporterManager& reporter = LogReporterManager::Instance();
    const auto file = LogReporterManager::LogFileName();
    const auto report = [&] {
        reporter.ReportLog();
        const std::string written = ReadFile(file).value_or("");
        game.Settle();
        return written;
    };
    std::vector<bool> switches;
    reporter.OnEnabledCall = [&](bool isOn) { switches.push_back(isOn); };
    reporter.SetLoggerEnable(false);
    reporter.SetLoggerEnable(true, "Ours,Other");
    Logger::UnInitLogger(); // only this test's lines count
    SdkSettings::Instance().LogUploadUrl = "http://127.0.0.1:1";
    for (const char* line : {"#Ours# one", "#Other# two", "#Ours#no", "plain"}) EngineLog::Warning(line);
    EngineLog::Error("three");
    EXPECT_EQ(report(), ""); // too few, and dropped

    for (const char* line : {"#Ours# four", "#Other# five", "#Ours# six", "#Ours#no"}) EngineLog::Warning(line);
    EngineLog::Error("seven");
    const std::string first = report();
    EXPECT_NE(first.find(" - #Ours# four\n\n"), std::string::npos) << first;
    EXPECT_NE(first.find(" - Error:seven\n"), std::string::npos);
    EXPECT_EQ(first.find("three"), std::string::npos);
    EXPECT_EQ(first.find("#no"), std::string::npos);

    SdkSettings::Instance().LogUploadUrl.clear();
    EngineLog::Error("eight");
    EXPECT_EQ(report(), first); // too soon
    game.PassServerTime(16);
    const std::string second = report();
    EXPECT_NE(second.find("four"), std::string::npos);
    EXPECT_NE(second.find("eight"), std::string::npos);
    EXPECT_TRUE(game.RunUntil([&] { return !std::filesystem::exists(file); }));
    reporter.SetLoggerEnable(false);
    reporter.OnEnabledCall = {};
    EXPECT_EQ(switches, (std::vector{true, false}));
}

} // namespace
} // namespace client
