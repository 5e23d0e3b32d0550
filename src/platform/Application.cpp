/*
 * Owns the platform's services and advances them frame by frame, in real time through Run or by a
 * given amount through Step. Both end in Frame, whose order is fixed: clocks, posted work, input,
 * fixed steps, updates, late updates and layout, then sound, saving and display. Applications can
 * nest: a new one becomes the current one and its destructor restores the one before, so they must
 * be destroyed in reverse order.
 */
#include "platform/Application.h"

#include "base/MainThread.h"
#include "platform/files/Preferences.h"
#include "platform/gui/Gui.h"
#include "platform/input/Devices.h"
#include "platform/loop/Loop.h"
#include "platform/scene/World.h"
#include "platform/screen/Screen.h"
#include "platform/sound/Mixer.h"
#include "platform/time/ProfilerRecorder.h"
#include "platform/time/Time.h"
#include "platform/time/TimeScale.h"
#include "platform/time/TimeState.h"
#include "platform/time/Timers.h"
#include "platform/tween/Tweens.h"

#include <chrono>
#include <thread>

namespace platform {

namespace {
Application* current = nullptr;
// Limit for a single step of game time, after the program was suspended or blocked.
constexpr double LongestStep = 1.0 / 3;
} // namespace

Application::Application(ApplicationOptions options)
    : options_(std::move(options)), before_(current), services_(new base::Context()) {
    current = this;
    auto& time = Service<TimeState>();
    // A given clock takes precedence. Without one, a window means real time, and no window means a
    // clock that Step advances.
    if (options_.clock)
        time.clock = options_.clock;
    else if (options_.hasWindow)
        time.clock = std::make_shared<SystemClock>();
    else
        time.clock = std::make_shared<SteppedClock>();
    time.clockStart = time.clock->Seconds();
    try {
        Screen::Open();
    } catch (...) {
        // The destructor doesn't run when a constructor throws, so its cleanup is repeated here.
        delete services_;
        current = before_;
        throw;
    }
}

Application::~Application() {
    if (!isQuitting_) TellQuitting();
    // Cleared while the other services still exist.
    Service<World>().Clear();
    delete services_;
    current = before_;
}

Application& Application::Current() {
    // The constructor stores the new object in current, so the pointer isn't lost.
    if (!current) new Application();
    return *current;
}

void Application::Step(double seconds) {
    auto& time = Service<TimeState>();
    if (auto* stepped = dynamic_cast<SteppedClock*>(time.clock.get())) stepped->Advance(seconds);
    Frame(seconds, seconds);
}

void Application::Frame(double realSeconds, double gameSeconds) {
    auto& time = Service<TimeState>();
    auto& world = Service<World>();
    auto& timers = Service<Timers>();
    auto& meter = Service<FrameMeter>();
    // 0 stands for not recording, so a recording that starts during this frame is first measured
    // in the next.
    const int64_t start = meter.IsRecording() ? FrameMeter::Now() : 0;
    meter.costs = {};
    const double scaled = gameSeconds * TimeScale::Get();
    time.frameCount++;
    time.unscaledDelta = static_cast<float>(realSeconds);
    time.unscaledNow += realSeconds;
    time.delta = static_cast<float>(scaled);
    time.now += scaled;

    base::MainThread::RunPosted();
    Screen::ReadInput();
    Devices::BeginFrame();
    Loop::Raise(Phase::Input);

    world.StartNew();
    // The time left over is carried to the next frame: with a fixed delta of 0.02 and 0.05 seconds
    // to spend, two steps run and 0.01 remains. A short frame may run none.
    for (time.fixedRest += scaled; time.fixedRest >= Time::FixedDelta(); time.fixedRest -= Time::FixedDelta()) {
        Loop::Raise(Phase::Fixed);
        world.FixedUpdate();
        world.Routines().FixedStep();
    }

    world.StartNew();
    Loop::Raise(Phase::Update);
    world.Update();
    timers.Update();
    world.Routines().Update(time.delta, time.unscaledDelta);
    Service<Tweens>().Update(time.delta, time.unscaledDelta);

    Loop::Raise(Phase::Late);
    world.LateUpdate();
    Loop::Raise(Phase::Layout);
    world.Routines().EndOfFrame();
    timers.EndOfFrame();
    world.EndFrame();
    Gui::Update();
    Service<Mixer>().Update(realSeconds);
    Preferences::Save();
    Screen::Show();
    if (start != 0) meter.EndFrame(start);

    // Handled last, so the frame in which quitting was requested is completed.
    if (isQuitAsked_) EndProgram();
}

void Application::EndProgram() {
    // Cleared first, so after a refusal the program runs on until it is asked again. If it is
    // already quitting, listeners aren't told twice.
    isQuitAsked_ = false;
    bool mayQuit = !isQuitting_;
    Loop::Fence("Asking whether the program may quit failed", [&] { mayQuit &= !WantsToQuit || WantsToQuit(); });
    if (mayQuit) TellQuitting();
}

void Application::TellQuitting() {
    // Ends the loop in Run and keeps the destructor from announcing the end again.
    isQuitting_ = true;
    Quitting.RaiseSafely();
    Service<World>().Quit();
}

void Application::SetPaused(bool isPaused) {
    if (isPaused == isPaused_) return;
    isPaused_ = isPaused;
    Paused.RaiseSafely(isPaused);
    Service<World>().Pause(isPaused);
}

void Application::SetFocused(bool isFocused) {
    // Stores the new value and compares the old one, so an unchanged focus raises nothing.
    if (std::exchange(isFocused_, isFocused) != isFocused) FocusChanged.RaiseSafely(isFocused);
}

void Application::Run() {
    Clock& clock = *Service<TimeState>().clock;
    if (dynamic_cast<SteppedClock*>(&clock)) { // without a real-time clock, run as fast as possible
        while (!isQuitting_) Step(frameRate_ > 0 ? 1.0 / frameRate_ : 1.0 / 60);
        return;
    }
    constexpr int PausedFrameRate = 10;
    double last = clock.Seconds();
    double next = last;
    while (!isQuitting_) {
        const double now = clock.Seconds();
        // After a block of 5 seconds, unscaled time advances by 5 seconds but game time by a third
        // of a second at most, which also limits the number of fixed steps.
        Frame(now - last, std::min(now - last, LongestStep));
        last = now;
        const int rate = isPaused_ ? PausedFrameRate : frameRate_;
        // Without a frame rate the loop doesn't sleep, except while paused, when the rate is 10.
        if (rate <= 0) continue;
        // Counting from the previous target instead of from now keeps small oversleeps from adding
        // up.
        next = std::max(next + 1.0 / rate, now); // don't catch up after a long frame
        const double rest = next - clock.Seconds();
        if (rest > 0) std::this_thread::sleep_for(std::chrono::duration<double>(rest));
    }
}

} // namespace platform
