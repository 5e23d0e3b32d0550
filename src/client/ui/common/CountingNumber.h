// A shown number that counts to its new value in real time, also while the run is paused.
//
//   CountingNumber silver_{[this](int64_t value) { m_num->SetText(std::to_string(value)); }};
//   silver_.Set(0);
//   silver_.CountTo(total, 1);          a new target continues from the value that is shown
#pragma once

#include "base/Object.h"
#include "client/Names.h"

#include <cstdint>
#include <functional>

namespace platform {
class Tween;
}

namespace client {

class CountingNumber {
public:
    explicit CountingNumber(std::function<void(int64_t value)> show);
    CountingNumber(const CountingNumber&) = delete;
    CountingNumber& operator=(const CountingNumber&) = delete;
    ~CountingNumber();

    // Shows the value at once.
    void Set(int64_t value);
    void CountTo(int64_t target, float seconds);
    // Leaves the number where it is.
    void Stop();
    int64_t Shown() const { return shown_; }

private:
    std::function<void(int64_t)> show_;
    int64_t shown_ = 0;
    Ref<Tween> tween_;
};

} // namespace client
