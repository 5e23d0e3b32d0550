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
    return range.empty() ? 0 : Random::Range(range.front(), range.back());
}

} // namespace

void Particles::OnEnable() {
    if (settings.PlayOnAwake) Play();
}

void Particles::Play() {
    isPlaying_ = settings.IsEmitting;
    time_ = -OneOf(settings.Delay);
    thrown_ = 0;
    if (isPlaying_ && time_ >= 0) Throw(settings.Burst);
}

void Particles::OnUpdate() {
    const float passed = Time::Delta();
    for (Particle& one : flying_) {
        one.age += passed;
        one.way.y -= settings.Gravity * passed;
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
    thrown_ += OneOf(settings.Rate) * std::min(seconds, time_);
    Throw(static_cast<int>(thrown_));
    thrown_ -= std::floor(thrown_);
    if (time_ < settings.Duration) return;
    isPlaying_ = settings.IsLooping;
    time_ = 0;
    if (isPlaying_) Throw(settings.Burst);
}

void Particles::Throw(int count) {
    const Transform& transform = GetTransform();
    for (count = std::min(count, MostFlying - Count()); count > 0; count--) {
        const float tilt = Random::Range(0.0f, settings.Spread) * std::numbers::pi_v<float> / 180;
        const float turn = Random::Range(0.0f, 2 * std::numbers::pi_v<float>);
        const Vector3 way{std::sin(tilt) * std::cos(turn), std::cos(tilt), std::sin(tilt) * std::sin(turn)};
        flying_.push_back(
            {transform.Position(), transform.Rotation() * way * OneOf(settings.Speed), 0, OneOf(settings.Lifetime)});
    }
}

void Particles::Draw(Sketch& sketch) const {
    const float size = settings.Size * GetTransform().Scale().x;
    for (const Particle& one : flying_) {
        const float left = 1 - one.age / one.lifetime;
        sketch.Ball(one.place, size * (0.5f + left / 2), platform::Color::Hex(settings.Color, left * 0.99f));
    }
}

} // namespace platform
