/*
 * Emits particles and moves and draws them. Each update goes through `Advance`, which first
 * settles new particles, then moves the living ones, removes the expired ones and lets `Emit` add
 * more through `Throw`. `Throw` creates them in object space, and `Settle` converts them to world
 * space once, unless they follow the object. `Draw` settles too, so a particle can be drawn before
 * its first move.
 */
#include "platform/scene/Particles.h"

#include "platform/scene/Sketch.h"
#include "platform/time/Random.h"
#include "platform/time/Time.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace platform {

namespace {

constexpr int MostFlying = 300;

float OneOf(const std::vector<float>& range) {
    // Just the first and the last number count. A single number is a fixed value, and an empty
    // list gives 0.
    if (range.size() < 2) return range.empty() ? 0 : range.front();
    return range.front() + (range.back() - range.front()) * Random::Range(0.0f, 1.0f);
}

float FactorAt(const std::vector<float>& steps, float share) {
    if (steps.size() < 2) return steps.empty() ? 1 : steps.front();
    const float at = std::clamp(share, 0.0f, 1.0f) * static_cast<float>(steps.size() - 1);
    // At share 1 this keeps the last pair, so that `index + 1` stays in the list. The steps {1,
    // 0.5} give 0.75 at share 0.5.
    const size_t index = std::min(static_cast<size_t>(at), steps.size() - 2);
    return steps[index] + (steps[index + 1] - steps[index]) * (at - static_cast<float>(index));
}

} // namespace

BASE_RECORD_FIELDS(Particles::Settings, Duration, IsLooping, PlayOnAwake, IsEmitting, EndsAtOnce, Burst, Rate, Delay,
                   Lifetime, Speed, Spread, IsFlat, Radius, Rise, Gravity, Drag, Follows, Stamp, Facing, IsAdditive,
                   Order, Size, SizeSpread, Stretch, Thickness, Arc, Angle, Spin, Color, Palette, EndColor, Sizes,
                   Opacities)

void Particles::OnEnable() {
    if (settings.PlayOnAwake) Play();
}

void Particles::Play() {
    isPlaying_ = settings.IsEmitting;
    time_ = -OneOf(settings.Delay);
    thrown_ = 0;
    // With a delay, `Emit` throws this burst once the time reaches 0.
    if (isPlaying_ && time_ >= 0) Throw(settings.Burst);
}

void Particles::Simulate(float seconds) {
    constexpr float Step = 1.0f / 60;
    Clear();
    Play();
    // Small steps spread the births over time. In one long step, the particles of the rate would
    // all start at its end with age 0.
    for (; seconds > 0; seconds -= Step) Advance(std::min(seconds, Step));
}

void Particles::OnUpdate() {
    Advance(Time::Delta());
}

void Particles::Advance(float passed) {
    Settle();
    const bool isScaled = !settings.Follows && settings.Gravity != 0 && !flying_.empty();
    // Velocities in world space already contain the object's scale, so gravity needs it as well.
    // Following particles are scaled when they are drawn.
    const float fall = settings.Gravity * passed * (isScaled ? GetTransform().Scale().y : 1);
    // Exponential, so two steps of 1/60 s slow a particle as much as one of 1/30 s.
    const float kept = settings.Drag > 0 ? std::exp(-settings.Drag * passed) : 1;
    for (Particle& one : flying_) {
        one.age += passed;
        one.way *= kept;
        one.way.y -= fall;
        one.place += one.way * passed;
    }
    std::erase_if(flying_, [](const Particle& one) { return one.age >= one.lifetime; });
    if (isPlaying_) Emit(passed);
}

void Particles::Emit(float seconds) {
    const float before = time_;
    time_ += seconds;
    if (time_ < 0) return;
    if (before < 0) Throw(settings.Burst);
    // Counts just the part of the step after the delay. A rate of 20 at 60 frames a second adds
    // 1/3 per frame, so about every third frame throws a particle.
    thrown_ += OneOf(settings.Rate) * std::min(seconds, time_);
    Throw(static_cast<int>(std::min(thrown_, static_cast<float>(MostFlying))));
    thrown_ -= std::floor(thrown_);
    if (time_ < settings.Duration) return;
    isPlaying_ = settings.IsLooping;
    time_ = 0;
    if (isPlaying_) Throw(settings.Burst);
}

void Particles::Throw(int count) {
    constexpr float Radians = std::numbers::pi_v<float> / 180;
    // Particles over the limit are dropped, not postponed. A count of 0 or less throws none.
    for (count = std::min(count, MostFlying - Count()); count > 0; count--) {
        const float tilt = settings.IsFlat ? 90 * Radians : Random::Range(0.0f, settings.Spread) * Radians;
        const float turn = Random::Range(-1.0f, 1.0f) * (settings.IsFlat ? settings.Spread : 180) * Radians;
        const Vector3 out{std::sin(tilt) * std::sin(turn), std::cos(tilt), std::sin(tilt) * std::cos(turn)};
        const auto& palette = settings.Palette;
        const uint32_t color = palette.empty()
                                   ? settings.Color
                                   : palette[static_cast<size_t>(Random::Range(0, static_cast<int>(palette.size())))];
        flying_.push_back({.place = out * OneOf(settings.Radius),
                           .way = out * OneOf(settings.Speed) + Vector3::Up() * OneOf(settings.Rise),
                           .age = 0,
                           .lifetime = OneOf(settings.Lifetime),
                           .size = settings.Size * (1 - Random::Range(0.0f, settings.SizeSpread)),
                           .angle = OneOf(settings.Angle) * Radians,
                           .spin = OneOf(settings.Spin) * Radians,
                           .color = platform::Color::Hex(color)});
        unsettled_++;
    }
}

void Particles::Settle() const {
    // `Clear` leaves the counter as it is, so it can exceed the list. The unsettled particles are
    // the last ones, because `Advance` settles before it removes any.
    const size_t count = std::min(std::exchange(unsettled_, 0), flying_.size());
    if (count == 0 || settings.Follows) return;
    const Frame frame = GetTransform().WorldFrame();
    for (Particle& one : std::span(flying_).last(count)) {
        one.place = frame.Point(one.place);
        one.way = frame.Offset(one.way);
    }
}

void Particles::Draw(Sketch& sketch) const {
    if (flying_.empty()) return;
    Settle();
    const Frame own = GetTransform().WorldFrame();
    const Frame space = settings.Follows ? own : Frame();
    const Quaternion rotation = GetTransform().Rotation();
    const float scale = std::max(own.x.Length(), own.z.Length());
    Frame face = sketch.Face(settings.Facing, rotation, own.z);
    if (settings.IsAdditive) sketch.GetCanvas().SetBlend(Blend::Add);
    for (const Particle& one : flying_) {
        const float share = one.lifetime > 0 ? one.age / one.lifetime : 1;
        if (settings.Facing == platform::Facing::Motion && one.way != Vector3())
            face = sketch.Face(settings.Facing, rotation, space.Offset(one.way));
        const float radius = one.size * scale * FactorAt(settings.Sizes, share);
        const float angle = one.angle + one.spin * one.age;
        const float cosine = angle == 0 ? radius : std::cos(angle) * radius;
        const float sine = angle == 0 ? 0 : std::sin(angle) * radius;
        // A stretch of -2 flips this axis and makes the particle twice as high as wide.
        const Vector3 right = (face.x * cosine - face.y * sine) * (settings.Stretch < 0 ? -1.0f : 1.0f);
        const Vector3 up = (face.x * sine + face.y * cosine) * std::abs(settings.Stretch);
        const auto color =
            settings.EndColor ? Color::Lerp(one.color, Color::Hex(*settings.EndColor), share) : one.color;
        sketch.Flat(
            space.Point(one.place), right, up,
            {settings.Stamp, color.WithOpacity(FactorAt(settings.Opacities, share)), settings.Thickness, settings.Arc});
    }
}

} // namespace platform
