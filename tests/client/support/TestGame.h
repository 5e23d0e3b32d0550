// The real client, logged in to a sandbox server of its own, without a window and on the stepped clock. Tests get one
// from GameTest.h; benchmarks, the tour and the monkey make their own.
//
//   TestGame game(TestAccount::Advanced);
//   game.Command("give $player Fodder 1 50");
//   game.RefuseNext("UpgradeHero");
//   game.Tap("ListHeroes/0/BtnUpgrade");
//   EXPECT_EQ(game.Text("TxtLevel"), "10");
//   EXPECT_EQ(game.HoldingsDifferences(), "");
//
// The server's clock starts on a Wednesday at 6:13 game time, two hours into the game's day.
// The clock stands still while the client waits for the server, so a slow machine causes no timeouts. A step that can't
// be carried out throws std::runtime_error, which fails the test with the reason.
#pragma once

#include "client/Names.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace network {
class SandboxServer;
}
namespace platform::ui {
class Element;
}

namespace client {

struct Client;

enum class TestAccount {
    None,     // not logged in: the client stands at the login screen
    Fresh,    // made by this login: the opening fight and the tutorial are still to come
    Beginner, // has passed the first level and owns only what every player starts with
    Advanced, // level 30, levels 1-4, 11 and 12 passed, all heroes but the last, items of every kind, many tokens
};

struct TestGameOptions {
    bool hasTutorial = false; // Beginner and Advanced: guides and unlock shows are still to come
    bool keepsPopups = false; // the windows that open by themselves after a login and in a run aren't closed
    bool isEnglish = false;
    std::string serverUrl = {}; // of a server that is already running, for a second player
    int replyPatience = 1500;   // real milliseconds that the clock stands still for a reply before it counts as lost
    std::vector<std::string> commands = {}; // for the server, before the login; Beginner and Advanced exist by then
    std::string storage = {};               // a folder for the device's files, which a later process goes on with
};

// A view by the name of its class: game.IsOpen("HelpView"). Throws if there is no such view.
struct NamedView {
    int32_t id;

    NamedView(std::string_view name);
    NamedView(const char* name) : NamedView(std::string_view(name)) {}
    NamedView(int32_t id) : id(id) {}
    operator int32_t() const { return id; }
};

class TestGame {
public:
    explicit TestGame(TestAccount account = TestAccount::Beginner, const TestGameOptions& options = {});
    ~TestGame();

    // --- time

    void Run(double seconds);
    // One frame of that length.
    void Step(double seconds);
    // False if the condition doesn't hold within that many seconds of the client's clock.
    bool RunUntil(const std::function<bool()>& condition, double seconds = 30);
    // Runs until every request is answered, including those that the replies cause. Takes a few frames.
    void Settle();
    // Moves the server's clock on and lets the client catch up with it.
    void PassServerTime(int64_t seconds);

    // --- the server

    // A sandbox command; "$player" stands for the player's id. Pushes that it causes have arrived when it returns.
    std::string Command(std::string_view line);
    // Messages and codes go by their names in MessageID and Code.
    void RefuseNext(std::string_view message, std::string_view code = "ServerError");
    int RequestCount(std::string_view message);
    network::SandboxServer& Server();

    // --- the session

    // From the login screen to the hall, or to the opening fight. `meanwhile` runs when some of the player's data have
    // arrived and some haven't.
    void LogIn(const std::function<void()>& meanwhile = {});
    // Closes every window above the hall, including those that open by themselves meanwhile.
    void ReturnToHall();
    // Restarts the client as a logout does and logs the same player in. Models and views are new afterwards.
    void LogInAgain();
    // Logs out, and in on the other of the two servers, where the account has another player.
    void ChangePlayer();
    // Logs in again and lists the holdings (Holdings.h) that differ from those before, one a line. Empty if none does.
    std::string HoldingsDifferences();
    bool IsInHall() const;
    bool IsInBattle() const;
    int64_t PlayerID() const;
    void SetEnglish(bool isEnglish);

    // --- the screen
    // A path names an element that is shown, in the frontmost window that has it. Each part is looked for at any depth
    // below the one before; a number is a child's index; the first part may be a view: "BagView/ListItems/2/BtnUse".

    bool IsOpen(NamedView view) const;
    // Null if nothing like it is shown.
    platform::ui::Element* Find(std::string_view path) const;
    // As the player reads it, with variables filled in.
    std::string Text(std::string_view path) const;
    // Whether any text on the screen contains this one.
    bool Shows(std::string_view text) const;
    // Waits up to 5 s until a finger can reach the element, scrolling to it if necessary, then taps it and settles.
    void Tap(std::string_view path);
    void Tap(platform::ui::Element& element);
    void Hold(std::string_view path, double seconds);
    // Taps a text input and replaces its text.
    void Type(std::string_view path, std::string_view text);
    void PressBack();
    // Presses the back key and taps closing buttons until the condition holds. False if that doesn't get there.
    bool BackOutUntil(const std::function<bool()>& condition);

    // --- the log

    bool HasLogged(std::string_view text) const;
    // Returns the exceptions that were logged since the last call.
    std::vector<std::string> TakeExceptions();
    client::Client& Client();

private:
    struct State;

    void WaitForReplies();
    void Press(const std::function<platform::ui::Element*()>& find, std::string_view name, double seconds);
    void ReachLogin();
    void LeaveForLogin();
    // `onArrival` runs as soon as the player's data is there.
    void Enter(std::function<void()> onArrival);

    std::unique_ptr<State> state_;
};

} // namespace client
