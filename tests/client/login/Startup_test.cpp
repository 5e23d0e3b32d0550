// From the first frame to the entry server: what the player sees and is asked, and what happens when something is
// missing.
#include "base/Files.h"
#include "client/app/LaunchStage.h"
#include "client/app/Restart.h"
#include "client/debug/DebuggerManager.h"
#include "client/sdk/PlatformUtil.h"
#include "client/services/LoadMessage.h"
#include "client/support/Client.h"
#include "client/support/Panes.h"
#include "client/ui/boot/BootEvents.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/FGUIHelper.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/kit/MessageBox.h"
#include "config/DataTableManager.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "network/NetManager.h"
#include "network/NetworkEvents.h"
#include "platform/files/Folders.h"
#include "platform/input/Devices.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace client {
namespace {

// Records its calls. The first `failures` initialisations of the SDK fail.
struct TestHost : PlatformHost {
    // Both the record and its text belong to the test, which goes on reading them after the host
    // has been handed over.
    TestHost(std::string& calls, int failures) : calls(calls), failures(failures) {}
    Value Call(std::string_view method, const std::vector<Value>&) override {
        if (method == "CheckPrivacy") Answer("OnCheckPrivacySuccess");
        // Counts down with each initialisation: with 4 failures the fifth attempt is the first to
        // succeed.
        if (method == "InitSDK") Answer(failures-- > 0 ? "OnInitFailed" : "OnInitSuccess");
        // The other calls are left out, so that the record can be compared as a whole.
        if (method == "CheckPrivacy" || method == "InitSDK") calls += std::string(method) + " ";
        return method == "GetChannelName" ? Value("norvel") : Value();
    }
    // Posted, so that the answer comes after Call has returned.
    static void Answer(std::string reply) {
        MainThread::Post([reply] { PlatformUtil::Instance().Receive(reply, ""); });
    }
    std::string& calls;
    int failures;
};

TEST(Startup, AsksForConsentAndForTheServer) {
    // No server and no stored consent: the client has to ask for the one and then complain about
    // the other.
    Client client;
    client.application.Step();
    EXPECT_FALSE(Loading()); // the splash is drawn before the long work begins
    client.Run(1);
    ASSERT_TRUE(Loading() && Box());
    EXPECT_EQ(Loading()->m_Title->Text(), "瞌睡镇");
    EXPECT_FALSE(Loading()->m_UpdateBar->IsVisible());
    EXPECT_EQ(Box()->m_btnYes->m_text->Text(), "同意");
    // A question with a choice shows the two buttons and hides the single one that plain messages
    // use.
    EXPECT_TRUE(Box()->m_btnNo->IsVisibleInParent() && !Box()->m_btnOnlyYes->IsVisibleInParent());
    client.Run(3);
    EXPECT_TRUE(Box()); // nothing starts without an answer

    EXPECT_TRUE(Client::Tap(*Box()->m_btnYes));
    EXPECT_FALSE(Box());
    client.Run(0.1);
    EXPECT_TRUE(Loading()->m_UpdateBar->IsVisible());
    // Each tap tries the connection again, which fails again, so the same box has to come back.
    for (int i = 0; i < 2; i++) { // and again, as often as the player likes
        ASSERT_TRUE(client.RunUntil([] { return Box() != nullptr; }));
        EXPECT_TRUE(Box()->m_txtContent->Text().starts_with("连不上服务器（e_connectFailure）"));
        EXPECT_TRUE(Client::Tap(*Box()->m_btnOnlyYes));
    }
}

// Leaves the client waiting for the publisher's SDK, so that no message about the server comes up.
struct SilentHost : PlatformHost {
    // Neither the consent nor the initialisation is ever answered, and the launch stays where it
    // is.
    Value Call(std::string_view method, const std::vector<Value>&) override {
        return method == "GetChannelName" ? Value("norvel") : Value();
    }
};

TEST(Startup, BoxesWaitForOneAnother) {
    Client client;
    PlatformUtil::Instance().SetHost(std::make_unique<SilentHost>());
    client.Run(1);
    std::string pressed;
    // The text and the further action are captured by value, since the button is tapped long after
    // this function has returned.
    const auto ask = [&](std::string text, Action also = {}) {
        PreMessageBoxView::DirectShow({.content = text, .onYes = [&pressed, text, also] {
                                           pressed += text + " ";
                                           if (also) also();
                                       }});
    };
    // The third question is asked while the first is being answered, when the second is already
    // waiting. It goes to the end of the line and doesn't push in.
    ask("first", [&] { ask("third"); });
    ask("second");
    for (const char* text : {"first", "second", "third"}) {
        ASSERT_TRUE(Box());
        EXPECT_EQ(Box()->m_txtContent->Text(), text);
        EXPECT_TRUE(Client::Tap(*Box()->m_btnOnlyYes));
    }
    EXPECT_FALSE(Box());
    EXPECT_EQ(pressed, "first second third ");

    // The restart happens inside the answer of a box that is still closing. It drops the waiting
    // question, but the one asked after it must not be closed along with the old box.
    ask("again", [&] {
        Restart();
        ask("new"); // stays, though the old one closes now
    });
    ask("forgotten");
    EXPECT_TRUE(Client::Tap(*Box()->m_btnOnlyYes));
    ASSERT_TRUE(Box());
    EXPECT_EQ(Box()->m_txtContent->Text(), "new");
}

TEST(Startup, TheFirstScreenShowsWhatStagesTell) {
    Client client;
    client.Run(1);
    PreMessageBoxView::Close(); // without consent no stage changes the texts
    // Puts the screen into one text: the rounded progress, or -1 for a hidden bar, and then the
    // tip, or nothing if that is hidden.
    const auto shown = [] {
        const auto& main = *Loading();
        return Format("{0} {1}", main.m_UpdateBar->IsVisible() ? std::lround(main.m_UpdateBar->Value()) : -1,
                      main.m_TipTxt->IsVisible() ? main.m_TipTxt->Text() : "");
    };
    // The bar starts at 0 and takes one second to get to 60, so it is read once at the start and
    // once shortly after the end.
    LoadMessage message{.TargetProgress = 60, .Duration = 1, .Tips = "tip"};
    message.Send();
    EXPECT_EQ(shown(), "0 tip");
    client.Run(1.1);
    EXPECT_EQ(shown(), "60 tip");
    // Hides the bar and keeps the tip.
    LoadMessage::ProgressVisible(false, true);
    EXPECT_EQ(shown(), "-1 tip");
    // Brings the bar back at 0. A message without a tip removes the one from before.
    LoadMessage{.TargetProgress = 0, .Duration = 2}.Send();
    EXPECT_EQ(shown(), "0 ");

    int taps = 0;
    const Subscription listening = EventDispatcher::Listen(EventDef::OnClickPreLoadingView, [&] { taps++; });
    // Each button opens a box of its own, which is closed before the next tap. The screen's own
    // click event must not fire for them.
    for (const auto& button : {Loading()->m_TipButton, Loading()->m_BtnClearArchive}) {
        EXPECT_TRUE(Client::Tap(*button));
        EXPECT_TRUE(Box());
        PreMessageBoxView::Close();
    }
    EXPECT_EQ(taps, 0); // they were the buttons'
    Client::Tap(*Loading());
    EXPECT_EQ(taps, 1);
    // Escape doesn't close the first screen, as there is nothing behind it to go back to.
    FGUIHelper::OnEscapeButtonCall();
    EXPECT_TRUE(Loading());
}

TEST(Startup, BeginsAnewWithoutTheQuestionsOfBefore) {
    Client client;
    client.Run(1);
    // Left unanswered. If it survived the restart, the next question would have to wait behind it.
    MessageBoxView::DirectShowWnd({.content = "before"});
    Restart();
    MessageBoxView::DirectShowWnd({.content = "after"});
    EXPECT_EQ(Pane<ui::General::UI_MessageBoxWnd>("MessageBoxView")->m_MessageBox->m_txtContent->Text(), "after");
    // Leaves no question behind for the tests that follow in the same process.
    MessageBoxView::CloseAndClear();
}

// The waiting mask and the reconnecting dialog follow the network's state. When reconnecting fails, the player is
// asked.
TEST(Startup, TellsOfTheNetwork) {
    Client client;
    std::string calls;
    PlatformUtil::Instance().SetHost(std::make_unique<TestHost>(calls, 0));
    client.Run(1);
    const auto isShown = [](NamedView view) { return UIManager::Instance().UIIsShowingByID(view); };
    // Two requests are under way under different keys. The mask stays until the last of them is
    // done, not just the first.
    network::NetManager::OnWaiting("UpgradeHero#17");
    network::NetManager::OnWaiting("http://127.0.0.1/login");
    network::NetManager::OnWaitingDone("UpgradeHero#17");
    EXPECT_TRUE(isShown("WaitingMaskView"));
    network::NetManager::OnWaitingDone("http://127.0.0.1/login");
    EXPECT_FALSE(isShown("WaitingMaskView"));

    const auto connecting = [] { EventDispatcher::TriggerEvent(LaunchEventDef::GatewayTcpConnecting, ""); };
    // Before the first connection has succeeded, any number of attempts leaves the dialog closed.
    for (int i = 0; i < 3; i++) connecting();
    EXPECT_FALSE(isShown("ConnectTipsView")); // the login tells of the first connection
    EventDispatcher::TriggerEvent(LaunchEventDef::GatewayTcpConnected, "");
    // After a loss, the first attempt to reconnect is passed over in silence and the second brings
    // up the dialog.
    connecting();
    EXPECT_FALSE(isShown("ConnectTipsView"));
    connecting();
    EXPECT_TRUE(isShown("ConnectTipsView"));

    network::NetManager::Start("session", {}); // there is no gateway
    // The request can't be delivered, so it keeps the mask up while the client tries to connect.
    network::NetManager::Call<protocol::MessageID::UpgradeHero>({.Id = 3}, {});
    client.Run(2);
    EXPECT_TRUE(isShown("WaitingMaskView"));
    // Twenty seconds in all, after which the client has given up: the dialog makes way for a
    // question.
    client.Run(18);
    EXPECT_FALSE(isShown("ConnectTipsView"));
    const auto* box = Pane<ui::General::UI_MessageBoxWnd>("MessageBoxView");
    ASSERT_TRUE(box);
    EXPECT_TRUE(box->m_MessageBox->m_txtContent->Text().starts_with("连不上服务器。可能大家都睡了。"));
    // Stopping also drops the request that was never answered, and the mask goes with it.
    network::NetManager::Stop();
    EXPECT_FALSE(isShown("WaitingMaskView"));
}

TEST(Startup, TriesTheSdkFourTimesAndAgainWhenThePlayerAsks) {
    Client client;
    std::string calls;
    PlatformUtil::Instance().SetHost(std::make_unique<TestHost>(calls, 4));
    client.Run(1);
    // One attempt and three repetitions use up the four failures. The exchange empties the record,
    // so the next check sees only what comes after it.
    EXPECT_EQ(std::exchange(calls, ""), "CheckPrivacy InitSDK InitSDK InitSDK InitSDK ");
    ASSERT_TRUE(Box());
    EXPECT_TRUE(Box()->m_txtContent->Text().starts_with("连不上服务器。可能大家都睡了。"));
    EXPECT_TRUE(Client::Tap(*Box()->m_btnOnlyYes));
    client.Run(0.5);
    // The player's retry begins at the initialisation and doesn't ask for the privacy consent
    // again. It is the fifth attempt, so it succeeds.
    EXPECT_EQ(std::exchange(calls, ""), "InitSDK ");
    EXPECT_TRUE(Loading()->m_TipTxt->IsVisible());
    Restart();
    client.Run(0.5);
    // Once initialised, the SDK isn't initialised again by a restart.
    EXPECT_EQ(calls, "");
    EXPECT_TRUE(Loading()->m_TipTxt->IsVisible());
}

TEST(Startup, KeepsSettingsUntilTheNextStart) {
    // The process ID keeps test runs at the same time out of each other's folders.
    const auto folder = std::filesystem::temp_directory_path() / ("client-settings-" + std::to_string(getpid()));
    // The first round finds an empty folder and sees the defaults, 60 frames and Chinese. The
    // second sees what the first one set, 30 frames and English.
    for (const bool isFirst : {true, false}) {
        Client client({.persistentFolder = folder});
        client.Run(1);
        EXPECT_EQ(Prefs::Data().HighFPS, isFirst);
        EXPECT_EQ(client.application.FrameRate(), isFirst ? 60 : 30);
        EXPECT_EQ(Prefs::UILanguage(),
                  isFirst ? config::LanguageSwitch::ChineseSimplified : config::LanguageSwitch::English);
        Prefs::Set(&GameSetting::HighFPS, false);
        Prefs::Set(&GameSetting::UILanguage, config::LanguageSwitch::English);
        // Quitting has to write the settings itself, because the regular writing hasn't had its
        // turn since they were changed.
        client.application.Quit();
        client.application.Step(); // within the second
    }
    std::filesystem::remove_all(folder);
}

TEST(Startup, StoresTheLanguageOfTheCommandLine) {
    using enum config::LanguageSwitch;
    const auto folder = std::filesystem::temp_directory_path() / ("client-language-" + std::to_string(getpid()));
    // Each language is chosen once and then expected from a start that names none. The second
    // language also has to replace the stored first one.
    for (const config::LanguageSwitch language : {English, ChineseSimplified})
        for (const bool isChosen : {true, false}) {
            // Has to come before the client is constructed, since it applies to the start.
            if (isChosen) Prefs::ChooseLanguageAtStart(language);
            Client client({.persistentFolder = folder});
            client.Run(1);
            EXPECT_EQ(Prefs::UILanguage(), language);
        }
    std::filesystem::remove_all(folder);
}

TEST(Startup, TellsDevelopersOfMissingRows) {
    Client client;
    client.Run(0.5);
    std::string heard;
    // The lines are joined without a separator, so the comparison at the end also shows that there
    // was exactly one.
    const int listener =
        EngineLog::Listen([&](const std::string& line, const std::string&, LogKind) { heard += line; });
    DebuggerManager::EnableDebugger();
    config::DataTableManager::Instance().ConfigData()->GetLevelByID(-7);
    DebuggerManager::DisableDebugger();
    // With the debugger off the same mistake goes unmentioned.
    config::DataTableManager::Instance().ConfigData()->GetLevelByID(-8);
    // The listener refers to a local string and must not stay registered beyond this test.
    EngineLog::Unlisten(listener);
    EXPECT_EQ(heard, "查询Level表失败: id: -7");
}

TEST(Startup, TellsThePlayerWhatIsMissing) {
    {
        // No folder can be created there, so the archive has nowhere to go.
        Client client({.persistentFolder = "/proc/nothing"});
        client.Run(1);
        ASSERT_TRUE(Box());
        EXPECT_EQ(Box()->m_txtContent->Text(),
                  "无法写入 /proc/nothing。如果退出游戏时还是这样，这个新玩家和全部进度都会丢失。");
        EXPECT_TRUE(client.HasLogged("ClientSaver存档功能创建数据库失败"));
        EXPECT_TRUE(Client::Tap(*Box()->m_btnOnlyYes));
        client.Run(0.2);
        EXPECT_TRUE(Box() && Box()->m_btnNo->IsVisibleInParent()); // it goes on to the consent
        Restart();
        EXPECT_TRUE(Box() && Box()->m_btnNo->IsVisibleInParent()); // the warning is shown only once
    }
    {
        const auto folder = std::filesystem::temp_directory_path() / ("client-id-" + std::to_string(getpid()));
        // Thirty hexadecimal digits and then a byte that isn't valid UTF-8 by itself, so the file
        // can be read but its content can't be used.
        WriteFile(folder / "device_id", "e5a6b1c2d3e4f5061728394a5b6c7d\xE9");
        Client client({.persistentFolder = folder});
        client.Run(1);
        ASSERT_TRUE(Box());
        EXPECT_TRUE(Box()->m_txtContent->Text().starts_with("记录这台设备玩家的文件损坏了"));
        const ui::Element& panel = *Box()->GetChild("panel"); // it has grown with the text
        // The panel's lower edge has to lie below the button's, or the long text would push the
        // button out of it.
        EXPECT_GT(panel.Y() + panel.Height(), Box()->m_btnOnlyYes->Y() + Box()->m_btnOnlyYes->Height());
        EXPECT_TRUE(Client::Tap(*Box()->m_btnOnlyYes));
        client.Run(0.2);
        EXPECT_TRUE(Box() && Box()->m_btnNo->IsVisibleInParent()); // it goes on to the consent
        std::filesystem::remove_all(folder);
    }
    {
        // An address without a host. The message stands in the tip of the first screen.
        Client client({}, "/");
        client.Run(1);
        EXPECT_EQ(Loading()->m_TipTxt->Text(), "不知道服务器的地址。请重新安装游戏。");
        EXPECT_TRUE(client.HasLogged("No address of an entry server"));
    }
}

TEST(Startup, EndsWithAWordWhenItsFilesAreMissingOrBroken) {
    namespace fs = std::filesystem;
    constexpr std::string_view Data = "游戏数据缺失或损坏";
    constexpr std::string_view Screens = "游戏画面文件缺失或损坏";
    const struct Damage {
        std::string_view file;
        // With a content the file is replaced by it, and with a null pointer the file or the whole
        // folder is removed.
        const char* content; // none: it is gone
        std::string_view forDeveloper;
        std::string_view forPlayer;
    } cases[] = {
        {"Res/Configs/Config", nullptr, "The configuration can't be loaded: ", Data},
        {"Res/FGUI/Hall", nullptr, "The UI package Hall is missing.", Screens},
        {"Res/FGUI/Theme", nullptr, "The UI package Theme is missing.", Screens},
        {"Res/FGUI/General/General.json", "{", "The UI package General/General can't be read", Screens},
        {"Res/FGUI/PreLoad/PreLoad.json", "{}", "The UI package PreLoad has no PreMessageBox.", Screens},
    };
    const auto isTold = [](const Damage& damage) {
        const fs::path copy = fs::temp_directory_path() / ("client-damaged-" + std::to_string(getpid()));
        {
            // Needed just for as long as the undamaged folder is copied. It is gone before the
            // client brings an application of its own.
            const Application application;
            fs::copy(Folders::Packaged().Root(), copy, fs::copy_options::recursive);
        }
        fs::remove_all(copy / damage.file);
        if (damage.content) WriteFile(copy / damage.file, damage.content);
        Client client({.packagedFolder = copy});
        client.Run(1);
        fs::remove_all(copy);
        // The client has to quit by itself and leave a word for the developer as well as one for
        // the player.
        return client.application.IsQuitting() && client.HasLogged(damage.forDeveloper) &&
               client.HasLogged(damage.forPlayer);
    };
    // Each case runs in a process of its own, because the toolkit caches what it has read.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // The result is passed on as the exit code of the child process: 0 if both were told,
    // otherwise 1, which fails the case and names its file.
    for (const Damage& damage : cases)
        EXPECT_EXIT(_exit(isTold(damage) ? 0 : 1), testing::ExitedWithCode(0), "") << damage.file;
}

} // namespace
} // namespace client
