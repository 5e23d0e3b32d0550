// Slow motion, frame freezes and the player's game speed. Durations are in real time.
#pragma once

#include "client/presentation/GameShowsBase.h"
#include "platform/tween/Curve.h"

namespace client {

class TimeShows final : public GameShowsBase {
public:
    // Raises BulletTime with a curve of the curve table; an unknown id does nothing.
    static void RequestBulletTime(int32_t curveID, int32_t priority);

    float GameSpeedMultiple() const { return gameSpeedMultiple_; }
    float GameTotalTime() const;

    void OnInit() override;
    void OnUpdate(FP deltaTime) override;
    void OnUninit() override;

private:
    enum class State { None, BulletTime, BlockFrame };

    bool AcceptsEffects() const;
    void OnBulletTime(const Curve& curve, float duration, int32_t priority);
    void OnBlockFrame(float frameCount);
    void OnChangeGameSpeedMultiple(float multiple);
    void EndEffect();

    State state_ = State::None;
    double startTime_ = 0;
    int64_t frame_ = -1; // the rendered frame in which the slow motion began
    int32_t priority_ = 0;
    Curve curve_; // 0 is normal speed, 1 a full stop
    float duration_ = 0;
    double gameStartTime_ = 0;
    float gameSpeedMultiple_ = 1;
};

} // namespace client
