/*
 * Plays the client with touches, keys, texts and server trouble drawn from one seeded generator,
 * and reports what goes wrong. Play takes a step, lets some frames pass and looks for logged
 * exceptions; at intervals it also makes the server behave, searches for a way back to the hall
 * and compares the holdings. Touches and waiting go through Run, which also notes the views that
 * have appeared. The draws share one sequence, so an additional draw changes everything that
 * follows for the same seed.
 */
#include "monkey/Monkey.h"

#include "base/Logger.h"
#include "base/Text.h"
#include "client/app/Restart.h"
#include "client/run/BattleArchive.h"
#include "client/support/ChildProcesses.h"
#include "client/support/Client.h"
#include "client/support/Elements.h"
#include "client/ui/common/FGUIBase.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "network/SandboxServer.h"
#include "platform/input/Devices.h"
#include "platform/ui/Root.h"
#include "platform/ui/TextField.h"
#include "platform/ui/Words.h"

#include <algorithm>
#include <stdexcept>

namespace client {

namespace {

constexpr int StepsBetweenChecks = 200;
// Bounds the search for the hall, so that a dead end is reported instead of being tried forever.
constexpr int MostStepsHome = 400;
constexpr double MonkeyFrame = 1.0 / 30;

// Chosen by the seed modulo 4, so the advanced account gets half of the seeds.
constexpr TestAccount MonkeyAccounts[] = {TestAccount::Fresh, TestAccount::Advanced, TestAccount::Beginner,
                                          TestAccount::Advanced};
// The two empty entries let the server behave in a third of the draws.
constexpr std::string_view Mischiefs[] = {"",         "",         "refuse=0.2",
                                          "delay=30", "cut=0.05", "refuse=0.05 delay=10 cut=0.02"};
// Covers multi-byte characters, a number beyond 32 bits, markup, a placeholder and a text too long
// for most fields.
constexpr std::string_view TypedTexts[] = {
    "Ann",
    "枕头",
    "0",
    "-1",
    "99999999999",
    " ",
    "LULLABY",
    "[color=#ff0000]{0}<b>",
    "'; drop table x; --",
    "😴",
    "a very long text, a very long text, a very long text, a very long text, a very long text, a very long text"};

// Called before the step is carried out, so the last report names the step during which something
// broke. The line in the game's log places its exceptions between the steps.
void ReportStep(const std::string& text) {
    ChildProcesses::Report("step", text);
    GAME_LOG("---- {0}", text);
}

std::string DescribeOpenViews() {
    std::string names;
    // Each name brings its own leading space, so the list can be appended directly to a sentence.
    for (const FGUIBase* view : Elements::OpenViews()) names += " " + view->Name();
    return names;
}

// Also accepts words of consent, because leaving is often confirmed in a dialog.
bool LeadsOut(std::string_view control) {
    return ui::Has(ui::WordsOf(control), {"close", "back", "quit", "exit", "pause", "yes", "confirm", "skip", "jump"});
}

} // namespace

// The seed fixes the account, the tutorial and the language as well as the steps. Seed 6 gives the
// beginner's account with the tutorial, since 6 % 4 is 2, in English, since 6 % 3 is 0.
Monkey::Monkey(uint32_t seed)
    : random_(seed),
      game_(MonkeyAccounts[seed % std::size(MonkeyAccounts)],
            {.hasTutorial = seed % 4 == 2, .isEnglish = seed % 3 == 0, .replyPatience = 150}) {}

void Monkey::Play(int steps) {
    for (int step = 1; step <= steps; step++) {
        // Some sections start with the login.
        if (step % StepsBetweenChecks == 1 && Below(4) == 0)
            RestartClient();
        else
            TakeStep();
        // Waits 1 to 12 frames, at most 0.4 s, so steps often fall into unfinished animations or
        // requests.
        Run(MonkeyFrame * (1 + Below(12)));
        if (quit_.TakeRequest()) {
            ChildProcesses::Report("note", "the player quit and starts again");
            Restart();
        }
        if (!CheckLog()) return;
        // The log is checked a second time because the way home can cause exceptions too. The
        // first fault ends the game.
        if ((step % StepsBetweenChecks == 0 || step == steps) && !(CheckWayHomeAndHoldings() && CheckLog())) return;
    }
}

// --- steps

void Monkey::TakeStep() {
    // The weights add up to 199, so about three in five steps are single taps and a restart is
    // rare.
    static constexpr std::pair<int, void (Monkey::*)()> Steps[] = {
        {120, &Monkey::Tap},    {12, &Monkey::TapTwice},     {8, &Monkey::Hold},         {14, &Monkey::Drag},
        {4, &Monkey::Type},     {16, &Monkey::PressBack},    {12, &Monkey::Wait},        {8, &Monkey::ChangeMischief},
        {2, &Monkey::PassDays}, {2, &Monkey::CutConnection}, {1, &Monkey::RestartClient}};
    // Typing has little weight and would seldom meet a focused field, so half of the steps go to
    // the field while it has the focus.
    if (dynamic_cast<ui::TextInput*>(ui::Root::Inst().Focus().Get()) && Below(2) == 0) return Type();
    size_t total = 0;
    for (const auto& [weight, step] : Steps) total += static_cast<size_t>(weight);
    // Subtracts the weights until the number turns negative. A draw of 125 leaves 5 after Tap and
    // -7 after TapTwice, which is then taken.
    int drawn = Below(total);
    for (const auto& [weight, step] : Steps)
        if ((drawn -= weight) < 0) return (this->*step)();
}

void Monkey::Tap() {
    const Target target = PickTarget();
    ReportStep("tap " + target.name);
    Press(target.point, MonkeyFrame);
}

void Monkey::TapTwice() {
    const Target target = PickTarget();
    ReportStep("tap twice " + target.name);
    // Haste advances only the client for a moment, so the second tap arrives before the server has
    // answered the first. The old value is put back because a delaying server may have set it.
    const bool wasHasty = std::exchange(isHasty_, true);
    for (int tap = 0; tap < 2; tap++) Press(target.point, MonkeyFrame);
    isHasty_ = wasHasty;
}

void Monkey::Hold() {
    const Target target = PickTarget();
    const int seconds = 1 + Below(3);
    ReportStep(Format("hold {0} for {1} s", target.name, seconds));
    Press(target.point, seconds);
}

void Monkey::Drag() {
    constexpr int Moves = 6;
    const Target target = PickTarget();
    const Vector2 end = AnyPoint();
    ReportStep(Format("drag {0} to {1:f0}, {2:f0}", target.name, end.x, end.y));
    // Makes seven touches, from 0/6 to 6/6 of the way, with a frame after each so that the client
    // sees the movement. The cast prevents an integer division, which would give 0 until the end.
    for (int move = 0; move <= Moves; move++) {
        const TouchPhase phase = move == 0 ? TouchPhase::Began : move == Moves ? TouchPhase::Ended : TouchPhase::Moved;
        Elements::Touch(phase, target.point + (end - target.point) * (static_cast<float>(move) / Moves));
        Run(MonkeyFrame);
    }
}

void Monkey::Type() {
    const std::string text(TypedTexts[Below(std::size(TypedTexts))]);
    const Key key = Below(2) == 0 ? Key::Backspace : Key::Return;
    ReportStep(Format("type \"{0}\" and {1}", text, key == Key::Return ? "return" : "backspace"));
    Devices::Type(text);
    Devices::Press(key, true);
    Devices::Press(key, false);
}

void Monkey::PressBack() {
    ReportStep("back");
    Devices::Press(Key::Escape, true);
    Devices::Press(Key::Escape, false);
}

void Monkey::Wait() {
    const int seconds = 1 + Below(4);
    ReportStep(Format("wait {0} s", seconds));
    Run(seconds);
}

void Monkey::ChangeMischief() {
    const std::string_view mischief = Mischiefs[Below(std::size(Mischiefs))];
    // With delayed answers the client is also played hastily, so that it is used while requests
    // are pending.
    isHasty_ = mischief.find("delay") != mischief.npos;
    ReportStep(Format("server: {0}", mischief.empty() ? "behaves" : mischief));
    // The bare command ends the previous mischief, so the settings of two draws don't mix.
    game_.Server().Command("misbehave");
    game_.Server().Command(Format("misbehave seed={0} {1}", Below(1'000'000), mischief));
}

void Monkey::CutConnection() {
    ReportStep("server: cuts the connection");
    game_.Server().Command("cut");
}

void Monkey::PassDays() {
    // One day has two of the four places and thus comes up half of the time. The server takes
    // seconds, so 24 hours are sent as 86400.
    constexpr int Hours[] = {5, 24, 24, 24 * 7};
    const int hours = Hours[Below(std::size(Hours))];
    ReportStep(Format("server: {0} hours pass", hours));
    game_.Server().Command(Format("time {0}", hours * 3600));
}

void Monkey::RestartClient() {
    ReportStep("restart");
    Restart();
}

// --- checks

bool Monkey::CheckLog() {
    const std::vector<std::string> exceptions = game_.TakeExceptions();
    // The set reports a text once even if it was logged in many frames.
    for (const std::string& exception : std::set(exceptions.begin(), exceptions.end()))
        ChildProcesses::Report("fault", "logged exception: " + exception);
    return exceptions.empty();
}

bool Monkey::CheckWayHomeAndHoldings() {
    ChildProcesses::Report("note",
                           "the server behaves; looking for the way back to the hall from" + DescribeOpenViews());
    // Server trouble and haste have to end before the search; otherwise a failure could be their
    // doing and not that of the client.
    game_.Server().Command("misbehave");
    isHasty_ = false;
    if (!FindWayHome()) {
        ChildProcesses::Report("fault", "no way back to the hall from" + DescribeOpenViews());
        return false;
    }
    // The result of a run that the server refused to settle is only sent with the next login.
    if (!BattleArchive::WithResult().empty()) game_.LogInAgain();
    // Changes from a new day or a lost connection reach the client with the next heartbeat.
    game_.PassServerTime(0);
    const std::string differences = game_.HoldingsDifferences();
    if (!differences.empty()) ChildProcesses::Report("fault", "the holdings differ:\n" + differences);
    return differences.empty();
}

// Prefers the back key and buttons whose names suggest an exit, then any other control.
bool Monkey::FindWayHome() {
    for (int step = 0; step < MostStepsHome; step++) {
        // Lets the client come to rest first, so that the controls are those of a finished screen.
        game_.Settle();
        if (IsHome()) return true;
        std::vector<Target> controls = ReachableControls();
        const auto named = [&](const auto& isWanted) {
            std::vector<Target> some;
            std::ranges::copy_if(controls, std::back_inserter(some),
                                 [&](const Target& one) { return isWanted(one.name); });
            return some;
        };
        // Leaving a run takes three correct steps in a row, which random taps rarely find.
        const std::vector<Target> start = named([this](const auto& name) {
            const bool leavesRun = name == "PauseView/homeBtn" || name == "MessageBoxView/btnYes";
            return name == "LoginView/StartButton" || (game_.IsInBattle() && leavesRun);
        });
        const std::vector<Target> exits = named(LeadsOut);
        if (!start.empty()) {
            Press(start[0].point, MonkeyFrame);
        } else if (step % 3 == 0) {
            game_.PressBack();
        } else {
            // Keeps to the exits in three of four cases. The fourth tries any control, in case an
            // exit only leads in a circle.
            if (!exits.empty() && Below(4) != 0) controls = exits;
            Press(controls.empty() ? AnyPoint() : controls[static_cast<size_t>(Below(controls.size()))].point,
                  MonkeyFrame);
        }
        game_.RunUntil([this] { return IsHome(); }, 0.7);
        // This waiting doesn't go through Run, so the views are noted here. IsHome depends on it
        // to know whether the hall was seen.
        NoteViews();
        quit_.TakeRequest(); // quitting the program doesn't count
    }
    return false;
}

bool Monkey::IsHome() const {
    if (game_.IsOpen("LoadingView")) return false;
    if (game_.IsInBattle()) return !hasSeenHall_; // the opening battle can't be left
    if (!game_.IsInHall()) return false;
    // An open hall isn't enough: one of its controls must be reachable, so a view that covers it
    // entirely doesn't count as home.
    const auto isOfHall = [](const Target& control) { return control.name.starts_with("HallView/"); };
    return std::ranges::any_of(ReachableControls(), isOfHall);
}

// --- touches and time

std::vector<Monkey::Target> Monkey::ReachableControls() const {
    // The names consist of the view and the element, as in "HallView/" followed by the control.
    // FindWayHome and IsHome compare these names, so the form must stay the same.
    std::vector<Target> controls;
    for (const FGUIBase* view : Elements::OpenViews()) {
        if (!view->ContentPanel() || !view->ContentPanel()->IsShown()) continue;
        for (ui::Element* element : Elements::ShownIn(*view->ContentPanel())) {
            if (!Elements::IsControl(*element)) continue;
            if (const auto point = Elements::ReachablePoint(*element))
                controls.push_back({view->Name() + "/" + element->Name(), *point});
        }
    }
    return controls;
}

// Usually returns a real control, and prefers those that weren't tried yet.
Monkey::Target Monkey::PickTarget() {
    std::vector<Target> controls = ReachableControls();
    // One draw in eight goes to any point of the screen, which also reaches places without a
    // control.
    if (controls.empty() || Below(8) == 0) {
        const Vector2 point = AnyPoint();
        return {Format("at {0:f0}, {1:f0}", point.x, point.y), point};
    }
    const auto wasTried = [this](const Target& control) { return tapped_.contains(control.name); };
    // If everything was tried, the list is left alone. Emptying it would make the draw below
    // divide by zero.
    if (Below(2) == 0 && !std::ranges::all_of(controls, wasTried)) std::erase_if(controls, wasTried);
    const Target target = controls[static_cast<size_t>(Below(controls.size()))];
    tapped_.insert(target.name);
    return target;
}

// The touch ends only after the given time, and one more frame lets the client handle the release
// before the next step.
void Monkey::Press(Vector2 point, double seconds) {
    Elements::Touch(TouchPhase::Began, point);
    Run(seconds);
    Elements::Touch(TouchPhase::Ended, point);
    Run(MonkeyFrame);
}

void Monkey::Run(double seconds) {
    // Only for a moment, because a clock far ahead of the server would make every request time out.
    constexpr double HastySeconds = 0.4;
    // The small tolerance prevents an extra frame when the sum of thirtieths ends just below the
    // requested time. The time counts from zero in each call, so each call has its own hasty
    // moment.
    for (double passed = 0; passed < seconds - 1e-6; passed += MonkeyFrame) {
        if (isHasty_ && passed < HastySeconds)
            game_.Client().application.Step(MonkeyFrame);
        else
            game_.Run(MonkeyFrame);
        NoteViews();
    }
}

void Monkey::NoteViews() {
    // Stays true once the hall was open. From then on a battle no longer counts as home.
    hasSeenHall_ |= game_.IsOpen("HallView");
    for (const FGUIBase* view : Elements::OpenViews())
        if (views_.insert(view->Name()).second) ChildProcesses::Report("view", view->Name());
}

// Returns 0 to count - 1. The count must not be zero.
int Monkey::Below(size_t count) {
    return static_cast<int>(random_() % count);
}

Vector2 Monkey::AnyPoint() {
    // Both factors range from 0 to 0.999, so the point stays within the screen. Separate
    // statements fix which of the two is drawn first.
    const float x = static_cast<float>(Below(1000)) / 1000;
    const float y = static_cast<float>(Below(1000)) / 1000;
    return ui::Root::Inst().Size() * Vector2{x, y};
}

} // namespace client
