// A handle to a listener, timer, tween or task. Destroying the handle cancels it.
#pragma once

#include <functional>
#include <utility>

namespace base {

class Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::function<void()> cancel) : cancel_(std::move(cancel)) {}
    Subscription(Subscription&& other) noexcept : cancel_(std::exchange(other.cancel_, nullptr)) {}
    Subscription& operator=(Subscription&& other) noexcept {
        if (this != &other) {
            Cancel();
            cancel_ = std::exchange(other.cancel_, nullptr);
        }
        return *this;
    }
    ~Subscription() { Cancel(); }

    void Cancel() {
        if (auto cancel = std::exchange(cancel_, nullptr)) cancel();
    }
    // Leaves it running for as long as its source lives.
    void Detach() { cancel_ = nullptr; }
    explicit operator bool() const { return static_cast<bool>(cancel_); }

private:
    std::function<void()> cancel_;
};

} // namespace base
