/*
 * Controls one voice, which is shared with the mixer and registered there on construction.
 * Playback calls and setters change the voice under the mixer's lock, so the mixer doesn't see a
 * change half done. A clip and its start are separate steps: SetClip stops the voice, and Play
 * starts it from the beginning.
 */
#include "platform/sound/AudioSource.h"

#include "base/EngineLog.h"
#include "platform/assets/AssetPackage.h"
#include "platform/sound/Mixer.h"

#include <algorithm>
#include <cmath>
#include <complex>
#include <numbers>

namespace platform {

namespace {

// Holds the mixer's lock while `use` runs and returns its result, so `use` should be short.
template <class F>
auto Locked(F use) {
    const std::lock_guard lock(Mixer::Get().Lock());
    return use();
}

// The count must be a power of two, which GetSpectrumData checks.
void ToPitches(std::vector<std::complex<float>>& values) { // in-place fast Fourier transform
    const size_t count = values.size();
    // Puts each value at the index with its bits reversed: of 8 values, 1 (001) trades with 4
    // (100) and 3 (011) with 6 (110). `j` is the reverse of `i`, and i < j prevents swapping a
    // pair back.
    for (size_t i = 1, j = 0; i < count; i++) {
        size_t bit = count >> 1;
        for (; j & bit; bit >>= 1) j ^= bit;
        j ^= bit;
        if (i < j) std::swap(values[i], values[j]);
    }
    // Joins neighbouring blocks into blocks of 2, 4, 8 and so on, until one covers everything.
    for (size_t length = 2; length <= count; length *= 2) {
        const auto turn = std::polar(1.0f, -2 * std::numbers::pi_v<float> / static_cast<float>(length));
        for (size_t start = 0; start < count; start += length) {
            std::complex<float> factor = 1;
            for (size_t i = start; i < start + length / 2; i++) {
                const auto even = values[i];
                const auto odd = values[i + length / 2] * factor;
                values[i] = even + odd;
                values[i + length / 2] = even - odd;
                factor *= turn;
            }
        }
    }
}

} // namespace

AudioSource::AudioSource() : voice_(std::make_shared<Voice>()) {
    Locked([this] { Mixer::Get().Add(voice_); });
}

AudioSource::~AudioSource() = default; // the mixer removes voices without a source

void AudioSource::OnCreate() {
    if (settings.Clip.empty()) return;
    // The voice must have its clip before OnEnable calls Play, which doesn't start without one.
    SetClip(AssetPackage::Default().Load(settings.Clip)->As<AudioClip>());
    SetVolume(settings.Volume);
    SetLooping(settings.IsLooping);
    if (!Clip()) base::EngineLog::Warning("The sound " + settings.Clip + " is missing.");
}

void AudioSource::OnEnable() {
    if (!settings.Clip.empty()) Play();
}

void AudioSource::Play(Ref<AudioClip> clip) {
    SetClip(std::move(clip));
    Play();
}

void AudioSource::Play() {
    Locked([this] {
        // Also restarts a voice that is playing or paused. Without a clip, or with an empty one,
        // it stays silent.
        voice_->frame = 0;
        voice_->isPaused = false;
        voice_->isPlaying = voice_->clip && voice_->clip->Frames() > 0;
    });
}

void AudioSource::Stop() {
    Locked([this] { voice_->isPlaying = false; });
}
void AudioSource::Pause() {
    // Leaves isPlaying as it is, so IsPlaying stays true during a pause.
    Locked([this] { voice_->isPaused = true; });
}
void AudioSource::UnPause() {
    Locked([this] { voice_->isPaused = false; });
}
bool AudioSource::IsPlaying() const {
    return Locked([this] { return voice_->isPlaying; });
}

Maybe<AudioClip> AudioSource::Clip() const {
    return voice_->clip;
}
void AudioSource::SetClip(Ref<AudioClip> clip) {
    // The old clip is destroyed on this thread, after the lock was released.
    Locked([&] {
        std::swap(voice_->clip, clip);
        voice_->isPlaying = false;
    });
}
float AudioSource::Volume() const {
    return voice_->volume;
}
void AudioSource::SetVolume(float volume) {
    Locked([=, this] { voice_->volume = std::clamp(volume, 0.0f, 1.0f); });
}
float AudioSource::Pitch() const {
    return voice_->pitch;
}
void AudioSource::SetPitch(float pitch) {
    Locked([=, this] { voice_->pitch = pitch; });
}
bool AudioSource::IsLooping() const {
    return voice_->isLooping;
}
void AudioSource::SetLooping(bool isLooping) {
    Locked([=, this] { voice_->isLooping = isLooping; });
}
double AudioSource::Position() const {
    return Locked([this] { return voice_->clip ? voice_->frame / voice_->clip->Rate() : 0; });
}
void AudioSource::SetPosition(double seconds) {
    Locked([=, this] {
        // Without a clip there is no rate to convert with. Positions outside the clip move to its
        // nearest end.
        if (voice_->clip)
            voice_->frame = std::clamp(seconds * voice_->clip->Rate(), 0.0, double(voice_->clip->Frames()));
    });
}
// Play takes the lock itself, so it comes before Locked. Both voices are then handled under one
// lock, so the mixer can't advance one of them in between.
void AudioSource::PlayInStepWith(const AudioSource& other) {
    Play();
    Locked([this, &other] {
        if (!voice_->isPlaying || !other.voice_->clip) return;
        const double seconds = other.voice_->frame / other.voice_->clip->Rate();
        // Goes through seconds because the rates may differ, and wraps around in a shorter clip: 5
        // seconds in a clip of 2 seconds at 44100 give 220500 modulo 88200 = 44100, which is 1
        // second.
        voice_->frame = std::fmod(seconds * voice_->clip->Rate(), static_cast<double>(voice_->clip->Frames()));
    });
}
int AudioSource::Priority() const {
    return voice_->priority;
}
void AudioSource::SetPriority(int priority) {
    Locked([=, this] { voice_->priority = priority; });
}

// Analyses the first channel from the current position on. The result is all zeros if nothing
// plays or the size isn't a power of two.
void AudioSource::GetSpectrumData(std::span<float> spectrum) const {
    std::fill(spectrum.begin(), spectrum.end(), 0.0f);
    // For real input, the second half of the transform mirrors the first, so twice as many samples
    // are needed. With 512 results at 44100 Hz, each step is 44100 / 1024, or about 43 Hz.
    const size_t count = spectrum.size() * 2;
    if (count == 0 || (count & (count - 1)) != 0 || !IsPlaying()) return;
    const size_t now = Locked([this] { return static_cast<size_t>(voice_->frame); });
    const AudioClip& clip = *voice_->clip;
    std::vector<std::complex<float>> values(count);
    // Near the end of the clip, the remaining values stay 0.
    for (size_t i = 0; i < count && now + i < clip.Frames(); i++) {
        // A Blackman-Harris window reduces the artefacts of cutting the signal at both ends.
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(count);
        const float window =
            0.35875f - 0.48829f * std::cos(angle) + 0.14128f * std::cos(angle * 2) - 0.01168f * std::cos(angle * 3);
        values[i] = clip.Sample(now + i, 0) * window;
    }
    ToPitches(values);
    for (size_t i = 0; i < spectrum.size(); i++) spectrum[i] = std::abs(values[i]) * 2 / static_cast<float>(count);
}

} // namespace platform
