/*
 * Gathers the costs of a frame and passes them to recorders. Count adds a draw list to
 * FrameMeter's costs. EndFrame then sets the main thread's time and raises `measured`, where each
 * valid ProfilerRecorder picks its field through the counter's member pointer. Count only adds, so
 * the costs of a frame stand alone only if they were cleared before it.
 */
#include "platform/time/ProfilerRecorder.h"

#include "platform/Application.h"
#include "platform/draw/DrawList.h"

#include <algorithm>
#include <chrono>
#include <numeric>

namespace platform {

std::span<const ProfilerCounter> ProfilerCounter::All() {
    using enum ProfilerCategory;
    using enum ProfilerUnit;
    static constexpr ProfilerCounter Counters[] = {
        {"Main Thread", Internal, TimeNanoseconds, &FrameCosts::mainThread},
        {"Render Thread", Internal, TimeNanoseconds, &FrameCosts::renderThread},
        {"SetPass Calls Count", Render, Count, &FrameCosts::setPassCalls},
        {"Draw Calls Count", Render, Count, &FrameCosts::drawCalls},
        {"Vertices Count", Render, Count, &FrameCosts::vertices},
        {"Triangles Count", Render, Count, &FrameCosts::triangles},
    };
    return Counters;
}

ProfilerRecorder::ProfilerRecorder(std::string_view counter, size_t capacity)
    : capacity_(std::max<size_t>(capacity, 1)) {
    const auto all = ProfilerCounter::All();
    const auto found = std::ranges::find(all, counter, &ProfilerCounter::name);
    // Without a subscription values_ stays empty, so both results are 0.
    if (found == all.end()) return;
    // The pointer stays valid because the table is static.
    counter_ = &*found;
    recording_ = FrameMeter::Get().measured.Subscribe([this](const FrameCosts& costs) {
        // Grows until full, then overwrites the oldest: with capacity 3, the values 1, 2, 3, 4
        // leave 4, 2, 3 and next_ at 1. A capacity of at least 1 keeps the remainder defined.
        if (values_.size() < capacity_) values_.emplace_back();
        values_[next_] = costs.*counter_->value;
        next_ = (next_ + 1) % capacity_;
    });
}

int64_t ProfilerRecorder::LastValue() const {
    // Adding capacity_ first keeps the unsigned index from wrapping below 0 when next_ is 0.
    return values_.empty() ? 0 : values_[(next_ + capacity_ - 1) % capacity_];
}

double ProfilerRecorder::Average() const {
    if (values_.empty()) return 0;
    return static_cast<double>(std::reduce(values_.begin(), values_.end())) / static_cast<double>(values_.size());
}

FrameMeter& FrameMeter::Get() {
    return Application::Service<FrameMeter>();
}

int64_t FrameMeter::Now() {
    return std::chrono::steady_clock::now().time_since_epoch() / std::chrono::nanoseconds(1);
}

void FrameMeter::Count(const DrawList& list) {
    costs.drawCalls += static_cast<int64_t>(list.commands.size());
    costs.vertices += static_cast<int64_t>(list.vertices.size());
    costs.triangles += static_cast<int64_t>(list.indices.size() / 3);
    const DrawList::Command* before = nullptr;
    for (const DrawList::Command& command : list.commands) {
        // The first command counts as a change. Pictures A, A, B, A with one blend mode make 3.
        if (!before || before->picture != command.picture || before->blend != command.blend) costs.setPassCalls++;
        before = &command;
    }
}

void FrameMeter::EndFrame(int64_t start) {
    costs.mainThread = Now() - start;
    measured.RaiseSafely(costs);
}

} // namespace platform
