// Sounds, versions, channels and patches: what other parts of the client ask for while it runs.
#include "base/Files.h"
#include "base/Text.h"
#include "client/archive/GameArchive.h"
#include "client/features/progress/character/CharacterEvents.h"
#include "client/sdk/AssemblyAccount.h"
#include "client/sdk/PlatformUtil.h"
#include "client/sdk/SDKEvents.h"
#include "client/services/AudioManager.h"
#include "client/services/BuildDefines.h"
#include "client/services/BundleResLoader.h"
#include "client/services/CrashReportHelper.h"
#include "client/support/Client.h"
#include "config/Sample.h"
#include "framework/TestLoader.h"
#include "framework/event/EventDispatcher.h"
#include "platform/files/Folders.h"

#include <gtest/gtest.h>

#include <sys/resource.h>

namespace client {
namespace {

struct ServiceTest : testing::Test {
    ServiceTest() {
        loader = &ResLoaderManager::Instance().CreateLoader<framework::TestLoader>();
        loader->AddText("Assets/Res/Configs/ARPGBasicConfig.asset",
                        R"({"MaxRepeatTimes": 1, "MinRepeatTimeRatio": 0.5, "MaxKeepPlayedChannelCount": 10,
                            "TDSoundMaxDistance": 10, "WeakFuncEnabled": 2, "MoveCollisionInterval": 0.1,
                            "SoundDistanceCurve": {"Keys": [{"Time": 0, "Value": 1}, {"Time": 1, "Value": 0}]}})");
    }
    ~ServiceTest() override { Client::Forget(); }
    void AddSound(const std::string& path, float seconds) {
        const std::string name = path.substr(path.find('/') + 1);
        loader->assets["Assets/Res/Sounds/" + path + ".wav"] =
            Make<AudioClip>(name, std::vector<int16_t>(static_cast<size_t>(seconds * 8000)), 1, 8000);
    }

    Application application;
    framework::EngineLogCapture log;
    framework::TestLoader* loader;
};

TEST_F(ServiceTest, MusicChangesPlacesAndSoundsKnowTheirDistance) {
    AddSound("BGM/BGM_Hall", 60);
    AddSound("BGM/BGM_Battle", 60);
    AddSound("SFX/Bell", 2);
    AudioManager& audio = AudioManager::Instance();
    audio.SetMusicVolume(0.5f);
    audio.SetEffectVolume(0.8f);
    audio.PlayBgMusic("BGM_Hall");
    SoundChannel& hall = audio.CurBgChannel();
    audio.PlayBgMusic("BGM_Hall"); // plays already
    EXPECT_EQ(&audio.CurBgChannel(), &hall);
    audio.PlayBgMusic("BGM_Battle");
    EXPECT_EQ(audio.CurBgChannel().ClipName(), "BGM_Battle");
    for (int i = 0; i < 6; i++) application.Step(0.1);
    EXPECT_LT(hall.Volume(), 0.25f);
    for (int i = 0; i < 6; i++) application.Step(0.1);
    EXPECT_TRUE(hall.IsDone() && !hall.IsPlaying());

    SoundChannel* far = audio.PlaySoundAt({0, 0, 5}, "Bell");
    ASSERT_TRUE(far);
    EXPECT_FLOAT_EQ(far->Volume(), 0.4f);
    EXPECT_FALSE(audio.PlaySound("Nothing") || audio.PlaySound(""));
    audio.SetMute(true);
    EXPECT_EQ(audio.CurBgChannel().Volume() + far->Volume(), 0);
    audio.SetMute(false);
    for (int i = 0; i < 22; i++) application.Step(0.1);
    EXPECT_TRUE(far->IsDone());
    EXPECT_EQ(audio.PlaySound("Bell").Get(), far); // its channel is free again
}

TEST_F(ServiceTest, APausedRunIsSilentButTheInterfaceIsNot) {
    AddSound("SFX/Bell", 2);
    AddSound("SFX/Click", 1);
    AudioManager& audio = AudioManager::Instance();
    SoundChannel* bell = audio.PlaySoundAt({0, 0, 5}, "Bell");
    SoundChannel* click = audio.PlaySound("Click");
    audio.PauseSounds();
    EXPECT_FALSE(bell->IsPlaying());
    EXPECT_TRUE(click->IsPlaying());
    application.Step(3);
    audio.ContinueSounds();
    EXPECT_TRUE(bell->IsPlaying());
    EXPECT_FALSE(click->IsPlaying());
}

TEST_F(ServiceTest, MusicGoesOnAfterAJingleAndDrumsJoinInAFullRoom) {
    AddSound("BGM/BGM_Won", 1);
    AddSound("BGM/BGM_Battle", 60);
    AddSound("BGM/BGM_Battle_Crowd", 2);
    AudioManager& audio = AudioManager::Instance();
    audio.SetMusicVolume(0.5f);
    const auto drums = [&audio]() -> SoundChannel* {
        for (SoundChannel* channel : audio.Owner().GetAll<SoundChannel>(true))
            if (channel->ClipName() == "BGM_Battle_Crowd" && channel->IsPlaying()) return channel;
        return nullptr;
    };
    audio.SetCrowd(1);
    audio.PlayBgMusic("BGM_Won", false, "BGM_Battle");
    for (int i = 0; i < 8; i++) application.Step(0.1);
    EXPECT_EQ(audio.CurBgChannel().ClipName(), "BGM_Won");
    EXPECT_FALSE(drums());
    for (int i = 0; i < 35; i++) application.Step(0.1);
    EXPECT_EQ(audio.CurBgChannel().ClipName(), "BGM_Battle");
    ASSERT_TRUE(drums());
    EXPECT_FLOAT_EQ(drums()->Volume(), 0.5f);
    EXPECT_NEAR(drums()->Position(), std::fmod(audio.CurBgChannel().Position(), 2), 1e-3);
    {
        const Subscription silence = audio.SilenceMusic();
        application.Step(0.1);
        EXPECT_EQ(audio.CurBgChannel().Volume() + drums()->Volume(), 0);
    }
    EXPECT_EQ(audio.CurBgChannel().Volume(), 0.5f);
    audio.SetCrowd(0);
    for (int i = 0; i < 25; i++) application.Step(0.1);
    EXPECT_FALSE(drums());
}

TEST_F(ServiceTest, AButtonKeepsItsSoundWhenAViewSetsItsHandler) {
    config::UseTables({{"UISound", R"([{"ID": 3, "SFXName": "Bell"}])"}});
    AddSound("SFX/Bell", 2);
    const auto button = Make<ui::Component>();
    button->SetCustomData("sfx=;sfx=3");
    AudioManager::AddClickSound(button);
    button->OnClick().Set([] {});
    SoundChannel& channel = AudioManager::Instance().GetChannel();
    channel.Stop(); // it is the next to be used
    button->RaiseUpwards(ui::EventType::Click);
    EXPECT_TRUE(channel.IsPlaying() && channel.ClipName() == "Bell");
}

int Descend(int depth) {
    volatile int frame[256] = {depth};
    return depth < 0 ? 0 : Descend(depth + 1) + frame[0];
}

TEST_F(ServiceTest, ACrashIsReportedEvenWhenTheStackRanOver) {
    const std::filesystem::path folder = Folders::Temporary().Root();
    const rlimit small{1 << 20, 1 << 20};
    GTEST_FLAG_SET(death_test_style, "fast"); // the child has to know this folder
    EXPECT_DEATH(
        {
            CrashReportHelper::InitCrashReport();
            CrashReportHelper::SetScene(6);
            setrlimit(RLIMIT_STACK, &small);
            Descend(0);
        },
        "");
    EXPECT_TRUE(ReadFile(folder / "crash.txt").value_or("").ends_with("scene 6, signal 11\n"));
}

TEST(AudioChecker, LetsAFewQuickRepeatsPass) {
    AudioChecker checker;
    const AudioChecker::Limits limits{
        .maxRepeatTimes = 2, .minRepeatTimeRatio = 0.5f, .maxKept = 10, .clearedAtOnce = 5};
    std::string played;
    for (const int64_t at : {0, 5, 30, 60, 90, 100, 130, 160, 700}) {
        const bool canPlay = checker.CanPlay("Hit", 1, at, limits);
        played += canPlay ? '+' : '-';
        if (canPlay) checker.Store("Hit_01", at, limits);
    }
    EXPECT_EQ(played, "+-+++---+"); // the first two moments have nothing before them
}

TEST_F(ServiceTest, VersionsChannelsAndSizesReadAsServersAndPlayersKnowThem) {
    loader->AddText("Assets/Res/Configs/Code/config_city_hash.txt", "1\r\n\r\n2\n");
    EXPECT_EQ(BuildInfoUtility::GetExtendedHash(), "1_00000000000000010000000000000002");
    loader->AddText("Assets/Res/Configs/Code/config_city_hash.txt", "1\nx");
    EXPECT_EQ(BuildInfoUtility::GetConfigCityHash(), UInt128());
    EXPECT_EQ(BuildInfoUtility::ToChannelName(config::AppChannel::West_iOS), "west_ios");
    EXPECT_THROW(BuildInfoUtility::ToChannelName(config::AppChannel(19)), ArgumentOutOfRangeException);

    using protocol::LoginType;
    const std::pair<const char*, LoginType> channels[] = {{"tamsel_tw_dev", LoginType::NvTW},
                                                          {"huawei", LoginType::NvOther},
                                                          {"default_ios", LoginType::Default},
                                                          {"tap", LoginType::Nv}};
    for (const auto& [name, type] : channels) EXPECT_EQ(PlatformUtil::GetLoginChannel(name), type) << name;
    EXPECT_THROW(PlatformUtil::GetLoginChannel("elsewhere"), InvalidOperationException);

    const std::pair<int64_t, const char*> sizes[] = {
        {0, "0.00B"}, {1024, "1024.00B"}, {1025, "1.00KB"}, {1048576, "1.00MB"}, {int64_t(1) << 30, "1.00GB"}};
    for (const auto& [bytes, text] : sizes) EXPECT_EQ(PatchUpdater::GetDisplaySize(bytes), text);
    EXPECT_EQ(TryGetTimeByBundleFormat("20240131_235900"), DateTime(2024, 1, 31, 23, 59));
    for (const char* text : {"20240131_2359", "20241331_235900", "2024013a_235900"})
        EXPECT_FALSE(TryGetTimeByBundleFormat(text)) << text;
}

TEST_F(ServiceTest, BuildsDefineEachSymbolOnce) {
    const auto defines = BuildInfoUtility::MacroDefine::Read(
        Json::Parse(R"({"common": "B;A", "editor": "E", "build_mode": {"release": "A"}, "tool": {"profile": "P;B"}})"));
    EXPECT_EQ(defines.ToString("distribution", "default", "none", false), "A;B");
    EXPECT_EQ(defines.ToString("debug", "tap", "profile", true), "A;B;E;P");
    EXPECT_THROW(defines.ToString("test", "default", "none", false), ArgumentOutOfRangeException);
    EXPECT_THROW(defines.ToString("debug", "elsewhere", "none", false), ArgumentOutOfRangeException);
    EXPECT_THROW(BuildInfoUtility::AppDefine::Read(Json::Parse(R"({"id": "a"})")), FormatException);
}

// The platform's record of the user who logs in.
TEST_F(ServiceTest, LoginsAreReadAndNeverLogged) {
    struct Host : PlatformHost {
        explicit Host(std::string& calls) : calls(calls) {}
        Value Call(std::string_view method, const std::vector<Value>&) override {
            calls += std::string(method) + " ";
            return method == "GetChannelName" ? Value("norvel") : Value();
        }
        std::string& calls;
    };
    PlatformUtil& platform = PlatformUtil::Instance();
    std::string calls;
    platform.SetHost(std::make_unique<Host>(calls));
    std::vector<SDKLoginResult> results;
    const Subscription listening = EventDispatcher::Listen(
        SDKEventDef::SDKLoginCallback, [&](SDKLoginResult result, const std::string&) { results.push_back(result); });

    platform.Receive("OnLoginSuccess",
                     R"({"userId": "u1", "playerData": {"verifyCode": "secret", "playerDuration": 90.7}})");
    EXPECT_EQ(platform.GetUserID() + platform.GetAccessToken() + platform.GetAuthCode(), "u1secretsecret");
    EXPECT_EQ(platform.TryGetAccountModule<AndroidAssemblyAccount>()->UserInfo()->PlayerDuration, 90);
    platform.Receive("OnAddictionSuccess", R"({"playerData": {"isAdult": true, "playerDuration": "secret"}})");
    EXPECT_EQ(log.lines.back(), "转换失败, target:string");
    platform.Receive("OnLoginSuccess", R"({"userId": "u1", "secret": "secret"})"); // keeps what it can't read
    EXPECT_EQ(platform.GetAccessToken(), "secret");
    platform.Receive("OnLoginCancel", "");
    EXPECT_EQ(results, (std::vector{SDKLoginResult::Success, SDKLoginResult::Success, SDKLoginResult::Cancel}));

    platform.Receive("OnServiceMsgUnreadCountChanged", "3");
    platform.Receive("OnServiceMsgUnreadCountChanged", "many");
    EXPECT_EQ(platform.ServiceMsgUnreadCount(), 3);
    for (const std::string& line : log.lines) EXPECT_EQ(line.find("\"secret\""), line.npos) << line;

    EventDispatcher::TriggerEvent(EventDef::CharacterUpgrade, 1, 0, 1, 1);
    EXPECT_FALSE(calls.ends_with("CallExtensionFunc ")); // not before Init
    platform.Init();
    EventDispatcher::TriggerEvent(EventDef::CharacterUpgrade, 1, 0, 1, 1);
    EXPECT_TRUE(calls.ends_with("CallExtensionFunc "));
}

TEST_F(ServiceTest, TuningReachesBattlesAndPatchesNeedTheirSeal) {
    const ARPGBasicConfig& tuning = ARPGBasicConfig::Instance();
    tuning.ApplySettings();
    EXPECT_EQ(engine::Settings::Instance().MoveCollisionInterval.raw, 429496736);
    EXPECT_TRUE(tuning.WeakFuncIsEnable("Friend") && tuning.WeakFuncIsEnable("All") &&
                !tuning.WeakFuncIsEnable("Chat"));
    EXPECT_FALSE(tuning.WeakFuncIsEnable("friend"));

    Folders::Temporary().Write("IL/FileList.txt", "a\r\n\r\n../b\nc\n");
    Folders::Temporary().Write("IL/a.bytes", "harmful");
    HotPatchManager& patches = HotPatchManager::Instance();
    patches.Load = [](std::string_view) { FAIL() << "it was never signed"; };
    patches.TryPatchByTemporary();
    EXPECT_EQ(patches.PatchFiles(), (std::vector<std::string>{"a", "c"}));
    EXPECT_TRUE(patches.IsInternal());
    EXPECT_EQ(patches.InjectException(), "a isn't signed by the publisher");
}

} // namespace
} // namespace client
