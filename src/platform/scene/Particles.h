// A particle emitter: sparks, smoke, light. Effects are made of them. A single large particle that doesn't move serves
// as a flash, a shock wave or a swing.
//
//   { "Type": "Particles", "Color": 16763904, "Rate": [20, 30], "Lifetime": [0.3, 0.6], "Speed": [1, 3] }
//
//   particles.Play();
//   particles.StopEmitting();                 living particles stay;  particles.Clear() removes them
//
// All lengths scale with the object.
#pragma once

#include "base/TypeInfo.h"
#include "platform/render/Facing.h"
#include "platform/render/Stamp.h"
#include "platform/scene/Visual.h"

#include <optional>
#include <vector>

namespace platform {

class Particles final : public Visual {
public:
    // Lists of two numbers are a range, from which each particle gets a random value.
    struct Settings {
        float Duration = 1; // how long it emits, in seconds
        bool IsLooping = false;
        bool PlayOnAwake = true;
        bool IsEmitting = true;
        bool EndsAtOnce = false; // stopping it also removes its living particles
        int32_t Burst = 0;       // particles emitted at the start of each round
        std::vector<float> Rate = {20};
        std::vector<float> Delay = {0};
        std::vector<float> Lifetime = {0.5f};

        std::vector<float> Speed = {2};
        float Spread = 180;              // degrees around up; for a flat source, to either side of forward
        bool IsFlat = false;             // emits in the ground plane
        std::vector<float> Radius = {0}; // distance from the source at which a particle starts, in its direction
        std::vector<float> Rise = {0};   // additional upward speed
        float Gravity = 0;
        float Drag = 0;       // exponential decay of the speed, per second
        bool Follows = false; // particles move and turn with the object

        platform::Stamp Stamp = platform::Stamp::Dot;
        platform::Facing Facing = platform::Facing::Camera;
        bool IsAdditive = false;
        int32_t Order = Orders::Effects;
        float Size = 0.12f;             // the radius
        float SizeSpread = 0;           // a particle is smaller by up to this fraction
        float Stretch = 1;              // height divided by width; negative values mirror it
        float Thickness = 0.25f;        // of a Ring or Slash, as a fraction of its radius
        float Arc = 360;                // degrees of a Ring or Slash
        std::vector<float> Angle = {0}; // degrees, clockwise
        std::vector<float> Spin = {0};  // degrees a second
        uint32_t Color = 0xFFE08A;
        std::vector<uint32_t> Palette; // if set, each particle gets one of these colours instead
        std::optional<uint32_t> EndColor;
        // Factors at equal steps of a particle's lifetime.
        std::vector<float> Sizes = {1, 0.5f};
        std::vector<float> Opacities = {1, 0};

        static std::span<const base::FieldInfo> DescribeFields();
    } settings;

    // Restarts the emitter. Living particles stay.
    void Play();
    void StopEmitting() { isPlaying_ = false; }
    void Clear() { flying_.clear(); }
    // Sets the state that the effect has `seconds` after its start.
    void Simulate(float seconds);
    int Count() const { return static_cast<int>(flying_.size()); }
    // Whether it emits or has living particles.
    bool IsAlive() const { return isPlaying_ || !flying_.empty(); }

    void Draw(Sketch& sketch) const override;
    int Order() const override { return settings.Order; }

private:
    struct Particle {
        Vector3 place; // in world space; in object space if Follows is set
        Vector3 way;
        float age;
        float lifetime;
        float size;
        float angle;
        float spin;
        platform::Color color;
    };
    void OnEnable() override;
    void OnDisable() override { Clear(); }
    void OnUpdate() override;
    void Advance(float seconds);
    void Emit(float seconds);
    void Throw(int count);
    void Settle() const;

    mutable std::vector<Particle> flying_;
    // New particles stay in object space until they are first moved or drawn, because callers play an effect and
    // position it afterwards.
    mutable size_t unsettled_ = 0;
    bool isPlaying_ = false;
    float time_ = 0;   // since the start; negative during the delay
    float thrown_ = 0; // fraction of the next particle
};

} // namespace platform
