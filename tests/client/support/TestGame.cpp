/*
 * Runs the whole client against a sandbox server on a stepped clock and operates it by touches and
 * keys. Game time passes through Step, which runs a frame and then waits in real time for the
 * replies to its requests. Run, RunUntil and Settle build on it, Press uses them to find and touch
 * elements, and the session methods use all of these to log in, log out and clear the hall. The
 * constructor prepares the account on the server before it goes to the login screen, as the login
 * fetches what the server holds.
 */
#include "client/support/TestGame.h"

#include "base/Logger.h"
#include "base/Text.h"
#include "client/app/BattleStage.h"
#include "client/app/HallStage.h"
#include "client/app/Restart.h"
#include "client/services/Prefs.h"
#include "client/session/PlayerController.h"
#include "client/support/Client.h"
#include "client/support/Elements.h"
#include "client/support/Holdings.h"
#include "client/ui/common/FGUIBase.h"
#include "client/utility/Utility.h"
#include "framework/mvc/UIManager.h"
#include "network/NetManager.h"
#include "network/SandboxServer.h"
#include "platform/files/Preferences.h"
#include "platform/http/HttpClient.h"
#include "platform/input/Devices.h"
#include "platform/time/Clock.h"
#include "platform/ui/Root.h"
#include "platform/ui/TextField.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>
#include <thread>

namespace client {

class BranchLevelPopupView;

namespace {

constexpr int64_t ServerStartTime = 1'700'000'000; // where the stepped clock starts too
constexpr double FrameSeconds = 1.0 / 30;
constexpr double SecondsToReachElement = 5;
// Once a reply counts as lost, the clock runs on with this pause in each frame, so that a late reply still has a
// chance.
constexpr std::chrono::milliseconds LostReplyPause(3);
// On a busy machine, the first frame of the hall alone takes up to a second, and longer with sanitizers.
constexpr std::chrono::milliseconds LoginPatience(20000);

// What BackOutUntil taps where the back key doesn't help, in this order.
constexpr std::string_view ClosingButtons[] = {"btnOnlyYes",  "BtnCheck", "BtnClose", "btnClose", "CloseBtn",
                                               "BtnBack",     "btnBack",  "BackBtn",  "btnNo",    "BlackBackground",
                                               "BtnContinue", "BtnLater", "BtnYes"};

bool IsWaitingForOthers() {
    return network::NetManager::IsBusy() || HttpClient::IsBusy();
}

std::string OpenViewNames() {
    std::string names;
    for (const FGUIBase* view : Elements::OpenViews()) names += (names.empty() ? "" : ", ") + view->Name();
    return names;
}

[[noreturn]] void FailStep(const std::string& reason) {
    throw std::runtime_error(reason + " (open views: " + OpenViewNames() + ")");
}

// The reply shows that the server has received the messages that get no reply, and sets the clock.
void AwaitHeartbeat(TestGame& game) {
    // The first Settle lets requests that are still due go out before the heartbeat, and the
    // second waits for its reply.
    game.Settle();
    if (network::NetManager::IsStarted()) PlayerController::Instance().OnKeepHeartbeat();
    game.Settle();
}

// Writes the client's log, with all messages, into the file that CLIENT_LOG names.
class FileLog final : public base::ILogger {
public:
    // Called in each Step, but installs a logger only if none is set, so one that is already there
    // is kept. The environment is read once.
    static void Keep() {
        static const char* const name = std::getenv("CLIENT_LOG");
        if (name && !base::Logger::Inst) base::Logger::InitLogger(std::make_shared<FileLog>(name));
    }
    // Opened for appending, so several games in one program add to the same file.
    explicit FileLog(const char* name) : file_(std::fopen(name, "a")) {
        if (!file_) throw std::runtime_error(Format("{0} can't be written", name));
    }
    ~FileLog() override { std::fclose(file_); }
    void Assert(bool, const std::string&) override {}
    void Log(const std::string& log, base::LogArgs args) override { Write(log, args); }
    void LogT(const std::string&, const std::string& log, base::LogArgs args) override { Write(log, args); }
    void LogWarning(const std::string& log, base::LogArgs args) override { Write(log, args); }
    void LogError(const std::string& log, base::LogArgs args) override { Write(log, args); }

private:
    void Write(const std::string& log, base::LogArgs args) {
        std::fputs((base::FormatArgs(log, args) + "\n").c_str(), file_);
        // Flushed after each message, so that the file is complete up to a crash.
        std::fflush(file_);
    }
    std::FILE* file_;
};

void PressDeviceKey(Key key) {
    Devices::Press(key, true);
    Devices::Press(key, false);
}

} // namespace

// The order of the members matters. The client is built from the clock and the server's URL, so
// both must come before it, and on destruction it goes first, while they still exist.
struct TestGame::State {
    State(const std::string& url, const std::string& storage)
        : server(url.empty() ? network::SandboxServer(ServerStartTime) : network::SandboxServer(url)),
          client(DeviceOf(storage, clock), server.Url()) {}

    // Without a storage the folders keep their defaults. With "/tmp/a" the files go to
    // /tmp/a/persistent and /tmp/a/temporary, where a later game with the same storage finds them.
    static ApplicationOptions DeviceOf(const std::string& storage, const std::shared_ptr<SteppedClock>& clock) {
        if (storage.empty()) return {.clock = clock};
        return {.persistentFolder = storage + "/persistent", .temporaryFolder = storage + "/temporary", .clock = clock};
    }

    const std::shared_ptr<SteppedClock> clock = std::make_shared<SteppedClock>();
    network::SandboxServer server;
    client::Client client;
    int64_t player = 0;
    std::chrono::milliseconds replyPatience{};
    // Set when a wait ran out with requests still open. It shortens the next waits until nothing
    // is open any more.
    bool isReplyLost = false;
    bool keepsPopups = false;
    // How many lines of the log TakeExceptions has already gone through.
    size_t linesTaken = 0;
    Vector2 lastTap;
};

TestGame::TestGame(TestAccount account, const TestGameOptions& options)
    : state_(std::make_unique<State>(options.serverUrl, options.storage)) {
    state_->replyPatience = std::chrono::milliseconds(options.replyPatience);
    state_->keepsPopups = options.keepsPopups;
    Preferences::Set("sdk.hasConsent", true);
    if (options.isEnglish) Prefs::ChooseLanguageAtStart(config::LanguageSwitch::English);
    // With a storage, the wall clock is set to the server's time before anything else uses it. The
    // server answers in seconds and the clock takes milliseconds: 1700000000 becomes
    // 1700000000000.
    if (!options.storage.empty()) state_->clock->SetWall(std::stoll(Command("time")) * 1000);
    // The answer is the player's ID. It is stored before the options' commands run, since Command
    // fills it in for $player.
    if (account == TestAccount::Beginner || account == TestAccount::Advanced)
        state_->player = std::stoll(Command(Format("account {0} {1}{2}", UserUtility::GetDefaultUserId(),
                                                   account == TestAccount::Advanced ? "advanced" : "beginner",
                                                   options.hasTutorial ? " tutorial" : "")));
    for (const std::string& command : options.commands) Command(command);
    ReachLogin();
    if (account == TestAccount::None) return;
    LogIn();
    if (account != TestAccount::Fresh && !options.hasTutorial && !options.keepsPopups) ReturnToHall();
}

TestGame::~TestGame() = default;

// --- time

void TestGame::Step(double seconds) {
    FileLog::Keep();
    state_->client.application.Step(seconds);
    if (!state_->keepsPopups && IsOpen("BranchLevelPopupView")) // it pauses the run
        UIManager::Instance().Close<BranchLevelPopupView>();
    // Comes after the frame, since it is the frame that sends the requests.
    WaitForReplies();
}

// Waits in real time while the game clock stands still. The pauses grow by 50 microseconds, so 50,
// 100, 150 and so on: a quick reply is noticed soon, and a slow one doesn't keep the processor
// busy.
void TestGame::WaitForReplies() {
    using std::chrono::steady_clock;
    const auto end = steady_clock::now() + (state_->isReplyLost ? LostReplyPause : state_->replyPatience);
    for (int tries = 1; IsWaitingForOthers() && steady_clock::now() < end; tries++) {
        std::this_thread::sleep_for(std::chrono::microseconds(50 * tries));
        // Zero seconds let the client take in replies without moving the game on. This is the
        // application's Step, since the one of this class would call WaitForReplies again.
        state_->client.application.Step(0);
    }
    state_->isReplyLost = IsWaitingForOthers();
}

void TestGame::Run(double seconds) {
    // The last frame is shortened to what is left: 0.05 seconds are one frame of 1/30 and one of
    // 1/60. The limit of 1e-6 keeps a rounding error from becoming a frame of its own.
    for (; seconds > 1e-6; seconds -= FrameSeconds) Step(std::min(seconds, FrameSeconds));
}

// Checks the condition before the first frame and after each one, the last included. A condition
// that already holds takes no time, even with zero seconds.
bool TestGame::RunUntil(const std::function<bool()>& condition, double seconds) {
    for (; !condition(); seconds -= FrameSeconds) {
        if (seconds <= 0) return false;
        Step(FrameSeconds);
    }
    return true;
}

void TestGame::Settle() {
    // Some requests are only sent at the end of the frame, or in the next one.
    int idleFrames = 0;
    // Needs four idle checks in a row, so at least three frames pass, and a new request starts the
    // count again. If replies stay away, it gives up after RunUntil's default time without an
    // error.
    RunUntil([&] { return (idleFrames = IsWaitingForOthers() ? 0 : idleFrames + 1) > 3; });
}

void TestGame::PassServerTime(int64_t seconds) {
    Command(Format("time {0}", seconds));
    Run(1.1); // the game clock's events are raised once a second
    Settle();
}

// --- the server

std::string TestGame::Command(std::string_view line) {
    constexpr std::string_view Player = "$player";
    std::string filled(line);
    // Replaces each occurrence: for player 12, "$player" becomes "12". Until an account or a login
    // has set the player, it becomes "0".
    for (size_t at; (at = filled.find(Player)) != filled.npos;)
        filled.replace(at, Player.size(), std::to_string(state_->player));
    std::string answer = state_->server.Command(filled);
    // Before the connection is started no heartbeat can be sent, and the command's effect reaches
    // the client with the login.
    if (network::NetManager::IsStarted()) {
        PlayerController::Instance().OnKeepHeartbeat(); // its reply comes after the pushes and sets the clock
        Settle();
    }
    return answer;
}

void TestGame::RefuseNext(std::string_view message, std::string_view code) {
    // Sent to the server directly, because Command would add a heartbeat and let frames pass
    // before the request that is to be refused.
    state_->server.Command(Format("refusenext {0} {1}", message, code));
}

int TestGame::RequestCount(std::string_view message) {
    // Requests under way must arrive first, or they would be missing from the count.
    WaitForReplies();
    return std::stoi(state_->server.Command(Format("count {0}", message)));
}

network::SandboxServer& TestGame::Server() {
    return state_->server;
}

// --- the session

void TestGame::ReachLogin() {
    if (!RunUntil([this] { return IsOpen("LoginView"); })) FailStep("the login screen doesn't come");
    Settle();
    // The announcement may open up to a second after the login screen and would then cover its
    // button, so it is waited for. If none comes, the login goes on.
    if (RunUntil([this] { return IsOpen("AnnouncerView"); }, 1)) Tap("AnnouncerView/ButtonClose");
    if (!BackOutUntil([] { return UIManager::Instance().PeekUI()->ID == NamedView("LoginView"); }))
        FailStep("the login screen stays covered");
}

void TestGame::LogIn(const std::function<void()>& meanwhile) {
    // The refusal holds the login up in the middle, which gives `meanwhile` its moment. The count
    // is taken before the tap, so that requests of earlier logins aren't mistaken for this one's.
    if (meanwhile) RefuseNext("GetPublicTalent"); // asked for again after a second
    const int asked = RequestCount("GetPublicTalent");
    Tap("LoginView/StartButton");
    if (meanwhile) {
        if (!RunUntil([&] { return RequestCount("GetPublicTalent") > asked; })) FailStep("the login asks for no data");
        meanwhile();
    }
    // An empty function and not a missing one: with it, Enter waits for the last replies on
    // arrival.
    Enter([] {});
}

void TestGame::Enter(std::function<void()> onArrival) {
    const bool isIn = RunUntil(
        [&] {
            if (onArrival && (IsInHall() || IsInBattle())) {
                // The last replies of a login come after the hall has opened. Wait for them even if the login was slow.
                state_->isReplyLost = false;
                WaitForReplies();
                // Taken out before it is called, so it runs once although this condition is
                // checked in every frame.
                std::exchange(onArrival, {})();
            }
            // A story video would hold the login up, so it is skipped as soon as it shows.
            if (const auto story = Find("StoryVideoView/LoaderVideo"))
                story->Parent()->GetChild("JumpBtn")->FireClick();
            return (IsInHall() || IsInBattle()) && !IsOpen("LoadingView");
        },
        120);
    if (!isIn) FailStep("the login doesn't reach the hall");
    // Taken from the client, since a fresh account or a change of server brings an ID that the
    // constructor didn't know.
    state_->player = PlayerController::Instance().PlayerID;
    Settle();
}

// Windows open over the hall one after another, so it counts as clear only after a whole second on
// top. Twenty covers are backed out of, and one more is a failure. A login that ended in a battle
// is left alone.
void TestGame::ReturnToHall() {
    constexpr int MostPopups = 20;
    constexpr double SecondsBetweenPopups = 1;
    if (!IsOpen("HallView")) return;
    const auto isCovered = [] { return UIManager::Instance().PeekUI()->ID != NamedView("HallView"); };
    for (int popups = 0; RunUntil(isCovered, SecondsBetweenPopups); popups++)
        if (popups == MostPopups || !BackOutUntil([&] { return !isCovered(); })) FailStep("the hall stays covered");
}

void TestGame::ChangePlayer() {
    PlayerController& player = PlayerController::Instance();
    player.ReqLogout();
    if (!RunUntil([this] { return IsOpen("AnnouncerView"); })) throw std::runtime_error("the login screen didn't open");
    Tap("AnnouncerView/ButtonClose");
    Tap("BtnCheckoutServerEntry");
    // From server 1 it picks entry 1 of the list, from another server entry 0. The login then
    // stores the new player's ID.
    Tap(player.CurrentLogicServerID() == 1 ? "ListAllServers/1/ListServers/1" : "ListAllServers/1/ListServers/0");
    LogIn();
}

void TestGame::LogInAgain() {
    LeaveForLogin();
    LogIn();
}

void TestGame::LeaveForLogin() {
    AwaitHeartbeat(*this);
    Restart();
    // A login screen that is still open from before must go first, or ReachLogin would take it for
    // the new one. If none is open, this takes no time.
    RunUntil([this] { return !IsOpen("LoginView"); }, 1);
    ReachLogin();
}

// Takes a snapshot of what the client holds, restarts, logs in and compares it with what the
// server sends. An empty result means that the client had kept its holdings the same as the
// server's.
std::string TestGame::HoldingsDifferences() {
    // What a login fetches must have arrived before it is read, also on a busy machine.
    const auto patience = std::exchange(state_->replyPatience, std::max(state_->replyPatience, LoginPatience));
    AwaitHeartbeat(*this); // what appears or ends with time is then compared at the same moment
    const Holdings before = Holdings::OfClient();
    std::string differences;
    LeaveForLogin();
    // Taps and enters by itself instead of using LogIn, because the comparison must run at the
    // moment of arrival.
    Tap("LoginView/StartButton");
    // The hall then claims rewards by itself.
    Enter([&] { differences = before.DifferencesFrom(Holdings::OfClient()); });
    state_->replyPatience = patience;
    return differences;
}

bool TestGame::IsInHall() const {
    return StageManager::Instance().IsCurrentStage<HallStage>();
}

bool TestGame::IsInBattle() const {
    return StageManager::Instance().IsCurrentStage<BattleStage>();
}

int64_t TestGame::PlayerID() const {
    return state_->player;
}

void TestGame::SetEnglish(bool isEnglish) {
    using enum config::LanguageSwitch;
    Prefs::Set(&GameSetting::UILanguage, isEnglish ? English : ChineseSimplified);
}

// --- the screen

NamedView::NamedView(std::string_view name) : id(UIID::GetIDByName(name)) {
    // Checked on construction, so a mistyped name fails at once. Otherwise IsOpen would just
    // answer false for it.
    if (id < 0) throw std::runtime_error("There is no view " + std::string(name));
}

bool TestGame::IsOpen(NamedView view) const {
    return UIManager::Instance().UIIsShowingByID(view);
}

ui::Element* TestGame::Find(std::string_view path) const {
    return Elements::Find(path);
}

std::string TestGame::Text(std::string_view path) const {
    ui::Element* element = Find(path);
    if (!element) FailStep(Format("{0} isn't shown", path));
    return Elements::TextOf(*element);
}

bool TestGame::Shows(std::string_view text) const {
    // A part of a text is enough: "12" is also found in a field that shows "312".
    return std::ranges::any_of(Elements::ShownIn(ui::Root::Inst()), [&](ui::Element* element) {
        return element->As<ui::TextField>() && Elements::TextOf(*element).find(text) != std::string::npos;
    });
}

// Looks the element up anew in each frame, as a view may replace it, and scrolls to it if no point
// of it can be touched. The point must move by less than 4 between two frames, so a resting
// element takes at least one frame. One that still moves after five seconds is touched where it
// was last seen, and only a missing point is a failure.
void TestGame::Press(const std::function<ui::Element*()>& find, std::string_view name, double seconds) {
    std::optional<Vector2> point;
    const auto isReachable = [&] {
        ui::Element* element = find();
        const std::optional<Vector2> before = point;
        point = element ? Elements::ReachablePoint(*element) : std::nullopt;
        if (element && !point) Elements::ScrollIntoView(*element);
        return point && before && (*point - *before).Length() < 4; // a moving element would slip from under the finger
    };
    if (!RunUntil(isReachable, SecondsToReachElement) && !point)
        FailStep(Format(find() ? "{0} is covered or takes no touches" : "{0} isn't shown", name));
    // The second tap of a double tap is ignored by a window that the first one has opened.
    if ((*point - std::exchange(state_->lastTap, *point)).Length() < 100) Run(0.3);
    Elements::Touch(TouchPhase::Began, *point);
    // A tap asks for 0 seconds but still holds for one frame, so that the client sees the touch
    // begin before it ends.
    Run(std::max(seconds, FrameSeconds));
    Elements::Touch(TouchPhase::Ended, *point);
    Settle();
}

void TestGame::Tap(std::string_view path) {
    Hold(path, 0);
}

void TestGame::Tap(ui::Element& element) {
    // Keeps the element alive while frames pass. If it gets hidden meanwhile, it counts as not
    // shown.
    const Ref<ui::Element> kept(&element);
    Press([&] { return kept->IsShown() ? kept.Get() : nullptr; }, element.Name(), 0);
}

void TestGame::Hold(std::string_view path, double seconds) {
    Press([&] { return Find(path); }, path, seconds);
}

void TestGame::Type(std::string_view path, std::string_view text) {
    Tap(path);
    // The tap should have moved the focus to a text input. The cast gives null if something else
    // has it, or nothing.
    const auto input = dynamic_cast<ui::TextInput*>(ui::Root::Inst().Focus().Get());
    if (!input) FailStep(Format("{0} takes no text", path));
    input->Clear();
    Devices::Type(std::string(text));
    Settle();
}

void TestGame::PressBack() {
    PressDeviceKey(Key::Escape);
    Settle();
}

// Presses back, and if the open views stay the same for 0.7 seconds, taps instead. A try counts as
// progress when the list of open views changes, even if the condition doesn't hold yet.
bool TestGame::BackOutUntil(const std::function<bool()>& condition) {
    constexpr int MostTries = 50; // a new level can bring a dozen windows, each with its place in the hall
    constexpr double SecondsToClose = 0.7;
    for (int tries = 0; tries < MostTries && !condition(); tries++) {
        const std::string before = OpenViewNames();
        const auto hasChanged = [&] { return condition() || OpenViewNames() != before; };
        PressBack();
        if (RunUntil(hasChanged, SecondsToClose)) continue;
        // A window that ignores the back key may have a closing button, or close on a tap anywhere.
        std::optional<Vector2> point;
        // The first button in the list's order that can be touched is taken, and covered ones are
        // passed over.
        for (const std::string_view name : ClosingButtons)
            if (ui::Element* button = Find(name); button && !point) point = Elements::ReachablePoint(*button);
        // Without a button, even tries tap low on the screen and odd ones in the middle: on 1000
        // by 2000, that is (500, 1860) or (500, 1000).
        const Vector2 at = point.value_or(ui::Root::Inst().Size() * Vector2{0.5f, tries % 2 ? 0.5f : 0.93f});
        Elements::Touch(TouchPhase::Began, at);
        Elements::Touch(TouchPhase::Ended, at);
        Settle();
        RunUntil(hasChanged, SecondsToClose);
    }
    return condition();
}

// --- the log

bool TestGame::HasLogged(std::string_view text) const {
    return state_->client.HasLogged(text);
}

std::vector<std::string> TestGame::TakeExceptions() {
    const EngineLogCapture& log = state_->client.log;
    std::vector<std::string> exceptions;
    // The counter is a reference, so it moves on with the loop and the next call starts where this
    // one ended. An exception is thus returned once.
    for (size_t& line = state_->linesTaken; line < log.lines.size(); line++)
        if (log.kinds[line] == LogKind::Exception) exceptions.push_back(log.lines[line]);
    return exceptions;
}

Client& TestGame::Client() {
    return state_->client;
}

} // namespace client
