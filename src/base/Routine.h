// Coroutines that advance frame by frame.
//
//   Routine Blink(View* view) {
//       view->Hide();
//       co_yield Wait::Seconds(0.3f);      also Wait::NextFrame(), EndOfFrame(), FixedStep(), RealSeconds(0.3f),
//       view->Show();                      For(other) and Until([=] { return view->IsReady(); })
//   }
//   Ref<RoutineHandle> blinking = runner.Start(Blink(view));   the first step runs inside this call
//
// A routine can also be stepped manually, so that one routine can wrap another and forward its waits.
#pragma once

#include "base/Object.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <utility>
#include <vector>

namespace base {

class RoutineHandle;

struct Wait {
    enum class Kind : uint8_t { NextFrame, EndOfFrame, FixedStep, Seconds, RealSeconds, Routine, Condition };

    static Wait NextFrame() { return {}; }
    static Wait EndOfFrame() { return {Kind::EndOfFrame}; }
    static Wait FixedStep() { return {Kind::FixedStep}; }
    static Wait Seconds(float scaledSeconds) { return {Kind::Seconds, scaledSeconds}; }
    static Wait RealSeconds(float seconds) { return {Kind::RealSeconds, seconds}; }
    static Wait For(Ref<RoutineHandle> other) { return {Kind::Routine, 0, std::move(other)}; }
    // The condition is tested once a frame.
    static Wait Until(std::function<bool()> condition) { return {Kind::Condition, 0, nullptr, std::move(condition)}; }

    Kind kind = Kind::NextFrame;
    float seconds = 0;
    Ref<RoutineHandle> other = nullptr;
    std::function<bool()> condition = nullptr;
};

class [[nodiscard]] Routine {
public:
    struct promise_type {
        Wait current;
        std::exception_ptr failure;
        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        std::suspend_always yield_value(Wait wait) {
            current = std::move(wait);
            return {};
        }
        void return_void() {}
        void unhandled_exception() { failure = std::current_exception(); }
    };

    Routine() = default;
    Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle_, other.handle_);
        return *this;
    }
    ~Routine() {
        if (handle_) handle_.destroy();
    }

    // Runs to the next wait; returns false when the routine has finished. Rethrows the routine's exception.
    bool MoveNext() {
        if (!handle_ || handle_.done()) return false;
        handle_.resume();
        if (auto failure = std::exchange(handle_.promise().failure, nullptr)) std::rethrow_exception(failure);
        return !handle_.done();
    }
    const Wait& Current() const { return handle_.promise().current; }

private:
    explicit Routine(std::coroutine_handle<promise_type> handle) : handle_(handle) {}
    std::coroutine_handle<promise_type> handle_;
};

class RoutineHandle final : public Object {
public:
    bool IsDone() const { return isDone_; }
    // It is not resumed again. A routine may stop itself.
    void Stop() { isDone_ = true; }

private:
    friend class RoutineRunner;
    Routine routine_;
    Wait wait_;
    float secondsLeft_ = 0;
    bool isDone_ = false;
};

// Advances routines, in the order in which they were started. The frame loop calls the update methods.
class RoutineRunner {
public:
    Ref<RoutineHandle> Start(Routine routine);
    void StopAll();

    void Update(float scaledSeconds, float realSeconds);
    void Update(float seconds) { Update(seconds, seconds); }
    void EndOfFrame() { Resume(Wait::Kind::EndOfFrame); }
    void FixedStep() { Resume(Wait::Kind::FixedStep); }
    size_t Count() const { return running_.size(); }

private:
    void Advance(RoutineHandle& handle);
    static bool IsMet(RoutineHandle& handle);
    void Resume(Wait::Kind kind);
    void DropDone();

    std::vector<Ref<RoutineHandle>> running_;
    int depth_ = 0;
};

} // namespace base
