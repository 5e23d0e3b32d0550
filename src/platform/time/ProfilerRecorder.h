// Performance counters of frames. A recorder keeps the latest values of one counter; frames are only measured while a
// recorder exists.
//
//   const ProfilerRecorder triangles("Triangles Count");
//   const ProfilerRecorder frames("Main Thread", 15);
//   if (triangles.IsValid()) Show(triangles.LastValue(), frames.Average());
#pragma once

#include "base/Multicast.h"

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

namespace platform {

struct DrawList;

enum class ProfilerCategory : int32_t { Render, Internal = 16 };
enum class ProfilerUnit : int32_t { TimeNanoseconds, Count };

// Costs of one frame. Without a window the draw list is built, but not rendered.
struct FrameCosts {
    int64_t mainThread = 0;   // nanoseconds from the start of the frame to its end, without the wait for the next frame
    int64_t renderThread = 0; // nanoseconds of it spent on rendering the screen
    int64_t setPassCalls = 0; // changes of the texture or blend mode
    int64_t drawCalls = 0;
    int64_t vertices = 0;
    int64_t triangles = 0;
};

struct ProfilerCounter {
    std::string_view name;
    ProfilerCategory category;
    ProfilerUnit unit;
    int64_t FrameCosts::*value;

    static std::span<const ProfilerCounter> All();
};

class ProfilerRecorder {
public:
    explicit ProfilerRecorder(std::string_view counter, size_t capacity = 1);
    ProfilerRecorder(const ProfilerRecorder&) = delete;
    ProfilerRecorder& operator=(const ProfilerRecorder&) = delete;

    // False for an unknown counter, which never has values.
    bool IsValid() const { return counter_ != nullptr; }
    int64_t LastValue() const;
    // Average of the latest values, at most `capacity`; 0 before the first frame.
    double Average() const;

private:
    const ProfilerCounter* counter_ = nullptr;
    size_t capacity_;
    size_t next_ = 0;
    std::vector<int64_t> values_; // ring buffer
    base::Subscription recording_;
};

// Collects the measurements of the frame loop and the screen.
struct FrameMeter {
    static FrameMeter& Get();
    static int64_t Now(); // nanoseconds of a steady clock

    bool IsRecording() const { return static_cast<bool>(measured); }
    void Count(const DrawList& list);
    void EndFrame(int64_t start);

    base::Multicast<const FrameCosts&> measured;
    FrameCosts costs;
};

} // namespace platform
