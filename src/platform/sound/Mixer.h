// Adds up what all sources play, on the sound device's own thread or, without a device, with the frames.
#pragma once

#include "platform/sound/AudioClip.h"

#include <memory>
#include <mutex>
#include <span>
#include <vector>

namespace platform {

// What a source shares with the device's thread, under the mixer's lock.
struct Voice {
    Ref<AudioClip> clip;
    double frame = 0; // where it is in the clip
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
    // Adds to stereo samples. The caller holds the lock.
    void Mix(std::span<float> stereo);
    // Once a frame. Without a device it moves the voices on.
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
