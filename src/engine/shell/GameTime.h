// The clock of a battle. Every logic frame is
//
//   const auto [realDelta, shouldUpdateAI] = GameTime::BeginTick(GameTime::LogicFrameInterval());
//   ... the frame's inputs, then the frame itself ...
//   GameTime::EndTick();
#pragma once

#include "base/Context.h"
#include "base/math/FP.h"

#include <cstdint>

namespace engine {

class GameTime {
public:
    // Creature AI runs in every second frame: 2, 4, 6 and so on.
    static constexpr int32_t AIUpdateInterval = 2;

    struct Frame {
        base::FP realDelta;
        bool shouldUpdateAI;
    };

    // Sets the logic and rendered frames per second.
    static void SetFPS(int32_t logicFps, int32_t renderingFps);
    static void Reset();
    static Frame BeginTick(base::FP dt);
    static void EndTick();

    static int32_t LogicFPS() { return Get().logicFPS; }
    static base::FP FpsMultiple() { return Get().fpsMultiple; } // rendered frames per logic frame
    static base::FP LogicFrameInterval() { return Get().logicFrameInterval; }

    // Logic frames since the last Reset; also the prefix of log lines.
    static int32_t FrameCount() { return base::Context::Current().frameCount; }
    static base::FP Time() { return Get().time; }
    static base::FP DeltaTime() { return Get().deltaTime; }
    static base::FP AIDeltaTime() { return Get().aiDeltaTime; } // since the last AI frame, including this frame

    // Call once per rendered frame; the rate is updated every quarter of a second.
    static void UpdateFPS(float realtimeSinceStartup);
    static float RealtimeRenderingAvgFPS() { return Get().fps.avgFPS; }

private:
    struct FPS {
        double lastInterval = 0;
        int32_t frames = 0;
        float avgFPS = 0;
    };
    struct State {
        int32_t logicFPS = 0;
        base::FP fpsMultiple;
        base::FP logicFrameInterval;
        base::FP time;
        base::FP deltaTime;
        base::FP aiDeltaTime;
        FPS fps;
    };
    static State& Get() { return base::Context::Local<State>(); }
};

} // namespace engine
