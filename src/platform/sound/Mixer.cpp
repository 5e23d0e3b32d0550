/*
 * Mixes the playing voices into interleaved stereo floats and keeps an SDL device open to play
 * them. With a device, SDL's thread calls Fill, which goes through Render and Mix to MixVoice
 * under the lock. Without one, Update moves the voices on by the elapsed time. Update also drops
 * voices that no source holds any more and lets LookForDevice open a device on a worker thread,
 * whose result a later call passes to Adopt.
 */
#include "platform/sound/Mixer.h"

#include "base/EngineLog.h"
#include "platform/Application.h"

#include <SDL2/SDL.h>
#include <alsa/asoundlib.h>

#include <algorithm>
#include <chrono>
#include <cmath>

namespace platform {

namespace {

constexpr double FirstRetry = 2; // seconds
constexpr double LongestRetry = 30;
constexpr float FadeSeconds = 0.1f;

void Fill(void* mixer, uint8_t* bytes, int length) {
    static_cast<Mixer*>(mixer)->Render({reinterpret_cast<float*>(bytes), static_cast<size_t>(length) / sizeof(float)});
}

// Without a sound card, ALSA prints eight lines at each attempt to open one. SDL returns the reason.
void IgnoreAlsa(const char*, int, const char*, int, const char*, ...) {}

// Rounds off what is too loud, which is less harsh than cutting it.
float Rounded(float sample) {
    // Samples up to 0.75 pass unchanged. Beyond that the curve starts with the same slope and
    // approaches 1: a sample of 1 becomes 0.75 + 0.25 * tanh(1), about 0.94.
    constexpr float Knee = 0.75f;
    const float above = std::abs(sample) - Knee;
    return above <= 0 ? sample : std::copysign(Knee + (1 - Knee) * std::tanh(above / (1 - Knee)), sample);
}

} // namespace

Mixer::Mixer() {
    if (!Application::Current().Options().hasSound) return;
    snd_lib_error_set_handler(IgnoreAlsa);
    Adopt(OpenDevice(0));
}

Mixer::~Mixer() {
    // An attempt still under way uses this object and may yet open a device, so wait for it and
    // close what it opened.
    if (opening_.valid()) device_ = opening_.get().device;
    if (device_ != 0) SDL_CloseAudioDevice(device_);
}

// Also runs on a thread of its own, since it can take a tenth of a second. It connects anew to the sound server,
// because SDL settles on one when it starts.
Mixer::Opened Mixer::OpenDevice(uint32_t lostDevice) {
    if (lostDevice != 0) SDL_CloseAudioDevice(lostDevice);
    if (SDL_WasInit(SDL_INIT_AUDIO) != 0) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    SDL_AudioSpec wanted{};
    wanted.freq = Rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = Fill;
    wanted.userdata = this;
    // The last 0 permits no deviation from `wanted`: SDL converts if the hardware differs, and
    // Render can count on stereo floats at Rate.
    const uint32_t device =
        SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 ? SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0) : 0;
    // SDL keeps its error text per thread, so it is fetched here and not in Adopt.
    if (device == 0) return {0, SDL_GetError()};
    SDL_PauseAudioDevice(device, 0);
    return {device, {}};
}

void Mixer::Adopt(const Opened& opened) {
    device_ = opened.device;
    if (device_ == 0 && !isMissingReported_) base::EngineLog::Log("There is no sound: " + opened.error);
    if (device_ != 0 && isMissingReported_) base::EngineLog::Log("There is sound again.");
    isMissingReported_ = device_ == 0;
    // Failures in a row wait 2, 4, 8, 16 and then 30 seconds. Success resets the wait to 2.
    retryAfter_ = device_ != 0 ? FirstRetry : std::clamp(retryAfter_ * 2, FirstRetry, LongestRetry);
    untilRetry_ = retryAfter_;
}

void Mixer::LookForDevice(double realSeconds) {
    if (!Application::Current().Options().hasSound) return;
    if (opening_.valid()) {
        // Waiting zero seconds only polls, so the frame isn't held up. get() empties the future,
        // and the next call goes on to the checks below.
        if (opening_.wait_for(std::chrono::seconds(0)) == std::future_status::ready) Adopt(opening_.get());
        return;
    }
    uint32_t lostDevice = 0;
    if (device_ != 0) {
        if (SDL_GetAudioDeviceStatus(device_) != SDL_AUDIO_STOPPED) return;
        base::EngineLog::Log("The sound device is gone.");
        // Makes Adopt announce the return of sound, and keeps it from reporting the same loss
        // twice.
        isMissingReported_ = true;
        // From here on Update advances the voices. The old device is closed on the worker thread.
        lostDevice = std::exchange(device_, 0);
    } else if ((untilRetry_ -= realSeconds) > 0) {
        return;
    }
    opening_ = std::async(std::launch::async, [this, lostDevice] { return OpenDevice(lostDevice); });
}

Mixer& Mixer::Get() {
    return Application::Service<Mixer>();
}

void Mixer::Render(std::span<float> stereo) {
    std::ranges::fill(stereo, 0.0f);
    const std::lock_guard lock(mutex_);
    // Voices are mixed even at loudness 0, so they keep their pace in the background.
    Mix(stereo);
    // A full fade takes 0.1 * 48000 = 4800 frames, so each frame changes the loudness by 1/4800.
    const float step = (isInBackground_ ? -1 : 1) / (FadeSeconds * Rate);
    for (size_t i = 0; i + 1 < stereo.size(); i += 2) {
        loudness_ = std::clamp(loudness_ + step, 0.0f, 1.0f);
        for (float& sample : stereo.subspan(i, 2)) sample = Rounded(sample * loudness_);
    }
}

void Mixer::Update(double realSeconds) {
    isInBackground_ = Application::Current().IsPaused();
    LookForDevice(realSeconds);
    const std::lock_guard lock(mutex_);
    // A count of 1 means that only this list still holds the voice. heard_ may keep a stale
    // pointer to it, but Mix clears that list before use, under the same lock.
    std::erase_if(voices_, [](const auto& voice) { return voice.use_count() == 1; });
    // The device's thread advances the voices already. Doing it here too would double their speed.
    if (device_ != 0) return;
    // The fraction of a frame is carried over: 1/144 second is 333.33 frames, of which 333 count
    // now.
    rest_ += realSeconds * Rate;
    const auto frames = static_cast<size_t>(std::max(rest_, 0.0));
    rest_ -= static_cast<double>(frames);
    // Only the size of this span is used, as the voices aren't heard.
    for (const auto& voice : voices_) MixVoice(*voice, {static_cast<float*>(nullptr), frames * 2}, false);
}

void Mixer::Mix(std::span<float> stereo) {
    heard_.clear();
    for (const auto& voice : voices_)
        if (voice->isPlaying && !voice->isPaused) heard_.push_back(voice.get());
    // Being stable, the sort leaves equal priorities in the order of adding, so the choice of
    // audible voices doesn't flicker.
    std::stable_sort(heard_.begin(), heard_.end(),
                     [](const Voice* a, const Voice* b) { return a->priority < b->priority; });
    for (size_t i = 0; i < heard_.size(); i++) MixVoice(*heard_[i], stereo, i < MostVoices);
}

void Mixer::MixVoice(Voice& voice, std::span<float> stereo, bool isHeard) {
    if (!voice.isPlaying || voice.isPaused) return;
    const AudioClip& clip = *voice.clip;
    const double count = static_cast<double>(clip.Frames());
    // Clip frames per output frame: a 44100 Hz clip at pitch 2 moves 1.8375. A negative pitch
    // counts as 0 and holds the voice in place.
    const double step = std::max(0.0f, voice.pitch) * static_cast<double>(clip.Rate()) / Rate;
    if (!isHeard) {
        voice.frame += step * static_cast<double>(stereo.size() / 2);
    } else {
        for (size_t i = 0; i + 1 < stereo.size(); i += 2) {
            if (voice.frame >= count) {
                // An empty clip must leave here even if it loops, because fmod by 0 gives no
                // number.
                if (!voice.isLooping || count == 0) break;
                voice.frame = std::fmod(voice.frame, count);
            }
            const auto at = static_cast<size_t>(voice.frame);
            // A loop blends its last frame into its first, which avoids a click at the seam.
            // Otherwise the last frame blends with itself.
            const size_t next = at + 1 < clip.Frames() ? at + 1 : voice.isLooping ? 0 : at;
            // At position 10.25, frame 10 contributes 75% and frame 11 25%.
            const auto share = static_cast<float>(voice.frame - static_cast<double>(at));
            for (int channel = 0; channel < 2; channel++)
                stereo[i + static_cast<size_t>(channel)] +=
                    (clip.Sample(at, channel) * (1 - share) + clip.Sample(next, channel) * share) * voice.volume;
            voice.frame += step;
        }
    }
    // Also covers voices that weren't heard, which may have passed the end by several lengths.
    // fmod keeps the overshoot, so a loop stays in time.
    if (voice.frame < count) return;
    if (voice.isLooping && count > 0)
        voice.frame = std::fmod(voice.frame, count);
    else
        voice.isPlaying = false;
}

} // namespace platform
