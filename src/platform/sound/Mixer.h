// Mixes all sources. Runs on the sound device's thread or, without a device, once a frame.
#pragma once

#include "platform/sound/AudioClip.h"

#include <memory>
#include <mutex>
#include <span>
#include <vector>

namespace platform {

// State that a source shares with the mixer's thread, protected by the mixer's lock.
struct Voice {
    Ref<AudioClip> clip;
    double frame = 0; // position in the clip
    float volume = 1;
    float pitch = 1;
    int priority = 128;
    bool isLooping = false;
    bool isPlaying = false;
    bool isPaused = false;
};

class Mixer {
public:
    static constexpr int Rate = 48000;
    static constexpr size_t MostVoices = 32;

    Mixer();
    ~Mixer();
    static Mixer& Get();

    std::mutex& Lock() { return mutex_; }
    void Add(std::shared_ptr<Voice> voice) { voices_.push_back(std::move(voice)); }
    // Adds the voices to interleaved stereo samples. The caller must hold the lock.
    void Mix(std::span<float> stereo);
    // Called once a frame. Without a device it advances the voices.
    void Update(double realSeconds);

private:
    static void MixVoice(Voice& voice, std::span<float> stereo, bool isHeard);

    std::mutex mutex_;
    std::vector<std::shared_ptr<Voice>> voices_;
    std::vector<Voice*> heard_;
    double rest_ = 0;
    uint32_t device_ = 0;
};

} // namespace platform
