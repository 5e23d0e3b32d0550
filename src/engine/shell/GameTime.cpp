/*
 * Keeps the battle's clock in state local to the current context. BeginTick counts the frame and
 * adds its time, and EndTick closes it, so the two must come in pairs. UpdateFPS measures the
 * rendered rate separately, from real time.
 */
#include "engine/shell/GameTime.h"

#include "base/Exceptions.h"

namespace engine {

using base::FP;

void GameTime::SetFPS(int32_t logicFps, int32_t renderingFps) {
    if (logicFps <= 0) throw base::ArgumentOutOfRangeException("A battle needs at least one logic frame a second.");
    State& state = Get();
    state.logicFPS = logicFps;
    state.fpsMultiple = FP(renderingFps) / FP(logicFps);
    // Rounded down to five decimals: 0.03333 at 30 frames per second.
    state.logicFrameInterval = static_cast<double>(100000 / logicFps) / 100000;
}

void GameTime::Reset() {
    base::Context::Current().frameCount = 0;
    Get().time = 0;
    Get().aiDeltaTime = 0;
}

GameTime::Frame GameTime::BeginTick(FP dt) {
    State& state = Get();
    const bool shouldUpdateAI = ++base::Context::Current().frameCount % AIUpdateInterval == 0;
    state.time += dt;
    state.deltaTime = dt;
    state.aiDeltaTime += dt;
    return {dt, shouldUpdateAI};
}

void GameTime::EndTick() {
    // Cleared only after an AI frame has ended, so that code in that frame can still read the sum:
    // two frames of 0.5 give 1.
    if (FrameCount() % AIUpdateInterval == 0) Get().aiDeltaTime = 0;
}

void GameTime::UpdateFPS(float realtimeSinceStartup) {
    constexpr double updateInterval = 0.25;
    const double now = realtimeSinceStartup;
    FPS& fps = Get().fps;
    fps.frames++;
    if (now <= fps.lastInterval + updateInterval) return;
    fps.avgFPS = static_cast<float>(fps.frames / (now - fps.lastInterval));
    fps.frames = 0;
    fps.lastInterval = now;
}

} // namespace engine
