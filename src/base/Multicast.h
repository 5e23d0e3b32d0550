// A list of callbacks that may change while it is raised.
//
//   Multicast<int> Hit;
//   Subscription listening = Hit.Subscribe(Bind<&Hud::OnHit>(this));   or Hit.Add(...) and Hit.Remove(...)
//   Hit.Raise(damage);
//
// Raise calls the handlers that were in the list when it began. An exception propagates from Raise; RaiseSafely logs
// it.
#pragma once

#include "base/Delegate.h"
#include "base/Subscription.h"

#include <memory>
#include <vector>

namespace base {

namespace detail {
void LogCallbackException(std::string_view callback);
}

template <class... Args>
class Multicast {
public:
    using Handler = Delegate<void(Args...)>;

    Multicast() = default;
    Multicast(const Multicast&) = delete;
    Multicast& operator=(const Multicast&) = delete;
    ~Multicast() {
        if (alive_) *alive_ = false;
    }

    void Add(Handler handler) { Writable().push_back(std::move(handler)); }

    // Removes the last equal handler.
    bool Remove(const Handler& handler) {
        if (!handlers_) return false;
        for (size_t i = handlers_->size(); i > 0; i--) {
            if ((*handlers_)[i - 1] != handler) continue;
            auto& list = Writable();
            list.erase(list.begin() + static_cast<ptrdiff_t>(i) - 1);
            return true;
        }
        return false;
    }

    [[nodiscard]] Subscription Subscribe(Handler handler) {
        if (!alive_) alive_ = std::make_shared<bool>(true);
        Add(handler);
        return Subscription([this, alive = alive_, handler = std::move(handler)] {
            if (*alive) Remove(handler);
        });
    }

    void Raise(Args... args) const {
        const auto handlers = handlers_;
        if (!handlers) return;
        for (const Handler& handler : *handlers) handler(args...);
    }

    // Logs a handler's exception and calls the remaining handlers.
    void RaiseSafely(Args... args) const {
        const auto handlers = handlers_;
        if (!handlers) return;
        for (const Handler& handler : *handlers) {
            try {
                handler(args...);
            } catch (...) {
                detail::LogCallbackException(handler.Name());
            }
        }
    }

    void Clear() { handlers_ = nullptr; }
    size_t Count() const { return handlers_ ? handlers_->size() : 0; }
    explicit operator bool() const { return Count() > 0; }

private:
    // Copy on write: a list that is being raised is replaced, not modified.
    std::vector<Handler>& Writable() {
        if (!handlers_)
            handlers_ = std::make_shared<std::vector<Handler>>();
        else if (handlers_.use_count() > 1)
            handlers_ = std::make_shared<std::vector<Handler>>(*handlers_);
        return *handlers_;
    }

    std::shared_ptr<std::vector<Handler>> handlers_;
    std::shared_ptr<bool> alive_;
};

} // namespace base
