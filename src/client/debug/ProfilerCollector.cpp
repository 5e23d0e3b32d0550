/*
 * Turns recorder readings into samples at a fixed tick. OnUpdate gathers frame time, TakeSample
 * reads the recorders, which exist between enabling and disabling, and OnDisable hands the
 * collected list to ProfilerWriter. The estimate runs beside this as a cycle of two phases:
 * AdvanceStatistics counts frames, and ShowScenery flips the phase and announces it with an event.
 * SampleTriangles looks at the phase to decide whether a count belongs to the full scene or only
 * to what moves.
 */
#include "client/debug/ProfilerCollector.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/app/Stages.h"
#include "client/debug/DebuggerManager.h"
#include "client/debug/DeveloperCommands.h"
#include "client/presentation/EffectEvents.h"
#include "framework/common/IMGUIManager.h"
#include "framework/event/EventDispatcher.h"
#include "platform/gui/Gui.h"
#include "platform/time/Time.h"

#include <imgui/imgui.h>

#include <algorithm>
#include <cmath>

namespace client {

namespace {

void LogAvailableCounters() {
    const auto all = ProfilerCounter::All();
    std::vector<ProfilerCounter> counters(all.begin(), all.end());
    std::ranges::sort(counters, {}, [](const ProfilerCounter& one) { return std::pair(one.category, one.name); });
    std::string text = "Available stats:\n";
    for (const ProfilerCounter& one : counters)
        text += Format("{0}\t\t - {1}\t\t - {2}\n", static_cast<int32_t>(one.category), one.name,
                       one.unit == ProfilerUnit::Count ? "Count" : "TimeNanoseconds");
    EngineLog::Log(text);
}

} // namespace

// A linear model in units of 10000 triangles, where the first 50000 still ones cost nothing. With
// 450000 in total and 100000 moving, 300000 still ones count: 35.3 - 30 * 0.57 - 10 * 0.29 = 15.3.
double ProfilerCollector::EstimateFrameRate(int64_t triangles, int64_t dynamicTriangles) {
    const auto total = static_cast<double>(triangles);
    const auto dynamic = static_cast<double>(dynamicTriangles);
    return std::max(total - dynamic - 50000, 0.0) / 10000 * -0.57 + 35.3 + dynamic / 10000 * -0.29;
}

void ProfilerCollector::OnStart() {
    LogAvailableCounters();
}

void ProfilerCollector::OnDisable() {
    recorders_.reset();
    // Updates end here, so a hidden phase has to be closed now or the scenery would stay away.
    ShowScenery(true);
    EngineLog::Log("The profiler's samples are in " + ProfilerWriter::Write(samples_).string());
    samples_.clear();
}

void ProfilerCollector::OnUpdate() {
    if (!DebuggerManager::IsEnabled()) return Release();
    if (!IsInBattleStage()) return;
    if (isStatisticsEnabled_) AdvanceStatistics();
    // The remainder is carried over, which keeps the rate right on average. A frame of 0.25 s
    // takes two samples from the same readings and leaves 0.05.
    for (time_ += Time::Delta(); time_ >= SampleTickInternel; time_ -= SampleTickInternel) TakeSample();
}

void ProfilerCollector::SetStatisticsEnabled(bool isEnabled) {
    isStatisticsEnabled_ = isEnabled;
    if (!isEnabled) ShowScenery(true);
}

void ProfilerCollector::AdvanceStatistics() {
    // The counter is raised before the comparison, so the phase ends on call 31 with the scenery
    // shown and on call 3 with it hidden. Passing the current flag on flips it.
    if (++statisticsCounter_ > (isSceneryHidden_ ? StatisticsDurationFrame : StatisticsIntervalFrame))
        ShowScenery(isSceneryHidden_);
}

void ProfilerCollector::ShowScenery(bool isShown) {
    // The two flags are opposites, so unequal ones mean that the scene is already as asked. Then
    // no event is sent and the phase keeps its count.
    if (isSceneryHidden_ != isShown) return;
    isSceneryHidden_ = !isShown;
    statisticsCounter_ = 0;
    EventDispatcher::TriggerEvent(EventDef::ShowSceneModel, isShown);
}

void ProfilerCollector::TakeSample() {
    tickTimes_++;
    const double milliseconds = recorders_->mainThread.Average() * 1e-6;
    FrameSample sample{.FPS = 1000 / milliseconds, // infinite until a frame has been measured
                       .SetPassCall = recorders_->setPassCalls.LastValue(),
                       .DrawCall = recorders_->drawCalls.LastValue()};
    // A running mean that needs no stored sum: 50 after three ticks and a fourth reading of 30
    // give 50 - 20 / 4 = 45. One infinite value would spoil it for good.
    if (std::isfinite(sample.FPS)) averageFps_ += (sample.FPS - averageFps_) / tickTimes_;
    statsText_ = Format(
        "Frame Time: {0:f2} ms\nFPS : {1:f2}\nAverge FPS: {2}\nSetPass Calls: {3}\nDraw Calls: {4}\n"
        "Vertices: {5}\n",
        milliseconds, sample.FPS, averageFps_, sample.SetPassCall, sample.DrawCall, recorders_->vertices.LastValue());
    // Has to come before the push, which copies the sample, because it fills in TriangleCount.
    SampleTriangles(sample);
    samples_.push_back(sample);
}

void ProfilerCollector::SampleTriangles(FrameSample& sample) {
    const int64_t triangles = recorders_->triangles.LastValue();
    // In the first frame of a phase, the counter still holds the phase before.
    const bool isSettled = !isStatisticsEnabled_ || statisticsCounter_ > 0;
    // With the scenery hidden, or in the first frame of a phase, the sample keeps a TriangleCount
    // of 0, while the panel goes on showing the last full count.
    if (isSceneryHidden_ && isSettled) {
        dynamicTriangles_[nextDynamic_] = triangles;
        nextDynamic_ = (nextDynamic_ + 1) % dynamicTriangles_.size();
    } else if (isSettled) {
        lastTriangles_ = sample.TriangleCount = triangles;
    }
    statsText_ += Format("Triangles: {0}\n", lastTriangles_);
    if (!isStatisticsEnabled_) return;
    const int64_t dynamic = (dynamicTriangles_[0] + dynamicTriangles_[1]) / 2;
    statsText_ +=
        Format("DynamicTriangles:{0}\n目标设备理论帧率:{1:f2}\n", dynamic, EstimateFrameRate(lastTriangles_, dynamic));
}

void ProfilerCollector::OnGui() {
    const float unit = IMGUIManager::Instance().Unit();
    const Gui::LetterSize letters(24 * unit);
    ImGui::SetNextWindowPos({10 * unit, 540 * unit}, ImGuiCond_FirstUseEver);
    if (ImGui::Begin("Profiler", nullptr, ImGuiWindowFlags_AlwaysAutoResize)) {
        // The checkbox changes a copy, so that the switch goes through SetStatisticsEnabled, which
        // also brings the scenery back.
        bool isEnabled = isStatisticsEnabled_;
        if (ImGui::Checkbox("开启目标设备帧率预测", &isEnabled)) SetStatisticsEnabled(isEnabled);
        ImGui::TextUnformatted(statsText_.c_str());
    }
    ImGui::End();
}

namespace {

DEVELOPER_COMMAND(profiler) {
    if (ProfilerCollector::HasInstance())
        ProfilerCollector::Release();
    else
        ProfilerCollector::CreateInstance();
}

} // namespace

} // namespace client
