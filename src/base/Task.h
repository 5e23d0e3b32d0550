// Coroutines that wait without blocking. They start immediately, resume on the main thread and pass exceptions to the
// awaiting coroutine.
//
//   Task<int> Shop::Buy(int id) {
//       const Reply reply = co_await Call(id);   rethrows the exception of a failed Call
//       co_return reply.Count;
//   }
//   scope_.Run(Buy(7));                          cancelled with its owner; a failure is logged
//
// Destroying a Task cancels it, even from inside the coroutine: its locals are destroyed and it never resumes. A
// TaskSource adapts callbacks to a task; if all its copies are destroyed without a result, the task fails. A result
// goes to a single task; a TaskSource<> may release several.
//
// The layers up to `battle` must also work with GCC 12, which destroys a temporary struct or lambda inside co_await
// twice if it holds strings, containers or references. They give it a name in the line before.
#pragma once

#include "base/Exceptions.h"
#include "base/MainThread.h"

#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

namespace base {

class TaskCancelledException : public Exception {
public:
    using Exception::Exception;
};

template <class T = void>
class Task;

namespace detail {

void LogTaskFailure(std::exception_ptr failure);

// A suspended coroutine is destroyed by its task; a running one destroys itself at its next suspension.
struct TaskPromiseBase {
    std::coroutine_handle<> continuation;
    std::exception_ptr failure;
    bool isRunning = true;
    bool isOrphan = false;
    bool isDetached = false;

    std::suspend_never initial_suspend() noexcept { return {}; }
    void unhandled_exception() { failure = std::current_exception(); }

    struct Final {
        bool await_ready() noexcept { return false; }
        template <class Promise>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> self) noexcept {
            TaskPromiseBase& promise = self.promise();
            promise.isRunning = false;
            if (promise.isOrphan || promise.isDetached) {
                if (promise.failure && !promise.isOrphan) LogTaskFailure(promise.failure);
                self.destroy();
                return std::noop_coroutine();
            }
            return promise.continuation ? promise.continuation : std::noop_coroutine();
        }
        void await_resume() noexcept {}
    };
    Final final_suspend() noexcept { return {}; }

    // Wraps an awaiter to track when the coroutine suspends and resumes.
    template <class Awaiter>
    struct Tracked {
        Awaiter awaiter;
        TaskPromiseBase* promise;

        bool await_ready() { return awaiter.await_ready(); }
        template <class Promise>
        bool await_suspend(std::coroutine_handle<Promise> self) {
            if (promise->isOrphan) {
                self.destroy();
                return true;
            }
            promise->isRunning = false;
            if constexpr (std::is_void_v<decltype(awaiter.await_suspend(self))>) {
                awaiter.await_suspend(self);
                return true;
            } else {
                const bool stops = awaiter.await_suspend(self);
                if (!stops) promise->isRunning = true;
                return stops;
            }
        }
        decltype(auto) await_resume() {
            promise->isRunning = true;
            return awaiter.await_resume();
        }
    };

    template <class A>
    auto await_transform(A&& awaitable) {
        if constexpr (requires { std::forward<A>(awaitable).operator co_await(); }) {
            using Awaiter = decltype(std::forward<A>(awaitable).operator co_await());
            return Tracked<Awaiter>{std::forward<A>(awaitable).operator co_await(), this};
        } else {
            return Tracked<A>{std::forward<A>(awaitable), this};
        }
    }
};

template <class T>
struct TaskPromise : TaskPromiseBase {
    std::optional<T> result;
    Task<T> get_return_object();
    template <class U>
    void return_value(U&& value) {
        result.emplace(std::forward<U>(value));
    }
    T Take() {
        if (failure) std::rethrow_exception(failure);
        return std::move(*result);
    }
};

template <>
struct TaskPromise<void> : TaskPromiseBase {
    inline Task<void> get_return_object();
    void return_void() {}
    void Take() {
        if (failure) std::rethrow_exception(failure);
    }
};

} // namespace detail

template <class T>
class [[nodiscard]] Task {
public:
    using promise_type = detail::TaskPromise<T>;

    Task() = default;
    Task(Task&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
    Task& operator=(Task&& other) noexcept {
        if (this != &other) {
            Cancel();
            handle_ = std::exchange(other.handle_, nullptr);
        }
        return *this;
    }
    ~Task() { Cancel(); }

    bool IsDone() const { return !handle_ || handle_.done(); }
    // Returns the result of a finished task, or rethrows its exception.
    T Result() { return handle_.promise().Take(); }

    void Cancel() {
        auto handle = std::exchange(handle_, nullptr);
        if (!handle) return;
        if (handle.promise().isRunning) {
            handle.promise().isOrphan = true;
            handle.promise().continuation = nullptr;
        } else {
            handle.destroy();
        }
    }
    // Lets the task run without an owner, for work that must always finish. A failure is logged.
    void Detach() && {
        auto handle = std::exchange(handle_, nullptr);
        if (!handle) return;
        if (!handle.done()) {
            handle.promise().isDetached = true;
            return;
        }
        if (handle.promise().failure) detail::LogTaskFailure(handle.promise().failure);
        handle.destroy();
    }

    bool await_ready() const { return IsDone(); }
    void await_suspend(std::coroutine_handle<> waiting) { handle_.promise().continuation = waiting; }
    T await_resume() { return Result(); }

private:
    friend promise_type;
    explicit Task(std::coroutine_handle<promise_type> handle) : handle_(handle) {}

    std::coroutine_handle<promise_type> handle_;
};

template <class T>
Task<T> detail::TaskPromise<T>::get_return_object() {
    return Task<T>(std::coroutine_handle<TaskPromise>::from_promise(*this));
}
Task<void> detail::TaskPromise<void>::get_return_object() {
    return Task<void>(std::coroutine_handle<TaskPromise>::from_promise(*this));
}

namespace detail {

struct Nothing {};

template <class T>
struct SourceState {
    using Stored = std::conditional_t<std::is_void_v<T>, Nothing, T>;
    std::optional<Stored> result;
    std::exception_ptr failure;
    std::vector<std::coroutine_handle<>> waiting; // in order of arrival
    bool hasTask = false;

    bool IsDone() const { return result || failure; }
    // A resumed coroutine may destroy the others that wait, and the source.
    static void Answer(std::shared_ptr<SourceState> state) {
        while (!state->waiting.empty()) {
            const std::coroutine_handle<> next = state->waiting.front();
            state->waiting.erase(state->waiting.begin());
            next.resume();
        }
    }
};

template <class T>
struct SourceAwaiter {
    std::shared_ptr<SourceState<T>> state;
    std::coroutine_handle<> self;

    explicit SourceAwaiter(std::shared_ptr<SourceState<T>> state) : state(std::move(state)) {}
    SourceAwaiter(SourceAwaiter&&) = default;
    ~SourceAwaiter() {
        if (state) std::erase(state->waiting, self);
    }
    bool await_ready() const { return state->IsDone(); }
    void await_suspend(std::coroutine_handle<> handle) { state->waiting.push_back(self = handle); }
    T await_resume() {
        if (state->failure) std::rethrow_exception(state->failure);
        if constexpr (!std::is_void_v<T>) return std::move(*state->result);
    }
};

} // namespace detail

template <class T = void>
class TaskSource {
    using State = detail::SourceState<T>;
    using Stored = typename State::Stored;

    struct Answerer {
        std::shared_ptr<State> state = std::make_shared<State>();
        ~Answerer() {
            if (state->IsDone()) return;
            Fail(std::make_exception_ptr(TaskCancelledException("nobody answers this task any more")));
        }
        void Fail(std::exception_ptr failure) {
            OnMainThread([state = state, failure] {
                if (state->IsDone()) return;
                state->failure = failure;
                State::Answer(state);
            });
        }
    };

public:
    // Only the first result counts. From another thread, it arrives in the next frame.
    void Complete(Stored value = Stored()) const {
        if (MainThread::IsCurrent()) {
            Set(answerer_->state, std::move(value));
            return;
        }
        MainThread::Post([answerer = answerer_, value = std::make_shared<Stored>(std::move(value))] {
            Set(answerer->state, std::move(*value));
        });
    }
    void Fail(std::exception_ptr failure) const { answerer_->Fail(failure); }
    bool IsDone() const { return answerer_->state->IsDone(); }
    // False once the awaiting task has been destroyed.
    bool IsAwaited() const { return !answerer_->state->waiting.empty(); }

    Task<T> GetTask() const {
        if (std::exchange(answerer_->state->hasTask, true) && !std::is_void_v<T>)
            throw InvalidOperationException("the result of this TaskSource is awaited already");
        return Wait(answerer_->state);
    }

private:
    static Task<T> Wait(std::shared_ptr<State> state) { co_return co_await detail::SourceAwaiter<T>(std::move(state)); }
    static void Set(const std::shared_ptr<State>& state, Stored value) {
        if (state->IsDone()) return;
        state->result.emplace(std::move(value));
        State::Answer(state);
    }
    template <class F>
    static void OnMainThread(F work) {
        if (MainThread::IsCurrent())
            work();
        else
            MainThread::Post(work);
    }

    std::shared_ptr<Answerer> answerer_ = std::make_shared<Answerer>();
};

} // namespace base
