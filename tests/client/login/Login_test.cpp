// From the splash to the hall, against the sandbox server, with refusals, bans, maintenance and lost connections.
#include "ui/Login.h"
#include "client/support/Client.h"
#include "client/support/Panes.h"

#include "base/Digest.h"
#include "client/app/LaunchStage.h"
#include "client/app/LoginStage.h"
#include "client/app/Restart.h"
#include "client/app/SDKLoginStage.h"
#include "client/app/UpdateStage.h"
#include "client/sdk/PlatformUtil.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/BundleResLoader.h"
#include "client/session/NetworkRequestDelegator.h"
#include "client/session/SessionEvents.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/kit/MessageBox.h"
#include "client/utility/Utility.h"
#include "config/Archive.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeController.h"
#include "network/NetManager.h"
#include "network/SandboxServer.h"
#include "network/ServerEntry.h"
#include "platform/assets/AssetPackage.h"
#include "platform/assets/TextAsset.h"
#include "platform/files/Folders.h"
#include "platform/files/Preferences.h"
#include "platform/http/HttpClient.h"
#include "platform/input/Devices.h"
#include "platform/system/Device.h"
#include "platform/ui/List.h"
#include "protocol/Entry.h"
#include "protocol/Request.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <tuple>

namespace client {

// Used here as template arguments for UIManager and nothing more, so the names are enough.
class AnnouncerView;
class HallView;
class LoadingView;

namespace {

// Null while the login screen isn't there, so it also serves as a test for it. The pane is looked
// up on each call, because a restart or a logout replaces the screen.
ui::Login::UI_LoginMain* Login() {
    return Pane<ui::Login::UI_LoginMain>("LoginView");
}
template <class T>
bool IsIn() {
    return StageManager::Instance().IsCurrentStage<T>();
}

// Each test begins with a server and a client that hasn't drawn a frame yet. Commands given before
// the first run are therefore in force when the client asks for its entry.
struct LoginTest : testing::Test {
    LoginTest() {
        // Without a stored consent the launch stops at a question and ReachLogin would wait in
        // vain.
        Preferences::Set("sdk.hasConsent", true);
        server.Command("refuse StartFight Fail"); // new players then go straight to the hall
    }

    // Waits for the news as well as the login screen and closes it, so that the taps that follow
    // reach the screen below. The news comes up again after each restart, so this is needed for
    // each way back to the login. It returns false if the wait runs out.
    bool ReachLogin() {
        if (!client.RunUntil([] { return Login() && UIManager::Instance().IsOpen<AnnouncerView>(); })) return false;
        UIManager::Instance().Close<AnnouncerView>();
        return true;
    }
    // The hall can already be open beneath the loading screen, so that one has to be gone too
    // before a test taps or counts.
    bool ReachHall() {
        return client.RunUntil([] {
            return UIManager::Instance().IsShowing<HallView>() && !UIManager::Instance().IsShowing<LoadingView>();
        });
    }

    // Declared before the client, whose constructor needs the server's address. In reverse order,
    // the client is also destroyed first and never outlives its server.
    network::SandboxServer server;
    Client client{{}, server.Url()};
};

// The rows of a page of servers, by their names.
std::string RowsOf(ui::List& list) {
    // A space follows each name, so two rows give "瞌睡镇 枕头底下 " and an empty list gives an empty
    // string.
    std::string names;
    for (const auto& row : list.Children())
        names += row->As<ui::Login::UI_ComServerItem>()->m_TxtServerName->Text() + " ";
    return names;
}

TEST_F(LoginTest, FromTheSplashToTheHallOutAndInAgain) {
    ASSERT_TRUE(ReachLogin());
    EXPECT_EQ(Login()->m_TxtServerName->Text(), "枕头底下"); // the newest
    EXPECT_TRUE(Client::Tap(*Login()->m_BtnCheckoutServerEntry));
    client.Run(0.1);
    // A function rather than a pointer, because it is asked again after the page has closed.
    const auto servers = [] { return Pane<ui::Login::UI_ServersSelectView>("ServersSelectView"); };
    ASSERT_TRUE(servers() && servers()->m_ListAllServers->NumItems() == 2);
    // The second category holds the servers that are compared and tapped here.
    ui::List& all = *servers()->m_ListAllServers->Children()[1]->As<ui::Login::UI_ComServerCategory>()->m_ListServers;
    EXPECT_EQ(RowsOf(all), "瞌睡镇 枕头底下 ");
    // The user has no player on any server yet.
    EXPECT_EQ(RowsOf(*servers()->m_ListMyServers), "");
    // Choosing a row closes the page within the tap itself: no frame runs before the checks that
    // follow.
    EXPECT_TRUE(Client::Tap(*all.Children()[0]));
    EXPECT_FALSE(servers());
    EXPECT_EQ(Login()->m_TxtServerName->Text(), "瞌睡镇");
    EXPECT_TRUE(Client::Tap(*Login()->m_StartButton));
    ASSERT_TRUE(ReachHall());
    const PlayerController& player = PlayerController::Instance();
    // Kept for the second login, which has to find this same player instead of creating another.
    const int64_t first = player.PlayerID;
    EXPECT_GT(first, 0);
    // The added second lets a play time of zero pass, as a new player may have.
    EXPECT_GT(player.GetAccPlaySeconds() + 1, 0);
    const auto inventory = InitDataProtoManager::Instance().Data<protocol::InitGameInventoryDataS2C>();
    ASSERT_TRUE(inventory);
    EXPECT_TRUE(inventory->Stuff && inventory->Stuff->Hero);

    PlatformUtil::Instance().Logout();
    // Either stage will do, as the client may have gone on from one to the other between two
    // looks.
    ASSERT_TRUE(client.RunUntil([] { return IsIn<LaunchStage>() || IsIn<UpdateStage>(); }));
    // The controller outlives the logout, so the reference stays usable. An ID of zero means that
    // nobody is logged in.
    EXPECT_EQ(player.PlayerID, 0);
    EXPECT_FALSE(network::NetManager::IsStarted());
    ASSERT_TRUE(ReachLogin());
    EXPECT_EQ(Login()->m_TxtServerName->Text(), "瞌睡镇"); // as the last time
    EXPECT_TRUE(Client::Tap(*Login()->m_StartButton));
    ASSERT_TRUE(ReachHall());
    EXPECT_EQ(player.PlayerID, first);
}

// A publisher whose login is cancelled by the player the given number of times.
struct FickleHost : PlatformHost {
    // The counter belongs to the test, which reads it after the host has been handed over. It has
    // to outlive the host.
    explicit FickleHost(int& refusals, std::string channel = "norvel")
        : refusals(refusals), channel(std::move(channel)) {}
    Value Call(std::string_view method, const std::vector<Value>&) override {
        if (method == "CheckPrivacy") Answer("OnCheckPrivacySuccess");
        if (method == "InitSDK") Answer("OnInitSuccess");
        // The counter goes down on calls of Login alone, since the method is compared first.
        // Starting from 1, the first login is cancelled and leaves 0. The next one succeeds and
        // leaves -1, as do all later ones with lower numbers.
        if (method == "Login" && refusals-- > 0)
            Answer("OnLoginCancel");
        else if (method == "Login")
            Answer("OnLoginSuccess", R"({"userId": "somebody", "playerData": {"verifyCode": "x", "isAdult": true}})");
        return method == "GetChannelName" ? Value(channel) : Value();
    }
    // The reply is posted, so it arrives after Call has returned and not in the middle of it. The
    // texts are captured by value, because the arguments are gone by then.
    static void Answer(std::string reply, std::string text = "") {
        MainThread::Post([reply, text] { PlatformUtil::Instance().Receive(reply, text); });
    }
    int& refusals;
    std::string channel;
};

TEST_F(LoginTest, ABuildForNobodyIsNoDeadEnd) {
    // With zero refusals the first login succeeds, so the channel is all that can stop the client.
    int refusals = 0;
    client.Run(0.1);
    PlatformUtil::Instance().SetHost(std::make_unique<FickleHost>(refusals, "nowhere"));
    ASSERT_TRUE(client.RunUntil([] { return Box() != nullptr; }));
    EXPECT_TRUE(client.HasLogged("未定义渠道"));
    // The channel is exchanged while the box is still open. Its button then has to ask the host
    // again; a remembered channel would bring the same box back.
    PlatformUtil::Instance().SetHost(std::make_unique<FickleHost>(refusals));
    EXPECT_TRUE(Client::Tap(*Box()->m_btnOnlyYes));
    ASSERT_TRUE(ReachLogin());
}

TEST_F(LoginTest, ATapTriesThePublishersLoginAgain) {
    int refusals = 1;
    client.Run(0.1);
    PlatformUtil::Instance().SetHost(std::make_unique<FickleHost>(refusals));
    // The counter reaches zero when the login is called, but its cancellation has only been
    // posted. The short run after this lets it arrive.
    ASSERT_TRUE(client.RunUntil([&] { return refusals == 0; }));
    client.Run(0.2);
    ASSERT_TRUE(IsIn<SDKLoginStage>() && Loading());
    EXPECT_FALSE(Loading()->m_UpdateBar->IsVisible());

    // A tap on one of the screen's buttons doesn't retry the login.
    Prefs::Set(&GameSetting::UILanguage, config::LanguageSwitch::English);
    // The box is read in English, which also shows that a change of language works before the
    // login.
    EXPECT_TRUE(Client::Tap(*Loading()->m_TipButton));
    EXPECT_EQ(Box()->m_txtContent->Text(), "For ages eight and up. Leave time for real sleep.");
    // Escape has no effect on a box with a single button: it is still there afterwards, and it
    // takes the tap to close it.
    Devices::Press(Key::Escape, true);
    client.Run(0.1);
    EXPECT_TRUE(Box()); // closes the box, which has only one button
    EXPECT_TRUE(Client::Tap(*Box()->m_btnOnlyYes));
    EXPECT_FALSE(Box());
    // A retry would succeed by now, as the counter is at zero, and the client would leave this
    // stage within the second. Staying here proves that neither the button nor the box started
    // one.
    client.Run(1);
    EXPECT_TRUE(IsIn<SDKLoginStage>());

    EXPECT_TRUE(Client::Tap(*Loading()));
    ASSERT_TRUE(ReachLogin());

    // Clearing the archive deletes the files of all players and restarts the client.
    const auto left = Folders::Persistent().Root() / "account" / "account_1" / "player_1.db";
    // A file of some other player, written by hand, since nobody has logged in yet and no archive
    // of the client's own needs to exist.
    std::filesystem::create_directories(left.parent_path());
    std::ofstream(left) << "x";
    EXPECT_TRUE(Client::Tap(*Login()->m_BtnClearArchive));
    client.Run(0.1);
    const auto* ask = Pane<ui::General::UI_MessageBoxWnd>("MessageBoxView");
    ASSERT_TRUE(ask);
    EXPECT_TRUE(Client::Tap(*ask->m_MessageBox->m_BtnCom->m_btnYes));
    // The file is gone as soon as the button is tapped, before the restart has run a frame.
    EXPECT_FALSE(std::filesystem::exists(left));
    ASSERT_TRUE(ReachLogin());
}

// A delegated request that is sent whenever the hall is entered.
struct Keeper final : INetworkRequestDelegate {
    // The type needs its namespace here, because inside the class the method of the same name
    // hides it.
    client::TriggerPoint TriggerPoint() const override { return client::TriggerPoint::EnterHomeUI; }
    // Takes the first value as the number, so a list without one must not be passed. Further
    // values are added through UpdateParam below: 3 and then 4 make 7.
    protocol::AnyMessage ParseParam(const std::vector<Value>& values) const override {
        return protocol::UpgradeHeroC2S{.Id = 1, .Num = values[0].Unbox<int32_t>()};
    }
    const NetworkRequestDelegate& GetRequestDelegate() const override { return wishes; }
    const protocol::MessageType& GetParamParser() const override { return protocol::UpgradeHeroC2S::Schema; }

    // Counts the replies, so that a request sent twice shows up as 2.
    int answers = 0;
    // The callbacks capture this object, so it has to stay where it is for as long as a delegator
    // may call them. The tests hold it through Make and don't copy it.
    NetworkRequestDelegate wishes{
        .NeedArchive = true,
        .UnActivateWhenCompleted = true,
        .Callback = [this](const network::Message&) { answers++; },
        .UpdateParam = [](protocol::AnyMessage& param,
                          const Value& value) { param.As<protocol::UpgradeHeroC2S>()->Num += value.Unbox<int32_t>(); },
        .GetParam = [this](protocol::AnyMessage& param) { sent = param.As<protocol::UpgradeHeroC2S>()->Num; },
    };
    // The number in the message when it was last handed to GetParam. It stays 0 until then, which
    // is how the test sees that nothing has been sent.
    int32_t sent = 0;
};

// Two requests are wished for, the delegator is thrown away, and a new one with a new delegate has
// to send their sum from the archive. The first Keeper plays the program before it was closed, the
// second the one after.
TEST_F(LoginTest, DeferredRequestsOutliveTheProgram) {
    constexpr auto Id = protocol::MessageID::UpgradeHero;
    ASSERT_TRUE(ReachLogin());
    EXPECT_TRUE(Client::Tap(*Login()->m_StartButton));
    ASSERT_TRUE(ReachHall());
    const auto first = Make<Keeper>();
    NetworkRequestDelegator::Instance().Register(Id, first);
    NetworkRequestDelegator::Instance().Activate(Id, first, Value(3));
    NetworkRequestDelegator::Instance().Activate(Id, first, Value(4));
    client.Run(1.5); // the archive is written once a second
    // What Instance() returns from here on is a new delegator, which can know of the two wishes
    // only through the archive.
    NetworkRequestDelegator::Release();

    const auto second = Make<Keeper>();
    NetworkRequestDelegator& requests = NetworkRequestDelegator::Instance();
    // Registered before the archive is loaded, so that the stored request has a delegate to belong
    // to.
    requests.Register(Id, second);
    requests.LoadArchive();
    // A trigger point other than the delegate's own sends nothing.
    requests.Trigger(TriggerPoint::ChangeToForeground);
    EXPECT_EQ(second->sent, 0);
    // The hall is entered twice before a reply can arrive, and the request may go out only once.
    for (int i = 0; i < 2; i++)
        EventDispatcher::TriggerEvent(EventDef::RequestDelegateTriggerPoint, TriggerPoint::EnterHomeUI);
    EXPECT_EQ(second->sent, 7);
    ASSERT_TRUE(client.RunUntil([&] { return second->answers > 0; }));
    // Leaves time for a second reply, which would make the count 2.
    client.Run(0.5);
    EXPECT_EQ(second->answers, 1);
}

TEST_F(LoginTest, ALoginOnAnotherDeviceDoesntKeepThePlayerOut) {
    ASSERT_TRUE(ReachLogin());
    // A login of the same user with the same token, built by hand and posted past the client, as
    // another device would send it.
    protocol::LoginC2S login{.Action = protocol::LoginAction::LoginUserAction};
    login.UserParam.Make().AccessToken = PlatformUtil::Instance().GetAccessToken();
    login.UserParam->UserId = PlatformUtil::Instance().GetUserID();
    const auto other = network::NetManager::PostMessage(network::ServerEntry::LoginUrl(), protocol::AnyMessage(login));
    // The other login has to be finished first, or the two might arrive the other way round.
    ASSERT_TRUE(client.RunUntil([&] { return other.IsDone(); }));
    EXPECT_TRUE(Client::Tap(*Login()->m_StartButton));
    EXPECT_TRUE(ReachHall());
}

TEST_F(LoginTest, TheNewestFilesComeFirst) {
    const std::string news = "a new dream";
    // The manifest promises one file by its path, hash and size. On the server the file itself
    // lies under its hash, which is why it is uploaded by that name further down.
    const platform::Manifest manifest{
        "7", {{"Assets/Res/News.txt", Sha256(news), static_cast<int64_t>(news.size()), {"first_group"}}}};
    // A failed ASSERT_TRUE leaves just this function, not the test, which then goes on to fail at
    // a later wait.
    const auto put = [&](const std::string& name, const std::string& content) {
        auto sent = network::NetManager::PutFile(server.Url() + name, content);
        ASSERT_TRUE(client.RunUntil([&] { return sent.IsDone(); }));
    };
    // Cuts the slash off the end of the server's address, which resUrl has to do without.
    server.Command(R"(entry {"version": {"resVersion": "7", "resUrl": ")" +
                   server.Url().substr(0, server.Url().size() - 1) + R"("}})");
    // Only the manifest is there at first. The update learns of the file but can't fetch it.
    put("manifest_7.json", ToJson(manifest));
    Restart();
    // Set after the restart and before the next frame, so that the update that follows already
    // fetches its files from the server.
    Task<bool> host = AssetPackage::Default().Initialize(AssetPlayMode::Host);

    ASSERT_TRUE(client.RunUntil([] { return Box() != nullptr; })); // the file isn't there yet
    EXPECT_EQ(Box()->m_txtContent->Text(), "没有网络（not reachable）");
    put(Sha256(news), news);
    EXPECT_TRUE(Client::Tap(*Box()->m_btnOnlyYes));
    ASSERT_TRUE(ReachLogin());
    // The content can have come only through the download, so this shows that the new release is
    // really in use.
    const Ref<AssetHandle> file = AssetPackage::Default().Load("Assets/Res/News.txt");
    ASSERT_TRUE(file->As<TextAsset>());
    EXPECT_EQ(file->As<TextAsset>()->Bytes, news);
    EXPECT_EQ(BuildInfoUtility::BuildInfo::ResVersion(), 7);
}

// Each release replaces one file by a broken one whose hash and size are nevertheless right. The
// download therefore succeeds, and the damage has to be noticed by reading the content. The client
// must then go on with the files it had.
TEST_F(LoginTest, ABrokenReleaseIsNotTakenOver) {
    constexpr const char* Tables = "Res/Configs/Config/data0.zip";
    config::Config::TableMap tables = config::ReadArchive(*Folders::Packaged().Read(Tables));
    std::string& messages = tables.at("Message");
    // Half a table inside an archive that can still be opened. This is a different fault from
    // release 7, which is no archive at all.
    messages.resize(messages.size() / 2);
    // Two broken configurations, then a theme that is cut off, a theme that is proper JSON but
    // empty, and a layout that is cut off. Each has a version of its own, so the check of the
    // version below can't be confused by the release before.
    const std::tuple<std::string, const char*, std::string> releases[] = {
        {"7", Tables, "PK no archive"},
        {"8", Tables, config::WriteArchive(tables)},
        {"9", "Res/FGUI/Theme/Theme.json", "{\"colors\": {"},
        {"10", "Res/FGUI/Theme/Theme.json", "{}"},
        {"11", "Res/FGUI/Hall/Hall_layout.json", "{\"Hall\": {"}};
    for (const auto& [version, path, broken] : releases) {
        SCOPED_TRACE(version);
        const platform::Manifest manifest{
            version,
            {{"Assets/" + std::string(path), Sha256(broken), static_cast<int64_t>(broken.size()), {"first_group"}}}};
        const std::map<std::string, std::string> files{{"manifest_" + version + ".json", ToJson(manifest)},
                                                       {Sha256(broken), broken}};
        for (const auto& [name, content] : files) {
            auto sent = network::NetManager::PutFile(server.Url() + name, content);
            ASSERT_TRUE(client.RunUntil([&] { return sent.IsDone(); }));
        }
        server.Command(R"(entry {"version": {"resVersion": ")" + version + R"(", "resUrl": ")" +
                       server.Url().substr(0, server.Url().size() - 1) + R"("}})");
        // The second start finds whatever the first one left on the disk, and must not take the
        // release over from there either.
        for (int i = 0; i < 2; i++) {
            Restart();
            Task<bool> host = AssetPackage::Default().Initialize(AssetPlayMode::Host);
            ASSERT_TRUE(ReachLogin());
            EXPECT_NE(AssetPackage::Default().Version(), version);
            EXPECT_TRUE(BundleResLoader::CanStart());
        }
    }
}

// The player can go on after every refusal and every missing reply.
TEST_F(LoginTest, RefusalsAndMaintenance) {
    // The content is itself JSON in a string, with one text for each language, hence the escaped
    // quotes. The client puts a time in place of @@UTC.
    server.Command(R"(entry {"maintain": {"content": "{\"chs\": \"扫地到 @@UTC\"}", "endTime": "4102444800"}})");
    const auto maintenance = [] { return Pane<ui::PreLoad::UI_MaintenanceAnnouncer>("MaintenanceAnnouncer"); };
    ASSERT_TRUE(client.RunUntil([&] { return maintenance() != nullptr; }));
    EXPECT_TRUE(maintenance()->m_ComContent->m_T->Text().starts_with("扫地到 UTC"));
    EXPECT_EQ(maintenance()->m_CtrlState->SelectedIndex(), 1);
    EXPECT_TRUE(Client::Tap(*maintenance()->m_BtnTryLogin1));
    // Trying again during the maintenance doesn't leave the notice. An animation tells the player
    // that it isn't over.
    EXPECT_TRUE(client.RunUntil([&] { return maintenance()->m_StillMaintenance->IsPlaying(); }));
    EXPECT_TRUE(Client::Tap(*maintenance()->m_BtnSocial)); // the entry server knows the community's address
    EXPECT_TRUE(client.RunUntil([] { return Device::Clipboard().ends_with("/feedback"); }));
    // Another text, so that the client's own look at the entry can be told from the first one.
    server.Command(R"(entry {"maintain": {"content": "{\"chs\": \"再扫一会儿\"}", "endTime": "4102448400"}})");
    client.Run(60); // it looks again by itself
    ASSERT_TRUE(client.RunUntil([&] { return maintenance()->m_ComContent->m_T->Text() == "再扫一会儿"; }));
    // Without a maintenance the entry lets the client go on by itself at its next look, with no
    // tap.
    server.Command("entry {}");
    client.Run(60);
    ASSERT_TRUE(ReachLogin());

    const std::string user = UserUtility::GetDefaultUserId();
    // A time of -1 makes the ban permanent, as the text checked below says.
    server.Command("ban " + user + R"( {"banTime": "-1"})");
    EXPECT_TRUE(Client::Tap(*Login()->m_StartButton));
    const auto ban = [] { return Pane<ui::PreLoad::UI_Blacklist>("BlacklistView"); };
    ASSERT_TRUE(client.RunUntil([&] { return ban() != nullptr; }));
    EXPECT_EQ(ban()->m_ComContent->m_T->Text(), "账号已被永久封禁");
    // An appeal that is lost or refused can be repeated.
    server.Kill();
    // This appeal is sent to a server that isn't running and gets lost. The button has to work
    // again afterwards.
    EXPECT_TRUE(Client::Tap(*ban()->m_BtnApeal));
    client.Run(5);
    server.Start(); // it has forgotten the ban and the refusals
    server.Command("refuse StartFight Fail");
    // To the new server this user isn't banned, so it refuses the appeal. The state stays at 0,
    // from which the player can try again.
    EXPECT_TRUE(Client::Tap(*ban()->m_BtnApeal));
    ASSERT_TRUE(client.RunUntil([&] { return client.HasLogged("请求申诉失败, Code"); }));
    EXPECT_EQ(ban()->m_CtrlAppealState->SelectedIndex(), 0);
    // Now there is a ban to appeal against, and the third attempt succeeds.
    server.Command("ban " + user + R"( {"banTime": "-1"})");
    EXPECT_TRUE(Client::Tap(*ban()->m_BtnApeal));
    ASSERT_TRUE(client.RunUntil([] { return Box() != nullptr; }));
    client.Run(0.3); // a tap right after the last would count as a double tap
    EXPECT_TRUE(Client::Tap(*Box()->m_btnOnlyYes));
    EXPECT_EQ(ban()->m_CtrlAppealState->SelectedIndex(), 1); // sent
    // Counted from the game's time, as the client compares the ban with that clock.
    const int64_t end = TimeController::Instance().GetGameTime() + 60;
    server.Command("ban " + user + R"( {"banTime": ")" + std::to_string(end) + R"("})");
    Restart();
    // After the restart the ban shows up without a tap on the start button.
    ASSERT_TRUE(client.RunUntil([&] { return ban() != nullptr; }));
    EXPECT_EQ(ban()->m_CtrlState->SelectedIndex(), 1);
    // Ten seconds more than the ban lasts. The view changes from state 1 to 0 by itself, with no
    // restart and no request by the player.
    client.Run(70);
    EXPECT_EQ(ban()->m_CtrlState->SelectedIndex(), 0);
    server.Command("ban " + user + R"( {"banTime": "1"})"); // long over
    Restart();
    ASSERT_TRUE(ReachLogin());

    // The client repeats the first of these requests. The second one is needed for the login.
    server.Command("refuse GetFriendInfo Fail");
    server.Command("refuse InitGameQuestData Fail");
    EXPECT_TRUE(Client::Tap(*Login()->m_StartButton));
    ASSERT_TRUE(client.RunUntil([] { return Box() != nullptr; }));
    // The question comes up while the login is still under way, before any hall is shown.
    EXPECT_TRUE(IsIn<LoginStage>());
    EXPECT_TRUE(Box()->m_txtContent->Text().starts_with("连不上服务器（g_"));
    // Takes back one refusal and leaves the one for the friends in force, so the login that
    // follows has to manage without them.
    server.Command("refuse InitGameQuestData Success");
    EXPECT_TRUE(Client::Tap(*Box()->m_btnOnlyYes));
    // The button leads back to the login screen, not straight into another attempt, so the start
    // button has to be tapped again.
    ASSERT_TRUE(ReachLogin());
    EXPECT_TRUE(Client::Tap(*Login()->m_StartButton));
    ASSERT_TRUE(ReachHall()); // without friends
}

// As from a hotel's network, whose terms the player hasn't accepted yet.
TEST_F(LoginTest, AnEmptyPageIsNoLogin) {
    ASSERT_TRUE(ReachLogin());
    // An upload without a body leaves a page of zero bytes, which the server delivers like any
    // other file. The login thus gets a reply, but one with nothing in it.
    auto upload = HttpClient::Send({.uri = server.Url() + "empty", .method = "PUT"});
    ASSERT_TRUE(client.RunUntil([&] { return upload.IsDone(); }));
    server.Command(R"(entry {"loginServer": {"url": ")" + server.Url() + R"(empty"}})");
    Restart();
    const auto question = [] { return Pane<ui::General::UI_MessageBoxWnd>("MessageBoxView"); };
    ASSERT_TRUE(client.RunUntil([&] { return question() != nullptr; }));
    // Corrected before the tap: the button has to fetch the entry again, because the old login
    // address would only give the empty page once more.
    server.Command("entry {}");
    EXPECT_TRUE(Client::Tap(*question()->m_MessageBox->m_btnOnlyYes));
    EXPECT_TRUE(ReachLogin());
}

TEST_F(LoginTest, LostLinesAndServersThatAreGone) {
    // Killing the server also loses the fixture's refusal of StartFight. A new player would then
    // begin with a fight, while a beginner still comes to the hall.
    server.Command("account " + UserUtility::GetDefaultUserId() + " beginner");
    ASSERT_TRUE(ReachLogin());
    // Killed after the login screen has appeared, so it is the login itself that finds nobody
    // there.
    server.Kill();
    EXPECT_TRUE(Client::Tap(*Login()->m_StartButton));
    const auto question = [] { return Pane<ui::General::UI_MessageBoxWnd>("MessageBoxView"); };
    ASSERT_TRUE(client.RunUntil([&] { return question() != nullptr; }));
    EXPECT_TRUE(question()->m_MessageBox->m_txtContent->Text().starts_with("连不上服务器（e_connectFailure）"));
    server.Start();
    EXPECT_TRUE(Client::Tap(*question()->m_MessageBox->m_btnOnlyYes));
    ASSERT_TRUE(ReachLogin());

    // A gateway that accepts the connection and never replies.
    server.Command("misbehave lose=1");
    EXPECT_TRUE(Client::Tap(*Login()->m_StartButton));
    ASSERT_TRUE(client.RunUntil([] { return Box() != nullptr; }));
    // The connection was made, so there is no connection error in brackets as there was above.
    EXPECT_TRUE(Box()->m_txtContent->Text().starts_with("连不上服务器。可能大家都睡了。"));
    server.Command("misbehave");
    EXPECT_TRUE(Client::Tap(*Box()->m_btnOnlyYes));
    ASSERT_TRUE(ReachLogin());

    // Lines are now cut and messages lost at random, rarely enough for the login to succeed by
    // reconnecting. The seed keeps the faults from varying with each run.
    server.Command("misbehave cut=0.03 drop=0.03 seed=3");
    EXPECT_TRUE(Client::Tap(*Login()->m_StartButton));
    // A question that has nothing to do with the network. Reconnecting closes its own messages and
    // must leave this one open until the player answers it.
    PreMessageBoxView::DirectShow({.content = "a question of today", .yes = "OK"});
    ASSERT_TRUE(ReachHall());
    ASSERT_TRUE(Box()); // only yesterday's was answered by the connection
    // Boxes wait for one another, so the message about being kicked out couldn't appear while this
    // one is open.
    PreMessageBoxView::Close();
    server.Command("misbehave");

    // After being kicked out, the player can log in again.
    server.Command(R"(push all Logout {"type": "KickOut"})");
    ASSERT_TRUE(client.RunUntil([] { return Box() && Box()->m_txtContent->Text() == "服务器让你下线了。"; }));
    EXPECT_TRUE(Client::Tap(*Box()->m_btnNo));
    ASSERT_TRUE(ReachLogin());
}

} // namespace
} // namespace client
