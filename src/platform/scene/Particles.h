// Small things that a source throws out and that fade: sparks, smoke, light. What an effect is made of.
//
//   { "Type": "Particles", "Color": 16763904, "Rate": [20, 30], "Lifetime": [0.3, 0.6], "Speed": [1, 3] }
//
//   particles.Play();
//   particles.StopEmitting();                 what flies lives out;  particles.Clear() removes it
#pragma once

#include "base/TypeInfo.h"
#include "platform/scene/Visual.h"

#include <vector>

namespace platform {

class Particles final : public Visual {
public:
    // Numbers of two are a range, from which each particle takes one.
    struct Settings {
        float Duration = 1; // seconds in which it throws
        bool IsLooping = false;
        bool PlayOnAwake = true;
        bool IsEmitting = true;
        bool EndsAtOnce = false; // for whoever stops it: nothing lives out
        int32_t Burst = 0;       // that many at the start of each round
        std::vector<float> Rate = {20};
        std::vector<float> Delay = {0};
        std::vector<float> Lifetime = {0.5f};
        std::vector<float> Speed = {2};
        float Size = 0.12f;
        float Spread = 180; // degrees around upwards
        float Gravity = 0;
        uint32_t Color = 0xFFE08A;
        BASE_RECORD(Settings, Duration, IsLooping, PlayOnAwake, IsEmitting, EndsAtOnce, Burst, Rate, Delay, Lifetime,
                    Speed, Size, Spread, Gravity, Color)
    } settings;

    // From its start. What flies stays.
    void Play();
    void StopEmitting() { isPlaying_ = false; }
    void Clear() { flying_.clear(); }
    int Count() const { return static_cast<int>(flying_.size()); }
    // It throws, or something flies.
    bool IsAlive() const { return isPlaying_ || !flying_.empty(); }

    void Draw(Sketch& sketch) const override;
    int Order() const override { return 5; }

private:
    struct Particle {
        Vector3 place;
        Vector3 way;
        float age;
        float lifetime;
    };
    void OnEnable() override;
    void OnUpdate() override;
    void Emit(float seconds);
    void Throw(int count);

    std::vector<Particle> flying_;
    bool isPlaying_ = false;
    float time_ = 0;   // since the start, below 0 during the delay
    float thrown_ = 0; // the part of the next one
};

} // namespace platform
