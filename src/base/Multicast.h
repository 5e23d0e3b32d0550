// A list of callbacks that may change while it is raised.
//
//   Multicast<int> Hit;
//   Subscription listening = Hit.Subscribe(Bind<&Hud::OnHit>(this));   or Hit.Add(...) and Hit.Remove(...)
//   Hit.Raise(damage);
//
// Raising walks the list as it was at the start. What a callback throws leaves the raise, unless RaiseSafely logs it.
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

    // Takes the last equal one away.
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

    // One failing callback leaves the others served.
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
    // A list that is being raised is left as it is and replaced.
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
