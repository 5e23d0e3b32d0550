// Small things that a source throws out and that fade: sparks, smoke, light. What an effect is made of. A single large
// particle that stays in place is a flash, a shock wave or a swing.
//
//   { "Type": "Particles", "Color": 16763904, "Rate": [20, 30], "Lifetime": [0.3, 0.6], "Speed": [1, 3] }
//
//   particles.Play();
//   particles.StopEmitting();                 what flies lives out;  particles.Clear() removes it
//
// All lengths grow with the object's scale.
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
    // Numbers of two are a range, from which each particle takes one.
    struct Settings {
        float Duration = 1; // seconds in which it throws
        bool IsLooping = false;
        bool PlayOnAwake = true;
        bool IsEmitting = true;
        bool EndsAtOnce = false; // when it is stopped, nothing lives out
        int32_t Burst = 0;       // that many at the start of each round
        std::vector<float> Rate = {20};
        std::vector<float> Delay = {0};
        std::vector<float> Lifetime = {0.5f};

        std::vector<float> Speed = {2};
        float Spread = 180;              // degrees around upwards; of a flat source, to either side of forwards
        bool IsFlat = false;             // throws in the plane of the ground
        std::vector<float> Radius = {0}; // how far from the source a particle starts, in its direction
        std::vector<float> Rise = {0};   // upward speed on top
        float Gravity = 0;
        float Drag = 0;       // how quickly speed is lost, per second
        bool Follows = false; // particles move and turn with the object

        platform::Stamp Stamp = platform::Stamp::Dot;
        platform::Facing Facing = platform::Facing::Camera;
        bool IsAdditive = false;
        int32_t Order = Orders::Effects;
        float Size = 0.12f;             // the radius
        float SizeSpread = 0;           // a particle is up to this share smaller
        float Stretch = 1;              // height over width; below 0 it is mirrored
        float Thickness = 0.25f;        // of a Ring or Slash, as a share of its radius
        float Arc = 360;                // degrees of a Ring or Slash
        std::vector<float> Angle = {0}; // degrees, clockwise
        std::vector<float> Spin = {0};  // degrees a second
        uint32_t Color = 0xFFE08A;
        std::vector<uint32_t> Palette; // each particle takes one of these instead
        std::optional<uint32_t> EndColor;
        // Factors at even steps of a particle's life.
        std::vector<float> Sizes = {1, 0.5f};
        std::vector<float> Opacities = {1, 0};

        static std::span<const base::FieldInfo> DescribeFields();
    } settings;

    // From its start. What flies stays.
    void Play();
    void StopEmitting() { isPlaying_ = false; }
    void Clear() { flying_.clear(); }
    // As they are so long after the start.
    void Simulate(float seconds);
    int Count() const { return static_cast<int>(flying_.size()); }
    // It throws, or something flies.
    bool IsAlive() const { return isPlaying_ || !flying_.empty(); }

    void Draw(Sketch& sketch) const override;
    int Order() const override { return settings.Order; }

private:
    struct Particle {
        Vector3 place; // in the world; of those that follow, in the object's space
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
    // The newest particles stay in the object's space until they are first moved or drawn, because callers play an
    // effect and place it afterwards.
    mutable size_t unsettled_ = 0;
    bool isPlaying_ = false;
    float time_ = 0;   // since the start, below 0 during the delay
    float thrown_ = 0; // the part of the next one
};

} // namespace platform
