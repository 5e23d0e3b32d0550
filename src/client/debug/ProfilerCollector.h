// Measures what battles cost to draw: ten samples a second, shown in a panel and written to a file when the collector
// is disabled or released. On request it also estimates the frame rate of a phone. For that it hides the room's scenery
// for a few frames now and then, to count the triangles of what moves. The console's command profiler starts and ends
// it.
#pragma once

#include "client/Names.h"
#include "client/debug/ProfilerWriter.h"
#include "framework/common/MonoSingleton.h"
#include "platform/time/ProfilerRecorder.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

namespace client {

class ProfilerCollector final : public MonoSingleton<ProfilerCollector> {
public:
    static constexpr double SampleTickInternel = 0.1;
    static constexpr int32_t StatisticsIntervalFrame = 30;
    static constexpr int32_t StatisticsDurationFrame = 2;

    void SetStatisticsEnabled(bool isEnabled);
    const std::vector<FrameSample>& Samples() const { return samples_; }
    const std::string& StatsText() const { return statsText_; }

    // The frame rate of a phone that draws this many triangles, `dynamicTriangles` of them moving.
    static double EstimateFrameRate(int64_t triangles, int64_t dynamicTriangles);

private:
    struct Recorders {
        Recorders() {} // defined here, so that the optional below can use it
        ProfilerRecorder setPassCalls{"SetPass Calls Count"};
        ProfilerRecorder drawCalls{"Draw Calls Count"};
        ProfilerRecorder vertices{"Vertices Count"};
        ProfilerRecorder triangles{"Triangles Count"};
        ProfilerRecorder mainThread{"Main Thread", 15};
    };

    void OnStart() override;
    void OnEnable() override { recorders_.emplace(); }
    void OnDisable() override;
    void OnUpdate() override;
    void OnGui() override;

    void AdvanceStatistics();
    void ShowScenery(bool isShown);
    void TakeSample();
    void SampleTriangles(FrameSample& sample);

    std::optional<Recorders> recorders_;
    std::vector<FrameSample> samples_;
    std::string statsText_;
    double time_ = 0;
    int32_t tickTimes_ = 0;
    double averageFps_ = 0;

    bool isStatisticsEnabled_ = false;
    bool isSceneryHidden_ = false;  // only what moves is being counted
    int32_t statisticsCounter_ = 0; // frames in the current phase
    int64_t lastTriangles_ = 0;
    std::array<int64_t, 2> dynamicTriangles_{}; // the latest counts
    size_t nextDynamic_ = 0;
};

} // namespace client
