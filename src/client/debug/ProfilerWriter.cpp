/*
 * Builds the whole table in memory, one row per sample in the order given, and saves it under a
 * name that begins with the game time.
 */
#include "client/debug/ProfilerWriter.h"

#include "base/Text.h"
#include "framework/common/PathUtils.h"
#include "framework/time/TimeUtility.h"

namespace client {

std::filesystem::path ProfilerWriter::Write(std::span<const FrameSample> samples) {
    // The byte order mark marks the text as UTF-8 for spreadsheets.
    std::string text = "\uFEFFFPS,SetPass Call,Draw Call,Triangles\n";
    for (const FrameSample& sample : samples)
        text +=
            base::Format("{0:f1},{1},{2},{3}\n", sample.FPS, sample.SetPassCall, sample.DrawCall, sample.TriangleCount);
    const auto path = framework::PathUtils::PersistentPath() / "account" /
                      (std::to_string(framework::TimeUtility::GetGameTime()) + "profiler.csv");
    framework::PathUtils::SafeWriteAllText(path, text);
    return path;
}

} // namespace client
