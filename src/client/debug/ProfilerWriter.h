// Writes the profiler's samples to a CSV file in the account folder.
#pragma once

#include <cstdint>
#include <filesystem>
#include <span>

namespace client {

struct FrameSample {
    double FPS = 0;
    int64_t SetPassCall = 0;
    int64_t DrawCall = 0;
    int64_t TriangleCount = 0;
};

struct ProfilerWriter {
    // Returns the file, which has the time in its name.
    static std::filesystem::path Write(std::span<const FrameSample> samples);
};

} // namespace client
