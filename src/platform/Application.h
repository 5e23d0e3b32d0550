// The program's frame loop and all that lives in it.
//
//   Application application({.hasWindow = true});    Application application;   in tests: no window, no sound,
//   application.Run();                               application.Step(0.1);     and time goes on by hand
//
// A frame, in this order:
//   1. the clocks go on; work posted by other threads runs
//   2. input is read; Phase::Input: the UI's hit test and events come before the game's updates
//   3. fixed steps, as many as are due: Phase::Fixed, OnFixedUpdate, routines that wait for it
//   4. OnStart of new behaviours; Phase::Update, OnUpdate
//   5. delayed calls, routines, awaited delays, tweens, animators
//   6. Phase::Late, OnLateUpdate: all has moved, the camera may follow
//   7. Phase::Layout: the UI finds its final places
//   8. whatever waits for the end of the frame
//   9. destroyed objects go
//  10. developers' panels; then the screen's layers are drawn, and shown where anything has changed
// Whatever throws is logged and ends that one hook; the others and the next frame go on.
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
    int width = 540; // of the window, or of the pictures drawn without one
    int height = 960;
    // Empty: folders of the user who runs the program, and "assets" beside it.
    std::filesystem::path packagedFolder = {};
    std::filesystem::path persistentFolder = {};
    std::filesystem::path temporaryFolder = {};
    // None: the machine's clock with a window, else one that only Step moves.
    std::shared_ptr<Clock> clock = nullptr;
    uint64_t seed = 0; // of Random; 0: a new one each time with a window, else always the same
};

class Application {
public:
    explicit Application(ApplicationOptions options = {});
    ~Application();
    Application(const Application&) = delete;
    Application& operator=(const Application&) = delete;

    // The one made last. Where there is none, one without a window comes into being.
    static Application& Current();
    const ApplicationOptions& Options() const { return options_; }

    // One frame, that many real seconds after the last one.
    void Step(double seconds = 1.0 / 60);
    // Frames in real time until somebody quits.
    void Run();

    // Takes effect after the current frame, unless somebody who is asked objects.
    void Quit() { isQuitAsked_ = true; }
    bool IsQuitting() const { return isQuitting_; }
    // The program went to the background, or came back.
    void SetPaused(bool isPaused);
    bool IsPaused() const { return isPaused_; }

    Multicast<bool> Paused;
    Multicast<> Quitting; // once, before anything is torn down
    // Answers whether the program may quit. An empty one doesn't object.
    base::Delegate<bool()> WantsToQuit;

    // 30, 60 or whatever a second; 0: as many as the machine can.
    void SetFrameRate(int framesPerSecond) { frameRate_ = framesPerSecond; }
    int FrameRate() const { return frameRate_; }

    // The state of one of the platform's services: made on first use, gone with the application.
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
    base::Context* services_; // still there while it is destroyed
    int frameRate_ = 60;
    bool isQuitAsked_ = false;
    bool isQuitting_ = false;
    bool isPaused_ = false;
};

} // namespace platform
