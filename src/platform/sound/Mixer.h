// Mixes all sources. Runs on the sound device's thread or, without a device, once a frame.
//
// The device can disappear while the game runs, as when the sound server restarts, or come later than the game. The
// mixer then looks for one every few seconds.
#pragma once

#include "platform/sound/AudioClip.h"

#include <atomic>
#include <future>
#include <memory>
#include <mutex>
#include <span>
#include <string>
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
    // Fills the samples with what the device plays: silence while the program is in the background, and no peak
    // above 1.
    void Render(std::span<float> stereo);
    // Called once a frame. Without a device it advances the voices.
    void Update(double realSeconds);
    bool HasDevice() const { return device_ != 0; }

private:
    struct Opened {
        uint32_t device = 0;
        std::string error;
    };
    Opened OpenDevice(uint32_t lostDevice);
    void Adopt(const Opened& opened);
    void LookForDevice(double realSeconds);
    static void MixVoice(Voice& voice, std::span<float> stereo, bool isHeard);

    std::mutex mutex_;
    std::vector<std::shared_ptr<Voice>> voices_;
    std::vector<Voice*> heard_;
    double rest_ = 0;
    std::atomic<bool> isInBackground_ = false;
    float loudness_ = 1; // of the whole; fades between foreground and background
    uint32_t device_ = 0;
    bool isMissingReported_ = false;
    double retryAfter_ = 0;
    double untilRetry_ = 0;
    std::future<Opened> opening_; // last, because its thread uses the other members
};

} // namespace platform
