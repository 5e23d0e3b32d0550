// The application: runs the frame loop and owns the platform's services.
//
//   Application application({.hasWindow = true});    Application application;   for tests: no window, no sound,
//   application.Run();                               application.Step(0.1);     and time advances only by Step
//
// Order of a frame:
//   1. advance the clocks; run work posted by other threads
//   2. read input; Phase::Input: the UI's hit test and events come before the game's updates
//   3. fixed steps, as many as are due: Phase::Fixed, OnFixedUpdate, routines that wait for a fixed step
//   4. OnStart of new behaviours; Phase::Update, OnUpdate
//   5. delayed calls, routines, awaited delays, tweens, animators
//   6. Phase::Late, OnLateUpdate: everything has moved, so the camera can follow
//   7. Phase::Layout: UI layout
//   8. code that waits for the end of the frame
//   9. delete destroyed objects
//  10. developer panels; draw the screen's layers, and present them if anything has changed
// An exception in a hook is logged and ends only that hook; the others and the next frame continue.
#pragma once

#include "base/Context.h"
#include "base/Multicast.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

namespace platform {

using base::Action;
using base::Maybe;
using base::Multicast;
using base::Ref;
using base::Subscription;
using base::WeakRef;

class Clock;

struct ApplicationOptions {
    std::string name = "client"; // the window's title
    bool hasWindow = false;
    bool hasSound = false;
    int width = 540; // of the window, or of the captured pictures if there is none
    int height = 960;
    bool fitsScreen = false; // makes the window smaller if the screen has no room for this size
    int seat = 0;            // 1, 2 or 3: the window's place beside others
    // If empty: the user's folders, and "assets" beside the program.
    std::filesystem::path packagedFolder = {};
    std::filesystem::path persistentFolder = {};
    std::filesystem::path temporaryFolder = {};
    // If null: the system clock with a window, otherwise a clock that only Step advances.
    std::shared_ptr<Clock> clock = nullptr;
    uint64_t seed = 0; // for Random; 0: a new seed for each run with a window, otherwise a fixed one
};

class Application {
public:
    explicit Application(ApplicationOptions options = {});
    ~Application();
    Application(const Application&) = delete;
    Application& operator=(const Application&) = delete;

    // The most recently created application. Creates one without a window if there is none.
    static Application& Current();
    const ApplicationOptions& Options() const { return options_; }

    // Runs one frame, `seconds` of real time after the last one.
    void Step(double seconds = 1.0 / 60);
    // Runs frames in real time until the application quits.
    void Run();

    // Takes effect after the current frame, unless WantsToQuit returns false.
    void Quit() { isQuitAsked_ = true; }
    bool IsQuitting() const { return isQuitting_; }
    // Called when the program enters or leaves the background.
    void SetPaused(bool isPaused);
    bool IsPaused() const { return isPaused_; }
    // Called when the window gets or loses the keyboard focus. It may still be visible.
    void SetFocused(bool isFocused);

    Multicast<bool> Paused;
    Multicast<bool> FocusChanged;
    Multicast<> Quitting; // once, before anything is torn down
    // Returns whether the program may quit. If unset, it may.
    base::Delegate<bool()> WantsToQuit;

    // Frames per second; 0: unlimited.
    void SetFrameRate(int framesPerSecond) { frameRate_ = framesPerSecond; }
    int FrameRate() const { return frameRate_; }

    // Returns the application's instance of a service. Created on first use, destroyed with the application.
    template <class T>
    static T& Service() {
        return Current().services_->Get<T>();
    }

private:
    void Frame(double realSeconds, double gameSeconds);
    void EndProgram();
    void TellQuitting();

    ApplicationOptions options_;
    Application* before_;
    base::Context* services_; // still valid while it is being destroyed
    int frameRate_ = 60;
    bool isQuitAsked_ = false;
    bool isQuitting_ = false;
    bool isPaused_ = false;
    bool isFocused_ = true;
};

} // namespace platform
