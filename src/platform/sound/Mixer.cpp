#include "platform/sound/Mixer.h"

#include "base/EngineLog.h"
#include "platform/Application.h"

#include <SDL2/SDL.h>

#include <algorithm>

namespace platform {

namespace {

void Fill(void* mixer, uint8_t* bytes, int length) {
    const std::span samples(reinterpret_cast<float*>(bytes), static_cast<size_t>(length) / sizeof(float));
    std::fill(samples.begin(), samples.end(), 0.0f);
    auto* self = static_cast<Mixer*>(mixer);
    const std::lock_guard lock(self->Lock());
    self->Mix(samples);
    for (float& sample : samples) sample = std::clamp(sample, -1.0f, 1.0f);
}

} // namespace

Mixer::Mixer() {
    if (!Application::Current().Options().hasSound || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return;
    SDL_AudioSpec wanted{};
    wanted.freq = Rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = Fill;
    wanted.userdata = this;
    device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device_ != 0)
        SDL_PauseAudioDevice(device_, 0);
    else
        base::EngineLog::Log(std::string("There is no sound: ") + SDL_GetError());
}

Mixer::~Mixer() {
    if (device_ != 0) SDL_CloseAudioDevice(device_);
}

Mixer& Mixer::Get() {
    return Application::Service<Mixer>();
}

void Mixer::Update(double realSeconds) {
    const std::lock_guard lock(mutex_);
    std::erase_if(voices_, [](const auto& voice) { return voice.use_count() == 1; });
    if (device_ != 0) return;
    rest_ += realSeconds * Rate;
    const auto frames = static_cast<size_t>(std::max(rest_, 0.0));
    rest_ -= static_cast<double>(frames);
    for (const auto& voice : voices_) MixVoice(*voice, {static_cast<float*>(nullptr), frames * 2}, false);
}

void Mixer::Mix(std::span<float> stereo) {
    heard_.clear();
    for (const auto& voice : voices_)
        if (voice->isPlaying && !voice->isPaused) heard_.push_back(voice.get());
    std::stable_sort(heard_.begin(), heard_.end(),
                     [](const Voice* a, const Voice* b) { return a->priority < b->priority; });
    for (size_t i = 0; i < heard_.size(); i++) MixVoice(*heard_[i], stereo, i < MostVoices);
}

void Mixer::MixVoice(Voice& voice, std::span<float> stereo, bool isHeard) {
    if (!voice.isPlaying || voice.isPaused) return;
    const AudioClip& clip = *voice.clip;
    const double count = static_cast<double>(clip.Frames());
    const double step = std::max(0.0f, voice.pitch) * static_cast<double>(clip.Rate()) / Rate;
    if (!isHeard) {
        voice.frame += step * static_cast<double>(stereo.size() / 2);
    } else {
        for (size_t i = 0; i + 1 < stereo.size(); i += 2) {
            if (voice.frame >= count) {
                if (!voice.isLooping || count == 0) break;
                voice.frame = std::fmod(voice.frame, count);
            }
            const auto at = static_cast<size_t>(voice.frame);
            const size_t next = at + 1 < clip.Frames() ? at + 1 : voice.isLooping ? 0 : at;
            const auto share = static_cast<float>(voice.frame - static_cast<double>(at));
            for (int channel = 0; channel < 2; channel++)
                stereo[i + static_cast<size_t>(channel)] +=
                    (clip.Sample(at, channel) * (1 - share) + clip.Sample(next, channel) * share) * voice.volume;
            voice.frame += step;
        }
    }
    if (voice.frame < count) return;
    if (voice.isLooping && count > 0)
        voice.frame = std::fmod(voice.frame, count);
    else
        voice.isPlaying = false;
}

} // namespace platform
