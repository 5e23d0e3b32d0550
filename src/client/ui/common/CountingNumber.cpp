#include "client/ui/common/CountingNumber.h"

#include "platform/tween/Tween.h"

#include <utility>

namespace client {

CountingNumber::CountingNumber(std::function<void(int64_t)> show) : show_(std::move(show)) {}

CountingNumber::~CountingNumber() {
    Stop();
}

void CountingNumber::Set(int64_t value) {
    Stop();
    shown_ = value;
    show_(value);
}

void CountingNumber::CountTo(int64_t target, float seconds) {
    Stop();
    const auto step = [this](double value) {
        const auto whole = static_cast<int64_t>(value);
        if (std::exchange(shown_, whole) != whole) show_(whole);
    };
    tween_ = &Tween::Value(static_cast<double>(shown_), static_cast<double>(target), seconds, step)
                  .SetUnscaled()
                  .OnDone([this, target] { Set(target); });
}

void CountingNumber::Stop() {
    if (const Ref<Tween> tween = std::exchange(tween_, nullptr)) tween->Kill();
}

} // namespace client
